/*
 * Runs a script of commands, one a line, from a file or standard input against a single Script. Do
 * handles size and seed itself, starts the game at the first other command and looks up the rest
 * in Commands(). A command that fails with a runtime_error prints its message and the next line
 * follows, but the exit code becomes 1.
 */
#include "app/tools/play_script/commands.h"
#include "app/tools/play_script/script.h"
#include "app/tools/play_script/words.h"
#include "platform/picture/camera.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iostream>

using namespace game;

namespace
{

void ShowHelp(std::FILE* to)
{
    std::fputs(
        "Usage: play_script FOLDER [SCRIPT]\n"
        "Plays the game by commands, one a line, and writes pictures into the folder. Seconds, metres, degrees.\n"
        "  size W H: of the picture; film: begins with it. Both only before all others.\n"
        "  seed N: from now on chance goes another way.\n",
        to);
    for (const Command& command : Commands())
        std::fprintf(to, "  %-8s %-30s %s\n", command.name, command.arguments, command.help);
}

void Do(Script& script, const std::string& name, Words& words)
{
    if (name == "size")
    {
        // Read ahead of the call, because C++ doesn't fix the order in which arguments are
        // evaluated, and width and height could change places.
        const int width = int(words.Number());
        return script.game.screen().SetSize(width, int(words.Number()), false);
    }
    if (name == "seed")
    {
        script.game.random() = Random(std::uint64_t(words.Number()));
        return;
    }
    if (!script.isStarted())
    {
        script.Start(name == "film");
        // As the first command, film is done with the start itself; later it is looked up like the
        // others.
        if (name == "film")
            return;
    }
    const std::span<const Command> commands = Commands();
    const auto command = std::ranges::find(commands, name, [](const Command& one) { return std::string(one.name); });
    if (command == commands.end())
        throw std::runtime_error("no such command");
    command->run(script, words);
}

} // namespace

int main(int count, char** arguments)
try
{
    if (count == 2 && arguments[1] == std::string_view("--help"))
    {
        ShowHelp(stdout);
        return 0;
    }
    if (count != 2 && count != 3)
    {
        ShowHelp(stderr);
        // Wrong usage gives 2, to tell it from a failed script, which gives 1.
        return 2;
    }
    std::ifstream file;
    if (count == 3)
        file.open(arguments[2]);
    std::istream& lines = count == 3 ? file : std::cin;
    Script script(arguments[1]);
    bool isDone = true;
    for (std::string line; std::getline(lines, line);)
    {
        Words words(line);
        // An empty line has no first word and is skipped like a remark.
        const std::string name = words.Next<std::string>().value_or("#");
        if (name.starts_with('#'))
            continue;
        std::printf("%s\n", line.c_str());
        // Brings the line out before its command runs, so that the output shows where a long or
        // broken run stands.
        std::fflush(stdout);
        try
        {
            Do(script, name, words);
        }
        catch (const std::runtime_error& error)
        {
            std::printf("  %s\n", error.what());
            isDone = false;
        }
    }
    return isDone ? 0 : 1;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
