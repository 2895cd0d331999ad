/*
 * Takes a scene from its address to the running world in steps spread over frames. Load starts
 * reading the text on another thread and queues a shared SceneLoading. Update lets the first
 * unfinished one build its sleeping objects within the frame's budget, and Change swaps in what
 * was activated and clears the queue of what is over. The handles given to callers share the same
 * state, so they still answer after the queue has let go of it.
 */
#include "platform/scene/scenes.h"

#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/scene/scene_reader.h"

#include <algorithm>
#include <chrono>

namespace platform
{
namespace detail
{

struct SceneLoading
{
    std::string address;
    int priority = 0;
    /// Reading the text takes longest and needs no object: another thread does it.
    std::future<Json> text;
    std::unique_ptr<ObjectReader> reader;
    std::vector<Object*> tops;
    std::exception_ptr error;
    bool built = false;
    bool activates = false;
    bool shown = false;
    bool released = false;
};

} // namespace detail

using detail::SceneLoading;

bool SceneActivation::done() const { return _loading && _loading->shown; }

bool SceneLoad::valid() const { return _loading && !_loading->released; }
bool SceneLoad::done() const { return _loading && _loading->built; }
bool SceneLoad::failed() const { return _loading && _loading->error; }
std::exception_ptr SceneLoad::error() const { return _loading ? _loading->error : nullptr; }

float SceneLoad::share() const
{
    if (!_loading)
        return 0;
    // The reader is gone once the scene is built, so this check has to come before the last line.
    // Until then a reader at 0.5 gives 0.5 + 0.25 = 0.75.
    if (_loading->built)
        return 1;
    // The text counts for the first half.
    return _loading->reader ? 0.5f + _loading->reader->share() / 2 : 0;
}

SceneActivation SceneLoad::Activate()
{
    // Activating before the load is done leaves no mark, so the caller has to ask again later.
    if (done())
        _loading->activates = true;
    return SceneActivation(_loading);
}

void SceneLoad::Release()
{
    if (!valid())
        return;
    _loading->released = true;
    // An activated scene keeps its objects, because Change will still show it. One that is still
    // being built has no tops yet; Advance destroys them once they are there.
    if (!_loading->shown && !_loading->activates)
    {
        for (Object* const top : std::exchange(_loading->tops, {}))
            top->Destroy();
    }
}

Scenes::~Scenes() = default;

SceneLoad Scenes::Load(std::string_view address, int priority)
{
    auto loading = std::make_shared<SceneLoading>();
    loading->address = address;
    loading->priority = priority;
    const std::filesystem::path file = _game.assets().FileOf("scenes", address);
    // The thread works on its own copies and leaves the shared state alone. What it throws is kept
    // in the future and comes out of get() in Advance, which stores it as the error.
    loading->text = std::async(std::launch::async, [file, name = loading->address] {
        if (file.empty())
            throw std::runtime_error("no scene named " + name);
        return ParseJson(ReadFile(file));
    });
    _loading.push_back(loading);
    // Equal priorities keep the order of their Load calls: 0, 5, 0 becomes 5, 0, 0 with the older
    // 0 ahead.
    std::ranges::stable_sort(_loading, std::greater(), &SceneLoading::priority);
    return SceneLoad(loading);
}

void Scenes::LoadNow(std::string_view address)
{
    SceneLoad load = Load(address);
    while (!load.done() && !load.failed())
        Advance(*load._loading);
    if (load.failed())
        std::rethrow_exception(load.error());
    load.Activate();
    Change();
}

void Scenes::Reload() { _reloads = true; }

void Scenes::Update()
{
    for (const Loading& loading : _loading)
    {
        if (!loading->built && !loading->error)
            return Advance(*loading);
    }
}

void Scenes::Advance(SceneLoading& loading)
{
    try
    {
        if (!loading.reader)
        {
            // While loading is all that matters the frame waits too, or frames without drawing would outrun it.
            const bool waits = _game.assets().priority() == LoadPriority::High;
            const std::chrono::duration<double> patience(waits ? _game.assets().frameBudget() : 0);
            // Without real time the check is skipped, and get() below blocks until the text is
            // there.
            if (_game.realTime() && loading.text.wait_for(patience) != std::future_status::ready)
                return;
            loading.reader = std::make_unique<ObjectReader>(_game, loading.address, loading.text.get());
        }
        const auto start = std::chrono::steady_clock::now();
        const std::chrono::duration<double> budget(_game.assets().frameBudget());
        if (!loading.reader->Build([&] { return std::chrono::steady_clock::now() - start > budget; }))
            return;
        loading.tops = loading.reader->Finish();
        loading.reader.reset();
        loading.built = true;
        if (loading.released)
        {
            for (Object* const top : std::exchange(loading.tops, {}))
                top->Destroy();
        }
    }
    catch (...)
    {
        loading.error = std::current_exception();
    }
}

void Scenes::Change()
{
    // The flag is cleared first because LoadNow calls Change again, which would otherwise reload
    // without end.
    if (std::exchange(_reloads, false) && !_active.empty())
        return LoadNow(std::string(_active));
    // A scene that is shown may ask for the next one from its first hooks.
    const std::vector<Loading> all = _loading;
    for (const Loading& loading : all)
    {
        if (loading->activates && !loading->shown)
            Show(*loading);
    }
    std::erase_if(_loading, [](const Loading& loading) {
        return loading->shown || loading->error || (loading->released && loading->built);
    });
}

void Scenes::Show(SceneLoading& loading)
{
    World& world = _game.world();
    world.DestroyScene();
    _active = loading.address;
    // Set before the objects wake, so that a hook that leads back into Change does not show this
    // scene a second time.
    loading.shown = true;
    const std::vector<Object*> tops = std::exchange(loading.tops, {});
    for (Object* const top : tops)
        world.Adopt(*top);
    world.Wake(tops);
}

} // namespace platform
