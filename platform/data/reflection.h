#pragma once

#include "platform/base/map.h"
#include "platform/base/math.h"

#include <array>
#include <bit>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

/// One list of fields for each type serves saved records, remote values, settings assets, scenes, templates,
/// copying and calls bound in data.
///
///     struct GarageData                              class Door : public Component
///     {                                              {
///         Map<int, int> garage;                          REFLECTED(Door)
///         REFLECTED(GarageData)                      public:
///     };                                                 void Open();
///                                                        float speed = 1;
///                                                    };
///
///     // In the .cpp file                            // In the .cpp file
///     REFLECT_FIELDS(GarageData, garage)             REFLECT(Door, Component)
///                                                    {
///                                                        type.Field("speed", &Door::speed);
///                                                        type.Operation("Open", &Door::Open);
///                                                    }
///
///     ENUMERATION(RespawnType, Prison, Hospital, Home)   // anywhere at namespace scope

namespace platform
{

class Type;
class Asset;
class BoundCalls;
class Component;
class Object;
struct ComponentTraits;

/// Types name each other by function, since a record may hold a list of its own kind.
using TypeGetter = const Type& (*)();

/// Picks the overload of ReflectedType that belongs to a type.
template <class T>
struct Of
{
};

template <class T>
const Type& TypeOf();

enum class Kind
{
    Bool,
    Int,
    Long,
    Float,
    Double,
    Text,
    /// Two to four floats: vectors, and colours in data also as "#RRGGBB".
    Vector,
    IntVector,
    /// A quaternion, in data as Euler degrees.
    Rotation,
    Enumeration,
    Record,
    List,
    Map,
    /// A record held by shared_ptr: its own identity, and possibly a derived type, which the data then names.
    Shared,
    /// A weak reference to a scene object or to one of its components.
    Handle,
    /// A settings asset, shared by all who name it.
    Asset,
    /// An event whose listeners the data binds.
    BoundEvent,
};

/// A named place in a record.
struct Field
{
    std::string name;
    TypeGetter type = nullptr;
    std::ptrdiff_t offset = 0;
    /// A reference or a number that may stay unset without a report.
    bool optional = false;

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
};

/// An operation that data and other services call by name. Arguments are passed by address, each of exactly
/// the parameter's type.
struct Operation
{
    std::string name;
    std::vector<TypeGetter> parameters;
    std::function<void(void* object, void* const* arguments)> call;
};

struct Constant
{
    std::string name;
    int value;
};

struct ListAccess
{
    int (*count)(const void* list);
    void* (*at)(void* list, int index);
    void* (*append)(void* list);
    void (*clear)(void* list);
};

struct MapAccess
{
    int (*count)(const void* map);
    /// Calls back with each key and value in order.
    void (*visit)(void* map, void* context, void (*entry)(void* context, const void* key, void* value));
    /// The value of the key, made when missing.
    void* (*insert)(void* map, const void* key);
    void (*clear)(void* map);
};

struct SharedAccess
{
    void* (*get)(const void* pointer);
    /// Puts a new record of `type` in place; false when the type does not fit.
    bool (*make)(void* pointer, const Type& type);
};

struct HandleAccess
{
    /// Id of the target as the handle knows it, 0 for none.
    int (*id)(const void* handle);
    /// Points to the object, or to the first fitting component on it; false when there is none.
    bool (*pointToObject)(void* handle, Object& object);
    bool (*pointToComponent)(void* handle, Component& component);
};

struct AssetAccess
{
    Asset* (*get)(const void* pointer);
    /// False when the asset is of another type.
    bool (*set)(void* pointer, Asset* asset);
};

class Type
{
public:
    /// Qualified, as in "game::GarageData".
    std::string name;
    Kind kind = Kind::Record;
    const std::type_info* info = nullptr;
    std::size_t size = 0;

    /// Values of their own; null for abstract types.
    void* (*make)() = nullptr;
    void (*free)(void* value) = nullptr;
    void (*assign)(void* to, const void* from) = nullptr;

