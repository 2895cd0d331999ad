/*
 * Makes plain letters from a phrase anew at each call, working out its values first, so that
 * nested phrases follow a change of language too.
 */
#include "platform/data/phrase.h"

#include "platform/data/localisation.h"

#include <algorithm>

namespace platform
{

std::string Phrase::text() const
{
    const std::string& pattern = _words ? _words->Get(_key) : _letters;
    // Without values the pattern does not pass through Format.
    if (_values.empty())
        return pattern;
    std::vector<Argument> values;
    for (const Phrase& value : _values)
        values.emplace_back(value.text());
    return Format(pattern, std::span<const Argument>(values));
}

bool Phrase::isLocalised() const { return _words || std::ranges::any_of(_values, &Phrase::isLocalised); }

REFLECT(Phrase) {}

} // namespace platform
