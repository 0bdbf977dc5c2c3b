#pragma once

#include <cstddef>
#include <memory>

#include "platform/standin/skia/SkRect.h"
#include "platform/standin/skia/SkRefCnt.h"

class SkMatrix;
class SkPDFDocument;
class SkPdfPage;

/// One page of a PDF file. Several threads may draw pages of one document, each its own.
class SkPDFDevice : public SkRefCnt {
public:
    /// Sizes in points; the transform maps the content to the page. Pages of a document find the
    /// pictures there that others have packed.
    SkPDFDevice(const SkISize& pageSize, const SkISize& contentSize,
                const SkMatrix& initialTransform, const SkPDFDocument* document = nullptr);
    ~SkPDFDevice() override;

    const SkISize& contentSize() const { return contentSize_; }
    const std::shared_ptr<SkPdfPage>& content() const { return content_; }
    /// Packs what has been drawn except pictures. Returns about how many bytes are kept.
    size_t finish();
    /// Packs the pictures, so that the thread that writes the document doesn't have to. Needs
    /// nothing of what was drawn from.
    void packPictures();

private:
    SkISize contentSize_;
    std::shared_ptr<SkPdfPage> content_;
};
