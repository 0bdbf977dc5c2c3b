/*
 * Turns one text layout into a list of items to draw and a list of runs that hold their
 * formatting. Build walks the layout with the pen of TextWalker, and the methods here add items
 * for text, tabs, breaks, note numbers and inline shapes. Items refer to their run by index, so a
 * run has to be there before its first item. A run is split where a comment or an underlined word
 * begins or ends. Accents are settled as they arrive, which can change the letter that was added
 * before them.
 */
#include "write/ctrl/render/ItemBuilder.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "base/environment/Environment.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/CompatSpaceWidth.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/model/Shape.h"
#include "text/TextUtils.h"
#include "text/formats/Underline.h"
#include "text/measure/FontSizeStorage.h"
#include "text/measure/RunFontsSize.h"
#include "text/nodes/AnnotationRangeReader.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/render/AccentInk.h"
#include "write/ctrl/render/CommentRange.h"
#include "write/ctrl/render/RenderingUtils.h"
#include "write/ctrl/render/UprightCharacters.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/Tab.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/SoftHyphenNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_renderer::Attribute;
using qro_renderer::StrokeType;
using qro_text_ctrl::CharInfo;
using qro_write::CompatibilityProperties;

namespace {

// ARGB, by the value of the run format. 0 is no highlight.
constexpr std::array<uint32_t, 17> HIGHLIGHT_COLORS = {
    0,          0xFF000000, 0xFF0000FF, 0xFF00FFFF, 0xFF00FF00, 0xFFFF00FF,
    0xFFFF0000, 0xFFFFFF00, 0xFFFFFFFF, 0xFF00008B, 0xFF008B8B, 0xFF006400,
    0xFF800080, 0xFF8B0000, 0xFF808000, 0xFFA9A9A9, 0xFFD3D3D3,
};

// A relief rules out the other effects.
unsigned int GetEffects(const qro_write_filter::RunFormatResolver& format) {
    if (format.IsEmboss())
        return Attribute::EMBOSS;
    if (format.IsImprint())
        return Attribute::ENGRAVE;
    return (format.IsShadow() ? Attribute::SHADOW : 0) |
           (format.IsOutline() ? Attribute::OUTLINE : 0);
}

// 0 for a character that has none.
uint32_t GetMirrorImage(uint32_t code) {
    auto* attributes = qro_base::Environment::GetInstance()->GetCharacterAttributes();
    if (!attributes || code > 0xFFFF)
        return 0;
    const char16_t image = attributes->GetMirrorChar(static_cast<char16_t>(code));
    return image != code ? image : 0;
}

// Documents without compatibility settings count as not underlining them.
bool UnderlinesTrailingSpaces(const qro_write::Document& document) {
    const CompatibilityProperties* settings =
        document.GetDocProperties().GetCompatibilityProperties();
    return settings && settings->GetUlTrailSpace();
}

}  // namespace

// The last text in a block has no length limit, and its trailing spaces are decorated only if the
// document asks for it. Elsewhere the length is that of the layout along the text direction, and
// trailing spaces are decorated.
WriteBaseRenderer::ItemBuilder::ItemBuilder(WriteBaseRenderer& renderer,
                                            const qro_text_ctrl::TextLayout& layout,
                                            const ParagraphRenderingInfo& info,
                                            const TextRenderingInfo& place)
    : TextWalker(*renderer.paragraphReader_, MakePenSettings(renderer, layout, info),
                 {.origin = place.offset,
                  .rightLimit = place.tabLimit,
                  .itemLength =
                      place.lastInBlock ? UNBOUNDED : FlowAxis(info.direction).GetLength(layout)},
                 {.alignment = info.alignment,
                  .count = layout.GetAlignCount(),
                  .width = place.gap,
                  .start = place.gapStart}),
      renderer_(renderer),
      layout_(layout),
      info_(info),
      place_(place),
      runs_(renderer.text_.runs),
      items_(renderer.text_.items),
      decoratesTrailingSpaces_(!place.lastInBlock || UnderlinesTrailingSpaces(renderer.document_)) {
    // The lists come from the renderer and may still hold the text built before. Run indexes have
    // to start at 0 again.
    runs_.clear();
    items_.clear();
}