    // Records. The base type's fields come first.
    const Type* base = nullptr;
    std::vector<Field> fields;
    /// Numbers that the data leaves out are no mistake.
    bool hasDefaults = false;
    std::vector<Operation> operations;
    /// Set for components only.
    const ComponentTraits* component = nullptr;
    /// The record as an Asset, where it is one.
    Asset* (*toAsset)(void* record) = nullptr;
    /// The dynamic type of a record with virtual functions; null otherwise.
    const std::type_info& (*dynamicInfo)(const void* record) = nullptr;

    // Enumerations.
    std::vector<Constant> constants;
    bool flags = false;

    // Containers and references.
    TypeGetter element = nullptr;
    TypeGetter key = nullptr;
    const ListAccess* list = nullptr;
    const MapAccess* map = nullptr;
    const SharedAccess* shared = nullptr;
    const HandleAccess* handle = nullptr;
    const AssetAccess* asset = nullptr;
    BoundCalls* (*bound)(void* event) = nullptr;

    bool isNumber() const
    {
        return kind == Kind::Int || kind == Kind::Long || kind == Kind::Float || kind == Kind::Double;
    }
    const Field* FindField(std::string_view name) const;
    /// Also among the base types' operations.
    const Operation* FindOperation(std::string_view name) const;
    bool Is(const Type& other) const;
    /// Whether a value may refer to scene objects or own shared records: a plain assignment then is no copy.
    bool HoldsReferences() const;

