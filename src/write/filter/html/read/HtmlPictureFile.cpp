/*
 * Turns the address of a picture into the path of a local file: the scheme and host are cut off,
 * then the "%" escapes are undone, and what doesn't start with "/" is put behind the folder.
 */
#include "write/filter/html/read/HtmlPictureFile.h"

#include "base/characters/Utf8.h"
#include "write/filter/html/names/Keyword.h"
#include "write/filter/html/read/CssText.h"

namespace qro_write_filter {

namespace {

int GetDigit(char c) {
    if (c >= '0' && c <= '9')
        return c - '0';
    // Setting this bit makes capitals small, so "F" and "f" both give 15.
    const int letter = c | 0x20;
    return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : -1;
}

// Undoes "%20" and the like.
std::string Unescape(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool isEscape = text[i] == '%' && i + 2 < text.size() && GetDigit(text[i + 1]) >= 0 &&
                              GetDigit(text[i + 2]) >= 0;
        if (!isEscape) {
            result += text[i];
            continue;
        }
        // For "%2F" this is 2 * 16 + 15 = 47, a "/".
        result += static_cast<char>(GetDigit(text[i + 1]) * 16 + GetDigit(text[i + 2]));
        i += 2;
    }
    return result;
}

}  // namespace

std::string findHtmlPictureFile(std::u16string_view address, const std::string& folder) {
    constexpr std::u16string_view HOST_MARK = u"//";
    address = trimCss(address);
    // A colon names a scheme only when it comes before "/", "?" and "#", so "a/b:c.png" has none.
    const size_t colon = address.find_first_of(u":/?#");
    if (colon != address.npos && address[colon] == u':') {
        if (!isKeyword(address.substr(0, colon), "file"))
            return {};
        address.remove_prefix(colon + 1);
        if (address.starts_with(HOST_MARK)) {
            const size_t path = address.find(u'/', HOST_MARK.size());
            if (path == address.npos)
                return {};
            address.remove_prefix(path);
        }
    } else if (address.starts_with(HOST_MARK)) {
        return {};
    }
    if (address.empty())
        return {};
    const std::string path = Unescape(qro_base::ToUtf8(address));
    // The two are simply joined, so the folder has to end with its separator.
    return path.starts_with('/') ? path : folder + path;
}

}  // namespace qro_write_filter