// Called for an argument of the base class, before the members here are set, and so gets the
// renderer, layout and info as parameters.
TextPen::Settings WriteBaseRenderer::ItemBuilder::MakePenSettings(
    const WriteBaseRenderer& renderer, const qro_text_ctrl::TextLayout& layout,
    const ParagraphRenderingInfo& info) {
    TextPen::Settings settings(*renderer.runMeasurer_, renderer.document_.GetDocProperties());
    settings.balance = renderer.compatSpaceWidth_.get();
    settings.gridPitch = renderer.gridCharPitch_;
    settings.fillsGrid = renderer.snapToChars_;
    settings.tabs = info.tabs;
    settings.numberLabel = layout.IsNodeOwner();
    return settings;
}

void WriteBaseRenderer::ItemBuilder::Build() {
    Walk(layout_);
    Finish();
}

void WriteBaseRenderer::ItemBuilder::BeginCharacter() {
    bool commentChanged = false;
    // Has to come before the branches below, because BeginRun and UpdateComments both take the
    // comments from the reader as it stands at this position.
    if (renderer_.annotationReader_)
        renderer_.annotationReader_->Read(commentChanged, c_.pos);
    // The first character has to take this branch, since the other one reads runs_.back().
    if (BeginsRun()) {
        BeginRun();
    } else if (commentChanged || MeetsWordEdge()) {
        CloseRun();
        // The formatting stays the same, so the run is copied and not measured again. The copy
        // still has the end of the closed run, which becomes its start. push_back accepts an
        // element of the same vector, even when it has to grow.
        runs_.push_back(runs_.back());
        runs_.back().start = runs_.back().end;
        UpdateComments(runs_.back());
        UnderlineWord(runs_.back());
    }
}

// They took room if the view shows them, also where they aren't drawn.
bool WriteBaseRenderer::ItemBuilder::ShowsSoftHyphens() const {
    const FormattingMarks& marks = renderer_.renderContext_.session->GetFormattingMarks();
    return marks.showSoftHyphenMarks || marks.showAllMarks;
}

// The old run is closed first, while it is still the last in the list. The pen gets the new
// measure before its place is read for the start.
void WriteBaseRenderer::ItemBuilder::BeginRun() {
    CloseRun();
    const RunMeasure& measure = renderer_.runMeasurer_->Measure(
        renderer_.formatResolver_->GetRunResolver(), reader_, nodeType_, place_.fontScale, c_);
    pen_.BeginRun(measure);
    runs_.push_back(Decorate(measure));
    runs_.back().start = pen_.x + widened_;
    UnderlineWord(runs_.back());
}

// True when the current stroke doesn't fit the character: a space under a line, or a letter
// without one. In "ab cd" this happens at the space and at the "c", which makes three runs.
bool WriteBaseRenderer::ItemBuilder::MeetsWordEdge() const {
    const RunRenderingInfo& run = runs_.back();
    return run.underlinesWords &&
           TextMeasure::IsSpace(c_.code) == (run.underlineStroke != StrokeType::NO_LINE);
}

void WriteBaseRenderer::ItemBuilder::UnderlineWord(RunRenderingInfo& run) const {
    if (run.underlinesWords)
        run.underlineStroke =
            TextMeasure::IsSpace(c_.code) ? StrokeType::NO_LINE : StrokeType::SOLID;
}

