/*
 * Folds the formats of a stretch of text into one run record and one paragraph record, where a
 * field whose values differ falls back to what a new record holds. Add drives a reader from run to
 * run; ReadRun and ReadParagraph turn its present state into records, and Merge folds those into
 * run_ and paragraph_. These members outlast a call, so several parts can be added before Get
 * hands out the sum. KeepChanges goes the other way and blanks what a dialog gave back unchanged.
 * Both directions go by the same two field tables, while size, colour and the underline pointer
 * are handled by hand.
 */
#include "write/ctrl/editing/formats/TextFormatStatus.h"

#include <algorithm>
#include <utility>

#include "base/characters/CharacterType.h"
#include "fonts/FontManager.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/formats/HighlightPalette.h"
#include "write/ctrl/editing/formats/StatusFields.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/model/Document.h"
#include "write/model/formats/Frame.h"
#include "write/model/resolvers/ShownFont.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_text::RunFonts;

namespace {

// A plain field added to RunFormatStatus must be listed here too, or a merge would keep the first
// run's value as if it were common. Size and colour are absent because a flag of their own says
// whether they are mixed.
constexpr std::tuple RUN_FIELDS{
    &RunFormatStatus::fontIndex, &RunFormatStatus::styleIndex,
    &RunFormatStatus::bold,      &RunFormatStatus::italic,
    &RunFormatStatus::strike,    &RunFormatStatus::doubleStrike,
    &RunFormatStatus::outline,   &RunFormatStatus::shadow,
    &RunFormatStatus::emboss,    &RunFormatStatus::emphasis,
    &RunFormatStatus::imprint,   &RunFormatStatus::rightToLeft,
    &RunFormatStatus::vertAlign, &RunFormatStatus::allCaps,
    &RunFormatStatus::smallCaps, &RunFormatStatus::underlineIndex,
    &RunFormatStatus::spacing,   &RunFormatStatus::width,
    &RunFormatStatus::position,  &RunFormatStatus::highlightIndex,
};

// The indents are compared one by one here; KeepChanges joins them again.
constexpr std::tuple PARAGRAPH_FIELDS{
    &ParagraphFormatStatus::align,        &ParagraphFormatStatus::outlineLevel,
    &ParagraphFormatStatus::left,         &ParagraphFormatStatus::right,
    &ParagraphFormatStatus::firstLine,    &ParagraphFormatStatus::spacingBefore,
    &ParagraphFormatStatus::spacingAfter, &ParagraphFormatStatus::spacingLine,
    &ParagraphFormatStatus::spacingRule,  &ParagraphFormatStatus::templateCode,
    &ParagraphFormatStatus::styleIndex,   &ParagraphFormatStatus::dropCap,
    &ParagraphFormatStatus::bidi,
};

// Whether the user works in Chinese, Japanese or Korean.
bool isEastAsianInterface() {
    constexpr int LANGUAGES[] = {4, 18, 1028, 1041, 1042, 2052, 2066, 4100, 5124, 31748};
    const auto* fonts = qro_common::FontManager::instance;
    // Without a font manager the answer is no, and the hint alone decides about the slot.
    return fonts && std::find(std::begin(LANGUAGES), std::end(LANGUAGES), fonts->GetUILangCode()) !=
                        std::end(LANGUAGES);
}

// For what holds no characters.
RunFonts::SLOT getFontSlotOfHint(int hint) {
    // The interface language is asked first, so with an East Asian one even a run hinted HINT_CS
    // gives the East Asian font.
    if (isEastAsianInterface() || hint == RunFonts::HINT_EAST_ASIA)
        return RunFonts::EAST_ASIA;
    constexpr int HINT_ASCII = 3;
    if (hint == RunFonts::HINT_CS)
        return RunFonts::CS;
    return hint == HINT_ASCII ? RunFonts::ASCII : RunFonts::H_ANSI;
}

// Dialogs know colours as they are shown, and give back those.
bool looksLike(const qro_common::Color& color, const qro_common::Color& other) {
    // An automatic colour never equals a fixed one, even if both come out as the same ARGB value.
    return color.IsAutomatic() == other.IsAutomatic() &&
           color.GetARGB(nullptr, nullptr).ToArgb32() == other.GetARGB(nullptr, nullptr).ToArgb32();
}

bool isDrawn(const qro_text::Underline* underline) {
    return underline && underline->GetType() > qro_text::Underline::NONE;
}

// Their colours are opaque.
bool looksLike(const qro_text::Underline* underline, const qro_text::Underline* other) {
    // Two underlines that are not drawn are equal whatever their colours. Past this test both
    // pointers are known not to be null.
    if (!isDrawn(underline) || !isDrawn(other))
        return isDrawn(underline) == isDrawn(other);
    const qro_common::Color& color = underline->GetColor();
    const qro_common::Color& otherColor = other->GetColor();
    return underline->GetType() == other->GetType() &&
           color.IsAutomatic() == otherColor.IsAutomatic() &&
           color.GetARGB(nullptr, nullptr).ToRgb() == otherColor.GetARGB(nullptr, nullptr).ToRgb();
}

}  // namespace

