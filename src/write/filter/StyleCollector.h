#pragma once

#include <map>
#include <set>
#include <vector>

#include "base/NonCopyable.h"
#include "write/model/styles/Style.h"

namespace qro_text {
class CompositeNode;
class NumberingFormat;
}  // namespace qro_text
namespace qro_write {
class Document;
class FormatManager;
class NumberingManager;
class StyleManager;
}  // namespace qro_write

namespace qro_write_filter {

// Finds the styles and lists that a saved file must hold: those that came with the document, and of
// others what something refers to. Styles and lists refer to each other in many ways.
class StyleCollector : public qro_base::NonCopyable {
public:
    // What to do with a style that nothing refers to, and that has the name of a built-in one. Some
    // programs rename it when they read a DOC file, and then save a further style in its place.
    enum DOUBLES { KEEP_DOUBLES, LEAVE_OUT_DOUBLES };

    explicit StyleCollector(const qro_write::Document& document, DOUBLES doubles = KEEP_DOUBLES);

    // The indices, in ascending order.
    const std::set<int>& GetStyles() const { return styles_; }
    const std::set<int>& GetLists() const { return lists_; }
    // A style as the file must hold it, null for none. Damaged files base styles on each other in a
    // circle, which other programs follow without end: its first style has no base here, but sets
    // itself what its text inherits.
    const qro_write::Style* GetStyle(int index) const;
    // The style that a saved style is based on, or -1.
    int GetBaseStyle(int index) const;
    // The saved built-in style that has the name and the kind of one that isn't built in, or -1.
    int FindBuiltInDouble(int index) const;

private:
    void CollectText(const qro_text::CompositeNode& node);
    void AddStyle(int index);
    void AddList(int index);
    void AddDefinition(int index);
    void AddLevel(int index);
    void AddParagraphFormat(int index);
    void AddRunFormat(int index);
    void AddTableFormat(int index);
    // Adds what the styles added last refer to, until there is nothing new.
    void FollowStyles();
    void FindCircles();
    void BreakCircle(int first);

    const qro_write::Document& document_;
    const qro_write::StyleManager& styleManager_;
    const qro_write::NumberingManager& numbering_;
    const qro_write::FormatManager& formats_;
    std::set<int> styles_;
    std::set<int> lists_;
    std::vector<int> pendingStyles_;
    // The first style of each circle.
    std::map<int, qro_write::Style> brokenCircles_;
};

}  // namespace qro_write_filter
