/*
 * Fills one text layout with characters until the line is full, something else has to follow, or
 * the text ends. Fit() reads code points and hands them to AddCharacter(), which checks whether
 * the character belongs here and passes it on by its type; Accept() then makes it the previous
 * one. Along the way AllowBreak() saves places where the line may end, together with the state of
 * the gaps. When room runs out, EndAt() goes back to such a place. ABANDON gives up the whole
 * text, so that the line can end in an earlier one.
 */
#include "write/ctrl/layout/lines/TextFitter.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "base/characters/CharacterType.h"
#include "text/TextUtils.h"
#include "text/nodes/Node.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LineContext.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_common::JCValue;
using qro_text_ctrl::CharInfo;
using qro_text_ctrl::TextUtils;

namespace {

// Both are compared and set together, so a text never mixes characters that differ in one of them.
constexpr uint32_t DIRECTION_FLAGS = CharInfo::MIRRORED | CharInfo::RIGHT_TO_LEFT;

// The table has entries for 16-bit codes only; digits beyond them don't count.
bool IsDigit(uint32_t code) {
    return code <= 0xFFFF && CharacterType::charTypes[code] & CharacterType::DIGIT;
}

bool IsTabOrBreak(int nodeType) {
    // Relies on the order of the node types: the breaks have to stay next to each other.
    return nodeType == qro_text::NODE_TAB ||
           (nodeType >= qro_text::NODE_LINE_BREAK && nodeType <= qro_text::NODE_PAGE_BREAK);
}

}  // namespace

WriteTextLayoutBuilder::Fitter::Fitter(WriteTextLayoutBuilder& builder, const Request& request)
    : builder_(builder),
      context_(builder.context_),
      request_(request),
      paragraph_(request.paragraph),
      gaps_(builder.gaps_),
      compressesPunctuation_(
          context_.GetDocument().GetDocProperties().GetCharacterSpacingControl() !=
          qro_write::DocProperties::DO_NOT_COMPRESS),
      lineEdges_(context_.GetDocument().GetDocProperties()),
      layout_(std::make_unique<WriteTextLayout>(request.paragraph.node)),
      pen_(MakePenSettings(), request.tab),
      limit_(request.area.width) {
    // Layouts count from the start of their paragraph: a text at 120 in a paragraph at 100 starts
    // at 20.
    layout_->SetStart(request.start - request.paragraph.start);
    // Only what concerns this text starts anew. Leading white space and what trails belong to the
    // line, which may hold texts before this one, so they aren't touched.
    gaps_.justifiable = gaps_.spaceCount = 0;
    gaps_.spaceWidth = gaps_.compressibleWidth = 0;
    gaps_.lastSpace = -1;
    gaps_.inSpaces = true;
}

std::unique_ptr<WriteTextLayout> WriteTextLayoutBuilder::Fitter::Fit(LayoutResult& result) {
    Step step = GO_ON;
    while (step == GO_ON &&
           TextMeasure::ReadCodePoint(paragraph_.reader, info_, nodeType_, runChanged_))
        step = AddCharacter();
    if (step == ABANDON)
        return nullptr;
    // The reader ran out before anything ended the text.
    if (step == GO_ON) {
        // A separator was taken on trust, but no digit came behind it. It goes to the next item.
        if (numberEnd_.lineEnd.pos >= 0) {
            result_ = RESULT_NEXT_ITEM;
            EndAt(numberEnd_);
        } else {
            lineEnd_ = previous_;
            if (result_ == RESULT_NEXT && paragraph_.reader.IsEnd())
                result_ = RESULT_END;
        }
    }
    return Finish(result);
}

