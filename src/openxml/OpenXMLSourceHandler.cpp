/*
 * Gives the reader of a part access to that part's relationships. The constructor either takes
 * over a map that it is given or loads one by the path of the XML source, and FindTarget then
 * looks ids up in it. The map belongs to this object, and the pointers that its methods return
 * lead into it.
 */
#include "openxml/OpenXMLSourceHandler.h"

#include "base/xml/XMLSource.h"
#include "openxml/OpenXMLImportUtils.h"

namespace qro_filter_import_openxml {

OpenXMLSourceHandler::OpenXMLSourceHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                           RelationshipMap* relationships)
    : XMLSourceHandler(source), package_(package), relationships_(relationships) {
    InitOpenXMLRels();
}

RelationshipMap* OpenXMLSourceHandler::InitOpenXMLRels() {
    // A part without relationships leaves the pointer null, so each further call searches the
    // package again. A map that is already there is never replaced, and its kinds aren't read
    // later either.
    if (!relationships_) {
        relationships_.reset(OpenXMLImportUtils::CreateOpenXMLRels(package_, source_.GetPath(),
                                                                   &relationshipKinds_));
    }
    return relationships_.get();
}

// The result points into the map and is valid only as long as its entry is.
const std::u16string* OpenXMLSourceHandler::FindTarget(const std::u16string& relationshipId) const {
    if (!relationships_)
        return nullptr;
    const auto found = relationships_->find(relationshipId);
    return found != relationships_->end() ? &found->second : nullptr;
}

}  // namespace qro_filter_import_openxml
