#include "write/filter/docx/write/DocxPackageWriter.h"

#include <vector>

#include "base/io/FileInputStream.h"
#include "common/OleData.h"
#include "ctrl/DocumentSession.h"
#include "drawing/filter/drawingml/ChartExporter.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "write/filter/docx/write/ApplicationFileExporter.h"
#include "write/filter/docx/write/CommentThreadFileExporter.h"
#include "write/filter/docx/write/CoreFileExporter.h"
#include "write/filter/docx/write/DocxExportConstants.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/DocxExporter.h"
#include "write/filter/docx/write/DocxStoryParts.h"
#include "write/filter/docx/write/FontTableFileExporter.h"
#include "write/filter/docx/write/RelationshipFileExporter.h"
#include "write/filter/docx/write/SettingsFileExporter.h"
#include "write/model/Document.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/InsertedFile.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using Names = DocxExportConstants;
using qro_drawing_filter::ChartExporter;

namespace {

constexpr std::string_view WEB_SETTINGS =
    R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)"
    R"(<w:webSettings xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main">)"
    R"(<w:optimizeForBrowser/></w:webSettings>)";

std::string GetKeptDataName(int number) {
    return "customXml/item" + std::to_string(number) + ".xml";
}

std::string ReadFile(const std::string& path) {
    qro_base::FileInputStream in(path, false);
    std::string bytes(in.Available(), '\0');
    bytes.resize(in.Read(bytes.data(), bytes.size()));
    return bytes;
}

}  // namespace

DocxPackageWriter::DocxPackageWriter(DocxPackageFile& package, DocxExportContext& context,
                                     DocxStoryParts& parts, DocxExporter& progress)
    : package_(package),
      context_(context),
      parts_(parts),
      progress_(progress),
      document_(static_cast<qro_write::Document&>(*context.session.GetDocument())),
      documentRelations_(context.files) {
    if (ChartExporter::instance) {
        context.files.writeChart = [&session = context.session](int shapeId, int chartNumber) {
            return ChartExporter::instance->ExportChart(session.GetFilePath(), &session, shapeId,
                                                        chartNumber, "rId1");
        };
    }
}

void DocxPackageWriter::Write(int64_t time) {
    struct Step {
        void (DocxPackageWriter::*write)();
        int progress;  // when it is done, in hundredths
    };
    constexpr Step STEPS[] = {
        {&DocxPackageWriter::WriteTheme, 0},
        // Reports most of the steps itself.
        {&DocxPackageWriter::WriteDocument, 81},
        {&DocxPackageWriter::WriteComments, 82},
        {&DocxPackageWriter::WriteNotes, 83},
        {&DocxPackageWriter::WriteHeaders, 85},
        {&DocxPackageWriter::WriteFooters, 87},
        {&DocxPackageWriter::WriteListsAndStyles, 88},
        {&DocxPackageWriter::WriteProperties, 89},
        {&DocxPackageWriter::WriteKeptParts, 89},
        {&DocxPackageWriter::WriteFonts, 90},
        {&DocxPackageWriter::WriteRelationships, 91},
        {&DocxPackageWriter::WritePictures, 94},
        {&DocxPackageWriter::WriteEmbeddedObjects, 97},
        {&DocxPackageWriter::WriteInsertedFiles, 97},
        {&DocxPackageWriter::WriteCharts, 99},
    };
    time_ = time;
    for (const Step& step : STEPS) {
        (this->*step.write)();
        progress_.NotifyFilterState(step.progress);
    }
}

void DocxPackageWriter::WriteTheme() {
    if (const DocxStoryParts::Part theme = parts_.MakeTheme())
        package_.WritePart(Names::PART_THEME, DocxPartType::THEME, *theme);
}

void DocxPackageWriter::WriteDocument() {
    context_.relations = &documentRelations_;
    package_.WritePart(Names::PART_DOCUMENT, DocxPartType::DOCUMENT, *parts_.MakeDocument());
}

void DocxPackageWriter::WriteComments() {
    const qro_write::CommentManager& comments = document_.GetCommentManager();
    if (!comments.GetComments().empty())
        WriteLinkedPart(Names::PART_COMMENTS, DocxPartType::COMMENTS, *parts_.MakeComments());
    if (CommentThreadFileExporter::IsNeeded(comments)) {
        CommentThreadFileExporter threads(comments, package_.GetXML());
        package_.WritePart(Names::PART_COMMENT_THREADS, DocxPartType::COMMENT_THREADS, threads);
    }
}

void DocxPackageWriter::WriteNotes() {
    if (!context_.footnotes.empty())
        WriteLinkedPart(Names::PART_FOOTNOTES, DocxPartType::FOOTNOTES, *parts_.MakeFootnotes());
    if (!context_.endnotes.empty())
        WriteLinkedPart(Names::PART_ENDNOTES, DocxPartType::ENDNOTES, *parts_.MakeEndnotes());
}

void DocxPackageWriter::WriteHeaders() {
    int part = 0;
    for (const auto& [number, storyId] : documentRelations_.GetHeaders())
        WriteLinkedPart("word/header" + std::to_string(++part) + ".xml", DocxPartType::HEADER,
                        *parts_.MakeHeader(storyId));
}

