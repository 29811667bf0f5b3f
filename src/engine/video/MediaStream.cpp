#include "engine/video/MediaStream.h"

extern "C" {
#include <libavutil/intreadwrite.h>
#include <libavutil/opt.h>
}

namespace engine {

namespace {

constexpr const char* kFormats = "wav,ogg,flac,mp3,mov,matroska";
constexpr const char* kCodecs =
    "pcm_s16le,pcm_s24le,pcm_f32le,vorbis,opus,flac,mp3float,aac,h264,vp8,vp9,mpeg4";
constexpr int64_t kMostPixels = 4096 * 4096;

/// The first frame of an OGG file only primes the decoder. Older versions of the library don't return it;
/// newer ones do, and mark all its samples to be skipped.
bool IsLeadIn(const AVFrame& frame) {
    const AVFrameSideData* mark = av_frame_get_side_data(&frame, AV_FRAME_DATA_SKIP_SAMPLES);
    return mark && frame.nb_samples > 0 && AV_RL32(mark->data) >= static_cast<uint32_t>(frame.nb_samples);
}

}  // namespace

std::unique_ptr<MediaStream> MediaStream::Open(const std::string& file, AVMediaType kind) {
    av_log_set_level(AV_LOG_FATAL);  // a broken file is reported by the caller
    auto media = std::make_unique<MediaStream>();

    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    av_dict_set(&options, "format_whitelist", kFormats, 0);
    av_dict_set(&options, "codec_whitelist", kCodecs, 0);
    AVFormatContext* opened = nullptr;
    const int result = avformat_open_input(&opened, ("file:" + file).c_str(), nullptr, &options);
    av_dict_free(&options);
    if (result < 0) return nullptr;
    media->format.reset(opened);
    if (avformat_find_stream_info(opened, nullptr) < 0) return nullptr;

    const AVCodec* decoder = nullptr;
    const int index = av_find_best_stream(opened, kind, -1, -1, &decoder, 0);
    if (index < 0 || !decoder) return nullptr;
    media->stream = opened->streams[index];
    for (unsigned i = 0; i < opened->nb_streams; ++i)
        if (static_cast<int>(i) != index) opened->streams[i]->discard = AVDISCARD_ALL;

    media->codec.reset(avcodec_alloc_context3(decoder));
    media->packet.reset(av_packet_alloc());
    media->frame.reset(av_frame_alloc());
    if (!media->codec || !media->packet || !media->frame) return nullptr;
    AVCodecContext& codec = *media->codec;
    if (avcodec_parameters_to_context(&codec, media->stream->codecpar) < 0) return nullptr;
    codec.pkt_timebase = media->stream->time_base;
    codec.max_pixels = kMostPixels;
    // Each further thread needs memory for its own pictures, and delays the first one.
    codec.thread_count = kind == AVMEDIA_TYPE_VIDEO ? 2 : 1;
    // A short OGG file has only one timestamp, from which the library computes wrongly how much to cut off at
    // the end. So it cuts nothing off here: AudioDecoder ends at the stated length.
    if (codec.codec_id == AV_CODEC_ID_VORBIS) codec.flags2 |= AV_CODEC_FLAG2_SKIP_MANUAL;
    av_opt_set(&codec, "codec_whitelist", kCodecs, 0);
    if (avcodec_open2(&codec, decoder, nullptr) < 0) return nullptr;
    return media;
}

const AVFrame* MediaStream::Next() {
    for (;;) {
        const int received = avcodec_receive_frame(codec.get(), frame.get());
        if (received == 0 && IsLeadIn(*frame)) continue;
        if (received == 0) return frame.get();
        if (received != AVERROR(EAGAIN)) return nullptr;
        // The decoder needs more data: the next packet of this stream, or the news that there are no more.
        if (av_read_frame(format.get(), packet.get()) < 0) {
            avcodec_send_packet(codec.get(), nullptr);
            continue;
        }
        if (packet->stream_index == stream->index) avcodec_send_packet(codec.get(), packet.get());
        av_packet_unref(packet.get());
    }
}

bool MediaStream::Rewind() {
    const int64_t start = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
    if (av_seek_frame(format.get(), stream->index, start, AVSEEK_FLAG_BACKWARD) < 0) return false;
    avcodec_flush_buffers(codec.get());
    return true;
}

double MediaStream::Seconds() const {
    if (stream->duration != AV_NOPTS_VALUE && stream->duration > 0)
        return static_cast<double>(stream->duration) * av_q2d(stream->time_base);
    return format->duration > 0 ? static_cast<double>(format->duration) / AV_TIME_BASE : 0;
}

}  // namespace engine
