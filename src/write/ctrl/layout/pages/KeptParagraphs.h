#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>

#include "base/NonCopyable.h"
#include "base/environment/SpareMemory.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class PageLayout;
class ParagraphLayout;

// Paragraphs of the pages that an edit has removed. Most of them will look the same on the pages
// that come, and needn't be measured again. Nobody draws them or looks for text in them. They go
// when memory is short.
class KeptParagraphs : public qro_base::NonCopyable {
public:
    KeptParagraphs();
    ~KeptParagraphs() override;

    // Takes what can stand again out of a page that is about to be deleted. Its nodes may be gone.
    void Collect(PageLayout& page);
    // Null when there is none, or it would look different now: then it is deleted.
    std::unique_ptr<ParagraphLayout> Take(const qro_text::ParagraphNode& paragraph, uint64_t looks);
    void Clear();

private:
    bool Release();

    std::mutex mutex_;
    // The keys are never followed, as paragraphs may have been deleted since.
    std::unordered_map<const qro_text::ParagraphNode*, std::unique_ptr<ParagraphLayout>> layouts_;
    const qro_base::SpareMemory spareMemory_;
};

}  // namespace qro_write_ctrl
