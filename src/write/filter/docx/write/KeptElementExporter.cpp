#include "write/filter/docx/write/KeptElementExporter.h"

#include <vector>

#include "base/xml/XMLWriter.h"

namespace qro_write_filter {

void ExportKeptElements(qro_xml::XMLWriter& xml, std::span<const qro_write::KeptElement> elements) {
    std::vector<int> openDepths;
    const auto endFrom = [&](int depth) {
        for (; !openDepths.empty() && openDepths.back() >= depth; openDepths.pop_back())
            xml.End();
    };
    for (const qro_write::KeptElement& element : elements) {
        endFrom(element.depth);
        xml.Start("w:" + element.name);
        for (const auto& [name, value] : element.attributes)
            xml.Attribute("w:" + name, std::u16string_view(value));
        openDepths.push_back(element.depth);
    }
    endFrom(0);
}

}  // namespace qro_write_filter
