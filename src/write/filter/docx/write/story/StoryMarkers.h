#pragma once

#include <limits>
#include <vector>

namespace qro_text {
class Annotation;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class DocxExportContext;

// The marks at which bookmarks and comments of a story start and end. They are written as the text
// passes them.
class StoryMarkers {
public:
    static constexpr int STORY_END = std::numeric_limits<int>::max();

    StoryMarkers(qro_xml::XMLWriter& xml, DocxExportContext& context)
        : xml_(&xml), context_(&context) {}

    // Those without a place in the text are left out.
    void Add(const std::vector<const qro_text::Annotation*>& annotations);

    // Writes what starts or ends up to a position of the story.
    void WriteUpTo(int position);
    // Writes the ends up to a position at which a paragraph has ended. What starts there belongs to
    // the next one. A range that has started in front of `from` may end later.
    void WriteEndsUpTo(int position, int from = 0);
    // The position of the next mark, STORY_END when there is none.
    int GetNextPosition() const;

private:
    struct Marker {
        int position;
        int start;  // of its range
        const qro_text::Annotation* annotation;
    };

    void Write(const Marker& marker, bool isStart);

    qro_xml::XMLWriter* xml_;
    DocxExportContext* context_;
    // In the order of the text, and how many of them are written.
    std::vector<Marker> starts_;
    std::vector<Marker> ends_;
    size_t startCount_ = 0;
    size_t endCount_ = 0;
};

}  // namespace qro_write_filter
