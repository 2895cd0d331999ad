#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace platform
{

/// Throws std::runtime_error with the file's name when it cannot be read.
std::string ReadFile(const std::filesystem::path& file);

/// Written under another name, synced and renamed: whoever looks finds the old file or the whole new one, also
/// after a crash. False when it could not be written.
bool WriteFileSafely(const std::filesystem::path& file, std::string_view content);

} // namespace platform
