// The tables of content/levels/tables: a drawing, each letter a square of floor, or an outline.
#pragma once

#include <map>

#include "bake/ContentFile.h"
#include "quarrow/gameplay/level_data/TableData.h"

namespace Levels {

using Features::LevelConfiguration::LevelTableDto;

// Throws std::runtime_error with what a designer has to change.
LevelTableDto MakeTable(const std::string& id, const Bake::Json& description);

}  // namespace Levels
