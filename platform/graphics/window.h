#pragma once

#include <memory>
#include <string>

struct SDL_Window;

namespace platform
{

/// A window with a current OpenGL context. A hidden one needs no display.
class Window
{
public:
    /// Throws std::runtime_error when there is none to be had.
    Window(const std::string& title, int width, int height, bool hidden = false);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// Shows what was drawn.
    void Swap();
    void SetFullScreen(bool fullScreen);
    /// Pixels.
    int width() const;
    int height() const;
    SDL_Window* handle() const { return _window; }

private:
    SDL_Window* _window = nullptr;
    void* _context = nullptr;
};

} // namespace platform
