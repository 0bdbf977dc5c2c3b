/*
 * Builds one path from the text of text art. Create cuts the text into lines; for each, the writer
 * cuts the line into pieces, sorts these from left to right and appends their glyphs, scaled to
 * EM, at a pen that moves along the line. Pieces of complex script go through a paragraph builder,
 * which picks and places glyphs, and the others are drawn one character at a time. A cap on the
 * number of segments can end the work early, and then the path holds what was drawn so far.
 */
#include "drawing/ctrl/layout/GeoTextOutline.h"

#include <algorithm>
#include <string_view>
#include <vector>

#include "base/characters/CharacterType.h"
#include "base/environment/Environment.h"
#include "base/environment/RequireMemory.h"
#include "common/graphics/AffineTransform.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "drawing/model/GeoTextFormat.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/FontUSBType.h"
#include "fonts/metrics/FontMetrics.h"
#include "text/shaping/BidiParagraphInfo.h"
#include "text/shaping/IBidiParagraphBuilder.h"
#include "text/shaping/IBidiParagraphBuilderFactory.h"
#include "text/shaping/ParagraphInfo.h"

namespace qro_drawing_ctrl {

using qro_base::CharacterType;
using qro_base::ICharacterAttributes;
using qro_graphics::Path;
using qro_text_ctrl::BidiParagraphInfo;

namespace {

// A character, or a stretch of text whose letters change with their neighbours.
struct Piece {
    // The range is half open: end is the index after the last unit.
    size_t start;
    size_t end;
    uint8_t level;  // text on odd ones runs from right to left
    bool isShaped;
};

int getType(char16_t unit) {
    return CharacterType::charTypes[unit] & CharacterType::TYPE_MASK;
}

// The first character that isn't neutral decides. Text that is empty or wholly neutral counts as
// running from left to right.
bool runsFromRight(std::u16string_view text, ICharacterAttributes& attributes) {
    for (size_t index = 0; index < text.size(); ++index) {
        const int direction = attributes.GetDirectionAt(text, index);
        if (direction != ICharacterAttributes::NEUTRAL)
            return direction == ICharacterAttributes::RIGHT_TO_LEFT;
    }
    return false;
}

// Pieces come out in reading order and cover the text without gaps. Needs a level for each unit of
// the text.
std::vector<Piece> cutIntoPieces(std::u16string_view text, const std::vector<uint8_t>& levels) {
    constexpr size_t LONGEST_STRETCH = 200;
    using qro_common::FontUSBType;
    std::vector<Piece> pieces;
    for (size_t index = 0; index < text.size(); ++index) {
        // Without a builder factory nothing is marked as shaped, so AddShaped may use the factory
        // unchecked.
        const bool isShaped = getType(text[index]) == CharacterType::TYPE_COMPLEX &&
                              qro_text_ctrl::IBidiParagraphBuilderFactory::singleInstance;
        Piece* last = pieces.empty() ? nullptr : &pieces.back();
        // A stretch grows only while level and script range stay those of its start. It holds at
        // most 200 units: with start 0, index 199 still joins and index 200 opens a new piece.
        if (isShaped && last && last->isShaped && last->level == levels[index] &&
            index - last->start < LONGEST_STRETCH &&
            FontUSBType::GetUSBType(text[index]) == FontUSBType::GetUSBType(text[last->start]))
            last->end = index + 1;
        else
            pieces.push_back({index, index + 1, levels[index], isShaped});
    }
    return pieces;
}

// From the order of reading into that from left to right.
void arrange(std::vector<Piece>& pieces) {
    int level = 0;
    for (const Piece& piece : pieces)
        level = std::max(level, int{piece.level});
    // Reverses each run of pieces at or above a level, from the highest level down to 1. Pieces a
    // b c d on levels 0 1 2 2 become a b d c at level 2, then a c d b at level 1, so c and d keep
    // their order inside the text that runs from the right. Only whole pieces move; the letters
    // within a shaped one are ordered by AddShaped.
    for (; level > 0; --level) {
        const auto isOnLevel = [level](const Piece& piece) { return piece.level >= level; };
        for (auto first = std::ranges::find_if(pieces, isOnLevel); first != pieces.end();) {
            const auto end = std::find_if_not(first, pieces.end(), isOnLevel);
            std::reverse(first, end);
            first = std::find_if(end, pieces.end(), isOnLevel);
        }
    }
}

// Holds references to the format, the fonts and the path, so all three must outlive it. The pen is
// shared by the methods that add glyphs, and they have to be called in order from left to right.
class OutlineWriter {
public:
    OutlineWriter(qro_common::FontManager& fonts, const qro_drawing::GeoTextFormat& format,
                  Path& outline)
        : fonts_(fonts),
          format_(format),
          attributes_(qro_base::Environment::GetInstance()->GetCharacterAttributes()),
          outline_(outline) {}

