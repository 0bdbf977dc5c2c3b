#pragma once

#include <string>
#include <vector>

#include "write/ctrl/story/TextStretch.h"
#include "write/model/Forward.h"

namespace qro_text {
class Node;
class ParagraphNode;
}  // namespace qro_text

namespace qro_write_ctrl {

class FindInfoItem;
class Range;

// Finds the places of a text in stories. Matches lie within a paragraph and don't overlap; the code
// of a field counts while it is shown, and a match that cuts a field takes it in.
class TextSearch {
public:
    // More matches than these, in all stories together, are of no use to anybody.
    static constexpr int MAX_MATCHES = 100000;

    // Without `matchCase`, capital letters are like small ones. A whole word has no letter or digit
    // beside it.
    TextSearch(qro_write::Document& document, std::u16string text, bool matchCase, bool wholeWord);

    void Search(const qro_write::Story& story, FindInfoItem& matches);

private:
    void SearchNode(const qro_text::Node& node);
    void SearchParagraph(const qro_text::ParagraphNode& paragraph);
    bool IsAt(const qro_text::ParagraphNode& paragraph, int offset) const;
    void AddMatch(int position);
    void FindFields();
    bool IsInField(const Range& match) const;
    // Takes in the fields that a match cuts. False for one in a code that isn't shown.
    bool FitToFields(Range& match) const;
    // Whether the view shows nothing of it.
    bool IsHidden(const Range& match) const;
    char16_t Fold(char16_t character) const;

    qro_write::Document& document_;
    std::u16string text_;
    const bool matchCase_;
    const bool wholeWord_;
    int count_ = 0;

    const qro_write::Story* story_ = nullptr;
    FindInfoItem* matches_ = nullptr;
    // Where the story has fields, with those in others as one. Most matches touch none, and needn't
    // ask them all.
    std::vector<TextStretch> fields_;
};

}  // namespace qro_write_ctrl
