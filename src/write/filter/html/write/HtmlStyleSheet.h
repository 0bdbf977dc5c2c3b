#pragma once

#include <map>
#include <string>

#include "write/filter/html/write/CssWriter.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_filter {

// The rules of a page, made of the styles of a document. Paragraphs without a style, and those of
// the default one, look as the rule for all paragraphs says.
class HtmlStyleSheet {
public:
    HtmlStyleSheet(qro_write::Document& document, const CssWriter& css);

    std::string GetText() const;

    // Null for a style without a rule.
    const CssLook* FindRule(int styleIndex) const;
    // What the rules say about a paragraph of the style and its text.
    CssLook GetParagraphLook(int styleIndex) const;

    // The name of a style in a "class" attribute, where blanks would end it. Empty for no style.
    std::string MakeClassName(int styleIndex) const;

private:
    CssLook MakeParagraphRule(int styleIndex);
    CssLook MakeTextRule(int styleIndex);
    CssLook MakeTableRule(int styleIndex);

    qro_write::Document& document_;
    const CssWriter& css_;
    WriteFormatResolveHandler resolvers_;
    CssLook defaultLook_;
    CssLook defaultRule_;
    std::map<int, CssLook> rules_;
};

}  // namespace qro_write_filter
