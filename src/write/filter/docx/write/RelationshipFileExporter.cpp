/*
 * Writes the relationships part that belongs to one part of a DOCX package, a list that ties ids
 * such as "rId3" to a type and a target. ExportPart goes through the tables of relations_ one kind
 * after another, and each entry ends in StartRelationship, by way of ExportRelationship or, for
 * addresses, directly. The ids come from relations_, so its tables have to be complete before
 * ExportPart runs. File names of pictures are made here on first use and remembered in files_, so
 * that a later reference to the same picture finds the same name.
 */
#include "write/filter/docx/write/RelationshipFileExporter.h"

#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageManager.h"
#include "write/filter/docx/write/DocxExportConstants.h"
#include "write/filter/docx/write/WriteRelationManager.h"

namespace qro_write_filter {

namespace {

// Joins the pieces as they are: "header", 2 and ".xml" give "header2.xml", while "rId", 7 and an
// empty extension give "rId7".
std::string MakeNumberedName(std::string_view stem, int number, std::string_view extension) {
    std::string name(stem);
    return name.append(std::to_string(number)).append(extension);
}

}  // namespace

void RelationshipFileExporter::InitNamespace() {
    xml_.Namespace(DocxExportConstants::NS_Package_Relationships);
}

void RelationshipFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("Relationships");
    InitNamespace();
}

void RelationshipFileExporter::ExportPart() {
    StartDocument();
    ExportReferences(relations_.GetHeaders(), DocxPartType::HEADER);
    ExportReferences(relations_.GetFooters(), DocxPartType::FOOTER);
    ExportImages();
    // The file number of a chart is not its relationship number. It is looked up with at(), so the
    // shape must have its entry in files_.charts before this runs.
    for (const auto& [shapeId, number] : relations_.GetCharts()) {
        ExportRelationship(
            number, DocxPartType::CHART,
            MakeNumberedName("charts/chart", files_.charts.at(shapeId).number, ".xml"));
    }
    // These tables hold finished targets, which need no name made for them.
    for (const auto& [number, target] : relations_.GetPackages())
        ExportRelationship(number, DocxPartType::PACKAGE, target);
    for (const auto& [number, target] : relations_.GetOleObjects())
        ExportRelationship(number, DocxPartType::OLE_OBJECT, target);
    for (const auto& [number, target] : relations_.GetInsertedFiles())
        ExportRelationship(number, DocxPartType::INSERTED_FILE, target);

    ExportAddresses();

    // Fixed parts have no number in relations_, so they continue behind the last one in use. If
    // that is 7, the first of them becomes rId8 and the next rId9, in the order in which they were
    // added.
    int number = relations_.GetLastNumber();
    for (const FixedPart& part : fixedParts_)
        ExportRelationship(++number, part.type, part.target);
    EndDocument();
}

// Their parts are numbered in the same order.
void RelationshipFileExporter::ExportReferences(
    const qro_filter_import_openxml::OpenXMLExportRelsManager::Table& table,
    DocxPartType::Code type) {
    // Counts files, not relationships: headers with the numbers 4 and 9 become rId4 for
    // header1.xml and rId9 for header2.xml.
    int part = 0;
    for (const auto& [number, storyId] : table) {
        ExportRelationship(
            number, type,
            MakeNumberedName(type == DocxPartType::HEADER ? "header" : "footer", ++part, ".xml"));
    }
}

void RelationshipFileExporter::ExportImages() {
    for (const auto& [format, number] : relations_.GetImages()) {
        // The table is keyed by format, but files are named by image index, so that two formats
        // showing the same image share one file.
        const int index =
            drawings_.GetFormatManager().GetImageFormats().Get(format)->GetImageIndex();
        const qro_drawing::Image* image = drawings_.GetImageManager().GetImage(index);
        // Without an image there is no file to point to. The number is skipped, and the other ids
        // stay as they are.
        if (!image)
            continue;
        // Serves only to turn the kind of the image into a file extension.
        qro_drawing::ImageFormat kind;
        kind.SetImageKind(image->GetKind());
        ExportImage(number, index, kind.GetImageExtension());
    }
    for (const auto& [index, number] : relations_.GetDrawings())
        ExportImage(number, index, "svg");
    for (const auto& [format, number] : relations_.GetCroppedImages())
        ExportCroppedImage(number, format);
}

