/*
 * Turns JSON text into the library's values in one pass by recursive descent. ParseJson sets a
 * Parser on the text, ReadAll starts at the outermost value, Read picks a method by the first
 * sign, and records and lists call Read again for what they hold. All of them move the one
 * position _next forwards. Members of open records and lists gather on two shared stacks until the
 * closing bracket, when each takes its own from the top. Mistakes leave through Fail as a
 * JsonError, so a caller gets a whole value or none.
 */
#include "platform/data/json_reader.h"

#include <algorithm>
#include <charconv>
#include <vector>

namespace platform
{
namespace
{

constexpr int MostLevels = 100;

/// Bytes of the letter that begins here, 0 for none in UTF-8.
int LengthOfLetter(const char* letter, const char* end)
{
    // Past the end this gives 0, which cannot continue a letter, so one that is cut off by the end
    // of the text is refused without reading beyond it.
    const auto byte = [&](int i) { return letter + i < end ? static_cast<unsigned char>(letter[i]) : 0u; };
    const unsigned first = byte(0);
    // The first byte alone tells the length. For the bytes e2 82 ac it gives 3, both others have
    // 10 as their top bits, and the answer is 3. A first byte from 0x80 to 0xc1, or from 0xf5 on,
    // begins no letter.
    const int length = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
    for (int i = 1; i < length; ++i)
    {
        if ((byte(i) & 0xc0) != 0x80)
            return 0;
    }
    // Written longer than need be, half of a pair, or beyond the last letter.
    const bool isWrong = (first == 0xe0 && byte(1) < 0xa0) || (first == 0xed && byte(1) >= 0xa0) ||
                         (first == 0xf0 && byte(1) < 0x90) || (first == 0xf4 && byte(1) >= 0x90);
    return isWrong ? 0 : length;
}

/// Makes the library's values from text. Its own parser copies all that a list or record holds whenever that grows, which
/// was most of the game's start.
class Parser
{
public:
    explicit Parser(std::string_view text) : _begin(text.data()), _next(_begin), _end(_begin + text.size()) {}

    Json ReadAll()
    {
        // A byte order mark may stand before the value; Read would take it for a number without
        // digits.
        if (std::string_view(_next, _end).starts_with("\xef\xbb\xbf"))
            _next += 3;
        Json value = Read(0);
        // Peek skips white space after the value. It gives 0 for a zero byte within the text too,
        // so the position has to be compared as well.
        if (Peek() != '\0' || _next != _end)
            Fail("more than one value");
        return value;
    }

private:
    // Lines are counted only here, from the start to where reading stopped, so reading itself
    // keeps no count. The first line is 1.
    [[noreturn]] void Fail(const std::string& problem) const
    {
        // Messages go into logs, and what was read may be a key or the player's.
        throw JsonError(problem + " in line " + std::to_string(std::count(_begin, _next, '\n') + 1));
    }
    /// The next sign after white space; 0 at the end.
    char Peek()
    {
        while (_next != _end && (*_next == ' ' || *_next == '\n' || *_next == '\r' || *_next == '\t'))
            ++_next;
        return _next != _end ? *_next : '\0';
    }
    bool Take(char sign)
    {
        if (Peek() != sign || _next == _end)
            return false;
        ++_next;
        return true;
    }
    void Expect(char sign)
    {
        if (!Take(sign))
            Fail(std::string("no ") + sign + " where one belongs");
    }

    Json Read(int levels)
    {
        // The outermost value has level 0 and each record or list passes on one more, so a value
        // inside 100 of them is read and one inside 101 fails. This bounds how deep the calls can
        // go.
        if (levels > MostLevels)
            Fail("more than 100 levels");
        switch (Peek())
        {
        case '{': return ReadRecord(levels);
        case '[': return ReadList(levels);
        case '"': return ReadText();
        case 't': return ReadWord("true", true);
        case 'f': return ReadWord("false", false);
        case 'n': return ReadWord("null", nullptr);
        default: return ReadNumber();
        }
    }

    Json ReadRecord(int levels)
    {
        ++_next;
        // Members of the outer records lie below this mark. An inner record puts its own above and
        // removes them before it returns, so from here to the top there are only members of this
        // one.
        const std::size_t first = _members.size();
        if (!Take('}'))
        {
            // A comma calls for another member, so {"a":1,} fails at the brace.
            do
            {
                if (Peek() != '"')
                    Fail("no name where one belongs");
                std::string name = ReadText();
                Expect(':');
                Json value = Read(levels + 1);
                _members.emplace_back(std::move(name), std::move(value));
            } while (Take(','));
            Expect('}');
        }
        Json::object_t record;
        // The count is known by now, so the record gets its room once and never moves its members.
        // emplace_back does not look for an equal name: a repeated one stays in the record twice.
        record.reserve(_members.size() - first);
        for (std::size_t i = first; i < _members.size(); ++i)
            record.emplace_back(std::move(_members[i].first), std::move(_members[i].second));
        _members.resize(first);
        return record;
    }

