/*
 * Carries out the edits of a random trial on an open document, sending them to the engine as a
 * host would. Edits go through Run, while the export, the undo modes of a preview and the grips of
 * a table use the engine or its host interface directly. Typing and deleting act on the focus
 * range of the session's selection, so Select or SelectAnything must have set one before. Where
 * the result is known in advance, a TypingCheck made before the edit judges it afterwards, and
 * Report keeps the first fault. The returned bools only tell whether an edit was carried out.
 */
#include "Editor.h"

#include <algorithm>
#include <iterator>
#include <mutex>
#include <vector>

#include "TypingCheck.h"
#include "base/environment/Environment.h"
#include "platform/graphics/WritePDFExport.h"
#include "support/RecordingCanvas.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/render/TableHandler.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/Story.h"

namespace edit_trial {

using qro_write_ctrl::ActionId;
using qro_write_ctrl::Range;
using qro_write_ctrl::WriteSelection;

// The focus range is dereferenced unchecked, so there must be one. With a caret its start and end
// are equal and the text is inserted without replacing anything.
bool Editor::Type(const std::u16string& text, int breakKind) {
    const Range focus = *session_.GetSelection().GetFocusRange();
    return Run(ActionId::REPLACE_TEXT, focus.start, focus.end, text, static_cast<int>(text.size()),
               breakKind, false, true, false);
}

// For "tree" at 10 this sends "tree", "tre", "tree" and "trees", each replacing the one before.
// The first three are sent as composing, the last as final.
bool Editor::CorrectWord() {
    if (!Run(ActionId::SELECT_WORD))
        return false;
    // A selection may run backward, so the lower end is taken as the start.
    const int start = session_.GetSelection().GetFocusRange()->GetLow();
    int end = session_.GetSelection().GetFocusRange()->GetHigh();
    const TypingCheck check(session_, start, end);
    const std::u16string word = check.GetWord();
    // A word of one unit would make the shortened text empty, so it is turned down before anything
    // is edited.
    if (!check.IsPlain() || word.size() < 2)
        return false;
    const std::u16string corrected = word + u"s";
    const std::u16string texts[] = {word, word.substr(0, word.size() - 1), word, corrected};
    for (const std::u16string& text : texts) {
        const auto length = static_cast<int>(text.size());
        // Compares addresses, not contents, because the same word is in the list twice. This needs
        // the loop to go by reference; a copy would never be the last element.
        const bool isComposing = &text != std::end(texts) - 1;
        if (!Run(ActionId::REPLACE_TEXT, start, end, text, length, 0, isComposing, !isComposing,
                 false))
            return false;
        // The next text must replace exactly what was just sent: for "tree" at 10, end goes from
        // 14 to 14, 13, 14 and 15.
        end = start + length;
    }
    Report(check.FindFault(corrected));
    return true;
}

// Sends growing beginnings of the word, each over the last one: "so " at 5 replaces 5 to 5 with
// "s", 5 to 6 with "so" and 5 to 7 with "so ". Only the full word is sent as final. An empty word
// sends nothing and counts as done.
bool Editor::Compose(int start, const std::u16string& word) {
    int end = start;
    for (size_t length = 1; length <= word.size(); ++length) {
        const bool isComposing = length < word.size();
        if (!Run(ActionId::REPLACE_TEXT, start, end, word.substr(0, length),
                 static_cast<int>(length), 0, isComposing, !isComposing, false))
            return false;
        end = start + static_cast<int>(length);
    }
    return true;
}

// Types "so much more " in three parts and then selects the last two again to compare their bold
// state. From 10, "much " lies at 13 to 18 and "more " at 18 to 23. A command that fails on the
// way returns false and leaves what was typed before it.
bool Editor::TypeInBold() {
    const Range focus = *session_.GetSelection().GetFocusRange();
    const int start = focus.GetLow();
    // Collapses the selection to its lower end, so that the typing replaces nothing.
    Select(focus.storyId, start, start);
    const TypingCheck check(session_, start, start);
    if (!check.IsPlain())
        return false;
    constexpr struct {
        const char16_t* text;
        bool isBold;
    } WORDS[] = {{u"much ", true}, {u"more ", false}};
    const std::u16string first = u"so ";
    std::u16string typed = first;
    if (!Compose(start, typed))
        return false;
    for (const auto& [text, isBold] : WORDS) {
        if (!Run(ActionId::CHANGE_BOLD, isBold) ||
            !Compose(start + static_cast<int>(typed.size()), text))
            return false;
        typed += text;
    }
    std::string fault = check.FindFault(typed);
    int end = start + static_cast<int>(first.size());
    for (const auto& [text, isBold] : WORDS) {
        const int place = end;
        end += static_cast<int>(std::u16string_view(text).size());
        // Other threads ask for the status, too, and fill the same record.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        // Select locks the same mutex again on this thread, so the mutex has to be recursive. The
        // lock must last until the status has been read.
        Select(session_.GetSelection().GetFocusRange()->storyId, place, end);
        const auto* status =
            GetHost().RefreshFormatStatus(static_cast<int>(session_.GetDocumentId()));
        // A wrong text goes before a wrong look: bold is only judged while no fault is known. A
        // missing status counts as a fault, too.
        if (fault.empty() && (!status || status->run.bold != int{isBold}))
            fault = "typed text isn't bold as chosen";
    }
    Select(session_.GetSelection().GetFocusRange()->storyId, end, end);
    Report(fault);
    return true;
}

// Tries the key first and, if that is refused, replaces the range with nothing. With a caret at 7
// that range is 6 to 7 backward or 7 to 8 forward; a selection is taken as it is. Backward from 0
// gives -1, and the method returns false.
bool Editor::Delete(bool forward) {
    constexpr int DELETE = 2;
    constexpr int BACKSPACE = 3;
    if (Run(ActionId::PROCESS_SPECIAL_KEY, forward ? DELETE : BACKSPACE, false, false, false))
        return true;
    const Range focus = *session_.GetSelection().GetFocusRange();
    const int first = focus.IsEmpty() && !forward ? focus.start - 1 : focus.start;
    const int second = focus.IsEmpty() && forward ? focus.end + 1 : focus.end;
    return first >= 0 &&
           Run(ActionId::REPLACE_TEXT, first, second, std::u16string(), 0, 0, false, true, false);
}

bool Editor::Paste() {
    const int source = qro_write_ctrl::PasteContents::COPIED;
    // The command gets the address of a local, which is valid only during this call.
    return Run(ActionId::PASTE_CONTENTS, &source);
}

bool Editor::ExportAPage() {
    const std::string path = *qro_base::Environment::GetInstance()->GetClipboardPath() + "page.pdf";
    const bool isWritten = qro_ni::CheckStatus(
        qro_ni::writeSaveAsPDF(engine_, 0, static_cast<int>(session_.GetDocumentId()), path.c_str(),
                               0, 1, PickBool(), nullptr));
    // The export may still be running on a worker when the call returns, so it is waited for
    // before the next edit can start.
    session_.WaitForWorkers(qro_write_ctrl::WriteDocumentSession::EXPORT);
    return isWritten;
}

// The result is that of the change alone, whether or not it is undone afterwards. Both branches at
// the end replace the preview's undo mode, even after a failed change, so that later commands
// don't run in it.
bool Editor::Preview(const std::function<bool()>& change) {
    const int id = static_cast<int>(session_.GetDocumentId());
    engine_.SetPreviewUndoMode(0, id);
    const bool isDone = change();
    if (PickBool())
        Run(ActionId::UNDO, 1, false);
    if (PickBool())
        engine_.SetMainUndoMode(0, id, PickBool());
    else
        engine_.SetUndoMode(0, id, false);
    return isDone;
}

bool Editor::DragTable() {
    using qro_write_ctrl::TableHandler;
    constexpr int VIEW_SIZE = 800;
    const int id = static_cast<int>(session_.GetDocumentId());
    qro_write_ctrl::WriteNativeInterface& host = GetHost();
    if (PickBool())
        host.SelectTable(id, 0, 0, true);
    host.MoveToDotOrMark(id, true);
    RecordingCanvas canvas;
    engine_.Draw(0, id, canvas, 0, 0, VIEW_SIZE, VIEW_SIZE, VIEW_SIZE, VIEW_SIZE);
    // Gives 1 up to and including COLUMN_BORDER.
    const int type = 1 + Pick(TableHandler::COLUMN_BORDER);
    const std::vector<qro_graphics::Rect> grips = host.GetTableHandlerBoundsList(id, type);
    if (grips.empty())
        return false;
    const qro_graphics::Rect& grip = grips.front();
    // Touches the middle of the first grip. What the handler reports there, not the type asked for
    // above, chooses the command below; whatever is neither border changes the bounds.
    const int touched =
        host.CheckTableHandler(id, grip.x + grip.width / 2, grip.y + grip.height / 2);
    // Moves by -400 to 399 in both directions, so a table can shrink as well as grow.
    host.UpdateTableHandler(id, static_cast<float>(Pick(VIEW_SIZE) - VIEW_SIZE / 2),
                            static_cast<float>(Pick(VIEW_SIZE) - VIEW_SIZE / 2));
    return Run(touched == TableHandler::COLUMN_BORDER ? ActionId::RESIZE_TABLE_COLUMN_WIDTH
               : touched == TableHandler::ROW_BORDER  ? ActionId::RESIZE_TABLE_ROW_HEIGHT
                                                      : ActionId::CHANGE_TABLE_BOUNDS);
}

// The cast is unchecked and relies on module 0 being the word processor, the same number that Run
// passes.
qro_write_ctrl::WriteNativeInterface& Editor::GetHost() {
    return static_cast<qro_write_ctrl::WriteNativeInterface&>(*engine_.GetModuleNativeInterface(0));
}

void Editor::SelectAnything() {
    const std::lock_guard lock(session_.GetLayoutTreeMutex());
    std::vector<const qro_write::Story*> stories;
    for (const auto& [id, story] : session_.GetDocument()->GetStories()) {
        // Pick takes a remainder by its count, so an empty story can't be offered a position.
        if (!story->GetCopiedInstance() && story->GetRootNode()->GetSize() > 0)
            stories.push_back(story.get());
    }
    const qro_write::Story& story = Pick(4) == 0 ? *stories[Pick(static_cast<int>(stories.size()))]
                                                 : *session_.GetDocument()->GetMainStory();
    const int size = static_cast<int>(story.GetRootNode()->GetSize());
    const int start = Pick(size);
    // Half of the time this is a caret. Otherwise the length is below 50, or in one of five cases
    // below the story's size. With size 30, start 20 and length 40, the end is cut to 30.
    const int length = PickBool() ? 0 : Pick(Pick(5) == 0 ? size : 50);
    // Where the host lets a person tap and drag.
    Range range(story.GetId(), start, std::min(start + length, size), Range::FORWARD,
                Range::FORWARD, -1, -1);
    if (range.IsEmpty()) {
        qro_write_ctrl::leaveHiddenPart(story, range, false);
        qro_write_ctrl::leavePageNumber(story, range);
    } else {
        qro_write_ctrl::CheckField(range, *session_.GetDocument());
    }
    // Takes the ends from the range, since the calls above may have moved them.
    Select(story.GetId(), range.GetLow(), range.GetHigh());
}

void Editor::Select(int storyId, int start, int end) {
    const std::lock_guard lock(session_.GetLayoutTreeMutex());
    WriteSelection& selection = session_.GetSelection();
    selection.ClearSelectionArea();
    selection.ClearAllRanges();
    selection.SetType(WriteSelection::TEXT);
    selection.SetComposing(false);
    // Nothing here deletes the new range, so the selection has to own it.
    selection.AddRange(new Range(storyId, start, end, Range::FORWARD,
                                 start == end ? Range::FORWARD : Range::BACKWARD, -1, -1),
                       true);
    session_.SetTyping(false);
    // What is typed looks like the text around it.
    session_.GetFormatContext().Refresh(*session_.GetDocument(), selection);
}

}  // namespace edit_trial
