#include "write/filter/rtf/InformationText.h"

#include "write/filter/rtf/RTFContext.h"
#include "write/model/Document.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

// The text has no font. Writers use the code page of the document, also where the default font is a
// western one; some name only that font's, when it is another one.
bool InformationText::OnBytes(std::string_view bytes) {
    constexpr int WESTERN = 0;
    TextDecoder& decoder = GetContext().GetDecoder();
    const int charset = GetContext().GetFontCharset();
    decoder.SetFontCharset(charset == WESTERN ? TextDecoder::DEFAULT_CHARSET : charset);
    decoder.AddBytes(bytes);
    return true;
}

void InformationText::OnWholeText(std::u16string& text) {
    auto& summary = GetContext().GetDocument().GetSummaryProperties();
    switch (word_) {
        case RTFWord::TITLE:
            return summary.SetTitle(text);
        case RTFWord::SUBJECT:
            return summary.SetSubject(text);
        case RTFWord::AUTHOR:
            return summary.SetAuthor(text);
        case RTFWord::OPERATOR:
            return summary.SetLastAuthor(text);
        case RTFWord::COMPANY:
            return summary.SetCompany(text);
        case RTFWord::MANAGER:
            return summary.SetManager(text);
        case RTFWord::CATEGORY:
            return summary.SetCategory(text);
        case RTFWord::KEYWORDS:
            return summary.SetKeywords(text);
        case RTFWord::HLINKBASE:
            return summary.SetHyperlineBase(text);
        default:
            return;
    }
}

}  // namespace qro_write_filter