ParagraphFormatStatus ReadParagraphLook(qro_write_filter::WriteFormatResolveHandler& resolver) {
    constexpr float TWIPS_PER_POINT = 20;
    auto& formats = resolver.GetParagraphResolver();
    // Set before the getters are called, so that one that depends on it sees the size of this
    // paragraph: 12 points give 240.
    formats.paragraphCharacterWidth = resolver.GetRunResolver().GetSize() * TWIPS_PER_POINT;
    const bool rightToLeft = formats.IsBidi();
    ParagraphFormatStatus status;
    status.align = formats.GetAlign(rightToLeft);
    status.outlineLevel = formats.GetOutlineLevel();
    status.firstLine = formats.GetFirstLineIndent();
    status.left = formats.GetLeftIndent(rightToLeft) + std::min(status.firstLine, 0);
    status.right = formats.GetRightIndent(rightToLeft);
    status.spacingBefore = formats.GetSpacingBefore();
    status.spacingAfter = formats.GetSpacingAfter();
    status.spacingLine = formats.GetSpacingLine();
    status.spacingRule = formats.GetSpacingRule();
    status.bidi = rightToLeft;
    return status;
}

void KeepChanges(RunFormatStatus& given, const RunFormatStatus& shown) {
    // A mixed underline was shown as no particular one, so whatever is given counts as a change.
    // An index other than -1 that comes without its underline cannot be compared by look, and is
    // left to the index comparison below.
    const bool isUnderlineKnown = shown.underlineIndex != FormatStatusValue::MIXED_LENGTH &&
                                  (given.underlineIndex == -1 || given.underline);
    if (isUnderlineKnown && looksLike(given.underline, shown.underline))
        given.underlineIndex = FormatStatusValue::MIXED_LENGTH;
    // A size given for mixed text is kept even if it equals the smallest one shown: for runs of 10
    // and 14 points the dialog was shown 10, and a decidable 10 coming back still means a change
    // for the 14.
    given.fontSizeDecidable &= !shown.fontSizeDecidable || given.fontSize != shown.fontSize;
    given.colorDecidable &= !shown.colorDecidable || !looksLike(given.color, shown.color);
    ForgetEqualFields(given, shown, RUN_FIELDS);
}

void KeepChanges(ParagraphFormatStatus& given, const ParagraphFormatStatus& shown) {
    const int left = given.left;
    const int firstLine = given.firstLine;
    ForgetEqualFields(given, shown, PARAGRAPH_FIELDS);
    // If one of the two changed, both are put back. With 360 and -360 shown, and 360 and 0 given,
    // the comparison above would have dropped the 360, and the new first line would be left
    // without its indent.
    if (left == shown.left && firstLine == shown.firstLine)
        return;
    given.left = left;
    given.firstLine = firstLine;
}

