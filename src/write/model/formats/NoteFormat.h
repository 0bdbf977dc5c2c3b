#pragma once

#include <cstdint>

#include "base/Clonable.h"

namespace qro_write {

// Where footnotes or endnotes stand, and how they are numbered.
class NoteFormat : public qro_base::Clonable {
public:
    enum POSITION : int { PAGE_BOTTOM = 0, BENEATH_TEXT = 1, SECTION_END = 2, DOCUMENT_END = 3 };
    enum RESTART : int { CONTINUOUS = 0, EACH_SECTION = 1, EACH_PAGE = 2 };

    NoteFormat(int start, uint8_t position, uint8_t restart, uint8_t numberFormat)
        : start_(start), position_(position), restart_(restart), numberFormat_(numberFormat) {}

    NoteFormat* Clone() const override { return new NoteFormat(*this); }
    // The defaults of footnotes, or of endnotes.
    void Reset(bool footnote);

    // The number of the first note.
    int GetStart() const { return start_; }
    void SetStart(int start) { start_ = start; }
    uint8_t GetPosition() const { return position_; }
    void SetPosition(uint8_t position) { position_ = position; }
    uint8_t GetRestart() const { return restart_; }
    void SetRestart(uint8_t restart) { restart_ = restart; }
    // A code of the number formats of list levels.
    uint8_t GetNumberFormat() const { return numberFormat_; }
    void SetNumberFormat(uint8_t numberFormat) { numberFormat_ = numberFormat; }

    auto operator<=>(const NoteFormat&) const = default;

private:
    int start_;
    uint8_t position_;
    uint8_t restart_;
    uint8_t numberFormat_;
};

}  // namespace qro_write
