/*
 * Confirms format dialogs with the values just read and reports whatever that changes.
 * findDialogFault selects carets, words, stretches and shapes of the main text, and at last
 * everything; confirmAll runs the six dialogs of DIALOGS at each selection. A dialog is at fault
 * when it is refused, when the description of the document differs afterwards, or when it leaves
 * something to undo. What it did is undone before the next one runs, so each starts from the same
 * document.
 */
#include "DialogCheck.h"

#include <algorithm>

#include "Editor.h"
#include "support/DocumentState.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/ctrl/story/WholeCharacters.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"

namespace edit_trial {

using qro_write_ctrl::ActionId;
using qro_write_ctrl::WriteNativeInterface;

namespace {

// They answer whether the command was accepted.

bool confirmCharacters(WriteNativeInterface& host, int docId) {
    // The reading is refreshed first, as the selection has changed since the last one. Without a
    // status there is nothing to confirm, which counts as refused, unlike a missing table or shape
    // below.
    const auto* status = host.RefreshFormatStatus(docId);
    return status && host.ChangeRunFormat(docId, qro_write_ctrl::RunFormatStatus(status->run));
}

bool confirmParagraphs(WriteNativeInterface& host, int docId) {
    const auto* status = host.RefreshFormatStatus(docId);
    return status && host.ChangeParagraphFormat(
                         docId, qro_write_ctrl::ParagraphFormatStatus(status->paragraph));
}

bool confirmPages(WriteNativeInterface& host, int docId) {
    const qro_write::SectionProperties* page = host.GetActiveSectionProperties(docId);
    if (!page)
        return false;
    // Changes only the type, not the unit: 5000 becomes 5000.0f.
    const auto twips = [](int length) { return static_cast<float>(length); };
    return host.ChangePageInfo(
        docId, {.width = twips(page->GetPageWidth()),
                .height = twips(page->GetPageHeight()),
                .portrait = page->GetPortrait(),
                .margins = {.top = twips(page->GetTopMargin()),
                            .left = twips(page->GetLeftMargin()),
                            .bottom = twips(page->GetBottomMargin()),
                            .right = twips(page->GetRightMargin()),
                            .header = twips(page->GetHeaderDistance()),
                            .footer = twips(page->GetFooterDistance()),
                            .gutter = twips(page->GetGutter())},
                .gutterAtTop = host.GetActiveDocumentProperties(docId)->GetGutterAtTop()});
}

// Outside a table there is nothing to confirm, which is no fault. What the host answers isn't
// passed on either, so this dialog can fail only by changing the document.
bool confirmTable(WriteNativeInterface& host, int docId) {
    if (const auto table = host.GetTableFormatStatus(docId))
        host.ChangeTableProperties(docId, *table);
    return true;
}

bool confirmCells(WriteNativeInterface& host, int docId) {
    const auto table = host.GetTableFormatStatus(docId);
    const auto cell = host.GetCellFormatStatus(docId);
    if (!table || !cell)
        return true;
    // Both scopes are confirmed with the one reading taken above, first with whole unset and then
    // set.
    for (const bool whole : {false, true})
        host.ChangeTableCellOptions(docId, whole, &*table, &*cell);
    return true;
}

// The host keeps what it knows of a shape in one dialog, whose values are commands of their own.
bool confirmShape(WriteNativeInterface& host, int docId) {
    const auto shape = host.GetSelectedShapeInfo(docId);
    if (!shape)
        return true;
    host.ChangeShapeWrapType(docId, shape->wrapType);
    // The same shape is given twice, so the bounds before and after are equal and nothing should
    // move.
    host.ChangeShapeBounds(docId, 2, *shape, *shape, false, false, false);
    // The anchor isn't part of the shape's info, so it is read from the format status. MIXED says
    // that the values differ and is no value to set, so it is skipped.
    const int anchor = host.RefreshFormatStatus(docId)->shape.anchorType;
    if (shape->hasTextBox && anchor != qro_write_ctrl::FormatStatusValue::MIXED)
        host.ChangeTextBoxVAlign(docId, anchor);
    return true;
}

constexpr struct {
    const char* name;
    bool (*confirm)(WriteNativeInterface& host, int docId);
} DIALOGS[] = {
    {"characters", &confirmCharacters}, {"paragraphs", &confirmParagraphs},
    {"pages", &confirmPages},           {"table", &confirmTable},
    {"cells", &confirmCells},           {"shapes", &confirmShape},
};

// Answers what the dialogs changed at the selection.
std::string confirmAll(Editor& editor, const std::string& place) {
    qro_write_ctrl::WriteDocumentSession& session = editor.GetSession();
    std::string faults;
    for (const auto& [name, confirm] : DIALOGS) {
        // Described anew for each dialog, so a difference belongs to this dialog alone.
        const std::string before = test_support::DescribeDocument(session);
        if (!confirm(editor.GetHost(), static_cast<int>(session.GetDocumentId())))
            faults += "the dialog for " + std::string(name) + " was refused at " + place + "; ";
        const std::string change =
            test_support::FindDifference(before, test_support::DescribeDocument(session));
        // A step to undo counts as a change even when the description is the same. The undo
        // history must therefore be empty at the start, or the first dialog would be blamed for
        // earlier edits.
        if (!change.empty() || session.GetUndoManager().CanUndo())
            faults += "the dialog for " + std::string(name) + " changed " + place + ": " + change;
        // One dialog may leave several steps, as the one for shapes runs up to three commands, so
        // undoing goes on until none is left.
        while (session.GetUndoManager().CanUndo())
            editor.Run(ActionId::UNDO, 1, false);
    }
    return faults;
}

}  // namespace

std::string findDialogFault(Editor& editor) {
    constexpr int PLACES = 7;
    const qro_write::Story& body = *editor.GetSession().GetDocument()->GetMainStory();
    const int size = static_cast<int>(body.GetRootNode()->GetSize());
    std::string faults;
    for (int place = 0; place < PLACES && faults.empty(); ++place) {
        // Spreads the starts evenly and never reaches the end: a size of 700 gives 0, 100 and so
        // on to 600. The product is taken in 64 bits, since size times 6 could overflow an int.
        const int start = static_cast<int>(static_cast<int64_t>(size) * place / PLACES);
        const std::string at = " at " + std::to_string(start);
        editor.Select(body.GetId(), start, start);
        faults += confirmAll(editor, "a caret" + at);
        // Works from the caret set above, so the order of the three selections matters.
        editor.Run(ActionId::SELECT_WORD);
        faults += confirmAll(editor, "a word" + at);
        // Commands take in the rest of a character that is selected in part.
        const int end = std::min(start + size / PLACES + 1, size);
        editor.Select(body.GetId(), qro_write_ctrl::findCharacterStart(*body.GetRootNode(), start),
                      qro_write_ctrl::findCharacterEnd(*body.GetRootNode(), end));
        faults += confirmAll(editor, "some paragraphs" + at);
    }
    constexpr size_t SHAPES = 4;
    const auto& shapes = body.GetShapeNodeList();
    // At most four shapes are tried, none when the list is empty or a fault was found before.
    for (size_t index = 0; index < std::min(shapes.size(), SHAPES) && faults.empty(); ++index) {
        qro_write_ctrl::selectShapes(editor.GetSession(), {shapes[index]});
        faults += confirmAll(editor, "shape " + std::to_string(index));
    }
    // Runs even after a fault, whose text then stands in front.
    editor.Run(ActionId::SELECT_ALL);
    return faults + confirmAll(editor, "everything");
}

}  // namespace edit_trial
