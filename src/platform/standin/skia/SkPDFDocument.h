#pragma once

#include <unordered_map>
#include <vector>

#include "platform/standin/skia/SkBitmap.h"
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
    SkBitmap shareBitmap(const SkBitmap& bitmap);

    std::vector<SkRefPtr<SkPDFDevice>> pages_;
    /// By the hash of their pixels. The same picture on many pages is kept once.
    std::unordered_multimap<size_t, SkBitmap> bitmaps_;
};
