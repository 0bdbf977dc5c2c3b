/*
 * Keeps the WordprocessingML elements of a form field's properties together with their depth;
 * elements of other vocabularies only count towards it.
 */
#include "write/filter/docx/read/story/FormDataReader.h"

#include "write/filter/docx/read/KeepElement.h"

namespace qro_write_filter {

void FormDataReader::Begin() {
    *this = {};
    // A child of "ffData" gets depth 0 and its own child 1. The end of "ffData" takes the count to
    // -1, which stops the reading.
    depth_ = 0;
}

void FormDataReader::Start(qro_xml::XMLVocabulary vocabulary, const std::u16string& localName,
                           const XMLAttributes& attributes) {
    const int depth = depth_++;
    if (vocabulary == qro_xml::XMLVocabulary::WORDPROCESSINGML)
        KeepElement(depth, localName, attributes, data_);
}

}  // namespace qro_write_filter
