/*
 * Loads each scene whose name ends in "Sample" into a fresh game with a fixed seed, runs one
 * second in 20 frames and expects no failures in the log.
 */
#include "platform/game.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace platform;

namespace
{

TEST(SampleScenes, RunWithoutComplaints)
{
    for (const auto& file : std::filesystem::directory_iterator(std::string(ASSETS_FOLDER) + "/scenes"))
    {
        const std::string name = file.path().stem();
        if (!name.ends_with("Sample"))
            continue;
        Game game({.assets = ASSETS_FOLDER, .seed = 1});
        game.scenes().LoadNow(name);
        game.Frames(20, 0.05);
        EXPECT_EQ(game.log().failures(), 0) << name;
    }
}

} // namespace
