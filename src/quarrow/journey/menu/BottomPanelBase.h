// The tabs at the foot of the menu. The chosen one is wider, stands higher and shows its name.
#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/journey/menu/BottomPanelConfiguration.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class LayoutElement;
}
namespace Infrastructure {
class Sign;
}

namespace Features::MainMenu {

class BottomPanelButton final : public Engine::Component {
public:
    struct Pieces {
        Engine::LayoutElement& layoutElement;
        Engine::SceneObject &icon, &plate, &label;
        Infrastructure::Sign& notifier;
    };
    BottomPanelButton(const Pieces& pieces, BottomPanelButtonData buttonData);

    const std::string& Id() const { return buttonData_.id; }
    bool IsToggled() const { return isToggled_; }
    void SetToggled(bool isToggled);
    void SetNotifierActive(bool isActive);

    void OnDestroyed() override { toggleSeq_.Kill(); }

private:
    // 0 resting to 1 chosen.
    void Show(float chosen);

    Pieces pieces_;
    BottomPanelButtonData buttonData_;
    bool isToggled_ = false;
    float shown_ = 0;
    Infrastructure::BroTweenSafe toggleSeq_;
};

class BottomPanelBase final : public Engine::Component {
public:
    explicit BottomPanelBase(Engine::SceneObject& buttonParent) : buttonParent_(buttonParent) {}

    // An id that has its tab already gets no second one.
    void CreateButton(const BottomPanelButtonData& data, std::function<void()> callback);
    void Clear();

    void ToggleButton(std::string_view id);
    bool IsToggled(std::string_view id) const;
    // News on a tab. An unknown id changes nothing.
    void SetButtonNotifierActive(std::string_view id, bool isActive);

private:
    BottomPanelButton* Find(std::string_view id) const;

    Engine::SceneObject& buttonParent_;
    std::vector<BottomPanelButton*> buttons_;
    Engine::Subscriptions clicks_;
};

// Into the panel's own layer, which stays off until the menu shows it.
BottomPanelBase& BuildBottomPanel(Engine::SceneObject& panel);

}  // namespace Features::MainMenu
