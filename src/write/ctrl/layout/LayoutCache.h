#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "ctrl/layout/AbstractLayout.h"

namespace qro_drawing {
class Shape;
}
namespace qro_write {
class TableNode;
}

namespace qro_write_ctrl {

class TableLayout;

// The layouts that a view keeps by what they show. Layout adds to it while drawing looks into it;
// what drawing may be using is deleted under the session's layout-tree mutex only. Layouts of
// tables and floating shapes live on while a page shows them.
template <typename Key, typename Layout>
class LayoutCache : public qro_base::NonCopyable {
public:
    // Null when there is none.
    Layout* Find(const Key* key) const {
        const std::lock_guard lock(mutex_);
        const auto found = entries_.find(key);
        return found != entries_.end() ? found->second.layout : nullptr;
    }

    // For those who show the layout longer than it is kept; null when another one owns it.
    std::shared_ptr<Layout> Share(const Key* key) const {
        const std::lock_guard lock(mutex_);
        const auto found = entries_.find(key);
        return found != entries_.end() ? found->second.owned : nullptr;
    }

    // Takes ownership. What the key had before is kept until all go, as a page may show it.
    void Put(const Key* key, Layout* layout) { Put(key, std::shared_ptr<Layout>(layout)); }
    void Put(const Key* key, std::shared_ptr<Layout> layout) {
        Layout* const address = layout.get();
        Replace(key, {address, std::move(layout)});
    }
    // For a layout that belongs to another one, as that of a shape in a group.
    void PutReference(const Key* key, Layout* layout) { Replace(key, {layout, nullptr}); }

    // Removes the entry, and lets go of the layout if it was owned.
    void Remove(const Key* key) {
        typename Entries::node_type removed;  // deleted without the lock
        const std::lock_guard lock(mutex_);
        removed = entries_.extract(key);
    }
    void RemoveAll() {
        Entries removed;
        std::vector<std::shared_ptr<Layout>> replaced;
        const std::lock_guard lock(mutex_);
        removed.swap(entries_);
        replaced.swap(replaced_);
    }

    int GetCount() const {
        const std::lock_guard lock(mutex_);
        return static_cast<int>(entries_.size());
    }
    std::vector<std::pair<const Key*, Layout*>> GetAll() const {
        const std::lock_guard lock(mutex_);
        std::vector<std::pair<const Key*, Layout*>> all;
        for (const auto& [key, entry] : entries_)
            all.emplace_back(key, entry.layout);
        return all;
    }

private:
    struct Entry {
        Layout* layout = nullptr;
        std::shared_ptr<Layout> owned;  // null for a reference
    };
    using Entries = std::map<const Key*, Entry>;

    void Replace(const Key* key, Entry entry) {
        const std::lock_guard lock(mutex_);
        Entry& current = entries_[key];
        if (!entry.owned && current.layout == entry.layout)
            return;
        if (current.owned)
            replaced_.push_back(std::move(current.owned));
        current = std::move(entry);
    }

    mutable std::mutex mutex_;
    Entries entries_;
    std::vector<std::shared_ptr<Layout>> replaced_;
};

using TableLayoutCache = LayoutCache<qro_write::TableNode, TableLayout>;
using ShapeLayoutCache = LayoutCache<qro_drawing::Shape, qro_ctrl::AbstractLayout>;

}  // namespace qro_write_ctrl
