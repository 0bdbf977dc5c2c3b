#include "write/filter/docx/write/story/ContentFileExporter.h"

#include <algorithm>
#include <optional>

#include "base/xml/XMLWriter.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/formats/FormatFileExporter.h"
#include "write/filter/story/PhoneticGuide.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_text::Node;
using qro_text::ParagraphNode;
using qro_text::RunFormat;
using qro_xml::XMLElement;

namespace {

constexpr float HALF_POINTS = 2;
constexpr int USUAL_SIZE = 10;

// A field that holds nothing but text. Positions are those in the paragraph.
struct TextField {
    int instruction = 0;
    int separator = 0;  // or the end mark, without a result
    int end = 0;
    int childCount = 0;  // with its marks

    static std::optional<TextField> Find(const ParagraphNode& paragraph, int index) {
        TextField field;
        field.instruction = paragraph.GetChildNode(index)->GetStart() + 1;
        for (int next = index + 1; next < paragraph.GetChildCount(); ++next) {
            const Node& node = *paragraph.GetChildNode(next);
            const int type = node.GetNodeType();
            const bool isSeparator = type == qro_text::NODE_SEPARATE_FIELD && field.separator == 0;
            if (isSeparator)
                field.separator = node.GetStart();
            if (isSeparator || type == qro_text::NODE_TEXT)
                continue;
            if (type != qro_text::NODE_END_FIELD)
                break;
            field.end = node.GetStart();
            field.separator = field.separator == 0 ? field.end : field.separator;
            field.childCount = next - index + 1;
            return field;
        }
        return std::nullopt;
    }
};

}  // namespace

// Other programs show such a field from its instruction, and the result beside it.
int ContentFileExporter::ExportRuby(const ParagraphNode& paragraph, int index) {
    const bool inInstruction = !state_.openFields.empty() && state_.openFields.back().inInstruction;
    if (inInstruction)
        return 0;
    const std::optional<TextField> field = TextField::Find(paragraph, index);
    if (!field)
        return 0;
    std::u16string instruction(field->separator - field->instruction, u'\0');
    paragraph.GetText().CopyTo(field->instruction, static_cast<int>(instruction.size()),
                               instruction.data());
    const std::optional<PhoneticGuide> guide = PhoneticGuide::Parse(instruction);
    // A part that is an equation again can't be written as text.
    if (!guide || instruction.find(u'\\', guide->reading.begin) != instruction.npos)
        return 0;

    const auto getPart = [&](const PhoneticGuide::Part& part) {
        return RubyText{field->instruction + static_cast<int>(part.begin),
                        field->instruction + static_cast<int>(part.end)};
    };
    RubyText reading = getPart(guide->reading);
    // What is seen here, and may have been edited.
    const RubyText text = field->separator + 1 < field->end
                              ? RubyText{field->separator + 1, field->end}
                              : getPart(guide->text);
    const auto getSize = [&](int position, int usual) {
        const Node& node = *paragraph.GetChildNode(paragraph.GetChildIndex(position));
        const auto* format =
            Find(document_.GetFormatManager().GetRunFormats(), node.GetFormatIndex());
        return format && format->HasSize() ? static_cast<int>(format->GetSize() * HALF_POINTS)
                                           : usual;
    };
    reading.size = guide->size > 0 ? guide->size : getSize(reading.start, USUAL_SIZE);

    const XMLElement run(xml_, "w:r");
    formats_.ExportRunFormat(paragraph.GetChildNode(index)->GetFormatIndex());
    const XMLElement ruby(xml_, "w:ruby");
    {
        const std::u16string_view alignment =
            value_names::GetWord(value_names::RUBY_ALIGN, guide->alignment);
        const XMLElement properties(xml_, "w:rubyPr");
        xml_.Empty("w:rubyAlign", "w:val", alignment.empty() ? u"center" : alignment);
        xml_.Empty("w:hps", "w:val", reading.size);
        xml_.Empty("w:hpsRaise", "w:val", guide->raise);
        xml_.Empty("w:hpsBaseText", "w:val", getSize(text.start, reading.size * 2));
        // The standard asks for a language, and the field has none.
        xml_.Empty("w:lid", "w:val", "ja-JP");
    }
    ExportRubyText("w:rt", paragraph, reading);
    ExportRubyText("w:rubyBase", paragraph, text);
    return field->childCount;
}

void ContentFileExporter::ExportRubyText(std::string_view name, const ParagraphNode& paragraph,
                                         const RubyText& text) {
    auto& formats = document_.GetFormatManager().GetRunFormats();
    const XMLElement element(xml_, name);
    for (int start = text.start; start < text.end;) {
        const Node& node = *paragraph.GetChildNode(paragraph.GetChildIndex(start));
        const int end = std::min(text.end, node.GetStart() + static_cast<int>(node.GetSize()));
        int formatIndex = node.GetFormatIndex();
        if (text.size > 0) {
            const RunFormat* own = Find(formats, formatIndex);
            RunFormat format = own ? *own : RunFormat();
            format.SetSize(static_cast<float>(text.size) / HALF_POINTS);
            formatIndex = formats.Register(format);
        }
        if (TakeText(paragraph, start, end)) {
            const XMLElement run(xml_, "w:r");
            formats_.ExportRunFormat(formatIndex);
            ExportText("w:t");
        }
        start = end;
    }
}

}  // namespace qro_write_filter
