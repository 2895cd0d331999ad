/*
 * Runs a tree of objects and the hooks of their components. A change of activity goes through
 * Refresh and Wake: MarkActive collects the components concerned, Create and Switch call their
 * hooks, and Join queues them for RunStarts and then for the phase lists that Run walks.
 * Destruction calls its hooks at once but only moves the memory to the dead lists, which
 * FreeDestroyed empties later, so pointers held further up the call stack stay valid. Copies are
 * built asleep, get their references redirected and are woken last.
 */
#include "platform/scene/scene.h"

#include "platform/base/log.h"
#include "platform/data/bound_event.h"
#include "platform/game.h"

#include <algorithm>
#include <cassert>

namespace platform
{
namespace
{

// The lower order number goes first and the lower id decides a tie: order -10 comes before 0, and
// of two with order 0, id 5 comes before id 9.
bool RunsBefore(const Component* a, const Component* b)
{
    const int orderOfA = a->type().component->order;
    const int orderOfB = b->type().component->order;
    return orderOfA != orderOfB ? orderOfA < orderOfB : a->life().id() < b->life().id();
}

void SortByOrder(std::vector<Component*>& components)
{
    // A list already in order costs one linear pass and no sort.
    if (!std::ranges::is_sorted(components, RunsBefore))
        std::ranges::sort(components, RunsBefore);
}

} // namespace

// ---- Component ----------------------------------------------------------------------------------------------

Component::Component() = default;

Component::~Component()
{
    // Components that never belonged to an object end here; all others ended with their hooks.
    _life.End();
}

// Numbers start at 1, so 0 is never given out. The counter is shared by all types, and the highest
// number the assertion admits is MostTypes - 1.
unsigned ComponentTraits::NextNumber()
{
    static unsigned last = 0;
    assert(last + 1 < MostTypes);
    return ++last;
}

void Component::SetEnabled(bool enabled)
{
    if (_enabled == enabled)
        return;
    _enabled = enabled;
    // Without an object only the flag is stored; Switch reads it once the component belongs to
    // one.
    if (!_object)
        return;
    _object->world().Switch(*this);
    _object->world().Tell(*_object);
}

RoutineHandle Component::StartRoutine(Routine routine) { return game().routines().Start(*this, std::move(routine)); }

void Component::StopRoutines()
{
    if (!_routines.empty())
        game().routines().StopAll(*this);
}

// ---- Object -------------------------------------------------------------------------------------------------

Object::~Object() = default;

// Only this object changes; its children keep their own layers. Followers are told because they
// may hold a copy of the number, as the picture does.
void Object::SetLayer(int layer)
{
    _layer = layer;
    _world.Tell(*this);
}

void Object::SetActive(bool active)
{
    // _activeSelf is only the object's own wish. Whether it is really active also depends on its
    // parents, which Refresh works out: below an inactive parent this call changes the wish and
    // runs no hooks.
    if (_activeSelf == active || _destroying)
        return;
    _activeSelf = active;
    _world.Refresh(*this);
}

void Object::Destroy()
{
    if (_destroying)
        return;
    const auto mark = [](Object& object, const auto& markBelow) -> void {
        object._destroying = true;
        for (const auto& child : object._children)
            markBelow(*child, markBelow);
    };
    // The whole tree is marked before the first hook runs. From then on a hook can no longer move,
    // switch or destroy any part of it, since those calls return early for a dying object.
    mark(*this, mark);
    _world.DestroyTree(*this);
    // Taken out of its list only after the hooks. The memory lives on in _deadObjects until
    // FreeDestroyed.
    _world._deadObjects.push_back(_world.TakeFromParent(*this));
}

Object& Object::root()
{
    Object* object = this;
    while (object->_parent)
        object = object->_parent;
    return *object;
}

int Object::siblingIndex() const
{
    const auto& siblings = _parent ? _parent->_children : _world._roots;
    const auto found = std::ranges::find(siblings, this, &std::unique_ptr<Object>::get);
    return int(found - siblings.begin());
}

void Object::SetSiblingIndex(int index)
{
    auto& siblings = _parent ? _parent->_children : _world._roots;
    const auto from = siblings.begin() + siblingIndex();
    // An index outside the list goes to the nearest end: 99 among four siblings becomes 3.
    const auto to = siblings.begin() + std::clamp(index, 0, int(siblings.size()) - 1);
    // The siblings between the two places shift by one and keep their order. In A B C D, moving B
    // to 2 gives A C B D, and moving D to 1 gives A D B C.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    _world.Tell(*this);
}

void Object::MakeLast() { SetSiblingIndex(int(_parent ? _parent->_children.size() : _world._roots.size()) - 1); }

void Object::SetParent(Object* parent, Pose pose)
{
    if (parent == _parent || _destroying)
        return;
    // A parent from the object's own tree would close a ring, cut off from the roots. IsBelow does
    // not count the object itself, hence the separate comparison.
    assert(!parent || (parent != this && !parent->IsBelow(*this)));
    // Read before the move, as afterwards these would be worked out through the new parent.
    const Vector3 worldPosition = position();
    const Quaternion worldRotation = rotation();
    const Vector3 worldScale = scale();
    _world.Insert(_world.TakeFromParent(*this), parent);
    // The cached matrix still belongs to the old parent, here and in everything below.
    PlaceChanged();
    if (pose == Pose::KeepWorld)
    {
        const Vector3 parentScale = parent ? parent->scale() : Vector3::One;
        // A world scale of 6 under a parent scale of 2 becomes a local 3. A parent scale of 0
        // cannot be divided out, so the world value is then used as it is.
        const auto part = [](float world, float ofParent) { return ofParent != 0 ? world / ofParent : world; };
        SetLocalScale(
            {part(worldScale.x, parentScale.x), part(worldScale.y, parentScale.y), part(worldScale.z, parentScale.z)});
        SetPose(worldPosition, worldRotation);
    }
    _world.Tell(*this);
    // The new parent may be active where the old one was not, or the other way round, so hooks may
    // run here.
    _world.Refresh(*this);
}

bool Object::IsBelow(const Object& ancestor) const
{
    for (const Object* object = _parent; object; object = object->_parent)
    {
        if (object == &ancestor)
            return true;
    }
    return false;
}

Object* Object::FindChild(std::string_view path) const
{
    // "Arm/Hand/Ring" looks for a child "Arm" and passes "Hand/Ring" on to it. Without a slash the
    // whole path is the name.
    const std::size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const auto& child : _children)
    {
        if (child->_name != name)
            continue;
        if (slash == std::string_view::npos)
            return child.get();
        // Several children may share a name: if the rest of the path is not below this one, the
        // next is tried.
        if (Object* const found = child->FindChild(path.substr(slash + 1)))
            return found;
    }
    return nullptr;
}

