#include "quarrow/social/cloud_save/CloudSavePopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/economy/boosters/TextKeys.h"
#include "quarrow/social/cloud_save/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Social {

using namespace Infrastructure;

SavedGame SavedGame::Of(const Progress& progress) {
    const GameState& state = progress.gameState;
    SavedGame game{.levelNumber = state.levelIdx + state.scheduledLevelAdd + 1};
    for (const auto& currency : state.currencies.value_or(std::vector<Economy::CurrencyAmountSave>())) {
        if (currency.currencyType == Economy::CurrencyType::Coins) game.coins = currency.amount;
    }
    return game;
}

void CloudSavePopup::SetUp(const SavedGame& here, const SavedGame& cloud) {
    auto show = [](const Choice& choice, const SavedGame& game) {
        choice.levelTxt->SetText(TextOf(LocKeys::Boosters::Level, std::to_string(game.levelNumber)));
        choice.coinsTxt->SetText(fmt::format("<sprite name=coin> {}", game.coins));
    };
    show(pieces_.here, here);
    show(pieces_.cloud, cloud);
    isCloudChosen_.reset();
}

void CloudSavePopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::CloudSavePopup::Header));
    pieces_.descriptionTxt->SetText(TextOf(LocKeys::CloudSavePopup::Text));
    pieces_.here.captionTxt->SetText(TextOf(LocKeys::CloudSavePopup::Here));
    pieces_.cloud.captionTxt->SetText(TextOf(LocKeys::CloudSavePopup::Cloud));
    for (Choice* choice : {&pieces_.here, &pieces_.cloud}) {
        choice->keepBtn->SetText(TextOf(LocKeys::CloudSavePopup::Keep));
        bool isCloud = choice == &pieces_.cloud;
        clicks_ += choice->keepBtn->OnClick.Subscribe([this, isCloud] { Choose(isCloud); });
    }
}

void CloudSavePopup::Choose(bool isCloudChosen) {
    if (!isCloudChosen_) isCloudChosen_ = isCloudChosen;
    Close();
}

CloudSavePopup& BuildCloudSavePopup(Engine::SceneObject& popup) {
    return popup.Add<CloudSavePopup>(CloudSavePopup::LayOut(popup));
}

}  // namespace Features::Social