// Gathers the formatting in the order in which it is needed. Plain text returns early, with
// effects, highlight, shade and comments, but without the colour and underline of its own format.
RunRenderingInfo WriteBaseRenderer::ItemBuilder::Decorate(const RunMeasure& measure) const {
    const qro_write_filter::RunFormatResolver& format = renderer_.formatResolver_->GetRunResolver();
    const qro_common::ColorScheme* scheme = renderer_.colorScheme_;
    RunRenderingInfo run;
    run.measure = &measure;
    run.strike = format.IsStrike();
    // A single strike wins when the format has both.
    run.doubleStrike = !run.strike && format.IsDoubleStrike();
    run.effects = GetEffects(format);
    const int highlight = format.GetHightlightColor();
    // Values outside the table leave the run without a highlight.
    if (highlight > 0 && highlight < static_cast<int>(HIGHLIGHT_COLORS.size()))
        run.highlightColor = HIGHLIGHT_COLORS[highlight];
    UpdateComments(run);

    const int shadeIndex = format.GetShadeIndex();
    const qro_write::Shade* shade =
        shadeIndex >= 0 ? renderer_.formats_.GetShades().Get(shadeIndex) : nullptr;
    if (shade)
        RenderingUtils::SetShadeFormat(*shade, run.shade, scheme);
    if (info_.plain)
        return run;

    // Automatic text has to stand out from the run's own shade.
    const BackgroundGuard background(renderer_, shade);
    qro_common::Color color;
    format.ResolveColor(color);
    // Resolved while the guard is in place, since GetBackgroundColor depends on it. The underline
    // may take over this colour further down, so it has to be known by then.
    run.textColor = GetRunColor(color, renderer_.GetBackgroundColor(), scheme);
    const int underlineIndex = format.GetUnderlineIndex();
    if (underlineIndex < 0)
        return run;
    const qro_text::Underline& underline = *renderer_.formats_.GetUnderlines().Get(underlineIndex);
    if (underline.GetType() <= qro_text::Underline::NONE)
        return run;
    // For an underline of words this is only a first value. UnderlineWord replaces it with a solid
    // line or none, depending on the character.
    run.underlineStroke =
        RenderingUtils::ConvertTextStrokeType(static_cast<uint8_t>(underline.GetType()));
    run.underlinesWords = underline.GetType() == qro_text::Underline::WORDS;
    run.underlineColor = underline.GetColor().IsAutomatic()
                             ? run.textColor
                             : RenderingUtils::GetColor(scheme, underline.GetColor());
    return run;
}

// The casts rely on the reader holding nothing but CommentRange objects. Without a reader, the run
// keeps what it had.
void WriteBaseRenderer::ItemBuilder::UpdateComments(RunRenderingInfo& run) const {
    const qro_text_ctrl::AnnotationRangeReader* reader = renderer_.annotationReader_.get();
    if (!reader)
        return;
    run.comment = static_cast<const CommentRange*>(reader->GetAnnotationRange());
    run.startedComment = static_cast<const CommentRange*>(reader->GetStartedAnnotationRange());
    run.endedComment = static_cast<const CommentRange*>(reader->GetEndedAnnotationRange());
}

// Callers give places as the pen knows them, and the widening by gaps is added here, so they
// mustn't add it themselves. An item counts as a mark unless the caller clears that, as AddText
// does. The reference holds only until the next item is added, because the list may move.
RenderingItem& WriteBaseRenderer::ItemBuilder::AddItem(RenderingItem::Kind kind, float x,
                                                       float advance) {
    RenderingItem& item = items_.emplace_back();
    item.kind = kind;
    item.fontClass = static_cast<uint8_t>(c_.charType);
    item.isMark = true;
    item.runIndex = static_cast<int>(runs_.size()) - 1;
    item.pos = c_.pos;
    item.x = item.selX = x + widened_;
    item.advance = item.selWidth = advance;
    return item;
}

// An item takes the small-capital font only if the mapping changed its character. With small
// capitals, "a" becomes a small "A", while a typed "A" stays as it is and keeps the full size. The
// check for smallCapitalFonts also protects GetFont, which dereferences that pointer for such
// items.
void WriteBaseRenderer::ItemBuilder::SetCode(RenderingItem& item, uint32_t code) const {
    const RunMeasure& measure = *runs_.back().measure;
    item.code = measure.MapCase(code);
    item.smallCapital = item.code != code && measure.smallCapitalFonts;
}

const qro_renderer::FontSize& WriteBaseRenderer::ItemBuilder::GetFont(
    const RenderingItem& item) const {
    const RunMeasure& measure = *runs_[item.runIndex].measure;
    const qro_text_ctrl::RunFontsSize& fonts =
        item.smallCapital ? *measure.smallCapitalFonts : *measure.fonts;
    return renderer_.renderContext_.fontSizeStorage->Get(fonts.GetFontSizeIndex(item.fontClass));
}