    void AddLine(std::u16string_view text, float y) {
        x_ = 0;
        y_ = y;
        // Without character attributes all levels are 0. An odd level therefore proves that
        // attributes_ isn't null, which the call for mirrored characters below relies on.
        std::vector<Piece> pieces = cutIntoPieces(
            text, attributes_ ? attributes_->GetLevels(text, runsFromRight(text, *attributes_))
                              : std::vector<uint8_t>(text.size()));
        arrange(pieces);
        for (const Piece& piece : pieces) {
            // Checked between pieces, so the path can pass the limit by what one piece adds. The
            // rest of the line is then dropped.
            if (IsFull())
                return;
            qro_base::RequireMemory();
            const std::u16string_view part = text.substr(piece.start, piece.end - piece.start);
            if (piece.isShaped)
                AddShaped(part, piece.level % 2 != 0);
            else if (piece.level % 2 != 0)
                AddCharacter(attributes_->GetMirrorChar(part.front()));
            else
                AddCharacter(part.front());
        }
    }

    // Some hundred letters; in one line, nobody could read more.
    bool IsFull() const {
        constexpr int MOST_SEGMENTS = 12000;
        return outline_.GetSegmentCount() > MOST_SEGMENTS;
    }

private:
    // A negative index in the format means that it names no font, and the type of the character
    // chooses one.
    int GetFont(char16_t character) const {
        return format_.GetFontIndex() >= 0
                   ? format_.GetFontIndex()
                   : fonts_.GetDefaultFontIndexByCharType(getType(character));
    }

    // The text must not be empty, as its first letter chooses the font for the whole piece.
    void AddShaped(std::u16string_view text, bool rightToLeft) {
        using qro_text_ctrl::IBidiParagraphBuilderFactory;
        // Made for the first shaped piece and kept for the later ones.
        if (!builder_)
            builder_.reset(IBidiParagraphBuilderFactory::singleInstance->Create());
        const int font = GetFont(text.front());
        qro_text_ctrl::ParagraphInfo letters;
        letters.AddChar(text.front(), font, format_.GetBold(), format_.GetItalic());
        for (const char16_t letter : text.substr(1))
            letters.AddChar(letter);
        BidiParagraphInfo shaped;
        builder_->Build(shaped, letters, rightToLeft);
        // Has to follow Build, which supplies the script type.
        const qro_common::FontInfo* info = fonts_.ResolveSystemFontInfo(
            font, shaped.scriptType, format_.GetBold(), format_.GetItalic());
        std::vector<BidiParagraphInfo::ReshapeInfo> glyphs = shaped.GetReshapeInfos();
        // The pen moves from left to right, so glyphs that come in reading order from the right
        // are turned round first.
        if (shaped.rightToLeft)
            std::ranges::reverse(glyphs);
        for (const auto& glyph : glyphs) {
            // A glyph that can't be used falls back to the plain character at its position, unless
            // it is marked as having none to draw.
            if (glyph.glyph >= 0 && info)
                AddGlyph(*info, glyph);
            else if (!glyph.hasNoGlyph)
                AddCharacter(text[glyph.pos]);
        }
    }

