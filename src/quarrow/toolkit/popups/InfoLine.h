// A line of a popup that explains something: a picture and a sentence, which comes when its turn is.
//
//     Row& line = AddInfoLine(tray, "box");
//     TellLine(story, line, TextOf(LocKeys::...));
#pragma once

#include <string>

namespace Infrastructure {

class InfoStory;
class Row;
class Tray;

Row& AddInfoLine(const Tray& tray, std::string picture);
void TellLine(InfoStory& story, const Row& line, std::string text);

}  // namespace Infrastructure
