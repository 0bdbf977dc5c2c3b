#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>

#include "write/model/Forward.h"
#include "write/model/KeptElement.h"

namespace qro_write {

struct InsertedFile;

// What other programs know about a stretch of text, and this one only keeps for them.
struct KeptRange {
    enum Kind {
        PERMISSION,  // who may edit it in a protected document
        // A control: a form field, a date to choose, a citation. It stands around a stretch of one
        // paragraph, or around whole paragraphs and tables, rows or cells.
        TEXT_CONTROL,
        BLOCK_CONTROL,
        ROW_CONTROL,
        CELL_CONTROL,
        // A place without an extent: a file that other programs show before a paragraph or table,
        // or behind the last one, and a chapter of a master document.
        FILE_BEFORE,
        FILE_BEHIND,
        SUB_DOCUMENT,
    };
    bool IsControl() const { return kind >= TEXT_CONTROL && kind <= CELL_CONTROL; }
    bool HoldsText() const { return kind <= CELL_CONTROL; }
    bool StandsBetweenParagraphs() const { return kind == FILE_BEFORE || kind == FILE_BEHIND; }

    // What a person has written is no placeholder, and other programs would replace it by the data
    // that the control is bound to. Nothing happens for text that is as it was read.
    KeptElements GetPropertiesFor(const Story& story, int start, int end) const;

    Kind kind = PERMISSION;
    // The elements of DOCX files that describe it. Those from extensions have their prefixes.
    KeptElements properties;
    // What is typed at its end belongs to it: it is there to be filled in.
    bool takesTyping = false;
    // Of the text that was read, where the properties depend on it.
    std::optional<size_t> textHash = std::nullopt;
    std::shared_ptr<const InsertedFile> file = nullptr;
};

// For the bookmark that carries a range. No other one has it, in any document, and what was read
// first comes first.
std::u16string makeKeptName();
// Takes note of how the text of a range is that was just read.
void noteText(KeptRange& range, const Story& story, int start, int end);
// For text that goes to another document: the data that a control is bound to stay behind.
void removeBindings(const Story& story);

}  // namespace qro_write
