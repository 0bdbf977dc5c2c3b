#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "platform/standin/skia/SkRefCnt.h"

class SkGlyphStrike;
class SkPath;
struct SkRect;
struct SkStrikeKey;
struct _cairo_font_face;
struct hb_face_t;

/// One face of a font file. Immutable, and safe to use from several threads.
class SkTypeface : public SkRefCnt {
public:
    /// Lengths in ems; what lies above the baseline is negative.
    struct Metrics {
        float top = 0;
        float ascent = 0;
        float descent = 0;
        float bottom = 0;
        float leading = 0;
    };

    /// What shows a character. Aligned to be stored in one step.
    struct alignas(8) Letter {
        uint32_t glyph = 0;
        float advance = 0;
    };

    /// Null when the file can't be read as a font. The index picks a face of a collection.
    static SkTypeface* CreateFromFile(const char* path, int faceIndex = 0);
    /// The system's sans-serif face, which serves where no typeface is set; null on a system
    /// without fonts. Not the caller's.
    static SkTypeface* GetDefault();
    ~SkTypeface() override;

    const std::string& path() const;
    int faceIndex() const;
    bool isBold() const;
    bool isItalic() const;
    const Metrics& metrics() const;

    /// 0 when the face doesn't have the character.
    uint32_t glyphOf(char32_t character) const;
    /// In ems.
    float advanceOf(uint32_t glyph) const;
    /// Both of the above for a character; quick for those of alphabets.
    Letter letterOf(char32_t character) const;
    /// The outline in ems, y downwards.
    SkPath outlineOf(uint32_t glyph) const;
    /// The box of the outline.
    SkRect boundsOf(uint32_t glyph) const;
    /// What the glyph stands for in text; empty when the face doesn't tell.
    std::u32string textOf(uint32_t glyph) const;

    /// The cache of glyph pictures at one size.
    std::shared_ptr<SkGlyphStrike> strike(const SkStrikeKey& key) const;
    _cairo_font_face* cairoFace() const;
    /// The tables of the font.
    hb_face_t* shape() const;
    /// Whether a part of the font can be stored in other files.
    bool hasPlainOutlines() const;

private:
    struct Data;
    explicit SkTypeface(std::unique_ptr<Data> data);

    std::unique_ptr<Data> data_;
};
