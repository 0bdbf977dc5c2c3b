#include "EditCommands.h"

namespace edit_trial {

using qro_write_ctrl::ActionId;

namespace {

constexpr EditCommand COMMANDS[] = {
    {"type a letter", [](Editor& editor) { return editor.Type(u"x"); }},
    {"type a word", [](Editor& editor) { return editor.Type(u"typed ") && editor.Type(u"on"); }},
    {"type in Arabic", [](Editor& editor) { return editor.Type(u"سلام 1"); }},
    {"press Enter", [](Editor& editor) { return editor.Type(u"\n"); }},
    {"break a line", [](Editor& editor) { return editor.Type(u"\n", 1); }},
    {"press Tab",
     [](Editor& editor) {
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
         return editor.Run(ActionId::INSERT_BREAK, editor.Pick(7), editor.PickBool());
     }},
    // These leave the document as it is.
    {"press keys that move the caret",
     [](Editor& editor) {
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
    {"cut", [](Editor& editor) { return editor.Run(ActionId::CUT_CONTENTS); }},
    {"undo", [](Editor& editor) { return editor.Run(ActionId::UNDO, 1, true); }},
    {"redo", [](Editor& editor) { return editor.Run(ActionId::REDO, 1, true); }},
};

}  // namespace

std::span<const EditCommand> GetEditCommands() {
    return COMMANDS;
}

}  // namespace edit_trial