void DocxPackageWriter::WriteFooters() {
    int part = 0;
    for (const auto& [number, storyId] : documentRelations_.GetFooters())
        WriteLinkedPart("word/footer" + std::to_string(++part) + ".xml", DocxPartType::FOOTER,
                        *parts_.MakeFooter(storyId));
}

void DocxPackageWriter::WriteListsAndStyles() {
    if (!context_.GetNumberingIds().empty() ||
        !document_.GetNumberingManager().GetKeptDefinitions().empty())
        WriteLinkedPart(Names::PART_NUMBERING, DocxPartType::NUMBERING, *parts_.MakeNumbering());
    package_.WritePart(Names::PART_STYLES, DocxPartType::STYLES, *parts_.MakeStyles());
}

void DocxPackageWriter::WriteProperties() {
    CoreFileExporter core(document_.GetSummaryProperties(), time_, package_.GetXML());
    package_.WritePart(Names::PART_DOC_PROPS_CORE, DocxPartType::CORE_PROPERTIES, core);
    ApplicationFileExporter application(document_.GetSummaryProperties(), package_.GetXML());
    package_.WritePart(Names::PART_DOC_PROPS_APP, DocxPartType::APPLICATION_PROPERTIES,
                       application);
    SettingsFileExporter settings(document_, context_, package_.GetXML());
    WriteLinkedPart(Names::PART_SETTINGS, DocxPartType::SETTINGS, settings);
    package_.WriteFile(Names::PART_WEB_SETTINGS, DocxPartType::WEB_SETTINGS, WEB_SETTINGS);
}

void DocxPackageWriter::WriteKeptParts() {
    const auto& kept = document_.GetDocProperties().GetKeptParts();
    if (!kept)
        return;
    if (!kept->customProperties.empty()) {
        package_.WriteFile(Names::PART_DOC_PROPS_CUSTOM, DocxPartType::CUSTOM_PROPERTIES,
                           kept->customProperties);
    }
    int number = 0;
    for (const qro_write::KeptParts::Data& data : kept->data)
        WriteKeptData(data, ++number);
    for (const qro_write::KeptParts::Block& block : kept->blocks) {
        package_.WriteFile(block.name, block.contentType, block.content);
        if (!block.relationships.empty())
            package_.WriteRelationships(block.name, block.relationships);
    }
}

void DocxPackageWriter::WriteKeptData(const qro_write::KeptParts::Data& data, int number) {
    const std::string name = GetKeptDataName(number);
    package_.WriteFile(name, DocxPartType::CUSTOM_XML, data.content);
    if (data.properties.empty())
        return;
    const std::string properties = "itemProps" + std::to_string(number) + ".xml";
    package_.WriteFile("customXml/" + properties, DocxPartType::CUSTOM_XML_PROPERTIES,
                       data.properties);
    const WriteRelationManager none(context_.files);
    RelationshipFileExporter links = MakeRelationships(none);
    links.AddFixedPart(DocxPartType::CUSTOM_XML_PROPERTIES, properties);
    package_.WriteRelationships(name, links);
}

void DocxPackageWriter::WriteFonts() {
    FontTableFileExporter fonts(context_, document_, package_.GetXML());
    package_.WritePart(Names::PART_FONT_TABLE, DocxPartType::FONT_TABLE, fonts);
    const auto& kept = document_.GetDocProperties().GetKeptParts();
    if (!kept || kept->fonts.empty())
        return;
    const WriteRelationManager none(context_.files);
    RelationshipFileExporter links = MakeRelationships(none);
    int number = 0;
    for (const qro_write::KeptParts::Font& font : kept->fonts) {
        const std::string name = "fonts/font" + std::to_string(++number) + ".odttf";
        package_.WriteFile("word/" + name, DocxPartType::FONT, font.content);
        links.AddFixedPart(DocxPartType::FONT, name);
    }
    package_.WriteRelationships(Names::PART_FONT_TABLE, links);
}

