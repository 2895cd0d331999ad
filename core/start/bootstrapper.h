#pragma once

#include "core/names.h"

namespace platform
{
class Game;
}

namespace game
{

class Bootstrapper
{
public:
    /// Once in a program, before its first scene: builds the container of all services.
    static void BeforeSceneLoadedExecute(Game& game);
};

} // namespace game
