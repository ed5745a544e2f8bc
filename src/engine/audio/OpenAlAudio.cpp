// The sound card through OpenAL. Clips are unpacked by one thread, which also starts the sources that wait
// for them and unpacks music while it plays.
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "engine/assets/ContentFolder.h"
#include "engine/audio/Audio.h"
#include "engine/audio/SoundFile.h"
#include "engine/base/Log.h"

namespace Engine {
namespace {

using namespace std::chrono_literals;

struct DeviceCloser {
    void operator()(ALCdevice* device) const { alcCloseDevice(device); }
};
struct ContextCloser {
    void operator()(ALCcontext* context) const {
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
    }
};

// A card that is gone takes all that it is given at once, and plays nothing.
bool HasCard() {
    ALCint isThere = true;
    alcGetIntegerv(alcGetContextsDevice(alcGetCurrentContext()), ALC_CONNECTED, 1, &isThere);
    return isThere != 0;
}

ALuint MakeBuffer(const Sound& sound) {
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, sound.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, sound.samples.data(),
                 static_cast<ALsizei>(sound.samples.size() * sizeof(int16_t)), sound.rate);
    return buffer;
}

// A source that plays music, of which only the next second is unpacked: a minute would take ten megabytes.
class Stream {
public:
    Stream(ALuint source, const std::vector<uint8_t>& file)
        : source_(source), music_(std::make_shared<SoundReader>(file)) {
        ALint isLooping = 0;
        alGetSourcei(source, AL_LOOPING, &isLooping);
        isLooping_ = isLooping != 0;
        alSourcei(source, AL_LOOPING, false);  // it would repeat that second
        alSourcei(source, AL_BUFFER, 0);
    }
    ~Stream() {
        alSourceStop(source_);
        RemovePlayed();
    }
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;

    // Where to read on; null while enough is unpacked, and after the end.
    std::shared_ptr<SoundReader> WantsMore() {
        RemovePlayed();
        return !hasEnded_ && Get(AL_BUFFERS_QUEUED) < 10 ? music_ : nullptr;
    }
    void Add(const Sound& next) {
        const bool wasAtStart = std::exchange(isAtStart_, next.samples.empty());
        if (next.samples.empty()) {
            // A file that is damaged from its start on isn't tried for ever.
            hasEnded_ = !isLooping_ || wasAtStart;
            if (!hasEnded_) music_->Restart();
            return;
        }
        const ALuint buffer = MakeBuffer(next);
        alSourceQueueBuffers(source_, 1, &buffer);
        const ALint state = Get(AL_SOURCE_STATE);
        // It stops by itself when this thread comes too late.
        if (state != AL_PLAYING && state != AL_PAUSED) alSourcePlay(source_);
    }
    bool Reads(const std::shared_ptr<SoundReader>& music) const { return music_ == music; }
    bool HasEnded() const { return hasEnded_; }

private:
    ALint Get(ALenum what) const {
        ALint value = 0;
        alGetSourcei(source_, what, &value);
        return value;
    }
    void RemovePlayed() {
        for (int count = Get(AL_BUFFERS_PROCESSED); count > 0; --count) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(source_, 1, &buffer);
            alDeleteBuffers(1, &buffer);
        }
    }

    ALuint source_;
    std::shared_ptr<SoundReader> music_;
    bool isLooping_ = false;
    bool isAtStart_ = true;
    bool hasEnded_ = false;
};

// The clips by name, and the sources that wait for them.
class Clips {
public:
    explicit Clips(const ContentFolder& content) : content_(content), thread_([this] { Run(); }) {}
    ~Clips() {
        {
            std::lock_guard lock(mutex_);
            isLeaving_ = true;
        }
        wake_.notify_one();
        thread_.join();
        for (auto& [name, clip] : clips_) {
            if (clip.buffer) alDeleteBuffers(1, &clip.buffer);
        }
    }

    void Prepare(const std::string& name) {
        std::lock_guard lock(mutex_);
        Find(name);
    }
    void Play(ALuint source, const std::string& name) {
        std::lock_guard lock(mutex_);
        StopWaiting(source);
        Clip& clip = Find(name);
        if (clip.buffer) {
            Start(source, clip.buffer);
        } else if (!clip.isBroken) {
            waiting_[source] = name;
        }
    }
    void Forget(ALuint source) {
        std::lock_guard lock(mutex_);
        StopWaiting(source);
        streams_.erase(source);
    }
    // Whether there is more to come, also while nothing of it is unpacked.
    bool IsWaiting(ALuint source) const {
        std::lock_guard lock(mutex_);
        const auto stream = streams_.find(source);
        return waiting_.contains(source) || (stream != streams_.end() && !stream->second.HasEnded());
    }

private:
    struct Clip {
        ALuint buffer = 0;
        bool isBroken = false;
    };

    Clip& Find(const std::string& name) {
        auto [clip, isNew] = clips_.try_emplace(name);
        if (isNew) {
            toRead_.push_back(name);
            wake_.notify_one();
        }
        return clip->second;
    }
    void StopWaiting(ALuint source) { waiting_.erase(source); }
    static void Start(ALuint source, ALuint buffer) {
        alSourcei(source, AL_BUFFER, static_cast<ALint>(buffer));
        alSourcePlay(source);
    }

    void Run() {
        std::unique_lock lock(mutex_);
        while (true) {
            wake_.wait_for(lock, streams_.empty() ? 1h : 0.1s,
                           [this] { return isLeaving_ || !toRead_.empty(); });
            if (isLeaving_) return;
            if (!toRead_.empty()) ReadNextClip(lock);
            while (HasCard() && ReadMusic(lock)) {
            }
        }
    }

