#pragma once

#include <memory>

#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkRect.h"
#include "platform/standin/skia/SkRefCnt.h"

class SkOpList;

/// One page of a PDF file. Keeps what is drawn on it until the document is written.
class SkPDFDevice : public SkRefCnt {
public:
    /// Sizes in points; the transform maps the content to the page.
    SkPDFDevice(const SkISize& pageSize, const SkISize& contentSize,
                const SkMatrix& initialTransform);
    ~SkPDFDevice() override;

    const SkISize& pageSize() const { return pageSize_; }
    const SkISize& contentSize() const { return contentSize_; }
    const SkMatrix& initialTransform() const { return initialTransform_; }
    const std::shared_ptr<SkOpList>& content() const { return content_; }

private:
    SkISize pageSize_;
    SkISize contentSize_;
    SkMatrix initialTransform_;
    std::shared_ptr<SkOpList> content_;
};
