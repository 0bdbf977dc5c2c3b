#include "platform/standin/skia/SkPDFDocument.h"

#include <cairo-pdf.h>

#include <string_view>

#include "platform/standin/skia/SkClip.h"
#include "platform/standin/skia/SkOpList.h"
#include "platform/standin/skia/SkPdfSink.h"
#include "platform/standin/skia/SkStream.h"

namespace {

cairo_status_t writeTo(void* stream, const unsigned char* data, unsigned length) {
    return static_cast<SkWStream*>(stream)->write(data, length) ? CAIRO_STATUS_SUCCESS
                                                                : CAIRO_STATUS_WRITE_ERROR;
}

// Cairo always writes a page; a document without any is written out here.
constexpr std::string_view kEmptyDocument =
    "%PDF-1.4\n"
    "1 0 obj\n<< /Type /Catalog /Pages 2 0 R >>\nendobj\n"
    "2 0 obj\n<< /Type /Pages /Kids [] /Count 0 >>\nendobj\n"
    "xref\n0 3\n"
    "0000000000 65535 f \n"
    "0000000009 00000 n \n"
    "0000000058 00000 n \n"
    "trailer\n<< /Size 3 /Root 1 0 R >>\n"
    "startxref\n110\n%%EOF\n";
static_assert(kEmptyDocument.find("1 0 obj") == 9 && kEmptyDocument.find("2 0 obj") == 58 &&
              kEmptyDocument.find("xref") == 110);

}  // namespace

SkPDFDocument::SkPDFDocument(int) {}

SkPDFDocument::~SkPDFDocument() = default;

bool SkPDFDocument::appendPage(SkPDFDevice* page) {
    if (!page) {
        return false;
    }
    page->content()->shareBitmaps([this](const SkBitmap& bitmap) { return shareBitmap(bitmap); });
    pages_.emplace_back(page);
    return true;
}

/// A document full of photographs would not fit into memory otherwise.
SkBitmap SkPDFDocument::shareBitmap(const SkBitmap& drawn) {
    const SkBitmap bitmap =
        drawn.isImmutable() && drawn.jpegSource() ? drawn.withoutPixels() : drawn;
    const size_t hash = bitmap.hashPixels();
    const auto [first, last] = bitmaps_.equal_range(hash);
    for (auto known = first; known != last; ++known) {
        if (known->second.hasSamePixels(bitmap)) {
            return known->second;
        }
    }
    return bitmaps_.emplace(hash, bitmap)->second;
}

bool SkPDFDocument::emitPDF(SkWStream* stream) const {
    if (pages_.empty()) {
        return stream->write(kEmptyDocument.data(), kEmptyDocument.size()) && stream->flush();
    }
    cairo_surface_t* surface = cairo_pdf_surface_create_for_stream(writeTo, stream, 1, 1);
    {
        SkPdfSink sink(surface);
        for (const SkRefPtr<SkPDFDevice>& page : pages_) {
            const SkISize size = page->pageSize();
            cairo_pdf_surface_set_size(surface, size.width, size.height);
            const SkRect paper{0, 0, static_cast<float>(size.width),
                               static_cast<float>(size.height)};
            page->content()->replay(sink, page->initialTransform(), SkClip(paper));
            sink.finishPage();
        }
    }
    cairo_surface_finish(surface);
    const bool written = cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS;
    cairo_surface_destroy(surface);
    return stream->flush() && written;
}
