/*
 * Declares the exporter that turns the references collected for one part into its relationships
 * part. A caller adds the fixed parts first and then runs ExportPart, which calls StartDocument
 * and EndDocument itself. The objects given to the constructor are held by reference and must
 * outlive the exporter.
 */
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/xml/XMLWriter.h"
#include "openxml/OpenXMLExportRelsManager.h"
#include "write/filter/docx/write/DocxFileExporter.h"
#include "write/filter/docx/write/DocxPartType.h"

namespace qro_drawing {
class IDrawingGroupContainer;
}

namespace qro_write_filter {

class WriteRelationManager;

// Writes what one part of the package refers to, and gives the pictures among it their file names.
class RelationshipFileExporter final : public DocxFileExporter {
public:
    RelationshipFileExporter(const WriteRelationManager& relations,
                             qro_filter_import_openxml::OpenXMLExportFiles& files,
                             const qro_drawing::IDrawingGroupContainer& drawings,
                             qro_xml::XMLWriter& xml)
        : relations_(relations), files_(files), drawings_(drawings), xml_(xml) {}

    // A relationship that no text names, such as the one to the styles.
    void AddFixedPart(DocxPartType::Code type, std::string_view target) {
        // Must come before ExportPart, which numbers these parts in the order of the calls. The
        // target is copied, so the caller's text need not last.
        fixedParts_.push_back({type, std::string(target)});
    }

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    // Has no id, because that is known only once relations_ has given out its last number.
    struct FixedPart {
        DocxPartType::Code type;
        std::string target;
    };

    using AddressKind = qro_filter_import_openxml::OpenXMLExportRelsManager::AddressKind;
    static DocxPartType::Code GetType(AddressKind kind);

    void ExportReferences(const qro_filter_import_openxml::OpenXMLExportRelsManager::Table& table,
                          DocxPartType::Code type);
    void ExportImages();
    // Takes an image index, while ExportCroppedImage takes a format, since cropping belongs to the
    // format.
    void ExportImage(int number, int index, std::string_view extension);
    void ExportCroppedImage(int number, int format);
    void ExportAddresses();
    // Without its target.
    qro_xml::XMLElement StartRelationship(int number, DocxPartType::Code type);
    void ExportRelationship(int number, DocxPartType::Code type, std::string_view target);

    const WriteRelationManager& relations_;
    // Not const: ExportPart adds picture names to it and raises its picture counter, and exporters
    // that share it build on both.
    qro_filter_import_openxml::OpenXMLExportFiles& files_;
    const qro_drawing::IDrawingGroupContainer& drawings_;
    qro_xml::XMLWriter& xml_;
    std::vector<FixedPart> fixedParts_;
};

}  // namespace qro_write_filter
