#pragma once

#include <memory>
#include <vector>

#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/story/StoryBookmarks.h"

namespace qro_xml {
class XMLHandler;
}

namespace qro_write_filter {

// Keeps the content controls of stories, with their properties. The text in them is read like any
// other.
class ContentControlReader {
public:
    // The handler tells what prefixes stand for.
    ContentControlReader(StoryText& text, const qro_xml::XMLHandler& handler)
        : text_(text), handler_(handler) {}

    QRO_DOCX_START(Sdt);
    QRO_DOCX_END(Sdt);
    QRO_DOCX_START(SdtPr);
    QRO_DOCX_START(SdtContent);
    QRO_DOCX_END(SdtContent);

    // While properties are open, they get all elements, whose names mean something else in the
    // text.
    bool IsReading() const { return depth_ > 0; }
    void StartProperty(const std::u16string& prefix, const std::u16string& localName,
                       const XMLAttributes& attributes);
    void EndProperty();

    // Gives a story that is complete its controls.
    void Register(qro_write::Story& story);

private:
    struct Control {
        int storyId;
        StoryBookmark bookmark;
        bool isDeleted = false;
    };

    StoryText& text_;
    const qro_xml::XMLHandler& handler_;
    std::vector<Control> open_;  // innermost last
    std::vector<Control> complete_;
    int depth_ = 0;         // in properties
    int unknownDepth_ = 0;  // where an element began that no other program could place, 0 for none
};

}  // namespace qro_write_filter
