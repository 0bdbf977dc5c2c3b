/*
 * Works out, for one font face, which glyphs each substitute glyph was made from. The constructor
 * hands the face's GSUB table to a TableReader, which walks from the lookup list through lookups
 * and subtables down to coverage lists and ligatures, and enters each result in the map origins_.
 * Later calls of find only look into that map. All offsets in the table are relative to the
 * structure that holds them, so every reading step passes an absolute position on to the next one.
 */
#include "platform/standin/skia/SkGlyphOrigins.h"

#include <hb.h>

#include <algorithm>
#include <span>
#include <utility>

namespace {

/// Kinds of substitution, as the table numbers them.
enum LookupType : uint32_t { kSingle = 1, kLigature = 4, kExtension = 7 };

// The offset of the lookup list stands at this byte of the table; 0 there means that there is
// nothing to read.
constexpr size_t kLookupListOffset = 8;
// Damaged fonts may name the same long lists over and over.
constexpr size_t kMostSteps = 1 << 20;

}  // namespace

class SkGlyphOrigins::TableReader {
public:
    TableReader(std::span<const char> table, SkGlyphOrigins* result)
        : table_(table), result_(result) {}

    void read() {
        const size_t lookups = u16(kLookupListOffset);
        for (size_t i = 0; lookups != 0 && i < u16(lookups) && isBusy(); ++i) {
            const size_t lookup = lookups + u16(lookups + 2 + 2 * i);
            const uint32_t type = u16(lookup);
            for (size_t k = 0; k < u16(lookup + 4) && isBusy(); ++k) {
                readSubstitutions(type, lookup + u16(lookup + 6 + 2 * k));
            }
        }
    }

private:
    // Whatever lies outside the table reads as 0.
    uint32_t u16(size_t at) const {
        // Font tables are big-endian: the bytes 0x01 0x2C give 300.
        return at + 1 < table_.size()
                   ? static_cast<uint32_t>(static_cast<uint8_t>(table_[at])) << 8 |
                         static_cast<uint8_t>(table_[at + 1])
                   : 0;
    }
    uint32_t u32(size_t at) const { return u16(at) << 16 | u16(at + 2); }

    // Counts over all loops of one reader together. Once the limit is reached it stays false, so
    // nested loops end one after the other.
    bool isBusy() { return ++steps_ < kMostSteps; }

    void add(uint32_t glyph, std::vector<uint32_t> origins) {
        // Keeps the first entry when several substitutions produce the same glyph.
        result_->origins_.try_emplace(glyph, std::move(origins));
    }

    void readSubstitutions(uint32_t type, size_t at) {
        const uint32_t format = u16(at);
        // An extension only points on: the real type, then a 32-bit offset from here. Refusing an
        // extension inside an extension keeps the recursion one level deep.
        if (type == kExtension && u16(at + 2) != kExtension) {
            readSubstitutions(u16(at + 2), at + u32(at + 4));
        } else if (type == kSingle && (format == 1 || format == 2)) {
            const std::vector<uint32_t> covered = readCoverage(at + u16(at + 2));
            for (size_t i = 0; i < covered.size(); ++i) {
                // Format 1 adds one number to all glyphs, modulo 65536: glyph 10 with 0xFFFB gives
                // 5. Format 2 lists a result for each.
                const uint32_t shifted = (covered[i] + u16(at + 4)) & 0xFFFF;
                add(format == 1 ? shifted : u16(at + 6 + 2 * i), {covered[i]});
            }
        } else if (type == kLigature && format == 1) {
            const std::vector<uint32_t> covered = readCoverage(at + u16(at + 2));
            for (size_t i = 0; i < covered.size() && i < u16(at + 4); ++i) {
                readLigatures(covered[i], at + u16(at + 6 + 2 * i));
            }
        }
    }

    void readLigatures(uint32_t first, size_t at) {
        for (size_t i = 0; i < u16(at) && isBusy(); ++i) {
            const size_t ligature = at + u16(at + 2 + 2 * i);
            std::vector<uint32_t> parts{first};
            // The count includes the first glyph, which only the coverage names, so the stored
            // parts begin with the second one, at ligature + 4.
            for (size_t k = 1; k < u16(ligature + 2) && isBusy(); ++k) {
                parts.push_back(u16(ligature + 2 + 2 * k));
            }
            add(u16(ligature), std::move(parts));
        }
    }

    /// The glyphs that a substitution applies to, in the order in which it lists their results.
    std::vector<uint32_t> readCoverage(size_t at) {
        std::vector<uint32_t> glyphs;
        const uint32_t format = u16(at);
        const uint32_t count = u16(at + 2);
        for (size_t i = 0; i < count && isBusy(); ++i) {
            if (format == 1) {
                glyphs.push_back(u16(at + 4 + 2 * i));
                continue;
            }
            const size_t range = at + 4 + 6 * i;
            for (uint32_t glyph = u16(range); glyph <= u16(range + 2) && isBusy(); ++glyph) {
                glyphs.push_back(glyph);
            }
        }
        return glyphs;
    }

    std::span<const char> table_;
    SkGlyphOrigins* result_;
    size_t steps_ = 0;
};

SkGlyphOrigins::SkGlyphOrigins(hb_face_t* face) {
    hb_blob_t* blob = hb_face_reference_table(face, HB_TAG('G', 'S', 'U', 'B'));
    unsigned length = 0;
    const char* data = hb_blob_get_data(blob, &length);
    // The reader looks straight into the blob's memory, so the blob may go only after read() is
    // done.
    TableReader({data, data ? length : 0}, this).read();
    hb_blob_destroy(blob);
}

const std::vector<uint32_t>* SkGlyphOrigins::find(uint32_t glyph) const {
    const auto found = origins_.find(glyph);
    return found == origins_.end() ? nullptr : &found->second;
}
