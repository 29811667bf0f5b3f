/*
 * Encodes pictures and stereo sound with FFmpeg and muxes both into one file. Create picks the
 * encoders, opens the file and writes its header; AddPicture and AddSound then turn their input
 * into frames, which Encode sends through an encoder before it writes the resulting packets. Both
 * tracks share one packet, one format context and one failure flag, so an encoding or writing
 * error in either stops both. Finish comes last, since it drains the encoders and writes the
 * trailer.
 */
#include "engine/video/VideoWriter.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <initializer_list>
#include <vector>

#include "engine/Log.h"

namespace engine {

namespace {

/// The pictures or the sound of the file, with their encoder.
struct Track {
    ~Track() {
        avcodec_free_context(&codec);
        av_frame_free(&frame);
    }

    AVCodecContext* codec = nullptr;
    // Belongs to the format context, which frees it, so the destructor leaves it alone.
    AVStream* stream = nullptr;
    AVFrame* frame = nullptr;
    int64_t written = 0;  // pictures, or samples
};

}  // namespace

struct VideoWriter::Output {
    // A writer dropped without Finish still has its file open here; after Finish `pb` is already
    // null. The tracks free their encoders after this body has run.
    ~Output() {
        if (format && format->pb) avio_closep(&format->pb);
        avformat_free_context(format);
        sws_freeContext(converter);
        av_packet_free(&packet);
    }

    bool Open(const std::string& file, const Settings& settings);
    bool OpenPictures(const Settings& settings);
    bool OpenSound(const Settings& settings);
    bool OpenTrack(Track& track, std::initializer_list<const char*> encoders,
                   void (*setUp)(AVCodecContext&, const Settings&), const Settings& settings);
    bool Encode(Track& track, const AVFrame* frame);
    bool EncodeSound(size_t count);