    /// By qualified name, or by its last part where only one type has it. Null when unknown.
    static const Type* Find(std::string_view name);
    static const Type* Find(const std::type_info& info);

private:
    mutable signed char _holdsReferences = -1;
};

/// The name of a constant; empty for a value without one. Flags give the names of those set, joined by ", ".
std::string NameOf(const Type& enumeration, int value);
/// False when there is no such constant.
bool ValueOf(const Type& enumeration, std::string_view name, int& value);

template <class Enumeration>
    requires std::is_enum_v<Enumeration>
std::string NameOf(Enumeration value)
{
    return NameOf(TypeOf<Enumeration>(), int(value));
}

/// Makes a type known to data files by its name.
struct Registration
{
    explicit Registration(TypeGetter type);
};

/// `constants` is the list as written in the source: "None = -1, Kitchen, Taxi".
Type MakeEnumeration(std::string_view name, const std::type_info& info, std::string_view constants, bool flags);

template <class T>
constexpr std::string_view TypeName()
{
    // "... TypeName() [T = game::GarageData]"
    const std::string_view text = __PRETTY_FUNCTION__;
    const std::size_t begin = text.find("T = ") + 4;
    return text.substr(begin, text.size() - begin - 1);
}

// ---- How each kind of value is described -------------------------------------------------------------------

namespace detail
{

/// Defined with Component.
template <class T>
Type PlainComponentType();

template <class T>
void SetValueFunctions(Type& type)
{
    type.name = TypeName<T>();
    type.info = &typeid(T);
    type.size = sizeof(T);
    if constexpr (std::is_default_constructible_v<T>)
    {
        type.make = [] { return static_cast<void*>(new T()); };
        type.free = [](void* value) { delete static_cast<T*>(value); };
    }
    if constexpr (std::is_copy_assignable_v<T>)
        type.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
}

/// Specialised for each kind of field type that is no record.
template <class T>
struct ValueKind;

template <class T, Kind KindOfT>
struct PlainKind
{
    static void Describe(Type& type) { type.kind = KindOfT; }
};

// clang-format off
template <> struct ValueKind<bool> : PlainKind<bool, Kind::Bool> {};
template <> struct ValueKind<int> : PlainKind<int, Kind::Int> {};
template <> struct ValueKind<std::int64_t> : PlainKind<std::int64_t, Kind::Long> {};
template <> struct ValueKind<float> : PlainKind<float, Kind::Float> {};
template <> struct ValueKind<double> : PlainKind<double, Kind::Double> {};
template <> struct ValueKind<std::string> : PlainKind<std::string, Kind::Text> {};
template <> struct ValueKind<Vector2> : PlainKind<Vector2, Kind::Vector> {};
template <> struct ValueKind<Vector3> : PlainKind<Vector3, Kind::Vector> {};
template <> struct ValueKind<Vector4> : PlainKind<Vector4, Kind::Vector> {};
template <> struct ValueKind<Color> : PlainKind<Color, Kind::Vector> {};
template <> struct ValueKind<Vector2Int> : PlainKind<Vector2Int, Kind::IntVector> {};
template <> struct ValueKind<Vector3Int> : PlainKind<Vector3Int, Kind::IntVector> {};
template <> struct ValueKind<Quaternion> : PlainKind<Quaternion, Kind::Rotation> {};
// clang-format on

template <class T>
struct ValueKind<std::vector<T>>
{
    static void Describe(Type& type)
    {
        using List = std::vector<T>;
        static constexpr ListAccess access{
            [](const void* list) { return int(static_cast<const List*>(list)->size()); },
            [](void* list, int index) -> void* { return &(*static_cast<List*>(list))[std::size_t(index)]; },
            [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); },
            [](void* list) { static_cast<List*>(list)->clear(); },
        };
        static_assert(!std::is_same_v<T, bool>, "a list of flags has no addresses: use another element type");
        type.kind = Kind::List;
        type.element = &TypeOf<T>;
        type.list = &access;
    }
};

template <class K, class V>
struct ValueKind<Map<K, V>>
{
    static void Describe(Type& type)
    {
        using Entries = Map<K, V>;
        static constexpr MapAccess access{
            [](const void* map) { return static_cast<const Entries*>(map)->count(); },
            [](void* map, void* context, void (*entry)(void*, const void*, void*)) {
                for (auto& [key, value] : *static_cast<Entries*>(map))
                    entry(context, &key, &value);
            },
            [](void* map, const void* key) -> void* {
                return &(*static_cast<Entries*>(map))[*static_cast<const K*>(key)];
            },
            [](void* map) { static_cast<Entries*>(map)->Clear(); },
        };
        type.kind = Kind::Map;
        type.key = &TypeOf<K>;
        type.element = &TypeOf<V>;
        type.map = &access;
    }
};

template <class T>
struct ValueKind<std::shared_ptr<T>>
{
    static void Describe(Type& type)
    {
        using Pointer = std::shared_ptr<T>;
        static constexpr SharedAccess access{
            [](const void* pointer) -> void* {
                return const_cast<std::remove_const_t<T>*>(static_cast<const Pointer*>(pointer)->get());
            },
            [](void* pointer, const Type& type) {
                if (!type.make || !type.Is(TypeOf<std::remove_const_t<T>>()))
                    return false;
                // Base types come first in memory: reflected records inherit singly.
                void* const record = type.make();
                static_cast<Pointer*>(pointer)->reset(static_cast<T*>(record), [&type](const T* dead) {
                    type.free(const_cast<std::remove_const_t<T>*>(dead));
                });
                return true;
            },
        };
        type.kind = Kind::Shared;
        type.element = &TypeOf<std::remove_const_t<T>>;
        type.shared = &access;
    }
};

} // namespace detail

template <class T>
const Type& TypeOf()
{
    if constexpr (requires { ReflectedType(Of<T>{}); })
    {
        return ReflectedType(Of<T>{});
    }
    else if constexpr (std::is_base_of_v<Component, T>)
    {
        // A component without data of its own needs no list.
        static const Type type = detail::PlainComponentType<T>();
        return type;
    }
    else
    {
        static const Type type = [] {
            Type made;
            detail::SetValueFunctions<T>(made);
            detail::ValueKind<T>::Describe(made);
            return made;
        }();
        return type;
    }
}

/// Gathers the fields and operations of one record type.
template <class T>
class TypeBuilder
{
public:
    explicit TypeBuilder(Type& type) : _type(type) {}

