#include "write/ctrl/editing/clipboard/CommentThreads.h"

#include <cstdint>
#include <set>

#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"

namespace qro_write_ctrl {

namespace {

// Eight hexadecimal digits below 80000000, as files want it.
std::u16string makeThreadId(uint32_t number) {
    constexpr char16_t DIGITS[] = u"0123456789ABCDEF";
    std::u16string id(8, u'0');
    for (auto digit = id.rbegin(); digit != id.rend(); ++digit, number >>= 4)
        *digit = DIGITS[number & 15];
    return id;
}

}  // namespace

CommentThreads::CommentThreads(const qro_write::CommentManager& comments,
                               const ClipContents& clip) {
    std::set<std::u16string> taken;
    for (const qro_write::Comment* comment : comments.GetComments())
        taken.insert(comment->GetThread().id);
    std::set<std::u16string> known = taken;
    for (const auto& [comment, text] : clip.GetComments())
        known.insert(comment->GetThread().id);
    uint32_t number = 0;
    for (const auto& [comment, text] : clip.GetComments()) {
        const std::u16string& id = comment->GetThread().id;
        if (id.empty() || !taken.contains(id))
            continue;
        std::u16string& newId = newIds_[id];
        do {
            newId = makeThreadId(++number);
        } while (!known.insert(newId).second);
    }
}

qro_write::Comment::Thread CommentThreads::Translate(qro_write::Comment::Thread thread) const {
    for (std::u16string* id : {&thread.id, &thread.parentId}) {
        if (const auto found = newIds_.find(*id); found != newIds_.end())
            *id = found->second;
    }
    return thread;
}

}  // namespace qro_write_ctrl
