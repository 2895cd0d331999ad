/*
 * Reads whole files into memory, and replaces them so that a reader meets either the old content
 * or the new. A save writes and syncs a sibling file first, and the rename happens only after that
 * has succeeded, so a failed write leaves the target as it was.
 */
#include "platform/base/files.h"

#include <algorithm>
#include <fcntl.h>
#include <fstream>
#include <stdexcept>
#include <unistd.h>

namespace platform
{
namespace
{

bool WriteAndSync(const std::filesystem::path& file, std::string_view content)
{
    const int descriptor = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (descriptor < 0)
        return false;
    while (!content.empty())
    {
        // write may take only part of the text, so the rest goes round again; an error ends the
        // loop with text left over, which counts as failure below.
        const ssize_t written = write(descriptor, content.data(), content.size());
        if (written <= 0)
            break;
        content.remove_prefix(std::size_t(written));
    }
    const bool synced = content.empty() && fsync(descriptor) == 0;
    return close(descriptor) == 0 && synced;
}

} // namespace

std::string ReadFile(const std::filesystem::path& file)
{
    // Opened at its end, so that tellg gives the size.
    std::ifstream stream(file, std::ios::binary | std::ios::ate);
    std::string content(stream ? std::size_t(std::max<std::streamoff>(stream.tellg(), 0)) : 0, '\0');
    if (!stream.seekg(0) || !stream.read(content.data(), std::streamsize(content.size())))
        throw std::runtime_error("cannot read " + file.string());
    return content;
}

bool WriteFileSafely(const std::filesystem::path& file, std::string_view content)
{
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    const std::filesystem::path temporary = file.string() + ".new";
    if (!WriteAndSync(temporary, content))
        return false;
    std::filesystem::rename(temporary, file, error);
    if (error)
        return false;
    // The new name lasts only once the folder is synced too.
    const int folder = open(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder >= 0)
    {
        fsync(folder);
        close(folder);
    }
    return true;
}

} // namespace platform
