// The decoder module for Linux: MP4 files, in practice H.264. It is no part of the game's library.

#include "engine/video/DecoderModule.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/imgutils.h>
#include <libswscale/swscale.h>
}

#include <cstdint>
#include <memory>

struct DecodedVideo {
    ~DecodedVideo() {
        sws_freeContext(converter);
        av_frame_free(&converted);
        av_frame_free(&picture);
        av_packet_free(&packet);
        avcodec_free_context(&codec);
        avformat_close_input(&file);
    }

    bool openFile(const char* path);
    bool openCodec();
    bool feed();
    bool convert(unsigned char* pixels);

    AVFormatContext* file = nullptr;
    AVStream* stream = nullptr;
    AVCodecContext* codec = nullptr;
    AVPacket* packet = av_packet_alloc();
    AVFrame* picture = av_frame_alloc();
    AVFrame* converted = av_frame_alloc(); // with the padded rows that the converter needs
    SwsContext* converter = nullptr;
    std::int64_t packetsRead = 0;
};

bool DecodedVideo::openFile(const char* path) {
    // The format is given, not guessed: some other formats are lists that name further files and addresses.
    if (avformat_open_input(&file, path, av_find_input_format("mp4"), nullptr) < 0)
        return false;
    const int index = av_find_best_stream(file, AVMEDIA_TYPE_VIDEO, -1, -1, nullptr, 0);
    stream = index < 0 ? nullptr : file->streams[index];
    return stream && stream->avg_frame_rate.num > 0 && stream->avg_frame_rate.den > 0;
}

bool DecodedVideo::openCodec() {
    const AVCodec* const kind = avcodec_find_decoder(stream->codecpar->codec_id);
    codec = kind ? avcodec_alloc_context3(kind) : nullptr;
    if (!codec || !packet || !picture || !converted ||
        avcodec_parameters_to_context(codec, stream->codecpar) < 0)
        return false;
    converted->format = AV_PIX_FMT_RGBA;
    converted->width = codec->width;
    converted->height = codec->height;
    return avcodec_open2(codec, kind, nullptr) == 0 && av_frame_get_buffer(converted, 0) == 0;
}

// Gives the codec the next packet of the pictures, or tells it of the file's end.
bool DecodedVideo::feed() {
    while (av_read_frame(file, packet) >= 0) {
        const bool isOurs = packet->stream_index == stream->index;
        const bool isTaken =
            isOurs && !(packet->flags & AV_PKT_FLAG_CORRUPT) && avcodec_send_packet(codec, packet) == 0;
        av_packet_unref(packet);
        packetsRead += isTaken;
        if (isOurs)
            return isTaken;
    }
    return avcodec_send_packet(codec, nullptr) == 0;
}

bool DecodedVideo::convert(unsigned char* pixels) {
    converter = sws_getCachedContext(
        converter, picture->width, picture->height, static_cast<AVPixelFormat>(picture->format),
        converted->width, converted->height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!converter || sws_scale(converter, picture->data, picture->linesize, 0, picture->height,
                                converted->data, converted->linesize) <= 0)
        return false;
    const int rowBytes = converted->width * 4;
    av_image_copy_plane(pixels, rowBytes, converted->data[0], converted->linesize[0], rowBytes,
                        converted->height);
    return true;
}

DecodedVideo* videoOpen(const char* path, VideoFormat* format) {
    av_log_set_level(AV_LOG_QUIET); // the game logs a broken video itself
    auto video = std::make_unique<DecodedVideo>();
    if (!video->openFile(path) || !video->openCodec())
        return nullptr;
    *format = {video->converted->width, video->converted->height, 1 / av_q2d(video->stream->avg_frame_rate)};
    return video.release();
}

VideoStep videoNextPicture(DecodedVideo* video, unsigned char* pixels) {
    for (;;) {
        const int result = avcodec_receive_frame(video->codec, video->picture);
        if (result == 0)
            return !pixels || video->convert(pixels) ? kVideoPicture : kVideoBroken;
        if (result == AVERROR_EOF)
            return video->packetsRead < video->stream->nb_frames ? kVideoBroken : kVideoEnd;
        if (result != AVERROR(EAGAIN) || !video->feed())
            return kVideoBroken;
    }
}

bool videoRewind(DecodedVideo* video) {
    avcodec_flush_buffers(video->codec);
    video->packetsRead = 0;
    return av_seek_frame(video->file, video->stream->index, 0, AVSEEK_FLAG_BACKWARD) >= 0;
}

void videoClose(DecodedVideo* video) {
    delete video;
}