Object& Object::AddChild(std::string_view name)
{
    // The child stands below its parent before Refresh runs any hook.
    Object& child = _world.CreateAsleep(name, this, false);
    _world.Refresh(child);
    return child;
}

Component& Object::Add(const Type& type)
{
    std::unique_ptr<Component> component(type.component->make());
    Component& added = *component;
    Add(std::move(component), type);
    return added;
}

void Object::Add(std::unique_ptr<Component> component, const Type& type)
{
    // Owner and type are set before any hook runs, as Create, Switch and the log read them.
    component->_object = this;
    component->_type = &type;
    component->_typeNumber = type.component->number;
    Component& added = *_components.emplace_back(std::move(component));
    // On an inactive object the component just waits: MarkActive collects it when the object
    // becomes active. Create comes first, because Switch treats a component that was not created
    // as off.
    if (_active && !_destroying)
    {
        _world.Create(added);
        _world.Switch(added);
    }
}

void Object::SetLocalPosition(Vector3 position)
{
    _localPosition = position;
    PlaceChanged();
}

void Object::SetLocalRotation(Quaternion rotation)
{
    _localRotation = Normalized(rotation);
    PlaceChanged();
}

void Object::SetLocalScale(Vector3 scale)
{
    _localScale = scale;
    PlaceChanged();
}

Vector3 Object::scale() const
{
    // Multiplies the scales part by part up to the root; rotations do not enter. (2, 1, 1) below
    // (3, 1, 1) gives (6, 1, 1).
    Vector3 scale = _localScale;
    for (const Object* object = _parent; object; object = object->_parent)
        scale = Scale(scale, object->_localScale);
    return scale;
}

void Object::SetPosition(Vector3 position) { SetLocalPosition(_parent ? _parent->ToLocalPoint(position) : position); }

void Object::SetRotation(Quaternion rotation)
{
    // The world rotation is the parent's times the local one, so the parent's inverse on the left
    // gives the local one.
    SetLocalRotation(_parent ? Inverse(_parent->rotation()) * Normalized(rotation) : rotation);
}

