#pragma once

#include <array>
#include <utility>
#include <vector>

#include "write/model/annotations/KeptRange.h"

namespace qro_text {
class Node;
}
namespace qro_write {
class Document;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

// Writes the content controls of a story around what they hold, as the text passes them. One that
// now reaches further than its elements allow ends where its container does.
class ContentControls {
public:
    explicit ContentControls(qro_xml::XMLWriter& xml) : xml_(&xml) {}
    void Add(const qro_write::Document& document, const qro_write::Story& story);

    // Around the content of a story, table, row or cell. What is opened in it closes with it, and
    // nothing else does. Its end needs what its start has answered.
    size_t StartContainer() { return std::exchange(containerDepth_, openEnds_.size()); }
    void EndContainer(size_t outerDepth);

    // Around a paragraph or table, a row or a cell.
    void StartNode(qro_write::KeptRange::Kind kind, const qro_text::Node& node);
    void EndNode(const qro_text::Node& node);

    // Up to a position in a paragraph, and to its end.
    void WriteUpTo(int position);
    void EndText() { CloseTo(outerDepth_); }
    // Where the next one begins or ends in a paragraph.
    int GetNextPosition() const;

    // Once the story has ended: whether one had no place that it could be written at.
    bool LacksAny() const { return writtenCount_ < controlCount_; }

private:
    struct Control {
        int start;
        int end;
        const qro_write::Bookmark* bookmark;  // null for one that only keeps words safe
        bool isPlainText = false;             // though its properties may say so, it isn't always
    };
    // Those of one kind in the order of the text, outer ones first.
    struct Queue {
        std::vector<Control> controls;
        size_t next = 0;
    };

    void Open(const Control& control, int end);
    void CloseEnded(int position, size_t depth);
    void CloseTo(size_t depth);

    qro_xml::XMLWriter* xml_;
    const qro_write::Story* story_ = nullptr;
    std::array<Queue, qro_write::KeptRange::CELL_CONTROL + 1> queues_;
    std::vector<int> openEnds_;
    size_t controlCount_ = 0;
    size_t writtenCount_ = 0;
    size_t containerDepth_ = 0;  // of those around the container
    size_t outerDepth_ = 0;      // of those around the paragraph
};

}  // namespace qro_write_filter
