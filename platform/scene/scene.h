#pragma once

#include "platform/base/handle.h"
#include "platform/base/math.h"
#include "platform/base/routines.h"
#include "platform/data/reflection.h"

#include <array>
#include <cassert>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform
{

class Game;
class Object;
class World;

/// Whether a look-up also finds what is switched off, or was never on.
enum class Inactive
{
    Skipped,
    Included,
};

/// The phases in which components run, in the order of a frame.
enum class Phase
{
    Input,
    Step,
    Frame,
    AfterFrame,
};
inline constexpr int PhaseCount = 4;

/// A part of a scene object: game code derives from it and overrides the hooks that it needs. Hooks are public
/// and run in the order number of their type (`static constexpr int Order`, lower first, 0 without one), then in
/// order of creation. An exception that leaves a hook is logged and ends only that call.
class Component
{
    REFLECTED(Component)
public:
    Component();
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    virtual ~Component();

    /// Once, when the object is first active in the hierarchy, whatever the component's own flag.
    virtual void WhenCreated() {}
    /// Strictly in turn with WhenDisabled, inside the call that switches object, ancestor or component.
    virtual void WhenEnabled() {}
    virtual void WhenDisabled() {}
    /// Once, before the first of the hooks below, never inside the creating call.
    virtual void WhenStarted() {}
    virtual void EachInput() {}
    /// Every physics step, before the solver.
    virtual void EachStep() {}
    virtual void EachFrame() {}
    virtual void AfterFrame() {}
    /// Once, only after WhenCreated; handles still find the component.
    virtual void WhenDestroyed() {}
    /// The program won or lost the player's attention.
    virtual void WhenFocusChanged(bool /*focused*/) {}
    virtual void WhenPauseChanged(bool /*paused*/) {}

    Object& object() const { return *_object; }
    Game& game() const;
    const Type& type() const { return *_type; }
    const Life& life() const { return _life; }
    /// The component as another of its classes or interfaces, or null. A dynamic_cast gives the same, but compares names.
    template <class T>
    T* As();

    /// The component's own flag.
    bool enabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    bool activeAndEnabled() const;

    /// Runs up to its first wait inside the call. The routine ends when the object is switched off or destroyed.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

private:
    friend Object;
    friend Routines;
    friend World;

    // Read in every phase: kept beside the virtual table.
    bool _runs = false;
    bool _enabled = true;
    bool _created = false;
    bool _on = false;
    bool _started = false;
    bool _waitsForStart = false;
    bool _destroyed = false;
    /// One bit for each phase whose list holds the component.
    unsigned char _listed = 0;
    unsigned _runsSince = 0;
    /// ComponentTraits::number; 0 for one that no object has.
    unsigned _typeNumber = 0;

    Object* _object = nullptr;
    const Type* _type = nullptr;
    Life _life = Life::Begin();
    std::vector<std::shared_ptr<detail::RoutineRun>> _routines;
};

/// What the world knows about a type of component.
struct ComponentTraits
{
    static constexpr unsigned MostTypes = 2000;
    /// From 1 on, in the order in which the types are first used.
    static unsigned NextNumber();

    unsigned number;
    int order;
    bool starts;
    std::array<bool, PhaseCount> phases;
    Component* (*make)();
};

/// Who follows the poses of objects without asking each of them in every frame.
enum class Follower
{
    Physics,
    Picture,
    Interface,
};
inline constexpr int FollowerCount = 3;

/// A scene object: a name, a place in the hierarchy and in space, and components. Owned by its parent or by the
/// world; others keep handles.
class Object
{
    REFLECTED(Object)
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    ~Object();

    const std::string& name() const { return _name; }
    void SetName(std::string_view name) { _name = name; }
    const std::string& tag() const { return _tag; }
    void SetTag(std::string_view tag) { _tag = tag; }
    /// 0 to 31.
    int layer() const { return _layer; }
    void SetLayer(int layer);
    Game& game() const;
    World& world() const { return _world; }
    const Life& life() const { return _life; }
    int id() const { return _life.id(); }

    // ---- Switching

    /// The object's own flag.
    bool activeSelf() const { return _activeSelf; }
    /// On, with all its ancestors.
    bool active() const { return _active; }
    void SetActive(bool active);
    /// Runs the disabled and destroyed hooks of the whole tree inside the call, a parent's first. The memory is
    /// freed at the end of the frame.
    void Destroy();
    bool destroyed() const { return _destroying; }

    // ---- Hierarchy

    Object* parent() const { return _parent; }
    Object& root();
    int childCount() const { return int(_children.size()); }
    Object& child(int index) const { return *_children[std::size_t(index)]; }
    int siblingIndex() const;
    void SetSiblingIndex(int index);
    void MakeFirst() { SetSiblingIndex(0); }
    void MakeLast();
    enum class Pose
    {
        KeepWorld,
        KeepLocal,
    };
    /// Null puts the object at the top of the active scene.
    void SetParent(Object* parent, Pose pose = Pose::KeepWorld);
    bool IsBelow(const Object& ancestor) const;
    /// An object below by its path, "Body/Head"; null when there is none.
    Object* FindChild(std::string_view path) const;
    /// A new object below this one.
    Object& AddChild(std::string_view name);

    // ---- Components

    /// Runs the created and enabled hooks inside the call.
    template <class T>
    T& Add()
    {
        auto component = std::make_unique<T>();
        T& added = *component;
        Add(std::move(component), TypeOf<T>());
        return added;
    }
    Component& Add(const Type& type);

    /// The first component that is a T, a class or an interface.
    template <class T>
    Handle<T> Find() const
    {
        for (const auto& component : _components)
        {
            if (T* const found = component->template As<T>())
                return Handle<T>(found, component->life());
        }
        return {};
    }
    template <class T>
    bool Has() const
    {
        return bool(Find<T>());
    }
    /// On the object or its nearest parent that has one.
    template <class T>
    Handle<T> FindUp() const
    {
        for (const Object* object = this; object; object = object->_parent)
        {
            if (Handle<T> found = object->Find<T>())
                return found;
        }
        return {};
    }
    /// The first on the object and below it.
    template <class T>
    Handle<T> FindDown(Inactive inactive = Inactive::Skipped) const
    {
        if (_active || inactive == Inactive::Included)
        {
            if (Handle<T> found = Find<T>())
                return found;
            for (const auto& child : _children)
            {
                if (Handle<T> found = child->FindDown<T>(inactive))
                    return found;
            }
        }
        return {};
    }
    /// All on the object and below it, an object's before its children's.
    template <class T>
    std::vector<Handle<T>> FindAllDown(Inactive inactive = Inactive::Skipped) const
    {
        std::vector<Handle<T>> found;
        Gather(found, inactive);
        return found;
    }
    template <class T>
    void Gather(std::vector<Handle<T>>& found, Inactive inactive) const
    {
        if (!_active && inactive == Inactive::Skipped)
            return;
        for (const auto& component : _components)
        {
            if (T* const match = component->template As<T>())
                found.push_back(Handle<T>(match, component->life()));
        }
        for (const auto& child : _children)
            child->Gather(found, inactive);
    }
    int componentCount() const { return int(_components.size()); }
    Component& component(int index) const { return *_components[std::size_t(index)]; }

    // ---- Place. Writing it moves a body on the object at once.

    Vector3 localPosition() const { return _localPosition; }
    Quaternion localRotation() const { return _localRotation; }
    Vector3 localScale() const { return _localScale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);
    Vector3 position() const { return toWorld().position(); }
    Quaternion rotation() const
    {
        if (!_placed)
            UpdatePlace();
        return _rotation;
    }
    /// The product of all scales from the root on.
    Vector3 scale() const;
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    void SetPose(Vector3 position, Quaternion rotation);
    /// Degrees in 0 to 360.
    Vector3 eulerAngles() const { return ToEuler(rotation()); }
    void SetEulerAngles(Vector3 degrees) { SetRotation(FromEuler(degrees)); }
    Vector3 localEulerAngles() const { return ToEuler(_localRotation); }
    void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(FromEuler(degrees)); }
    const Matrix4& toWorld() const
    {
        if (!_placed)
            UpdatePlace();
        return _toWorld;
    }
    Vector3 right() const { return rotation() * Vector3::Right; }
    Vector3 up() const { return rotation() * Vector3::Up; }
    Vector3 forward() const { return rotation() * Vector3::Forward; }
    Vector3 ToWorldPoint(Vector3 local) const;
    Vector3 ToLocalPoint(Vector3 world) const;
    /// Turns without scaling or moving.
    Vector3 ToWorldDirection(Vector3 local) const { return rotation() * local; }
    Vector3 ToLocalDirection(Vector3 world) const { return Inverse(rotation()) * world; }
    void LookAt(Vector3 point, Vector3 up = Vector3::Up);

    /// From now on the world tells the follower when the object has moved, was switched or got another parent.
    void Follow(Follower follower);

private:
    friend Component;
    friend World;

    Object(World& world, std::string_view name) : _world(world), _name(name) {}

    void Add(std::unique_ptr<Component> component, const Type& type);
    void PlaceChanged();
    void UpdatePlace() const;

    World& _world;
    Object* _parent = nullptr;
    std::vector<std::unique_ptr<Object>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    Life _life = Life::Begin();

    Vector3 _localPosition;
    Quaternion _localRotation;
    Vector3 _localScale = Vector3::One;
    mutable Quaternion _rotation;
    mutable Matrix4 _toWorld;

    int _layer = 0;
    bool _activeSelf = true;
    bool _active = false;
    bool _destroying = false;
    /// False while _toWorld and _rotation are stale. The ancestors of an object with a true one have true ones.
    mutable bool _placed = false;
    /// Templates live outside any scene: they are read and copied but get no hooks.
    bool _isTemplate = false;
    bool _isKept = false;
    unsigned char _followers = 0;
    unsigned char _toldFollowers = 0;

    std::string _name;
    std::string _tag;
};