void Object::SetPose(Vector3 position, Quaternion rotation)
{
    // Written directly, without PlaceChanged, because SetRotation ends in it and so reports both
    // changes at once.
    _localPosition = _parent ? _parent->ToLocalPoint(position) : position;
    SetRotation(rotation);
}

Vector3 Object::ToWorldPoint(Vector3 local) const { return TransformPoint(toWorld(), local); }

Vector3 Object::ToLocalPoint(Vector3 world) const { return TransformPoint(InverseAffine(toWorld()), world); }

void Object::LookAt(Vector3 point, Vector3 up) { SetRotation(LookRotation(point - position(), up)); }

void Object::Follow(Follower follower)
{
    _followers |= 1u << int(follower);
    // Told at once, so that a new follower gets the present place without waiting for a move.
    _world.Tell(*this);
}

void Object::PlaceChanged()
{
    // If this place is already stale, so are all below it: UpdatePlace brings the parent up to
    // date before it marks a child as placed. Stopping here makes repeated moves cheap, but
    // whoever sets _placed must keep that rule.
    if (!_placed)
        return;
    _placed = false;
    if (_followers)
        _world.Tell(*this);
    for (const auto& child : _children)
        child->PlaceChanged();
}

void Object::UpdatePlace() const
{
    const Matrix4 local = Matrix4::Trs(_localPosition, _localRotation, _localScale);
    if (_parent)
    {
        // toWorld() must come first: it also refreshes the parent's _rotation, which the next line
        // reads directly.
        _toWorld = _parent->toWorld() * local;
        // Normalized at every level, so that rounding errors do not add up along a deep chain.
        _rotation = Normalized(_parent->_rotation * _localRotation);
    }
    else
    {
        _toWorld = local;
        _rotation = _localRotation;
    }
    _placed = true;
}

// ---- World: lists that are reused ---------------------------------------------------------------------------

/// A list of components for the length of a scope. Hooks may switch others in turn, so scopes nest.
class World::Scratch
{
public:
    // The depth at entry is the slot: an outer scope uses list 0, and one opened by a hook inside
    // it uses list 1. Scopes must therefore end in reverse order.
    explicit Scratch(World& world) : _world(world), _index(world._scratchDepth++)
    {
        if (_index == world._scratch.size())
            world._scratch.emplace_back();
        // The list is swapped out and not used in place, since a nested scope may grow _scratch
        // and move its elements.
        _components.swap(world._scratch[_index]);
    }
    ~Scratch()
    {
        // Clearing keeps the capacity, which goes back to the slot for the next scope of this
        // depth.
        _components.clear();
        _components.swap(_world._scratch[_index]);
        --_world._scratchDepth;
    }
    std::vector<Component*>& operator*() { return _components; }

private:
    World& _world;
    std::size_t _index;
    std::vector<Component*> _components;
};

// ---- World: objects -----------------------------------------------------------------------------------------

World::World(Game& game) : _game(game) {}

World::~World()
{
    // Hooks and destructors run here, while the members of the world still exist.
    DestroyAll();
    FreeDestroyed();
}

Object& World::Create(std::string_view name)
{
    Object& object = CreateAsleep(name, nullptr, false);
    Refresh(object);
    return object;
}

// There is no Refresh, and Wake counts a template without a parent as inactive, so its hooks do
// not run.
Object& World::CreateTemplate(std::string_view name) { return CreateAsleep(name, nullptr, true); }

// Runs no hooks; the caller sets the object up and then calls Refresh. Whatever is created below a
// template is part of the template.
Object& World::CreateAsleep(std::string_view name, Object* parent, bool isTemplate)
{
    std::unique_ptr<Object> object(new Object(*this, name));
    Object& created = *object;
    created._isTemplate = isTemplate || (parent && parent->_isTemplate);
    Insert(std::move(object), parent);
    return created;
}

// As Object::Add, but without Create and Switch even if the object is active, so that CopyTree can
// fill the fields before any hook sees them.
Component& World::AddAsleep(Object& object, const Type& type)
{
    std::unique_ptr<Component> component(type.component->make());
    component->_object = &object;
    component->_type = &type;
    component->_typeNumber = type.component->number;
    return *object._components.emplace_back(std::move(component));
}