    AVFormatContext* format = nullptr;
    AVPacket* packet = av_packet_alloc();
    SwsContext* converter = nullptr;
    Track pictures, sound;
    std::vector<StereoSample> waiting;  // until there are enough for a frame of sound
    bool failed = false;
};

// Takes the first encoder in the list that FFmpeg has, that the container accepts and that opens
// with these settings. For ".webm", for example, "libx264" is passed over because the container
// can't hold H.264, and "libvpx-vp9" is tried next.
bool VideoWriter::Output::OpenTrack(Track& track, std::initializer_list<const char*> encoders,
                                    void (*setUp)(AVCodecContext&, const Settings&),
                                    const Settings& settings) {
    for (const char* name : encoders) {
        const AVCodec* encoder = avcodec_find_encoder_by_name(name);
        if (!encoder || avformat_query_codec(format->oformat, encoder->id, FF_COMPLIANCE_NORMAL) != 1)
            continue;
        track.codec = avcodec_alloc_context3(encoder);
        setUp(*track.codec, settings);
        // Such containers keep the codec's setup data in their header instead of in the packets.
        // The encoder must know this before it is opened.
        if (format->oformat->flags & AVFMT_GLOBALHEADER) track.codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        if (avcodec_open2(track.codec, encoder, nullptr) < 0) {
            avcodec_free_context(&track.codec);
            continue;
        }
        track.stream = avformat_new_stream(format, nullptr);
        // Only a wish: writing the header may replace it, which is why Encode converts the time
        // stamps.
        track.stream->time_base = track.codec->time_base;
        track.frame = av_frame_alloc();
        return avcodec_parameters_from_context(track.stream->codecpar, track.codec) >= 0;
    }
    return false;
}

bool VideoWriter::Output::OpenPictures(const Settings& settings) {
    const auto setUp = [](AVCodecContext& codec, const Settings& wanted) {
        codec.width = wanted.width;
        codec.height = wanted.height;
        codec.pix_fmt = AV_PIX_FMT_YUV420P;
        codec.time_base = {1, wanted.frameRate};
        codec.framerate = {wanted.frameRate, 1};
        codec.bit_rate = wanted.pictureKilobits * int64_t{1000};
        // At most two seconds between key frames, 60 pictures at a rate of 30.
        codec.gop_size = 2 * wanted.frameRate;
    };
    if (!OpenTrack(pictures, {"libx264", "libvpx-vp9", "mpeg4"}, setUp, settings)) return false;
    pictures.stream->avg_frame_rate = pictures.codec->framerate;
    pictures.frame->format = AV_PIX_FMT_YUV420P;
    pictures.frame->width = settings.width;
    pictures.frame->height = settings.height;
    // The size stays the same and only the pixel format changes. YUV420P stores colour at half the
    // width and height, hence the even sizes that Open demands.
    converter = sws_getContext(settings.width, settings.height, AV_PIX_FMT_RGBA, settings.width,
                               settings.height, AV_PIX_FMT_YUV420P, SWS_BICUBIC, nullptr, nullptr, nullptr);
    return converter && av_frame_get_buffer(pictures.frame, 0) >= 0;
}

bool VideoWriter::Output::OpenSound(const Settings& settings) {
    const auto setUp = [](AVCodecContext& codec, const Settings& wanted) {
        codec.sample_rate = kSampleRate;
        codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
        codec.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
        codec.time_base = {1, kSampleRate};
        codec.bit_rate = wanted.soundKilobits * int64_t{1000};
    };
    return OpenTrack(sound, {"aac", "libvorbis"}, setUp, settings);
}

bool VideoWriter::Output::Open(const std::string& file, const Settings& settings) {
    const bool hasPictures = settings.width != 0 || settings.height != 0;
    if (!hasPictures && !settings.hasSound) return false;
    // A negative odd number leaves -1 rather than 1, so the remainder is tested for being
    // non-zero.
    if (settings.width < 0 || settings.height < 0 || settings.width % 2 || settings.height % 2) return false;
    if (settings.frameRate <= 0) return false;
    if (avformat_alloc_output_context2(&format, nullptr, nullptr, file.c_str()) < 0) return false;
    format->flags |= AVFMT_FLAG_BITEXACT;  // the same content gives the same file
    // The order matters: the header describes the streams, so both tracks must exist before it is
    // written.
    return (!hasPictures || OpenPictures(settings)) && (!settings.hasSound || OpenSound(settings)) &&
           avio_open(&format->pb, file.c_str(), AVIO_FLAG_WRITE) >= 0 &&
           avformat_write_header(format, nullptr) >= 0;
}

// Sends one frame, or null to drain the encoder, and writes the packets that are ready. An encoder
// may hold back several frames before its first packet, so success doesn't mean that this frame is
// in the file yet.
bool VideoWriter::Output::Encode(Track& track, const AVFrame* frame) {
    // The assignment inside the return sets the flag and yields false. Later calls for either
    // track then fail at once.
    if (failed || avcodec_send_frame(track.codec, frame) < 0) return !(failed = true);
    while (avcodec_receive_packet(track.codec, packet) == 0) {
        packet->stream_index = track.stream->index;
        // From the encoder's clock to the stream's: at 30 pictures a second, picture 1 becomes 512
        // if the muxer chose 1/15360.
        av_packet_rescale_ts(packet, track.codec->time_base, track.stream->time_base);
        // Takes over the packet's data and leaves the packet blank for the next round. It may hold
        // packets back to put both tracks in order of time.
        if (av_interleaved_write_frame(format, packet) < 0) return !(failed = true);
    }
    return true;
}

// Moves the first `count` waiting samples into a frame and encodes it. The caller makes sure that
// so many are waiting.
bool VideoWriter::Output::EncodeSound(size_t count) {
    AVFrame& frame = *sound.frame;
    // The encoder may still refer to the previous buffer, so each frame gets a new one. This also
    // resets the fields, which are therefore set again.
    av_frame_unref(&frame);
    frame.format = AV_SAMPLE_FMT_FLTP;
    frame.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    frame.sample_rate = kSampleRate;
    frame.nb_samples = static_cast<int>(count);
    if (av_frame_get_buffer(&frame, 0) < 0) return !(failed = true);
    auto* left = reinterpret_cast<float*>(frame.data[0]);
    auto* right = reinterpret_cast<float*>(frame.data[1]);
    // Splits the pairs into one plane per channel and scales them to floats: 16384 becomes 0.5,
    // and -32768 becomes -1.
    for (size_t i = 0; i < count; ++i) {
        left[i] = waiting[i].left / 32768.0f;
        right[i] = waiting[i].right / 32768.0f;
    }
    waiting.erase(waiting.begin(), waiting.begin() + static_cast<std::ptrdiff_t>(count));
    // Time is counted in samples, so with frames of 1024 the stamps are 0, 1024, 2048.
    frame.pts = sound.written;
    sound.written += static_cast<int64_t>(count);
    return Encode(sound, &frame);
}

VideoWriter::VideoWriter() : output(std::make_unique<Output>()) {}
VideoWriter::~VideoWriter() = default;

std::unique_ptr<VideoWriter> VideoWriter::Create(const std::string& file, const Settings& settings) {
    std::unique_ptr<VideoWriter> writer(new VideoWriter);
    if (writer->output->Open(file, settings)) return writer;
    LogError("This video can't be written.", file);
    return nullptr;
}

bool VideoWriter::AddPicture(std::span<const uint8_t> rgba) {
    Track& track = output->pictures;
    if (!track.codec) return false;
    const int rowBytes = track.codec->width * 4;
    // The rows must be packed without padding: 1920 x 1080 needs exactly 7680 * 1080 = 8294400
    // bytes.
    if (rgba.size() != static_cast<size_t>(rowBytes) * track.codec->height) return false;
    // The encoder may still hold the last picture's buffer; this provides another one in that
    // case, so that picture isn't overwritten.
    if (av_frame_make_writable(track.frame) < 0) return false;
    const uint8_t* rows[] = {rgba.data()};
    sws_scale(output->converter, rows, &rowBytes, 0, track.codec->height, track.frame->data,
              track.frame->linesize);
    track.frame->pts = track.written++;
    return output->Encode(track, track.frame);
}

bool VideoWriter::AddSound(std::span<const StereoSample> samples) {
    if (!output->sound.codec) return false;
    output->waiting.insert(output->waiting.end(), samples.begin(), samples.end());
    // With a frame size of 1024, 2500 samples make two frames and 452 wait for the next call. The
    // lower bound of 1 keeps a frame size of 0 from looping forever.
    const size_t piece = std::max(output->sound.codec->frame_size, 1);
    while (output->waiting.size() >= piece)
        if (!output->EncodeSound(piece)) return false;
    return true;
}

bool VideoWriter::Finish() {
    // Only the last frame may be shorter than the encoder's frame size, so the remainder is held
    // until now.
    if (!output->waiting.empty() && !output->EncodeSound(output->waiting.size())) return false;
    const bool whole = (!output->pictures.codec || output->Encode(output->pictures, nullptr)) &&
                       (!output->sound.codec || output->Encode(output->sound, nullptr)) &&
                       av_write_trailer(output->format) >= 0;
    // Closing comes before the test of `whole`, so it happens even after a failure, and it can
    // itself report a write that failed late.
    return avio_closep(&output->format->pb) >= 0 && whole;
}

}  // namespace engine