// Fonts that have the letter with its accent know the right place. For the others the accent is
// drawn by itself.
void WriteBaseRenderer::ItemBuilder::JoinAccent() {
    RenderingItem& accent = items_.back();
    // Passes over hidden items, which are accents already joined to their letter. A further accent
    // can thus combine with the result: after "e" and a circumflex have become one letter, an
    // acute is tried with that letter.
    const auto letter = std::find_if(items_.rbegin() + 1, items_.rend(),
                                     [](const RenderingItem& item) { return !item.hidden; });
    auto* attributes = qro_base::Environment::GetInstance()->GetCharacterAttributes();
    // With nothing suitable before it, the accent stays an ordinary item at the pen's place.
    // Shaped glyphs are left alone, as shaping has placed their accents.
    if (!attributes || letter == items_.rend() || letter->kind != RenderingItem::CHARACTER ||
        letter->glyph >= 0 || letter->isSpace)
        return;
    // An accent from another run may differ in colour or font, and joining it would lose that.
    const uint32_t both =
        letter->runIndex == accent.runIndex ? attributes->Compose(letter->code, accent.code) : 0;
    // By itself, it would stand above the letter in place of growing out of it.
    constexpr uint32_t HORN = 0x031B;
    if (both != 0 && (accent.code == HORN ||
                      AccentInk::HasSameFont(GetFont(*letter), letter->code, both))) {
        // The letter's item now shows both. The accent's item stays in the list, hidden, so its
        // position in the text still has an item.
        letter->code = both;
        accent.hidden = true;
    } else {
        PlaceAccent(accent);
    }
}

// In the middle over its letter or under it, beyond the accents that are there already.
void WriteBaseRenderer::ItemBuilder::PlaceAccent(RenderingItem& accent) {
    constexpr float GAP = 0.05f;  // of the font size
    constexpr float TWIPS_PER_POINT = 20;
    // The list is one longer than after the last placed accent if this one follows directly, and
    // then the known bounds still hold. If that accent left end at 6, the next makes the size 7,
    // and 7 - 1 = 6 matches. Any other item in between leads to a new search.
    if (accented_.end != items_.size() - 1)
        accented_ = FindAccentedLetter();
    accented_.end = items_.size();
    // Has to come before the font and ink are read, because it can change the accent's font.
    if (accented_.isFound)
        ShareFont(accent);
    const float em = GetFont(accent).GetSize() * TWIPS_PER_POINT;
    const qro_graphics::Rect ink = GetInk(accent);
    if (ink.width <= 0 || !accented_.isFound)
        return;
    // The ink seldom begins at the item's origin, so the offset of its centre is subtracted to
    // bring it to the letter's middle.
    accent.x = accented_.middle - (ink.x + ink.width / 2);
    // Heights are negative above the baseline, and a positive glyphDy moves the glyph up. At 12
    // points em is 240 and the gap 12. If the accent's ink ends at -120 over a letter that reaches
    // -150, it is raised by -120 + 162 = 42. An accent below the letter is lowered in the same
    // way. One that is neither clearly above nor below keeps its height, and none is moved closer
    // to the letter.
    if (ink.y + ink.height < -0.3f * em)
        accent.glyphDy = std::max(0.f, ink.y + ink.height - (accented_.top - GAP * em));
    else if (ink.y > -0.1f * em)
        accent.glyphDy = -std::max(0.f, accented_.bottom + GAP * em - ink.y);
    // The bounds grow by the accent just placed, so the next one on the same side goes beyond it.
    accented_.top = std::min(accented_.top, ink.y - accent.glyphDy);
    accented_.bottom = std::max(accented_.bottom, ink.y + ink.height - accent.glyphDy);
}

