#include "math/filter/OMathHandler.h"

#include "base/characters/NumberText.h"
#include "math/filter/OMathFilterContext.h"

namespace qro_math_filter {

namespace {

const std::u16string* FindValue(const qro_xml::XMLAttributes& attributes) {
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (attribute->localName == u"val")
            return &attribute->value;
    }
    return nullptr;
}

}  // namespace

OMathHandler::OMathHandler(OMathFilterContext& context, qro_math::MathProperties& properties)
    : context_(context), properties_(properties) {
    PutAttrId(context.constants.GetAttr(OMathConstants::ATTR_VAL), OMathConstants::ATTR_VAL);
}

bool OMathHandler::GetAttrBooleanValue(const Attributes& attributes, bool& value) {
    const std::u16string* text = FindValue(attributes);
    if (text)
        value = *text == u"1" || *text == u"t" || *text == u"on" || *text == u"true";
    return text;
}

bool OMathHandler::GetAttrIntValue(const Attributes& attributes, int& value) {
    const std::u16string* text = FindValue(attributes);
    if (text)
        value = qro_base::atoi_utf16(text->c_str());
    return text;
}

bool OMathHandler::GetAttrStringValue(const Attributes& attributes, std::u16string& value) {
    const std::u16string* text = FindValue(attributes);
    if (text)
        value = *text;
    return text;
}

}  // namespace qro_math_filter
