/*
 * Fills the document's summary properties from the title, the names and the times that an XML
 * source brings. The constructor enters one end operation for each property in the element table.
 * While reading, a start tag empties a shared buffer, the text collects in it piece by piece, and
 * the end tag passes the whole to the setter of its element. This works for elements that hold
 * nothing but text, since the start of a child would empty the buffer as well.
 */
#include "write/filter/docx/DocPropsFileHandler.h"

#include "common/DateUtil.h"
#include "write/model/Document.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_common::getUTCTimeFromW3CDTF;

DocPropsFileHandler::DocPropsFileHandler(qro_xml::XMLSource& source, qro_write::Document& document,
                                         DocxFilterContext&)
    : XMLSourceHandler(source), properties_(document.GetSummaryProperties()) {
    // The table looks at local names alone, so "dc:title" and "title" both arrive here.
    elements_.AddEnd(u"title", &DocPropsFileHandler::EndTitle);
    elements_.AddEnd(u"creator", &DocPropsFileHandler::EndCreator);
    elements_.AddEnd(u"lastModifiedBy", &DocPropsFileHandler::EndLastModifiedBy);
    elements_.AddEnd(u"created", &DocPropsFileHandler::EndCreated);
    elements_.AddEnd(u"modified", &DocPropsFileHandler::EndModified);
    elements_.AddEnd(u"lastPrinted", &DocPropsFileHandler::EndLastPrinted);
}

void DocPropsFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                   XMLAttributes& attributes) {
    // Drops the white space between elements, which would otherwise stand before the next value.
    // An empty element thus sets an empty string.
    text_.clear();
    elements_.Start(*this, prefix, localName, attributes);
}

void DocPropsFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    elements_.End(*this, prefix, localName);
}

// A comment or a CDATA section cuts the text of an element into pieces.
void DocPropsFileHandler::Text(std::u16string& text) {
    text_ += text;
}

void DocPropsFileHandler::EndTitle(std::u16string&, std::u16string&) {
    properties_.SetTitle(text_);
}

void DocPropsFileHandler::EndCreator(std::u16string&, std::u16string&) {
    properties_.SetAuthor(text_);
}

void DocPropsFileHandler::EndLastModifiedBy(std::u16string&, std::u16string&) {
    properties_.SetLastAuthor(text_);
}

void DocPropsFileHandler::EndCreated(std::u16string&, std::u16string&) {
    properties_.SetCreated(getUTCTimeFromW3CDTF(text_));
}

void DocPropsFileHandler::EndModified(std::u16string&, std::u16string&) {
    properties_.SetLastSaved(getUTCTimeFromW3CDTF(text_));
}

void DocPropsFileHandler::EndLastPrinted(std::u16string&, std::u16string&) {
    properties_.SetLastPrinted(getUTCTimeFromW3CDTF(text_));
}

}  // namespace qro_write_filter