// The order of the checks matters. What ends the text before this character comes first, while
// previous_ and gaps_ are still untouched; the run format is settled last, right before the
// character is measured.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddCharacter() {
    // Tabs and breaks take the direction of the paragraph, whatever the reader says.
    if (IsTabOrBreak(nodeType_)) {
        info_.flags &= ~DIRECTION_FLAGS;
        if (paragraph_.rightToLeft)
            info_.flags |= DIRECTION_FLAGS;
    }
    current_ = {.pos = info_.pos,
                .index = previous_.index + info_.isCharacter,
                .code = info_.code,
                .flags = info_.flags};

    // A page break read earlier ends the text only now, when something follows it.
    if (pageBreakPending_ && !DoNotApplyPageBreak())
        return EndAt(previous_);
    if (IsForeign()) {
        result_ = RESULT_NEXT_ITEM;
        return EndAt(previous_);
    }
    if (previous_.pos < 0) {
        BeginText();
    } else if (CheckSeparateLayout()) {
        result_ = RESULT_NEXT_ITEM;
        return numberEnd_.lineEnd.pos >= 0 ? EndAt(numberEnd_) : EndBeforeNextText();
    }
    // A symbol brings its own fonts, so the format has to be resolved at it and again behind it,
    // even within one run.
    if (runChanged_ || nodeType_ == qro_text::NODE_SYMBOL ||
        previousType_ == qro_text::NODE_SYMBOL || !pen_.GetRun())
        UpdateRunFormat();
    previousType_ = nodeType_;
    return info_.HasFlag(CharInfo::WITHOUT_GLYPH) ? AddInvisible() : AddByType();
}

// Whether the character belongs to something else: behind the stop, or on the other side of the
// edge of an equation.
bool WriteTextLayoutBuilder::Fitter::IsForeign() {
    // Has to be checked for each character, as the stop may lie inside a run. It is exclusive, and
    // negative for none.
    if (request_.stop >= 0 && request_.stop <= info_.pos)
        return true;
    const qro_text::Node* run = paragraph_.reader.GetRunNode();
    // The rest of the test depends on the run, so its answer holds until the run changes.
    if (run == runNode_ || !run)
        return false;
    runNode_ = run;
    const bool inEquation = run->GetUsage() == qro_text::Node::USAGE_MATH;
    if (builder_.mode_ == PARAGRAPH)
        return inEquation;
    if (request_.stop >= 0)
        return false;  // tabs, breaks and marks belong to the equation too
    // Structure comes first only when nobody lays it out; its text must still be reached.
    return !inEquation || (TextMeasure::IsMathStructure(nodeType_) && previous_.pos >= 0);
}

// The first character decides on the direction and the face for the whole text.
// CheckSeparateLayout() keeps characters of another direction out.
void WriteTextLayoutBuilder::Fitter::BeginText() {
    using qro_text_ctrl::TextLayout;
    layout_->SetFlag(TextLayout::RIGHT_TO_LEFT, info_.HasFlag(CharInfo::RIGHT_TO_LEFT));
    layout_->SetFlag(TextLayout::REVERSED, info_.HasFlag(CharInfo::MIRRORED));
    if (info_.HasFlag(CharInfo::SHAPED)) {
        constexpr size_t USUAL_WORD = 16;
        clusters_.reserve(USUAL_WORD);
        layout_->SetFlag(TextLayout::COMPLEX_SCRIPT);
        layout_->SetFace(info_.face);
    }
}