/// All objects of a game: the loaded scene, the objects kept across scenes, and the templates.
class World
{
public:
    explicit World(Game& game);
    ~World();

    Game& game() const { return _game; }

    /// A new object at the top of the active scene.
    Object& Create(std::string_view name);
    /// A new object outside any scene, for copying.
    Object& CreateTemplate(std::string_view name);

    /// Copies an object with all below it: a template or a living one. The copy takes over what the field lists
    /// name; references inside the tree point into the copy. It is placed as locally as the original.
    Object& Instantiate(const Object& original, Object* parent = nullptr);
    Object& Instantiate(const Object& original, Vector3 position, Quaternion rotation, Object* parent = nullptr);
    template <class T>
    T& Instantiate(const Handle<T>& original, Object* parent = nullptr)
    {
        return *Instantiate(original->object(), parent).template Find<T>();
    }
    template <class T>
    T& Instantiate(const Handle<T>& original, Vector3 position, Quaternion rotation, Object* parent = nullptr)
    {
        return *Instantiate(original->object(), position, rotation, parent).template Find<T>();
    }

    void Destroy(Component& component);

    /// From now on the object, which must be at the top, survives scene changes.
    void Keep(Object& object);
    /// Destroys every object that is not kept, those with the lowest order numbers first.
    void DestroyScene();
    void DestroyAll();

