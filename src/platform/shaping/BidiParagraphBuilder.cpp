/*
 * Turns the text of a paragraph into records that say, for each character, which glyphs it has and
 * where text may be divided. Build goes through the font runs: FindFont gets the font, FindRun
 * reuses or shapes the glyphs, and Append writes the records. All of them share run_, whose text,
 * script and direction are set once per paragraph and whose start, length and font change with
 * each run. The order therefore matters, and one builder can't serve two paragraphs at the same
 * time.
 */
#include "platform/shaping/BidiParagraphBuilder.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>

#include <algorithm>

#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/FontUSBType.h"
#include "platform/shaping/ComplexScriptCacheManager.h"
#include "platform/shaping/ShapingFonts.h"
#include "text/shaping/BidiParagraphInfo.h"

namespace qro_ni {

using qro_common::FontManager;
using qro_common::FontUSBType;
using qro_text_ctrl::BidiParagraphInfo;
using qro_text_ctrl::ParagraphInfo;

namespace {

// Of the first character that belongs to a script; marks and digits may serve several.
hb_script_t FindScript(const std::u16string& text) {
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    for (const char16_t c : text) {
        const hb_script_t script = hb_unicode_script(unicode, c);
        // Digits, spaces and marks are passed over, so a digit followed by a Thai letter gives
        // Thai.
        if (script != HB_SCRIPT_COMMON && script != HB_SCRIPT_INHERITED)
            return script;
    }
    // Reached for empty text too, or for text of digits and punctuation alone.
    return HB_SCRIPT_COMMON;
}

bool IsRightToLeft(const std::u16string& text, bool otherwise) {
    // The first character with a strong direction decides. Text without one, such as a number,
    // takes the direction of the caller.
    switch (ubidi_getBaseDirection(text.data(), static_cast<int32_t>(text.size()))) {
        case UBIDI_RTL:
            return true;
        case UBIDI_NEUTRAL:
            return otherwise;
        default:
            return false;
    }
}

// Whether the character makes one letter with that behind it.
bool IsLinker(char16_t c) {
    constexpr int VIRAMA_CLASS = 9;
    constexpr char16_t ZERO_WIDTH_JOINER = 0x200D;
    // The joiner needs a test of its own, since its combining class is 0.
    return c == ZERO_WIDTH_JOINER || u_getCombiningClass(c) == VIRAMA_CLASS;
}

}  // namespace

void BidiParagraphBuilder::CloseIterator::operator()(UBreakIterator* iterator) const {
    ubrk_close(iterator);
}

BidiParagraphBuilder::BreakIterator BidiParagraphBuilder::OpenIterator(int type) {
    UErrorCode status = U_ZERO_ERROR;
    BreakIterator iterator(
        ubrk_open(static_cast<UBreakIteratorType>(type), "th", nullptr, 0, &status));
    // Warnings count as success, so an iterator that fell back to another locale's rules is
    // accepted. After an error there is none, and MarkEdges then marks nothing.
    return U_SUCCESS(status) ? std::move(iterator) : nullptr;
}

BidiParagraphBuilder::BidiParagraphBuilder()
    : buffer_(hb_buffer_create()),
      graphemes_(OpenIterator(UBRK_CHARACTER)),
      lines_(OpenIterator(UBRK_LINE)) {}

BidiParagraphBuilder::~BidiParagraphBuilder() {
    // The iterators close themselves through CloseIterator, but the buffer is a bare pointer.
    hb_buffer_destroy(buffer_);
}

void BidiParagraphBuilder::Build(BidiParagraphInfo& result, const ParagraphInfo& text,
                                 bool rightToLeft) {
    // The result stays as it was, and the call to front below needs at least one character.
    if (text.GetTextLength() == 0)
        return;
    run_.text = text.GetText();
    run_.script = FindScript(run_.text);
    run_.rightToLeft = IsRightToLeft(run_.text, rightToLeft);
    // The first character settles this for the whole paragraph, and FindFont uses it for each run.
    result.scriptType = static_cast<int8_t>(FontUSBType::GetUSBType(run_.text.front()));
    result.rightToLeft = run_.rightToLeft;
    // Relies on runs that have a length above zero and together end where the text does.
    for (run_.start = 0; run_.start < run_.text.size(); run_.start += run_.length) {
        const FontRun& run = *text.GetFontInfo(run_.start);
        run_.length = run.length;
        Append(result, *FindRun(FindFont(run, result.scriptType)));
    }
}

// Remembers the last font, since neighbouring runs and paragraphs often have the same one. A new
// start count of the FontManager makes the remembered font invalid. Gives null if no font file is
// found, and then nothing is remembered, so the next call searches again.
hb_font_t* BidiParagraphBuilder::FindFont(const FontRun& run, int8_t script) {
    const unsigned int startCount = FontManager::GetStartCount();
    if (lastFont_.font && lastFont_.startCount == startCount && lastFont_.index == run.font &&
        lastFont_.script == script && lastFont_.bold == run.bold && lastFont_.italic == run.italic)
        return lastFont_.font;

    FontManager* fonts = FontManager::instance;
    const qro_common::FontInfo* font =
        fonts ? fonts->ResolveSystemFontInfo(run.font, script, run.bold, run.italic) : nullptr;
    if (!font || !font->filePath)
        return nullptr;
    lastFont_ = {startCount, run.font,
                 script,     run.bold,
                 run.italic, ShapingFonts::GetInstance().Get(*font->filePath, font->faceIndex)};
    return lastFont_.font;
}

// Tries the shared cache, then the tail of the last long run, and shapes only if both fail. Texts
// of up to 200 UTF-16 units go into the cache; of longer ones, only the last one shaped is kept,
// in longRun_.
std::shared_ptr<const ShapedRun> BidiParagraphBuilder::FindRun(hb_font_t* font) {
    constexpr size_t LONGEST_KEPT = 200;
    ComplexScriptCacheManager& cache = ComplexScriptCacheManager::GetInstance();
    const bool isKept = run_.text.size() <= LONGEST_KEPT;
    // The font is part of the key, so it must be set before the cache is asked.
    run_.font = font;
    std::shared_ptr<const ShapedRun> shaped = isKept ? cache.Find(run_) : nullptr;
    if (shaped)
        return shaped;
    shaped = TakeFromLongRun();
    if (!shaped) {
        shaped = std::make_shared<const ShapedRun>(Shape(font));
        if (!isKept) {
            // A run taken from the tail doesn't get here, so the longer text stays and can serve
            // further tails.
            longRun_ = run_;
            longShaped_ = shaped;
        }
    }
    if (isKept)
        cache.Add(run_, shaped);
    return shaped;
}

// Saves shaping again when a long paragraph loses its beginning. If 500 characters were shaped and
// the last 350 are now asked for, offset is 150, and the glyphs from cluster 150 on are reused.
// Both runs must cover their whole text in the same font, script and direction.
std::shared_ptr<const ShapedRun> BidiParagraphBuilder::TakeFromLongRun() const {
    const auto isWhole = [](const ShapedRunKey& run) { return run.length == run.text.size(); };
    if (!longShaped_ || longRun_.font != run_.font || longRun_.script != run_.script ||
        longRun_.rightToLeft != run_.rightToLeft || !isWhole(longRun_) || !isWhole(run_) ||
        !longRun_.text.ends_with(run_.text))
        return nullptr;
    const uint32_t offset = longRun_.length - run_.length;
    const auto& glyphs = longShaped_->glyphs;
    // The search needs ascending clusters, which Shape ensures for both directions.
    const auto first = std::ranges::lower_bound(glyphs, offset, {}, &ShapedGlyph::cluster);
    // The cut must fall at the start of a cluster, and where the shaper says that the parts can be
    // separated without changing their glyphs.
    if (first == glyphs.end() || first->cluster != offset || first->joinsPrevious)
        return nullptr;
    auto rest = std::make_shared<ShapedRun>();
    rest->glyphs.assign(first, glyphs.end());
    // Clusters count from the start of the run, so 150 becomes 0 in the example.
    for (ShapedGlyph& glyph : rest->glyphs)
        glyph.cluster -= offset;
    rest->edges.assign(longShaped_->edges.begin() + offset, longShaped_->edges.end());
    return rest;
}

// Gives the glyphs in the order of the text, with clusters counted from the start of the run.
// Without a font it gives edges but no glyphs, which AppendCluster understands as a font that
// lacks everything.
ShapedRun BidiParagraphBuilder::Shape(hb_font_t* font) {
    FindEdges();
    ShapedRun run;
    run.edges.assign(edges_.begin() + run_.start, edges_.begin() + run_.start + run_.length);
    if (!font)
        return run;

    // This also resets direction and script, so they have to be set afterwards.
    hb_buffer_clear_contents(buffer_);
    hb_buffer_set_direction(buffer_, run_.rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer_, static_cast<hb_script_t>(run_.script));
    // Passes the whole text with the run's place in it, so that letters at the ends of the run are
    // shaped with regard to their neighbours outside it.
    hb_buffer_add_utf16(buffer_, reinterpret_cast<const uint16_t*>(run_.text.data()),
                        static_cast<int>(run_.text.size()), run_.start,
                        static_cast<int>(run_.length));
    hb_shape(font, buffer_, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer_, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer_, &count);
    // Makes measures independent of the font's own grid, in hundredths of the em. With 2048 units
    // per em, an advance of 1024 becomes 50.
    const float unit = 100.0f / static_cast<float>(hb_face_get_upem(hb_font_get_face(font)));
    run.glyphs.reserve(count);
    for (unsigned i = 0; i < count; ++i) {
        const hb_glyph_position_t& position = positions[i];
        run.glyphs.push_back({
            .id = infos[i].codepoint,
            .cluster = infos[i].cluster - run_.start,
            .xOffset = static_cast<float>(position.x_offset) * unit,
            .yOffset = static_cast<float>(position.y_offset) * unit,
            .xAdvance = static_cast<float>(position.x_advance) * unit,
            .yAdvance = static_cast<float>(position.y_advance) * unit,
            .joinsPrevious =
                (hb_glyph_info_get_glyph_flags(&infos[i]) & HB_GLYPH_FLAG_UNSAFE_TO_BREAK) != 0,
        });
    }
    // They come from left to right.
    if (run_.rightToLeft)
        std::ranges::reverse(run.glyphs);
    return run;
}

// Works on the whole text rather than the run, so the runs of a paragraph share one pass and a
// boundary between them is judged in context.
void BidiParagraphBuilder::FindEdges() {
    if (edgesText_ == run_.text)
        return;
    // The iterators keep a pointer to the text they are given, so they get this copy and not
    // run_.text, which the next paragraph replaces.
    edgesText_ = run_.text;
    edges_.assign(run_.text.size(), {});
    MarkEdges(graphemes_.get(), &Edges::grapheme);
    MarkEdges(lines_.get(), &Edges::line);
}

void BidiParagraphBuilder::MarkEdges(UBreakIterator* iterator, bool Edges::*edge) {
    UErrorCode status = U_ZERO_ERROR;
    const auto size = static_cast<int32_t>(edgesText_.size());
    if (iterator)
        ubrk_setText(iterator, edgesText_.data(), size, &status);
    if (!iterator || U_FAILURE(status))
        return;
    // The last boundary is the end of the text, which has no entry in edges_. Text of two letters
    // has boundaries at 0, 1 and 2, and the loop stops at 2.
    for (int32_t at = ubrk_first(iterator); at != UBRK_DONE && at < size; at = ubrk_next(iterator))
        edges_[static_cast<size_t>(at)].*edge = true;
}

// Splits the run into clusters. With glyphs at clusters 0, 0 and 2 in a run of three characters,
// the first cluster has two glyphs for characters 0 and 1, and the second has one glyph for
// character 2. A run without glyphs is a single cluster.
void BidiParagraphBuilder::Append(BidiParagraphInfo& result, const ShapedRun& run) const {
    auto glyph = run.glyphs.begin();
    for (uint32_t i = 0; i < run_.length;) {
        const auto next = std::find_if(glyph, run.glyphs.end(),
                                       [i](const ShapedGlyph& g) { return g.cluster > i; });
        const uint32_t end = next != run.glyphs.end() ? next->cluster : run_.length;
        AppendCluster(result, run, {glyph, next}, i, end);
        glyph = next;
        i = end;
    }
}

// Writes one record per glyph, then one for each character left over. Two glyphs for two
// characters give three records: glyphs 0 and 1 at the first character, and the second character
// without a glyph.
void BidiParagraphBuilder::AppendCluster(BidiParagraphInfo& result, const ShapedRun& run,
                                         std::span<const ShapedGlyph> glyphs, uint32_t start,
                                         uint32_t end) const {
    constexpr uint8_t NO_NUMBER = 255;
    BidiParagraphInfo::ReshapeInfo record;
    // Clears the record and moves it to a character. Edges are counted from the start of the run,
    // pos from the start of the text.
    const auto goTo = [&](uint32_t character) {
        record = {};
        record.pos = run_.start + character;
        record.isBoundary = run.edges[character].grapheme;
        // What stands before the text decides whether a line may end there.
        record.mayBreakBefore = record.pos > 0 && run.edges[character].line;
    };
    // What the font lacks is shown character by character, in whichever font has it.
    if (run.glyphs.empty() || std::ranges::find(glyphs, 0u, &ShapedGlyph::id) != glyphs.end()) {
        // Glyph 0 means that the font has none. One such glyph sends the whole cluster this way,
        // while other clusters of the run keep theirs.
        for (uint32_t i = start; i < end; ++i) {
            goTo(i);
            result.AddReshapeInfo(record, BidiParagraphInfo::CLUSTER_START);
        }
        return;
    }

    goTo(start);
    // No letter has as many marks as can't be counted.
    for (const ShapedGlyph& glyph : glyphs.first(std::min<size_t>(glyphs.size(), NO_NUMBER))) {
        record.glyph = static_cast<int>(glyph.id);
        record.xOffset = glyph.xOffset;
        record.yOffset = glyph.yOffset;
        record.xAdvance = glyph.xAdvance;
        record.yAdvance = glyph.yAdvance;
        result.AddReshapeInfo(record, record.glyphNumber == 0 ? BidiParagraphInfo::CLUSTER_START
                                                              : BidiParagraphInfo::FURTHER_GLYPH);
        // Only the first glyph carries the boundaries, or text could be divided between the glyphs
        // of one letter.
        record.isBoundary = record.mayBreakBefore = false;
        ++record.glyphNumber;
    }
    // The first character already has its record if there was a glyph. If there was none, it is
    // written here with the rest.
    for (uint32_t i = glyphs.empty() ? start : start + 1; i < end; ++i) {
        goTo(i);
        // After a virama or a joiner the character belongs to the letter before it, even where the
        // grapheme rules see a boundary.
        if (record.pos > 0 && IsLinker(run_.text[record.pos - 1]))
            record.isBoundary = false;
        record.mayBreakBefore = false;
        record.hasNoGlyph = true;
        // Glyph numbers end at 254, because first takes at most 255 glyphs, so this value can't be
        // mistaken for one.
        record.glyphNumber = NO_NUMBER;
        result.AddReshapeInfo(record, BidiParagraphInfo::CHARACTER_WITHOUT_GLYPH);
    }
}

}  // namespace qro_ni
