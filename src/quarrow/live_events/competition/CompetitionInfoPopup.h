// The popups that tell what the race is: an invitation into a new one, and how it works.
#pragma once

#include "quarrow/toolkit/popups/InfoPopupBase.h"

namespace Infrastructure {
class GameButton;
class Row;
class Tray;
}  // namespace Infrastructure

namespace Features::Competition {

class CompetitionBeginPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Engine::Text> descriptionTxt;
        Engine::Ref<Infrastructure::GameButton> button;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit CompetitionBeginPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    bool IsDisposeOnClosed() const override { return true; }

private:
    void OnInitialize() override;

    Pieces pieces_;
};

class CompetitionInfoPopup final : public Infrastructure::InfoPopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        std::vector<Engine::Ref<Infrastructure::Row>> lines;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit CompetitionInfoPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    bool IsDisposeOnClosed() const override { return true; }

private:
    void Tell(Infrastructure::InfoStory& story) override;

    Pieces pieces_;
};

CompetitionBeginPopup& BuildCompetitionBeginPopup(Engine::SceneObject& popup);
CompetitionInfoPopup& BuildCompetitionInfoPopup(Engine::SceneObject& popup);

}  // namespace Features::Competition
