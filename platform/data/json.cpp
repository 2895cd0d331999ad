/*
 * Converts between reflected values and JSON text, and between bytes and Base64. Writing and
 * reading are both recursive walks over a Type: its kind picks the branch, and records, lists and
 * maps call back for their parts. Writer appends to one string, while JsonReader fills a value
 * that already exists, so fields that the JSON leaves out keep what they held. The reader takes
 * more spellings than Writer produces, such as names of constants and arrays for vectors. Bad
 * input ends in a JsonError, which can leave the target partly filled.
 */
#include "platform/data/json.h"

#include "platform/data/json_reader.h"

#include <array>
#include <charconv>
#include <cmath>
#include <limits>

namespace platform
{
namespace
{

constexpr const char* VectorMembers[] = {"x", "y", "z", "w"};
constexpr const char* ColorMembers[] = {"r", "g", "b", "a"};

// Writer and ReadVector both take their names from here, so the two sides agree. Rotations use x
// to w like plain vectors.
const char* const* MembersOf(const Type& type) { return *type.info == typeid(Color) ? ColorMembers : VectorMembers; }

// ---- Writing

class Writer
{
public:
    std::string text;

    // Containers write their own brackets and commas; a nested call just adds its value at the end
    // of text.
    void Write(const Type& type, const void* value)
    {
        switch (type.kind)
        {
        case Kind::Bool: text += *static_cast<const bool*>(value) ? "true" : "false"; break;
        case Kind::Int:
        case Kind::Enumeration: text += std::to_string(*static_cast<const int*>(value)); break;
        case Kind::Long: text += std::to_string(*static_cast<const std::int64_t*>(value)); break;
        case Kind::Float: WriteReal(*static_cast<const float*>(value)); break;
        case Kind::Double: WriteReal(*static_cast<const double*>(value)); break;
        case Kind::Text: WriteText(*static_cast<const std::string*>(value)); break;
        case Kind::Vector:
        case Kind::Rotation:
            // The number of parts comes from the size: 12 bytes hold three floats and give
            // {"x":1.0,"y":2.0,"z":3.0}.
            for (std::size_t i = 0; i < type.size / sizeof(float); ++i)
            {
                text += (i == 0 ? "{\"" : ",\"") + std::string(MembersOf(type)[i]) + "\":";
                WriteReal(static_cast<const float*>(value)[i]);
            }
            text += '}';
            break;
        case Kind::IntVector:
            for (std::size_t i = 0; i < type.size / sizeof(int); ++i)
                text += (i == 0 ? "[" : ",") + std::to_string(static_cast<const int*>(value)[i]);
            text += ']';
            break;
        case Kind::Record:
            text += '{';
            for (std::size_t i = 0; i < type.fields.size(); ++i)
            {
                const Field& field = type.fields[i];
                text += (i == 0 ? "\"" : ",\"") + field.name + "\":";
                Write(field.type(), field.In(value));
            }
            text += '}';
            break;
        case Kind::List:
            text += '[';
            for (int i = 0; i < type.list->count(value); ++i)
            {
                if (i > 0)
                    text += ',';
                // at() takes a mutable list, hence the const_cast; the element is only read.
                Write(type.element(), type.list->at(const_cast<void*>(value), i));
            }
            text += ']';
            break;
        case Kind::Map: WriteMap(type, value); break;
        case Kind::Shared:
            // ReadFields skips a null member, so reading an empty pointer back leaves the field as
            // it was.
            if (const void* const record = type.shared->get(value))
                Write(type.element(), record);
            else
                text += "null";
            break;
        case Kind::Handle:
        case Kind::Asset:
        case Kind::BoundEvent: throw JsonError(type.name + " has no place in a saved record");
        }
    }

private:
    template <class Real>
    void WriteReal(Real value)
    {
        // JSON has no spelling for infinity or NaN, so both are saved as 0.
        if (!std::isfinite(value))
            value = 0;
        std::array<char, 400> digits;
        // Very large and very small values get an exponent, which keeps them short: 1e20 becomes
        // 1e+20 instead of 21 digits. Zero is excepted, or it would count as very small.
        const bool isLong = std::fabs(value) >= Real(1e15) || (value != 0 && std::fabs(value) < Real(1e-5));
        // Without a precision, to_chars gives the shortest digits that read back as the same
        // value.
        const auto end = std::to_chars(digits.data(), digits.data() + digits.size(), value,
                                       isLong ? std::chars_format::scientific : std::chars_format::fixed)
                             .ptr;
        const std::string_view written(digits.data(), std::size_t(end - digits.data()));
        text += written;
        // Whole values come without a point, so 3 is completed to 3.0 and stays recognisable as a
        // real. 1e+20 has its e and is left alone.
        if (written.find_first_of(".e") == std::string_view::npos)
            text += ".0";
    }

