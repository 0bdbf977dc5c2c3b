/*
 * Copies the text of property elements into the summary properties of the document. StartTag
 * empties a buffer, Text adds to it, and EndTag has the element table call the operation of that
 * name, which converts the buffer where needed and passes it to a setter. Nothing is stored before
 * the end tag, as the text is complete only then. Elements without a row change no property.
 */
#include "write/filter/docx/read/DocPropsFileHandler.h"

#include <algorithm>

#include "base/characters/NumberText.h"
#include "common/DateUtil.h"
#include "write/model/Document.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_common::getUTCTimeFromW3CDTF;

// For properties that take the text unchanged: the setter is a template argument, so each instance
// has the plain signature of an end operation and fits into a row of the table. The definition
// stands here, so instances can be made in this file only.
template <auto Set>
void DocPropsFileHandler::EndText(std::u16string&, std::u16string&) {
    (properties_.*Set)(text_);
}

// The properties are held by reference, so the document must outlive this handler. Rows have no
// start operation because the values are text, not attributes. A row is found by local name alone
// within its vocabulary, so a new name must not clash with one already there: it would replace
// that row's operation.
DocPropsFileHandler::DocPropsFileHandler(qro_xml::XMLSource& source, qro_write::Document& document,
                                         DocxFilterContext&)
    : XMLSourceHandler(source), properties_(document.GetSummaryProperties()) {
    using Handler = DocPropsFileHandler;
    using Properties = qro_write::DocumentSummaryProperties;
    // The package has a vocabulary of its own for these.
    elements_.Add(XMLVocabulary::UNKNOWN,
                  {
                      {u"title", nullptr, &DocPropsFileHandler::EndTitle},
                      {u"subject", nullptr, &DocPropsFileHandler::EndSubject},
                      {u"creator", nullptr, &DocPropsFileHandler::EndCreator},
                      {u"keywords", nullptr, &DocPropsFileHandler::EndKeywords},
                      {u"description", nullptr, &DocPropsFileHandler::EndDescription},
                      {u"lastModifiedBy", nullptr, &DocPropsFileHandler::EndLastModifiedBy},
                      {u"created", nullptr, &DocPropsFileHandler::EndCreated},
                      {u"modified", nullptr, &DocPropsFileHandler::EndModified},
                      {u"lastPrinted", nullptr, &DocPropsFileHandler::EndLastPrinted},
                      {u"category", nullptr, &DocPropsFileHandler::EndCategory},
                      {u"revision", nullptr, &DocPropsFileHandler::EndRevision},
                      {u"TotalTime", nullptr, &DocPropsFileHandler::EndTotalTime},
                      {u"Company", nullptr, &DocPropsFileHandler::EndCompany},
                      {u"Manager", nullptr, &DocPropsFileHandler::EndManager},
                      {u"HyperlinkBase", nullptr, &DocPropsFileHandler::EndHyperlinkBase},
                      {u"contentStatus", nullptr, &Handler::EndText<&Properties::SetStatus>},
                      {u"language", nullptr, &Handler::EndText<&Properties::SetLanguage>},
                      {u"version", nullptr, &Handler::EndText<&Properties::SetVersion>},
                      {u"Template", nullptr, &Handler::EndText<&Properties::SetTemplate>},
                  });
}

void DocPropsFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                   XMLAttributes& attributes) {
    // Drops the previous element's text and the white space between elements. An element without
    // text thus sets an empty string instead of its neighbour's value.
    text_.clear();
    elements_.Start(*this, prefix, localName, attributes);
}

void DocPropsFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    // Goes through the table even for elements without a row, since the table counts ends to know
    // when a skipped element is over.
    elements_.End(*this, prefix, localName);
}

// A comment or a CDATA section cuts the text of an element into pieces.
void DocPropsFileHandler::Text(std::u16string& text) {
    text_ += text;
}

void DocPropsFileHandler::EndTitle(std::u16string&, std::u16string&) {
    properties_.SetTitle(text_);
}

void DocPropsFileHandler::EndSubject(std::u16string&, std::u16string&) {
    properties_.SetSubject(text_);
}

void DocPropsFileHandler::EndCreator(std::u16string&, std::u16string&) {
    properties_.SetAuthor(text_);
}

void DocPropsFileHandler::EndKeywords(std::u16string&, std::u16string&) {
    properties_.SetKeywords(text_);
}

void DocPropsFileHandler::EndDescription(std::u16string&, std::u16string&) {
    properties_.SetDescription(text_);
}

void DocPropsFileHandler::EndLastModifiedBy(std::u16string&, std::u16string&) {
    properties_.SetLastAuthor(text_);
}

void DocPropsFileHandler::EndCreated(std::u16string&, std::u16string&) {
    // The three dates arrive as W3CDTF text, such as 2020-01-31T10:00:00Z, and are converted to
    // UTC before they are stored.
    properties_.SetCreated(getUTCTimeFromW3CDTF(text_));
}

void DocPropsFileHandler::EndModified(std::u16string&, std::u16string&) {
    properties_.SetLastSaved(getUTCTimeFromW3CDTF(text_));
}

void DocPropsFileHandler::EndLastPrinted(std::u16string&, std::u16string&) {
    properties_.SetLastPrinted(getUTCTimeFromW3CDTF(text_));
}

void DocPropsFileHandler::EndCategory(std::u16string&, std::u16string&) {
    properties_.SetCategory(text_);
}

void DocPropsFileHandler::EndRevision(std::u16string&, std::u16string&) {
    // Revisions count from 1: "7" stays 7, while "0" or a negative number becomes 1.
    properties_.SetRevision(std::max(qro_base::atoi_utf16(text_.c_str()), 1));
}

void DocPropsFileHandler::EndTotalTime(std::u16string&, std::u16string&) {
    // Zero is a valid total here, unlike for the revision; "-5" becomes 0.
    properties_.SetTotalTime(std::max(qro_base::atoi_utf16(text_.c_str()), 0));
}

void DocPropsFileHandler::EndCompany(std::u16string&, std::u16string&) {
    properties_.SetCompany(text_);
}

void DocPropsFileHandler::EndManager(std::u16string&, std::u16string&) {
    properties_.SetManager(text_);
}

void DocPropsFileHandler::EndHyperlinkBase(std::u16string&, std::u16string&) {
    properties_.SetHyperlineBase(text_);
}

}  // namespace qro_write_filter