void DocxPackageWriter::WriteRelationships() {
    constexpr std::pair<DocxPartType::Code, std::string_view> PARTS[] = {
        {DocxPartType::FOOTNOTES, Names::PART_FOOTNOTES},
        {DocxPartType::ENDNOTES, Names::PART_ENDNOTES},
        {DocxPartType::COMMENTS, Names::PART_COMMENTS},
        {DocxPartType::COMMENT_THREADS, Names::PART_COMMENT_THREADS},
        {DocxPartType::STYLES, Names::PART_STYLES},
        {DocxPartType::SETTINGS, Names::PART_SETTINGS},
        {DocxPartType::FONT_TABLE, Names::PART_FONT_TABLE},
        {DocxPartType::WEB_SETTINGS, Names::PART_WEB_SETTINGS},
        {DocxPartType::NUMBERING, Names::PART_NUMBERING},
        {DocxPartType::THEME, Names::PART_THEME},
    };
    RelationshipFileExporter document = MakeRelationships(documentRelations_);
    for (const auto& [type, name] : PARTS) {
        if (package_.HasPart(name))
            document.AddFixedPart(type, name.substr(Names::DOCUMENT_FOLDER.size()));
    }
    const auto& kept = document_.GetDocProperties().GetKeptParts();
    for (size_t i = 0; kept && i < kept->data.size(); ++i) {
        document.AddFixedPart(DocxPartType::CUSTOM_XML,
                              "../" + GetKeptDataName(static_cast<int>(i) + 1));
    }
    if (kept && !kept->blocks.empty())
        document.AddFixedPart(DocxPartType::BUILDING_BLOCKS, "../" + kept->blocks.front().name);
    package_.WriteRelationships(Names::PART_DOCUMENT, document);

    const WriteRelationManager none(context_.files);
    RelationshipFileExporter package = MakeRelationships(none);
    package.AddFixedPart(DocxPartType::DOCUMENT, Names::PART_DOCUMENT);
    package.AddFixedPart(DocxPartType::CORE_PROPERTIES, Names::PART_DOC_PROPS_CORE);
    package.AddFixedPart(DocxPartType::APPLICATION_PROPERTIES, Names::PART_DOC_PROPS_APP);
    if (package_.HasPart(Names::PART_DOC_PROPS_CUSTOM))
        package.AddFixedPart(DocxPartType::CUSTOM_PROPERTIES, Names::PART_DOC_PROPS_CUSTOM);
    package_.WriteRelationships("", package);
}

void DocxPackageWriter::WritePictures() {
    const auto& images = document_.GetDrawingGroupContainer().GetImageManager();
    for (const int index : context_.files.images) {
        const qro_drawing::Image& image = *images.GetImage(index);
        package_.WriteFile("word/media/" + context_.files.imageNames[index], DocxPartType::IMAGE,
                           {image.GetData(), image.GetSize()});
    }
    const auto& formats = document_.GetDrawingGroupContainer().GetFormatManager().GetImageFormats();
    for (const auto& [index, name] : context_.files.croppedImageNames) {
        const qro_drawing::ImageFormat& format = *formats.Get(index);
        const qro_drawing::Image& whole = *images.GetImage(format.GetImageIndex());
        const std::unique_ptr<qro_drawing::Image> cropped =
            qro_drawing::cropPicture(whole, format.GetCrop());
        // Nobody can show one that can't be decoded, but a file that is named must exist.
        const qro_drawing::Image& image = cropped ? *cropped : whole;
        package_.WriteFile("word/media/" + name, DocxPartType::IMAGE,
                           {image.GetData(), image.GetSize()});
    }
}

void DocxPackageWriter::WriteEmbeddedObjects() {
    for (const auto& [name, object] : context_.GetEmbeddedObjects()) {
        const std::vector<uint8_t>& data = object->GetData();
        package_.WriteFile("word/" + name, DocxPartType::OLE_OBJECT,
                           {reinterpret_cast<const char*>(data.data()), data.size()});
    }
}

void DocxPackageWriter::WriteInsertedFiles() {
    for (const auto& [name, file] : context_.GetInsertedFiles())
        package_.WriteFile("word/" + name, file->contentType, file->content);
}

void DocxPackageWriter::WriteCharts() {
    qro_filter::DocumentSession& session = context_.session;
    for (const auto& [shapeId, chart] : context_.files.charts) {
        if (chart.path.empty())
            continue;
        const std::string name = "word/charts/chart" + std::to_string(chart.number) + ".xml";
        package_.WriteFile(name, DocxPartType::CHART, ReadFile(chart.path));
        const std::string workbook = ChartExporter::instance->ExportChartWorkbook(
            session.GetFilePath(), &session, shapeId, chart.number);
        if (!workbook.empty())
            WriteWorkbook(name, workbook);
    }
}

void DocxPackageWriter::WriteWorkbook(std::string_view chartName, const std::string& path) {
    WriteRelationManager relations(context_.files);
    const std::string target = relations.AddOleRelation(qro_common::OLE_PROG_ID::EXCEL_SHEET_12);
    package_.WriteFile("word/" + target, DocxPartType::PACKAGE, ReadFile(path));

    const WriteRelationManager none(context_.files);
    RelationshipFileExporter links = MakeRelationships(none);
    links.AddFixedPart(DocxPartType::PACKAGE, "../" + target);
    package_.WriteRelationships(chartName, links);
}

void DocxPackageWriter::WriteLinkedPart(std::string_view name, DocxPartType::Code type,
                                        DocxFileExporter& part) {
    WriteRelationManager relations(context_.files);
    context_.relations = &relations;
    package_.WritePart(name, type, part);
    if (relations.GetLastNumber() > 0) {
        RelationshipFileExporter links = MakeRelationships(relations);
        package_.WriteRelationships(name, links);
    }
    context_.relations = nullptr;
}

RelationshipFileExporter DocxPackageWriter::MakeRelationships(
    const WriteRelationManager& relations) {
    return RelationshipFileExporter(relations, context_.files, document_.GetDrawingGroupContainer(),
                                    package_.GetXML());
}

}  // namespace qro_write_filter
