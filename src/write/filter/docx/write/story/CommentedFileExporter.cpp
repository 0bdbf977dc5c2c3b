#include "write/filter/docx/write/story/CommentedFileExporter.h"

#include "base/xml/XMLWriter.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/CommentRefNode.h"

namespace qro_write_filter {

CommentedFileExporter::CommentedFileExporter(std::string_view root, const StoryWriters& writers)
    : ContentFileExporter(root, writers) {
    for (const qro_write::Comment* comment : document_.GetCommentManager().GetComments()) {
        context_.GetAnnotationId(*comment);
        if (const qro_text::Node* start = comment->GetRange().GetStartNode())
            comments_.emplace(qro_text::NodeUtils::GetRootNode(*start), comment);
    }
}

std::vector<const qro_text::Annotation*> CommentedFileExporter::GetAnnotations(
    const qro_write::Story& story) const {
    std::vector<const qro_text::Annotation*> annotations =
        ContentFileExporter::GetAnnotations(story);
    const auto [begin, end] = comments_.equal_range(story.GetRootNode());
    for (auto comment = begin; comment != end; ++comment)
        annotations.push_back(comment->second);
    return annotations;
}

void CommentedFileExporter::ExportCommentReference(const qro_write::CommentRefNode& node) {
    if (const qro_write::Comment* comment = node.GetComment())
        xml_.Empty("w:commentReference", "w:id", context_.GetAnnotationId(*comment));
}

}  // namespace qro_write_filter