// Whether the character can't stand in one layout with the one before. A separator between digits
// goes with them, whatever its own direction is.
bool WriteTextLayoutBuilder::Fitter::CheckSeparateLayout() {
    const bool sameDirection = !info_.HasFlag(CharInfo::NOT_SHAPED) &&
                               ((info_.flags ^ previous_.flags) & DIRECTION_FLAGS) == 0;
    // A separator is waiting for its digit. In "12.5" the 5 confirms the point; with a blank
    // instead, the text ends behind the 2.
    if (numberEnd_.lineEnd.pos >= 0) {
        if (!sameDirection || !IsDigit(info_.code))
            return true;
        numberEnd_ = {};
        return false;
    }
    const bool mayBeInNumber = sameDirection ? request_.numberLabel && paragraph_.rightToLeft
                                             : info_.HasFlag(CharInfo::RIGHT_TO_LEFT);
    if (mayBeInNumber && IsDigit(previous_.code) && info_.code <= 0xFFFF &&
        TextUtils::IsNumberSeparator(
            static_cast<char16_t>(info_.code),
            static_cast<qro_common::LangCode::LANGUAGE_CODE>(info_.langCode))) {
        // The separator takes the direction of the digit before, as the next digit is compared
        // with it. Otherwise that digit would seem to change direction and end the text.
        current_.flags = (current_.flags & ~DIRECTION_FLAGS) | (previous_.flags & DIRECTION_FLAGS);
        // Saves the state before the separator, to which the text returns if no digit follows.
        numberEnd_ = {previous_, gaps_};
        return false;
    }
    return !sameDirection;
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddByType() {
    switch (nodeType_) {
        case qro_text::NODE_TAB:
            return AddTab();
        case qro_text::NODE_SHAPE:
            return AddShape();
        case qro_text::NODE_LINE_BREAK:
            return AddLineBreak();
        case qro_text::NODE_PARAGRAPH_BREAK:
            return AddParagraphMark();
        case qro_text::NODE_COLUMN_BREAK:
            return AddColumnBreak();
        case qro_text::NODE_SECTION_BREAK:
            return AddSectionBreak();
        case qro_text::NODE_PAGE_BREAK:
            return AddPageBreak();
        case qro_text::NODE_BOOKMARK:
        case qro_text::NODE_COMMENT_REF:
        case qro_text::NODE_BINDATA:
            return AddInvisible();
        case qro_text::NODE_FOOTNOTE_REF:
        case qro_text::NODE_ENDNOTE_REF:
            return AddNoteReference();
        case qro_text::NODE_BEGIN_FIELD:
        case qro_text::NODE_SEPARATE_FIELD:
        case qro_text::NODE_END_FIELD:
            // Field marks are measured as braces; the separator looks like the end. Both records
            // need the code, since one is measured and the other is kept as the previous
            // character.
            info_.code = current_.code = nodeType_ == qro_text::NODE_BEGIN_FIELD ? u'{' : u'}';
            info_.charType = CharacterType::TYPE_BASIC;
            return AddText();
        case qro_text::NODE_SOFT_HYPHEN:
            return AddSoftHyphen();
        default:
            return TextMeasure::IsMathStructure(nodeType_) ? AddInvisible() : AddText();
    }
}

// Leaves the pen where it is, so the character takes no room and can't overflow the line.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddInvisible(bool breakable) {
    current_.breakable = breakable;
    return Accept();
}

// The line may end here if it has room for the hyphen, which shows only then.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddSoftHyphen() {
    // Both values have to be taken before the hyphen is added, which moves the pen and replaces
    // previous_.
    const bool mayDivide = FollowsDivisibleText();
    const float hyphenEnd = pen_.x + pen_.MeasureHyphen();
    const FormattingMarks& marks = context_.GetSession().GetFormattingMarks();
    const Step step = marks.showSoftHyphenMarks || marks.showAllMarks ? AddText() : AddInvisible();
    // With a limit of 1000 and the pen at 960, a hyphen of 50 would end at 1010, so the line can't
    // end here.
    if (step == GO_ON && mayDivide && hyphenEnd <= limit_) {
        AllowBreak();
        // The opportunity ends behind the hyphen, though the pen doesn't. EndAt() takes the pen
        // there if the line does end here.
        opportunity_.lineEnd.endX = hyphenEnd;
        opportunity_.lineEnd.dividesWord = true;
    }
    return step;
}

