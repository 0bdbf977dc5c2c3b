/*
 * Holds the table of edits that can be tried on a document, each a name and a function that works
 * through an Editor. An edit may first select what it needs, such as cells or shapes, then runs
 * one or more commands with arguments from Pick and PickBool. Its answer is that of the deciding
 * command; it is false when the selection it needs can't be made, and for the edits that only move
 * or select. The edits share the document, its selection, the clipboard and the bookmark named
 * trial, so one can work on what another left behind.
 */
#include "EditCommands.h"

#include <iterator>

#include "ctrl/layout/NavigationKey.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"

#include "ShapeCommands.h"
#include "TableCommands.h"

namespace edit_trial {

using qro_write_ctrl::ActionId;
using qro_write_ctrl::FieldType;
using qro_write_ctrl::PasteContents;

namespace {

// Takes footnotes or endnotes, and gives up when there are none of that kind, even if the other
// kind has some. The test for empty must come first, as Pick is asked for an index below the
// count.
bool changeNotes(Editor& editor) {
    const qro_write::NoteManager& notes = editor.GetSession().GetDocument()->GetNoteManager();
    const auto& found = editor.PickBool() ? notes.GetFootNotes() : notes.GetEndNotes();
    if (found.empty())
        return false;
    // Puts the caret at the start of the note's own text, so that the command finds the selection
    // in a note and not in the body.
    editor.Select(found[editor.Pick(static_cast<int>(found.size()))]->GetId(), 0, 0);
    return editor.Run(ActionId::CHANGE_NOTES);
}

// The outer lambdas capture nothing and get all they need from the editor. The order sets no
// sequence, so an edit can't count on the one above it having run.
constexpr EditCommand COMMANDS[] = {
    {"type a letter", [](Editor& editor) { return editor.Type(u"x"); }},
    {"type a word", [](Editor& editor) { return editor.Type(u"typed ") && editor.Type(u"on"); }},
    {"correct a word", [](Editor& editor) { return editor.CorrectWord(); }},
    {"type in bold", [](Editor& editor) { return editor.TypeInBold(); }},
    {"type in Arabic", [](Editor& editor) { return editor.Type(u"سلام 1"); }},
    {"press Enter", [](Editor& editor) { return editor.Type(u"\n"); }},
    {"break a line", [](Editor& editor) { return editor.Type(u"\n", 1); }},
    {"press Tab",
     [](Editor& editor) {
         // The special key is tried first, and a tab is typed only when that is refused. Exactly
         // one of the two takes effect.
         return editor.Run(ActionId::PROCESS_SPECIAL_KEY, 0, false, false, editor.PickBool()) ||
                editor.Type(u"\t");
     }},
    {"press Delete", [](Editor& editor) { return editor.Delete(true); }},
    {"press Backspace", [](Editor& editor) { return editor.Delete(false); }},
    {"delete", [](Editor& editor) { return editor.Run(ActionId::REMOVE_TEXT); }},
    {"replace a word",
     [](Editor& editor) {
         return editor.Run(ActionId::REPLACE_SELECTED_WORD, std::u16string(u"word"));
     }},
    {"insert a break",
     [](Editor& editor) {
         // Pick gives 0 to 6 here: it stays below its argument, as its use for indexes in this
         // table shows.
         return editor.Run(ActionId::INSERT_BREAK, editor.Pick(7), editor.PickBool());
     }},
    // These leave the document as it is.
    {"press keys that move the caret",
     [](Editor& editor) {
         // Each of the five moves picks its own key and flags. The answers are dropped and false
         // is returned, because a moved caret is no edit.
         for (int count = 0; count < 5; ++count)
             editor.Run(ActionId::NAVIGATE, editor.Pick(8), editor.PickBool(), editor.PickBool());
         return false;
     }},
    {"select a word",
     [](Editor& editor) {
         editor.Run(ActionId::SELECT_WORD);
         return false;
     }},
    {"find",
     [](Editor& editor) {
         // Leaves a match selected at most, so the answer is false whether or not something was
         // found.
         editor.Run(ActionId::FIND, std::u16string(u"e"), false, false, editor.Pick(2));
         return false;
     }},
    {"make text bold", [](Editor& editor) { return editor.Run(ActionId::CHANGE_BOLD, true); }},
    {"center", [](Editor& editor) { return editor.Run(ActionId::CHANGE_PARAGRAPH_ALIGN, 1); }},
    {"indent", [](Editor& editor) { return editor.Run(ActionId::INDENT); }},
    {"insert a table", [](Editor& editor) { return editor.Run(ActionId::INSERT_TABLE, 2, 3); }},
    {"insert a row", [](Editor& editor) { return editor.Run(ActionId::INSERT_ROW_BELOW); }},
    {"insert a column", [](Editor& editor) { return editor.Run(ActionId::INSERT_COLUMN_LEFT); }},
    {"delete a row", [](Editor& editor) { return editor.Run(ActionId::DELETE_ROW); }},
    {"split a cell", [](Editor& editor) { return editor.Run(ActionId::SPLIT_CELLS, 2, 2); }},
    {"delete a column", [](Editor& editor) { return editor.Run(ActionId::DELETE_COLUMN); }},
    {"change cells",
     [](Editor& editor) {
         // The index is drawn from the size of the array, so a command added here is picked
         // without another change.
         constexpr ActionId::WriteEnum CHANGES[] = {ActionId::INSERT_ROW_ABOVE,
                                                    ActionId::INSERT_ROW_BELOW,
                                                    ActionId::INSERT_COLUMN_LEFT,
                                                    ActionId::INSERT_COLUMN_RIGHT,
                                                    ActionId::DELETE_ROW,
                                                    ActionId::DELETE_COLUMN,
                                                    ActionId::DISTRIBUTE_TABLE_ROWS,
                                                    ActionId::DISTRIBUTE_TABLE_COLUMNS};
         // The command runs only when cells could be selected; otherwise the answer is false and
         // nothing has been picked from CHANGES.
         return selectCells(editor) &&
                editor.Run(CHANGES[editor.Pick(static_cast<int>(std::size(CHANGES)))]);
     }},
    {"merge cells",
     [](Editor& editor) { return selectCells(editor) && editor.Run(ActionId::MERGE_CELLS); }},
    {"split cells",
     [](Editor& editor) {
         // Adding 1 gives 1 to 3 for both counts, so zero never comes up, but 1 by 1 does.
         return selectCells(editor) &&
                editor.Run(ActionId::SPLIT_CELLS, 1 + editor.Pick(3), 1 + editor.Pick(3));
     }},
    {"empty cells",
     [](Editor& editor) { return selectCells(editor) && editor.Run(ActionId::REMOVE_TEXT); }},
    {"format the cell at the end of a row",
     [](Editor& editor) {
         // Returns before anything is picked or run, since the four changes below are meant for
         // the cell at a row's end.
         if (!selectRowEnd(editor))
             return false;
         unsigned int selected = 0;
         // Pick(4) gives 0 to 3, so the default stands for 3 alone.
         switch (editor.Pick(4)) {
             case 0:
                 return editor.Run(ActionId::CHANGE_CELL_ALIGNMENT, editor.Pick(9));
             case 1:
                 return editor.Run(ActionId::CHANGE_CELL_BORDER, 1, 20.0f, 0, editor.Pick(13));
             case 2:
                 return editor.Run(ActionId::CHANGE_CELL_SHADE_COLOR, 0x808080);
             default:
                 // Text is removed only when SELECT_TABLE was accepted; otherwise the removal
                 // would hit whatever was selected before.
                 return editor.Run(ActionId::SELECT_TABLE, 0.0f, 0.0f, true, true, &selected) &&
                        editor.Run(ActionId::REMOVE_TEXT);
         }
     }},
    {"try a change out",
     [](Editor& editor) {
         // The change is handed over as a function, so whether to type or to remove is picked when
         // Preview calls it.
         return editor.Preview([&editor] {
             return editor.PickBool() ? editor.Type(u"tried") : editor.Run(ActionId::REMOVE_TEXT);
         });
     }},
    {"type and jump",
     [](Editor& editor) {
         // The answer is kept from the typing, since the jump behind it changes no text. The jump
         // comes straight after the letter, with no other command in between.
         const bool isTyped = editor.Type(u"x");
         if (editor.PickBool())
             editor.Run(ActionId::GO_TO, 0, editor.Pick(30), editor.Pick(3));
         else
             editor.Run(ActionId::NAVIGATE, int{qro_ctrl::NAVIGATION_LINE_END}, false, true);
         return isTyped;
     }},
    {"type and export", [](Editor& editor) { return editor.Type(u"x") && editor.ExportAPage(); }},
    {"drag a table", [](Editor& editor) { return editor.DragTable(); }},
    {"replace what is found",
     [](Editor& editor) {
         // REPLACE works on what FIND has set up, so the order matters. The answer of FIND is
         // dropped, and it is REPLACE that tells whether there was anything to replace.
         editor.Run(ActionId::FIND, std::u16string(u"en"), false, false, editor.Pick(2));
         return editor.Run(ActionId::REPLACE, std::u16string(u"new"), editor.Pick(2));
     }},
    {"insert the title",
     [](Editor& editor) {
         return editor.Run(ActionId::INSERT_FIELD_CHARACTER, int(FieldType::TITLE), true, 0);
     }},
    {"name the selection",
     [](Editor& editor) {
         // This name ties four edits together: the two that refer to it and the one that forgets
         // it use the same text. If it is changed here only, those will look for a bookmark that
         // no edit makes.
         return editor.Run(ActionId::INSERT_BOOKMARK, std::u16string(u"trial"));
     }},
    {"refer to what was named",
     [](Editor& editor) {
         // The bookmark may be missing when this runs, as nothing here makes sure that it was
         // inserted. The command's answer then decides.
         return editor.Run(ActionId::INSERT_FIELD_REF, int(FieldType::REF), false, 0, false, false,
                           false, editor.PickBool(), editor.PickBool(), false, false, false,
                           std::u16string(u"trial"));
     }},
    {"refer to its page",
     [](Editor& editor) {
         return editor.Run(ActionId::INSERT_FIELD_PAGE_REF, int(FieldType::PAGEREF), false, 0,
                           false, false, true, std::u16string(u"trial"));
     }},
    {"insert a note",
     [](Editor& editor) {
         // When the second PickBool is true, the typing is skipped and the note stays empty, which
         // still counts as done. Otherwise the text is typed where the insertion left the caret.
         return editor.Run(editor.PickBool() ? ActionId::INSERT_FOOTNOTE
                                             : ActionId::INSERT_ENDNOTE) &&
                (editor.PickBool() || editor.Type(u"noted"));
     }},
    {"change the kind of notes", changeNotes},
    {"insert a comment",
     [](Editor& editor) {
         return editor.Run(ActionId::INSERT_COMMENT, std::u16string(u"author"),
                           std::u16string(u"a"), std::u16string(u"comment"));
     }},
    {"change a comment",
     [](Editor& editor) {
         // Gives 0 to 3 without asking how many comments there are, so it can name one that
         // doesn't exist. Deleting, below, takes one less: -1 to 2.
         return editor.Run(ActionId::MODIFY_COMMENT, editor.Pick(4), std::u16string(u"better"));
     }},
    {"delete comments",
     [](Editor& editor) { return editor.Run(ActionId::DELETE_COMMENT, editor.Pick(4) - 1); }},
    {"forget a name",
     [](Editor& editor) {
         return editor.Run(ActionId::DELETE_BOOKMARK, std::u16string(u"trial"));
     }},
    {"number the pages",
     [](Editor& editor) {
         // The first and third picks are independent, so settings come in any combination: 0 or 1,
         // 0 to 2, and 0 to 3 for the last.
         return editor.Run(ActionId::APPLY_PAGE_NUMBER, editor.Pick(2), -1, editor.Pick(3),
                           editor.PickBool(), editor.Pick(4));
     }},
    {"change headers and footers",
     [](Editor& editor) {
         // The && binds tighter than the ?:, so the text is typed only on the second branch, and
         // only after ENABLE_HEADER_FOOTER was accepted. Changing an option types nothing.
         return editor.PickBool() ? editor.Run(ActionId::CHANGE_HEADER_FOOTER_OPTION,
                                               editor.Pick(3), editor.PickBool())
                                  : editor.Run(ActionId::ENABLE_HEADER_FOOTER, editor.PickBool(),
                                               editor.PickBool()) &&
                                        editor.Type(u"above");
     }},
    {"turn the pages",
     [](Editor& editor) {
         return editor.Run(ActionId::CHANGE_PAGE_ORIENTATION, editor.PickBool());
     }},
    {"change columns",
     [](Editor& editor) {
         // Asks for 1 to 3 columns, so the count is never zero and can also go back to one.
         return editor.Run(ActionId::CHANGE_COLUMN_PROPERTIES, 1 + editor.Pick(3),
                           editor.PickBool(), editor.Pick(3), editor.PickBool());
     }},
    {"change the style of paragraphs",
     [](Editor& editor) {
         const std::u16string name = editor.PickBool() ? u"heading 1" : u"Normal";
         // The length goes along as an int and is taken from the name picked, 9 for the heading
         // and 6 for the other, so the two can't disagree.
         return editor.Run(ActionId::CHANGE_PARAGRAPH_STYLE, name, static_cast<int>(name.size()));
     }},
    {"begin with a large letter",
     [](Editor& editor) {
         return editor.Run(ActionId::CHANGE_PARAGRAPH_DROP_CAP, editor.Pick(3));
     }},
    {"show the codes of fields", [](Editor& editor) { return editor.Run(ActionId::TOGGLE_FIELD); }},
    {"update fields", [](Editor& editor) { return editor.Run(ActionId::UPDATE_FIELD); }},
    {"insert a shape",
     [](Editor& editor) {
         // Picks a shape number from 1 to 20; 0 is left out by the added 1.
         return editor.Run(ActionId::INSERT_AUTO_SHAPE, 1 + editor.Pick(20), 0);
     }},
    {"insert a text box",
     [](Editor& editor) {
         // The number 202 lies outside the range of the edit above, so text boxes come only from
         // here. The typing relies on the insertion leaving the caret in the new box.
         return editor.Run(ActionId::INSERT_AUTO_SHAPE, 202, 0) && editor.Type(u"boxed");
     }},
    {"draw by hand",
     [](Editor& editor) {
         return editor.Run(
             ActionId::INSERT_SCRIBBLE_SHAPE, 2000.0f, 3000.0f,
             std::string("\n\n50,60,90,40\n50,60,40,40 m0,0c0,0,9,9,21600,21600 null "
                         "-16777216 2\n100,60,40,40 m0,0l21600,21600x -16777216 null"),
             0, false);
     }},
    {"write into a shape",
     [](Editor& editor) {
         // Three steps, each needing the one before: without a selected shape no text is added,
         // and without that the typing would go to another place.
         return selectShapes(editor) && editor.Run(ActionId::ADD_TEXT_IN_SHAPE) &&
                editor.Type(u"inside");
     }},
    {"remove a shape", removeShape},
    {"drag a shape", dragShape},
    {"change how text flows around shapes",
     [](Editor& editor) {
         // As in the other edits for shapes, a document without one to select gives false, and the
         // command isn't run.
         return selectShapes(editor) &&
                editor.Run(ActionId::CHANGE_SHAPE_WRAP_TYPE, editor.Pick(7));
     }},
    {"change which shape covers the others",
     [](Editor& editor) {
         return selectShapes(editor) && editor.Run(ActionId::CHANGE_SHAPE_Z_INDEX, editor.Pick(4));
     }},
    {"align shapes",
     [](Editor& editor) {
         return selectShapes(editor) &&
                editor.Run(ActionId::ALIGN_SHAPE, editor.Pick(6), editor.Pick(4));
     }},
    {"group shapes",
     [](Editor& editor) {
         // How many shapes are selected isn't checked here. Whether they can form a group is left
         // to the command's answer.
         return selectShapes(editor) && editor.Run(ActionId::CHANGE_SHAPE_GROUPING);
     }},
    {"ungroup shapes",
     [](Editor& editor) {
         return selectShapes(editor) && editor.Run(ActionId::CHANGE_SHAPE_UNGROUPING);
     }},
    {"paint a shape",
     [](Editor& editor) {
         // Only one of the two picks is made. The width runs from -2 to 6, as Pick(9) gives 0 to
         // 8, so the command also meets widths of zero and below.
         return selectShapes(editor) &&
                (editor.PickBool()
                     ? editor.Run(ActionId::CHANGE_SHAPE_STYLE, editor.Pick(60))
                     : editor.Run(ActionId::CHANGE_SHAPE_LINE_WIDTH, float(editor.Pick(9) - 2)));
     }},
    {"recolour a picture",
     [](Editor& editor) {
         return selectShapes(editor) && editor.Run(ActionId::CHANGE_IMAGE_EFFECTS_GRAYSCALE);
     }},
    {"compress pictures",
     [](Editor& editor) {
         return editor.Run(ActionId::COMPRESS_PICTURE, editor.PickBool(), editor.PickBool(), true);
     }},
    {"put a text behind the pages",
     [](Editor& editor) {
         // The size is either -1 or 40, so the command gets both a negative and an ordinary value.
         return editor.Run(ActionId::INSERT_TEXT_WATER_MARK, std::string("DRAFT"),
                           std::string("Carlito"), editor.PickBool() ? -1 : 40, 0xC0C0C0, true,
                           editor.PickBool());
     }},
    {"take it away", [](Editor& editor) { return editor.Run(ActionId::CHANGE_WATER_MARK); }},
    {"link the selection",
     [](Editor& editor) {
         return editor.Run(ActionId::INSERT_HYPERLINK, false, editor.PickBool(),
                           std::u16string(u"http://a.b"), std::u16string(),
                           std::u16string(u"link"));
     }},
    {"change a link",
     [](Editor& editor) {
         // Runs wherever the selection happens to be, without looking for a link first. Outside a
         // link it is up to the command to refuse.
         return editor.Run(ActionId::UPDATE_HYPERLINK, editor.PickBool(),
                           std::u16string(u"http://c.d"), std::u16string(),
                           std::u16string(u"changed"));
     }},
    {"remove a link", [](Editor& editor) { return editor.Run(ActionId::DELETE_HYPERLINK); }},
    {"link to the top",
     [](Editor& editor) {
         return editor.Run(ActionId::INSERT_BOOKMARK_HYPERLINK, editor.PickBool(),
                           std::u16string(u"_top"), std::u16string(u"up"), editor.PickBool());
     }},
    {"link to a paragraph",
     [](Editor& editor) {
         // A position is picked in the main text, wherever the selection is, and turned into the
         // start of its paragraph. With paragraphs of 7 and 10 characters, position 12 lies in the
         // second and gives 7.
         const auto& text = *editor.GetSession().GetDocument()->GetMainStory()->GetRootNode();
         const auto* paragraph = text.GetChildNode(editor.Pick(static_cast<int>(text.GetSize())),
                                                   qro_text::NODE_PARAGRAPH, false);
         // No paragraph may be found at the position. The pointer is tested first, as the start is
         // worked out from the node.
         return paragraph &&
                editor.Run(ActionId::INSERT_TITLE_HYPERLINK, -1,
                           qro_text::NodeUtils::GetAbsStart(*paragraph), editor.PickBool(),
                           std::u16string(u"title"), std::u16string(), editor.PickBool());
     }},
    {"insert a table of contents",
     [](Editor& editor) {
         // Pick(9) gives 0 to 8, and the last argument runs from -1 to 2.
         return editor.Run(ActionId::INSERT_FIELD_TOC, int(FieldType::TOC), false,
                           editor.PickBool(), editor.PickBool(), editor.Pick(9), editor.PickBool(),
                           editor.Pick(4) - 1);
     }},
    {"remove a table of contents",
     [](Editor& editor) { return editor.Run(ActionId::REMOVE_FIELD_TOC, editor.PickBool()); }},
    {"make a list",
     [](Editor& editor) {
         return editor.Run(ActionId::APPLY_LIST, static_cast<unsigned int>(editor.Pick(3)));
     }},
    {"move a list's text",
     [](Editor& editor) {
         return editor.Run(editor.PickBool() ? ActionId::INDENT : ActionId::OUTDENT);
     }},
    {"replace all",
     [](Editor& editor) {
         // The search has to come first, because REPLACE_ALL is given only the new text and not
         // what to look for.
         editor.Run(ActionId::FIND, std::u16string(u"en"), false, false, editor.Pick(2));
         return editor.Run(ActionId::REPLACE_ALL, std::u16string(u"all"));
     }},
    {"cut", [](Editor& editor) { return editor.Run(ActionId::CUT_CONTENTS); }},
    {"cut cells",
     [](Editor& editor) { return selectCells(editor) && editor.Run(ActionId::CUT_CONTENTS); }},
    {"copy and paste",
     [](Editor& editor) {
         // The copy must come before SelectAnything, which moves the selection away from its
         // source. If the copy is refused, the paste is tried all the same.
         editor.Run(ActionId::COPY_CONTENTS);
         editor.SelectAnything();
         return editor.Paste();
     }},
    {"copy cells and paste them",
     [](Editor& editor) {
         // Without cells to select nothing is copied, and the paste gets what the clipboard held
         // before.
         if (selectCells(editor))
             editor.Run(ActionId::COPY_CONTENTS);
         // The target is chosen anew: cells again, so that cells may be pasted over cells, or any
         // other place. When no cells are found, the paste goes to the selection as it stands.
         if (editor.PickBool())
             selectCells(editor);
         else
             editor.SelectAnything();
         return editor.Paste();
     }},
    {"copy shapes and paste them",
     [](Editor& editor) {
         // The same steps as for cells. Pasting while shapes are selected and pasting into text
         // are both tried, as PickBool decides.
         if (selectShapes(editor))
             editor.Run(ActionId::COPY_CONTENTS);
         if (editor.PickBool())
             selectShapes(editor);
         else
             editor.SelectAnything();
         return editor.Paste();
     }},
    {"paste", [](Editor& editor) { return editor.Paste(); }},
    {"paste plain text",
     [](Editor& editor) {
         // Holds a tab, a lone line feed, a carriage return with line feed, and an empty line.
         // These 20 characters make four lines, the third of them empty.
         const std::u16string text = u"one\ttwo\nthree\r\n\nfour";
         // Kept in a variable because the command takes the address of the source, and an
         // enumerator has none.
         const int source = PasteContents::PLAIN_TEXT;
         return editor.Run(ActionId::PASTE_CONTENTS, &source, text, static_cast<int>(text.size()));
     }},
    {"undo", [](Editor& editor) { return editor.Run(ActionId::UNDO, 1, true); }},
    {"redo", [](Editor& editor) { return editor.Run(ActionId::REDO, 1, true); }},
};

}  // namespace

// The span points at the table itself, which lives as long as the program, so callers may keep it.
// Its length comes from the array and follows when edits are added.
std::span<const EditCommand> GetEditCommands() {
    return COMMANDS;
}

}  // namespace edit_trial
