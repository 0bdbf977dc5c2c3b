/*
 * Makes this object the handler of its own parser, then feeds that the source.
 */
#include "base/xml/XMLSourceHandler.h"

namespace qro_xml {

XMLSourceHandler::XMLSourceHandler(XMLSource& source) : source_(source), parser_(*this, false) {}

bool XMLSourceHandler::Handle() {
    return parser_.Parse(source_);
}

} // namespace qro_xml
