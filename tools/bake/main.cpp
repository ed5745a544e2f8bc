// quarrow_bake: turns the recipes and pictures of content/ into the files that the game reads at its start.
#include <cstdio>

#include "bake/AtlasWriter.h"
#include "bake/Output.h"
#include "bake/Preview.h"
#include "bake/Thing.h"
#include "engine/assets/ModelLibrary.h"
#include "engine/base/ForEach.h"

namespace {

using namespace Bake;
namespace fs = std::filesystem;

constexpr const char* Usage =
    R"(usage: quarrow_bake --content DIR --pictures DIR [--out DIR] [--sheet FILE.png] [--only NAME,...]
                    [--tile PIXELS] [--columns COUNT] [--level N]

  --content DIR    the recipes: DIR/things/*.json and DIR/pictures/*.json
  --pictures DIR   the installed pictures, named by code point
  --out DIR        writes things.models, pictures.atlas and its pages there
  --sheet FILE     draws every thing on one picture, to look at
  --only NAME,...  takes only the kinds whose names contain one of these
  --tile, --columns  the sheet's measures
  --level N        the sheet's level of detail, 0 being the finest
)";

struct Options {
    fs::path content, pictures, out, sheet;
    std::vector<std::string> only;
    int tile = 128;
    int columns = 16;
    int level = 0;
};

Options ReadOptions(std::span<char*> arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); i += 2) {
        const std::string name = arguments[i];
        if (i + 1 >= arguments.size())
            throw std::runtime_error(fmt::format("{} needs a value\n{}", name, Usage));
        const std::string value = arguments[i + 1];
        if (name == "--content")
            options.content = value;
        else if (name == "--pictures")
            options.pictures = value;
        else if (name == "--out")
            options.out = value;
        else if (name == "--sheet")
            options.sheet = value;
        else if (name == "--tile")
            options.tile = std::stoi(value);
        else if (name == "--level")
            options.level = std::clamp(std::stoi(value), 0, 2);
        else if (name == "--columns")
            options.columns = std::stoi(value);
        else if (name == "--only") {
            for (size_t from = 0; from <= value.size();) {
                const size_t comma = std::min(value.find(',', from), value.size());
                options.only.push_back(value.substr(from, comma - from));
                from = comma + 1;
            }
        } else
            throw std::runtime_error(fmt::format("unknown option {}\n{}", name, Usage));
    }
    if (options.content.empty() || options.pictures.empty()) throw std::runtime_error(Usage);
    return options;
}

// The interface's pictures, and an icon for every thing under the thing's own name.
void WritePictures(const PictureBook& pictures, const std::vector<Thing>& things, const fs::path& out) {
    AtlasWriter writer;
    for (const PictureBook::File& file : pictures.Files()) {
        std::vector<std::pair<std::string, Picture>> composed(file.pictures.size());
        ForEach(composed.size(),
                [&](size_t i) { composed[i] = {file.pictures[i], pictures.Load(file.pictures[i])}; });
        writer.Add(file.name, composed, PictureBook::Size);
    }
    std::vector<std::pair<std::string, Picture>> icons;
    for (const Thing& thing : things) icons.emplace_back(thing.model.name, thing.icon);
    writer.Add("things", icons, 128);
    writer.Write(out, "pictures.atlas");
    WriteFile(out / "icon.webp", EncodeWebp(pictures.Load("play"), 92));
}

void Run(std::span<char*> arguments) {
    const Options options = ReadOptions(arguments);
    std::vector<Recipe> recipes = ReadRecipes(options.content / "things");
    if (!options.only.empty()) {
        std::erase_if(recipes, [&](const Recipe& recipe) {
            return std::ranges::none_of(options.only, [&](const std::string& part) {
                return recipe.name.find(part) != std::string::npos;
            });
        });
    }

    const PictureBook pictures(options.content / "pictures", options.pictures);
    std::vector<Thing> things(recipes.size());
    std::vector<std::vector<uint8_t>> skins(recipes.size());
    ForEach(recipes.size(), [&](size_t i) {
        try {
            things[i] = BakeThing(recipes[i], pictures);
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", recipes[i].name, error.what()));
        }
        if (!options.out.empty()) skins[i] = EncodeWebp(things[i].skin, 90);
    });

    if (!options.out.empty()) {
        fs::create_directories(options.out);
        std::vector<Model> models;
        for (const Thing& thing : things) models.push_back(thing.model);
        WriteFile(options.out / "things.models", EncodeModelLibrary(models, skins));
        WritePictures(pictures, things, options.out);
    }
    for (size_t level = 0; level < 3 && !options.sheet.empty(); ++level) {
        size_t sum = 0, most = 0;
        for (const Thing& thing : things) {
            const size_t count = thing.model.levels[level].vertices.size();
            sum += count;
            most = std::max(most, count);
        }
        fmt::print("level {}: {} vertices on average, {} at most\n", level, sum / things.size(), most);
    }
    if (!options.sheet.empty()) {
        std::vector<SheetEntry> entries;
        for (const Thing& thing : things)
            entries.push_back({&thing.model.levels[static_cast<size_t>(options.level)], &thing.skin});
        WriteFile(options.sheet, EncodePng(RenderSheet(entries, options.tile, options.columns)));
    }
}

}  // namespace

int main(int count, char** arguments) {
    return Bake::RunTool("quarrow_bake", count, arguments, Run);
}
