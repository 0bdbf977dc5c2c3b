#pragma once

#include "write/model/Forward.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_text {
class CompositeNode;
class ParagraphNode;
}  // namespace qro_text

namespace qro_write_ctrl {

class NumberingContext;
class PagedSession;

// Finds the list paragraphs of a story and tells the session's numbering context of them. A pass is
// never cut short: the context would keep paragraphs that are about to be deleted.
class ParagraphNumberingHandler {
public:
    explicit ParagraphNumberingHandler(PagedSession& session);

    // The paragraphs that meet a range of the story, both ends included. Deregister what will leave
    // the story; register what has come in or may have changed its list.
    void Register(int storyId, int from, int to) { Handle(storyId, from, to, REGISTER); }
    void Deregister(int storyId, int from, int to) { Handle(storyId, from, to, DEREGISTER); }
    // The paragraph may be null.
    void Register(int storyId, qro_text::ParagraphNode* paragraph);

private:
    enum Operation { REGISTER, DEREGISTER };

    void Handle(int storyId, int from, int to, Operation operation);
    void HandleNode(qro_text::CompositeNode& node, int from, int to);
    void HandleParagraph(qro_text::ParagraphNode& paragraph);
    // The numbering reference of the pushed paragraph, null when it isn't in a list.
    const qro_write::NumberingRef* FindNumberingRef(const qro_text::ParagraphNode& paragraph) const;

    PagedSession& session_;
    qro_write_filter::WriteFormatResolveHandler resolver_;
    NumberingContext* context_ = nullptr;  // of the story being handled
    Operation operation_ = REGISTER;
};

}  // namespace qro_write_ctrl
