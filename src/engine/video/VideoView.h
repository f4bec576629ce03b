#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <string>

class Texture;
class VideoFile;

// Shows an MP4 file without its sound. The picture fills the node in its own proportions; what is too wide or
// too high is cut off evenly on both sides. The video runs on frame time, so it rests while the game is in
// the background. The node's anchor is the lower left corner until set.
//
// A file that can't be played gives one log line. Without `loop` the video then completes, in the next frame
// or where the file breaks off; with `loop` the last picture stays.
class VideoView : public Node {
public:
    enum class Event { Playing, Completed };
    using Listener = std::function<void(Event)>;

    static std::shared_ptr<VideoView> create(Size size);

    VideoView();
    ~VideoView() override;
    bool init(Size size);

    // Starts at the beginning; the first picture is there at once. A loop never completes.
    void play(const std::string& path, bool loop);
    // The listener is never called from inside `play`. It may play another file or remove the node.
    void setListener(Listener value) { listener = std::move(value); }

    // Null until there is a picture.
    const Texture* texture() const { return picture.get(); }
    // The part of the picture that is seen, in its pixels.
    Rect shownPart() const;

    void draw(DrawList& list, const Transform& toWindow) override;

private:
    void advance(float seconds);
    bool decode(int pictures);
    void tell(Event event) const;

    std::unique_ptr<VideoFile> file; // only while pictures are to come
    std::shared_ptr<Texture> picture;
    Listener listener;
    bool loops = false;
    bool hasStarted = false;
    double pictureAge = 0;
};