void TextFormatStatus::Add(int storyId, int start, int end,
                           const qro_text::RunFormat* caretFormat) {
    ParagraphFormatReader reader(const_cast<qro_write::Document&>(document_), storyId, true);
    if (!reader.Init(start))
        return;
    if (caretFormat) {
        // The run's own node leaves the resolver before the caret format goes in, so that the two
        // do not mix. The loop below then makes a single pass.
        reader.GetFormatResolver().PopNode();
        reader.GetFormatResolver().ApplyRunFormat(*caretFormat);
    }
    int runStart = 0;
    int runLength = 0;
    int nodeType = 0;
    bool formatChanged = false;
    bool paragraphChanged = false;
    bool isNew = true;  // since the last text; a mark may look like what follows it
    bool isFirst = true;
    while (reader.Read(runStart, runLength, nodeType, formatChanged, paragraphChanged)) {
        // The first run is taken even when start equals end, so a caret gets the formats of the
        // place where it stands.
        if (!isFirst && runStart >= end)
            break;
        const int runEnd = runStart + runLength;
        // Cuts the run to the part, but keeps at least one position: for a run from 10 to 20, the
        // part 12 to 18 gives 12 to 18, and a caret at 15 gives 15 to 16.
        const Stretch stretch{std::max(runStart, start),
                              std::max(std::min(runEnd, end), std::max(runStart, start) + 1)};
        const bool isMark = nodeType == qro_text::NODE_PARAGRAPH_BREAK;
        isNew |= formatChanged || paragraphChanged;
        if (isMark && !mark_)
            mark_ = ReadRun(reader, stretch);
        else if (!isMark && std::exchange(isNew, false))
            Merge(ReadRun(reader, stretch));
        // This includes the paragraph of a mark, so an empty paragraph counts with its paragraph
        // formats although its mark stays out of run_.
        if (!paragraph_ || paragraphChanged)
            Merge(ReadParagraph(reader));
        isFirst = false;
        // A field that has become mixed stays so in later merges, so once all are, reading on
        // could not bring one back.
        if (runEnd >= end || caretFormat || IsAllMixed() || !reader.CheckState())
            break;
    }
}

void TextFormatStatus::Get(RunFormatStatus& run, ParagraphFormatStatus& paragraph) const {
    // A selection that holds nothing but an empty paragraph has only mark_, and still reports a
    // font and a size.
    if (run_ || mark_)
        run = run_ ? *run_ : *mark_;
    if (paragraph_)
        paragraph = *paragraph_;
}

RunFormatStatus TextFormatStatus::ReadRun(ParagraphFormatReader& reader,
                                          const Stretch& stretch) const {
    const auto& formats = reader.GetRunResolver();
    const qro_write_filter::ShownFont font(formats);
    RunFormatStatus status;
    // The -1 for several fonts equals MIXED, so such a run enters the merge as mixed already, and
    // no later run can restore a font.
    status.fontIndex = FindFont(reader, stretch);
    status.styleIndex = formats.GetStyleIndex();
    status.bold = font.bold;
    status.italic = font.italic;
    status.strike = formats.IsStrike();
    status.doubleStrike = formats.IsDoubleStrike();
    status.outline = formats.IsOutline();
    status.shadow = formats.IsShadow();
    status.emboss = formats.IsEmboss();
    status.emphasis = formats.GetEm();
    status.imprint = formats.IsImprint();
    status.rightToLeft = formats.IsRtl();
    status.vertAlign = formats.GetVertAlign();
    status.allCaps = formats.IsCaps();
    status.smallCaps = formats.IsSmallCaps();
    status.fontSizeDecidable = true;
    status.fontSize = font.size;
    status.underlineIndex = formats.GetUnderlineIndex();
    if (status.underlineIndex >= 0)
        status.underline = document_.GetFormatManager().GetUnderlines().Get(status.underlineIndex);
    // Where no colour can be resolved the flag is false, and Merge then keeps it false for the
    // whole selection.
    status.colorDecidable = formats.ResolveColor(status.color);
    status.spacing = formats.GetSpacing();
    status.width = formats.GetWidth();
    status.position = formats.GetPosition();
    status.highlightIndex = GetHighlightIndex(formats.GetHightlightColor());
    return status;
}

ParagraphFormatStatus TextFormatStatus::ReadParagraph(ParagraphFormatReader& reader) const {
    ParagraphFormatStatus status = ReadParagraphLook(reader.GetFormatResolver());
    status.templateCode = FindTemplateCode(reader);
    const int format = reader.GetParagraphNode()->GetFormatIndex();
    const auto& pools = document_.GetFormatManager();
    // The style is that of the paragraph's own format. A paragraph without a format or style gets
    // the default style below, as -1 would be taken for different styles.
    status.styleIndex = format >= 0 ? pools.GetParagraphFormats().Get(format)->GetStyleIndex() : -1;
    if (status.styleIndex < 0)
        status.styleIndex =
            document_.GetStyleManager().GetDefaultStyleIndex(qro_write::Style::PARAGRAPH);
    const int frame = reader.GetParagraphResolver().ResolveFrameIndex(pools.GetFrames());
    // No frame gives 0 rather than -1, which would mean different values.
    status.dropCap = frame >= 0 ? pools.GetFrames().Get(frame)->GetDropCap() : 0;
    return status;
}

