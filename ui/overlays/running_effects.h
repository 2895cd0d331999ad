#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/interface/ui.h"

#include <functional>
#include <memory>
#include <vector>

namespace game
{

/// Draws a canvas only while something runs on it that may be seen.
class RunningEffects
{
public:
    explicit RunningEffects(const Handle<Canvas>& canvas) : _canvas(canvas) { Show(); }
    void Raise();
    void Lower();
    /// What runs meanwhile is not seen.
    void Cover(bool covered);

private:
    void Show();

    Handle<Canvas> _canvas;
    int _count = 0;
    bool _isCovered = false;
};

/// One effect, as long as its routine lives: however that ends, its tweens stop, what it showed goes, and the canvas is
/// free of it.
class RunningEffect
{
public:
    explicit RunningEffect(std::shared_ptr<RunningEffects> effects, std::function<void()> end = {})
        : _effects(std::move(effects)), _end(std::move(end))
    {
        _effects->Raise();
    }
    RunningEffect(const RunningEffect&) = delete;
    ~RunningEffect();

    void Plays(Tween tween) { _tweens.push_back(std::move(tween)); }

private:
    std::shared_ptr<RunningEffects> _effects;
    std::function<void()> _end;
    std::vector<Tween> _tweens;
};

} // namespace game
