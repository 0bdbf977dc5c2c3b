/*
 * Records drawing calls in a list of operations, and stores and loads that list. The canvas from
 * `beginRecording` fills the list until `endRecording` lets go of it. `serialize` and
 * `CreateFromStream` must keep the same order: signature, size, content.
 */
#include "platform/standin/skia/SkPicture.h"

#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkOpList.h"
#include "platform/standin/skia/SkPictureFile.h"
#include "platform/standin/skia/SkStream.h"

namespace {

/// "PICTURE" and the version of what follows.
constexpr uint64_t kSignature = 0x0245525554434950;

}  // namespace

SkPicture::SkPicture() : content_(std::make_shared<SkOpList>()) {}

SkPicture::~SkPicture() = default;

SkCanvas* SkPicture::beginRecording(int width, int height, int) {
    width_ = width;
    height_ = height;
    // A new list, so that whoever still shares the former content doesn't see it change.
    content_ = std::make_shared<SkOpList>();
    const SkRect area{0, 0, static_cast<float>(width), static_cast<float>(height)};
    recorder_ = SkRefPtr<SkCanvas>::Adopt(new SkCanvas(content_, area));
    return recorder_.get();
}

void SkPicture::endRecording() {
    if (recorder_) {
        // Closes saves and layers left open, so that the recorded list is balanced.
        recorder_->restoreToCount(1);
        recorder_ = {};
    }
}

void SkPicture::draw(SkCanvas* canvas) const {
    canvas->drawPicture(*this);
}

bool SkPicture::serialize(SkWStream* stream, const SkImageEncoder*) const {
    SkPictureWriter writer(stream);
    writer.write(kSignature);
    writer.write(SkISize{width_, height_});
    content_->write(writer);
    return writer.isGood() && stream->flush();
}

SkPicture* SkPicture::CreateFromStream(const void* data, size_t size) {
    SkPictureReader reader({static_cast<const uint8_t*>(data), size});
    if (reader.read<uint64_t>() != kSignature) {
        return nullptr;
    }
    auto picture = SkRefPtr<SkPicture>::Adopt(new SkPicture);
    const auto area = reader.read<SkISize>();
    picture->width_ = area.width;
    picture->height_ = area.height;
    if (!picture->content_->read(reader)) {
        return nullptr;
    }
    // The local pointer drops its reference on return; this one is the caller's. The early returns
    // above free the picture.
    picture->ref();
    return picture.get();
}
