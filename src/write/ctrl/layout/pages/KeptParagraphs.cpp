/*
 * Moves finished paragraph layouts out of pages that are about to go and gives them back by the
 * node they were made for. Collect fills the map, Take removes one entry at a time, and Clear and
 * the callback for spare memory drop the whole of it. The mutex guards the map in each of them.
 */
#include "write/ctrl/layout/pages/KeptParagraphs.h"

#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;

// The callback uses the mutex and the map, so spareMemory_ has to stay the last member: it is made
// after them and destroyed before them.
KeptParagraphs::KeptParagraphs() : spareMemory_([this](bool) { return Release(); }) {}

KeptParagraphs::~KeptParagraphs() = default;

void KeptParagraphs::Collect(PageLayout& page) {
    const std::lock_guard lock(mutex_);
    for (int section = 0; section < page.GetChildCount(); ++section) {
        auto& columns = static_cast<SectionLayout&>(*page.GetChild(section));
        for (int index = 0; ColumnLayout* column = columns.GetColumn(index); ++index) {
            // Goes from the last child to the first, so that taking one out can't shift those
            // still to be visited.
            for (int child = column->GetChildCount() - 1; child >= 0; --child) {
                if (column->GetChild(child)->GetType() != LayoutType::PARAGRAPH)
                    continue;
                auto* paragraph = static_cast<ParagraphLayout*>(column->GetChild(child));
                if (paragraph->GetLooks() == 0 || !paragraph->HasFlag(ParagraphLayout::COMPLETE))
                    continue;
                // Looked up before the child leaves its column: if the map can't grow, the column
                // still owns the paragraph. An older layout of the same node is deleted by the
                // reset.
                std::unique_ptr<ParagraphLayout>& place = layouts_[&paragraph->GetParagraphNode()];
                column->ClearChild(child);
                place.reset(paragraph);
            }
        }
    }
}

std::unique_ptr<ParagraphLayout> KeptParagraphs::Take(const qro_text::ParagraphNode& paragraph,
                                                      uint64_t looks) {
    const std::lock_guard lock(mutex_);
    const auto found = layouts_.find(&paragraph);
    if (found == layouts_.end())
        return nullptr;
    std::unique_ptr<ParagraphLayout> layout = std::move(found->second);
    layouts_.erase(found);
    // The entry has left the map either way. A layout with other looks is deleted with the local
    // pointer.
    return looks != 0 && layout->GetLooks() == looks ? std::move(layout) : nullptr;
}

void KeptParagraphs::Clear() {
    const std::lock_guard lock(mutex_);
    layouts_.clear();
}

// Whoever works with them now may be the one that needs the memory.
bool KeptParagraphs::Release() {
    const std::unique_lock lock(mutex_, std::try_to_lock);
    if (!lock.owns_lock() || layouts_.empty())
        return false;
    layouts_.clear();
    return true;
}

}  // namespace qro_write_ctrl
