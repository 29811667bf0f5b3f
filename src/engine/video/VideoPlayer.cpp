/*
 * Plays a video file with its sound and offers its pictures as a texture. Prepare only sets the
 * state; the next OnUpdate opens the file, and starts it if Play was called. While it plays, each
 * update adds the frame time and moves the decoder on, until the video's length is reached. The
 * texture shares the decoder and looks for a new picture only when it is drawn.
 */
#include "engine/video/VideoPlayer.h"

#include <epoxy/gl.h>

#include <utility>

#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "engine/audio/AudioDevice.h"

namespace engine {

REGISTER_COMPONENT(VideoPlayer);

namespace {

std::string FileOf(const std::string& address) {
    constexpr std::string_view scheme = "file://";
    if (address.starts_with(scheme)) return address.substr(scheme.size());
    return Platform::Current().assetFolder + "/" + address;
}

/// Sends each picture of a video to the graphics card once, when it is drawn.
class VideoPicture : public Texture {
public:
    explicit VideoPicture(std::shared_ptr<const VideoDecoder> shown)
        : Texture(shown->Width(), shown->Height()), video(std::move(shown)) {}

    uint32_t GlTexture() override {
        if (video->Picture().empty()) return White()->GlTexture();
        // The decoder writes all pictures into the same buffer, so only the number tells whether
        // there is a new one.
        if (texture.IsMade() && sent == video->PictureNumber()) return texture.Get();
        sent = video->PictureNumber();
        glBindTexture(GL_TEXTURE_2D, texture.IsMade() ? texture.Get() : texture.Make());
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     video->Picture().data());
        // The default filter of OpenGL needs mipmaps, which this texture doesn't have.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        return texture.Get();
    }

private:
    std::shared_ptr<const VideoDecoder> video;
    uint32_t sent = 0;
};

}  // namespace

void VideoPlayer::Prepare() {
    Stop();
    state = State::Preparing;
}

void VideoPlayer::Play() {
    // A video opened from another address is of no use here, and is prepared anew.
    if (IsPrepared() && opened == Address) return Start();
    if (state != State::Preparing) Prepare();
    // Set after Prepare, whose Stop clears it.
    playWhenReady = true;
}

void VideoPlayer::Stop() {
    StopSound();
    state = State::Idle;
    playWhenReady = false;
    video.reset();
    picture.reset();
    sound.reset();
    time = 0;
}

void VideoPlayer::OnUpdate() {
    if (state == State::Preparing)
        Open();
    else if (state == State::Playing)
        Advance();
}

void VideoPlayer::Open() {
    opened = Address;
    const std::string file = FileOf(Address);
    video = VideoDecoder::Open(file);
    if (!video) {
        LogWarning("This video can't be played.", Address);
        // Before Failed, so that it can't undo a Prepare or Play called by a listener.
        Stop();
        Failed();
        return;
    }
    picture = std::make_shared<VideoPicture>(video);
    if (AudioDevice::Current().Mix()) sound = AudioClip::Load(file);  // none for a silent film
    state = State::Ready;
    if (playWhenReady) Start();
    Prepared();
}

void VideoPlayer::Start() {
    // A decoder just opened is still at its start.
    if (time > 0) video->Rewind();
    time = 0;
    state = State::Playing;
    // Headless, no pictures are made, but the time runs on and Ended still comes.
    if (!Platform::Current().headless) video->GoTo(0);
    // A restart would otherwise leave the earlier voice playing beside the new one.
    StopSound();
    SoundMix* mix = AudioDevice::Current().Mix();
    if (sound && mix) voice = mix->Start(sound, {.group = AudioMixer::GroupAt(Output)});
}

void VideoPlayer::Advance() {
    time += World::Current().FrameTime();
    if (!Platform::Current().headless) video->GoTo(time);
    if (time < video->Seconds()) return;
    // Set before Ended, so that a listener's Play isn't overwritten. The decoder and the last
    // picture are kept.
    state = State::Ready;
    Ended();
}

void VideoPlayer::StopSound() {
    const SoundMix::Voice playing = std::exchange(voice, SoundMix::kNoVoice);
    SoundMix* mix = AudioDevice::Current().Mix();
    if (playing && mix) mix->Stop(playing);
}

}  // namespace engine
