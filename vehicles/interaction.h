#pragma once

#include <string>

namespace game
{

/// Something that a widget offers to do wherever it stands.
class IStaticInteraction
{
public:
    virtual ~IStaticInteraction() = default;
    virtual std::string GetTitle() const = 0;
    virtual std::string GetText() const = 0;
    virtual void Interact() = 0;
};

} // namespace game
