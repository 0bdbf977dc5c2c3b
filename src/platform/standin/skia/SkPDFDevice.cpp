/*
 * Gives a page its size and transform in a shared content object and passes packing on to it;
 * without a document, the page gets a picture store of its own.
 */
#include "platform/standin/skia/SkPDFDevice.h"

#include "platform/standin/skia/SkPDFDocument.h"
#include "platform/standin/skia/SkPdfPage.h"

SkPDFDevice::SkPDFDevice(const SkISize& pageSize, const SkISize& contentSize,
                         const SkMatrix& initialTransform, const SkPDFDocument* document)
    : contentSize_(contentSize),
      content_(std::make_shared<SkPdfPage>(
          pageSize, initialTransform,
          document ? document->images() : std::make_shared<SkPdfImages>())) {}

SkPDFDevice::~SkPDFDevice() = default;

size_t SkPDFDevice::finish() {
    return content_->finish();
}

void SkPDFDevice::packPictures() {
    content_->packPictures();
}
