/*
 * Embeds a face in a PDF file with just the glyphs its pages use. SkPdfGlyphs looks up and keeps
 * glyph data; add merges it into the font, and write must come after the last add. It puts out the
 * font program, the map back to text, the descriptor and the widths, and at last the object under
 * the number reserved beforehand, which ties them together. Glyphs stay reachable by the numbers
 * that pages already use.
 */
#include "platform/standin/skia/SkPdfFont.h"

#include <hb-ot.h>
#include <hb-subset.h>
#include <hb.h>

#include <cctype>
#include <cmath>
#include <memory>

#include "platform/standin/skia/SkPdfContent.h"
#include "platform/standin/skia/SkPdfFile.h"
#include "platform/standin/skia/SkPdfPacker.h"

namespace {

constexpr hb_tag_t kPostScriptOutlines = HB_TAG('C', 'F', 'F', ' ');

template <typename T, void (*destroy)(T*)>
struct Destroy {
    void operator()(T* object) const { destroy(object); }
};
using Blob = std::unique_ptr<hb_blob_t, Destroy<hb_blob_t, hb_blob_destroy>>;
using Face = std::unique_ptr<hb_face_t, Destroy<hb_face_t, hb_face_destroy>>;
using Input =
    std::unique_ptr<hb_subset_input_t, Destroy<hb_subset_input_t, hb_subset_input_destroy>>;

std::string_view bytesOf(const Blob& blob) {
    unsigned length = 0;
    const char* data = hb_blob_get_data(blob.get(), &length);
    // The view lives only as long as the blob. A table that a face lacks comes as an empty blob,
    // so callers test for size.
    return {data, data ? length : 0};
}

Blob tableOf(hb_face_t* face, hb_tag_t tag) {
    return Blob(hb_face_reference_table(face, tag));
}

/// Only what drawing outlines takes. Text has been shaped, and is stored beside the font.
Blob packOutlines(hb_face_t* subset) {
    const Face packed(hb_face_builder_create());
    for (const char* tag : {"head", "hhea", "hmtx", "maxp", "loca", "glyf"}) {
        const hb_tag_t name = hb_tag_from_string(tag, 4);
        hb_face_builder_add_table(packed.get(), name, tableOf(subset, name).get());
    }
    return Blob(hb_face_reference_blob(packed.get()));
}

/// Whether PostScript outlines know their glyphs by numbers, which they keep when others are left
/// out. The first dictionary of such a font begins with three values and the operator ROS.
bool hasNumberedGlyphs(std::string_view font) {
    const auto byteAt = [font](size_t at) {
        // Bytes past the end read as 0, so an empty table, as with TrueType fonts, runs through to
        // false.
        return at < font.size() ? static_cast<unsigned char>(font[at]) : size_t{0};
    };
    // Lists have a count, the size of an offset, the offsets from 1, and the items.
    const auto offsetAt = [&](size_t list, size_t index) {
        size_t offset = 0;
        const size_t size = byteAt(list + 2);
        for (size_t i = 0; i < size; ++i) {
            offset = offset << 8 | byteAt(list + 3 + index * size + i);
        }
        // Offsets count from the byte before the first item. A list at 4 with one item and offsets
        // of one byte has its first item at 4 + 2 + 1 + 1 + 1 = 9.
        return list + 2 + (byteAt(list) << 8 | byteAt(list + 1)) * size + size + offset;
    };
    const size_t names = byteAt(2);
    // The table holds one font, so the end of the first name is the start of the next list.
    const size_t dictionaries = offsetAt(names, 1);
    size_t at = offsetAt(dictionaries, 0);
    for (int value = 0; value < 3; ++value) {
        const size_t begin = byteAt(at);
        // The first byte of a value tells its length; values of 2, 2 and 1 bytes put the operator
        // 5 bytes on.
        at += begin == 28 ? 3 : begin == 29 ? 5 : begin > 246 ? 2 : 1;
    }
    return byteAt(at) == 12 && byteAt(at + 1) == 30;
}

std::string nameOf(hb_face_t* face) {
    char name[64] = "";
    unsigned length = sizeof name;
    hb_ot_name_get_utf8(face, HB_OT_NAME_ID_POSTSCRIPT_NAME, HB_LANGUAGE_INVALID, &length, name);
    std::string plain;
    for (const char* c = name; *c; ++c) {
        // Spaces and brackets would end a name in PDF, so they are dropped.
        if (std::isalnum(static_cast<unsigned char>(*c)) || *c == '-' || *c == '_') {
            plain += *c;
        }
    }
    return plain.empty() ? "Font" : plain;
}

std::string reference(int number) {
    return std::to_string(number) + " 0 R";
}

}  // namespace

