/*
 * Keeps the descriptions of types and finds them by name or type_info, and turns enumerations into
 * text and back. Each Registration only stores a getter; the first Find calls the waiting getters
 * through DescribeWaiting and enters their types in the registry's maps. Lookups then give
 * pointers to those descriptions, or null for what is unknown.
 */
#include "platform/data/reflection.h"

#include <algorithm>
#include <charconv>
#include <typeindex>

namespace platform
{
namespace
{

struct Registry
{
    /// Registered before main, when other types may not be ready to be described.
    std::vector<TypeGetter> waiting;
    // The maps hold views of names and pointers to types, not copies, so both have to outlive the
    // registry.
    std::unordered_map<std::string_view, const Type*> byName;
    /// Null where two types share the last part of their names.
    std::unordered_map<std::string_view, const Type*> byLastPart;
    std::unordered_map<std::type_index, const Type*> byInfo;
};

Registry& TheRegistry()
{
    // Made at first use, so a Registration in any source file can run before main, whatever the
    // order in which they are initialised.
    static Registry registry;
    return registry;
}

std::string_view LastPart(std::string_view name)
{
    // "platform::Phrase" gives "Phrase"; a name without a colon stays whole.
    const std::size_t colon = name.rfind(':');
    return colon == std::string_view::npos ? name : name.substr(colon + 1);
}

const Registry& DescribeWaiting()
{
    Registry& registry = TheRegistry();
    while (!registry.waiting.empty())
    {
        // Taken out before the loop, since a getter may register further types and would change
        // the list being walked. The outer loop then describes those too.
        const std::vector<TypeGetter> waiting = std::exchange(registry.waiting, {});
        for (const TypeGetter getter : waiting)
        {
            const Type& type = getter();
            registry.byName[type.name] = &type;
            registry.byInfo[*type.info] = &type;
            // When a second type has the same last part, the entry turns null and stays so for a
            // third. A type that is registered twice does not clash with itself.
            const auto [entry, isNew] = registry.byLastPart.emplace(LastPart(type.name), &type);
            if (!isNew && entry->second != &type)
                entry->second = nullptr;
        }
    }
    return registry;
}

std::string_view Trimmed(std::string_view text)
{
    const std::size_t begin = text.find_first_not_of(" \t\n");
    if (begin == std::string_view::npos)
        return {};
    return text.substr(begin, text.find_last_not_of(" \t\n") - begin + 1);
}

/// Calls back with each part of a list separated by commas.
template <class Part>
void EachPart(std::string_view text, Part part)
{
    while (!text.empty())
    {
        const std::size_t comma = std::min(text.find(','), text.size());
        // Parts with nothing but white space are skipped, so a comma at the end does no harm.
        if (const std::string_view trimmed = Trimmed(text.substr(0, comma)); !trimmed.empty())
            part(trimmed);
        text.remove_prefix(std::min(comma + 1, text.size()));
    }
}

const Constant* FindConstant(const Type& enumeration, std::string_view name)
{
    const auto found = std::ranges::find(enumeration.constants, name, &Constant::name);
    return found != enumeration.constants.end() ? &*found : nullptr;
}

} // namespace

Registration::Registration(TypeGetter type) { TheRegistry().waiting.push_back(type); }

const Type* Type::Find(std::string_view name)
{
    const Registry& registry = DescribeWaiting();
    if (const auto found = registry.byName.find(name); found != registry.byName.end())
        return found->second;
    // The short name is only tried when no full name fits. One that several types share gives
    // null, as an unknown one does.
    const auto found = registry.byLastPart.find(name);
    return found != registry.byLastPart.end() ? found->second : nullptr;
}

const Type* Type::Find(const std::type_info& info)
{
    const Registry& registry = DescribeWaiting();
    const auto found = registry.byInfo.find(info);
    return found != registry.byInfo.end() ? found->second : nullptr;
}

const Field* Type::FindField(std::string_view fieldName) const
{
    // Searches this type's own list and does not walk up the bases, unlike FindOperation.
    const auto found = std::ranges::find(fields, fieldName, &Field::name);
    return found != fields.end() ? &*found : nullptr;
}

const Operation* Type::FindOperation(std::string_view operationName) const
{
    // Begins with the type itself, so its operation hides one of the same name in a base.
    for (const Type* type = this; type; type = type->base)
    {
        const auto found = std::ranges::find(type->operations, operationName, &Operation::name);
        if (found != type->operations.end())
            return &*found;
    }
    return nullptr;
}

bool Type::Is(const Type& other) const
{
    for (const Type* type = this; type; type = type->base)
    {
        if (type == &other)
            return true;
    }
    return false;
}

bool Type::HoldsReferences() const
{
    // Below 0 means not worked out yet; afterwards the stored answer is used. While a type is
    // being worked out it answers yes, which ends the recursion, so a type that reaches itself
    // through its fields counts as holding references.
    if (_holdsReferences < 0)
    {
        // Answers a record that holds a list of its own kind.
        _holdsReferences = 1;
        bool holds = kind == Kind::Handle || kind == Kind::Shared || kind == Kind::BoundEvent;
        for (const Field& field : fields)
            holds = holds || field.type().HoldsReferences();
        // For lists and maps only the element decides.
        if (kind == Kind::List || kind == Kind::Map)
            holds = element().HoldsReferences();
        _holdsReferences = holds;
    }
    return _holdsReferences != 0;
}

Type MakeEnumeration(std::string_view name, const std::type_info& info, std::string_view constants, bool flags)
{
    Type type;
    type.name = name;
    type.kind = Kind::Enumeration;
    type.info = &info;
    // Values are made, copied and freed as int, so the enumeration has to be stored as one.
    type.size = sizeof(int);
    type.make = [] { return static_cast<void*>(new int(0)); };
    type.free = [](void* value) { delete static_cast<int*>(value); };
    type.assign = [](void* to, const void* from) { *static_cast<int*>(to) = *static_cast<const int*>(from); };
    type.flags = flags;
    // Counts as the language does: "A, B = 5, C" gives 0, 5 and 6. Numbers are read by from_chars
    // in base ten, so they have to be written as plain decimals.
    int next = 0;
    EachPart(constants, [&](std::string_view constant) {
        const std::size_t equals = constant.find('=');
        if (equals != std::string_view::npos)
        {
            const std::string_view number = Trimmed(constant.substr(equals + 1));
            std::from_chars(number.data(), number.data() + number.size(), next);
        }
        type.constants.push_back({std::string(Trimmed(constant.substr(0, equals))), next++});
    });
    return type;
}

std::string NameOf(const Type& enumeration, int value)
{
    std::string names;
    for (const Constant& constant : enumeration.constants)
    {
        // An exact match wins over names gathered so far. With flags Left = 1 and Right = 2, the
        // value 3 gives "Left, Right", but a constant Both = 3 gives "Both". A constant of 0 is
        // left out of the list, as it would fit every value. Nothing found gives an empty text.
        if (constant.value == value)
            return constant.name;
        if (enumeration.flags && constant.value != 0 && (value & constant.value) == constant.value)
            names += (names.empty() ? "" : ", ") + constant.name;
    }
    return names;
}

bool ValueOf(const Type& enumeration, std::string_view name, int& value)
{
    if (!enumeration.flags)
    {
        const Constant* const constant = FindConstant(enumeration, name);
        if (constant)
            value = constant->value;
        return constant != nullptr;
    }
    // "Left, Right" with 1 and 2 gives 3, and an empty text gives 0. One unknown flag makes the
    // whole text fail, and `value` then keeps what it had.
    int bits = 0;
    bool allKnown = true;
    EachPart(name, [&](std::string_view flag) {
        const Constant* const constant = FindConstant(enumeration, flag);
        allKnown = allKnown && constant;
        bits |= constant ? constant->value : 0;
    });
    if (allKnown)
        value = bits;
    return allKnown;
}

} // namespace platform
