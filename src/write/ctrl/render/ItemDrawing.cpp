/*
 * Puts the laid-out items of one text on the canvas. DrawRenderingItems splits the items into
 * clusters, a cluster being an item with the ones that belong to it, and hands them to an
 * ItemPainter in order or from the last to the first. The painter draws a cluster as placed
 * glyphs, as a letter with its accents, or item by item. Plain characters of one style gather in a
 * buffer that is drawn as one string. That string needs the attribute it was gathered under, so a
 * change of style or a direct drawing call flushes first, and one more Flush follows the last
 * cluster.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <cmath>
#include <span>
#include <string>
#include <vector>

#include "common/renderer/Attribute.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/renderer/CompatSpaceWidth.h"
#include "text/measure/FontSizeStorage.h"
#include "text/measure/RunFontsSize.h"
#include "write/ctrl/layout/lines/RunMeasurer.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/render/AccentInk.h"
#include "write/ctrl/render/UprightCharacters.h"
#include "write/ctrl/render/WriteRenderContext.h"

namespace qro_write_ctrl {

using qro_renderer::Attribute;
using qro_renderer::StrokeType;

namespace {

// Marks of line breaks and tabs take this colour, whatever the colour of their run.
constexpr uint32_t BLACK = 0xFF000000;
constexpr char16_t SPACE_MARK = u'·';

}  // namespace

// Draws the items of a text. Characters that follow each other as their font has it go to the
// canvas together: few calls draw a page, and the text of a PDF file stays in one piece.
class WriteBaseRenderer::ItemPainter {
public:
    ItemPainter(WriteBaseRenderer& renderer, const TextFrame& frame, int script)
        : renderer_(renderer),
          canvas_(*renderer.canvas_),
          attribute_(*renderer.textAttribute_),
          frame_(frame),
          script_(script) {
        // AddCharacter joins characters on the word of ownGlyphs_, so it has to look at the same
        // fonts as the canvas.
        renderer_.ownGlyphs_.SetFontManager(canvas_.GetFontManager());
    }

    // Draws a character, or those that glyphs show together.
    void Draw(std::span<const RenderingItem> cluster) {
        // The cluster must not be empty; its first item decides for all. DrawAccented draws
        // nothing when it returns false, so the separate way can start afresh.
        const RenderingItem& item = cluster.front();
        if (item.glyph >= 0)
            DrawCluster(cluster);
        else if (cluster.size() == 1 || item.accentFont < 0 || !DrawAccented(cluster))
            DrawSeparately(cluster);
    }

    // Draws what was put off.
    void Flush() {
        // Goes out with the attribute that the canvas has now, so call this before changing it.
        // The position needs no reset, as AddCharacter sets it whenever the buffer is empty.
        if (!text_.empty())
            canvas_.DrawString(text_.data(), static_cast<int>(text_.size()), x_, y_, true);
        text_.clear();
    }

private:
    // Of the items after the first, those that do not join the letter draw nothing here.
    void DrawSeparately(std::span<const RenderingItem> cluster) {
        DrawItem(cluster.front());
        for (const RenderingItem& accent : cluster.subspan(1)) {
            if (accent.joinsLetter)
                DrawItem(accent);
        }
    }

    // A letter with its accents. Readers of PDF files would take accents that come by themselves,
    // away from the baseline, for lines of their own. False when the font lacks one of them.
    bool DrawAccented(std::span<const RenderingItem> cluster) {
        const RenderingItem& letter = cluster.front();
        const RunRenderingInfo& run = GetRun(letter);
        // Sets size, colour and effects as for any character; below, only the font and the
        // horizontal scale are replaced.
        SetStyle(letter, run.textColor);
        // SetStyle flushes only when the style differs. With an equal style, text may still wait
        // and would come out in the accent font.
        Flush();
        constexpr signed char NO_SCRIPT = -1;
        attribute_.SetFontStyle(letter.accentFont, NO_SCRIPT, attribute_.HasFlag(Attribute::BOLD),
                                attribute_.HasFlag(Attribute::ITALIC));
        // The stretch comes on top of the scale of the run: 0.8 and 1.1 give 0.88.
        attribute_.SetTextScaleX(run.measure->scale * letter.accentStretch);
        canvas_.SetAttribute(&attribute_);
        glyphs_.clear();
        letters_.clear();
        bool isComplete = true;
        for (const RenderingItem& item : cluster) {
            if (item.hidden)
                continue;
            const auto character = static_cast<char32_t>(item.code);
            const unsigned int glyph = canvas_.FindGlyph(character);
            isComplete = isComplete && glyph != 0;
            glyphs_.push_back({glyph, renderer_.ToPixels(item.x), GetBaseline(item)});
            letters_ += character;
        }
        // Glyphs are only gathered up to here, so a missing one leaves no half-drawn letter
        // behind.
        if (isComplete) {
            canvas_.DrawGlyphs(glyphs_, letters_);
            if (run.emphasisSize > 0) {
                DrawEmphasis(run, renderer_.ToPixels(letter.x + letter.advance / 2),
                             GetBaseline(letter));
            }
        }
        style_ = {};  // so that the next item sets its own font
        return isComplete;
    }

    // Marks appear only when they are switched on. One that is left out needs no care for what
    // follows, since each item has its own x.
    void DrawItem(const RenderingItem& item) {
        const Marks& marks = renderer_.marks_;
        switch (item.kind) {
            case RenderingItem::PARAGRAPH_MARK:
                return marks.paragraphs ? DrawCharacter(item, GetRun(item).textColor) : void();
            case RenderingItem::LINE_BREAK:
                return marks.lineBreaks ? DrawCharacter(item, BLACK) : void();
            case RenderingItem::BREAK:
                return marks.breaks ? DrawCharacter(item, GetRun(item).textColor) : void();
            case RenderingItem::SOFT_HYPHEN:
                return marks.softHyphens ? DrawCharacter(item, GetRun(item).textColor) : void();
            case RenderingItem::CHARACTER:
                return DrawCharacter(item, GetRun(item).textColor);
            case RenderingItem::TAB:
                return DrawTab(item);
            case RenderingItem::INLINE_OBJECT:
                return;  // comes after the text
        }
    }

    // What the attribute is set to.
    struct Style {
        // No item has run -1, so a default Style differs from that of any item and the next
        // SetStyle takes full effect.
        int runIndex = -1;
        int fontClass = -1;
        bool smallCapital = false;
        uint32_t color = 0;

        bool operator==(const Style&) const = default;
    };

    const RunRenderingInfo& GetRun(const RenderingItem& item) const {
        return renderer_.text_.runs[item.runIndex];
    }

    // In pixels, growing downwards, while shift and glyphDy are in twips and work against each
    // other: a shift of 40 and a glyphDy of 60 put the character 20 twips above the baseline of
    // the frame.
    float GetBaseline(const RenderingItem& item) const {
        return frame_.baseline + renderer_.ToPixels(GetRun(item).baselineShift - item.glyphDy);
    }

    // Small capitals have a set of fonts of their own; the font class then picks the font within
    // the set.
    const qro_renderer::FontSize& GetFont(const RenderingItem& item) const {
        const RunMeasure& measure = *GetRun(item).measure;
        const qro_text_ctrl::RunFontsSize& fonts =
            item.smallCapital ? *measure.smallCapitalFonts : *measure.fonts;
        return renderer_.renderContext_.fontSizeStorage->Get(
            fonts.GetFontSizeIndex(item.fontClass));
    }

    // Makes attribute, canvas and ownGlyphs_ agree with the item. An equal style returns early and
    // leaves the waiting text alone, which is what lets neighbours join. Whoever changes the
    // attribute elsewhere must restore it or reset style_.
    void SetStyle(const RenderingItem& item, uint32_t color) {
        const Style style{item.runIndex, item.fontClass, item.smallCapital, color};
        if (style == style_)
            return;
        Flush();
        style_ = style;
        const RunRenderingInfo& run = GetRun(item);
        const RunMeasure& measure = *run.measure;
        const qro_renderer::FontSize& font = GetFont(item);
        constexpr float TWIPS_PER_POINT = 20;
        attribute_.SetTextEncoding(Attribute::UTF32);
        attribute_.SetFontStyle(font.GetFontIndex(), static_cast<signed char>(script_),
                                font.GetBold(), font.GetItalic());
        // Points become twips, then pixels: 12 points are 240 twips.
        attribute_.SetFontSize(renderer_.ToPixels(font.GetSize() * TWIPS_PER_POINT));
        attribute_.SetTextScaleX(measure.scale);
        attribute_.SetColor(color);
        // Each effect is set or cleared, so none stays on from the run before.
        for (const Attribute::Flag effect :
             {Attribute::SHADOW, Attribute::OUTLINE, Attribute::ENGRAVE, Attribute::EMBOSS})
            attribute_.SetFlag(effect, run.effects & effect);
        canvas_.SetAttribute(&attribute_);
        // AddCharacter asks for a code alone, so the face has to be told with each new style.
        renderer_.ownGlyphs_.SetFace(
            {font.GetFontIndex(), font.GetBold(), font.GetItalic(), script_ >= 0});
    }

    // Sets the style before anything else is drawn, then chooses between the mark of a space, an
    // upright character and the buffer. Emphasis flushes, so characters that carry it go out one
    // by one.
    void DrawCharacter(const RenderingItem& item, uint32_t color) {
        if (item.hidden || TextMeasure::IsInvisible(item.code))
            return;
        SetStyle(item, color);
        const RunRenderingInfo& run = GetRun(item);
        const float x = renderer_.ToPixels(item.x);
        const float y = GetBaseline(item);
        if (item.isSpace && renderer_.marks_.spaces) {
            Flush();
            canvas_.DrawChar(char32_t{SPACE_MARK}, x, y);
        } else if (item.upright) {
            DrawUpright(item, x, y);
        } else {
            AddCharacter(item, x, y);
        }
        if (run.emphasisSize > 0 && !item.isSpace && !item.isMark)
            DrawEmphasis(run, x + renderer_.ToPixels(item.advance) / 2, y);
    }

    // In the middle of its square, which stands as far below the baseline as those beside it.
    void DrawUpright(const RenderingItem& item, float x, float y) {
        // The middle of the square lies 0.88 - 0.5 = 0.38 em above the baseline. At 12 points em
        // is 240 twips and the middle 91.2; an advance of 240 gives left = 91.2 - 120 = -28.8 and
        // baseline = 91.2 + 120 = 211.2.
        constexpr float ASCENT = 0.88f;  // of the square, as East Asian fonts have it
        constexpr float MIDDLE = ASCENT - 0.5f;
        constexpr float TWIPS_PER_POINT = 20;
        const qro_renderer::FontSize& font = GetFont(item);
        const float em = font.GetSize() * TWIPS_PER_POINT;
        float left = MIDDLE * em - item.advance / 2;
        float baseline = MIDDLE * em + item.advance / 2;
        // Moves the ink to the opposite corner of the square without mirroring its shape. With an
        // advance of 240 and ink from 20 to 80, left grows by 240 - 40 - 60 = 140, so the middle
        // of the ink goes from 50 to 190, as far from the other side. The baseline does the same
        // about the middle of the height.
        if (changesCorner(item.code)) {
            const qro_graphics::Rect ink = AccentInk::GetBounds(font, item.code);
            left += item.advance - 2 * ink.x - ink.width;
            baseline -= 2 * MIDDLE * em + 2 * ink.y + ink.height;
        }
        // Waiting text has coordinates of the unturned canvas, so it must go before the turn.
        Flush();
        const qro_renderer::CanvasStateGuard state(canvas_);
        canvas_.Translate(x, y);
        canvas_.Rotate(-90);
        canvas_.DrawChar(static_cast<char32_t>(item.code), renderer_.ToPixels(left),
                         renderer_.ToPixels(baseline));
    }

    void DrawCluster(std::span<const RenderingItem> cluster) {
        const RenderingItem& first = cluster.front();
        const RunRenderingInfo& run = GetRun(first);
        SetStyle(first, run.textColor);
        Flush();
        glyphs_.clear();
        letters_.clear();
        // Glyphs and letters are counted apart. Two letters shown by one glyph give one glyph and
        // two letters; a letter that takes two glyphs gives two glyphs and one letter.
        for (const RenderingItem& item : cluster) {
            if (item.glyph >= 0) {
                glyphs_.push_back({static_cast<unsigned int>(item.glyph),
                                   renderer_.ToPixels(item.x), GetBaseline(item)});
            }
            if (!item.isFurtherGlyph)
                letters_ += static_cast<char32_t>(item.code);
        }
        // Readers of PDF files count a vowel sign at the left end to the text before it, unless a
        // mark tells the direction.
        constexpr char32_t RIGHT_TO_LEFT_MARK = 0x200F;
        if (frame_.reversed && frame_.turnsAfterwards && !hasCluster_ && letters_.size() > 1)
            letters_ += RIGHT_TO_LEFT_MARK;
        hasCluster_ = true;
        canvas_.DrawGlyphs(glyphs_, letters_);
        // Leaves glyphDy out, unlike GetBaseline, so a raised first glyph does not lift the
        // emphasis.
        if (run.emphasisSize > 0) {
            DrawEmphasis(run, renderer_.ToPixels(first.x + first.advance / 2),
                         frame_.baseline + renderer_.ToPixels(run.baselineShift));
        }
    }

    // Whoever copies the text gets the character itself.
    bool DrawForOriginal(const RenderingItem& item, float x, float y) {
        // Draws the glyph of the code but hands over the original as its text. Without a glyph it
        // returns before the flush, and the character joins the buffer by its code.
        const unsigned int glyph = canvas_.FindGlyph(static_cast<char32_t>(item.code));
        if (glyph == 0)
            return false;
        Flush();
        const qro_renderer::Canvas::PlacedGlyph placed{glyph, x, y};
        const auto character = static_cast<char32_t>(item.original);
        canvas_.DrawGlyphs({&placed, 1}, {&character, 1});
        return true;
    }

    // Adds to the waiting string if the character stands where that string ends, else begins a new
    // one. A character that the font lacks is drawn alone at its own place, and such a space is
    // not drawn at all.
    void AddCharacter(const RenderingItem& item, float x, float y) {
        constexpr float TOLERANCE = 0.05f;
        const bool isOwnGlyph = renderer_.ownGlyphs_.Has(item.code);
        // As end_ sums up widths and is not set to x again, small differences add up: characters
        // that each stand 0.02 pixels further off join at 0.02 and 0.04, and the one at 0.06
        // begins anew. So no character strays by more than the tolerance.
        if (!isOwnGlyph || y != y_ || std::abs(x - end_) > TOLERANCE)
            Flush();
        if (!isOwnGlyph) {
            if (!item.isSpace)
                canvas_.DrawChar(static_cast<char32_t>(item.code), x, y);
            return;
        }
        if (item.original != 0 && DrawForOriginal(item, x, y))
            return;
        if (text_.empty()) {
            x_ = end_ = x;
            y_ = y;
        }
        text_ += static_cast<char32_t>(item.code);
        // Where the font's space is narrower or wider than the item, the next x misses end_ and
        // the text after the space begins a new string at its right place.
        end_ += renderer_.ToPixels(GetFontAdvance(item));
    }

    // The canvas gives a space the width that its font has, also one that is balanced with East
    // Asian text.
    float GetFontAdvance(const RenderingItem& item) const {
        if (!item.isSpace || !renderer_.compatSpaceWidth_)
            return item.advance;
        // The measured width comes without the horizontal scale of the run: 60 at a scale of 0.8
        // counts as 48.
        const RunMeasure& measure = *GetRun(item).measure;
        return renderer_.runMeasurer_->GetCharacterWidth(measure,
                                                         static_cast<char16_t>(item.code)) *
               measure.scale;
    }

    // Takes the middle of the character and its baseline in pixels. Marks other than those listed
    // draw nothing.
    void DrawEmphasis(const RunRenderingInfo& run, float x, float y) {
        enum Emphasis : int { DOT = 1, COMMA = 2, CIRCLE = 3, UNDER_DOT = 4 };
        Flush();
        const float size = renderer_.ToPixels(run.emphasisSize);
        const float offset = renderer_.ToPixels(run.emphasisOffset);
        renderer_.SetLine(run.textColor, size / 4, StrokeType::SOLID);
        switch (run.measure->emphasisMark) {
            case DOT:
                canvas_.FillCircle(x, y - offset, size);
                break;
            case COMMA:
            case CIRCLE:
                canvas_.DrawCircle(x, y - offset, size);
                break;
            case UNDER_DOT:
                canvas_.FillCircle(x, y + offset, size);
                break;
        }
        // style_ still counts the text attribute as set, so SetStyle would not bring it back after
        // the line settings above.
        canvas_.SetAttribute(&attribute_);
    }

    // Draws up to two things on top of each other: the arrow, if tabs are marked, and the row of
    // characters that fills the tab.
    void DrawTab(const RenderingItem& item) {
        if (item.advance <= 0)
            return;
        const RunRenderingInfo& run = GetRun(item);
        const float x = renderer_.ToPixels(item.x);
        const float y = frame_.baseline + renderer_.ToPixels(run.baselineShift);
        const auto measure = [&](char16_t c) {
            return renderer_.runMeasurer_->GetCharacterWidth(*run.measure, c) * run.measure->scale;
        };
        if (renderer_.marks_.tabs) {
            const char16_t arrow = frame_.reversed ? u'←' : u'→';
            const float width = measure(arrow);
            SetStyle(item, BLACK);
            Flush();
            // An arrow that fits is centred: 200 wide in 300, it starts 50 further on. A wider one
            // is squeezed to the tab: 200 in 50 gets a quarter of the scale, which is then put
            // back because style_ does not record it.
            if (width <= item.advance) {
                canvas_.DrawChar(char32_t{arrow}, x + renderer_.ToPixels(item.advance - width) / 2,
                                 y);
            } else {
                const float scale = attribute_.GetTextScaleX();
                attribute_.SetTextScaleX(scale * item.advance / width);
                canvas_.SetAttribute(&attribute_);
                canvas_.DrawChar(char32_t{arrow}, x, y);
                attribute_.SetTextScaleX(scale);
                canvas_.SetAttribute(&attribute_);
            }
        }
        // A plain tab has itself as its code; any other code is the character to fill with.
        if (item.code == u'\t')
            return;
        const float width = measure(static_cast<char16_t>(item.code));
        // Only whole characters count, and what is left is shared between both ends: 700 with a
        // width of 60 gives 11 characters and a rest of 40, so the row starts 20 in.
        const int count = width > 0 ? static_cast<int>(item.advance / width) : 0;
        if (count <= 0)
            return;
        SetStyle(item, run.textColor);
        // The buffer is overwritten below, so text that waits under the same style has to go
        // first.
        Flush();
        const float rest = item.advance - width * static_cast<float>(count);
        text_.assign(count, static_cast<char32_t>(item.code));
        x_ = x + renderer_.ToPixels(rest) / 2;
        y_ = y;
        Flush();
    }

    WriteBaseRenderer& renderer_;
    qro_renderer::Canvas& canvas_;
    Attribute& attribute_;
    // Kept by reference, like the renderer, so the frame must outlive the painter.
    const TextFrame& frame_;
    const int script_;
    Style style_;

    // Characters that wait for their fellows, from (x_, y_) up to end_.
    std::u32string text_;
    float x_ = 0;
    float y_ = 0;
    float end_ = 0;

    // Stays set for the rest of the text, so at most its first cluster gets the direction mark.
    bool hasCluster_ = false;
    // Of the current cluster.
    std::vector<qro_renderer::Canvas::PlacedGlyph> glyphs_;
    // The text that the glyphs stand for; its length may differ from theirs.
    std::u32string letters_;
};

// Reversing turns the order of clusters, not the order within one: a letter, its accent and a
// second letter are drawn as the second letter, then the first with its accent. The accent must
// stay behind its letter, because Draw decides by the first item.
void WriteBaseRenderer::DrawRenderingItems(const TextFrame& frame, int script) {
    ItemPainter painter(*this, frame, script);
    const std::span<const RenderingItem> items = text_.items;
    const auto belongsToPrevious = [&](size_t index) {
        return index < items.size() && items[index].BelongsToPrevious();
    };
    if (frame.reversed) {
        for (size_t end = items.size(); end > 0;) {
            size_t start = end - 1;
            // Stops at item 0 even if that claims to belong to a previous one; it then leads its
            // own cluster, as it does in the forward loop.
            while (start > 0 && belongsToPrevious(start))
                --start;
            painter.Draw(items.subspan(start, end - start));
            end = start;
        }
    } else {
        for (size_t start = 0; start < items.size();) {
            size_t end = start + 1;
            while (belongsToPrevious(end))
                ++end;
            painter.Draw(items.subspan(start, end - start));
            start = end;
        }
    }
    painter.Flush();
}

}  // namespace qro_write_ctrl
