#pragma once

#include <cstddef>
#include <memory>

#include "platform/standin/skia/SkRect.h"
#include "platform/standin/skia/SkRefCnt.h"

class SkCanvas;
class SkImageEncoder;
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

    /// Bitmaps are always stored as PNG; the encoder has no say in it.
    bool serialize(SkWStream* stream, const SkImageEncoder* encoder = nullptr) const;
    /// Null when the data is no picture or damaged. The picture is the caller's.
    static SkPicture* CreateFromStream(const void* data, size_t size);

    const std::shared_ptr<SkOpList>& content() const { return content_; }

private:
    int width_ = 0;
    int height_ = 0;
    std::shared_ptr<SkOpList> content_;
    SkRefPtr<SkCanvas> recorder_;
};