void World::Insert(std::unique_ptr<Object> object, Object* parent)
{
    object->_parent = parent;
    // A child that a hook adds to a dying parent is dying from the start: Create and Switch pass
    // it over, and DestroyTree still reaches it.
    object->_destroying = parent && parent->_destroying;
    if (parent)
        parent->_children.push_back(std::move(object));
    else if (object->_isTemplate)
        _templates.push_back(std::move(object));
    else
        _roots.push_back(std::move(object));
}

void World::Adopt(Object& object)
{
    // Taken out before the flag is cleared, because TakeFromParent picks between _templates and
    // _roots by that flag. Insert then reads the cleared flag and puts the object among the roots.
    // It stays asleep until a Refresh or Wake.
    std::unique_ptr<Object> taken = TakeFromParent(object);
    const auto mark = [](Object& marked, const auto& markBelow) -> void {
        marked._isTemplate = false;
        for (const auto& child : marked._children)
            markBelow(*child, markBelow);
    };
    mark(object, mark);
    Insert(std::move(taken), nullptr);
}

std::unique_ptr<Object> World::TakeFromParent(Object& object)
{
    auto& siblings = object._parent ? object._parent->_children : object._isTemplate ? _templates : _roots;
    // The object must stand in the chosen list, as the result of the search is used directly.
    const auto found = std::ranges::find(siblings, &object, &std::unique_ptr<Object>::get);
    std::unique_ptr<Object> taken = std::move(*found);
    siblings.erase(found);
    return taken;
}

// The mark goes on the root, the only level DestroyScene looks at, so keeping a child keeps its
// whole tree.
void World::Keep(Object& object) { object.root()._isKept = true; }

void World::DestroyScene()
{
    // Whoever has the lowest order number goes first, so that the others find it gone.
    const auto order = [](const Object* object) {
        // Starts at 0, so only negative orders bring a root forward: components with 5 and -20
        // give -20, a lone 5 gives 0. Components of children do not count.
        int lowest = 0;
        for (const auto& component : object->_components)
            lowest = std::min(lowest, component->type().component->order);
        return lowest;
    };
    std::vector<Object*> dying;
    do
    {
        dying.clear();
        for (const auto& root : _roots)
        {
            if (!root->_isKept)
                dying.push_back(root.get());
        }
        // Stable, so that roots of equal order go in the order of the list.
        std::ranges::stable_sort(dying, {}, order);
        // A hook may destroy a root that is still to come. The pointer stays valid until
        // FreeDestroyed, and the second Destroy returns at once.
        for (Object* const object : dying)
            object->Destroy();
        // Hooks may have created objects in the scene meanwhile.
    } while (!dying.empty());
}

void World::DestroyAll()
{
    DestroyScene();
    // The front is fetched anew each time, since Destroy takes it out and hooks may change the
    // list as well.
    while (!_roots.empty())
        _roots.front()->Destroy();
    while (!_templates.empty())
        _templates.front()->Destroy();
}

std::vector<Handle<Object>> World::FindByTag(std::string_view tag) const
{
    std::vector<Handle<Object>> found;
    const auto gather = [&](Object& object, const auto& gatherBelow) -> void {
        // Below an inactive object nothing is active, so the whole branch is skipped. What is
        // found comes with parents before their children.
        if (!object._active)
            return;
        if (object._tag == tag)
            found.push_back(object);
        for (const auto& child : object._children)
            gatherBelow(*child, gatherBelow);
    };
    for (const auto& root : _roots)
        gather(*root, gather);
    return found;
}

Object* World::FindObject(std::string_view path) const
{
    const std::size_t slash = path.find('/');
    for (const auto& root : _roots)
    {
        // Only roots are searched, not templates, but inactive objects are found too. As in
        // FindChild, a root of the same name is tried next if the rest of the path fails.
        if (root->_name != path.substr(0, slash))
            continue;
        Object* const found = slash == std::string_view::npos ? root.get() : root->FindChild(path.substr(slash + 1));
        if (found)
            return found;
    }
    return nullptr;
}

// ---- World: hooks -------------------------------------------------------------------------------------------

template <class Call>
void World::Guarded(const Component& component, const char* hook, Call call)
{
    // An exception ends only the hook that threw it. It is logged with type, hook and object, and
    // the caller goes on with the next component.
    try
    {
        call();
    }
    catch (...)
    {
        _game.log().Uncaught(std::current_exception(),
                             component.type().name + "." + hook + " of " + component.object().name());
    }
}

