#include "write/filter/docx/write/story/CommentFileExporter.h"

#include "base/xml/XMLWriter.h"
#include "common/DateUtil.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/model/Document.h"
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
        ExportStory(document_.GetStory(comment->GetId()));
    }
    EndDocument();
}

}  // namespace qro_write_filter
