// Puts on the layers of the main interface what the features show there, each part built by its own feature.
// Services and views find a part by its class: mainUI.Part<MaskTutorialPanel>().
#pragma once

namespace Infrastructure {

class MainUIProvider;

void AddMainUIParts(const MainUIProvider& mainUI);

}  // namespace Infrastructure
