#include "quarrow/social/profile/ProfilePicture.h"

namespace Features::PlayerProfile {

using namespace Engine;
using namespace Infrastructure;

ProfilePicture& AddProfilePicture(SceneObject& parent, float size) {
    Icon& frame = AddIcon(parent, {}, size);
    Icon& avatar = AddIcon(frame.Object(), {}, 0.66f * size);
    return frame.Object().Add<ProfilePicture>(frame, avatar);
}

void WriteName(Text& text, std::string name, const PlayerProfileFontData& font) {
    using enum Letters;
    TextSpec spec{.size = text.Style().size, .align = text.Look().alignX};
    if (font.overrideFont) {
        constexpr Letters LettersOf[] = {Ink, White, Coins};
        spec.letters = LettersOf[static_cast<size_t>(font.font)];
        spec.color = font.fontColor;
    }
    text.SetText(std::move(name));
    text.SetLook(LookOf(spec));
}

}  // namespace Features::PlayerProfile