// -1 where the characters have different fonts.
int TextFormatStatus::FindFont(ParagraphFormatReader& reader, const Stretch& stretch) const {
    auto& pool = document_.GetFormatManager().GetRunFonts();
    const int index = reader.GetRunResolver().GetFontIndex(pool);
    if (index < 0)
        return -1;
    const RunFonts& fonts = *pool.Get(index);
    const int nodeType = reader.GetRunNode()->GetNodeType();
    if (nodeType == qro_text::NODE_TAB)
        return fonts.GetAscii();
    // Such a node has no characters whose slots could be looked up, so the hint of its fonts has
    // to decide.
    if (nodeType != qro_text::NODE_TEXT && nodeType != qro_text::NODE_SOFT_HYPHEN)
        return fonts.GetFont(getFontSlotOfHint(fonts.GetHint()));

    const qro_text::ParagraphNode& paragraph = *reader.GetParagraphNode();
    // FillContents is given a position within the paragraph: for one that begins at 100, the
    // stretch 105 to 108 becomes start 5 and length 3.
    const int start = stretch.start - qro_text::NodeUtils::GetAbsStart(paragraph);
    std::u16string text;
    uint64_t length = static_cast<uint64_t>(stretch.end - stretch.start);
    paragraph.FillContents(text, static_cast<uint64_t>(std::max(start, 0)), length);
    int font = -1;
    for (char16_t character : text) {
        // The first character sets the font, even if it is a space. After it, white space in
        // another font is passed over, so a space between two words of one font does not make them
        // mixed. Without any text the result is -1.
        const int next = fonts.GetFont(RunFonts::GetSlot(character));
        if (font < 0)
            font = next;
        else if (next != font &&
                 !(CharacterType::charTypes[character] & CharacterType::WHITE_SPACE))
            return -1;
    }
    return font;
}

int TextFormatStatus::FindTemplateCode(ParagraphFormatReader& reader) const {
    const qro_write::NumberingManager& numbering = document_.GetNumberingManager();
    const int reference =
        reader.GetParagraphResolver().GetNumberingRefIndex(numbering.GetNumberingRefs());
    if (reference < 0)
        return 0;
    const int level = std::max(numbering.GetNumberingRefs().Get(reference)->GetLevel(), 0);
    const auto* definition = qro_write::GetNumberingDef(reference, level, document_);
    // A multilevel list goes by the code of the whole, so its paragraphs at levels 0 and 2 report
    // the same code and a merge keeps it. Other lists, and definitions with code 0, go by the code
    // of the level's format.
    if (definition && definition->GetMultiLevelType() == qro_write::NumberingDef::MULTILEVEL &&
        definition->GetTemplateCode() != 0)
        return static_cast<int>(definition->GetTemplateCode());
    const int format = qro_write::GetNumberingLevelIndex(reference, document_);
    return format >= 0
               ? static_cast<int>(numbering.GetNumberingFormats().Get(format)->GetTemplateCode())
               : 0;
}

void TextFormatStatus::Merge(const RunFormatStatus& run) {
    // The first run is taken over whole. Merging it into a new record would not work, as the
    // fields there already stand for different values.
    if (!run_) {
        run_ = run;
        return;
    }
    ForgetDifferentFields(*run_, run, RUN_FIELDS);
    // The index is now negative if the underlines differ, and the pointer must not go on naming
    // that of the first run.
    if (run_->underlineIndex < 0)
        run_->underline = nullptr;
    // Compared before the minimum is taken. For 14 and then 10 points this clears the flag and
    // leaves 10; the other way round, 10 would be compared with itself and the sizes would seem
    // equal.
    run_->fontSizeDecidable &= run_->fontSize == run.fontSize;
    run_->fontSize = std::min(run_->fontSize, run.fontSize);
    // The colour itself stays that of the first run, so it means something only while the flag is
    // set.
    run_->colorDecidable &= run.colorDecidable && run.color == run_->color;
}

void TextFormatStatus::Merge(const ParagraphFormatStatus& paragraph) {
    if (paragraph_)
        ForgetDifferentFields(*paragraph_, paragraph, PARAGRAPH_FIELDS);
    else
        paragraph_ = paragraph;
}

bool TextFormatStatus::IsAllMixed() const {
    // Paragraph marks alone do not end the reading, since run_ is still empty then. A template
    // code of 0 counts as mixed, so text without lists can end it early too.
    return run_ && !run_->fontSizeDecidable && !run_->colorDecidable &&
           AreAllFieldsMixed(*run_, RUN_FIELDS) && paragraph_ &&
           AreAllFieldsMixed(*paragraph_, PARAGRAPH_FIELDS);
}

}  // namespace qro_write_ctrl