void World::Wake(std::span<Object* const> roots)
{
    Scratch scratch(*this);
    // MarkActive only collects and calls no hooks, so the tree cannot change during the walk. A
    // root without a parent counts as standing below something active unless it is a template.
    for (Object* const root : roots)
        MarkActive(*root, root->_parent ? root->_parent->_active : !root->_isTemplate, *scratch);
    SortByOrder(*scratch);
    // Everything collected is created before anything is switched on, so WhenEnabled may rely on
    // WhenCreated of the others. The order holds across all roots together.
    for (Component* const component : *scratch)
        Create(*component);
    for (Component* const component : *scratch)
        Switch(*component);
}

void World::Refresh(Object& object)
{
    Object* const root = &object;
    Wake({&root, 1});
}

void World::MarkActive(Object& object, bool parentActive, std::vector<Component*>& components)
{
    const bool active = parentActive && object._activeSelf;
    // The children depend on this state alone, so if it stays the same nothing below can change
    // either.
    if (object._active == active)
        return;
    object._active = active;
    if (object._followers)
        Tell(object);
    for (const auto& component : object._components)
        components.push_back(component.get());
    for (const auto& child : object._children)
        MarkActive(*child, active, components);
}

void World::Create(Component& component)
{
    // Checked here as well as in MarkActive, because a hook earlier in the same round may have
    // switched the object off or destroyed it.
    if (component._created || component._destroyed || !component._object->_active || component._object->_destroying)
        return;
    // Set before the call, so that a hook that activates something again does not lead to a second
    // WhenCreated.
    component._created = true;
    Guarded(component, "WhenCreated", [&] { component.WhenCreated(); });
}

void World::Switch(Component& component)
{
    Object& object = *component._object;
    if (object._destroying || component._destroyed)
        return;
    // The wanted state is worked out anew and compared with _on, so extra calls do nothing and
    // each change calls its hook once.
    const bool on = component._created && component.activeAndEnabled();
    if (component._on != on)
    {
        component._on = on;
        if (on)
        {
            Guarded(component, "WhenEnabled", [&] { component.WhenEnabled(); });
            // WhenEnabled may have switched the component off again. _on was set before the hook,
            // so the nested Switch has already called WhenDisabled, and joining now would be
            // wrong.
            if (component._on)
                Join(component);
        }
        else
        {
            // The component stays in the phase lists for now; Run skips it by this flag and Sweep
            // takes it out.
            component._runs = false;
            Guarded(component, "WhenDisabled", [&] { component.WhenDisabled(); });
        }
    }
    // Disabling the component alone leaves its routines running; only an inactive object stops
    // them.
    if (!object._active)
        component.StopRoutines();
}

void World::Join(Component& component)
{
    const ComponentTraits& traits = *component._type->component;
    // The first time, the component only queues for RunStarts, which sets _started and calls Join
    // again. One without start or phase hooks is never queued. _waitsForStart prevents a second
    // entry when it goes off and on before its start.
    if (!component._started)
    {
        const bool hasHooks = traits.starts || std::ranges::find(traits.phases, true) != traits.phases.end();
        if (hasHooks && !component._waitsForStart)
        {
            component._waitsForStart = true;
            _starting.push_back(&component);
        }
        return;
    }
    component._runs = true;
    // Keeps a component out of the run in which it was switched on. Enabled by a hook in run 42 it
    // is passed over there and first called in run 43, even if it is still in the list.
    component._runsSince = _phaseNumber;
    for (int phase = 0; phase < PhaseCount; ++phase)
    {
        const unsigned char bit = 1u << phase;
        // A component switched off and on again before a Sweep is still listed; setting _runs is
        // then enough, and a second entry would call its hook twice.
        if (traits.phases[std::size_t(phase)] && !(component._listed & bit))
        {
            component._listed |= bit;
            _phases[std::size_t(phase)].joining.push_back(&component);
        }
    }
}

void World::RunStarts()
{
    if (_starting.empty())
        return;
    // The queue is taken over whole, so whatever is queued by the hooks below waits for the next
    // call.
    Scratch scratch(*this);
    (*scratch).swap(_starting);
    SortByOrder(*scratch);
    for (Component* const component : *scratch)
    {
        component->_waitsForStart = false;
        // Who was switched off meanwhile comes back at its next activation.
        if (!component->_on || component->_destroyed)
            continue;
        // Set before the hook, so that going off and on inside WhenStarted joins the phases and
        // does not queue for another start.
        component->_started = true;
        if (component->_type->component->starts)
            Guarded(*component, "WhenStarted", [&] { component->WhenStarted(); });
        // The hook may have switched the component off or destroyed it. If it is only off, Switch
        // joins it later without a second start.
        if (component->_on && !component->_destroyed)
            Join(*component);
    }
}

