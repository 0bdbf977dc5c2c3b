#include "write/ctrl/editing/formats/FormatModifier.h"

#include <algorithm>
#include <vector>

#include "ctrl/actions/EventCodes.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/formats/FormatChanges.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/formats/ParagraphFormatMerge.h"
#include "write/ctrl/editing/formats/ParagraphWalk.h"
#include "write/ctrl/editing/formats/RunFormatMerge.h"
#include "write/ctrl/editing/formats/SelectedText.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::ParagraphFormat;
using qro_text::ParagraphNode;
using qro_text::RunFormat;
using qro_write::Document;
using qro_write::Story;
using qro_write_filter::WriteFormatResolveHandler;

namespace {

int getSize(const Node& node) {
    return static_cast<int>(node.GetSize());
}

template <typename Format>
Format getFormat(const qro_common::Storage<Format>& formats, int index) {
    return index >= 0 ? *formats.Get(index) : Format();
}

Range makeRange(int storyId, int start, int end) {
    return {storyId, start, end, Range::FORWARD, Range::FORWARD, -1, -1};
}

// In the text or in front of the note.
bool isNoteMark(const Node& run) {
    return run.GetNodeType() >= qro_text::NODE_FOOTNOTE &&
           run.GetNodeType() <= qro_text::NODE_ENDNOTE_REF;
}

}  // namespace

FormatModifier::FormatModifier(EditScope& scope) : FormatModifier(scope, Limits()) {}

FormatModifier::FormatModifier(EditScope& scope, const Limits& limits)
    : scope_(scope),
      session_(scope.GetSession()),
      document_(*session_.GetDocument()),
      limits_(limits) {}

bool FormatModifier::ModifyRunFormat(const RunFormat& format, bool replace) {
    return Modify(&format, nullptr, replace);
}

bool FormatModifier::ModifyParagraphFormat(const ParagraphFormat& format, bool replace) {
    const ParagraphChange change = [&](const auto&) { return format; };
    return Modify(nullptr, &change, replace);
}

bool FormatModifier::ModifyParagraphs(const ParagraphChange& change) {
    return Modify(nullptr, &change, false);
}

bool FormatModifier::Modify(const RunFormat& runFormat, const ParagraphFormat& paragraphFormat,
                            bool replace) {
    const ParagraphChange change = [&](const auto&) { return paragraphFormat; };
    return Modify(&runFormat, &change, replace);
}

bool FormatModifier::Modify(const RunFormat* runFormat, const ParagraphChange* paragraphChange,
                            bool replace) {
    const WriteSelection& selection = session_.GetSelection();
    const std::vector<Range> ranges = GetSelectedText(document_, selection);
    const bool isCaret = ranges.size() == 1 && selection.GetType() == WriteSelection::TEXT &&
                         (ranges.front().IsEmpty() || selection.GetComposing());
    for (const Range& range : ranges) {
        if (paragraphChange)
            ModifyParagraphs(*paragraphChange, range, replace);
        if (runFormat && isCaret)
            ModifyAtCaret(*runFormat, range, replace);
        else if (runFormat)
            ModifyRunFormat(*runFormat, range, replace);
    }
    if (paragraphChange && !replace) {
        for (const Range& picture : GetSelectedInLine(document_, selection))
            ModifyParagraphs(*paragraphChange, picture, replace);
    }
    EndComposing();
    return true;
}

void FormatModifier::ModifyAtCaret(const RunFormat& format, const Range& caret, bool replace) {
    const Range target = FormatContext::GetRunFormatTargetRange(document_, caret);
    const WriteSelection& selection = session_.GetSelection();
    if (!target.IsEmpty() && !selection.GetComposing())
        ModifyRunFormat(format, target, replace);
    else
        ModifyCaretFormat(format, caret, replace);
}

// Typing will use it; the text stays as it is.
void FormatModifier::ModifyCaretFormat(const RunFormat& format, const Range& caret, bool replace) {
    FormatContext& context = session_.GetFormatContext();
    const RunFormat direct = context.GetCaretFormat() ? *context.GetCaretFormat() : RunFormat();
    RunFormat changed = format;
    const Story* story = document_.GetStory(caret.storyId);
    if (!replace && story) {
        const auto merge = [&](ParagraphNode&, int, WriteFormatResolveHandler& resolver) {
            resolver.ApplyRunFormat(direct);
            changed = MergeRunFormat(document_, resolver.GetRunResolver(), direct, format, limits_);
        };
        WalkParagraphs(document_, *story, caret.GetHigh(), caret.GetHigh(), merge);
    }
    context.ChooseCaretFormat(changed, caret.storyId, caret.GetHigh());
    context.RefreshFormatStatus(document_, session_.GetSelection());
}

// A format that comes while text is composed ends that.
void FormatModifier::EndComposing() {
    if (leaveComposedWord(session_.GetSelection()))
        scope_.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
}

void FormatModifier::ModifyRunFormat(const RunFormat& format, const Range& range, bool replace) {
    ModifyRuns(range, [&](const Node& run, const RunFormat& direct,
                          const WriteFormatResolveHandler& resolver) {
        if (!replace)
            return MergeRunFormat(document_, resolver.GetRunResolver(), direct, format, limits_);
        if (isNoteMark(run))
            return direct;
        RunFormat changed = format;
        KeepDirection(direct, changed);
        return changed;
    });
}

