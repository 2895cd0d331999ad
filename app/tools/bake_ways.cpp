#include "platform/base/files.h"
#include "platform/data/json.h"
#include "platform/game.h"
#include "platform/scene/scene_reader.h"
#include "platform/ways/navmesh.h"
#include "world/streaming/world_settings.h"

#include <cstdio>
#include <exception>
#include <string>

using namespace platform;

/// The build's side of NavMeshes: reads a scene without waking it and writes the meshes of its scenery.
int main(int count, char** arguments)
try
{
    if (count != 3)
    {
        std::fputs("Usage: bake_ways SCENE FILE\n", stderr);
        return 2;
    }
    Game game({.assets = ASSETS_FOLDER});
    game.log().SetPrinting(true);
    ObjectReader reader(game, arguments[1], ParseJson(ReadFile(game.assets().FileOf("scenes", arguments[1]))));
    reader.Build([] { return false; });
    std::vector<Object*> tops = reader.Finish();
    // The rest of the city comes in while the game runs.
    for (const game::SectionModel& section : game.assets().Get<game::WorldMap>("WorldMap").sections)
    {
        for (const game::CellModel& cell : section.cells)
            tops.push_back(game.assets().FindTemplate(cell.reference.address));
    }
    for (const Object* const top : tops)
    {
        if (const Handle<NavMeshes> meshes = top->FindDown<NavMeshes>(Inactive::Included))
        {
            meshes->Bake(tops);
            meshes->Save(arguments[2]);
            return 0;
        }
    }
    std::fprintf(stderr, "bake_ways: %s asks for no meshes\n", arguments[1]);
    return 1;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "bake_ways: %s\n", error.what());
    return 1;
}
