// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace FreePaidOffer {
constexpr std::string_view SlotBtn = "free_paid_offer_slot_btn";
constexpr std::string_view SlotLocked = "free_paid_offer_slot_locked";
}  // namespace FreePaidOffer

}  // namespace Infrastructure::LocKeys
