#include "quarrow/toolkit/popups/InfoPopupBase.h"

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/utilities/Utils.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Panels.h"

namespace Infrastructure {

using namespace Engine;
using namespace Style::Motion;

namespace {

BroTweenBase& Grow(Transform& part, float seconds) {
    part.SetLocalScale(0);
    return BroTween::Scale(part, Vec3(0), Vec3(1), seconds).SetEase(Ease::OutBack);
}

}  // namespace

void InfoStory::PopIn(const SceneObject& part) {
    sequence_.Insert(at_, Grow(part.GetTransform(), PopupInTime));
}

void InfoStory::Count(Text& text, int from, int to) {
    auto write = [&text](int value) {
        text.SetText(Utils::GetSpaceSeparatedNumberString(static_cast<float>(value)));
    };
    write(from);
    sequence_.Insert(at_, BroTween::Int(text, write, from, to, CountTime).SetEase(Ease::OutQuad));
    Transform& place = text.GetTransform();
    float end = at_ + CountTime, half = CountTime / 4;
    sequence_.Insert(end, BroTween::Scale(place, Vec3(1), Vec3(CountBounce), half).SetEase(Ease::OutQuad));
    sequence_.Insert(end + half, BroTween::Scale(place, Vec3(CountBounce), Vec3(1), half));
}

void InfoStory::DropIn(const std::vector<RectTransform*>& places, float gap) {
    constexpr float Show = 0.2f, Fall = 0.15f, Height = 60;
    for (size_t i = 0; i < places.size(); ++i) {
        RectTransform& place = *places[i];
        float start = at_ + gap * static_cast<float>(i), landing = start + Show + Fall;
        Vec2 rest = place.AnchoredPosition();
        sequence_.Insert(start, Grow(place, Show));
        sequence_.Insert(
            start + Show,
            BroTween::AnchoredPosition(place, rest + Vec2(0, Height), rest, Fall).SetEase(Ease::InQuad));
        place.SetAnchoredPosition(rest + Vec2(0, Height));
        bool isLast = i + 1 == places.size();
        sequence_.InsertCallback(landing, [isLast] {
            isLast ? Feel(SfxType::MissionClaim, HapticType::Selection)
                   : Feel(SfxType::ClickUI, HapticType::LightImpact);
        });
    }
}

void InfoPopupBase::OnBeginOpen() {
    BroSequence& sequence = BroTween::Sequence().SetUpdate(true);
    SetCloseTappable(false);
    sequence.InsertCallback(activateTapDelaySec_, *this, [this] { SetCloseTappable(true); });
    for (const Tray* tray : Object().FindAllBelow<Tray>()) tray->SkipEntrance();
    InfoStory story(sequence);
    Tell(story);
    story_ = sequence.Play();
}

void InfoPopupBase::SetCloseTappable(bool isTappable) {
    for (const Ref<Button>& button : CloseButtons()) button->SetInteractable(isTappable);
}

}  // namespace Infrastructure