    class FieldOptions
    {
    public:
        explicit FieldOptions(platform::Field& field) : _field(field) {}
        /// May stay unset in the data without a report.
        void Optional() { _field.optional = true; }

    private:
        platform::Field& _field;
    };

    template <class Value, class Owner>
    FieldOptions Field(std::string_view name, Value Owner::* member)
    {
        static_assert(std::is_base_of_v<Owner, T>);
        // The ABI of our targets keeps a pointer to a member as its offset, which depends on where in T its owner lies.
        Value T::* const inRecord = member;
        return FieldOptions(_type.fields.emplace_back(
            platform::Field{std::string(name), &TypeOf<Value>, std::bit_cast<std::ptrdiff_t>(inRecord)}));
    }

    /// For what is drawn, moved or heard: there only what differs from the defaults is worth writing.
    void HasDefaults() { _type.hasDefaults = true; }

    template <class Result, class Owner, class... Parameters>
    void Operation(std::string_view name, Result (Owner::*operation)(Parameters...))
    {
        _type.operations.push_back({std::string(name),
                                    {&TypeOf<std::remove_cvref_t<Parameters>>...},
                                    [operation](void* object, void* const* arguments) {
                                        Call(operation, *static_cast<T*>(object), arguments,
                                             std::index_sequence_for<Parameters...>());
                                    }});
    }

private:
    template <class Result, class Owner, class... Parameters, std::size_t... Index>
    static void Call(Result (Owner::*operation)(Parameters...), T& object, [[maybe_unused]] void* const* arguments,
                     std::index_sequence<Index...>)
    {
        (object.*operation)(*static_cast<std::remove_cvref_t<Parameters>*>(arguments[Index])...);
    }

    Type& _type;
};

template <class T>
const ComponentTraits* TraitsOfComponent();

template <class T, class Base = void>
Type BuildType(void (*describe)(TypeBuilder<T>&))
{
    Type type;
    detail::SetValueFunctions<T>(type);
    if constexpr (!std::is_void_v<Base>)
    {
        type.base = &TypeOf<Base>();
        type.fields = type.base->fields;
    }
    if constexpr (std::is_polymorphic_v<T>)
        type.dynamicInfo = [](const void* record) -> const std::type_info& {
            return typeid(*static_cast<const T*>(record));
        };
    if constexpr (std::is_base_of_v<Component, T>)
        type.component = TraitsOfComponent<T>();
    if constexpr (std::is_base_of_v<Asset, T>)
        type.toAsset = [](void* record) -> Asset* { return static_cast<T*>(record); };
    TypeBuilder<T> builder(type);
    describe(builder);
    return type;
}

} // namespace platform

// ---- Macros -------------------------------------------------------------------------------------------------

/// Inside a class: gives its field list access to private members.
#define REFLECTED(Class)                                                                                               \
public:                                                                                                                \
    using ReflectedClass = Class;                                                                                      \
    friend const ::platform::Type& ReflectedType(::platform::Of<Class>);                                               \
    friend void DescribeType(::platform::TypeBuilder<Class>& type);

#define PLATFORM_JOIN_(a, b) a##b
#define PLATFORM_JOIN(a, b) PLATFORM_JOIN_(a, b)

/// In the .cpp file: REFLECT(Class[, Base]) { type.Field(...); type.Operation(...); }
#define REFLECT(Class, ...)                                                                                            \
    void DescribeType(::platform::TypeBuilder<Class>& type);                                                           \
    const ::platform::Type& ReflectedType(::platform::Of<Class>)                                                       \
    {                                                                                                                  \
        static const ::platform::Type type = ::platform::BuildType<Class __VA_OPT__(, ) __VA_ARGS__>(&DescribeType);   \
        return type;                                                                                                   \
    }                                                                                                                  \
    static const ::platform::Registration PLATFORM_JOIN(registration, __COUNTER__)(&::platform::TypeOf<Class>);        \
    void DescribeType([[maybe_unused]] ::platform::TypeBuilder<Class>& type)

