// What the popups have in common in which players name themselves and choose a face.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"

namespace Engine {
class TextInput;
}

namespace Features::PlayerProfile {

class PlayerProfileConfiguration;
class ProfileChoiceList;

// Other characters than names may have are dropped, and `onWrongSymbol` is told.
void TakeOnlyNames(Engine::TextInput& input, Engine::Event<>& onWrongSymbol);
// The name in the field, without spaces around it and with single ones inside; the field then shows it so.
std::string TakeName(Engine::TextInput& input);
// All but the face that every player begins with.
void AddAvatars(ProfileChoiceList& list, const PlayerProfileConfiguration& configuration);

}  // namespace Features::PlayerProfile