void World::Run(Phase phase)
{
    // Indexed by the phase, so both tables must keep the order of the enumeration.
    static constexpr void (Component::* Hooks[])() = {&Component::EachInput, &Component::EachStep,
                                                      &Component::EachFrame, &Component::AfterFrame};
    static constexpr const char* Names[] = {"EachInput", "EachStep", "EachFrame", "AfterFrame"};
    PhaseList& list = _phases[std::size_t(phase)];
    const unsigned number = ++_phaseNumber;
    if (!list.joining.empty())
    {
        SortByOrder(list.joining);
        const auto middle = std::ptrdiff_t(list.components.size());
        list.components.insert(list.components.end(), list.joining.begin(), list.joining.end());
        // Merging is needed only if the first newcomer belongs before the last old one. With
        // orders 0 and 5 in the list, a 7 is simply appended, while a 3 is merged in between.
        if (middle > 0 && RunsBefore(list.components[std::size_t(middle)], list.components[std::size_t(middle - 1)]))
            std::inplace_merge(list.components.begin(), list.components.begin() + middle, list.components.end(),
                               RunsBefore);
        list.joining.clear();
    }
    void (Component::* const hook)() = Hooks[int(phase)];
    // Plain pointers into the list, valid because hooks add only to joining. FreeDestroyed sweeps
    // the lists and so must not be called from a hook.
    Component* const* next = list.components.data();
    Component* const* const end = next + list.components.size();
    while (next != end)
    {
        // One guard for many calls: it is entered anew only after an exception.
        Component* component = nullptr;
        try
        {
            while (next != end)
            {
                // Advanced before the call, so that after an exception the loop goes on with the
                // next component and does not repeat the one that threw.
                component = *next++;
                if (component->_runs && component->_runsSince != number)
                    (component->*hook)();
                else
                    list.hasIdle |= !component->_runs;
            }
        }
        catch (...)
        {
            _game.log().Uncaught(std::current_exception(), component->type().name + "." + Names[int(phase)] + " of " +
                                                               component->object().name());
        }
    }
    if (list.hasIdle)
        Sweep(list);
}

void World::Sweep(PhaseList& list)
{
    list.hasIdle = false;
    // The place of the list in _phases is its phase: the third list has index 2 and so bit 4.
    const auto bit = static_cast<unsigned char>(1u << (&list - _phases.data()));
    const auto isIdle = [&](Component* component) {
        if (component->_runs)
            return false;
        // Cleared together with the removal, otherwise Join would take the component as listed and
        // it would not run again.
        component->_listed &= static_cast<unsigned char>(~bit);
        return true;
    };
    std::erase_if(list.components, isIdle);
    // Newcomers are swept too, since they may have been switched off or destroyed before their
    // first run.
    std::erase_if(list.joining, isIdle);
}

void World::TellFocus(bool focused)
{
    // Goes through handles, as a hook may destroy or switch off components that are still to come;
    // each is checked right before its call.
    for (const Handle<Component>& component : FindAll<Component>())
    {
        if (component && component->activeAndEnabled())
            Guarded(*component, "WhenFocusChanged", [&] { component->WhenFocusChanged(focused); });
    }
}

void World::TellPause(bool paused)
{
    for (const Handle<Component>& component : FindAll<Component>())
    {
        if (component && component->activeAndEnabled())
            Guarded(*component, "WhenPauseChanged", [&] { component->WhenPauseChanged(paused); });
    }
}

// ---- World: destruction -------------------------------------------------------------------------------------

void World::Destroy(Component& component)
{
    Object& object = *component._object;
    // In a dying object DestroyTree ends the components itself.
    if (component._destroyed || object._destroying)
        return;
    EndComponent(component);
    // Searched only after the hooks, which may have added or removed other components and so moved
    // the entries.
    const auto found = std::ranges::find(object._components, &component, &std::unique_ptr<Component>::get);
    _deadComponents.push_back(std::move(*found));
    object._components.erase(found);
    Tell(object);
}

