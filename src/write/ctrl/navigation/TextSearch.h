#pragma once

#include <string>
#include <vector>

#include "write/model/Forward.h"

namespace qro_text {
class Node;
class ParagraphNode;
}  // namespace qro_text

namespace qro_write_ctrl {

class FindInfoItem;
class Range;

// Finds the places of a text in stories, as it is read: without the marks of comments and fields,
// and of a field either the result or the code. Matches lie within a paragraph and don't overlap.
class TextSearch {
public:
    // More matches than these, in all stories together, are of no use to anybody.
    static constexpr int MAX_MATCHES = 100000;

    // Without `matchCase`, capital letters are like small ones. A whole word has no letter or digit
    // beside it.
    TextSearch(qro_write::Document& document, std::u16string text, bool matchCase, bool wholeWord);

    void Search(const qro_write::Story& story, FindInfoItem& matches);

private:
    // What the paragraph shows of a field, by offsets in its text. One that begins in an earlier
    // paragraph or ends in a later one reaches beyond the text.
    struct ShownField {
        const qro_write::Field* field;
        int start;
        int end;
    };

    void SearchNode(const qro_text::Node& node);
    void SearchParagraph(const qro_text::ParagraphNode& paragraph);
    void ReadText(const qro_text::ParagraphNode& paragraph);
    void PassFieldMark(const qro_write::FieldNode& mark);
    // Leaves out the text up to a mark, unless a damaged file has it elsewhere.
    void SkipTo(const qro_write::FieldNode& from, const qro_text::Node* mark);
    // The offsets of a match in the text.
    void AddMatch(int start, int end);
    // Takes in the fields whose text the match holds. False when it has only a part of one, and
    // text beside it.
    bool FitToFields(int start, int end, Range& match) const;
    // The number of a page in a header or footer differs from page to page.
    bool HoldsHeaderNumber(int start, int end) const;
    // Whether the view shows nothing of it.
    bool IsHidden(const Range& match) const;
    // Appends a character with its place. An accent joins the letter before it if there is a
    // character for both, as most texts have it.
    void AppendShown(char16_t character, int place);
    // Makes capital letters small ones, unless they matter.
    void Fold(std::u16string& text) const;

    qro_write::Document& document_;
    std::u16string text_;
    const bool matchCase_;
    const bool wholeWord_;
    int count_ = 0;

    const qro_write::Story* story_ = nullptr;
    FindInfoItem* matches_ = nullptr;
    const qro_text::Node* skippedTo_ = nullptr;

    struct Place {
        int start;
        int end;
    };
    // The text of a paragraph, and where each character stands in the story.
    std::u16string shown_;
    std::vector<Place> places_;
    std::vector<ShownField> fields_;
};

}  // namespace qro_write_ctrl
