/*
 * Turns the place of a note into the text of its mark: the start number plus an offset that
 * depends on where the numbering restarts, written in the number format of the notes.
 */
#include "write/ctrl/layout/pages/NoteNumber.h"

#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/annotations/NoteOrder.h"
#include "write/model/formats/NoteFormat.h"

namespace qro_write_ctrl {

using qro_write::NoteFormat;

std::u16string MakeNoteNumber(const qro_write::NoteManager& notes, qro_write::NoteOrder& order,
                              const NoteFormat& format, const qro_write::Note& note,
                              int countOnPage) {
    // Endnotes that restart on each page are counted through the document, since countOnPage
    // serves footnotes alone. A footnote with start 1 and countOnPage 2 gets 3.
    int number = format.GetStart();
    if (format.GetRestart() == NoteFormat::EACH_SECTION)
        number += order.GetSectionOrder(notes, note);
    else if (format.GetRestart() == NoteFormat::EACH_PAGE &&
             note.GetNoteType() == qro_write::Note::FOOTNOTE)
        number += countOnPage;
    else
        number += order.GetDocumentOrder(notes, note);

    std::u16string text;
    NumberingFormatUtils::MakeNumberFormatString(text, format.GetNumberFormat(), number);
    return text;
}

}  // namespace qro_write_ctrl
