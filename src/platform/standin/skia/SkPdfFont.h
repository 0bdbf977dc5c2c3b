#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>

#include "platform/standin/skia/SkRect.h"
#include "platform/standin/skia/SkRefCnt.h"
#include "platform/standin/skia/SkTypeface.h"

class SkPdfFile;

/// What a PDF file tells of a glyph.
struct SkPdfGlyph {
    /// In thousandths of an em, as exactly as the file has it.
    float width;
    /// In ems, y downwards.
    SkRect bounds;
    std::u32string text;

    bool standsFor(std::u32string_view shown) const {
        return text.size() == 1 && shown.size() == 1 ? text[0] == shown[0] : text == shown;
    }
};

/// The glyphs of one face that a page shows.
class SkPdfGlyphs {
public:
    explicit SkPdfGlyphs(const SkTypeface& face) : face_(&face) {}

    const SkTypeface& face() const { return *face_; }
    const SkPdfGlyph& use(uint32_t id) {
        const Recent& recent = recent_[id % recent_.size()];
        return recent.glyph && recent.id == id ? *recent.glyph : find(id);
    }
    const std::unordered_map<uint32_t, SkPdfGlyph>& all() const { return glyphs_; }

private:
    struct Recent {
        uint32_t id = 0;
        const SkPdfGlyph* glyph = nullptr;
    };

    const SkPdfGlyph& find(uint32_t id);

    SkRefPtr<const SkTypeface> face_;
    std::unordered_map<uint32_t, SkPdfGlyph> glyphs_;
    /// Those that text uses again and again, by the end of their numbers.
    std::array<Recent, 128> recent_ = {};
};

/// A face in a PDF file, with the glyphs that its pages show.
class SkPdfFont {
public:
    /// The number is reserved in the file. Glyphs are stored under their own numbers, so that pages
    /// can be drawn before anybody knows which ones the others need.
    SkPdfFont(const SkTypeface& face, int number) : face_(&face), number_(number) {}

    int number() const { return number_; }
    void add(const SkPdfGlyphs& glyphs);
    void write(SkPdfFile& file) const;

private:
    struct Glyph {
        float width;
        std::u32string text;
    };

    std::string nameSubset() const;
    /// The entry that the descriptor gets.
    std::string writeOutlines(SkPdfFile& file) const;
    int writeText(SkPdfFile& file) const;

    SkRefPtr<const SkTypeface> face_;
    int number_;
    std::map<uint32_t, Glyph> glyphs_;
};
