#pragma once

#include "platform/data/reflection.h"

namespace game
{

/// Keys of the localised texts in assets/texts/words.json. Their names stand in core/words.h, which changes with every new
/// text: only a .cpp that names one includes it.
enum class WordIDs : int;

const platform::Type& ReflectedType(platform::Of<WordIDs>);

/// The empty text, where data may leave one out.
constexpr WordIDs NoText{972};

} // namespace game
