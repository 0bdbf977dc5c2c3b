/*
 * Sets the left, right and first line indents of the selected paragraphs from counts of steps.
 * CanEdit checks the range of the counts; Edit walks the paragraphs of each selected range, lets
 * Indents change a copy of each paragraph's format, and registers the copy. The new format indices
 * are collected during a walk and applied after it, as units of the scope's edit.
 */
#include "write/ctrl/editing/formats/ChangeMargin.h"

#include <algorithm>
#include <limits>

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/formats/FormatChanges.h"
#include "write/ctrl/editing/formats/ParagraphFormatMerge.h"
#include "write/ctrl/editing/formats/ParagraphWalk.h"
#include "write/ctrl/editing/formats/SelectedText.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;
using qro_write_filter::ParagraphFormatResolver;

namespace {

constexpr int STEP = 200;  // twips
// In twips as well: 63200 / 200 allows 316 steps either way.
constexpr int MAXIMUM = 63200;

bool isPossible(int steps) {
    // UNCHANGED lies far outside the range, so it needs a test of its own.
    return steps == ChangeMargin::UNCHANGED ||
           (steps >= -MAXIMUM / STEP && steps <= MAXIMUM / STEP);
}

// The largest step count gives 63200 twips, more than an int16_t holds; it ends at 32767 instead
// of wrapping to a negative indent.
int16_t toShort(int value) {
    using Limits = std::numeric_limits<int16_t>;
    return static_cast<int16_t>(std::clamp<int>(value, Limits::min(), Limits::max()));
}

// New indents for a paragraph. Those that it counts in characters stay in characters.
struct Indents {
    int16_t ToCharacters(int twips) const {
        constexpr int HUNDREDTHS = 100;
        // The cast drops the fraction before the multiplication, so the result is in whole
        // characters: 1000 twips at a width of 210 are 4.76 characters, and become 400.
        return toShort(static_cast<int>(static_cast<float>(twips) / characterWidth) * HUNDREDTHS);
    }

    // The left indent comes before the first line, because Hang adds its depth to the left indent
    // that is set here.
    void Apply(const ParagraphFormatResolver& paragraph, ParagraphFormat& format) const {
        if (left != ChangeMargin::UNCHANGED) {
            if (left * STEP != paragraph.GetLeftIndent(paragraph.IsBidi()))
                SetLeftIndent(format, left * STEP, paragraph.IsBidi());
            else
                format.SetLeft(left * STEP);
            // A count in characters that the paragraph resolves to, even from elsewhere than its
            // own format, is brought up to date along with the twips.
            if (paragraph.Exists(ParagraphFormat::LEFT_CHARS))
                format.SetLeftChars(ToCharacters(left * STEP));
        }
        if (right != ChangeMargin::UNCHANGED) {
            format.SetRight(right * STEP);
            if (paragraph.Exists(ParagraphFormat::RIGHT_CHARS))
                format.SetRightChars(ToCharacters(right * STEP));
        }
        if (firstLine == ChangeMargin::UNCHANGED)
            return;
        // Zero goes this way too, and so also ends a hanging indent.
        if (firstLine >= 0)
            IndentFirstLine(paragraph, format);
        else
            Hang(paragraph, format);
    }

    void IndentFirstLine(const ParagraphFormatResolver& paragraph, ParagraphFormat& format) const {
        // A first line can't be indented and hang at once, so both forms of the hanging indent go
        // first.
        format.ClearHanging();
        format.ClearHangingChars();
        if (paragraph.Exists(ParagraphFormat::FIRST_LINE_CHARS))
            format.SetFirstLineChars(ToCharacters(firstLine * STEP));
        else
            format.SetFirstLine(toShort(firstLine * STEP));
    }

    // The first line stays where the paragraph began, and the others move in.
    void Hang(const ParagraphFormatResolver& paragraph, ParagraphFormat& format) const {
        // Two steps back make a depth of 400: a left indent of 720 becomes 1120 with 400 hanging,
        // and the first line still begins at 720.
        const int depth = -firstLine * STEP;
        format.ClearFirstLine();
        format.ClearFirstLineChars();
        if (paragraph.Exists(ParagraphFormat::HANGING_CHARS)) {
            format.SetHangingChars(ToCharacters(depth));
            format.SetLeftChars(toShort(format.GetLeftChars() + ToCharacters(depth)));
        } else {
            // The paragraph's own value wins, as Apply may just have set it; the resolver still
            // shows the old one.
            const int start =
                format.HasLeft() ? format.GetLeft() : paragraph.GetLeftIndent(paragraph.IsBidi());
            format.SetHanging(toShort(depth));
            format.SetLeft(start + depth);
        }
    }

    const int left;
    const int right;
    const int firstLine;
    const float characterWidth;
};

}  // namespace

bool ChangeMargin::CanEdit(const WriteDocumentSession& /*session*/, int left, int right,
                           int firstLine) {
    // One count out of range refuses the whole change.
    return isPossible(left) && isPossible(right) && isPossible(firstLine);
}

bool ChangeMargin::Edit(EditScope& scope, int left, int right, int firstLine) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    auto& formats = document.GetFormatManager().GetParagraphFormats();
    constexpr float DEFAULT_CHARACTER_WIDTH = 200;
    const float width = GetDefaultCharWidth(document, true);
    // ToCharacters divides by the width, so it must not be zero.
    const Indents indents{left, right, firstLine, width > 0 ? width : DEFAULT_CHARACTER_WIDTH};

    std::vector<Range> ranges = GetSelectedText(document, session.GetSelection());
    if (ranges.empty())  // a shape without text: the paragraph that it is anchored in
        ranges.push_back(*session.GetSelection().GetFocusRange());
    for (const Range& range : ranges) {
        const qro_write::Story* story = document.GetStory(range.storyId);
        if (!story)
            continue;
        FormatChanges changes;
        WalkParagraphs(document, *story, range.GetLow(), range.GetHigh(),
                       [&](qro_text::ParagraphNode& paragraph, int,
                           qro_write_filter::WriteFormatResolveHandler& resolver) {
                           const int old = paragraph.GetFormatIndex();
                           // A copy, since the registered format may belong to other paragraphs
                           // too. A negative index stands for no format, and starts from an empty
                           // one.
                           ParagraphFormat format =
                               old >= 0 ? *formats.Get(old) : ParagraphFormat();
                           indents.Apply(resolver.GetParagraphResolver(), format);
                           // A format that comes back under its old index changed nothing, and
                           // adds nothing to the edit.
                           if (const int changed = formats.Register(format); changed != old)
                               changes.SetParagraphFormat(paragraph, changed);
                       });
        // Only now, so that the paragraphs keep their formats while the walk is still resolving
        // them.
        changes.Apply(session, story->GetId(), &scope.GetEdit());
    }
    // False when each paragraph already had these indents.
    return scope.GetEdit().GetEditCount() > 0;
}

}  // namespace qro_write_ctrl
