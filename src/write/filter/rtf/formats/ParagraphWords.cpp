/*
 * Turns control words about paragraphs into changes of the TextState in force. ApplyParagraphWord
 * first looks a word up in a table of handlers that work on the paragraph state. \pard, \s and the
 * words of borders are tried after that, as they also touch the characters or the owner of the
 * borders. What is set stays until \pard puts the defaults back, except for values such as the
 * alignment of the next tab stop, which the word they wait for uses up. Whether two states still
 * share one copy tells if the characters came from the defaults or from a style.
 */
#include <cstdlib>

#include "common/JCValue.h"
#include "text/formats/ParagraphValue.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/filter/rtf/formats/WordHandlers.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/RowHeight.h"

namespace qro_write_filter {

namespace {

using qro_common::JCValue;
using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_text::ParagraphValue;
using qro_write::AnchorValue;
using qro_write::Frame;
using qro_write::TabValue;
using State = ParagraphState;
using Do = WordHandlers<State>;

// Works out line and lineRule anew from the stored \sl each time one of the two words comes.
// \sl360 alone gives 360 with RULE_AT_LEAST, \sl-360 gives 360 with RULE_EXACT, and \slmult1
// behind either turns the rule into RULE_AUTO. An \slmult in front of its \sl has no effect on
// that \sl.
void SetLineSpacing(State& state, const ControlWord& word, RTFContext&) {
    constexpr int SINGLE = 240;
    (word.word == RTFWord::SL ? state.spacingLine : state.spacingMultiple) = word.value;
    // A new \sl begins without its \slmult.
    const bool isMultiple = word.word == RTFWord::SLMULT && word.value != 0;
    // The sign only picks the rule, so the height is stored without it. The lower limit is there
    // because std::abs has no result for the smallest int.
    state.line =
        state.spacingLine == 0 ? SINGLE : std::abs(std::max(state.spacingLine, -INT32_MAX));
    // \sl0 means single spacing, whatever \slmult says: 240 with RULE_AUTO.
    if (state.spacingLine == 0 || isMultiple)
        state.lineRule = ParagraphFormat::RULE_AUTO;
    else
        state.lineRule =
            state.spacingLine > 0 ? ParagraphFormat::RULE_AT_LEAST : ParagraphFormat::RULE_EXACT;
}

// The number that the file writes out for this list isn't needed, not even if the paragraph leaves
// the list again: some programs put the numbers of a note's lists in front of the paragraph that
// has the note.
void SetList(State& state, const ControlWord& word, RTFContext& context) {
    // The number is kept even if no such list is known; the text that the file wrote for it then
    // stays, too.
    state.list = word.value;
    if (context.GetLists().contains(state.list))
        context.GetStory().listText = {};
}

// Ends the description of one tab stop: \tqr and \tldot only leave their values in the state, and
// the \tx behind them uses both.
void AddTab(State& state, const ControlWord& word, RTFContext&) {
    constexpr int MAXIMUM_COUNT = 64;
    if (state.tabs.GetTabCount() < MAXIMUM_COUNT)
        state.tabs.AddTab({state.tabAlign, word.GetTwips(), state.tabLeader});
    // Reset even if the stop was one too many and got dropped, or its alignment and leader would
    // pass to the next \tx.
    state.tabAlign = TabValue::LEFT;
    state.tabLeader = TabValue::NONE;
}

// Frames.

template <auto SETTER, int VALUE>
void SetFrame(State& state, const ControlWord&, RTFContext&) {
    (state.frame.*SETTER)(VALUE);
}

void SetFrameWidth(State& state, const ControlWord& word, RTFContext&) {
    state.frame.SetWidth(static_cast<float>(word.GetTwips()));
    state.frame.SetAutomaticWidth(0);
}

// The sign of the number picks the rule, and the height itself is stored without it: negative for
// an exact height, positive for a least one. 0 leaves height and rule as they were.
void SetFrameHeight(State& state, const ControlWord& word, RTFContext&) {
    using qro_write::RowHeight;
    if (word.value == 0)
        return;
    state.frame.SetHeight(static_cast<float>(std::abs(word.GetTwips())));
    state.frame.SetHeightRule(word.value > 0 ? RowHeight::AT_LEAST : RowHeight::EXACT);
}

// Stores the place one twip further on, so that \posx0 becomes 1 and still counts as given.
template <auto SETTER>
void SetFramePlace(State& state, const ControlWord& word, RTFContext&) {
    // A negative number behind \posx or \posy is dropped and the earlier place stays; \posnegx and
    // \posnegy take either sign.
    const bool isPositive = word.word == RTFWord::POSX || word.word == RTFWord::POSY;
    // 0 stands for a place that isn't given.
    if (!isPositive || word.value >= 0)
        (state.frame.*SETTER)(static_cast<float>(word.GetTwips() + 1));
}

// \dxfrtext sets both spaces, the other two words one each. The last word wins, so a \dfrmtxtx
// behind \dxfrtext changes the horizontal space alone.
void SetFrameSpaces(State& state, const ControlWord& word, RTFContext&) {
    const auto space = static_cast<float>(word.GetTwips());
    if (word.word != RTFWord::DFRMTXTY)
        state.frame.SetHorizontalSpace(space);
    if (word.word != RTFWord::DFRMTXTX)
        state.frame.SetVerticalSpace(space);
}

void LockFrame(State& state, const ControlWord& word, RTFContext&) {
    state.frame.SetAnchorLock(word.IsOn());
}

// A number outside of 1 to 10 is ignored and the earlier one stays, while SetDropCap moves such a
// number to the nearest valid one.
void SetDropCapLines(State& state, const ControlWord& word, RTFContext&) {
    constexpr int MAXIMUM_LINES = 10;
    if (word.value >= 1 && word.value <= MAXIMUM_LINES)
        state.frame.SetLines(static_cast<uint16_t>(word.value));
}

// Limited before the cast, as a number like 256 would otherwise wrap to 0 in eight bits.
void SetDropCap(State& state, const ControlWord& word, RTFContext&) {
    state.frame.SetDropCap(static_cast<uint8_t>(
        std::clamp<int>(word.value, Frame::DROP_CAP_NONE, Frame::DROP_CAP_MARGIN)));
}

// Words that need no more than their row. A second row for the same word stops the build. Where
// two words share a property, as \li and \lin do, the later one in the file wins. Ignored words
// have rows so that they count as handled and aren't offered to anyone else.
constexpr WordTable<Do::Handler> WORDS({
    {RTFWord::QL, Do::Set<&State::align, JCValue::LEFT>},
    {RTFWord::QR, Do::Set<&State::align, JCValue::RIGHT>},
    {RTFWord::QC, Do::Set<&State::align, JCValue::CENTER>},
    {RTFWord::QJ, Do::Set<&State::align, JCValue::BOTH>},
    {RTFWord::QD, Do::Set<&State::align, JCValue::DISTRIBUTE>},
    {RTFWord::QT, Do::Set<&State::align, JCValue::THAI_DISTRIBUTE>},
    {RTFWord::FAAUTO, Do::Set<&State::textAlign, ParagraphValue::ALIGN_AUTO>},
    {RTFWord::FAROMAN, Do::Set<&State::textAlign, ParagraphValue::ALIGN_BASELINE>},
    {RTFWord::LTRPAR, Do::Set<&State::rightToLeft, false>},
    {RTFWord::RTLPAR, Do::Set<&State::rightToLeft, true>},

    {RTFWord::LI, Do::SetLength<&State::left>},
    {RTFWord::LIN, Do::SetLength<&State::left>},
    {RTFWord::RI, Do::SetLength<&State::right>},
    {RTFWord::RIN, Do::SetLength<&State::right>},
    {RTFWord::FI, Do::SetLength<&State::firstLine>},
    {RTFWord::CULI, Do::SetNumber<&State::leftChars>},
    {RTFWord::CURI, Do::SetNumber<&State::rightChars>},
    {RTFWord::CUFI, Do::SetNumber<&State::firstLineChars>},
    {RTFWord::SB, Do::SetLength<&State::before>},
    {RTFWord::SA, Do::SetLength<&State::after>},
    {RTFWord::SBAUTO, Do::Switch<&State::beforeAuto>},
    {RTFWord::SAAUTO, Do::Switch<&State::afterAuto>},
    {RTFWord::SL, SetLineSpacing},
    {RTFWord::SLMULT, SetLineSpacing},
    {RTFWord::LISA, Do::Ignore},
    {RTFWord::LISB, Do::Ignore},

    {RTFWord::ADJUSTRIGHT, Do::Switch<&State::adjustRightIndent>},
    {RTFWord::CONTEXTUALSPACE, Do::Switch<&State::contextualSpacing>},
    {RTFWord::WIDCTLPAR, Do::Switch<&State::widowControl>},
    {RTFWord::NOWIDCTLPAR, Do::SwitchOff<&State::widowControl>},
    {RTFWord::KEEP, Do::Switch<&State::keepLines>},
    {RTFWord::KEEPN, Do::Switch<&State::keepNext>},
    {RTFWord::PAGEBB, Do::Switch<&State::pageBreakBefore>},
    {RTFWord::HYPHPAR, Do::SwitchOff<&State::noHyphenation>},
    {RTFWord::NOLINE, Do::Switch<&State::noLineNumbers>},
    {RTFWord::NOSNAPLINEGRID, Do::SwitchOff<&State::snapToGrid>},
    {RTFWord::NOWWRAP, Do::SwitchOff<&State::wordWrap>},
    {RTFWord::ASPALPHA, Do::Switch<&State::spaceLatin>},
    {RTFWord::ASPNUM, Do::Switch<&State::spaceDigits>},

    {RTFWord::OUTLINELEVEL, Do::SetNumber<&State::outlineLevel>},
    {RTFWord::LS, SetList},
    {RTFWord::ILVL, Do::SetNumber<&State::listLevel>},
    {RTFWord::INTBL, Do::Set<&State::inTable, true>},
    {RTFWord::ITAP, Do::SetNumber<&State::tableDepth>},
    {RTFWord::LBR, Do::SetNumber<&State::lineBreakClear>},

    {RTFWord::TX, AddTab},
    {RTFWord::TQC, Do::Set<&State::tabAlign, TabValue::CENTER>},
    {RTFWord::TQR, Do::Set<&State::tabAlign, TabValue::RIGHT>},
    {RTFWord::TQDEC, Do::Set<&State::tabAlign, TabValue::DECIMAL>},
    {RTFWord::JCLISTTAB, Do::Set<&State::tabAlign, TabValue::NUMBER>},
    {RTFWord::TLDOT, Do::Set<&State::tabLeader, TabValue::DOT>},
    {RTFWord::TLHYPH, Do::Set<&State::tabLeader, TabValue::HYPHEN>},
    {RTFWord::TLUL, Do::Set<&State::tabLeader, TabValue::UNDERSCORE>},
    {RTFWord::TLTH, Do::Set<&State::tabLeader, TabValue::HEAVY>},
    {RTFWord::TLMDOT, Do::Set<&State::tabLeader, TabValue::MIDDLE_DOT>},

    {RTFWord::SHADING, Do::SetPercentPattern},
    {RTFWord::CBPAT, Do::SetFill},
    {RTFWord::CFPAT, Do::SetPatternColor},

    {RTFWord::ABSW, SetFrameWidth},
    {RTFWord::ABSH, SetFrameHeight},
    {RTFWord::ABSLOCK, LockFrame},
    {RTFWord::ABSNOOVRLP, Do::Switch<&State::noOverlap>},
    {RTFWord::POSX, SetFramePlace<&Frame::SetX>},
    {RTFWord::POSNEGX, SetFramePlace<&Frame::SetX>},
    {RTFWord::POSY, SetFramePlace<&Frame::SetY>},
    {RTFWord::POSNEGY, SetFramePlace<&Frame::SetY>},
    {RTFWord::DXFRTEXT, SetFrameSpaces},
    {RTFWord::DFRMTXTX, SetFrameSpaces},
    {RTFWord::DFRMTXTY, SetFrameSpaces},
    {RTFWord::DROPCAPLI, SetDropCapLines},
    {RTFWord::DROPCAPT, SetDropCap},
    {RTFWord::PHCOL, SetFrame<&Frame::SetHorizontalAnchor, AnchorValue::COLUMN>},
    {RTFWord::PHMRG, SetFrame<&Frame::SetHorizontalAnchor, AnchorValue::MARGIN>},
    {RTFWord::PHPG, SetFrame<&Frame::SetHorizontalAnchor, AnchorValue::PAGE>},
    {RTFWord::PVPARA, SetFrame<&Frame::SetVerticalAnchor, AnchorValue::PARAGRAPH>},
    {RTFWord::PVMRG, SetFrame<&Frame::SetVerticalAnchor, AnchorValue::MARGIN>},
    {RTFWord::PVPG, SetFrame<&Frame::SetVerticalAnchor, AnchorValue::PAGE>},
    {RTFWord::POSXL, SetFrame<&Frame::SetXAlignment, AnchorValue::X_LEFT>},
    {RTFWord::POSXC, SetFrame<&Frame::SetXAlignment, AnchorValue::X_CENTER>},
    {RTFWord::POSXR, SetFrame<&Frame::SetXAlignment, AnchorValue::X_RIGHT>},
    {RTFWord::POSXI, SetFrame<&Frame::SetXAlignment, AnchorValue::X_INSIDE>},
    {RTFWord::POSXO, SetFrame<&Frame::SetXAlignment, AnchorValue::X_OUTSIDE>},
    {RTFWord::POSYIL, SetFrame<&Frame::SetYAlignment, AnchorValue::Y_INLINE>},
    {RTFWord::POSYT, SetFrame<&Frame::SetYAlignment, AnchorValue::Y_TOP>},
    {RTFWord::POSYC, SetFrame<&Frame::SetYAlignment, AnchorValue::Y_CENTER>},
    {RTFWord::POSYB, SetFrame<&Frame::SetYAlignment, AnchorValue::Y_BOTTOM>},
    {RTFWord::POSYIN, SetFrame<&Frame::SetYAlignment, AnchorValue::Y_INSIDE>},
    {RTFWord::POSYOUT, SetFrame<&Frame::SetYAlignment, AnchorValue::Y_OUTSIDE>},
    {RTFWord::WRAPDEFAULT, Do::Ignore},
    {RTFWord::WRAPAROUND, SetFrame<&Frame::SetWrap, Frame::WRAP_AROUND>},
    {RTFWord::WRAPTIGHT, SetFrame<&Frame::SetWrap, Frame::WRAP_TIGHT>},
    {RTFWord::WRAPTHROUGH, SetFrame<&Frame::SetWrap, Frame::WRAP_THROUGH>},
    {RTFWord::OVERLAY, SetFrame<&Frame::SetWrap, Frame::WRAP_NONE>},
});

// Files that repeat what the style says about characters do so behind this word. Others count on
// the style.
void SetStyle(int number, RTFContext& context) {
    // A number without a paragraph style changes nothing, so the paragraph keeps the style it had.
    const auto* style = context.GetStyles().Find(number, qro_write::Style::PARAGRAPH);
    if (!style)
        return;
    TextState& state = context.GetState();
    // Only the number is taken over, not the paragraph properties of the style, since the file
    // repeats those itself.
    state.paragraph.Change().style = number;
    // Characters that still share the copy of the defaults have had no word of their own, so they
    // may take those of the style. Otherwise what the file said about them stays.
    if (state.characters.IsSharedWith(context.GetDefaults().characters))
        state.characters = style->state.characters;
}

// Undoes what SetStyle did, too. Characters that were changed after \s no longer share the copy of
// the style, and \pard leaves them alone.
void ResetParagraph(RTFContext& context) {
    TextState& state = context.GetState();
    const auto* style =
        context.GetStyles().Find(state.paragraph->style, qro_write::Style::PARAGRAPH);
    // These came with the style, and go with it.
    if (style && state.characters.IsSharedWith(style->state.characters))
        state.characters = context.GetDefaults().characters;
    // Has to come last: the number of the old style is needed above to find its characters.
    state.paragraph = context.GetDefaults().paragraph;
}

// Makes the paragraph the owner of the lines that the next words describe, and picks the side they
// go to. False if the word names no border of a paragraph.
bool SelectBorder(RTFWord word, TextState& state) {
    const auto select = [&](BORDER_TYPE::Enum side) {
        state.paragraph.Change().borders.Select(side);
        state.borderOwner = TextState::PARAGRAPH;
        return true;
    };
    switch (word) {
        case RTFWord::BRDRT:
            return select(BORDER_TYPE::TOP);
        case RTFWord::BRDRB:
            return select(BORDER_TYPE::BOTTOM);
        case RTFWord::BRDRL:
            return select(BORDER_TYPE::LEFT);
        case RTFWord::BRDRR:
            return select(BORDER_TYPE::RIGHT);
        case RTFWord::BRDRBTW:
            return select(BORDER_TYPE::BETWEEN);
        // Stands for the box as a whole instead of one side, so it can't go through the lambda.
        case RTFWord::BOX:
            state.paragraph.Change().borders.SelectBox();
            state.borderOwner = TextState::PARAGRAPH;
            return true;
        default:
            return false;
    }
}

}  // namespace

// True means that the word is dealt with, even if it had no effect, as with an \s of an unknown
// style.
bool ApplyParagraphWord(const ControlWord& word, RTFContext& context) {
    TextState& state = context.GetState();
    if (const auto handler = WORDS.Find(word.word)) {
        handler(state.paragraph.Change(), word, context);
        return true;
    }
    if (word.word == RTFWord::PARD) {
        ResetParagraph(context);
        return true;
    }
    if (word.word == RTFWord::S) {
        SetStyle(word.value, context);
        return true;
    }
    // Sides come before the words that describe lines: in \brdrt\brdrs, the first makes the
    // paragraph the owner, and only then does the second pass the check below.
    if (SelectBorder(word.word, state))
        return true;
    // With any other owner the word is refused here, so that lines meant for a cell or a page
    // don't end up on the paragraph.
    if (state.borderOwner != TextState::PARAGRAPH || !BorderSet::Describes(word.word))
        return false;
    state.paragraph.Change().borders.Apply(word, context.GetColors());
    return true;
}

// Characters go first, and a word that they take never reaches the paragraph.
bool ApplyFormatWord(const ControlWord& word, RTFContext& context) {
    return ApplyCharacterWord(word, context) || ApplyParagraphWord(word, context);
}

}  // namespace qro_write_filter
