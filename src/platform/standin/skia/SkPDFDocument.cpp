/*
 * Writes a PDF through one file object. The catalog and page tree get their numbers first, each
 * page is written when it is appended, and finish() adds the fonts, the page tree and the catalog.
 * Pages can name a font that isn't written yet, because findFont() reserves its number at first
 * use and gathers glyphs until the end.
 */
#include "platform/standin/skia/SkPDFDocument.h"

#include "platform/standin/skia/SkPdfPage.h"

SkPDFDocument::SkPDFDocument(SkWStream* stream)
    : file_(stream),
      catalog_(file_.reserve()),
      pageTree_(file_.reserve()),
      images_(std::make_shared<SkPdfImages>()) {}

SkPDFDocument::~SkPDFDocument() = default;

bool SkPDFDocument::appendPage(SkPDFDevice* page) {
    page->finish();
    // Comes before the page object, which must hold the entries returned here.
    const std::string entries = page->content()->write(
        file_, [this](const SkPdfGlyphs& glyphs) { return findFont(glyphs); });
    const int number = pages_.emplace_back(file_.reserve());
    file_.write(number,
                "<< /Type /Page /Parent " + std::to_string(pageTree_) + " 0 R " + entries + " >>");
    return file_.isGood();
}

int SkPDFDocument::findFont(const SkPdfGlyphs& glyphs) {
    const SkTypeface& face = glyphs.face();
    auto font = fonts_.find({face.path(), face.faceIndex()});
    if (font == fonts_.end()) {
        font =
            fonts_
                .emplace(std::pair(face.path(), face.faceIndex()), SkPdfFont(face, file_.reserve()))
                .first;
    }
    font->second.add(glyphs);
    return font->second.number();
}

bool SkPDFDocument::finish() {
    // Waits until now because any appended page may still have added glyphs to a font.
    for (const auto& [key, font] : fonts_) {
        font.write(file_);
    }
    std::string kids;
    for (const int page : pages_) {
        kids += std::to_string(page) + " 0 R ";
    }
    file_.write(pageTree_, "<< /Type /Pages /Count " + std::to_string(pages_.size()) + " /Kids [ " +
                               kids + "] >>");
    file_.write(catalog_, "<< /Type /Catalog /Pages " + std::to_string(pageTree_) + " 0 R >>");
    return file_.finish(catalog_);
}