// Blanks, hyphens and the start of the line need no hyphen behind them.
bool WriteTextLayoutBuilder::Fitter::FollowsDivisibleText() const {
    // A new text starts out as if in spaces. It is divisible there only without a space of its own
    // so far, and with characters before it on the line.
    if (gaps_.inSpaces)
        return gaps_.spaceCount == 0 && builder_.characterCount_ > 0;
    return !TextMeasure::IsSpace(previous_.code) && !TextMeasure::EndsWord(previous_.code);
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddText() {
    // The cluster is noted before the pen moves, so that CalcReshapedText() can start again from
    // its x.
    if (info_.HasFlag(CharInfo::SHAPED) && info_.HasFlag(CharInfo::CLUSTER_START)) {
        clusters_.push_back({info_.pos, current_.index, pen_.x});
        beforeCluster_ = previous_;
    }
    // Has to come before the glyph is added, as the opportunity saves the gaps without this
    // character.
    if (info_.HasFlag(CharInfo::BREAK_BEFORE) && previous_.pos >= 0)
        AllowBreak();

    const TextPen::Glyph glyph = pen_.AddText(info_);
    current_.width = glyph.width;
    gaps_.spaceWidth += glyph.adjustment;
    return TextMeasure::IsSpace(info_.code) ? AddSpace(glyph.advance) : AddVisible();
}

// The pen already stands behind the character. Breaks before it are settled first, then whether it
// fits, and last what it changes for the gaps and for breaks behind it.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddVisible() {
    const bool breaksAnywhere = BreaksAnywhere();
    // Has to be asked before the opportunity changes below.
    const bool beginsWord = BeginsWord();
    const bool stays = StaysWithPrevious(breaksAnywhere);
    // Tells whether a break was allowed right behind the previous character. If the two have to
    // stay together, it is withdrawn; if there was none, an ideograph may add one.
    const bool brokeHere = opportunity_.lineEnd.pos == previous_.pos;
    if (stays && brokeHere)
        opportunity_ = earlierOpportunity_;
    else if (breaksAnywhere && !stays && !brokeHere && previous_.breakable)
        AllowBreak();  // between a word and an ideograph
    const float compressibleWidth =
        compressesPunctuation_ && TextMeasure::IsCompressible(info_.code) ? current_.width : 0;
    // Punctuation collects width to give up as long as the line has room. Beyond the limit the
    // character stands only if it must, or if squeezing makes up for the excess.
    if (pen_.x <= limit_)
        gaps_.compressibleWidth += compressibleWidth;
    else if (MustStand())
        context_.lineFull = true;
    else if (!SqueezePunctuation(compressibleWidth))
        return EndFullLine(breaksAnywhere && !stays);
    if (paragraph_.alignment == JCValue::BOTH && IsJustified(info_.code))
        ++gaps_.justifiable;

    RunLayoutInfo& run = runs_.back();
    run.visible = true;
    run.usedFonts.Add(info_.charType);
    LeaveSpaces();
    CalcDistributeCharCount();
    spaceCount_ += info_.code == TextMeasure::ZERO_WIDTH_SPACE;
    // AllowBreak() saves previous_, so the character has to be accepted first to be in front of
    // the break.
    const Step step = Accept();
    if (breaksAnywhere || TextMeasure::EndsWord(info_.code))
        AllowBreak();
    // In "-5" the hyphen is a sign and the digit stays with it; in "a-5" the line may end behind
    // the hyphen.
    if (beginsWord && info_.code == u'-' && !FollowsLetter())
        signPos_ = info_.pos;
    return step;
}

// Whether the character is a digit behind its minus sign.
bool WriteTextLayoutBuilder::Fitter::IsSignedNumber() const {
    return signPos_ >= 0 && signPos_ == previous_.pos && IsDigit(info_.code);
}

// A letter that runs the other way ends a text of its own, but not the word.
bool WriteTextLayoutBuilder::Fitter::FollowsLetter() const {
    // Looks into the paragraph rather than at previous_, which knows nothing of a letter in the
    // text before.
    const qro_text::ParagraphNode* paragraph = paragraph_.reader.GetParagraphNode();
    const int offset = paragraph ? info_.pos - qro_text::NodeUtils::GetAbsStart(*paragraph) : 0;
    return offset > 0 && offset <= paragraph->GetText().Size() &&
           CharacterType::charTypes[paragraph->GetText()[offset - 1]] & CharacterType::LETTER;
}

