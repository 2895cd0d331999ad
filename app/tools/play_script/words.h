#pragma once

#include <optional>
#include <sstream>
#include <stdexcept>
#include <string>

namespace game
{

/// What stands behind a command, read from left to right. What is missing throws std::runtime_error.
class Words
{
public:
    explicit Words(const std::string& line) : _words(line) {}

    std::string Text() { return Read<std::string>(); }
    float Number() { return Read<float>(); }
    float Number(float otherwise) { return Next<float>().value_or(otherwise); }
    template <class T>
    std::optional<T> Next()
    {
        T value;
        return _words >> value ? std::optional(value) : std::nullopt;
    }

private:
    template <class T>
    T Read()
    {
        const std::optional<T> value = Next<T>();
        if (!value)
            throw std::runtime_error("something is missing or no number");
        return *value;
    }

    std::istringstream _words;
};

} // namespace game
