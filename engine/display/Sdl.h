#pragma once

#include "engine/base/Error.h"

#include <SDL.h>

#include <memory>

// Private to this folder.
namespace engine::sdl {

struct Deleter {
    void operator()(SDL_Window* window) const { SDL_DestroyWindow(window); }
    void operator()(char* text) const { SDL_free(text); }
};

template<class T>
using Owned = std::unique_ptr<T, Deleter>;

// Throws SDL's own reason when it has made nothing.
template<class T>
Owned<T> Own(T* made)
{
    if (!made)
        throw Error(std::string("SDL: ") + SDL_GetError());
    return Owned<T>(made);
}

} // namespace engine::sdl
