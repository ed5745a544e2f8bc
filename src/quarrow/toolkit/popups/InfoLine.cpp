#include "quarrow/toolkit/popups/InfoLine.h"

#include "quarrow/toolkit/popups/InfoPopupBase.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

Row& AddInfoLine(const Tray& tray, std::string picture) {
    return AddRow(tray.Object(), {.picture = std::move(picture), .size = {788, 190}, .roomOnTheRight = 24});
}

void TellLine(InfoStory& story, const Row& line, std::string text) {
    line.Label().SetText(std::move(text));
    story.Wait(0.4f);
    story.PopIn(line.Object());
}

}  // namespace Infrastructure
