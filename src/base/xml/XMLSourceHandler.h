#pragma once

#include "base/xml/XMLHandler.h"
#include "base/xml/XMLParser.h"

namespace qro_xml {

class XMLSource;

// A handler with a source and a parser of its own: the base of the readers of whole XML parts.
class XMLSourceHandler : public XMLHandler {
public:
    // The source must outlive the calls of Handle.
    explicit XMLSourceHandler(XMLSource& source);

    void StartDocument() override {}
    void EndDocument() override {}

    // Parses the source into this handler; false, without any event, when it can't be read.
    virtual bool Handle();

    // Whether the source ended, or became malformed, before its elements were closed.
    bool IsTruncated() const { return parser_.IsTruncated(); }

protected:
    XMLSource& source_;
    XMLParser parser_;
};

} // namespace qro_xml
