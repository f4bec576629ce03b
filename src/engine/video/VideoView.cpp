#include "engine/video/VideoView.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/Texture.h"
#include "engine/tree/MakeNode.h"
#include "engine/video/VideoFile.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr char kTimer[] = "video";
constexpr double kTolerance = 1e-5; // more than the rounding errors of summed frame times
// After a long frame the video falls behind, rather than making the next frame long too.
constexpr double kMostPicturesAtOnce = 10;

} // namespace

std::shared_ptr<VideoView> VideoView::create(Size size) {
    return makeNode<VideoView>(size);
}

VideoView::VideoView() = default;
VideoView::~VideoView() = default;

bool VideoView::init(Size size) {
    setContentSize(size);
    return true;
}

void VideoView::play(const std::string& path, bool loop) {
    loops = loop;
    hasStarted = false;
    pictureAge = 0;
    picture = nullptr;
    file = VideoFile::open(path);
    if (file) {
        const VideoFormat& format = file->format();
        const std::size_t bytes = std::size_t{4} * format.width * format.height;
        picture = Texture::fromBitmap({format.width, format.height, Pixels(bytes)});
        if (!decode(1))
            picture = nullptr;
    }
    eachFrame(kTimer, [this](float seconds) { advance(seconds); });
}

void VideoView::advance(float seconds) {
    pictureAge += seconds;
    if (file && !std::exchange(hasStarted, true))
        return tell(Event::Playing);
    if (file) {
        const double due = std::floor((pictureAge + kTolerance) / file->format().pictureSeconds);
        pictureAge -= due * file->format().pictureSeconds;
        if (decode(static_cast<int>(std::min(due, kMostPicturesAtOnce))))
            return;
    }
    cancel(kTimer);
    if (!loops)
        tell(Event::Completed);
}

// Moves on by this many pictures, and shows the last of them. False when the video has run out; its file is
// then closed.
bool VideoView::decode(int pictures) {
    for (int left = pictures; left > 0 && file; --left) {
        auto* const pixels = left == 1 ? picture->edit(0, file->format().height).pixels.data() : nullptr;
        if (!file->nextPicture(pixels, loops))
            file = nullptr;
    }
    return file != nullptr;
}

void VideoView::tell(Event event) const {
    if (const Listener call = listener) // a copy, since the call may replace `listener`
        call(event);
}

Rect VideoView::shownPart() const {
    const Size whole = picture ? picture->size() : Size{}, view = contentSize();
    if (view.width <= 0 || view.height <= 0)
        return {};
    const Size part = view * std::min(whole.width / view.width, whole.height / view.height);
    return {(whole.width - part.width) / 2, (whole.height - part.height) / 2, part.width, part.height};
}

void VideoView::draw(DrawList& list, const Transform& toWindow) {
    if (picture)
        list.addPicture(picture.get(), toWindow, {0, 0, contentSize().width, contentSize().height},
                        picture->shareOf(shownPart()), colorAlpha());
}
