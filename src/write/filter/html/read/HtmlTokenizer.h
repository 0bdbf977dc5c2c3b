#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_base {
class BufferedReader;
}

namespace qro_write_filter {

struct HtmlAttribute {
    std::u16string name;  // in lower case
    std::u16string value;
};

// A piece of an HTML text. Character references stand for their characters already.
struct HtmlToken {
    enum KIND { TEXT, START_TAG, END_TAG };

    KIND kind = TEXT;
    std::u16string name;  // of a tag, in lower case
    std::vector<HtmlAttribute> attributes;
    bool endsItself = false;  // written as "<br/>"
    std::u16string text;
};

// Cuts an HTML text into tags and what stands between them, as browsers do: no text is an error.
// Comments and declarations are left out, and so is what scripts and the like hold. Only style
// sheets come as the text behind their tag. What is longer than in any honest page is cut.
class HtmlTokenizer : public qro_base::NonCopyable {
public:
    // How "&nbsp;" comes in text: a blank that white space around it doesn't swallow. No text
    // holds this character itself.
    static constexpr char16_t KEPT_BLANK = 0xFDD0;

    // The reader belongs to the caller.
    explicit HtmlTokenizer(qro_base::BufferedReader& reader);

    // False at the end of the text. Long texts come in several pieces.
    bool Next(HtmlToken& token);

private:
    static constexpr int END = -1;

    int Read();
    // Gives the character back. There is room for one.
    void Return(int c) { returned_ = c; }

    void ReadText(HtmlToken& token);
    // What follows a "<". False when it is no tag: text goes on behind it then.
    bool ReadMarkup(HtmlToken& token);
    bool ReadTag(HtmlToken& token, int first);
    // False for an element that has no part in the text.
    bool BeginElement(HtmlToken& token);
    bool ReadAttributes(HtmlToken& token);
    void ReadAttributeValue(HtmlAttribute& attribute);
    void ReadReference(std::u16string& text, bool inAttribute);
    void ReadNumberReference(std::u16string& text);
    void SkipDeclaration();
    void SkipComment();
    void SkipTo(char16_t last);
    // The text up to the end tag of an element that holds no tags.
    void ReadRawText(HtmlToken& token);
    // Whether the text ends with the tag that ends the element, which is taken off then.
    bool TakeEndingTag(std::u16string& text);

    qro_base::BufferedReader& reader_;
    static constexpr int NOTHING = -2;
    int returned_ = NOTHING;
    std::u16string rawElement_;  // the open element that holds no tags, or empty
    // The tag that has ended it, read up to its name. Empty for none.
    std::u16string endingTag_;
    HtmlToken::KIND endingKind_ = HtmlToken::END_TAG;
};

}  // namespace qro_write_filter
