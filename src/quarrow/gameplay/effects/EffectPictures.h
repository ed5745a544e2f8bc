// The simple shapes that the level's effects are made of, painted once on one sheet.
#pragma once

#include "engine/render/RenderWorld.h"

namespace Features::Level {

enum class EffectShape : uint8_t { Spark, Ring, Arrow, Cloud, Blast };

Engine::SheetPart EffectPicture(Engine::RenderWorld& world, EffectShape shape);

}  // namespace Features::Level
