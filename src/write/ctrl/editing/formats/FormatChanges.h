#pragma once

#include <vector>

namespace qro_ctrl {
class CompoundEdit;
}
namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// New formats for the runs and paragraphs of a story. They are found while the text is walked, and
// set when the walk is over.
class FormatChanges {
public:
    void SetRunFormat(int start, int end, int format);
    void SetParagraphFormat(qro_text::ParagraphNode& paragraph, int format) {
        paragraphs_.push_back({&paragraph, format});
    }
    void Apply(WriteDocumentSession& session, int storyId, qro_ctrl::CompoundEdit* edit) const;

private:
    struct RunChange {
        int start;
        int end;
        int format;
    };
    struct ParagraphChange {
        qro_text::ParagraphNode* paragraph;
        int format;
    };

    std::vector<RunChange> runs_;
    std::vector<ParagraphChange> paragraphs_;
};

}  // namespace qro_write_ctrl
