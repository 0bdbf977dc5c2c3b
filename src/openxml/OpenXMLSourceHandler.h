#pragma once

#include <memory>
#include <string>

#include "base/xml/XMLSourceHandler.h"
#include "openxml/RelationshipMap.h"

namespace qro_base {
class ZipFile;
}

namespace qro_filter_import_openxml {

// The base of the readers of package parts that refer to other parts.
class OpenXMLSourceHandler : public qro_xml::XMLSourceHandler {
public:
    // Takes the part's relationships over; without them it reads them itself.
    OpenXMLSourceHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                         RelationshipMap* relationships);

    // Null when the part has none.
    RelationshipMap* GetRelationships() const { return relationships_.get(); }
    // What they are for; empty for relationships that were given to the constructor.
    const RelationshipKinds& GetRelationshipKinds() const { return relationshipKinds_; }
    // Reads the relationships unless they are there.
    RelationshipMap* InitOpenXMLRels();

protected:
    // The target of a relationship id; null when it isn't known.
    const std::u16string* FindTarget(const std::u16string& relationshipId) const;

    qro_base::ZipFile& package_;

private:
    std::unique_ptr<RelationshipMap> relationships_;
    RelationshipKinds relationshipKinds_;
};

}  // namespace qro_filter_import_openxml
