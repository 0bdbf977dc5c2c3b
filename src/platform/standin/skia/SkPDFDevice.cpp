#include "platform/standin/skia/SkPDFDevice.h"

#include "platform/standin/skia/SkOpList.h"

SkPDFDevice::SkPDFDevice(const SkISize& pageSize, const SkISize& contentSize,
                         const SkMatrix& initialTransform)
    : pageSize_(pageSize),
      contentSize_(contentSize),
      initialTransform_(initialTransform),
      content_(std::make_shared<SkOpList>()) {}

SkPDFDevice::~SkPDFDevice() = default;
