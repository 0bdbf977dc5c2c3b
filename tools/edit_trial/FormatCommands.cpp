/*
 * Offers the formatting commands of a trial as a fixed table of names and functions. A function
 * draws one variant and its values from the editor's random numbers, sends it through Editor::Run
 * and returns whether it was carried out. Most of them act on whatever is selected when they are
 * called; those for tables and shapes first select a fitting target and return false if there is
 * none. The last entries chain several commands, moving the selection in between. Since the draws
 * come from the editor's seeded generator, adding a draw or a case changes what a given seed does
 * from there on.
 */
#include "FormatCommands.h"

#include <iterator>

#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/queries/TableFormatStatus.h"
#include "write/ctrl/session/WriteDocumentSession.h"

#include "ShapeCommands.h"
#include "TableCommands.h"

namespace edit_trial {

using qro_write_ctrl::ActionId;
using qro_write_ctrl::FieldType;

namespace {

bool changeText(Editor& editor) {
    // Draws 0 to 11, and the default stands for 11. A new case needs a higher count here, or it is
    // never drawn.
    switch (editor.Pick(12)) {
        case 0:
            return editor.Run(ActionId::CHANGE_VERT_ALIGN, editor.Pick(3));
        case 1:
            return editor.Run(ActionId::CHANGE_HIGHLIGHT_COLOR, editor.Pick(16));
        case 2:
            return editor.Run(ActionId::CHANGE_FONT_COLOR, false, 0x123456);
        case 3:
            return editor.Run(ActionId::CHANGE_UNDERLINE, editor.Pick(4), true, 0);
        case 4:
            // Sizes run from 5.5 to 44.5 in whole steps, so they all end in a half.
            return editor.Run(ActionId::CHANGE_FONT_SIZE, 5.5f + float(editor.Pick(40)));
        case 5:
            return editor.Run(ActionId::INCREASE_FONT_SIZE, 1638.0f);
        case 6:
            // Run deduces the type of each value, so a bare literal would be taken as an array of
            // char instead of a string.
            return editor.Run(ActionId::CHANGE_FONT_NAME, std::string("Carlito"));
        case 7:
            return editor.Run(ActionId::CHANGE_ALL_CAPS, editor.PickBool());
        case 8:
            return editor.Run(ActionId::CHANGE_SMALL_CAPS, editor.PickBool());
        case 9:
            // From -100 to 99, so text is both tightened and spread.
            return editor.Run(ActionId::CHANGE_FONT_SPACING, editor.Pick(200) - 100);
        case 10:
            return editor.Run(ActionId::CHANGE_EMPHASIS, editor.Pick(5));
        default:
            return editor.Run(ActionId::CHANGE_FONT_POSITION, editor.Pick(40) - 20);
    }
}

bool changeParagraphs(Editor& editor) {
    switch (editor.Pick(6)) {
        case 0:
            return editor.Run(ActionId::CHANGE_PARAGRAPH_DIRECTION, editor.PickBool());
        case 1:
            return editor.Run(ActionId::CHANGE_PARAGRAPH_SPACING_AFTER, editor.Pick(600), 0, 0);
        case 2:
            return editor.Run(ActionId::CHANGE_PARAGRAPH_SPACING_BEFORE, 0, editor.Pick(300),
                              editor.Pick(2));
        case 3:
            // From 120 to 619; the offset keeps the spacing from being zero or tiny.
            return editor.Run(ActionId::CHANGE_PARAGRAPH_SPACING_LINE, 120 + editor.Pick(500),
                              editor.Pick(3));
        case 4:
            return editor.Run(ActionId::CHANGE_PARAGRAPH_OUTLINE_LEVEL, editor.Pick(10));
        default:
            // The last value is -1, 0 or 1.
            return editor.Run(ActionId::CHANGE_MARGIN, editor.Pick(4), editor.Pick(20),
                              editor.Pick(3) - 1);
    }
}

// As dialogs do: they show what the text has, and give all of it back with the change.
bool changeInDialog(Editor& editor) {
    auto& session = editor.GetSession();
    auto& context = session.GetFormatContext();
    // The status is read from the context, so it must first be brought up to date with the current
    // selection; otherwise the command would give back the look of some earlier text.
    context.Refresh(*session.GetDocument(), session.GetSelection());
    if (editor.PickBool()) {
        // A copy, so that the change doesn't alter the context's own record before the command has
        // run.
        qro_write_ctrl::RunFormatStatus run = context.GetStatus().run;
        run.bold = editor.PickBool();
        // Run deduces its parameter types, and &run by itself would be a pointer to a non-const
        // record. The record is a local, so the pointer is good only during the call.
        const auto* status = &run;
        return editor.Run(ActionId::CHANGE_RUN_FORMAT, status);
    }
    qro_write_ctrl::ParagraphFormatStatus paragraph = context.GetStatus().paragraph;
    // Changes a single property and gives the others back as they were read. The indents become 0,
    // 300 or 600, so a draw may also repeat the value already there.
    switch (editor.Pick(3)) {
        case 0:
            paragraph.bidi = editor.PickBool();
            break;
        case 1:
            paragraph.left = 300 * editor.Pick(3);
            break;
        default:
            paragraph.right = 300 * editor.Pick(3);
    }
    const auto* status = &paragraph;
    return editor.Run(ActionId::CHANGE_PARAGRAPH_FORMAT, status);
}

bool changeTable(Editor& editor) {
    // The commands below need cells to work on, so nothing is drawn or sent when none could be
    // selected.
    if (!selectCells(editor))
        return false;
    switch (editor.Pick(5)) {
        case 0:
            return editor.Run(ActionId::DELETE_TABLE);
        case 1:
            return editor.Run(ActionId::CHANGE_TABLE_DIRECTION, editor.PickBool());
        case 2:
            return editor.Run(ActionId::CHANGE_TABLE_STYLE, std::u16string(u"Table Grid"));
        case 3:
            // Shifts a single bit by 0 to 5 places, from 0x20 to 0x400, so one option is sent at a
            // time.
            return editor.Run(ActionId::CHANGE_TABLE_STYLE_OPTION, 0x20 << editor.Pick(6));
        default: {
            // Starts from a default record, not from the table's present state as the dialog
            // command does for text. Spacing is 0, 20 or 40 and the indent 0 to 999.
            qro_write_ctrl::TableFormatStatus table;
            table.cellSpacing = 20 * editor.Pick(3);
            table.tablePosition = editor.PickBool();
            table.indent = editor.Pick(1000);
            const auto* status = &table;
            return editor.Run(ActionId::CHANGE_TABLE_PROPERTIES, status);
        }
    }
}

bool changePages(Editor& editor) {
    switch (editor.Pick(7)) {
        case 0:
            // From 0 to 5, so the count of zero is tried as well.
            return editor.Run(ActionId::CHANGE_COLUMNS, editor.Pick(6));
        case 1:
            // The second value lies between 9000 and 17999 and so is never below the first.
            return editor.Run(ActionId::CHANGE_PAGE_SIZE, 9000.0f, 9000.0f + editor.Pick(9000));
        case 2:
            return editor.Run(ActionId::CHANGE_PAGE_MARGIN, 1000.0f, 500.0f,
                              float(editor.Pick(3000)), 700.0f, 300.0f, 300.0f, 0.0f);
        case 3:
            return editor.Run(ActionId::CHANGE_PAGE_BORDER, editor.Pick(4), 0, 0, 0, editor.Pick(4),
                              1, 10.0f, 0xFF0000);
        case 4:
            return editor.Run(ActionId::CHANGE_TEXT_FLOW, editor.Pick(3));
        case 5:
            return editor.Run(ActionId::CHANGE_SECTION_DIRECTION, editor.PickBool());
        default:
            return editor.Run(ActionId::CHANGE_COLUMNS_SEPARATOR, editor.PickBool());
    }
}

bool changeShapes(Editor& editor) {
    // Selecting comes first because it replaces the selection that the commands below act on.
    if (!selectShapes(editor))
        return false;
    switch (editor.Pick(10)) {
        case 0:
            return editor.Run(ActionId::CHANGE_SHAPE_FILL_COLOR, 0x40FF8000);
        case 1:
            return editor.Run(ActionId::CLEAR_SHAPE_FILL);
        case 2:
            // Either 0 or 0xFF8000.
            return editor.Run(ActionId::CHANGE_SHAPE_LINE_COLOR, editor.Pick(2) * 0xFF8000);
        case 3:
            return editor.Run(ActionId::CHANGE_SHAPE_LINE_STYLE, editor.Pick(11), editor.Pick(3),
                              editor.Pick(3));
        case 4:
            return editor.Run(ActionId::CHANGE_IMAGE_STYLE, editor.Pick(28));
        case 5:
            return editor.Run(ActionId::CHANGE_TEXT_BOX_TEXT_FLOW, editor.Pick(4));
        case 6:
            return editor.Run(ActionId::CHANGE_TEXT_BOX_V_ALIGN, editor.Pick(3));
        case 7:
            return editor.Run(ActionId::DISTRIBUTE_SHAPE, editor.Pick(2));
        case 8:
            // The second value is 3, 4 or 5.
            return editor.Run(ActionId::POSITION_SHAPE_WITH_TEXT_WRAPPING, editor.Pick(3),
                              3 + editor.Pick(3));
        default:
            return editor.Run(ActionId::CHANGE_SHAPE_LOCK_ASPECT_RATIO, editor.PickBool());
    }
}

// Field types are converted to int because Run hands values on with the type they have. The field
// goes to the current selection; nothing is selected here.
bool insertField(Editor& editor) {
    switch (editor.Pick(5)) {
        case 0:
            return editor.Run(ActionId::INSERT_FIELD_NUMBER, int(FieldType::PAGE), false,
                              editor.Pick(60));
        case 1:
            return editor.Run(ActionId::INSERT_FIELD_NUMBER, int(FieldType::NUMPAGES), true, 0);
        case 2:
            return editor.Run(ActionId::INSERT_FIELD_DATE_TIME, int(FieldType::CREATEDATE), false,
                              std::u16string(u"yyyy"));
        case 3:
            return editor.Run(ActionId::INSERT_FIELD_NOTE_REF, int(FieldType::NOTEREF), false,
                              editor.PickBool(), editor.PickBool(), editor.PickBool(),
                              std::u16string(u"trial"));
        default:
            return editor.Run(ActionId::INSERT_FIELD_DOC_PROPERTY, int(FieldType::DOCPROPERTY),
                              false, editor.Pick(20));
    }
}

// The lambdas capture nothing, which lets them convert to the plain function pointers of
// EditCommand. What they need must come from the editor.
constexpr EditCommand COMMANDS[] = {
    {"change the look of text", changeText},
    {"change the look of paragraphs", changeParagraphs},
    {"change the look in a dialog", changeInDialog},
    {"change the look of a table", changeTable},
    {"change the look of pages", changePages},
    {"change the look of shapes", changeShapes},
    {"insert a field", insertField},
    {"copy the look of text",
     [](Editor& editor) {
         editor.Run(ActionId::COPY_FORMAT);
         // Moves on between copying and pasting, so that the look usually lands on other text than
         // it came from.
         editor.SelectAnything();
         return editor.Run(ActionId::PASTE_FORMAT);
     }},
    {"select all and type",
     [](Editor& editor) {
         // Goes on in one of four cases only, because it replaces all that gets selected with a
         // few words and leaves later commands little to work on.
         if (editor.Pick(4) != 0)
             return false;
         editor.Run(ActionId::SELECT_ALL);
         return editor.Type(u"all of it");
     }},
    {"cut a paragraph and paste it",
     [](Editor& editor) {
         editor.Run(ActionId::SELECT_PARAGRAPH);
         const bool isCut = editor.Run(ActionId::CUT_CONTENTS);
         editor.SelectAnything();
         // Paste stands first so that it runs even after a successful cut; the other way round, ||
         // would skip it. The command counts as done if either step worked.
         return editor.Paste() || isCut;
     }},
};

}  // namespace

// The span points into a constant array with static storage, so it stays valid for the whole run.
std::span<const EditCommand> GetFormatCommands() {
    return COMMANDS;
}

}  // namespace edit_trial
