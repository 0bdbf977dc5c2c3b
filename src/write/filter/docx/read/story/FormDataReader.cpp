#include "write/filter/docx/read/story/FormDataReader.h"

#include "write/filter/docx/read/KeepElement.h"

namespace qro_write_filter {

void FormDataReader::Begin() {
    *this = {};
    depth_ = 0;
}

void FormDataReader::Start(qro_xml::XMLVocabulary vocabulary, const std::u16string& localName,
                           const XMLAttributes& attributes) {
    const int depth = depth_++;
    if (vocabulary != qro_xml::XMLVocabulary::WORDPROCESSINGML)
        return;
    isCheckBox_ |= localName == u"checkBox";
    // The state of a box comes after the one that it has at first.
    if (isCheckBox_ && (localName == u"default" || localName == u"checked"))
        isChecked_ = GetOnOff(attributes);
    KeepElement(depth, localName, attributes, data_);
}

}  // namespace qro_write_filter
