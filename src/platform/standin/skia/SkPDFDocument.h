#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/standin/skia/SkPDFDevice.h"
#include "platform/standin/skia/SkPdfFile.h"
#include "platform/standin/skia/SkPdfFont.h"

class SkPdfImages;
class SkWStream;

/// Pages that become one PDF file, which holds the same bytes whoever drew them. Each page is
/// written when it is appended, so that memory doesn't grow with their number.
class SkPDFDocument {
public:
    /// The stream must outlive the document.
    explicit SkPDFDocument(SkWStream* stream);
    ~SkPDFDocument();

    /// False when the stream refuses the page.
    bool appendPage(SkPDFDevice* page);
    /// Writes what the pages share; false when the stream has refused some of the file.
    bool finish();

    const std::shared_ptr<SkPdfImages>& images() const { return images_; }

private:
    int findFont(const SkPdfGlyphs& glyphs);

    SkPdfFile file_;
    const int catalog_;
    const int pageTree_;
    std::vector<int> pages_;
    /// By the path and the index of the face.
    std::map<std::pair<std::string, int>, SkPdfFont> fonts_;
    std::shared_ptr<SkPdfImages> images_;
};
