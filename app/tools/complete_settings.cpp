/*
 * Finds number fields that a settings file leaves out and writes the defaults of the code into it,
 * without reformatting the rest. SettingsText walks the raw text with a single cursor, _at, side
 * by side with the type of each value, and collects insertions in _missing; Completed then splices
 * them in. The walk checks no syntax: it counts on well-formed JSON, and where the text ends too
 * early, Next and ReadText throw std::out_of_range. A file is written only if its text has
 * changed.
 */
#include "platform/base/files.h"
#include "platform/data/json_reader.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <memory>

using namespace platform;

namespace
{

/// The text of a settings file, gone through together with the field lists of what stands in it.
class SettingsText
{
public:
    explicit SettingsText(std::string text) : _text(std::move(text)) {}

    /// The file with the numbers that were left to the code, each behind the field before it, laid out as its neighbours.
    std::string Completed(bool isCollection)
    {
        // A collection is an object whose members are assets of their own, each with its own type;
        // their names do not matter here.
        if (isCollection)
            VisitObject([this](const std::string&) { VisitAsset(); });
        else
            VisitAsset();
        // Inner records are completed before the one around them, so the places come out of order.
        // Stable, because several fields missing behind the same member share one place and should
        // keep their declared order.
        std::ranges::stable_sort(_missing, {}, &Missing::place);
        std::string text;
        std::size_t end = 0;
        for (const Missing& missing : _missing)
        {
            // The places count in the original text, which is why nothing may be inserted before
            // the walk is over.
            text += _text.substr(end, missing.place - end) + missing.text;
            end = missing.place;
        }
        return text + _text.substr(end);
    }

private:
    struct Missing
    {
        std::size_t place;
        std::string text;
    };
    struct Member
    {
        std::string name;
        std::size_t begin;
        std::size_t end;
    };

    char Next()
    {
        // Commas and colons are skipped like blanks. The character found is not consumed, so
        // asking twice gives the same one.
        _at = _text.find_first_not_of(" \t\r\n,:", _at);
        return _text.at(_at);
    }

    std::string ReadText()
    {
        const std::size_t begin = ++_at;
        // A backslash takes the next character along, so an escaped quote does not end the text.
        // Escapes are returned as they stand.
        while (_text.at(_at) != '"')
            _at += _text[_at] == '\\' ? 2 : 1;
        return _text.substr(begin, _at++ - begin);
    }

    /// Calls back at the value of each member, which the callback passes.
    template <class Visit>
    std::vector<Member> VisitObject(Visit visit)
    {
        std::vector<Member> members;
        Next();
        for (++_at; Next() != '}';)
        {
            const std::size_t begin = _at;
            const std::string name = ReadText();
            // Moves on to the value, where the callback has to find the cursor. It must leave it
            // right behind the value, which becomes the member's end.
            Next();
            visit(name);
            members.push_back({name, begin, _at});
        }
        ++_at;
        return members;
    }

    void VisitAsset()
    {
        // The type may stand behind other members, so the object is walked twice: once without a
        // type, which adds nothing to _missing, and again from here once the type is known.
        const std::size_t begin = _at;
        std::string name;
        VisitObject([&](const std::string& member) {
            if (member == "type")
                name = ReadText();
            else
                Visit(nullptr, nullptr);
        });
        _at = begin;
        const Type* const type = Type::Find(name);
        const std::unique_ptr<void, void (*)(void*)> defaults(type->make(), type->free);
        Visit(type, defaults.get());
    }

    /// Without a type the value is only passed.
    void Visit(const Type* type, const void* defaults)
    {
        const char first = Next();
        if (first == '"')
        {
            ReadText();
        }
        else if (first == '{')
        {
            // Other objects are walked without types, so nothing inside them is completed either.
            const bool isRecord = type && type->kind == Kind::Record && !type->hasDefaults;
            const std::vector<Member> members = VisitObject([&](const std::string& name) {
                const Field* const field = isRecord ? type->FindField(name) : nullptr;
                Visit(field ? &field->type() : nullptr, field ? field->In(defaults) : nullptr);
            });
            // An empty object has no member behind which a field could be put.
            if (isRecord && !members.empty())
                Complete(*type, defaults, members);
        }
        else if (first == '[')
        {
            const Type* const element = type && type->kind == Kind::List ? &type->element() : nullptr;
            // Elements are compared with a newly made element, not with the list's own default.
            // The empty function stands in where there is no type to free by.
            const std::unique_ptr<void, void (*)(void*)> fresh(
                element ? element->make() : nullptr, element ? element->free : [](void*) {});
            for (++_at; Next() != ']';)
                Visit(element, fresh.get());
            ++_at;
        }
        else
        {
            _at = _text.find_first_of(" \t\r\n,]}", _at);
        }
    }

    void Complete(const Type& type, const void* defaults, const std::vector<Member>& members)
    {
        // Copies what stands between the comma and the last member: a line break and indentation
        // in a file of lines, a space in a file of one line. A lone member has no such gap to
        // copy.
        const std::size_t lineOrSpace = members.size() > 1 ? members[members.size() - 2].end + 1 : members.back().begin;
        const std::string gap =
            members.size() > 1 ? _text.substr(lineOrSpace, members.back().begin - lineOrSpace) : " ";
        // Follows the declared order. With fields a, b and c and a file that has a and c, b goes
        // behind a; a field missing before the first known one goes behind the first member.
        std::size_t place = members.front().end;
        for (const Field& field : type.fields)
        {
            const auto member = std::ranges::find(members, field.name, &Member::name);
            if (member != members.end())
                place = member->end;
            else if (const std::string value = NumbersOf(type, field, defaults); !value.empty())
                _missing.push_back({place, "," + gap + "\"" + field.name + "\": " + value});
        }
    }

    /// As data that has to give the field, or nothing when it may stay away.
    static std::string NumbersOf(const Type& type, const Field& field, const void* record)
    {
        if (type.hasDefaults || field.optional)
            return "";
        const Type& fieldType = field.type();
        if (fieldType.isNumber())
        {
            const std::string text = ToJson(fieldType, field.In(record));
            // A default of 2.0 is written as 2.
            return text.ends_with(".0") ? text.substr(0, text.size() - 2) : text;
        }
        std::string inner;
        for (const Field& each : fieldType.fields)
        {
            // A nested record is written with its numbers alone, as in {"x": 0, "y": 1}; if it has
            // none, inner stays empty and the field is not added.
            if (const std::string value = NumbersOf(fieldType, each, field.In(record)); !value.empty())
                inner += (inner.empty() ? "{\"" : ", \"") + each.name + "\": " + value;
        }
        return inner.empty() ? "" : inner + "}";
    }

    std::string _text;
    std::size_t _at = 0;
    std::vector<Missing> _missing;
};

} // namespace

/// Writes the numbers that settings leave to the code into their files.
int main()
{
    bool isWritten = true;
    for (const std::string kind : {"settings", "collections"})
    {
        for (const auto& file : std::filesystem::recursive_directory_iterator(std::string(ASSETS_FOLDER "/") + kind))
        {
            if (file.path().extension() != ".json")
                continue;
            const std::string text = ReadFile(file.path());
            const std::string completed = SettingsText(text).Completed(kind == "collections");
            if (completed == text)
                continue;
            std::printf("%s\n", file.path().filename().c_str());
            // The write stands first, so that one failure does not keep the later files from being
            // written.
            isWritten = WriteFileSafely(file.path(), completed) && isWritten;
        }
    }
    return isWritten ? 0 : 1;
}
