#include "platform/standin/skia/SkPicture.h"

#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkOpList.h"

SkPicture::SkPicture() : content_(std::make_shared<SkOpList>()) {}

SkPicture::~SkPicture() = default;

SkCanvas* SkPicture::beginRecording(int width, int height, int) {
    width_ = width;
    height_ = height;
    content_ = std::make_shared<SkOpList>();
    const SkRect area{0, 0, static_cast<float>(width), static_cast<float>(height)};
    recorder_ = SkRefPtr<SkCanvas>::Adopt(new SkCanvas(content_, area));
    return recorder_.get();
}

void SkPicture::endRecording() {
    if (recorder_) {
        recorder_->restoreToCount(1);
        recorder_ = {};
    }
}

void SkPicture::draw(SkCanvas* canvas) const {
    canvas->drawPicture(*this);
}