    // The lock is open while something is unpacked: the main thread asks for sounds meanwhile.
    void ReadNextClip(std::unique_lock<std::mutex>& lock) {
        const std::string name = std::move(toRead_.front());
        toRead_.pop_front();
        lock.unlock();
        Clip clip;
        const std::vector<uint8_t> music = Read(name, clip);
        lock.lock();
        clips_[name] = clip;
        std::erase_if(waiting_, [&](const auto& wait) {
            if (wait.second != name) return false;
            if (clip.buffer) Start(wait.first, clip.buffer);
            if (!music.empty()) streams_.try_emplace(wait.first, wait.first, music);
            return true;
        });
        if (!music.empty()) clips_.erase(name);  // read anew the next time
    }

    // A tenth of a second for each source that plays music. False when none needs more.
    bool ReadMusic(std::unique_lock<std::mutex>& lock) {
        std::vector<std::pair<ALuint, std::shared_ptr<SoundReader>>> hungry;
        for (auto& [source, stream] : streams_) {
            if (auto music = stream.WantsMore()) hungry.emplace_back(source, std::move(music));
        }
        for (const auto& [source, music] : hungry) {
            lock.unlock();
            Sound next;
            try {
                next = music->Read(0.1);
            } catch (const std::exception&) {  // a damaged file ends there
            }
            lock.lock();
            const auto stream = streams_.find(source);
            if (stream != streams_.end() && stream->second.Reads(music)) stream->second.Add(next);
        }
        return !hungry.empty() && !isLeaving_;
    }

    // Gives back the file if it is too long to be unpacked whole.
    std::vector<uint8_t> Read(const std::string& name, Clip& clip) const {
        try {
            std::vector<uint8_t> file = content_.ReadBytes("sounds/" + name + ".ogg");
            if (SoundReader(file).Seconds() > 10) return file;
            clip.buffer = MakeBuffer(DecodeSound(std::move(file)));
        } catch (const std::exception& error) {
            Log::Warning("[Audio] The clip {} stays silent: {}", name, error.what());
            clip.isBroken = true;
        }
        return {};
    }

    const ContentFolder content_;
    mutable std::mutex mutex_;
    std::condition_variable wake_;
    std::map<std::string, Clip> clips_;
    std::deque<std::string> toRead_;
    std::map<ALuint, std::string> waiting_;
    std::map<ALuint, Stream> streams_;
    bool isLeaving_ = false;
    std::thread thread_;
};

class OpenAlSource final : public AudioSource {
public:
    explicit OpenAlSource(Clips& clips) : clips_(clips) { alGenSources(1, &source_); }
    ~OpenAlSource() override {
        clips_.Forget(source_);
        alDeleteSources(1, &source_);
    }

    void Play(const std::string& clip, bool isLooping) override {
        Stop();
        alSourcei(source_, AL_LOOPING, isLooping);
        clips_.Play(source_, clip);
    }
    void Stop() override {
        clips_.Forget(source_);
        alSourceStop(source_);
    }
    void Pause() override { alSourcePause(source_); }
    void Unpause() override {
        if (State() == AL_PAUSED) alSourcePlay(source_);
    }
    bool IsPlaying() const override {
        const ALint state = State();
        return state == AL_PLAYING || (state != AL_PAUSED && clips_.IsWaiting(source_));
    }
    void SetPitch(float pitch) override { alSourcef(source_, AL_PITCH, pitch); }
    void SetVolume(float volume) override { alSourcef(source_, AL_GAIN, volume); }

private:
    ALint State() const {
        ALint state = AL_INITIAL;
        alGetSourcei(source_, AL_SOURCE_STATE, &state);
        return state;
    }

    Clips& clips_;
    ALuint source_ = 0;
};

class OpenAlAudio final : public AudioDevice {
public:
    OpenAlAudio(ALCdevice* device, ALCcontext* context, const ContentFolder& content)
        : device_(device), context_(context), clips_(content) {}

    std::unique_ptr<AudioSource> MakeSource() override { return std::make_unique<OpenAlSource>(clips_); }
    void Prepare(const std::vector<std::string>& clips) override {
        for (const std::string& clip : clips) clips_.Prepare(clip);
    }
    void SetSuspended(bool isSuspended) override {
        const char* name = isSuspended ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
        auto change = reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device_.get(), name));
        if (change) change(device_.get());
    }

private:
    std::unique_ptr<ALCdevice, DeviceCloser> device_;
    std::unique_ptr<ALCcontext, ContextCloser> context_;
    Clips clips_;
};

void SayNothing(const char*, int, const char*, int, const char*, ...) {}

}  // namespace

std::unique_ptr<AudioDevice> OpenAudio(const ContentFolder& content) {
    // ALSA is loaded by OpenAL and prints by itself unless it is given another way.
    if (void* alsa = dlopen("libasound.so.2", RTLD_LAZY)) {
        auto set = reinterpret_cast<int (*)(decltype(&SayNothing))>(dlsym(alsa, "snd_lib_error_set_handler"));
        if (set) set(SayNothing);
    }
    ALCdevice* device = alcOpenDevice(nullptr);
    // Room for echoes would take megabytes.
    constexpr ALCint WithoutEffects[] = {ALC_MAX_AUXILIARY_SENDS, 0, 0};
    ALCcontext* context = device ? alcCreateContext(device, WithoutEffects) : nullptr;
    if (context && alcMakeContextCurrent(context)) {
        try {
            return std::make_unique<OpenAlAudio>(device, context, content);
        } catch (const std::system_error&) {  // the system has no room for another thread
            return nullptr;
        }
    }
    if (context) alcDestroyContext(context);
    if (device) alcCloseDevice(device);
    return nullptr;
}

}  // namespace Engine
