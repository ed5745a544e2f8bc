#include "quarrow/social/cloud_save/CloudSavePopup.h"

#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/save/Progress.h"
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
        choice.levelTxt->SetText(
            LocalizationService::I().Get(LocKeys::Boosters::Level, std::to_string(game.levelNumber)));
        choice.coinsTxt->SetText(fmt::format("<sprite name=coin> {}", game.coins));
    };
    show(pieces_.here, here);
    show(pieces_.cloud, cloud);
    isCloudChosen_.reset();
}

void CloudSavePopup::OnInitialize() {
    const auto& texts = LocalizationService::I();
    pieces_.headerTxt->SetText(texts.Get(LocKeys::CloudSavePopup::Header));
    pieces_.descriptionTxt->SetText(texts.Get(LocKeys::CloudSavePopup::Text));
    pieces_.here.captionTxt->SetText(texts.Get(LocKeys::CloudSavePopup::Here));
    pieces_.cloud.captionTxt->SetText(texts.Get(LocKeys::CloudSavePopup::Cloud));
    for (Choice* choice : {&pieces_.here, &pieces_.cloud}) {
        choice->keepBtn->SetText(texts.Get(LocKeys::CloudSavePopup::Keep));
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
