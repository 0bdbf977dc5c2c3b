#pragma once

#include <string>

#include "base/xml/XMLVocabulary.h"
#include "write/filter/docx/read/DocxAttributes.h"
#include "write/model/annotations/FormData.h"

namespace qro_write_filter {

// Reads the properties of a form field, from its "ffData" on. The elements inside have names that
// mean something else in the text.
class FormDataReader {
public:
    bool IsReading() const { return depth_ >= 0; }
    void Begin();
    // Called for all that is inside, and for the end of the properties themselves.
    void Start(qro_xml::XMLVocabulary vocabulary, const std::u16string& localName,
               const XMLAttributes& attributes);
    void End() { --depth_; }

    const qro_write::FormData& GetData() const { return data_; }

private:
    int depth_ = -1;
    qro_write::FormData data_;
};

}  // namespace qro_write_filter