    // ---- Look-ups in the loaded scene and among the kept objects, in hierarchy order.

    template <class T>
    Handle<T> Find(Inactive inactive = Inactive::Skipped) const
    {
        for (const auto& root : _roots)
        {
            if (Handle<T> found = root->FindDown<T>(inactive))
                return found;
        }
        return {};
    }
    template <class T>
    std::vector<Handle<T>> FindAll(Inactive inactive = Inactive::Skipped) const
    {
        std::vector<Handle<T>> found;
        for (const auto& root : _roots)
            root->Gather(found, inactive);
        return found;
    }
    std::vector<Handle<Object>> FindByTag(std::string_view tag) const;
    /// By path from the top, "Street/Lamp".
    Object* FindObject(std::string_view path) const;
    int rootCount() const { return int(_roots.size()); }
    Object& root(int index) const { return *_roots[std::size_t(index)]; }

    // ---- The loop's side

    void RunStarts();
    void Run(Phase phase);
    void TellFocus(bool focused);
    void TellPause(bool paused);
    /// Frees what was destroyed.
    void FreeDestroyed();
    /// Calls back with each followed object that has changed its place, state or parent since the last call.
    template <class Visit>
    void VisitMoved(Follower follower, Visit visit)
    {
        std::vector<Object*>& moved = _moved[std::size_t(follower)];
        // Visiting may move others, which then join the end of the list.
        for (std::size_t i = 0; i < moved.size(); ++i)
        {
            // Who was destroyed after he had moved is followed no further.
            if (!moved[i] || moved[i]->_destroying)
                continue;
            moved[i]->_toldFollowers &= ~(1u << int(follower));
            // Only an object whose place was read tells of its next change.
            moved[i]->toWorld();
            visit(*moved[i]);
        }
        moved.clear();
    }

