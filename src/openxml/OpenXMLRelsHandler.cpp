#include "openxml/OpenXMLRelsHandler.h"

namespace qro_filter_import_openxml {

namespace {

enum ATTRIBUTE : int { ID = 1, TARGET = 2, TYPE = 3 };

}  // namespace

OpenXMLRelsHandler::OpenXMLRelsHandler(qro_xml::XMLSource& source) : XMLSourceHandler(source) {
    PutAttrId(u"Id", ID);
    PutAttrId(u"Target", TARGET);
    PutAttrId(u"Type", TYPE);
}

void OpenXMLRelsHandler::StartTag(std::u16string&, std::u16string& localName,
                                  std::vector<qro_xml::XMLAttribute*>& attributes) {
    if (localName != TAG_RELATIONSHIP)
        return;
    std::u16string id;
    std::u16string target;
    std::u16string type;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        switch (GetAttrId(attribute->localName)) {
            case ID:
                id = attribute->value;
                break;
            case TARGET:
                target = attribute->value;
                break;
            case TYPE:
                type = attribute->value;
                break;
        }
    }
    (*relationships_)[id] = target;
    if (!type.empty())
        kinds_[id] = type.substr(type.rfind(u'/') + 1);
}

bool OpenXMLRelsHandler::Handle() {
    relationships_ = std::make_unique<RelationshipMap>();
    return XMLSourceHandler::Handle();
}

}  // namespace qro_filter_import_openxml
