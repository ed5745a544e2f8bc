// On the level that unlocks a booster, the menu presents it, and everything but its slot grows dark until the
// player has tried it: in the level, or in the popup before it.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"
#include "quarrow/words/BoosterType.h"

namespace Features::Boosters {
class BoosterModel;
class BoostersManager;
}  // namespace Features::Boosters

namespace Features::Tutorials {

class BoosterTutorial : public TutorialBase {
public:
    BoosterTutorial(const TutorialGame& game, const Boosters::BoosterType& type,
                    Boosters::BoostersManager& boostersManager)
        : TutorialBase(game), type_(type), boostersManager_(boostersManager) {}

protected:
    const Boosters::BoosterModel& Booster() const;
    bool IsNew() const;

    const Boosters::BoosterType type_;

private:
    Boosters::BoostersManager& boostersManager_;
};

class BoosterPopupTutorial final : public BoosterTutorial {
public:
    using BoosterTutorial::BoosterTutorial;
    bool CanBeStarted() const override { return game_.IsInMenu() && IsNew(); }
    bool IsOfOneLevel() const override { return true; }

private:
    Engine::Task<> PlayAsync() override;
};

class BoosterInGameTutorial final : public BoosterTutorial {
public:
    using BoosterTutorial::BoosterTutorial;
    bool CanBeStarted() const override { return game_.IsInLevel() && IsNew(); }

private:
    Engine::Task<> PlayAsync() override;
};

class PreBoosterTutorial final : public BoosterTutorial {
public:
    using BoosterTutorial::BoosterTutorial;
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;
};

}  // namespace Features::Tutorials