// Whether nothing shows between the character and the last place where the line could end.
bool WriteTextLayoutBuilder::Fitter::BeginsWord() const {
    return previous_.endX <= opportunity_.lineEnd.endX;
}

// Spaces hang over the end of the line, unless they run against the paragraph's direction.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::AddSpace(float advance) {
    // Three cases. A space in the paragraph's direction is never held against the limit. One
    // against it that has no room ends the line at the last opportunity, or gives up the text if
    // others stand before it. Otherwise it takes room like a visible character.
    if (info_.HasFlag(CharInfo::RIGHT_TO_LEFT) == paragraph_.rightToLeft) {
        if (gaps_.leadingWhitespace)
            gaps_.lastLeadingWhitespace = info_.pos;
        // A second run of spaces proves that the one before lies inside the line, so that one can
        // be stretched.
        if (!gaps_.inSpaces)
            CloseSpaceRun();
        gaps_.inSpaces = true;
        ++gaps_.spaceCount;
        gaps_.spaceWidth += advance;
        gaps_.lastSpace = info_.pos;
    } else if (pen_.x > limit_ && opportunity_.lineEnd.pos >= 0) {
        return EndAt(opportunity_);
    } else if (pen_.x > limit_ && builder_.characterCount_ > 0) {
        return ABANDON;
    } else {
        current_.spaces = previous_.spaces + advance;
        gaps_.trailingSpaceCount = 0;
        gaps_.trailingWidth = 0;
        if (!gaps_.leadingWhitespace)
            CalcDistributeCharCount();
    }
    ++spaceCount_;
    // The space has to be accepted first, so that the break lies behind it.
    const Step step = Accept();
    AllowBreak();
    return step;
}

// What was the end of the line so far isn't any more.
void WriteTextLayoutBuilder::Fitter::LeaveSpaces() {
    if (!gaps_.inSpaces)
        return;
    gaps_.inSpaces = gaps_.leadingWhitespace = false;
    gaps_.trailingSpaceCount = 0;
    gaps_.trailingWidth = 0;
}

void WriteTextLayoutBuilder::Fitter::CloseSpaceRun() {
    // Leading white space isn't stretched. In "one two three " the third space finds justifiable
    // at 1 and raises it to 2, while its own run waits in spaceCount.
    if (gaps_.lastSpace > gaps_.lastLeadingWhitespace)
        gaps_.justifiable += gaps_.spaceCount;
    gaps_.spaceCount = 0;
    gaps_.spaceWidth = 0;
}

// Distributed lines stretch at characters, not just at spaces. Shaped text is left out, and so is
// right-to-left text before the first space.
void WriteTextLayoutBuilder::Fitter::CalcDistributeCharCount() {
    const bool againstLine = info_.HasFlag(CharInfo::RIGHT_TO_LEFT) && spaceCount_ == 0;
    if (paragraph_.alignment == JCValue::DISTRIBUTE && !info_.HasFlag(CharInfo::SHAPED) &&
        !againstLine)
        ++gaps_.justifiable;
}

// East Asian text breaks between any two characters. Where the paragraph keeps words together, that
// concerns the letters of languages with spaces between the words.
bool WriteTextLayoutBuilder::Fitter::BreaksAnywhere() {
    if (info_.charType != CharacterType::TYPE_EAST_ASIAN)
        return false;
    // Negative means not asked yet: the paragraph's answer is fetched once and kept. Only East
    // Asian characters get this far.
    if (wordWrap_ < 0)
        wordWrap_ = context_.GetFormatResolver().GetParagraphResolver().IsWordWrap();
    return !wordWrap_ || pen_.GetRun()->isChineseOrJapanese ||
           TextMeasure::IsIdeographic(info_.code);
}

