#include "quarrow/journey/menu/BottomPanelConfiguration.h"

#include "engine/json/Json.h"

namespace Features::MainMenu {

void BottomPanelConfiguration::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<BottomPanelConfigurationData>(json);
}

}  // namespace Features::MainMenu
