// The game's list of assets: every popup, pooled object and atlas by its key.
#pragma once

#include "quarrow/toolkit/assets/AssetCatalogue.h"

namespace Infrastructure {

std::unique_ptr<AssetCatalogue> MakeGameAssets(Engine::Scope& services);

}  // namespace Infrastructure
