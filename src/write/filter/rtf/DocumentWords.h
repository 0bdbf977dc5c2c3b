#pragma once

namespace qro_write_filter {

class RTFContext;
struct ControlWord;

// Gives the document the settings that hold for RTF files which don't say otherwise.
void SetDocumentDefaults(RTFContext& context);

// Takes up a word about the document as a whole: its code page, default fonts, page, settings and
// compatibility. False for all other words.
bool ApplyDocumentWord(const ControlWord& word, RTFContext& context);

}  // namespace qro_write_filter