    void AddGlyph(const qro_common::FontInfo& font, const BidiParagraphInfo::ReshapeInfo& glyph) {
        // Offsets and advances of shaping are hundredths of an em: 50 become 50 * 20.48 = 1024,
        // half of EM. A positive vertical offset raises the glyph, as y grows downwards.
        constexpr float UNIT = GeoTextOutline::EM / 100;
        const std::unique_ptr<Path> path(qro_graphics::PathFactory::instance->Create());
        float advance = 0;
        float baseline = 0;
        if (fonts_.GlyphOutlineToPath(&font, static_cast<unsigned int>(glyph.glyph), advance,
                                      baseline, path.get()) == 0)
            Place(*path, font, x_ + glyph.xOffset * UNIT, y_ - glyph.yOffset * UNIT);
        // The pen moves by the shaped advance even when the glyph has no outline, so the glyphs
        // after it stay in place.
        x_ += glyph.xAdvance * UNIT;
    }

    void AddCharacter(char16_t character) {
        int font = GetFont(character);
        unsigned int code = character;
        fonts_.ConfirmVisibleChar(font, code, format_.GetBold(), format_.GetItalic());
        const qro_common::FontInfo* info =
            fonts_.ResolveSystemFontInfo(font, format_.GetBold(), format_.GetItalic());
        const std::unique_ptr<Path> path(qro_graphics::PathFactory::instance->Create());
        float advance = 0;
        float baseline = 0;
        // The advance is in units of the font and needs the scale that Place answers: with 1000
        // units per em, 500 become 500 * 2.048 = 1024. Without a font or an outline the pen stays,
        // and the character leaves no gap.
        if (info && fonts_.OutlineToPath(info, code, advance, baseline, path.get()) == 0)
            x_ += advance * Place(*path, *info, x_, y_);
    }

    // Answers how much larger the units of the outline are than those of the font.
    float Place(Path& glyph, const qro_common::FontInfo& font, float x, float y) {
        glyph.Close();
        // A font without metrics is taken to have EM units already, which gives a scale of 1. The
        // place needs no scaling, as x and y are in units of the outline.
        const float unitsPerEm = font.metrics ? font.metrics->unitsPerEm : GeoTextOutline::EM;
        const float scale = GeoTextOutline::EM / unitsPerEm;
        qro_graphics::AffineTransform place;
        place.Translate(x, y);
        place.Scale(scale, scale);
        glyph.TransForm(place);
        outline_.AddPath(glyph);
        return scale;
    }

    qro_common::FontManager& fonts_;
    const qro_drawing::GeoTextFormat& format_;
    ICharacterAttributes* const attributes_;  // null when the host has none
    std::unique_ptr<qro_text_ctrl::IBidiParagraphBuilder> builder_;
    Path& outline_;
    float x_ = 0;
    float y_ = 0;
};

}  // namespace

std::unique_ptr<Path> GeoTextOutline::Create(const qro_drawing::GeoTextFormat& format) {
    std::unique_ptr<Path> outline(qro_graphics::PathFactory::instance->Create());
    // The answer is an empty path then, not null.
    if (!qro_common::FontManager::instance)
        return outline;
    OutlineWriter writer(*qro_common::FontManager::instance, format, *outline);
    std::u16string text = format.GetText();
    // Makes a carriage return with a line feed count as one break. A carriage return alone breaks
    // nothing.
    std::erase(text, u'\r');
    float y = format.GetFontSize();
    // For "ab\n\ncd" start goes 0, 3, 4, 7: the empty line draws nothing but still moves y by EM.
    // A line feed at the very end adds no line.
    for (size_t start = 0; start < text.size() && !writer.IsFull(); y += EM) {
        const size_t end = std::min(text.find(u'\n', start), text.size());
        writer.AddLine(std::u16string_view(text).substr(start, end - start), y);
        start = end + 1;
    }
    return outline;
}

}  // namespace qro_drawing_ctrl
