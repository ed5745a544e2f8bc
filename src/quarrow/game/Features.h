// The features of the game.
#pragma once

#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

const FeatureList& GameFeatures();

}  // namespace Infrastructure
