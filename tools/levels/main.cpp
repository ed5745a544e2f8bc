// quarrow_levels: makes the game's levels and tables from the descriptions in content/levels.
#include "bake/Output.h"
#include "levels/LevelFiles.h"

namespace {

constexpr const char* Usage = R"(usage: quarrow_levels CONTENT BAKED [LEVEL ...]

  CONTENT    the folder of the descriptions and tables
  BAKED      the folder of things.models; levels/*.json, levels/tables/*.json and the order are written there
  LEVEL ...  makes only these
)";

void Run(std::span<char*> arguments) {
    if (arguments.size() < 2) throw std::runtime_error(Usage);
    Bake::Mistakes mistakes;
    Levels::MakeLevelFiles(
        {.content = arguments[0], .baked = arguments[1], .only = {arguments.begin() + 2, arguments.end()}},
        mistakes);
    mistakes.Throw();
}

}  // namespace

int main(int count, char** arguments) {
    return Bake::RunTool("quarrow_levels", count, arguments, Run);
}
