/*
 * Passes the bookmark's name and the presence of \p on to makeNoteRefFieldRawResult; without an
 * argument the name is null, and that function decides the result.
 */
#include "write/ctrl/fields/NoteRefField.h"

#include "write/ctrl/fields/ReferenceResults.h"

namespace qro_write_ctrl {

uint16_t NoteRefField::MakeResult(std::u16string& result, FieldContext& context,
                                  const FieldArguments& arguments,
                                  const FieldSwitches& switches) const {
    return makeNoteRefFieldRawResult(result, context, findSwitch(switches, u'p') != nullptr,
                                     arguments.empty() ? nullptr : &arguments.front());
}

}  // namespace qro_write_ctrl
