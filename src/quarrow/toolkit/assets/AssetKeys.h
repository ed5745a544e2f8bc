// Keys of assets that more than one place names.
#pragma once

namespace Infrastructure::AssetKeys {

constexpr const char* AtlasMainUI = "AtlasMainUI";
constexpr const char* AtlasPopupSuperSale = "AtlasPopupSuperSale";
constexpr const char* AtlasFreePaidOffer = "AtlasFreePaidOffer";
constexpr const char* AtlasCollectableIcons = "AtlasCollectableIcons";

}  // namespace Infrastructure::AssetKeys