WriteBaseRenderer::ItemBuilder::AccentedLetter
WriteBaseRenderer::ItemBuilder::FindAccentedLetter() {
    // Goes back from the item before the accent, taking in the ink of other accents until it meets
    // the letter. A shaped glyph or anything but a character ends the search without one.
    AccentedLetter letter;
    const RenderingItem& accent = items_.back();
    for (auto item = items_.rbegin() + 1; item != items_.rend(); ++item) {
        if (item->hidden)
            continue;
        if (item->kind != RenderingItem::CHARACTER || item->glyph >= 0)
            break;
        const bool isLetter = !TextMeasure::IsAccent(item->code);
        // Tries for one font that has both letter and accent, once for each letter. This precedes
        // GetInk, as the letter is then measured in the font found.
        if (isLetter && item->accentFont < 0 && !item->upright && !item->isSpace) {
            AccentInk::FindSharedFont(GetFont(*item), item->code, accent.code, item->accentFont,
                                      item->accentStretch);
        }
        const qro_graphics::Rect ink = GetInk(*item);
        letter.top = std::min(letter.top, ink.y - item->glyphDy);
        letter.bottom = std::max(letter.bottom, ink.y + ink.height - item->glyphDy);
        if (!isLetter)
            continue;
        letter.isFound = true;
        // Turns the reverse iterator into a plain index. With 5 items, the one before the last is
        // 4 steps from rend, which gives 3. An index stays valid when the list grows.
        letter.index = static_cast<size_t>(items_.rend() - item) - 1;
        letter.middle = item->x + ink.x + ink.width / 2;
        break;
    }
    return letter;
}

// Lets the accent be drawn as one with its letter. This needs the same run, a shared font that has
// the accent, and no gap in the chain: the item before must be the letter itself or belong to the
// one before it.
void WriteBaseRenderer::ItemBuilder::ShareFont(RenderingItem& accent) {
    const RenderingItem& letter = items_[accented_.index];
    const RenderingItem& previous = items_[items_.size() - 2];
    if (letter.accentFont < 0 || letter.runIndex != accent.runIndex ||
        (&previous != &letter && !previous.BelongsToPrevious()) ||
        !AccentInk::HasCharacter(letter.accentFont, accent.code))
        return;
    accent.joinsLetter = true;
    accent.accentFont = letter.accentFont;
    accent.accentStretch = letter.accentStretch;
    // GetFont derives size and style from these two, so they have to match the letter's, or the
    // accent would be sized differently.
    accent.fontClass = letter.fontClass;
    accent.smallCapital = letter.smallCapital;
}

// The bounds are relative to the item's origin. A shared font keeps the size and style of the
// item's own font, and the stretch applies to the width alone.
qro_graphics::Rect WriteBaseRenderer::ItemBuilder::GetInk(const RenderingItem& item) const {
    const qro_renderer::FontSize& font = GetFont(item);
    if (item.accentFont < 0)
        return AccentInk::GetBounds(font, item.code);
    qro_graphics::Rect ink = AccentInk::GetBounds(
        {item.accentFont, font.GetSize(), font.GetBold(), font.GetItalic()}, item.code);
    ink.x *= item.accentStretch;
    ink.width *= item.accentStretch;
    return ink;
}

// Takes no room and isn't drawn, but still gives the character an item, which counts for the
// selection if it starts a cluster.
void WriteBaseRenderer::ItemBuilder::AddInvisibleText() {
    RenderingItem& item = AddItem(RenderingItem::CHARACTER, pen_.x, 0);
    item.hidden = true;
    SetCode(item, c_.code);
    item.countsForSelection = c_.HasFlag(CharInfo::CLUSTER_START);
}

