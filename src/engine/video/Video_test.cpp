#include <gmock/gmock.h>

#include <thread>

#include "engine/base/Random.h"
#include "engine/ui/TestScreen.h"
#include "engine/video/TestClip.h"
#include "engine/video/VideoClip.h"
#include "engine/video/VideoPlayer.h"

namespace Engine {
namespace {

using namespace TestClip;

char ColorOf(const Picture& picture) {
    const uint8_t* pixel = picture.At(picture.width / 2, picture.height / 2);
    for (int i = 0; i < 3; ++i) {
        if (pixel[i] > 200 && pixel[(i + 1) % 3] < 60 && pixel[(i + 2) % 3] < 60) return "RGB"[i];
    }
    return '?';
}

TEST(Video, ShowsEachPictureAtItsTimeAndBeginsAnew) {
    VideoClip clip(Make({Red, Green, Blue}));
    std::string colors;
    for (int i = 0; i < 7; ++i) {
        const VideoPicture next = clip.Next();
        colors += ColorOf(next.picture);
        EXPECT_NEAR(next.time, i * 0.1, 1e-6);
    }
    EXPECT_EQ(colors, "RGBRGBR");
}

TEST(Video, ABrokenFileIsRefusedOrShownAsFarAsItGoes) {
    const std::string whole = Make({Red, Green});
    Random random(1);
    int shown = 0;
    auto watch = [&](std::string file) {
        try {
            VideoClip clip(std::move(file));
            for (int i = 0; i < 3; ++i) clip.Next();
            ++shown;
        } catch (const VideoError&) {
        }
    };
    for (size_t size = 0; size < whole.size(); size += 7) watch(whole.substr(0, size));
    EXPECT_EQ(shown, 0);
    for (int i = 0; i < 2000; ++i) {
        std::string file = whole;
        for (int changes = random.Range(1, 4); changes > 0; --changes)
            file[static_cast<size_t>(random.Range(0, static_cast<int>(file.size())))] =
                static_cast<char>(random.Range(0, 256));
        watch(std::move(file));
    }
    EXPECT_GT(shown, 0);
}

TEST(Video, ThatIsTooLargeIsRefusedBeforeItTakesMemory) {
    EXPECT_THROW(VideoClip(Make({Red}, 2304)), VideoError);

    // The large one hides behind a note or a small one.
    const std::string start("\0\0\1", 3);
    Encoder small, large(2304);
    const std::string note = "\x06", smallPicture = small.Encode(Red).substr(4);
    const std::string picture = large.Encode(Red).substr(4);
    for (const std::string& front : {note, smallPicture}) {
        const std::string unit =
            Unit(front + start + large.setup[0] + start + large.setup[1] + start + picture);
        EXPECT_THROW(VideoClip(FileOf(small, unit, {{0, unit.size()}})).Next(), VideoError);
    }
}

TEST(Video, OfManyPicturesInTheSameBytesIsRefused) {
    Encoder encoder;
    const std::string picture = encoder.Encode(Red);
    EXPECT_THROW(VideoClip(FileOf(encoder, picture, std::vector<PicturePlace>(1000, {0, picture.size()}))),
                 VideoError);
}

class VideoPlayerTest : public testing::Test {
protected:
    VideoPlayerTest() {
        started = player.OnStarted.Subscribe([this] { heard += "started "; });
        failed = player.OnError.Subscribe([this](const std::string&) { heard += "failed "; });
    }
    void Await(const std::string& what) {
        for (int i = 0; i < 1000 && heard != what; ++i) {
            screen.Frame(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        EXPECT_EQ(heard, what);
    }

    TestScreen screen;
    SceneObject& object = screen.canvas.AddChild("Video");
    Image& image = Place(object).Fill().Add<Image>();
    VideoPlayer& player = object.Add<VideoPlayer>(image);
    std::string heard;
    Subscription started, failed;
};

TEST_F(VideoPlayerTest, FollowsTheClockOfTheGame) {
    player.Play(Make({Red, Green, Blue, Red}));
    Await("started ");
    std::string colors;
    for (int i = 0; i < 4; ++i) {
        colors += ColorOf(screen.Draw());
        screen.Frame(0.1001f);
    }
    EXPECT_EQ(colors, "RGBR");
}

TEST_F(VideoPlayerTest, TellsWhatItCanNotPlay) {
    player.Play("\x89PNG, for example");
    Await("failed ");
    EXPECT_FALSE(image.Enabled());
}

}  // namespace
}  // namespace Engine
