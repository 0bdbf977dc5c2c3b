#pragma once

#include <cstdint>
#include <optional>
#include <span>

namespace qro_base {
class SeekableInputStream;
}

namespace qro_write {
class Document;
class Style;
}  // namespace qro_write

namespace qro_write_filter {

struct LVL;
struct ParagraphProperties;
struct PropertyStorage;
struct STD;

// The formats of a list level, which stand in the document's pools.
struct LevelFormats {
    int paragraphFormat = -1;
    int runFormat = -1;
    // For a level with pictures for bullets: which of the file's bullet pictures.
    std::optional<uint32_t> bulletPicture;
};

// Turns the property lists of styles and list levels into formats of the document.
class StyleFormatReader {
public:
    // The Data stream holds long lists; null when the file has none.
    StyleFormatReader(qro_write::Document& document, qro_base::SeekableInputStream* dataStream,
                      PropertyStorage& storage)
        : document_(document), dataStream_(dataStream), storage_(storage) {}

    // Gives a style its formats. Those for the regions of a table style, and the numbering of a
    // paragraph style, are left in the storage. Some properties mean "as in the style
    // that this one is based on", which therefore should have been read before.
    void ReadStyle(const STD& definition, qro_write::Style& style) const;

    LevelFormats ReadLevel(const LVL& level) const;

private:
    using PropertyList = std::span<const uint8_t>;

    // An empty list leaves the style without the format.
    void SetTableFormats(PropertyList list, qro_write::Style& style) const;
    ParagraphProperties SetParagraphFormat(PropertyList list, qro_write::Style& style) const;
    void SetRunFormat(PropertyList list, int baseStyle, qro_write::Style& style) const;

    qro_write::Document& document_;
    qro_base::SeekableInputStream* dataStream_;
    PropertyStorage& storage_;
};

}  // namespace qro_write_filter
