/*
 * Turns a namespace URI or a customary prefix into a vocabulary, by a linear search through one
 * constant table. Both lookups go through Find, which is told by a member pointer which column to
 * compare. The first matching row decides, and a value without a row gives UNKNOWN. There is no
 * state, so the lookups need no set-up and no order.
 */
#include "base/xml/XMLVocabulary.h"

#include <algorithm>
#include <iterator>

namespace qro_xml {

namespace {

// One row per URI. A prefix may stand in several rows, as "w" does for two URIs, but these must
// agree on the vocabulary, since a search by prefix gets no further than the first.
struct KnownNamespace {
    XMLVocabulary vocabulary;
    std::u16string_view prefix;
    std::u16string_view uri;
};

using enum XMLVocabulary;

// clang-format off
constexpr KnownNamespace NAMESPACES[] = {
    {MARKUP_COMPATIBILITY, u"mc", u"http://schemas.openxmlformats.org/markup-compatibility/2006"},

    {WORDPROCESSINGML, u"w", u"http://schemas.openxmlformats.org/wordprocessingml/2006/main"},
    {WORDPROCESSINGML, u"w", u"http://purl.oclc.org/ooxml/wordprocessingml/main"},

    {WORDPROCESSING_DRAWING, u"wp",
     u"http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing"},
    {WORDPROCESSING_DRAWING, u"wp", u"http://purl.oclc.org/ooxml/drawingml/wordprocessingDrawing"},
    {WORDPROCESSING_DRAWING, u"wp14",
     u"http://schemas.microsoft.com/office/word/2010/wordprocessingDrawing"},

    {DRAWINGML, u"a", u"http://schemas.openxmlformats.org/drawingml/2006/main"},
    {DRAWINGML, u"a", u"http://purl.oclc.org/ooxml/drawingml/main"},
    {DRAWINGML, u"a14", u"http://schemas.microsoft.com/office/drawing/2010/main"},
    {DRAWINGML, u"pic", u"http://schemas.openxmlformats.org/drawingml/2006/picture"},
    {DRAWINGML, u"pic", u"http://purl.oclc.org/ooxml/drawingml/picture"},
    {DRAWINGML, u"c", u"http://schemas.openxmlformats.org/drawingml/2006/chart"},
    {DRAWINGML, u"c", u"http://purl.oclc.org/ooxml/drawingml/chart"},
    {DRAWINGML, u"dgm", u"http://schemas.openxmlformats.org/drawingml/2006/diagram"},
    {DRAWINGML, u"dgm", u"http://purl.oclc.org/ooxml/drawingml/diagram"},
    {DRAWINGML, u"dsp", u"http://schemas.microsoft.com/office/drawing/2008/diagram"},
    {DRAWINGML, u"lc", u"http://schemas.openxmlformats.org/drawingml/2006/lockedCanvas"},
    {DRAWINGML, u"lc", u"http://purl.oclc.org/ooxml/drawingml/lockedCanvas"},
    {DRAWINGML, u"wps", u"http://schemas.microsoft.com/office/word/2010/wordprocessingShape"},
    {DRAWINGML, u"wpg", u"http://schemas.microsoft.com/office/word/2010/wordprocessingGroup"},
    {DRAWINGML, u"wpc", u"http://schemas.microsoft.com/office/word/2010/wordprocessingCanvas"},
    {DRAWINGML, u"adec", u"http://schemas.microsoft.com/office/drawing/2017/decorative"},
    {DRAWINGML, u"asvg", u"http://schemas.microsoft.com/office/drawing/2016/SVG/main"},
    {DRAWINGML, u"w14", u"http://schemas.microsoft.com/office/word/2010/wordml"},

    {VML, u"v", u"urn:schemas-microsoft-com:vml"},
    {VML, u"o", u"urn:schemas-microsoft-com:office:office"},
    {VML, u"w10", u"urn:schemas-microsoft-com:office:word"},

    {MATH, u"m", u"http://schemas.openxmlformats.org/officeDocument/2006/math"},
    {MATH, u"m", u"http://purl.oclc.org/ooxml/officeDocument/math"},
};
// clang-format on

XMLVocabulary Find(std::u16string_view KnownNamespace::*key, std::u16string_view value) {
    // Whole strings are compared, with case: "w14" finds its own row and gives DRAWINGML, not the
    // WORDPROCESSINGML of "w".
    const auto found = std::ranges::find(NAMESPACES, value, key);
    // The end of the table is no row, so it must be ruled out before the vocabulary is read.
    return found != std::end(NAMESPACES) ? found->vocabulary : UNKNOWN;
}

}  // namespace

// The URI must match to the last character; one more slash at its end gives UNKNOWN.
XMLVocabulary FindVocabulary(std::u16string_view uri) {
    return Find(&KnownNamespace::uri, uri);
}

// An empty prefix has no row and gives UNKNOWN.
XMLVocabulary FindUsualVocabulary(std::u16string_view prefix) {
    return Find(&KnownNamespace::prefix, prefix);
}

}  // namespace qro_xml
