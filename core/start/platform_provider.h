#pragma once

#include "core/names.h"

#include <string>

namespace game
{

/// What the game says it runs on: it always believes to be on a phone.
class PlatformProvider
{
public:
    static constexpr const char* TitleIos = "ios";
    static constexpr const char* TitleAndroid = "android";

    std::string GetPlatform() const { return TitleAndroid; }
    bool IsIos() const { return false; }
};

} // namespace game