// Whether the line could end before the character, were it not for the punctuation there.
bool WriteTextLayoutBuilder::Fitter::StaysWithPrevious(bool breaksAnywhere) {
    // Nothing to decide at the start, behind a space, or where no break was possible anyway.
    if (previous_.pos < 0 || TextMeasure::IsSpace(previous_.code) ||
        (!breaksAnywhere && opportunity_.lineEnd.pos != previous_.pos))
        return false;
    // Comes before the paragraph's setting, so a sign keeps its number even where that is off.
    if (IsSignedNumber())
        return true;
    if (kinsoku_ < 0)
        kinsoku_ = context_.GetFormatResolver().GetParagraphResolver().IsKinsoku();
    return kinsoku_ && lineEdges_.KeepTogether(previous_.code, info_.code);
}

// On a grid of characters ideographs keep to their cells.
bool WriteTextLayoutBuilder::Fitter::IsJustified(uint32_t code) const {
    return TextMeasure::IsIdeographic(code) && !pen_.FillsCells();
}

// Fixes where the character ends. The pen has to be moved before, as endX is what EndAt() returns
// to.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::Accept() {
    constexpr int CHARACTERS_BETWEEN_POLLS = 64;
    current_.endX = pen_.x;
    current_.gridBase = pen_.gridBase;
    // Remembers the last breakable character when one that isn't follows it.
    if (!current_.breakable && previous_.breakable)
        breakable_ = previous_;
    previous_ = current_;
    // Asks for a stop at intervals only, to keep the cost low. The text then ends properly with
    // what it has.
    if (current_.index % CHARACTERS_BETWEEN_POLLS == 0 && IsStopped()) {
        context_.forceStopped = true;
        result_ = RESULT_END;
        return EndAt(previous_);
    }
    // A negative height stands for a line of one accepted character.
    return request_.area.height < 0 ? EndAt(previous_) : GO_ON;
}

// Waits while the layout is paused, if it may.
bool WriteTextLayoutBuilder::Fitter::IsStopped() const {
    // In other modes the layout neither waits nor stops here.
    if (context_.GetMode() != LineContext::ORDINARY)
        return false;
    const PagedSession& session = context_.GetSession();
    const std::chrono::microseconds interval(context_.GetPausePollInterval());
    // With an interval of 0 it doesn't wait, and a paused layout goes on.
    while (interval.count() > 0 && session.GetLayoutStatus() == LAYOUT_PAUSED)
        std::this_thread::sleep_for(interval);
    return session.GetLayoutStatus() == LAYOUT_FORCE_STOP;
}

// Keeps one earlier opportunity, so just one can be withdrawn. Calling it twice for the same place
// would lose the earlier one, which is why AddVisible() checks first.
void WriteTextLayoutBuilder::Fitter::AllowBreak() {
    earlierOpportunity_ = opportunity_;
    opportunity_ = {previous_, gaps_};
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::EndAt(
    const CharLayoutInfo& lineEnd) {
    lineEnd_ = lineEnd;
    // The pen has moved past the end of the line. It goes back together with the base of the grid,
    // which belongs to the same place.
    pen_.x = lineEnd.endX;
    pen_.gridBase = lineEnd.gridBase;
    return END;
}

WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::EndAt(
    const BreakOpportunity& opportunity) {
    // Without the saved gaps, spaces behind the break would still count for the justification of
    // this line.
    gaps_ = opportunity.gaps;
    return EndAt(opportunity.lineEnd);
}

// Full-width punctuation gives up to half of its width.
bool WriteTextLayoutBuilder::Fitter::SqueezePunctuation(float compressibleWidth) {
    // The character before the current one caps the amount. With 240 collected and a previous
    // width of 200, slack is 100, and a line of 1000 holds the character up to 1100.
    const float slack = std::min(gaps_.compressibleWidth + compressibleWidth, previous_.width) / 2;
    if (pen_.x > limit_ + slack)
        return false;
    builder_.justify_ = true;
    // What was given up can't be given a second time.
    gaps_.compressibleWidth = 0;
    return true;
}

// The current character has no room any more.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::EndFullLine(
    bool breaksAnywhere) {
    if (HoldsSpaces() || gaps_.justifiable > 0)
        builder_.justify_ = true;
    if (previous_.pos < 0)
        return ABANDON;
    if (breaksAnywhere)
        return EndAt(GetLastBreakable());
    if (opportunity_.lineEnd.pos >= 0)
        return EndAt(opportunity_);
    // An earlier text has a space at which the line can end, so this one moves to the next line as
    // a whole.
    if (builder_.spaceCount_ > 0)
        return ABANDON;
    // The word is longer than the line.
    context_.lineFull = true;
    if (info_.HasFlag(CharInfo::SHAPED) && builder_.endedBreakable_)
        return CalcReshapedText() ? EndAt(previous_) : ABANDON;
    // A new character may leave the word between letters. A further glyph of the same letter has
    // to go back to before its cluster.
    if (info_.isCharacter)
        return EndAt(GetLastBreakable());
    // The glyphs of a letter stay together.
    return beforeCluster_.pos >= 0 ? EndAt(beforeCluster_) : ABANDON;
}