void WriteBaseRenderer::ItemBuilder::AddText(const TextPen::Glyph& glyph) {
    const RunMeasure& measure = *runs_.back().measure;
    // A soft hyphen at which the word is divided is an ordinary character. Elsewhere it is just
    // the mark of one.
    const RenderingItem::Kind kind = nodeType_ == qro_text::NODE_SOFT_HYPHEN && !DividesWord()
                                         ? RenderingItem::SOFT_HYPHEN
                                         : RenderingItem::CHARACTER;
    const float width = glyph.width * measure.scale;
    RenderingItem& item = AddItem(kind, glyph.x, width);
    // The selection covers the whole advance, while the item's own advance is just the scaled
    // width of the glyph.
    item.selWidth = glyph.advance;
    item.isMark = false;
    item.isSpace = TextMeasure::IsSpace(c_.code);
    SetCode(item, c_.code);
    if (c_.charType == CharacterType::TYPE_EAST_ASIAN) {
        item.upright = (info_.direction == qro_text::TextDirectionValue::LR_TB_V ||
                        info_.direction == qro_text::TextDirectionValue::TB_RL_V) &&
                       standsUpright(c_.code);
        // Centres the glyph in its grid cell: a width of 240 in an advance of 300 moves it by 30.
        if (pen_.FillsCells())
            item.x += (glyph.advance - width) / 2;
    }
    if (c_.HasFlag(CharInfo::MIRRORED) && !c_.HasFlag(CharInfo::SHAPED))
        item.original = GetMirrorImage(c_.code);
    if (DividesWord())
        item.original = qro_write::SoftHyphenNode::GetPlainCharacter();
    if (c_.HasFlag(CharInfo::SHAPED)) {
        // Offsets are hundredths of the font size.
        constexpr float TWIPS_PER_POINT = 20;
        // At 12 points a unit is 12 * 20 / 100 = 2.4 twips, so an offset of 50 becomes 120. The
        // horizontal scale of the run applies to glyphDx and not to glyphDy.
        const float unit = measure.fonts->GetSize() * TWIPS_PER_POINT / 100;
        item.glyph = c_.glyph;
        item.glyphDx = c_.glyphMetrics[0] * unit * measure.scale;
        item.glyphDy = c_.glyphMetrics[1] * unit;
        // When several glyphs stand for one character, the later ones are marked here. They take
        // room only if they have an advance of their own.
        item.isFurtherGlyph = !c_.isCharacter;
        item.takesRoom = c_.isCharacter || c_.glyphMetrics[2] != 0;
        item.countsForSelection = c_.HasFlag(CharInfo::CLUSTER_START);
        item.moreGlyphs = c_.GetExtraGlyphCount();
        item.coveredCharacters = c_.GetExtraCharacterCount();
    }
    // Needs the item's code and font class to be set already. JoinAccent adds no item, so the
    // reference is still good afterwards.
    if (item.glyph < 0 && TextMeasure::IsAccent(c_.code))
        JoinAccent();
    usedFonts_.Add(c_.charType);
    item.selWidth += TakeGap();
    // Letters move the decorated end along with them. Spaces that are decorated can move it up to
    // place_.room and not back: with a room of 5000 and an end of 5200, it stops at 5000.
    const float end = pen_.x + widened_;
    // Spaces hang over the end of the line, where no lines and colours follow them.
    if (!item.isSpace)
        decoratedEnd_ = end;
    else if (decoratesTrailingSpaces_ || c_.HasFlag(CharInfo::MIRRORED) != info_.rightToLeft)
        decoratedEnd_ = std::max(decoratedEnd_, std::min(end, place_.room));
}

// Called before the pen has passed the tab, which is why the step's width is added to find the
// decorated end. A tab without a stop gets no leader.
void WriteBaseRenderer::ItemBuilder::AddTab(const TextPen::TabStep& step) {
    RenderingItem& item = AddItem(RenderingItem::TAB, pen_.x, step.width);
    item.isSpace = true;
    item.code =
        TextMeasure::LeaderChar(step.stop ? step.stop->GetLeader() : qro_write::TabValue::NONE);
    usedFonts_.Add();
    decoratedEnd_ = pen_.x + step.width + widened_;
}

// Leaves decoratedEnd_ as it is, so underlines and shades don't reach over the mark.
void WriteBaseRenderer::ItemBuilder::AddBreak(char16_t mark, float x, float width) {
    const RenderingItem::Kind kind = mark == TextPen::LINE_BREAK_MARK ? RenderingItem::LINE_BREAK
                                     : mark == TextPen::PARAGRAPH_MARK
                                         ? RenderingItem::PARAGRAPH_MARK
                                         : RenderingItem::BREAK;
    AddItem(kind, x, width).code = mark;
}

