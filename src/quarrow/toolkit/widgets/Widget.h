// A feature's button at the side of the menu: its picture in a hole, a few words below, news on its corner.
// Its template is a layout function that its feature lists (FeatureList.h), and the WidgetManager makes it:
//
//     Widget& BuildMissionsWidget(SceneObject& widget) {
//         return widget.Add<Widget>(Widget::LayOut(widget, "missions"));
//     }
//
// A feature that shows more derives its own from it.
#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace Infrastructure {
class CustomButton;
class EverySecond;
class Hole;
class TooltipService;
}  // namespace Infrastructure

namespace Features::MainMenu {

class Widget : public Engine::Component {
public:
    struct Pieces {
        Infrastructure::Hole& hole;
        Infrastructure::CustomButton& button;
    };
    static Pieces LayOut(Engine::SceneObject& widget, std::string picture);
    explicit Widget(const Pieces& pieces) : pieces_(pieces) {}
    void Construct(Infrastructure::TooltipService& tooltipService) { tooltipService_ = &tooltipService; }

    void SetText(std::string text);
    // A text that changes: asked for every second, until there is another.
    void SetText(std::function<std::string()> text);
    void SetNotifierActive(bool isActive);
    // What a tap does.
    void SetAction(std::function<void()> callback) { callback_ = std::move(callback); }
    // The service that gave the action and the changing text is gone. Hidden until one shows it again: the
    // feature may have been switched off.
    void Detach();
    void ShowTooltip(std::string text);

    // Whether the menu shows it.
    bool IsUnlocked() const { return isUnlocked_; }
    void SetUnlocked(bool isUnlocked) { isUnlocked_ = isUnlocked; }

    // Where points fly to.
    Engine::Vec3 IconPosition() const;

    void OnCreated() override;

protected:
    Infrastructure::Hole& GetHole() const { return pieces_.hole; }

private:
    Pieces pieces_;
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    std::function<void()> callback_;
    std::function<std::string()> text_;
    Engine::Ref<Infrastructure::EverySecond> rewriting_;
    Engine::Subscription click_;
    bool isUnlocked_ = false;
};

}  // namespace Features::MainMenu