// A word and the punctuation at it may be texts of their own. They stay on one line.
WriteTextLayoutBuilder::Fitter::Step WriteTextLayoutBuilder::Fitter::EndBeforeNextText() {
    // The digit runs in another direction than its sign. The break behind the sign is withdrawn,
    // so that both stay together.
    if (IsSignedNumber())
        opportunity_ = earlierOpportunity_;
    // A break that needs a hyphen doesn't count as one between the two texts.
    const bool breaksHere =
        TextMeasure::IsSpace(info_.code) ||
        (opportunity_.lineEnd.pos == previous_.pos && !opportunity_.lineEnd.dividesWord);
    const bool brokeBefore = opportunity_.lineEnd.pos >= 0 || builder_.spaceCount_ > 0;
    // Ending here is fine if the line may break here, if there is no earlier place to go back to,
    // or if the word fits as a whole.
    if (breaksHere || !brokeBefore || FitsRestOfWord())
        return EndAt(previous_);
    builder_.justify_ = true;
    // Replaces RESULT_NEXT_ITEM: the rest of the word goes to the next line, not behind this text.
    result_ = RESULT_NEXT;
    return opportunity_.lineEnd.pos >= 0 ? EndAt(opportunity_) : ABANDON;
}

// Reads ahead with the paragraph's reader and leaves it there, while pen, gaps and info_ stay as
// they are. A word that ends by a blank, another kind of node or the end of the text fits if the
// limit wasn't passed before.
bool WriteTextLayoutBuilder::Fitter::FitsRestOfWord() {
    constexpr int LONGEST_WORD = 1000;
    IWriteParagraphReader& reader = paragraph_.reader;
    CharInfo c = info_;
    int nodeType = nodeType_;
    bool runChanged = false;
    const RunMeasure* run = nullptr;
    float x = pen_.x;
    for (int count = 0; count < LONGEST_WORD && x <= limit_; ++count) {
        // The first round reads the character again, so that the resolver stands at its format.
        // The same is needed where text has to be shaped anew.
        if (c.HasFlag(CharInfo::NOT_SHAPED) || !run) {
            if (!reader.Init(c.pos) || !TextMeasure::ReadCodePoint(reader, c, nodeType, runChanged))
                return true;
        }
        const bool isSoftHyphen = nodeType == qro_text::NODE_SOFT_HYPHEN;
        if ((nodeType != qro_text::NODE_TEXT && !isSoftHyphen) || TextMeasure::IsSpace(c.code) ||
            c.charType == CharacterType::TYPE_EAST_ASIAN || c.HasFlag(CharInfo::BREAK_BEFORE))
            return true;
        if (runChanged || !run) {
            run = &builder_.measurer_.Measure(context_.GetFormatResolver().GetRunResolver(), reader,
                                              nodeType, request_.fontScale, c);
        }
        if (isSoftHyphen) {
            // The word can be divided here, so what follows needn't fit.
            if (x + pen_.MeasureHyphen() <= limit_)
                return true;
        } else if (!c.HasFlag(CharInfo::WITHOUT_GLYPH)) {
            x += builder_.measurer_.GetCharacterWidth(*run, c) * run->scale + run->spacing;
        }
        // The character that ends the word has already been added: it has to fit, too.
        if (TextMeasure::EndsWord(c.code) ||
            !TextMeasure::ReadCodePoint(reader, c, nodeType, runChanged))
            break;
    }
    return x <= limit_;
}