void FormatModifier::ModifyRuns(const Range& range, const RunChange& change) {
    const Story* story = document_.GetStory(range.storyId);
    if (!story || range.GetLow() < 0 || range.IsEmpty())
        return;
    FormatChanges changes;
    const auto visit = [&](ParagraphNode& paragraph, int start,
                           WriteFormatResolveHandler& resolver) {
        const int mark = ChangeRuns(paragraph, start, range, resolver, change, changes);
        if (mark < 0)
            return;
        // List numbers look like the mark.
        auto& formats = document_.GetFormatManager().GetParagraphFormats();
        ParagraphFormat own = getFormat(formats, paragraph.GetFormatIndex());
        own.SetRunIndex(mark);
        changes.SetParagraphFormat(paragraph, formats.Register(own));
    };
    WalkParagraphs(document_, *story, range.GetLow(), range.GetHigh(), visit);
    changes.Apply(session_, story->GetId(), &scope_.GetEdit());
}

int FormatModifier::ChangeRuns(const ParagraphNode& paragraph, int start, const Range& range,
                               WriteFormatResolveHandler& resolver, const RunChange& change,
                               FormatChanges& changes) const {
    auto& formats = document_.GetFormatManager().GetRunFormats();
    int mark = -1;
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const Node& run = *paragraph.GetChildNode(index);
        const int runStart = std::max(start + run.GetStart(), range.GetLow());
        const int runEnd = std::min(start + run.GetStart() + getSize(run), range.GetHigh());
        if (runStart >= runEnd || !run.IsLeaf())
            continue;
        const qro_filter::PushedNode pushed(resolver, &run);
        const RunFormat direct = getFormat(formats, run.GetFormatIndex());
        const RunFormat changed = change(run, direct, resolver);
        if (changed == direct)
            continue;
        const int format = formats.Register(changed);
        changes.SetRunFormat(runStart, runEnd, format);
        if (run.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK)
            mark = format;
    }
    return mark;
}

void FormatModifier::ModifyParagraphFormat(const ParagraphFormat& format, const Range& range,
                                           bool replace) {
    ModifyParagraphs([&](const auto&) { return format; }, range, replace);
}

void FormatModifier::ModifyParagraphs(const ParagraphChange& change, const Range& range,
                                      bool replace) {
    const Story* story = document_.GetStory(range.storyId);
    if (!story || range.GetLow() < 0)
        return;
    auto& formats = document_.GetFormatManager().GetParagraphFormats();
    const auto clear = [this](const auto&, const RunFormat& direct, const auto&) {
        return RemoveRunFormat(document_, direct);
    };
    FormatChanges changes;
    const auto visit = [&](ParagraphNode& paragraph, int start,
                           WriteFormatResolveHandler& resolver) {
        const ParagraphFormat direct = getFormat(formats, paragraph.GetFormatIndex());
        const ParagraphFormat format = change(resolver);
        const qro_write::Style* style =
            document_.GetStyleManager().GetStyle(format.GetStyleIndex());
        const bool bringsRunFormat = !replace && style && style->HasRunFormatIndex();
        ParagraphFormat changed =
            replace
                ? format
                : MergeParagraphFormat(document_, resolver.GetParagraphResolver(), direct, format);
        changed.SetRunIndex(direct.GetRunIndex());
        if (bringsRunFormat && format.GetStyleIndex() != direct.GetStyleIndex()) {
            const Range whole = makeRange(story->GetId(), start, start + getSize(paragraph));
            const int mark = ChangeRuns(paragraph, start, whole, resolver, clear, changes);
            if (mark >= 0)
                changed.SetRunIndex(mark);
        }
        if (!(changed == direct))
            changes.SetParagraphFormat(paragraph, formats.Register(changed));
    };
    WalkParagraphs(document_, *story, range.GetLow(), range.GetHigh(), visit);
    changes.Apply(session_, story->GetId(), &scope_.GetEdit());
}

bool FormatModifier::ModifyStyle(int styleIndex) {
    const WriteSelection& selection = session_.GetSelection();
    if (selection.GetType() == WriteSelection::SHAPES)
        return false;
    for (Range range : GetSelectedText(document_, selection)) {
        if (selection.GetComposing())
            range.start = range.end = range.GetHigh();
        ModifyStyle(styleIndex, range);
    }
    EndComposing();
    return true;
}

void FormatModifier::ModifyStyle(int styleIndex, const Range& range) {
    const qro_write::StyleManager& styles = document_.GetStyleManager();
    const qro_write::Style* style = styles.GetStyle(styleIndex);
    const Story* story = document_.GetStory(range.storyId);
    const ParagraphNode* paragraph = story ? GetParagraphNode(*story, range.GetLow()) : nullptr;
    if (!style || !paragraph)
        return;
    RunFormat runFormat;
    if (style->GetType() == qro_write::Style::CHARACTER) {
        runFormat.SetStyleIndex(styleIndex);
        ModifyRunFormat(runFormat, range, false);
        return;
    }
    if (style->GetType() != qro_write::Style::PARAGRAPH)
        return;

    const int start = qro_text::NodeUtils::GetAbsStart(*paragraph);
    const int mark = start + getSize(*paragraph) - 1;
    const bool isWhole =
        mark < range.GetHigh() || (mark == range.GetHigh() && start == range.GetLow());
    const int linked = styles.FindLinkedStyle(*style);
    const bool isDefault = styleIndex == styles.GetDefaultStyleIndex(qro_write::Style::PARAGRAPH);
    if (range.IsEmpty() || isWhole || (linked < 0 && !isDefault)) {
        ParagraphFormat format;
        format.SetStyleIndex(styleIndex);
        ModifyParagraphFormat(format, range, false);
    } else if (linked < 0) {
        // The text looks like that of the paragraph again.
        ModifyRuns(range, [this](const auto&, const RunFormat& direct, const auto&) {
            RunFormat rest = RemoveRunFormat(document_, direct);
            rest.ClearHightlightColor();
            return rest;
        });
    } else {
        runFormat.SetStyleIndex(linked);
        ModifyRunFormat(runFormat, range, false);
    }
}

}  // namespace qro_write_ctrl
