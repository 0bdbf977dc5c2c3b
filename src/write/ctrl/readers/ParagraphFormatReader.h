#pragma once

#include "write/ctrl/readers/StoryReader.h"

namespace qro_write_ctrl {

// The runs of a story, with those in its tables. Read and CheckState alternate, until one of them
// answers false.
class ParagraphFormatReader final : public StoryReader {
public:
    using StoryReader::StoryReader;

    // Stands in the paragraph at the position, whose formats can be asked at once. False when there
    // is none.
    bool Init(int pos);
    // `paragraphChanged`: the paragraph's format may differ from that of the run before.
    bool Read(int& runStart, int& runLength, int& nodeType, bool& formatChanged,
              bool& paragraphChanged);

    // What the reader stands on; null when there is nothing to read.
    qro_text::ParagraphNode* GetParagraphNode() const { return reader_.GetParagraphNode(); }
    qro_text::Node* GetRunNode() const { return reader_.GetRunNode(); }
    // These answer for it.
    qro_write_filter::WriteFormatResolveHandler& GetFormatResolver() { return resolver_; }
    qro_write_filter::ParagraphFormatResolver& GetParagraphResolver() {
        return resolver_.GetParagraphResolver();
    }
    qro_write_filter::RunFormatResolver& GetRunResolver() { return resolver_.GetRunResolver(); }

private:
    const qro_text::CompositeNode* lastTop_ = nullptr;
    int lastFormat_ = -1;
};

}  // namespace qro_write_ctrl
