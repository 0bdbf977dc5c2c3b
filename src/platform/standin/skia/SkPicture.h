#pragma once

#include <cstddef>
#include <memory>

#include "platform/standin/skia/SkRect.h"
#include "platform/standin/skia/SkRefCnt.h"

class SkCanvas;
class SkOpList;
class SkWStream;

/// Remembers what is drawn, to draw it again.
class SkPicture : public SkRefCnt {
public:
    SkPicture();
    ~SkPicture() override;

    /// The canvas belongs to the picture and is good until `endRecording`.
    SkCanvas* beginRecording(int width, int height, int flags = 0);
    void endRecording();
    int width() const { return width_; }
    int height() const { return height_; }

    void draw(SkCanvas* canvas) const;
    const std::shared_ptr<SkOpList>& content() const { return content_; }

private:
    int width_ = 0;
    int height_ = 0;
    std::shared_ptr<SkOpList> content_;
    SkRefPtr<SkCanvas> recorder_;
};