void RelationshipFileExporter::ExportImage(int number, int index, std::string_view extension) {
    // The lookup adds an empty name for a new index, and an empty name means that the picture has
    // no file yet. Only then is the index listed and the counter raised: after image2, a new
    // drawing becomes "media/image3.svg".
    std::string& name = files_.imageNames[index];
    if (name.empty()) {
        files_.images.push_back(index);
        name = MakeNumberedName("image", ++files_.lastImage, ".").append(extension);
    }
    ExportRelationship(number, DocxPartType::IMAGE, "media/" + name);
}

void RelationshipFileExporter::ExportCroppedImage(int number, int format) {
    // Keyed by format rather than image index, since two formats may crop the same image
    // differently and then need two files. The counter is the one ExportImage uses, which keeps
    // the names of both kinds apart.
    std::string& name = files_.croppedImageNames[format];
    if (name.empty()) {
        const qro_drawing::Image* image = drawings_.GetImageManager().GetImage(
            drawings_.GetFormatManager().GetImageFormats().Get(format)->GetImageIndex());
        // Photographs stay JPEG; other kinds, and a format whose image is missing, get ".png".
        const bool isPhotograph = image && image->GetKind() == qro_graphics::ImageFormat::JPEG;
        name = MakeNumberedName("image", ++files_.lastImage, isPhotograph ? ".jpeg" : ".png");
    }
    ExportRelationship(number, DocxPartType::IMAGE, "media/" + name);
}

DocxPartType::Code RelationshipFileExporter::GetType(AddressKind kind) {
    switch (kind) {
        case AddressKind::HYPERLINK:
            return DocxPartType::HYPERLINK;
        case AddressKind::PICTURE:
            return DocxPartType::IMAGE;
        case AddressKind::TEMPLATE:
            return DocxPartType::TEMPLATE;
        case AddressKind::SUB_DOCUMENT:
            return DocxPartType::SUB_DOCUMENT;
        case AddressKind::INSERTED_FILE:
            return DocxPartType::INSERTED_FILE;
    }
    // Reached only by a value outside the cases above, which then counts as a hyperlink.
    return DocxPartType::HYPERLINK;
}

// Places in the document itself begin with "#".
void RelationshipFileExporter::ExportAddresses() {
    for (const auto& [address, number] : relations_.GetAddresses()) {
        const auto& [kind, target] = address;
        // Has to be a named variable: the element stays open until the end of the pass, so the
        // attributes below still belong to it.
        const qro_xml::XMLElement relationship = StartRelationship(number, GetType(kind));
        xml_.Attribute("Target", std::u16string_view(target));
        // A target such as "#Summary" gets no mode, which means internal. Others need "External",
        // or a reader would look for them inside the package.
        if (!target.starts_with(u'#'))
            xml_.Attribute("TargetMode", "External");
    }
}

void RelationshipFileExporter::ExportRelationship(int number, DocxPartType::Code type,
                                                  std::string_view target) {
    const qro_xml::XMLElement relationship = StartRelationship(number, type);
    xml_.Attribute("Target", target);
}

qro_xml::XMLElement RelationshipFileExporter::StartRelationship(int number,
                                                                DocxPartType::Code type) {
    std::string typeName(DocxPartType::Get(type).relationship);
    // Some types carry their full name already; the rest are stored without the common beginning
    // and get it here.
    if (!typeName.starts_with("http:"))
        typeName.insert(0, "http://schemas.openxmlformats.org/");
    return qro_xml::XMLElement(xml_, "Relationship", "Id", MakeNumberedName("rId", number, ""),
                               "Type", typeName);
}

void RelationshipFileExporter::EndDocument() {
    xml_.EndDocument();
}

}  // namespace qro_write_filter
