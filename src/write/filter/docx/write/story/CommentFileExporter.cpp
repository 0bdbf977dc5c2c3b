#include "write/filter/docx/write/story/CommentFileExporter.h"

#include "base/xml/XMLWriter.h"
#include "common/DateUtil.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"

namespace qro_write_filter {

CommentFileExporter::CommentFileExporter(const StoryWriters& writers)
    : ContentFileExporter("w:comments", writers) {}

// The standard wants an author, were it an unknown one.
void CommentFileExporter::ExportPart() {
    StartDocument();
    for (const qro_write::Comment* comment : document_.GetCommentManager().GetComments()) {
        const qro_xml::XMLElement element(xml_, "w:comment", "w:id",
                                          context_.GetAnnotationId(*comment), "w:author",
                                          comment->GetAuthor());
        std::u16string date;
        if (comment->GetDate() != 0 && qro_common::getW3CDTFFromUTCTime(date, comment->GetDate()))
            xml_.Attribute("w:date", date);
        if (!comment->GetInitials().empty())
            xml_.Attribute("w:initials", comment->GetInitials());
        comment_ = comment;
        ExportStory(document_.GetStory(comment->GetId()));
    }
    EndDocument();
}

// Replies name the last paragraph of the comment that they answer.
void CommentFileExporter::ExportParagraphId(const qro_text::ParagraphNode& paragraph) {
    const std::u16string& id = comment_->GetThread().id;
    const qro_text::CompositeNode* parent = paragraph.GetParent();
    const qro_write::Story* story = document_.GetStory(comment_->GetId());
    if (!id.empty() && story && parent == story->GetRootNode() &&
        parent->GetChildNode(parent->GetChildCount() - 1) == &paragraph)
        xml_.Attribute("w14:paraId", id);
}

}  // namespace qro_write_filter
