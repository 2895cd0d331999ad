#pragma once

#include <span>

namespace game
{

class Script;
class Words;

/// Something that a script can have the player do.
struct Command
{
    const char* name;
    const char* arguments;
    const char* help;
    void (*run)(Script&, Words&);
};

/// In the order in which a list shows them.
std::span<const Command> Commands();

/// Tells for so many seconds who appears, vanishes or jumps in the player's sight, and who gets stuck.
void Watch(Script& script, double seconds);

/// Tells for so many seconds whom cars run over, where people pile up and which cars stand for long, also where the
/// player doesn't look. He turns round after each pause.
void CountAccidents(Script& script, double seconds, double pause);

/// Beats people of those names with what he holds.
void Fight(Script& script, Words& words);

/// One of the moments that Coincide knows.
void Happen(Script& script, Words& words);

/// Brings things about in the same moment, and looks whether he walks on.
void Coincide(Script& script, Words& words);

/// Drives through the city as fast as he can, and tells what throws, spins or rolls his vehicle.
void Rush(Script& script, Words& words);

/// Makes the pizza that is ordered.
void Cook(Script& script, Words& words);

} // namespace game
