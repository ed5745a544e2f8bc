// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace CollectableTutorialDescription {
constexpr std::string_view Bomb = "collectable_tutorial_description_bomb";
}  // namespace CollectableTutorialDescription

namespace CollectableTutorialPopup {
constexpr std::string_view Header = "collectable_tutorial_popup_header";
constexpr std::string_view Button = "collectable_tutorial_popup_button";
}  // namespace CollectableTutorialPopup

namespace PlayerProfileTutorial {
constexpr std::string_view WidgetTooltip = "player_profile_tutorial_widget_tooltip";
}  // namespace PlayerProfileTutorial

namespace ItemTutorialPopup {
constexpr std::string_view SubHeader = "item_tutorial_popup_subheader";
constexpr std::string_view TapButton = "item_tutorial_popup_tapbutton";
}  // namespace ItemTutorialPopup

namespace Tooltips {
constexpr std::string_view MoveTutorialTooltip = "move_tutorial_tooltip";
constexpr std::string_view EatTutorialTooltip = "eat_tutorial_tooltip";
constexpr std::string_view FinishLevelTutorialTooltip = "finish_level_tutorial_tooltip";
constexpr std::string_view SuperSpeedTutorialTooltip = "super_speed_tutorial_tooltip";
}  // namespace Tooltips

namespace PlayerProfileNamePopup {
constexpr std::string_view Header = "profile_name_popup_header";
constexpr std::string_view Change = "profile_name_popup_change";
constexpr std::string_view SaveButton = "profile_name_popup_save";
}  // namespace PlayerProfileNamePopup

namespace PlayerProfileAvatarPopup {
constexpr std::string_view Header = "profile_avatar_popup_choose";
}  // namespace PlayerProfileAvatarPopup

}  // namespace Infrastructure::LocKeys
