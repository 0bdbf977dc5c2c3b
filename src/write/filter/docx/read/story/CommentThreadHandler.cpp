/*
 * Adds parents and settled states to comments that are already in the context. An entry is matched
 * by paragraph id with the thread id that CommentFileHandler stored, so the comments must be read
 * first.
 */
#include "write/filter/docx/read/story/CommentThreadHandler.h"

#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/annotations/Comment.h"

namespace qro_write_filter {

CommentThreadHandler::CommentThreadHandler(qro_xml::XMLSource& source, qro_write::Document&,
                                           DocxFilterContext& context)
    : XMLSourceHandler(source), context_(context) {}

void CommentThreadHandler::StartTag(std::u16string&, std::u16string& localName,
                                    XMLAttributes& attributes) {
    const std::u16string* id = FindValue(attributes, u"paraId");
    if (localName != u"commentEx" || !id)
        return;
    const std::u16string* parentId = FindValue(attributes, u"paraIdParent");
    const std::u16string* resolved = FindValue(attributes, u"done");
    for (const auto& [number, comment] : context_.comments) {
        if (comment->GetThread().id == *id) {
            // SetThread replaces the whole thread, so the id is passed again. Without a parent the
            // second field is empty, and without a done attribute the comment counts as open.
            comment->SetThread({*id, parentId ? *parentId : std::u16string(),
                                resolved && ParseOnOffValue(*resolved)});
            return;
        }
    }
}

}  // namespace qro_write_filter
