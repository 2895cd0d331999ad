#pragma once

#include "platform/interface/ui.h"

#include <string>
#include <vector>

namespace platform
{

/// Numbers that rise from points in the world, fade and end by themselves. One element over a whole canvas shows all of
/// its kind.
class FloatingNumber : public Element
{
    REFLECTED(FloatingNumber)
public:
    struct Number
    {
        int value;
        Vector3 position;
        double birth;
        /// Share of the rise by which it drifts to the right.
        float drift;
        Color color;
        /// The second text stands below it.
        bool hasSecondText = false;
        bool isHidden = false;
    };

    float fontSize = 54;
    std::string secondText;
    /// Seconds.
    float life = 0.9f;
    /// Metres.
    float rise = 0.8f;
    /// Layers through which none is seen.
    std::vector<std::string> hiddenBy;

    /// White and without the second text. The reference holds until the next call.
    Number& Spawn(Vector3 position, int value);
    /// The same for data files.
    void Show(Vector3 position, int value, Color color, bool hasSecondText);
    const std::vector<Number>& numbers() const { return _numbers; }

    void WhenEnabled() override;
    void WhenDisabled() override;
    void AfterFrame() override;
    void Draw(UiPen& pen, const Placement& at) const override;

private:
    std::vector<Number> _numbers;
    int _hidingMask = 0;
};

} // namespace platform
