#pragma once

#include <optional>

#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/model/Forward.h"

namespace qro_text {
class RunFormat;
}
namespace qro_write_filter {
class WriteFormatResolveHandler;
}

namespace qro_write_ctrl {

class ParagraphFormatReader;

// What a paragraph looks like, without its list, style and drop capital. The resolver stands on it.
ParagraphFormatStatus ReadParagraphLook(qro_write_filter::WriteFormatResolveHandler& resolver);

// Leave in what a dialog gives back only what differs from what it was shown. An indent and that of
// the first line are one value.
void KeepChanges(RunFormatStatus& given, const RunFormatStatus& shown);
void KeepChanges(ParagraphFormatStatus& given, const ParagraphFormatStatus& shown);

// Collects what the formats of some text have in common. It reads no further than needed to know
// that they have nothing.
class TextFormatStatus {
public:
    explicit TextFormatStatus(const qro_write::Document& document) : document_(document) {}

    // A part of a story, or what stands at a position. A caret format takes the place of that of
    // the first run; null for none.
    void Add(int storyId, int start, int end, const qro_text::RunFormat* caretFormat = nullptr);

    // The characters of paragraph marks count only where there is nothing else. Both stay as they
    // are when nothing was read.
    void Get(RunFormatStatus& run, ParagraphFormatStatus& paragraph) const;

private:
    // What the reader has read last, as far as it lies in the part.
    struct Stretch {
        int start;
        int end;
    };

    RunFormatStatus ReadRun(ParagraphFormatReader& reader, const Stretch& stretch) const;
    ParagraphFormatStatus ReadParagraph(ParagraphFormatReader& reader) const;
    int FindFont(ParagraphFormatReader& reader, const Stretch& stretch) const;
    int FindTemplateCode(ParagraphFormatReader& reader) const;
    void Merge(const RunFormatStatus& run);
    void Merge(const ParagraphFormatStatus& paragraph);
    bool IsAllMixed() const;

    const qro_write::Document& document_;
    std::optional<RunFormatStatus> run_;
    std::optional<RunFormatStatus> mark_;  // of the first paragraph
    std::optional<ParagraphFormatStatus> paragraph_;
};

}  // namespace qro_write_ctrl
