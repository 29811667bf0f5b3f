extern "C" {
#include <libswresample/swresample.h>
}

#include <algorithm>
#include <cmath>

#include "engine/Numbers.h"
#include "engine/audio/AudioClip.h"
#include "engine/video/MediaStream.h"

namespace engine {

// Turns the frames of a media stream into 16-bit stereo at kSampleRate, in pieces of the size the
// caller asks for. Read empties a buffer of converted samples and has DecodeMore refill it from
// the next frame. The converter can't be made before the first frame arrives, because that frame
// tells the format it converts from.
struct AudioDecoder::Source {
    ~Source() { swr_free(&converter); }

    /// The first frame sets the sample format. A later frame in another format would be converted wrongly.
    bool Accepts(const AVFrame& frame) {
        if (converter)
            return frame.format == format && frame.sample_rate == rate &&
                   frame.ch_layout.nb_channels == channels;
        format = frame.format;
        rate = frame.sample_rate;
        channels = frame.ch_layout.nb_channels;
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, given = frame.ch_layout;
        if (swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_S16, kSampleRate, &given,
                                static_cast<AVSampleFormat>(format), rate, 0, nullptr) < 0)
            return false;
        constexpr double both[] = {1, 1};  // one channel is heard in full on both sides
        // Set before swr_init, which would otherwise work out its own matrix for mono.
        if (channels == 1) swr_set_matrix(converter, both, 1);
        return swr_init(converter) >= 0;
    }

    std::unique_ptr<MediaStream> media;
    SwrContext* converter = nullptr;
    int format = 0, rate = 0, channels = 0;
};

AudioDecoder::AudioDecoder() : source(std::make_unique<Source>()) {}
AudioDecoder::~AudioDecoder() = default;

std::unique_ptr<AudioDecoder> AudioDecoder::Open(const std::string& file) {
    std::unique_ptr<AudioDecoder> decoder(new AudioDecoder);
    decoder->source->media = MediaStream::Open(file, AVMEDIA_TYPE_AUDIO);
    if (!decoder->source->media) return nullptr;
    decoder->left = decoder->Length();
    return decoder;
}

// Rounded, so that a length a hair below a whole sample doesn't lose one: 0.5 s is 24000 samples.
size_t AudioDecoder::Length() const { return ToInteger<size_t>(std::round(Seconds() * kSampleRate)); }

double AudioDecoder::Seconds() const { return source->media->Seconds(); }

bool AudioDecoder::DecodeMore() {
    const AVFrame* frame = source->media->Next();
    // A change of format ends the sound here, since Read stops at false.
    if (frame && !source->Accepts(*frame)) return false;
    if (!source->converter) return false;
    const int count = frame ? frame->nb_samples : 0;
    // This is an upper bound that includes what the converter holds back; the count really written
    // cuts the buffer down below.
    decoded.resize(std::max(swr_get_out_samples(source->converter, count), 0));
    taken = 0;
    auto* target = reinterpret_cast<uint8_t*>(decoded.data());
    const uint8_t** from = frame ? const_cast<const uint8_t**>(frame->extended_data) : nullptr;
    const int got = swr_convert(source->converter, &target, static_cast<int>(decoded.size()), from, count);
    decoded.resize(std::max(got, 0));
    // True can come with an empty buffer, when the converter keeps a whole frame back. Read then
    // copies nothing and asks again.
    return frame || !decoded.empty();  // at the end the converter gives back what it still holds
}

size_t AudioDecoder::Read(std::span<StereoSample> samples) {
    // Once the stated length is used up the span is empty, and Read returns 0 without decoding.
    samples = samples.first(std::min(samples.size(), left));
    size_t done = 0;
    while (done < samples.size()) {
        if (taken == decoded.size() && !DecodeMore()) break;
        const size_t count = std::min(samples.size() - done, decoded.size() - taken);
        std::copy_n(decoded.begin() + static_cast<std::ptrdiff_t>(taken), count,
                    samples.begin() + static_cast<std::ptrdiff_t>(done));
        taken += count;
        done += count;
    }
    left -= done;
    return done;
}

void AudioDecoder::Rewind() {
    decoded.clear();
    taken = 0;
    left = Length();
    source->media->Rewind();
    // Starting the converter anew drops the samples it still holds, which would otherwise be heard
    // before the beginning.
    if (source->converter) swr_init(source->converter);
}

}  // namespace engine
