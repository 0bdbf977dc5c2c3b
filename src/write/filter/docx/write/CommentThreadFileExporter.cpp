/*
 * Writes the part in which WordprocessingML records the replies to comments and whether a
 * discussion is done. Comments are known here by the id of their thread, and those without one are
 * left out. IsNeeded() tells beforehand whether there is anything to write.
 */
#include "write/filter/docx/write/CommentThreadFileExporter.h"

#include <algorithm>

#include "base/xml/XMLWriter.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"

namespace qro_write_filter {

using qro_write::Comment;

bool CommentThreadFileExporter::IsNeeded(const qro_write::CommentManager& comments) {
    // The same test as in ExportPart(). If one changes without the other, the part could be
    // written empty or be missing although there are entries.
    return std::ranges::any_of(comments.GetComments(), [](const Comment* comment) {
        return !comment->GetThread().id.empty();
    });
}

void CommentThreadFileExporter::InitNamespace() {
    xml_.Namespace({"w15", "http://schemas.microsoft.com/office/word/2012/wordml"});
}

void CommentThreadFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("w15:commentsEx");
    InitNamespace();
}

// A comment whose parent is gone begins a discussion of its own.
void CommentThreadFileExporter::ExportPart() {
    StartDocument();
    const auto& comments = comments_.GetComments();
    for (const Comment* comment : comments) {
        const Comment::Thread& thread = comment->GetThread();
        if (thread.id.empty())
            continue;
        const qro_xml::XMLElement element(xml_, "w15:commentEx", "w15:paraId", thread.id);
        // Searches the whole list, so a parent may also stand after its reply. The work grows with
        // the square of the number of comments if many are replies.
        const bool isReply =
            !thread.parentId.empty() && std::ranges::any_of(comments, [&](const Comment* other) {
                return other->GetThread().id == thread.parentId;
            });
        if (isReply)
            xml_.Attribute("w15:paraIdParent", thread.parentId);
        // The attributes belong to the tag that element has opened, so they are written before it
        // goes out of scope at the end of each turn.
        xml_.Attribute("w15:done", thread.isResolved);
    }
    EndDocument();
}

void CommentThreadFileExporter::EndDocument() {
    xml_.EndDocument();
}

}  // namespace qro_write_filter
