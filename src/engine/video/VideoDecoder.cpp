/*
 * Decodes a video one frame ahead, so that each picture appears when it is due. Open takes size,
 * rate and length from the stream and reads the first frame into upcoming. GoTo swaps due frames
 * into shown, reads the next one each time, and has Convert turn the last of them into RGBA.
 */
#include "engine/video/VideoDecoder.h"

extern "C" {
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Numbers.h"
#include "engine/video/MediaStream.h"

namespace engine {

struct VideoDecoder::Source {
    Source() : shown(av_frame_alloc()), upcoming(av_frame_alloc()) {}
    ~Source() {
        av_frame_free(&shown);
        av_frame_free(&upcoming);
        sws_freeContext(converter);
    }

    void ReadUpcoming() {
        av_frame_unref(upcoming);
        // The stream reuses its frame on the next call, so upcoming takes its own reference to the
        // data.
        const AVFrame* next = media->Next();
        hasUpcoming = next && av_frame_ref(upcoming, next) >= 0;
    }

    double TimeOf(const AVFrame& frame) const {
        // Without a timestamp the frame is due at once.
        if (frame.best_effort_timestamp == AV_NOPTS_VALUE) return 0;
        const AVStream& info = media->Info();
        const int64_t start = info.start_time == AV_NOPTS_VALUE ? 0 : info.start_time;
        // With a time base of 1/1000, a start of 500 and a timestamp of 1500, the frame is due at
        // 1 second.
        return static_cast<double>(frame.best_effort_timestamp - start) * av_q2d(info.time_base);
    }

    std::unique_ptr<MediaStream> media;
    AVFrame* shown;
    AVFrame* upcoming;  // decoded already, to know when it is due
    bool hasUpcoming = false;
    SwsContext* converter = nullptr;
};

VideoDecoder::VideoDecoder() : source(std::make_unique<Source>()) {}
// Defined here because deleting the Source needs its complete type.
VideoDecoder::~VideoDecoder() = default;

std::unique_ptr<VideoDecoder> VideoDecoder::Open(const std::string& file) {
    std::unique_ptr<VideoDecoder> video(new VideoDecoder);
    auto media = MediaStream::Open(file, AVMEDIA_TYPE_VIDEO);
    if (!media) return nullptr;
    const AVStream& info = media->Info();
    video->width = media->Codec().width;
    video->height = media->Codec().height;
    video->frameRate = av_q2d(info.avg_frame_rate.num ? info.avg_frame_rate : info.r_frame_rate);
    if (video->width <= 0 || video->height <= 0 || !(video->frameRate > 0)) return nullptr;
    // When the file doesn't state the number, it is worked out: 2.5 seconds at 30 frames a second
    // give 75.
    video->frameCount = info.nb_frames > 0
                            ? info.nb_frames
                            : ToInteger<int64_t>(std::round(media->Seconds() * video->frameRate));
    if (video->frameCount <= 0) return nullptr;
    video->source->media = std::move(media);
    video->source->ReadUpcoming();
    if (!video->source->hasUpcoming) return nullptr;
    return video;
}

bool VideoDecoder::GoTo(double seconds) {
    bool changed = false;
    // Late frames are decoded but not converted: at 30 frames a second, going from 0 to 0.11
    // seconds passes three, and only the third becomes the picture.
    while (source->hasUpcoming && source->TimeOf(*source->upcoming) <= seconds) {
        std::swap(source->shown, source->upcoming);
        source->ReadUpcoming();
        changed = true;
    }
    if (changed) Convert();
    return changed;
}

void VideoDecoder::Rewind() {
    source->media->Rewind();
    // Replaces the frame read ahead at the old place, which GoTo would otherwise wait for. The old
    // picture stays until then.
    source->ReadUpcoming();
}

void VideoDecoder::Convert() {
    const AVFrame& frame = *source->shown;
    // The converter is reused while the frames keep their size and format, and replaced when they
    // change. The output keeps the size found on opening, so the picture's size never changes.
    source->converter = sws_getCachedContext(source->converter, frame.width, frame.height,
                                             static_cast<AVPixelFormat>(frame.format), width, height,
                                             AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!source->converter) return;
    const int rowBytes = width * 4;
    const size_t size = static_cast<size_t>(rowBytes) * height;
    picture.reserve(size + 64);  // the converter writes groups of 16 pixels, also beyond the end
    picture.resize(size);
    uint8_t* rows[] = {picture.data()};
    sws_scale(source->converter, frame.data, frame.linesize, 0, frame.height, rows, &rowBytes);
    ++pictureNumber;
}

}  // namespace engine
