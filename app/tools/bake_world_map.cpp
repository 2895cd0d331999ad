/*
 * Builds the JSON of the map by which the city is streamed, from the places where its cell
 * templates stand. A first pass sorts the cells into square sections and finds how many columns
 * and rows there are; a second writes the sections with their cells as text. The file is replaced
 * only if the game's log counted no failure on the way.
 */
#include "platform/base/files.h"
#include "platform/base/text.h"
#include "platform/game.h"
#include "world/streaming/world_settings.h"

#include <array>
#include <cstdio>
#include <filesystem>
#include <map>

using namespace game;

namespace
{

std::string TextOf(Vector3 vector) { return Format("[{0}, {1}, {2}]", vector.x, vector.y, vector.z); }

/// A square of the ground.
std::string TextOf(Vector3 corner, float size)
{
    // A corner at (100, 0, 200) with a size of 50 ends at (150, 0, 250) and has its center at
    // (125, 0, 225).
    const Vector3 end = corner + Vector3{size, 0, size};
    return "{\"center\": " + TextOf((corner + end) / 2) + ", \"bounds\": {\"has\": true, \"max\": " + TextOf(end) +
           ", \"min\": " + TextOf(corner) + "}}";
}

} // namespace

/// Cuts the city into sections and cells by where the templates of assets/templates/city/cells stand, and writes the
/// map by which it is streamed.
int main()
{
    Game game({.assets = ASSETS_FOLDER});
    const WorldSizeSettings& size = game.assets().Get<WorldSizeSettings>("WorldSize");
    const std::filesystem::path folder = ASSETS_FOLDER;
    // By column and row of their section, then by their own.
    std::map<std::array<int, 4>, std::string> cells;
    int columns = 0;
    int rows = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder / "templates/city/cells"))
    {
        const std::string name = file.path().stem().string();
        const Vector3 place = game.assets().FindTemplate(name)->localPosition();
        // The cast cuts off the fraction: with sections of 100, an x of 250 falls into column 2.
        const int column = int(place.x / size.sectionSize);
        const int row = int(place.z / size.sectionSize);
        // The map sorts by place, so the text does not depend on the order in which the folder
        // lists its files, which is unspecified.
        cells[{column, row, int(place.x), int(place.z)}] = name;
        columns = std::max(columns, column + 1);
        rows = std::max(rows, row + 1);
    }
    std::string text = "{\"type\": \"WorldMap\", \"columns\": " + std::to_string(columns) +
                       ", \"rows\": " + std::to_string(rows) + ", \"sections\": [";
    // Column by column: with 3 rows, section 5 is column 1, row 2. Sections without cells are
    // written too, so that a section's index still tells its place.
    for (int section = 0; section < columns * rows; ++section)
    {
        const int column = section / rows;
        const int row = section % rows;
        const Vector3 corner = Vector3{float(column), 0, float(row)} * size.sectionSize;
        text += section > 0 ? ",\n" : "\n";
        text += "  {\"position\": " + TextOf(corner, size.sectionSize) + ", \"cells\": [";
        const char* separator = "\n";
        for (const auto& [place, name] : cells)
        {
            if (place[0] != column || place[1] != row)
                continue;
            text += separator;
            text += "    {\"reference\": \"" + name +
                    "\", \"position\": " + TextOf(Vector3{float(place[2]), 0, float(place[3])}, size.cellSize) +
                    ", \"label\": \"" + name + "\"}";
            separator = ",\n";
        }
        text += "]}";
    }
    text += "]}\n";
    if (game.log().failures() == 0 && WriteFileSafely(folder / "settings/WorldMap.json", text))
        return 0;
    std::fputs("the map could not be written\n", stderr);
    return 1;
}
