/*
 * Turns a flat list of kept elements, each with its depth, back into nested XML. A stack of open
 * depths decides how many elements to close before the next one starts.
 */
#include "write/filter/docx/write/KeptElementExporter.h"

#include <string>
#include <vector>

#include "base/xml/XMLWriter.h"

namespace qro_write_filter {

namespace {

// Names from extensions have their prefix.
std::string GetFullName(const std::string& name) {
    return name.find(':') == std::string::npos ? "w:" + name : name;
}

}  // namespace

// Depths 0, 1, 1, 0 give a parent with two children, then a sibling of the parent: the last 0
// closes both the second child and the parent.
void ExportKeptElements(qro_xml::XMLWriter& xml, std::span<const qro_write::KeptElement> elements) {
    std::vector<int> openDepths;
    const auto endFrom = [&](int depth) {
        for (; !openDepths.empty() && openDepths.back() >= depth; openDepths.pop_back())
            xml.End();
    };
    for (const qro_write::KeptElement& element : elements) {
        endFrom(element.depth);
        xml.Start(GetFullName(element.name));
        for (const auto& [name, value] : element.attributes)
            xml.Attribute(GetFullName(name), std::u16string_view(value));
        openDepths.push_back(element.depth);
    }
    endFrom(0);
}

}  // namespace qro_write_filter