    Json ReadList(int levels)
    {
        ++_next;
        const std::size_t first = _elements.size();
        if (!Take(']'))
        {
            do
            {
                Json value = Read(levels + 1);
                _elements.push_back(std::move(value));
            } while (Take(','));
            Expect(']');
        }
        // As with records, all from the mark up belongs to this list. The elements are moved out
        // into a list of the right size, and the emptied ones are then dropped from the stack.
        const auto from = _elements.begin() + std::ptrdiff_t(first);
        Json::array_t list(std::move_iterator(from), std::move_iterator(_elements.end()));
        _elements.resize(first);
        return list;
    }

    template <class Value>
    Json ReadWord(std::string_view word, Value value)
    {
        // Only the beginning is compared. Letters that follow, as in "truely", stop the caller,
        // which expects a comma, a bracket or the end.
        if (!std::string_view(_next, _end).starts_with(word))
            Fail("an unknown word");
        _next += word.size();
        return value;
    }

    Json ReadNumber()
    {
        const char* const first = _next;
        const auto digits = [this] {
            const char* const from = _next;
            while (_next != _end && *_next >= '0' && *_next <= '9')
                ++_next;
            if (_next == from)
                Fail("no value where one belongs");
            return _next - from;
        };
        const bool isNegative = *first == '-' && ++_next;
        // Has to be looked at before digits() moves on. 0 and 0.5 pass, while 012 and -012 fail.
        const char leading = _next != _end ? *_next : '\0';
        if (digits() > 1 && leading == '0')
            Fail("a number that begins with 0");
        const char* const whole = _next;
        if (_next != _end && *_next == '.' && ++_next)
            digits();
        if (_next != _end && (*_next == 'e' || *_next == 'E'))
        {
            ++_next;
            if (_next != _end && (*_next == '+' || *_next == '-'))
                ++_next;
            digits();
        }
        // Whole numbers stay exact: 12 becomes an unsigned value and -12 a signed one. With a
        // fraction or an exponent, as in 1.5 or 1e2, _next has gone past `whole` and the number
        // becomes a double, as does a whole number too large for 64 bits.
        std::int64_t small = 0;
        std::uint64_t large = 0;
        if (_next == whole && isNegative && std::from_chars(first, whole, small).ec == std::errc())
            return small;
        if (_next == whole && !isNegative && std::from_chars(first, whole, large).ec == std::errc())
            return large;
        double real = 0;
        if (std::from_chars(first, _next, real).ec != std::errc())
            Fail("a number out of range");
        return real;
    }

    std::string ReadText()
    {
        std::string text;
        // `from` marks the start of a run without escapes, which is appended in one go. After an
        // escape a new run begins behind it.
        for (const char* from = ++_next;;)
        {
            while (_next != _end && *_next != '"' && *_next != '\\' && static_cast<unsigned char>(*_next) >= 0x20)
            {
                const int length = LengthOfLetter(_next, _end);
                if (length == 0)
                    Fail("text that is no UTF-8");
                _next += length;
            }
            if (_next == _end || static_cast<unsigned char>(*_next) < 0x20)
                Fail("a text without an end");
            text.append(from, _next);
            if (*_next++ == '"')
                return text;
            ReadEscape(text);
            from = _next;
        }
    }

    void ReadEscape(std::string& text)
    {
        constexpr std::string_view Signs = "\"\\/bfnrt";
        constexpr std::string_view Meanings = "\"\\/\b\f\n\r\t";
        const char sign = _next != _end ? *_next++ : '\0';
        if (const std::size_t known = Signs.find(sign); known != std::string_view::npos)
        {
            text += Meanings[known];
            return;
        }
        if (sign != 'u')
            Fail("an unknown escape");
        unsigned letter = ReadHalf();
        if (letter >= 0xd800 && letter < 0xdc00 && std::string_view(_next, _end).starts_with("\\u"))
        {
            _next += 2;
            const unsigned second = ReadHalf();
            letter =
                second >= 0xdc00 && second < 0xe000 ? 0x10000 + ((letter - 0xd800) << 10) + (second - 0xdc00) : 0xd800;
        }
        if (letter >= 0xd800 && letter < 0xe000)
            Fail("half a letter");
        if (letter < 0x80)
        {
            text += char(letter);
            return;
        }
        // Writes the letter as UTF-8, six bits to each following byte. 0xe9 has one of them: 0xc0
        // | 3 gives 0xc3, then 0x80 | 0x29 gives 0xa9.
        const int following = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
        constexpr unsigned Marks[] = {0, 0xc0, 0xe0, 0xf0};
        text += char(Marks[following] | letter >> (6 * following));
        for (int i = following - 1; i >= 0; --i)
            text += char(0x80 | (letter >> (6 * i) & 0x3f));
    }
    unsigned ReadHalf()
    {
        unsigned half = 0;
        // Demanding that all four signs were used refuses "12g4", of which from_chars would take
        // the first two.
        if (_end - _next < 4 || std::from_chars(_next, _next + 4, half, 16).ptr != _next + 4)
            Fail("an unknown escape");
        _next += 4;
        return half;
    }

    const char* const _begin;
    const char* _next;
    const char* const _end;
    /// Of the records and lists that are still open.
    std::vector<std::pair<std::string, Json>> _members;
    std::vector<Json> _elements;
};

} // namespace

// The parser only points into the text and lives for this call; the values own copies of their
// letters, so the text may go afterwards.
Json ParseJson(std::string_view text) { return Parser(text).ReadAll(); }

} // namespace platform
