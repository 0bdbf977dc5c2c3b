#pragma once

#include <vector>

#include "platform/standin/skia/SkPDFDevice.h"

class SkWStream;

/// Pages that become one PDF file.
class SkPDFDocument {
public:
    explicit SkPDFDocument(int flags = 0);
    ~SkPDFDocument();

    /// Holds a reference to the page from now on.
    bool appendPage(SkPDFDevice* page);
    /// Writes the whole file; false when the stream refuses some of it.
    bool emitPDF(SkWStream* stream) const;

private:
    std::vector<SkRefPtr<SkPDFDevice>> pages_;
};