    void WriteText(std::string_view value)
    {
        text += '"';
        for (const char character : value)
        {
            switch (character)
            {
            case '"': text += "\\\""; break;
            case '\\': text += "\\\\"; break;
            case '\n': text += "\\n"; break;
            case '\r': text += "\\r"; break;
            case '\t': text += "\\t"; break;
            default:
                if (static_cast<unsigned char>(character) < 0x20)
                {
                    constexpr const char* Digits = "0123456789abcdef";
                    text += "\\u00";
                    text += Digits[character >> 4];
                    text += Digits[character & 15];
                }
                else
                {
                    text += character;
                }
            }
        }
        text += '"';
    }

    void WriteMap(const Type& type, const void* map)
    {
        // Pairs arrive one at a time but are saved as two parallel lists, so keys and values
        // collect in separate writers. The visitor has no captures and gets them through its
        // context.
        struct Entries
        {
            Writer keys;
            Writer values;
            const Type& key;
            const Type& element;
        } entries{{}, {}, type.key(), type.element()};
        type.map->visit(const_cast<void*>(map), &entries, [](void* context, const void* key, void* value) {
            Entries& written = *static_cast<Entries*>(context);
            // Even an empty text key writes its two quotes, so no text yet means that this is the
            // first pair.
            if (!written.keys.text.empty())
            {
                written.keys.text += ',';
                written.values.text += ',';
            }
            written.keys.Write(written.key, key);
            written.values.Write(written.element, value);
        });
        text += "{\"m_Keys\":[" + entries.keys.text + "],\"m_Values\":[" + entries.values.text + "]}";
    }
};

// ---- Reading

std::int64_t ReadInteger(const Json& json, std::int64_t lowest, std::int64_t highest)
{
    std::int64_t value = 0;
    if (json.is_number_unsigned())
    {
        // Compared before the conversion, because 9223372036854775808 would turn negative as a
        // signed number. highest must not be negative itself.
        if (json.get<std::uint64_t>() > std::uint64_t(highest))
            throw JsonError("a number out of range");
        value = json.get<std::int64_t>();
    }
    else if (json.is_number_integer())
    {
        value = json.get<std::int64_t>();
    }
    else if (json.is_number_float())
    {
        const double real = json.get<double>();
        // 3.0 counts as 3, while 3.5 is refused. Up to 9e15, just under 2 to the power of 53, a
        // double holds whole numbers exactly.
        if (real != std::floor(real) || std::fabs(real) > 9e15)
            throw JsonError("a real where a whole number belongs");
        value = std::int64_t(real);
    }
    else
    {
        throw JsonError("no number");
    }
    if (value < lowest || value > highest)
        throw JsonError("a number out of range");
    return value;
}

// Whole numbers are welcome too: 5 and 5.0 read alike.
double ReadReal(const Json& json)
{
    if (!json.is_number())
        throw JsonError("no number");
    return json.get<double>();
}

float ReadFloat(const Json& json)
{
    const double value = ReadReal(json);
    // C++ leaves the conversion of a double beyond the range of float undefined, so 1e39 has to be
    // refused first. Lost precision is accepted.
    if (std::fabs(value) > double(std::numeric_limits<float>::max()))
        throw JsonError("a number out of range");
    return float(value);
}

int ReadConstant(const Type& type, const Json& json)
{
    // Numbers, which Writer produces, are taken without asking whether a constant has that value;
    // names have to be known to ValueOf.
    if (!json.is_string())
        return int(ReadInteger(json, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
    int value = 0;
    if (!ValueOf(type, json.get_ref<const std::string&>(), value))
        throw JsonError("\"" + json.get<std::string>() + "\" is no " + type.name);
    return value;
}

// The position of a digit is its six-bit value, from 0 for A to 63 for /.
constexpr std::string_view Base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

} // namespace

// The casts check nothing: value must point to a constructed object of exactly this type.
void JsonReader::Read(const Type& type, void* value, const Json& json)
{
    switch (type.kind)
    {
    case Kind::Bool:
        if (!json.is_boolean())
            throw JsonError("neither true nor false");
        *static_cast<bool*>(value) = json.get<bool>();
        break;
    case Kind::Int:
        *static_cast<int*>(value) =
            int(ReadInteger(json, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
        break;
    case Kind::Long:
        *static_cast<std::int64_t*>(value) =
            ReadInteger(json, std::numeric_limits<std::int64_t>::min(), std::numeric_limits<std::int64_t>::max());
        break;
    case Kind::Float: *static_cast<float*>(value) = ReadFloat(json); break;
    case Kind::Double: *static_cast<double*>(value) = ReadReal(json); break;
    case Kind::Text:
        if (!json.is_string())
            throw JsonError("no text");
        *static_cast<std::string*>(value) = json.get_ref<const std::string&>();
        break;
    case Kind::IntVector:
        // The count must match exactly, whereas ReadVector accepts shorter arrays.
        if (!json.is_array() || json.size() != type.size / sizeof(int))
            throw JsonError("no " + type.name);
        for (std::size_t i = 0; i < json.size(); ++i)
            Read(TypeOf<int>(), static_cast<int*>(value) + i, json[i]);
        break;
    case Kind::Vector:
    case Kind::Rotation: ReadVector(type, static_cast<float*>(value), json); break;
    case Kind::Enumeration: *static_cast<int*>(value) = ReadConstant(type, json); break;
    case Kind::Record: ReadRecord(type, value, json); break;
    case Kind::List:
        if (!json.is_array())
            throw JsonError("no list");
        // The list is replaced, not extended. Each new element is filled before the next is
        // appended, so its address need not survive the list's growth.
        type.list->clear(value);
        for (const Json& element : json)
            Read(type.element(), type.list->append(value), element);
        break;
    case Kind::Map: ReadMap(type, value, json); break;
    case Kind::Shared:
    {
        const Type* concrete = &type.element();
        // The JSON may name a more specific type in "type". If the declared type has a field of
        // that name, the member is ordinary data and the declared type is made.
        if (json.is_object() && json.contains("type") && !concrete->FindField("type"))
        {
            const std::string name = json["type"].is_string() ? json["type"].get<std::string>() : "";
            concrete = Type::Find(name);
            if (!concrete)
                throw JsonError("unknown type \"" + name + "\"");
        }
        if (!type.shared->make(value, *concrete))
            throw JsonError(concrete->name + " does not fit " + type.element().name);
        // The "type" member passes through here as well and goes to ReportUnknown when the
        // concrete type has no such field.
        ReadFields(*concrete, type.shared->get(value), json);
        break;
    }
    case Kind::Handle:
    case Kind::Asset:
    case Kind::BoundEvent: ReadReference(type, value, json); break;
    }
}

void JsonReader::ReadFields(const Type& type, void* record, const Json& json)
{
    if (!json.is_object())
        throw JsonError("no object where a " + type.name + " belongs");
    // Walks the members of the JSON, not the fields of the type: a field that is missing or null
    // keeps its value.
    for (const auto& [member, value] : json.items())
    {
        const Field* const field = type.FindField(member);
        if (!field)
            ReportUnknown(type, member);
        else if (!value.is_null())
            ReadField(*field, record, value);
    }
}

void JsonReader::ReadField(const Field& field, void* record, const Json& json)
{
    Read(field.type(), field.In(record), json);
}

void JsonReader::ReadRecord(const Type& type, void* record, const Json& json) { ReadFields(type, record, json); }

void JsonReader::ReadReference(const Type& type, void*, const Json&)
{
    throw JsonError(type.name + " has no place in a saved record");
}

// Does nothing here, so a record saved with a field that its type no longer has can still be read.
void JsonReader::ReportUnknown(const Type&, const std::string&) {}

void JsonReader::ReadVector(const Type& type, float* floats, const Json& json)
{
    const std::size_t count = type.size / sizeof(float);
    if (json.is_object())
    {
        // Members may be missing: {"y":2} changes y and leaves the other parts alone.
        for (std::size_t i = 0; i < count; ++i)
        {
            if (const auto member = json.find(MembersOf(type)[i]); member != json.end())
                floats[i] = ReadFloat(*member);
        }
    }
    else if (json.is_array() && type.kind == Kind::Rotation && json.size() == 3)
    {
        // Three numbers for a rotation are Euler angles; four go to the next branch as x, y, z and
        // w. This test must come first, or the angles would be stored as raw x, y and z.
        const Quaternion rotation = FromEuler({ReadFloat(json[0]), ReadFloat(json[1]), ReadFloat(json[2])});
        *reinterpret_cast<Quaternion*>(floats) = rotation;
    }
    else if (json.is_array() && json.size() <= count)
    {
        // A short array fills the first parts: [1,2] leaves the third of three floats as it was.
        for (std::size_t i = 0; i < json.size(); ++i)
            floats[i] = ReadFloat(json[i]);
    }
    else if (json.is_string() && *type.info == typeid(Color))
    {
        const std::string& text = json.get_ref<const std::string&>();
        unsigned value = 0;
        const char* const end = text.data() + text.size();
        // from_chars stops at the first character that is no hex digit, so reaching the end proves
        // all six.
        if (text.size() != 7 || text[0] != '#' || std::from_chars(text.data() + 1, end, value, 16).ptr != end)
            throw JsonError("\"" + text + "\" is no colour; write \"#RRGGBB\"");
        // Takes red, green and blue from the high byte down: "#FF8000" gives 1, about 0.502 and 0.
        // Alpha keeps its value.
        for (int i = 0; i < 3; ++i)
            floats[i] = float((value >> (16 - 8 * i)) & 255) / 255;
    }
    else
    {
        throw JsonError("no " + type.name);
    }
}

void JsonReader::ReadMap(const Type& type, void* map, const Json& json)
{
    if (!json.is_object())
        throw JsonError("no map");
    // Cleared before the layout is known: an object without both lists leaves the map empty unless
    // plain maps are read.
    type.map->clear(map);
    const Type& keyType = type.key();
    // One key object serves all entries, and its deleter frees it when a read throws.
    const std::unique_ptr<void, void (*)(void*)> key(keyType.make(), keyType.free);
    const auto keys = json.find("m_Keys");
    const auto values = json.find("m_Values");
    if (keys != json.end() && values != json.end())
    {
        if (!keys->is_array() || !values->is_array())
            throw JsonError("no map");
        // When the lists differ in length, the surplus of the longer one is ignored.
        for (std::size_t i = 0; i < std::min(keys->size(), values->size()); ++i)
        {
            Read(keyType, key.get(), (*keys)[i]);
            // An unchanged count after insert reveals a repeated key. Its value must be reset,
            // because ReadFields would otherwise mix fields of the earlier value into the later
            // one.
            const int before = type.map->count(map);
            void* const value = type.map->insert(map, key.get());
            if (type.map->count(map) == before)
            {
                // A repeated key keeps the last value, which starts from the defaults too.
                const std::unique_ptr<void, void (*)(void*)> fresh(type.element().make(), type.element().free);
                type.element().assign(value, fresh.get());
            }
            Read(type.element(), value, (*values)[i]);
        }
    }
    else if (readsPlainMaps())
    {
        for (const auto& [name, value] : json.items())
        {
            int number = 0;
            const bool isNumber =
                std::from_chars(name.data(), name.data() + name.size(), number).ptr == name.data() + name.size();
            // Member names are text even when keys are integers, so "3" is turned into the number
            // 3 first. A name like "abc" stays text, which ReadInteger refuses.
            Read(keyType, key.get(), keyType.kind == Kind::Int && isNumber ? Json(number) : Json(name));
            Read(type.element(), type.map->insert(map, key.get()), value);
        }
    }
}

std::string ToJson(const Type& type, const void* record)
{
    Writer writer;
    writer.Write(type, record);
    // A member of a local object is not moved implicitly on return; without the move the text
    // would be copied.
    return std::move(writer.text);
}

void FromJson(std::string_view text, const Type& type, void* record)
{
    // The text is parsed completely before the record is touched, but an error in a later field
    // leaves the earlier ones changed.
    JsonReader().Read(type, record, ParseJson(text));
}

std::string ToBase64(std::string_view bytes)
{
    std::string text;
    // Each started group of three bytes takes four characters: 4 bytes need 8.
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3)
    {
        unsigned group = 0;
        for (std::size_t j = 0; j < 3; ++j)
            group = group << 8 | (i + j < bytes.size() ? static_cast<unsigned char>(bytes[i + j]) : 0);
        // A remainder of n bytes fills n + 1 characters and the rest is padding. The single byte
        // "M" (0x4D) makes the group 0x4D0000, digits 19 and 16, and so "TQ==".
        for (std::size_t j = 0; j < 4; ++j)
            text += i + j <= bytes.size() ? Base64Digits[group >> (18 - 6 * j) & 63] : '=';
    }
    return text;
}

std::string FromBase64(std::string_view text)
{
    if (text.size() % 4 != 0)
        throw JsonError("broken Base64");
    std::string bytes;
    for (std::size_t i = 0; i < text.size(); i += 4)
    {
        unsigned group = 0;
        std::size_t padding = 0;
        for (std::size_t j = 0; j < 4; ++j)
        {
            const std::size_t digit = Base64Digits.find(text[i + j]);
            // Padding may stand only in the last two places of the whole text.
            const bool isPadding = text[i + j] == '=' && i + 4 == text.size() && j >= 2;
            // Once padding has begun no digit may follow, so "TQ=A" is refused.
            if (digit == std::string_view::npos ? !isPadding : padding > 0)
                throw JsonError("broken Base64");
            padding += isPadding;
            group = group << 6 | unsigned(isPadding ? 0 : digit);
        }
        // Each padding character stands for one byte less: "TQ==" has two and yields just "M".
        for (std::size_t j = 0; j < 3 - padding; ++j)
            bytes += char(group >> (16 - 8 * j) & 255);
    }
    return bytes;
}

} // namespace platform