    // ---- Loading: makes everything asleep, binds all fields, then wakes the whole at once.

    Object& CreateAsleep(std::string_view name, Object* parent, bool isTemplate);
    Component& AddAsleep(Object& object, const Type& type);
    Object& CopyAsleep(const Object& original, Object* parent, bool isTemplate = false);
    /// Moves an object that was built as a template to the top of the scene, still asleep.
    void Adopt(Object& object);
    void Wake(std::span<Object* const> roots);
    /// Sets the flag without running hooks.
    static void SetActiveAsleep(Object& object, bool active) { object._activeSelf = active; }

private:
    friend Component;
    friend Object;

    struct PhaseList
    {
        std::vector<Component*> components;
        std::vector<Component*> joining;
        bool hasIdle = false;
    };
    class Scratch;
    struct CopyMap;

    /// Brings the hooks of everything at and below the object in line with its flags.
    void Refresh(Object& object);
    void MarkActive(Object& object, bool parentActive, std::vector<Component*>& components);
    void Create(Component& component);
    void Switch(Component& component);
    void Join(Component& component);
    void DestroyTree(Object& object);
    void EndComponent(Component& component);
    void Sweep(PhaseList& list);
    void Tell(Object& object);
    std::unique_ptr<Object> TakeFromParent(Object& object);
    void Insert(std::unique_ptr<Object> object, Object* parent);
    Object& CopyTree(const Object& original, Object* parent, bool isTemplate, CopyMap& map);
    template <class Call>
    void Guarded(const Component& component, const char* hook, Call call);

    Game& _game;
    std::vector<std::unique_ptr<Object>> _roots;
    std::vector<std::unique_ptr<Object>> _templates;
    std::vector<std::unique_ptr<Object>> _deadObjects;
    std::vector<std::unique_ptr<Component>> _deadComponents;
    std::vector<Component*> _starting;
    std::array<PhaseList, PhaseCount> _phases;
    std::array<std::vector<Object*>, FollowerCount> _moved;
    /// Grows with every phase that runs, so that who joins during one waits for the next.
    unsigned _phaseNumber = 1;
    /// Lists of components under way through hooks, reused so that switching allocates nothing.
    std::vector<std::vector<Component*>> _scratch;
    std::size_t _scratchDepth = 0;
};

inline Game& Object::game() const { return _world.game(); }
inline Game& Component::game() const { return _object->game(); }
inline bool Component::activeAndEnabled() const { return _enabled && _object && _object->active(); }