const SkPdfGlyph& SkPdfGlyphs::find(uint32_t id) {
    auto glyph = glyphs_.find(id);
    if (glyph == glyphs_.end()) {
        constexpr float kWidthSteps = 100;
        // Rounded to the two places that write prints, so that callers get the same width as the
        // file: 512.346 becomes 512.35.
        const float width = std::round(face_->advanceOf(id) * 1000 * kWidthSteps) / kWidthSteps;
        glyph =
            glyphs_.emplace(id, SkPdfGlyph{width, face_->boundsOf(id), face_->textOf(id)}).first;
    }
    // The slots hold pointers, which stay valid because an unordered_map doesn't move its elements
    // when it grows. Numbers 5 and 133 share a slot, and the later one wins.
    recent_[id % recent_.size()] = {id, &glyph->second};
    return glyph->second;
}

void SkPdfFont::add(const SkPdfGlyphs& glyphs) {
    for (const auto& [id, glyph] : glyphs.all()) {
        glyphs_.try_emplace(id, Glyph{glyph.width, glyph.text});
    }
}

/// Subsets of one font in several files are told apart by six letters.
std::string SkPdfFont::nameSubset() const {
    uint64_t hash = 0xCBF29CE484222325;
    // The map is sorted, so the same set of glyphs gives the same letters whatever order the pages
    // came in.
    for (const auto& [id, glyph] : glyphs_) {
        hash = (hash ^ id) * 0x100000001B3;
    }
    std::string name;
    for (int i = 0; i < 6; ++i, hash /= 26) {
        name += static_cast<char>('A' + hash % 26);
    }
    return name + '+' + nameOf(face_->shape());
}

void SkPdfFont::write(SkPdfFile& file) const {
    const std::string name = nameSubset();
    const bool isPostScript = bytesOf(tableOf(face_->shape(), kPostScriptOutlines)).size() > 0;
    // Empty if no subset could be made; the descriptor then names no font file.
    const std::string outlines = writeOutlines(file);
    const int text = writeText(file);

    const int descriptor = file.reserve();
    const SkTypeface::Metrics& metrics = face_->metrics();
    SkPdfContent entries;
    entries.text("<< /Type /FontDescriptor /Flags 4 /ItalicAngle 0 /StemV 80 /FontName /" + name);
    // Metrics run downwards in ems, PDF upwards in thousandths: -0.9 becomes 900.
    entries.text(" /FontBBox [ 0 ").number(-metrics.bottom * 1000, 0).text("1000 ");
    entries.number(-metrics.top * 1000, 0).text("] /Ascent ").number(-metrics.ascent * 1000, 0);
    entries.text("/CapHeight ").number(-metrics.ascent * 1000, 0);
    entries.text("/Descent ").number(-metrics.descent * 1000, 0).text(outlines).text(" >>");
    file.write(descriptor, entries.bytes());

    const int glyphs = file.reserve();
    entries.clear();
    entries.text("<< /Type /Font /Subtype ").text(isPostScript ? "/CIDFontType0" : "/CIDFontType2");
    entries.text(" /BaseFont /" + name + " /FontDescriptor " + reference(descriptor));
    entries.text(" /CIDSystemInfo << /Registry (Adobe) /Ordering (Identity) /Supplement 0 >>");
    entries.text(isPostScript ? " /W [ " : " /CIDToGIDMap /Identity /W [ ");
    for (auto glyph = glyphs_.begin(); glyph != glyphs_.end();) {
        entries.number(glyph->first, 0).text("[ ");
        // Gathers neighbouring numbers into one run and moves the outer iterator on: glyphs 3, 4
        // and 7 give 3 [ a b ] 7 [ c ].
        for (uint32_t next = glyph->first; glyph != glyphs_.end() && glyph->first == next; ++next) {
            entries.number(glyph->second.width, 2);
            ++glyph;
        }
        entries.text("] ");
    }
    entries.text("] >>");
    file.write(glyphs, entries.bytes());

    // Identity-H takes the two bytes that SkPdfContent::glyph writes as the glyph's number.
    file.write(number_, "<< /Type /Font /Subtype /Type0 /Encoding /Identity-H /BaseFont /" + name +
                            " /DescendantFonts [ " + reference(glyphs) + " ] /ToUnicode " +
                            reference(text) + " >>");
}

