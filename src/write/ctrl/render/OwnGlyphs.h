#pragma once

#include <bitset>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace qro_common {
class FontManager;
}

namespace qro_write_ctrl {

// Tells which characters come from the same font file as the text around them, and are as wide as
// the layout has them. The canvas finds another font for what this one lacks.
class OwnGlyphs {
public:
    struct Face {
        int font = -1;
        bool bold = false;
        bool italic = false;
        bool hasScript = false;  // the font was chosen for a script

        bool operator==(const Face&) const = default;
    };

    // Null when all characters are their font's own.
    void SetFontManager(qro_common::FontManager* fonts) { fonts_ = fonts; }
    // Comes before the questions about a face.
    void SetFace(const Face& face);
    bool Has(uint32_t code);

private:
    // European and Near Eastern alphabets lie below.
    static constexpr size_t KEPT_LETTERS = 0x800;

    struct Answers {
        Face face;
        std::bitset<KEPT_LETTERS> known;
        std::bitset<KEPT_LETTERS> own;
        // The last font that stood in for that of the face, and whether it has the same file.
        int standIn = -1;
        bool isSameFile = false;
    };

    bool Find(Answers& answers, uint32_t code) const;

    qro_common::FontManager* fonts_ = nullptr;
    std::vector<Answers> faces_;
    size_t current_ = 0;
};

}  // namespace qro_write_ctrl
