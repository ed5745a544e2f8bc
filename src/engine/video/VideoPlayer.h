// Plays a short MP4 clip in an image beside it, again and again, without its sound. It is decoded on other
// threads; when they are late, the picture stands and the clip goes on from there. It stops when the player is
// switched off.
//
//     auto& player = object.Add<VideoPlayer>(image);
//     player.Play(file);
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "engine/ui/Image.h"

namespace Engine {

class VideoPlayer final : public Component {
public:
    explicit VideoPlayer(Image& screen) : screen_(&screen) {}

    // Takes the file's content.
    void Play(std::string file);
    void Stop() { playing_.Clear(); }

    // The first picture can be seen.
    Event<> OnStarted;
    // There is nothing to play, and why.
    Event<const std::string&> OnError;

    void OnDisabled() override { Stop(); }

private:
    Task<> PlayAsync(std::string file);

    Ref<Image> screen_;
    TaskScope playing_;
};

}  // namespace Engine