void World::EndComponent(Component& component)
{
    if (component._on)
    {
        component._on = component._runs = false;
        Guarded(component, "WhenDisabled", [&] { component.WhenDisabled(); });
    }
    // WhenDestroyed is the counterpart of WhenCreated: a component that never woke is only marked.
    // After the passes of DestroyTree both hook blocks are skipped and just the ending below
    // remains.
    if (component._created && !component._destroyed)
    {
        component._destroyed = true;
        Guarded(component, "WhenDestroyed", [&] { component.WhenDestroyed(); });
    }
    component._destroyed = true;
    component._runs = false;
    component._life.End();
    component.StopRoutines();
}

void World::DestroyTree(Object& object)
{
    Scratch scratch(*this);
    // A copy of the list, since a hook may add components to the object and so move the entries.
    for (const auto& component : object._components)
        (*scratch).push_back(component.get());
    SortByOrder(*scratch);
    // All are switched off before the first WhenDestroyed, and all get that before the first one
    // ends, so each hook still finds its neighbours. The children follow after the object's own
    // components.
    for (Component* const component : *scratch)
    {
        if (component->_on)
        {
            component->_on = component->_runs = false;
            Guarded(*component, "WhenDisabled", [&] { component->WhenDisabled(); });
        }
    }
    for (Component* const component : *scratch)
    {
        if (component->_created && !component->_destroyed)
        {
            component->_destroyed = true;
            Guarded(*component, "WhenDestroyed", [&] { component->WhenDestroyed(); });
        }
    }
    // Until here every handle still found the object, whose own hooks may use it.
    for (Component* const component : *scratch)
        EndComponent(*component);
    object._life.End();
    // Counted by index and with a fresh size, because hooks may add children during the loop.
    for (std::size_t i = 0; i < object._children.size(); ++i)
        DestroyTree(*object._children[i]);
}

void World::FreeDestroyed()
{
    while (!_deadObjects.empty() || !_deadComponents.empty())
    {
        // The phase lists, _starting and _moved hold plain pointers, so whatever is about to be
        // freed must leave them first. Destroyed components no longer run, which is how Sweep
        // knows them.
        for (PhaseList& list : _phases)
            Sweep(list);
        std::erase_if(_starting, [](const Component* component) { return component->_destroyed; });
        for (std::vector<Object*>& moved : _moved)
            std::erase_if(moved, [](const Object* object) { return object->_destroying; });
        // Destructors may destroy further objects, for the next round.
        const auto objects = std::exchange(_deadObjects, {});
        const auto components = std::exchange(_deadComponents, {});
    }
}

void World::Tell(Object& object)
{
    for (int follower = 0; follower < FollowerCount; ++follower)
    {
        const unsigned char bit = 1u << follower;
        // The told bit keeps an object from standing twice in a follower's list, however often it
        // moves. With followers 0 and 2 set and 0 already told, only list 2 gets it.
        if ((object._followers & bit) && !(object._toldFollowers & bit) && !object._destroying)
        {
            object._toldFollowers |= bit;
            _moved[std::size_t(follower)].push_back(&object);
        }
    }
}

// ---- World: copying -----------------------------------------------------------------------------------------

/// What stands in a copy for each object and component of the original, by id.
struct World::CopyMap
{
    // Both lists are filled in the order of copying and must be sorted before the first Find,
    // which searches by halves.
    std::vector<std::pair<int, Object*>> objects;
    std::vector<std::pair<int, Component*>> components;

    template <class T>
    static T* Find(const std::vector<std::pair<int, T*>>& pairs, int id)
    {
        // Gives the first id that is not lower, so it must be compared: with 3, 7 and 9 in the
        // list, a search for 8 lands on 9 and returns null.
        const auto found = std::ranges::lower_bound(pairs, id, {}, &std::pair<int, T*>::first);
        return found != pairs.end() && found->first == id ? found->second : nullptr;
    }

    void Sort()
    {
        std::ranges::sort(objects);
        std::ranges::sort(components);
    }

    template <class T>
    void Redirect(Handle<T>& handle) const
    {
        // A handle to something outside the copied tree has no entry and goes on pointing to it.
        if constexpr (std::is_same_v<T, Object>)
        {
            if (Object* const copy = Find(objects, handle.id()))
                handle = *copy;
        }
        else if (Component* const copy = Find(components, handle.id()))
        {
            handle = *copy;
        }
    }

