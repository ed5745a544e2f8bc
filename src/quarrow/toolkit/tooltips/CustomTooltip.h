// Tooltips of tutorials, each made for one step and destroyed after it: CustomTooltip has a place of its own
// on the screen, SimpleTutorialTooltip points at something from one of four sides.
#pragma once

#include <map>

#include "engine/json/JsonFields.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/toolkit/ui/UiOrientation.h"

namespace Engine {
class Text;
}

namespace Infrastructure {

class Bubble;
class Icon;
class OpenCloseAnimator;

// What both have in common.
class TutorialTooltipBase : public Engine::Component {
public:
    // Once; it stays hidden.
    void Initialize();
    // Ends with its animation.
    Engine::Task<> CloseAsync();
    void Dispose();

protected:
    explicit TutorialTooltipBase(OpenCloseAnimator& animator);
    void Open();

private:
    Engine::Ref<OpenCloseAnimator> openCloseAnimator_;
    bool isInit_ = false;
};

// Where a tooltip stands: its pivot, a share of itself, lies so many units of the design from its anchors,
// shares of the screen.
struct CustomTooltipData {
    Engine::Vec3 anchoredPosition{0};
    Engine::Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f};

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("anchoredPosition", &CustomTooltipData::anchoredPosition),
                                 Field("anchorMin", &CustomTooltipData::anchorMin),
                                 Field("anchorMax", &CustomTooltipData::anchorMax),
                                 Field("pivot", &CustomTooltipData::pivot));
    }
};

class CustomTooltipConfiguration final : public JsonConvertableConfig {
public:
    // The middle of the screen for a key that the table doesn't have.
    CustomTooltipData GetData(std::string_view key) const;
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    std::map<std::string, CustomTooltipData, std::less<>> settings_;
};

class CustomTooltip final : public TutorialTooltipBase {
public:
    CustomTooltip(OpenCloseAnimator& animator, Icon* icon);
    // The thing that the tutorial is about, where the tooltip has room for one.
    void SetIcon(std::string picture);
    void Show(const CustomTooltipData& data);

private:
    Engine::Ref<Icon> icon_;
};

class SimpleTutorialTooltip final : public TutorialTooltipBase {
public:
    SimpleTutorialTooltip(OpenCloseAnimator& animator, Bubble& bubble, Engine::Text& text);
    // `offset` moves it away from its place; it stays on the screen all the same. Where the target goes, it goes
    // too.
    void Show(std::string text, const Engine::SceneObject& target, UiOrientationType orientation,
              Engine::Vec2 offset = {0, 0});
    void LateUpdate() override { StandBesideTarget(); }

private:
    void StandBesideTarget();

    Engine::Ref<Bubble> bubble_;
    Engine::Ref<Engine::Text> text_;
    Engine::Ref<const Engine::SceneObject> target_;
    UiOrientationType orientation_{};
    Engine::Vec2 offset_{0, 0};
};

// The layouts. A custom tooltip is as large as its words need, and the icon where it has one.
CustomTooltip& BuildCustomTooltip(Engine::SceneObject& object, std::string_view textKey,
                                  bool hasIcon = false);
SimpleTutorialTooltip& BuildSimpleTutorialTooltip(Engine::SceneObject& object);

}  // namespace Infrastructure
