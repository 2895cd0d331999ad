#pragma once

#include <filesystem>
#include <fstream>
#include <random>

/// A folder of its own for one test.
class TemporaryFolder
{
public:
    TemporaryFolder()
        : _path(std::filesystem::temp_directory_path() / ("game-test-" + std::to_string(std::random_device()())))
    {
        std::filesystem::create_directories(_path);
    }
    ~TemporaryFolder() { std::filesystem::remove_all(_path); }
    const std::filesystem::path& path() const { return _path; }
    void Write(const std::string& file, const std::string& text) const
    {
        std::filesystem::create_directories((_path / file).parent_path());
        std::ofstream(_path / file) << text;
    }

private:
    std::filesystem::path _path;
};
