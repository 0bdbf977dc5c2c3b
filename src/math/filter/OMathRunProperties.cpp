/*
 * Carries the equation properties of a text run between the children of m:rPr and a MathRunFormat.
 * Reading takes one child at a time, in any order, and changes just what that child stands for.
 * Writing puts out the whole element at once, with its children in the order that the OOXML schema
 * lays down.
 */
#include "math/filter/OMathRunProperties.h"

#include "base/xml/XMLWriter.h"
#include "math/filter/OMathAttributes.h"
#include "math/filter/OMathValueNames.h"
#include "math/model/MathRunFormat.h"
#include "math/model/MathValue.h"

namespace qro_math_filter {

using qro_math::MathRunFormat;
using qro_math::MathValue;
using qro_xml::XMLAttributes;

namespace {

// `missing` serves only when there is no value at all; an unknown word gives code 0 from GetCode.
int ReadWord(const XMLAttributes& attributes, value_names::ValueNames names, int missing) {
    const std::u16string* value = FindValue(attributes);
    return value ? value_names::GetCode(names, *value) : missing;
}

}  // namespace

void ReadRunProperty(std::u16string_view localName, const XMLAttributes& attributes,
                     MathRunFormat& format) {
    if (localName == u"lit") {
        format.SetLiteral(ReadFlag(attributes));
    } else if (localName == u"nor") {
        format.SetNormalText(ReadFlag(attributes));
    } else if (localName == u"scr") {
        format.SetScript(ReadWord(attributes, value_names::SCRIPT, MathValue::SCRIPT_ROMAN));
    } else if (localName == u"sty") {
        format.SetStyle(ReadWord(attributes, value_names::STYLE, MathValue::STYLE_ITALIC));
    } else if (localName == u"brk") {
        const int lineBreak = ReadLineBreak(attributes);
        format.SetBreak(lineBreak > 0);
        // 1 is a break without an alignment and leaves that of the format as it is; 3 sets
        // alignment 2, which WriteRunProperties turns into 3 again.
        if (lineBreak > 1)
            format.SetBreakAlignment(lineBreak - 1);
    } else if (localName == u"aln") {
        format.SetAlignmentPoint(ReadFlag(attributes));
    }
}

void WriteRunProperties(const MathRunFormat& format, qro_xml::XMLWriter& xml) {
    if (format.GetMask() == 0)
        return;
    // Must be a named object: a temporary would be gone before the children are written.
    const qro_xml::XMLElement properties(xml, "m:rPr");
    // The Has methods decide whether an element is written and the Get methods its value, so a
    // literal flag set to false is still written.
    if (format.HasLiteral())
        xml.Empty("m:lit", "m:val", format.GetLiteral());
    // Normal text has neither script nor style.
    if (format.GetNormalText()) {
        xml.Empty("m:nor", "m:val", true);
    } else {
        if (format.HasScript())
            xml.Empty("m:scr", "m:val",
                      value_names::GetWord(value_names::SCRIPT, format.GetScript()));
        if (format.HasStyle())
            xml.Empty("m:sty", "m:val",
                      value_names::GetWord(value_names::STYLE, format.GetStyle()));
    }
    if (format.GetBreak())
        WriteLineBreak(1 + format.GetBreakAlignment(), xml);
    if (format.HasAlignmentPoint())
        xml.Empty("m:aln", "m:val", format.GetAlignmentPoint());
}

}  // namespace qro_math_filter
