#include "engine/audio/AudioClip.h"

#include "engine/Platform.h"

namespace engine {

const AssetClass& AssetTraits<AudioClip>::Class() {
    static const AssetClass type{
        "sound",
        "sounds/",
        {".ogg", ".wav"},
        [](const std::string& file, const std::string& path, Faults& faults) -> std::shared_ptr<Asset> {
            auto clip = AudioClip::Load(file);
            if (!clip)
                faults.push_back(
                    {"sounds/" + path + file.substr(file.rfind('.')), 0, "can't be read as sound"});
            // Decoded now, while the game loads, so that the first shot isn't delayed.
            if (clip && !Platform::Current().headless) clip->Prepare();
            return clip;
        }};
    return type;
}

std::shared_ptr<AudioClip> AudioClip::Load(const std::string& file) {
    const auto decoder = AudioDecoder::Open(file);
    if (!decoder || decoder->Seconds() <= 0) return nullptr;
    auto clip = std::make_shared<AudioClip>();
    clip->file = file;
    clip->seconds = decoder->Seconds();
    return clip;
}

void AudioClip::Prepare() {
    if (IsStreamed() || !samples.empty()) return;
    const auto decoder = AudioDecoder::Open(file);
    if (!decoder) return;
    // A little more room than needed, so that rounding down cuts nothing off. Read ends at the stated length.
    samples.resize(static_cast<size_t>((seconds + 0.1) * kSampleRate));
    samples.resize(decoder->Read(samples));
    samples.shrink_to_fit();
}

}  // namespace engine