    /// After a plain assignment: points references into the copy and gives it shared records of its own.
    void Redirect(const Type& type, void* value) const
    {
        if (!type.HoldsReferences())
            return;
        switch (type.kind)
        {
        case Kind::Record:
            for (const Field& field : type.fields)
                Redirect(field.type(), field.In(value));
            break;
        case Kind::List:
            for (int i = 0; i < type.list->count(value); ++i)
                Redirect(type.element(), type.list->at(value, i));
            break;
        case Kind::Map:
        {
            // The visitor is a lambda without captures, so this map and the element type travel
            // through the context pointer. Only values are redirected, not keys.
            std::pair<const CopyMap*, const Type*> context{this, &type.element()};
            type.map->visit(value, &context, [](void* context, const void*, void* entry) {
                const auto& [map, element] = *static_cast<std::pair<const CopyMap*, const Type*>*>(context);
                map->Redirect(*element, entry);
            });
            break;
        }
        case Kind::Shared:
            // After the plain assignment the copy still holds the original's record. make puts a
            // new one in its place, and the fields are then assigned from the old one, which the
            // original component keeps alive. Two references to one record each get a new record
            // of their own.
            if (const void* const original = type.shared->get(value))
            {
                // The declared type may be a base: where there is dynamicInfo, the record's real
                // type is looked up, so that no fields of a derived type are lost.
                const Type& declared = type.element();
                const Type* const concrete =
                    declared.dynamicInfo ? Type::Find(declared.dynamicInfo(original)) : &declared;
                // A type that data files do not know stays shared.
                if (!concrete || !type.shared->make(value, *concrete))
                    break;
                void* const copy = type.shared->get(value);
                for (const Field& field : concrete->fields)
                    field.type().assign(field.In(copy), field.In(original));
                Redirect(*concrete, copy);
            }
            break;
        case Kind::Handle:
            // An id of 0 is an empty handle. The declared type does not matter here: objects are
            // searched first, then components.
            if (const int id = type.handle->id(value))
            {
                if (Object* const object = Find(objects, id))
                    type.handle->pointToObject(value, *object);
                else if (Component* const component = Find(components, id))
                    type.handle->pointToComponent(value, *component);
            }
            break;
        case Kind::BoundEvent:
            // A call aimed inside the original tree is aimed at the same part of the copy.
            for (BoundCall& call : type.bound(value)->calls)
            {
                Redirect(call.object);
                Redirect(call.component);
            }
            break;
        default: break;
        }
    }
};

Object& World::CopyTree(const Object& original, Object* parent, bool isTemplate, CopyMap& map)
{
    // Whether the object is kept and who follows it are not copied; followers come back when hooks
    // such as MeshRenderer::WhenEnabled run for the copy.
    Object& copy = CreateAsleep(original._name, parent, isTemplate);
    copy._tag = original._tag;
    copy._layer = original._layer;
    copy._activeSelf = original._activeSelf;
    copy._localPosition = original._localPosition;
    copy._localRotation = original._localRotation;
    copy._localScale = original._localScale;
    map.objects.emplace_back(original.id(), &copy);
    copy._components.reserve(original._components.size());
    for (const auto& component : original._components)
    {
        Component& added = AddAsleep(copy, *component->_type);
        added._enabled = component->_enabled;
        // Plain assignment: references still point into the original until CopyAsleep redirects
        // them.
        for (const Field& field : component->_type->fields)
            field.type().assign(field.In(&added), field.In(component.get()));
        map.components.emplace_back(component->life().id(), &added);
    }
    copy._children.reserve(original._children.size());
    for (const auto& child : original._children)
    {
        if (!child->_destroying)
            CopyTree(*child, &copy, isTemplate, map);
    }
    return copy;
}

Object& World::CopyAsleep(const Object& original, Object* parent, bool isTemplate)
{
    CopyMap map;
    Object& copy = CopyTree(original, parent, isTemplate, map);
    // Redirecting waits for the whole tree, because a component may refer to an object that is
    // copied after it.
    map.Sort();
    for (const auto& [id, component] : map.components)
        map.Redirect(component->type(), component);
    return copy;
}

Object& World::Instantiate(const Object& original, Object* parent)
{
    Object& copy = CopyAsleep(original, parent);
    // The first hooks run here, when the references already point into the copy.
    Refresh(copy);
    return copy;
}

Object& World::Instantiate(const Object& original, Vector3 position, Quaternion rotation, Object* parent)
{
    Object& copy = CopyAsleep(original, parent);
    // Set before waking, so that WhenCreated and WhenEnabled already see the final place. Position
    // and rotation are in the world even below a parent.
    copy.SetPose(position, rotation);
    Refresh(copy);
    return copy;
}

} // namespace platform