#define PLATFORM_EXPAND(...) PLATFORM_EXPAND3(PLATFORM_EXPAND3(PLATFORM_EXPAND3(PLATFORM_EXPAND3(__VA_ARGS__))))
#define PLATFORM_EXPAND3(...) PLATFORM_EXPAND2(PLATFORM_EXPAND2(PLATFORM_EXPAND2(PLATFORM_EXPAND2(__VA_ARGS__))))
#define PLATFORM_EXPAND2(...) PLATFORM_EXPAND1(PLATFORM_EXPAND1(PLATFORM_EXPAND1(PLATFORM_EXPAND1(__VA_ARGS__))))
#define PLATFORM_EXPAND1(...) __VA_ARGS__
#define PLATFORM_AGAIN() PLATFORM_EACH_FIELD_
#define PLATFORM_PARENTHESES ()
#define PLATFORM_EACH_FIELD_(Class, option, field, ...)                                                                \
    type.Field(#field, &Class::field) option;                                                                          \
    __VA_OPT__(PLATFORM_AGAIN PLATFORM_PARENTHESES(Class, option, __VA_ARGS__))

/// Fields whose names in the data are their names in the class.
#define FIELDS(Class, ...) __VA_OPT__(PLATFORM_EXPAND(PLATFORM_EACH_FIELD_(Class, , __VA_ARGS__)))
/// References and numbers that the data may leave out.
#define OPTIONAL_FIELDS(Class, ...) __VA_OPT__(PLATFORM_EXPAND(PLATFORM_EACH_FIELD_(Class, .Optional(), __VA_ARGS__)))

/// In the .cpp file, for plain records.
#define REFLECT_FIELDS(Class, ...)                                                                                     \
    REFLECT(Class) { FIELDS(Class, __VA_ARGS__) }

#define PLATFORM_ENUMERATION(Name, areFlags, ...)                                                                      \
    enum class Name : int                                                                                              \
    {                                                                                                                  \
        __VA_ARGS__                                                                                                    \
    };                                                                                                                 \
    inline const ::platform::Type& ReflectedType(::platform::Of<Name>)                                                 \
    {                                                                                                                  \
        static const ::platform::Type type =                                                                           \
            ::platform::MakeEnumeration(::platform::TypeName<Name>(), typeid(Name), #__VA_ARGS__, areFlags);           \
        return type;                                                                                                   \
    }

/// The same inside a class.
#define ENUMERATION_IN_CLASS(Name, ...)                                                                                \
    enum class Name : int                                                                                              \
    {                                                                                                                  \
        __VA_ARGS__                                                                                                    \
    };                                                                                                                 \
    friend const ::platform::Type& ReflectedType(::platform::Of<Name>)                                                 \
    {                                                                                                                  \
        static const ::platform::Type type =                                                                           \
            ::platform::MakeEnumeration(::platform::TypeName<Name>(), typeid(Name), #__VA_ARGS__, false);              \
        return type;                                                                                                   \
    }

/// An enumeration whose constants are known by name: ENUMERATION(MiniGameType, None = -1, Kitchen, Taxi)
#define ENUMERATION(Name, ...) PLATFORM_ENUMERATION(Name, false, __VA_ARGS__)
/// One whose values are bits: FLAGS(InterStyle, Gift = 2, Instant = 4); gets | and &.
#define FLAGS(Name, ...)                                                                                               \
    PLATFORM_ENUMERATION(Name, true, __VA_ARGS__)                                                                      \
    [[maybe_unused]] constexpr Name operator|(Name a, Name b) { return Name(int(a) | int(b)); }                        \
    [[maybe_unused]] constexpr Name operator&(Name a, Name b) { return Name(int(a) & int(b)); }                        \
    [[maybe_unused]] constexpr bool Has(Name value, Name flag) { return (int(value) & int(flag)) != 0; }
