#pragma once

#include <memory>

#include "write/model/Forward.h"

namespace qro_write_filter {

class RTFContext;
struct ControlWord;

// Takes up a word about the pages, columns and notes of the section that is being read. False for
// all other words.
bool ApplySectionWord(const ControlWord& word, RTFContext& context);

// \sectd: the section looks like the document says. Its notes and page borders stay.
void ResetSection(RTFContext& context);
// What the words have said, for a section that ends here.
std::unique_ptr<qro_write::SectionProperties> MakeSectionProperties(RTFContext& context);
// The notes of the document as a whole.
void SetNoteDefaults(RTFContext& context);

}  // namespace qro_write_filter
