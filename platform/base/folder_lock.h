#pragma once

#include <filesystem>

namespace platform
{

/// Keeps a folder for one process, until it ends in whatever way. A folder that can't be written or locked is free for all.
class FolderLock
{
public:
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    /// Another process keeps it.
    bool isTaken() const { return _isTaken; }

private:
    int _file = -1;
    bool _isTaken = false;
};

} // namespace platform
