#pragma once

namespace qro_text {
class Node;
}

namespace qro_math_filter {

// Writes what runs of equations have in common with all others. The writer of stories implements
// it.
class OMathContentExporter {
public:
    virtual ~OMathContentExporter() = default;

    // The element of run properties; nothing for an index below 0.
    virtual void ExportRunFormat(int runFormatIndex) = 0;
    // What stands between two positions of the node's paragraph, as it would inside any run, but
    // with text in m:t. The positions lie within the node.
    virtual void ExportRunContent(qro_text::Node& node, int start, int end) = 0;
    // What marks ranges of the text, such as bookmarks, up to a position of the paragraph. Answers
    // where the next mark stands.
    virtual int ExportMarks(int position) = 0;
    // The same at the end of a container, but only what has started inside of it, behind `start`.
    virtual void ExportEndMarks(int start, int end) = 0;
};

}  // namespace qro_math_filter
