#pragma once

// One stream of a sound or video file, decoded frame by frame. Files may come from a server, so only formats
// and codecs that the game uses are accepted, and a file can't refer to another one.

#include <memory>
#include <string>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine {

class MediaStream {
public:
    /// None when there is no such file, or no stream of that kind that can be decoded.
    static std::unique_ptr<MediaStream> Open(const std::string& file, AVMediaType kind);

    /// Decodes the next frame; none at the end. It is valid until the next call.
    const AVFrame* Next();
    bool Rewind();

    /// The length as the file states it; 0 when it doesn't.
    double Seconds() const;
    const AVStream& Info() const { return *stream; }
    const AVCodecContext& Codec() const { return *codec; }

private:
    template <class T, void (*Free)(T**)>
    struct Deleter {
        void operator()(T* object) const { Free(&object); }
    };

    std::unique_ptr<AVFormatContext, Deleter<AVFormatContext, avformat_close_input>> format;
    std::unique_ptr<AVCodecContext, Deleter<AVCodecContext, avcodec_free_context>> codec;
    std::unique_ptr<AVPacket, Deleter<AVPacket, av_packet_free>> packet;
    std::unique_ptr<AVFrame, Deleter<AVFrame, av_frame_free>> frame;
    AVStream* stream = nullptr;
};

}  // namespace engine
