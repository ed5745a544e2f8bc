// Shows where the profile is, and has the player choose a name and then a face. Each is saved at once;
// without a connection it gives up and comes again another time.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"

namespace Features::PlayerProfile {
class PlayerProfileController;
struct PlayerProfileData;
}  // namespace Features::PlayerProfile

namespace Features::Tutorials {

class PlayerProfileTutorial final : public TutorialBase {
public:
    PlayerProfileTutorial(const TutorialGame& game, PlayerProfile::PlayerProfileController& profile)
        : TutorialBase(game), profile_(profile) {}
    bool CanBeStarted() const override;
    bool IsWaiting() const override { return isWaiting_; }

private:
    Engine::Task<> PlayAsync() override;
    Engine::Task<> ShowWidgetAsync();
    // Opens the popup and closes it when the value that it asks for is saved.
    template <class Popup>
    Engine::Task<> AskAsync(std::string PlayerProfile::PlayerProfileData::* value);

    PlayerProfile::PlayerProfileController& profile_;
    bool isWaiting_ = false;
};

}  // namespace Features::Tutorials