// Adds one item for each character of the number, all at the text position of the reference. A
// reference with a custom mark adds nothing here.
void WriteBaseRenderer::ItemBuilder::AddNoteNumber() {
    const auto& node = static_cast<const qro_write::NoteRefNode&>(*reader_.GetRunNode());
    if (node.GetCustomMark())
        return;
    const RunMeasure& measure = *runs_.back().measure;
    // The pen stands still during the loop and passes the whole number at once afterwards, so the
    // characters need a place of their own.
    float x = pen_.x;
    for (const char16_t c : node.GetNote()->GetNumberText()) {
        const float width = renderer_.runMeasurer_->GetCharacterWidth(measure, c) * measure.scale;
        RenderingItem& item = AddItem(RenderingItem::CHARACTER, x, width);
        // The class comes from the character of the number, not from the one that stands for the
        // note in the text, because it selects the font.
        item.fontClass = CharacterType::charTypes[c] & CharacterType::TYPE_MASK;
        SetCode(item, c);
        x += width;
    }
    pen_.AddNoteNumber(node.GetNote()->GetNumberText());
    usedFonts_.Add();
    // The number counts as one character for distributed text: a single gap follows its last item,
    // and none goes between the digits.
    if (!items_.empty() && info_.alignment == qro_common::JCValue::DISTRIBUTE)
        items_.back().selWidth += TakeGap();
    decoratedEnd_ = pen_.x + widened_;
}

// A shape that isn't shown inline, or has no layout yet, takes no room at all.
void WriteBaseRenderer::ItemBuilder::AddShape() {
    const qro_drawing_ctrl::ShapeLayout* layout = FindInlineShape();
    if (!layout)
        return;
    // Can move the pen, so x is read after it. LeaveCells has to wait until the object has been
    // passed.
    AlignToGrid();
    const float width = GetShapeLength(*layout, info_.direction);
    const float x = pen_.x;
    pen_.AddObject(width);
    RenderingItem& item = AddItem(RenderingItem::INLINE_OBJECT, x, width);
    // The distance that the pen really went, which can be more than the width of the shape.
    item.selWidth = pen_.x - x;
    item.shape = layout;
    LeaveCells();
    usedFonts_.Add();
    item.selWidth += TakeGap();
    decoratedEnd_ = pen_.x + widened_;
}

// Gives null for hidden shapes and for floating ones in the main flow or in a table. In other text
// outside tables, a floating shape is treated as an inline one.
const qro_drawing_ctrl::ShapeLayout* WriteBaseRenderer::ItemBuilder::FindInlineShape() const {
    const auto& node = static_cast<const qro_write::ShapeNode&>(*reader_.GetRunNode());
    const qro_write::ShapePosition& position = node.GetShapePosition();
    const bool isFloating = position.GetWrapType() != qro_write::ShapePositionValue::INLINE;
    const ShapeLayoutCache* layouts = renderer_.renderContext_.viewShapeLayouts;
    if (position.GetHidden() || !layouts ||
        (isFloating && (IsInMainFlow() || !renderer_.tables_.IsEmpty())))
        return nullptr;
    const qro_write::DrawingContainer* drawing = renderer_.GetDrawingContainer();
    const qro_drawing::Shape* shape = drawing ? drawing->FindShape(node.GetShapeId()) : nullptr;
    return shape ? static_cast<const qro_drawing_ctrl::ShapeLayout*>(layouts->Find(shape))
                 : nullptr;
}

// Inside a table this is false even in the body, so FindInlineShape checks for tables separately.
bool WriteBaseRenderer::ItemBuilder::IsInMainFlow() const {
    if (!renderer_.tables_.IsEmpty() || !reader_.GetRoot())
        return false;
    const int root = reader_.GetRoot()->GetNodeType();
    return root == qro_text::NODE_BODY || root == qro_text::NODE_HEADER ||
           root == qro_text::NODE_FOOTER;
}

}  // namespace qro_write_ctrl
