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
    /// Packs what has been drawn, so that the thread that writes the document doesn't have to.
    /// Returns about how many bytes are kept until then.
    size_t finish();

private:
    SkISize contentSize_;
    std::shared_ptr<SkPdfPage> content_;
};
