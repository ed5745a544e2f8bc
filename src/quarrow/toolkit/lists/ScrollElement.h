// One row of a ScrollElementList, which tells it when the player taps it and when it comes into sight. What
// it shows is up to the class that derives from it:
//
//     class OfferRow final : public ScrollElement<Offer> {
//         OfferRow(Offer offer, GameButton& buy) : ScrollElement(std::move(offer)) {
//             click_ = buy.OnClick.Subscribe([this] { HandleClick(); });
//         }
//     };
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {
class CanvasGroup;
}

namespace Infrastructure {

// What the list knows of every row.
class ScrollElementBase : public Engine::Component {
public:
    float RectHeight() const { return GetRectTransform().Size().y; }
    // Where the row belongs in the list, also while it stands elsewhere or is on its way.
    Engine::Vec2 AnchoredPosDefault() const { return anchoredPosDefault_; }
    void SetAnchoredPositionDefault(Engine::Vec2 position) { anchoredPosDefault_ = position; }
    // Off: the list doesn't tell when the row comes into sight.
    void SetCheckPositionInViewPortEnabled(bool isEnabled) { checksPosition_ = isEnabled; }
    // Whether the list has told that it came into view. Set it for a row that replaces one in view.
    bool IsShown() const { return isInsideScreen_; }
    void SetShown(bool isShown) { isInsideScreen_ = isShown; }

protected:
    // The player tapped it.
    virtual void HandleClick() = 0;
    virtual void HandleShown() = 0;

private:
    friend class ScrollElementListBase;
    void SetInSight(bool isInSight);

    Engine::CanvasGroup* group_ = nullptr;  // its own, on its own object
    Engine::Vec2 anchoredPosDefault_{0};
    bool checksPosition_ = true;
    bool isInsideScreen_ = false;
    bool isInSight_ = true;
};

template <class T>
class ScrollElementList;

template <class T>
class ScrollElement : public ScrollElementBase {
public:
    explicit ScrollElement(T datasource) : datasource_(std::move(datasource)) {}

    const T& ElementDatasource() const { return datasource_; }
    void SetDatasource(T datasource) { datasource_ = std::move(datasource); }

protected:
    void HandleClick() override;
    void HandleShown() override;

private:
    friend class ScrollElementList<T>;
    T datasource_;
    Engine::Ref<ScrollElementList<T>> list_;
};

}  // namespace Infrastructure
