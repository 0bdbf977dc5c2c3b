/*
 * Reads a part whose root is "hdr" or "ftr" into one story, which is opened at the start of the
 * root and closed at its end. What lies between is left to the base class. The id of the story is
 * the result, and it is -1 again once a story without content has been deleted.
 */
#include "write/filter/docx/read/story/HeaderFooterFileHandler.h"

#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_filter {

HeaderFooterFileHandler::HeaderFooterFileHandler(qro_base::ZipFile& package,
                                                 qro_xml::XMLSource& source,
                                                 RelationshipMap* relationships,
                                                 qro_write::Document& document,
                                                 DocxFilterContext& context)
    : ContentFileHandler(package, source, relationships, document, context) {
    SetDrawingContainer(qro_write::DrawingGroupContainer::HEADER_FOOTER);
    elements_.Add(u"hdr", &HeaderFooterFileHandler::StartHdr, &HeaderFooterFileHandler::EndHdr);
    elements_.Add(u"ftr", &HeaderFooterFileHandler::StartFtr, &HeaderFooterFileHandler::EndFtr);
}

void HeaderFooterFileHandler::StartHdr(std::u16string&, std::u16string&, XMLAttributes&) {
    StartPart(qro_text::NODE_HEADER);
}

void HeaderFooterFileHandler::EndHdr(std::u16string&, std::u16string&) {
    EndPart(qro_text::NODE_HEADER);
}

void HeaderFooterFileHandler::StartFtr(std::u16string&, std::u16string&, XMLAttributes&) {
    StartPart(qro_text::NODE_FOOTER);
}

void HeaderFooterFileHandler::EndFtr(std::u16string&, std::u16string&) {
    EndPart(qro_text::NODE_FOOTER);
}

void HeaderFooterFileHandler::StartPart(int storyType) {
    // With an id already set, a further root element opens no second story.
    if (storyId_ < 0)
        storyId_ = OpenStory(storyType).GetId();
}

// A part without text makes no story.
void HeaderFooterFileHandler::EndPart(int storyType) {
    // The children are counted before the story is closed, while the frames still answer it.
    const qro_write::Story* story = text_.frames.GetStory();
    const bool isEmpty = story && story->GetRootNode()->GetChildCount() == 0;
    // When no story of this type could be closed, the id stays as it is and no fields are
    // registered.
    if (!CloseStory(storyType))
        return;
    if (isEmpty) {
        document_.DeleteStory(storyId_);
        // The id must go with the story, or getStoryId() would hand out one that has been deleted.
        storyId_ = -1;
    }
    RegisterFields();
}

}  // namespace qro_write_filter
