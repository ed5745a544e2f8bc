#include "engine/video/VideoPlayer.h"

#include "engine/render/GlTexture.h"
#include "engine/tasks/Beside.h"
#include "engine/video/VideoClip.h"

namespace Engine {
namespace {

class MovingPicture final : public PaintImage {
public:
    explicit MovingPicture(Picture picture) : picture_(std::move(picture)) {}
    void Show(Picture picture) {
        picture_ = std::move(picture);
        ++version_;
    }

    IVec2 Size() const override { return {picture_.width, picture_.height}; }
    uint32_t Version() const override { return version_; }
    std::unique_ptr<GlTexture> Upload(std::unique_ptr<GlTexture> texture, uint32_t) const override {
        if (!texture || texture->Size() != Size())
            return std::make_unique<GlTexture>(GlTexture::Of(picture_, GlFormat::Rgba, {.mipmaps = true}));
        texture->WritePicture(picture_);
        return texture;
    }

private:
    Picture picture_;
    uint32_t version_ = 1;
};

}  // namespace

void VideoPlayer::Play(std::string file) {
    Stop();
    screen_->SetEnabled(false);
    playing_.Run(PlayAsync(std::move(file)));
}

Task<> VideoPlayer::PlayAsync(std::string file) {
    using Pictures = std::vector<VideoPicture>;
    constexpr size_t Ahead = 4;
    constexpr double LongestDelay = 0.1;
    try {
        auto decode = [clip = std::make_shared<VideoClip>(std::move(file))](const BesideWork&) {
            Pictures pictures;
            while (pictures.size() < Ahead) pictures.push_back(clip->Next());
            return pictures;
        };
        const FrameClock& clock = GetWorld().Clock();
        std::shared_ptr<MovingPicture> shown;
        double start = 0;
        Task<Pictures> coming = RunBeside<Pictures>(decode);
        for (;;) {
            Pictures pictures = co_await std::move(coming);
            coming = RunBeside<Pictures>(decode);
            for (VideoPicture& next : pictures) {
                const double now = clock.UnscaledTime();
                start = shown ? std::max(start, now - next.time - LongestDelay) : now - next.time;
                co_await Until([&] { return clock.UnscaledTime() >= start + next.time; });
                if (shown) {
                    shown->Show(std::move(next.picture));
                    continue;
                }
                shown = std::make_shared<MovingPicture>(std::move(next.picture));
                screen_->SetSprite(Sprite::Whole(shown));
                screen_->SetEnabled(true);
                OnStarted.Raise();
            }
        }
    } catch (const OperationCancelled&) {
        throw;
    } catch (const std::exception& error) {  // also where there is no memory or thread for it
        OnError.Raise(error.what());
    }
}

}  // namespace Engine
