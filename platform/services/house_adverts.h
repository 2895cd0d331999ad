#pragma once

#include "platform/interface/ui.h"

namespace platform
{

/// Shows the house adverts that stand in for those of an advertising service: one over the whole screen, with
/// a cross to leave early, and the banner.
class HouseAdverts : public Component
{
    REFLECTED(HouseAdverts)
public:
    void EachFrame() override;
    /// The cross.
    void Close();

private:
    Handle<Object> _advert;
    Handle<Label> _secondsLeft;
    Handle<Element> _banner;
};

} // namespace platform
