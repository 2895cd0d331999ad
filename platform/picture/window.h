#pragma once

#include <cstdint>
#include <memory>
#include <string>

struct SDL_Window;

namespace platform
{

class Game;
enum class Key : int;

/// In a box of its own, where there is a display; it waits for the player.
void ShowFailure(const std::string& text);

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
    /// Swap waits for so many pictures of the screen. False where it can't.
    bool WaitForPictures(int count);
    /// Pictures a second of the screen on which the window lies; 0 when unknown.
    int screenRate() const;
    /// Tells the game what has happened since the last call: keys, mouse, fingers, focus, and the wish to end.
    void Pump(Game& game);
    /// The letter on a key of the player's keyboard; empty for keys that have the same name everywhere.
    static std::string NameOf(Key key);
    /// Puts a text into the desktop's clipboard, from which Pump gives it to who pastes.
    void CopyText(const std::string& text);
    /// False while the player works in another window.
    bool hasFocus() const { return _hasFocus; }
    /// False when the processor draws.
    bool hasGraphicsCard() const;
    /// Pixels.
    int width() const;
    int height() const;

private:
    void LockCursor(bool locked);

    bool _isCursorLocked = false;
    /// Milliseconds since the start; until then the free cursor stays in the window.
    std::uint64_t _cursorStays = 0;
    bool _hasFocus = true;
    SDL_Window* _window = nullptr;
    void* _context = nullptr;
};

} // namespace platform
