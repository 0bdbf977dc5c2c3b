#pragma once

#include <cstdint>
#include <string_view>

namespace qro_xml {

// What the elements of documents belong to. A vocabulary has several namespaces: those of the
// transitional and the strict form of the format, and those of extensions that add to it.
enum class XMLVocabulary : uint8_t {
    UNKNOWN,
    MARKUP_COMPATIBILITY,
    WORDPROCESSINGML,
    // Where drawings stand in a text.
    WORDPROCESSING_DRAWING,
    // Shapes, pictures, references to charts and diagrams, and the effects of text.
    DRAWINGML,
    VML,
    MATH,
};

constexpr int XML_VOCABULARY_COUNT = static_cast<int>(XMLVocabulary::MATH) + 1;

// The vocabulary of a namespace.
XMLVocabulary FindVocabulary(std::u16string_view uri);
// What a prefix usually stands for, in documents that don't declare it.
XMLVocabulary FindUsualVocabulary(std::u16string_view prefix);

}  // namespace qro_xml
