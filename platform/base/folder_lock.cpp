/*
 * Takes an exclusive flock, without waiting, on a file inside the folder and holds it until
 * destruction. Only EWOULDBLOCK counts as taken; other failures leave the folder usable.
 */
#include "platform/base/folder_lock.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace platform
{

FolderLock::FolderLock(const std::filesystem::path& folder)
{
    if (folder.empty())
        return;
    std::error_code unwritable;
    std::filesystem::create_directories(folder, unwritable);
    _file = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    _isTaken = _file >= 0 && flock(_file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock()
{
    if (_file >= 0)
        close(_file);
}

} // namespace platform