std::string SkPdfFont::writeOutlines(SkPdfFile& file) const {
    const Input input(hb_subset_input_create_or_fail());
    if (!input) {
        return "";
    }
    // Numbered glyphs can be packed closely, as the font itself records their numbers. Other fonts
    // must keep their positions, or pages would show the wrong glyphs.
    const bool keepsNumbers =
        hasNumberedGlyphs(bytesOf(tableOf(face_->shape(), kPostScriptOutlines)));
    hb_subset_input_set_flags(
        input.get(), HB_SUBSET_FLAGS_NO_HINTING | (keepsNumbers ? 0 : HB_SUBSET_FLAGS_RETAIN_GIDS));
    // Substitutions would draw in glyphs that no page shows.
    hb_set_t* dropped = hb_subset_input_set(input.get(), HB_SUBSET_SETS_DROP_TABLE_TAG);
    for (const char* tag : {"GSUB", "GPOS", "GDEF", "gvar", "fvar", "avar", "HVAR", "MVAR"}) {
        hb_set_add(dropped, hb_tag_from_string(tag, 4));
    }
    for (const auto& [id, glyph] : glyphs_) {
        hb_set_add(hb_subset_input_glyph_set(input.get()), id);
    }
    const Face subset(hb_subset_or_fail(face_->shape(), input.get()));
    if (!subset) {
        return "";
    }
    const Blob postScript = tableOf(subset.get(), kPostScriptOutlines);
    const bool isPostScript = !bytesOf(postScript).empty();
    const Blob outlines = isPostScript ? nullptr : packOutlines(subset.get());
    const std::string_view bytes = bytesOf(isPostScript ? postScript : outlines);
    SkPdfPacker packer;
    packer.add(bytes);
    // Reserved only after the subset has succeeded, since SkPdfFile::finish wants each reserved
    // object written.
    const int number = file.reserve();
    // Length1 is the size before packing; writeStream adds the packed one.
    file.writeStream(number,
                     isPostScript ? "/Subtype /CIDFontType0C /Filter /FlateDecode"
                                  : "/Filter /FlateDecode /Length1 " + std::to_string(bytes.size()),
                     packer.finish());
    return (isPostScript ? "/FontFile3 " : "/FontFile2 ") + reference(number);
}

/// What readers copy and search for.
int SkPdfFont::writeText(SkPdfFile& file) const {
    // The format allows at most 100 entries in a block: 250 glyphs make blocks of 100, 100 and 50.
    constexpr size_t kMostInBlock = 100;
    SkPdfContent map;
    map.line("/CIDInit /ProcSet findresource begin\n12 dict begin\nbegincmap");
    map.line("/CIDSystemInfo << /Registry (Adobe) /Ordering (UCS) /Supplement 0 >> def");
    map.line("/CMapName /Adobe-Identity-UCS def\n/CMapType 2 def");
    map.line("1 begincodespacerange\n<0000> <FFFF>\nendcodespacerange");
    std::vector<std::pair<uint32_t, std::u32string_view>> known;
    for (const auto& [id, glyph] : glyphs_) {
        if (!glyph.text.empty()) {
            known.emplace_back(id, glyph.text);
        }
    }
    for (size_t start = 0; start < known.size(); start += kMostInBlock) {
        const size_t end = std::min(start + kMostInBlock, known.size());
        map.line(std::to_string(end - start) + " beginbfchar");
        for (size_t i = start; i < end; ++i) {
            // A glyph may stand for several characters: number 18 drawn for "fi" gives 0012 and
            // 00660069.
            map.text("<").hex(known[i].first, 4).text("> <").hexText(known[i].second).line(">");
        }
        map.line("endbfchar");
    }
    map.line("endcmap\nCMapName currentdict /CMap defineresource pop\nend\nend");
    SkPdfPacker packer;
    packer.add(map.bytes());
    const int number = file.reserve();
    file.writeStream(number, "/Filter /FlateDecode", packer.finish());
    return number;
}
