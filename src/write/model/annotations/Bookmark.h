#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "text/nodes/Annotation.h"
#include "write/model/annotations/KeptRange.h"

namespace qro_write {

// A named stretch of a story, or of some columns of a table. What other programs know about a
// stretch of text is kept as a bookmark, too, which nobody is shown.
class Bookmark : public qro_text::Annotation {
public:
    explicit Bookmark(std::u16string_view name) : name_(name) {}
    // Copies everything but the range.
    Bookmark& operator=(const Bookmark& other);

    int GetType() const override { return BOOKMARK; }

    // The manager of the bookmark finds it by the new name after an update.
    const std::u16string& GetName() const { return name_; }
    void SetName(std::u16string_view name) { name_ = name; }
    // The table columns that the bookmark covers; -1 for all other bookmarks.
    int GetFirstColumn() const { return firstColumn_; }
    void SetFirstColumn(int column) { firstColumn_ = column; }
    int GetLastColumn() const { return lastColumn_; }
    void SetLastColumn(int column) { lastColumn_ = column; }
    // Null for real bookmarks.
    const std::shared_ptr<const KeptRange>& GetKept() const { return kept_; }
    void SetKept(std::shared_ptr<const KeptRange> kept) { kept_ = std::move(kept); }
    // Whether its text was deleted, and what is written there next takes its place. Others that are
    // empty lead to a place. Not copied, as it is about the range.
    bool AwaitsText() const { return awaitsText_; }
    void SetAwaitsText(bool awaitsText) { awaitsText_ = awaitsText; }

    // Bookmarks are equal by name, and ordered by where they stand.
    bool operator==(const Bookmark& other) const { return name_ == other.name_; }
    bool operator<(const Bookmark& other) const;

private:
    std::u16string name_;
    int firstColumn_ = -1;
    int lastColumn_ = -1;
    std::shared_ptr<const KeptRange> kept_;
    bool awaitsText_ = false;
};

}  // namespace qro_write
