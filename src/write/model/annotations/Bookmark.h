#pragma once

#include <string>
#include <string_view>

#include "text/nodes/Annotation.h"

namespace qro_write {

// A named stretch of a story, or of some columns of a table.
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

    // Bookmarks are equal by name, and ordered by where they stand.
    bool operator==(const Bookmark& other) const { return name_ == other.name_; }
    bool operator<(const Bookmark& other) const;

private:
    std::u16string name_;
    int firstColumn_ = -1;
    int lastColumn_ = -1;
};

}  // namespace qro_write
