/*
 * Turns words from equation properties into codes by looking each up in a fixed list. The methods
 * differ only in the list they pass to Find, and none keeps any state. The lists repeat those of
 * OMathValueNames.h, so a change to one has to be made in both, or the same word gets two codes.
 */
#include "math/filter/OMathValueImporter.h"

#include <initializer_list>
#include <string_view>

namespace qro_math_filter {

namespace {

// The code of a word is its place in the list.
int Find(std::initializer_list<std::u16string_view> words, std::u16string_view value) {
    int code = 0;
    for (const std::u16string_view word : words) {
        if (word == value)
            return code;
        ++code;
    }
    // The same result as for the first word, so a caller can't tell an unknown word from that one.
    return 0;
}

}  // namespace

int OMathValueImporter::GetFractionType(const std::u16string& value) const {
    // "skw" gives 3; "SKW" or an empty value gives 0, like "bar".
    return Find({u"bar", u"lin", u"noBar", u"skw"}, value);
}

int OMathValueImporter::GetLimitLocationType(const std::u16string& value) const {
    return Find({u"undOvr", u"subSup"}, value);
}

int OMathValueImporter::GetPositionType(const std::u16string& value) const {
    return Find({u"bot", u"top"}, value);
}

int OMathValueImporter::GetBaseJustificationType(const std::u16string& value) const {
    return Find({u"center", u"top", u"bottom"}, value);
}

int OMathValueImporter::GetColumnJustificationType(const std::u16string& value) const {
    return Find({u"center", u"left", u"right"}, value);
}

int OMathValueImporter::GetBreakOnBinaryOperatorsType(const std::u16string& value) const {
    return Find({u"before", u"after", u"repeat"}, value);
}

int OMathValueImporter::GetBreakOnBinarySubtractionType(const std::u16string& value) const {
    // The words are pairs of signs whose order counts: "-+" gives 1 and "+-" gives 2.
    return Find({u"--", u"-+", u"+-"}, value);
}

int OMathValueImporter::GetDefaultJustificationType(const std::u16string& value) const {
    return Find({u"centerGroup", u"center", u"left", u"right"}, value);
}

int OMathValueImporter::GetDelimiterShapeType(const std::u16string& value) const {
    return Find({u"centered", u"match"}, value);
}

int OMathValueImporter::GetScriptType(const std::u16string& value) const {
    // "roman" is 3, so an unknown script comes out not as roman but as 0, double-struck.
    return Find({u"double-struck", u"fraktur", u"monospace", u"roman", u"sans-serif", u"script"},
                value);
}

int OMathValueImporter::GetStyleType(const std::u16string& value) const {
    return Find({u"b", u"i", u"bi", u"p"}, value);
}

}  // namespace qro_math_filter
