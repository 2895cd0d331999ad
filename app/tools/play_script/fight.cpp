/*
 * Plays a fist or gun fight for the player by pressing keys and the mouse button, with one
 * decision a frame. Each pass of Fight lists the living enemies anew, nearest first, and hands
 * over to Shoot or Box. Both read the front of that list without a test, so they may run only
 * after LookForThem has returned true. Movement keys go through Hold, which lets go of the last
 * one before it presses another.
 */
#include "app/tools/play_script/commands.h"
#include "app/tools/play_script/script.h"
#include "app/tools/play_script/words.h"
#include "flow/inventory/items.h"
#include "platform/people/npc.h"
#include "platform/picture/camera.h"
#include "platform/scene/layers.h"
#include "world/units/view.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace game
{
namespace
{

/// Fights as somebody does who has been in a few: one at a time, and away from where several close in.
class Fighter
{
public:
    Fighter(Script& script, std::vector<std::string> names) : _script(script), _names(std::move(names)) {}

    /// Until nobody is left. Prints how it ended.
    void Fight(double seconds)
    {
        const double start = now();
        while (now() < start + seconds && _script.player().GetHealth() > 0 && _script.game.screen().mainCamera())
        {
            if (!LookForThem())
                break;
            IsArmed() ? Shoot() : Box();
            _script.Frame();
        }
        Hold("");
        _script.Press("MouseLeft", false);
        // Counted afresh, because the list dates from before the last frame and somebody may have
        // fallen in it.
        const std::size_t left = LookForThem() ? _enemies.size() : 0;
        std::printf("  %zu left after %.0f s, health %d\n", left, now() - start, _script.player().GetHealth());
    }

private:
    double now() const { return _script.game.clock().exactUnscaledTime(); }
    Vector3 at() const { return _script.player().GetFeetPosition(); }

    bool IsArmed() const
    {
        // Empty hands and the weapon with this id both count as unarmed.
        constexpr int Fists = 10;
        const WeaponObject* const weapon = _script.player().GetCurrentWeapon();
        return weapon && weapon->id != Fists;
    }

    /// The nearest first.
    bool LookForThem()
    {
        _enemies.clear();
        for (const std::string& name : _names)
        {
            for (const Script::Found& found : _script.Find(name))
            {
                const Handle<Npc> mind = found.body->Find<Npc>();
                if (mind && !mind->dead() && found.distance < Sight)
                    _enemies.push_back(found.body->position());
            }
        }
        std::ranges::sort(_enemies, {}, [this](Vector3 enemy) { return Distance(enemy, at()); });
        return !_enemies.empty();
    }

    // The old key is let go before the new one goes down. In the other order, a change from W to
    // W+Shift could release the W just pressed. An empty key means that none is held.
    void Hold(const std::string& key)
    {
        if (key == _held)
            return;
        if (!_held.empty())
            _script.Press(_held, false);
        if (!key.empty())
            _script.Press(key, true);
        _held = key;
    }

    void Box()
    {
        /// Metres at which a blow lands, and within which somebody else may strike meanwhile.
        constexpr float Reach = 1.7f;
        constexpr float Danger = 2.2f;
        const auto close =
            std::ranges::count_if(_enemies, [&](Vector3 enemy) { return Distance(enemy, at()) < Danger; });
        // PlanRun sets _runsUntil, so the run begins in this same frame.
        if (close > 1 && now() > _boxesUntil && now() > _runsUntil)
            PlanRun();
        if (now() < _runsUntil)
        {
            _script.Press("MouseLeft", false);
            Hold("W+Shift");
            _script.TurnTowards(_goal + Vector3::Up * 0.6f);
            // Somebody stands in the way: then he fights.
            if (now() > _runsUntil - RunTime + 0.5 && Distance(at(), _runsFrom) < 1)
            {
                // Half a second after the start, when 0.9 of the 1.4 s are left, he is still
                // within 1 m of where he began. The 2 s of boxing keep him from planning another
                // run at once.
                _runsUntil = 0;
                _boxesUntil = now() + 2;
            }
            return;
        }
        const float distance = Distance(_enemies.front(), at());
        _script.TurnTowards(_enemies.front() + Vector3::Up * 1.2f);
        // Beyond 7.5 m he walks up and between 1.7 and 2.2 m he steps in. In between he stands and
        // lets them come: at 5 m no key is held.
        Hold(distance > Sight / 8 || (distance > Reach && distance < Danger) ? "W" : "");
        // One blow for each press.
        constexpr double Pause = 0.15;
        // The button is down for 0.15 s and up for 0.15 s, which makes about three blows a second.
        _script.Press("MouseLeft", distance < Danger && std::fmod(now(), 2 * Pause) < Pause);
    }

    /// To where nobody stands and nothing is in the way.
    void PlanRun()
    {
        // One direction every 22.5 degrees.
        constexpr int Directions = 16;
        constexpr float Way = 8;
        const int mask = _script.game.layers().rayMask();
        const Vector3 chest = at() + Vector3::Up;
        float best = -INFINITY;
        for (int i = 0; i < Directions; ++i)
        {
            const Vector3 ahead = AngleAxis(360.0f * float(i) / Directions, Vector3::Up) * Vector3::Forward;
            const Vector3 goal = chest + ahead * Way;
            // The look starts 1 m ahead of him. A blocked direction loses 20 points but stays in
            // the choice, so a goal is found even when all are blocked.
            float value = View::IsViewBlocked(_script.game.physics(), chest + ahead, goal, mask) ? -20 : 0;
            // An enemy adds at most 8 + 4 * 3 = 20 points. One who stands 2 m ahead in that
            // direction adds only about 6, so the first steps weigh more than the goal.
            for (const Vector3 enemy : _enemies)
                value += std::min(Distance(enemy, goal), Way) + 4 * std::min(Distance(enemy, at() + ahead * 2), 3.0f);
            if (value <= best)
                continue;
            best = value;
            _goal = goal;
        }
        _runsFrom = at();
        _runsUntil = now() + RunTime;
    }

    void Shoot()
    {
        constexpr float Near = 7;
        constexpr float Far = 14;
        const float distance = Distance(_enemies.front(), at());
        const float missing = _script.TurnTowards(_enemies.front() + Vector3::Up * 1.1f);
        Hold(distance < Near ? "S" : distance > Far ? "W" : "");
        // He fires from up to 16 m, thus already on the last 2 m of walking up. The button stays
        // down while the aim is close enough, unlike the single blows in Box.
        _script.Press("MouseLeft", missing < 4 && distance < Far + 2);
    }

    /// Metres.
    static constexpr float Sight = 60;
    static constexpr double RunTime = 1.4;

    Script& _script;
    const std::vector<std::string> _names;
    std::vector<Vector3> _enemies;
    std::string _held;
    Vector3 _goal;
    Vector3 _runsFrom;
    // Both are times on the unscaled clock; one that has passed, like 0, means that nothing is
    // under way.
    double _runsUntil = 0;
    double _boxesUntil = 0;
};

} // namespace

void Fight(Script& script, Words& words)
{
    const double seconds = double(words.Number());
    std::vector<std::string> names{words.Text()};
    while (const std::optional<std::string> name = words.Next<std::string>())
        names.push_back(*name);
    Fighter(script, std::move(names)).Fight(seconds);
}

} // namespace game
