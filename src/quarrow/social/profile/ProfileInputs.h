// What the popups have in common in which players name themselves and choose a face.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/ui/TapLock.h"

namespace Engine {
class TextInput;
}

namespace Infrastructure {
class GameButton;
}

namespace Features::PlayerProfile {

class PlayerProfileConfiguration;
class ProfileChoiceList;

// Other characters than names may have are dropped, and `onWrongSymbol` is told.
void TakeOnlyNames(Engine::TextInput& input, Engine::Event<>& onWrongSymbol);
// The name in the field, without spaces around it and with single ones inside; the field then shows it so.
std::string TakeName(Engine::TextInput& input);
// While a choice is on its way to the server, the button says so and takes no tap.
class SavingNote {
public:
    explicit SavingNote(Infrastructure::GameButton& save);
    ~SavingNote();

private:
    Engine::TapLock lock_;
    Engine::Ref<Infrastructure::GameButton> save_;
};
// All but the face that every player begins with.
void AddAvatars(ProfileChoiceList& list, const PlayerProfileConfiguration& configuration);

}  // namespace Features::PlayerProfile
