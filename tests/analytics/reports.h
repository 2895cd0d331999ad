#pragma once

#include "platform/game.h"

#include <cstring>
#include <string>
#include <string_view>
#include <utility>

namespace game
{

/// Hears what leaves for the analytics services, as the log shows it.
class ReportLines
{
public:
    explicit ReportLines(Game& game) : _log(game.log()) { Take(); }

    /// What was reported since the last time, joined by "; ". Those for the second service begin with "F ".
    std::string Take()
    {
        std::string text;
        for (; _read < _log.lines().size(); ++_read)
        {
            const std::string_view line = _log.lines()[_read].text;
            for (const auto& [mark, prefix] : {std::pair("[Analytics] ", ""), std::pair("[Firebase] ", "F ")})
            {
                if (line.starts_with(mark))
                    text += (text.empty() ? "" : "; ") + (prefix + std::string(line.substr(std::strlen(mark))));
            }
        }
        return text;
    }

private:
    const Log& _log;
    std::size_t _read = 0;
};

} // namespace game
