#pragma once

#include "platform/data/reflection.h"

#include <stdexcept>
#include <string>
#include <string_view>

namespace platform
{

/// Broken text, a member of the wrong kind or out of range, or nesting beyond 100 levels.
class JsonError : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// One object without white space: fields in declaration order under their names, enumerations as numbers, maps as
/// {"m_Keys":[…],"m_Values":[…]}. Records written by earlier versions of the game read back.
std::string ToJson(const Type& type, const void* record);
/// Fills a value that was just made: omitted and null members keep its defaults, unknown ones are ignored.
void FromJson(std::string_view text, const Type& type, void* record);

template <class T>
std::string ToJson(const T& record)
{
    return ToJson(TypeOf<T>(), &record);
}

/// A new record; nothing is half read.
template <class T>
T FromJson(std::string_view text)
{
    T record;
    FromJson(text, TypeOf<T>(), &record);
    return record;
}

std::string ToBase64(std::string_view bytes);
/// Throws JsonError for text that is no Base64.
std::string FromBase64(std::string_view text);

} // namespace platform