namespace detail
{

/// Where a T lies in the components of each type, by the type's number: its distance from the start and 1 more. 0 stands
/// for a type that was not asked yet, less for one that is no T.
template <class T>
inline std::array<int, ComponentTraits::MostTypes> PlaceInType{};

template <class T>
[[gnu::noinline]] int FindPlace(Component& component, unsigned typeNumber)
{
    T* const found = dynamic_cast<T*>(&component);
    const int place = found ? int(reinterpret_cast<char*>(found) - reinterpret_cast<char*>(&component)) + 1 : -1;
    if (typeNumber > 0)
        PlaceInType<T>[typeNumber] = place;
    return place;
}

} // namespace detail

template <class T>
T* Component::As()
{
    if constexpr (std::is_same_v<T, Component>)
    {
        return this;
    }
    else
    {
        int place = detail::PlaceInType<T>[_typeNumber];
        if (place == 0) [[unlikely]]
            place = detail::FindPlace<T>(*this, _typeNumber);
        return place > 0 ? reinterpret_cast<T*>(reinterpret_cast<char*>(this) + place - 1) : nullptr;
    }
}

/// Destroys the target's scene object; nothing for none.
template <class T>
void Destroy(const Handle<T>& target)
{
    if (T* const living = target.get())
    {
        if constexpr (std::is_same_v<T, Object>)
            living->Destroy();
        else
            living->object().Destroy();
    }
}

/// Switches the target's scene object; nothing for none.
template <class T>
void SetActive(const Handle<T>& target, bool active)
{
    if (T* const living = target.get())
    {
        if constexpr (std::is_same_v<T, Object>)
            living->SetActive(active);
        else
            living->object().SetActive(active);
    }
}

// ---- How components and handles are described ---------------------------------------------------------------

template <class T>
const ComponentTraits* TraitsOfComponent()
{
    // Without an override the address is that of Component's own hook, and the component stays off the list.
    static const ComponentTraits traits{
        ComponentTraits::NextNumber(),
        [] {
            if constexpr (requires { T::Order; })
                return int(T::Order);
            else
                return 0;
        }(),
        !std::is_same_v<decltype(&T::WhenStarted), void (Component::*)()>,
        {
            !std::is_same_v<decltype(&T::EachInput), void (Component::*)()>,
            !std::is_same_v<decltype(&T::EachStep), void (Component::*)()>,
            !std::is_same_v<decltype(&T::EachFrame), void (Component::*)()>,
            !std::is_same_v<decltype(&T::AfterFrame), void (Component::*)()>,
        },
        []() -> Component* {
            if constexpr (std::is_abstract_v<T>)
                return nullptr;
            else
            {
                T* const component = new T();
                // Field lists address members from the start of the object.
                assert(static_cast<void*>(component) == static_cast<Component*>(component));
                return component;
            }
        },
    };
    return &traits;
}

namespace detail
{

template <class T>
Type PlainComponentType()
{
    Type type;
    type.name = TypeName<T>();
    type.info = &typeid(T);
    type.size = sizeof(T);
    type.component = TraitsOfComponent<T>();
    if constexpr (requires { typename T::ReflectedClass; })
    {
        type.base = &TypeOf<typename T::ReflectedClass>();
        type.fields = type.base->fields;
    }
    return type;
}

template <class T>
struct ValueKind<Handle<T>>
{
    static void Describe(Type& type)
    {
        static constexpr HandleAccess access{
            [](const void* handle) { return static_cast<const Handle<T>*>(handle)->id(); },
            [](void* handle, Object& object) {
                Handle<T>& target = *static_cast<Handle<T>*>(handle);
                if constexpr (std::is_same_v<T, Object>)
                    target = object;
                else
                    target = object.Find<T>();
                return bool(target);
            },
            [](void* handle, Component& component) {
                if constexpr (!std::is_same_v<T, Object>)
                {
                    if (T* const target = component.As<T>())
                    {
                        *static_cast<Handle<T>*>(handle) = Handle<T>(target, component.life());
                        return true;
                    }
                }
                return false;
            },
        };
        type.kind = Kind::Handle;
        type.handle = &access;
    }
};

} // namespace detail
} // namespace platform
