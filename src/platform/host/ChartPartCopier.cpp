/*
 * Streams the XML of a chart from the source to an XMLWriter and drops elements that refer to
 * other parts. PutNamespace gathers the declarations for the coming element and notes the prefixes
 * of relationship namespaces; StartTag uses both to copy or skip the element, and skipDepth_ keeps
 * EndTag and Text in step with that choice.
 */
#include "platform/host/ChartPartCopier.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "base/xml/XMLWriter.h"

namespace qro_host {

namespace {

std::string MakeName(const std::u16string& prefix, const std::u16string& localName) {
    return qro_base::ToUtf8(prefix.empty() ? localName : prefix + u':' + localName);
}

}  // namespace

void ChartPartCopier::PutNamespace(const std::u16string& prefix, const std::u16string& uri) {
    XMLSourceHandler::PutNamespace(prefix, uri);
    declarations_.emplace_back(prefix, uri);
    // The transitional and the strict namespace of Office Open XML both end this way, and a
    // document may bind them to any prefix.
    if (uri.ends_with(u"/relationships"))
        relationshipPrefixes_.insert(prefix);
}

void ChartPartCopier::StartDocument() {
    xml_.StartDocument();
}

void ChartPartCopier::EndDocument() {
    xml_.EndDocument();
}

void ChartPartCopier::StartTag(std::u16string& prefix, std::u16string& localName,
                               qro_xml::XMLAttributes& attributes) {
    const auto isReference = [this](const qro_xml::XMLAttribute* attribute) {
        return relationshipPrefixes_.contains(attribute->prefix);
    };
    const bool isWorkbook = localName == u"externalData" && !workbookId_.empty();
    if (skipDepth_ > 0 || (!isWorkbook && std::ranges::any_of(attributes, isReference))) {
        // Nested elements count as well, so the matching end is found: a skipped element with one
        // child goes 1, 2, 1, 0.
        ++skipDepth_;
        // Otherwise the next copied element would declare the namespaces of the skipped one.
        declarations_.clear();
        return;
    }
    xml_.Start(MakeName(prefix, localName));
    for (const auto& [declared, uri] : declarations_)
        xml_.Namespace({qro_base::ToUtf8(declared), qro_base::ToUtf8(uri)});
    declarations_.clear();
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const std::string name = MakeName(attribute->prefix, attribute->localName);
        // Only externalData gets here with a reference, and its old id gives way to the new one.
        if (isReference(attribute))
            xml_.Attribute(name, workbookId_);
        else
            xml_.Attribute(name, attribute->value);
    }
}

void ChartPartCopier::EndTag(std::u16string&, std::u16string&) {
    if (skipDepth_ > 0)
        --skipDepth_;
    else
        xml_.End();
}

void ChartPartCopier::Text(std::u16string& text) {
    if (skipDepth_ == 0)
        xml_.Text(text);
}

}  // namespace qro_host
