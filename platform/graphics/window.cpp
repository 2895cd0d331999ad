#include "platform/graphics/window.h"

#include <SDL.h>

#include <stdexcept>

namespace platform
{

Window::Window(const std::string& title, int width, int height, bool hidden)
{
    SDL_SetHint(SDL_HINT_VIDEODRIVER, hidden ? "offscreen" : nullptr);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("no display: ") + SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    _context = _window ? SDL_GL_CreateContext(_window) : nullptr;
    if (!_context)
    {
        const std::string reason = SDL_GetError();
        if (_window)
            SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("no OpenGL 3.3: " + reason);
    }
    SDL_GL_SetSwapInterval(1);
}

Window::~Window()
{
    SDL_GL_DeleteContext(_context);
    SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Swap()
{
    SDL_GL_SwapWindow(_window);
}

void Window::SetFullScreen(bool fullScreen)
{
    SDL_SetWindowFullscreen(_window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

int Window::width() const
{
    int width = 0;
    SDL_GL_GetDrawableSize(_window, &width, nullptr);
    return width;
}

int Window::height() const
{
    int height = 0;
    SDL_GL_GetDrawableSize(_window, nullptr, &height);
    return height;
}

} // namespace platform