// Needs a pending tab and a line end already set. Adds up the text behind this layout to the next
// tab or break, for a decimal tab just to the point, which isn't included. The reader doesn't
// return.
float WriteTextLayoutBuilder::Fitter::MeasureNextItems() {
    constexpr int LONGEST_TEXT = 1000;
    const bool endsAtPoint =
        request_.tab.pendingTab->GetAlignment() == qro_write::TabValue::DECIMAL;
    IWriteParagraphReader& reader = paragraph_.reader;
    CharInfo c;
    int nodeType = 0;
    bool runChanged = false;
    const RunMeasure* run = nullptr;
    float width = 0;
    // A character beyond 16 bits takes two units in the text, so its size is added rather than 1.
    if (!reader.Init(lineEnd_.pos + TextUtils::GetCharSize(lineEnd_.code)))
        return 0;
    for (int count = 0; count < LONGEST_TEXT; ++count) {
        if (!TextMeasure::ReadCodePoint(reader, c, nodeType, runChanged))
            break;
        if (c.HasFlag(CharInfo::NOT_SHAPED)) {
            if (!reader.Init(c.pos) || !TextMeasure::ReadCodePoint(reader, c, nodeType, runChanged))
                break;
            run = nullptr;
        }
        if (IsTabOrBreak(nodeType) || (endsAtPoint && c.code == u'.'))
            break;
        if (nodeType != qro_text::NODE_TEXT) {
            // Other nodes add no width. The format is resolved again behind them.
            run = nullptr;
            continue;
        }
        if (runChanged || !run) {
            run = &builder_.measurer_.Measure(context_.GetFormatResolver().GetRunResolver(), reader,
                                              nodeType, request_.fontScale, c);
        }
        if (!c.HasFlag(CharInfo::WITHOUT_GLYPH))
            width += builder_.measurer_.GetCharacterWidth(*run, c) * run->scale + run->spacing;
    }
    return width;
}

// Letters change their shape at the end of a line: measures the text anew up to ever earlier
// clusters, until it fits.
bool WriteTextLayoutBuilder::Fitter::CalcReshapedText() {
    for (; clusters_.size() >= 2; clusters_.pop_back()) {
        // The last cluster is the one without room; the one before it gets its final shape. With
        // clusters at 8, 10 and 12, it measures 10 up to 12 first, and 8 up to 10 if that doesn't
        // fit.
        const Cluster& start = clusters_[clusters_.size() - 2];
        const int end = clusters_.back().pos;
        // The reader has to end where the line would, otherwise the letter gets the shape it has
        // inside a word.
        paragraph_.reader.Clear();
        if (!paragraph_.reader.Init(start.pos, end - start.pos))
            return false;
        pen_.x = start.x;
        // The loop raises the index at the first character of the cluster, so it starts one below.
        int index = start.index - 1;
        CharLayoutInfo last;
        while (TextMeasure::ReadCodePoint(paragraph_.reader, info_, nodeType_, runChanged_) &&
               info_.pos < end) {
            if (runChanged_)
                UpdateRunFormat();
            index += info_.isCharacter;
            const float width = pen_.AddText(info_).width;
            last = {.pos = info_.pos,
                    .index = index,
                    .code = info_.code,
                    .flags = info_.flags,
                    .width = width,
                    .endX = pen_.x,
                    .gridBase = pen_.gridBase};
        }
        if (last.pos >= 0 && pen_.x <= limit_) {
            // The caller ends the line at previous_, which now carries the new measures.
            previous_ = last;
            return true;
        }
    }
    // Nothing fits. On an empty line the text stands nevertheless, as giving it up would leave the
    // line without any.
    return builder_.characterCount_ == 0;
}

}  // namespace qro_write_ctrl
