#include "write/filter/docx/read/DocxPackageReader.h"

#include "base/xml/XMLSource.h"
#include "base/zip/ZipFile.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/IFilterListener.h"
#include "drawing/filter/drawingml/ChartImporter.h"
#include "openxml/OpenXMLImportUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/FilterDefaults.h"
#include "write/filter/FilterProgress.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/filter/docx/read/DocPropsFileHandler.h"
#include "write/filter/docx/read/DocxImportUtils.h"
#include "write/filter/docx/read/DocxPackageObjects.h"
#include "write/filter/docx/read/SettingsFileHandler.h"
#include "write/filter/docx/read/formats/FontTableFileHandler.h"
#include "write/filter/docx/read/formats/NumberingFileHandler.h"
#include "write/filter/docx/read/formats/StyleFileHandler.h"
#include "write/filter/docx/read/story/CommentFileHandler.h"
#include "write/filter/docx/read/story/DocumentFileHandler.h"
#include "write/filter/docx/read/story/HeaderFooterFileHandler.h"
#include "write/filter/docx/read/story/NoteFileHandlers.h"
#include "write/filter/docx/read/story/WriteDrawingFileHandler.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;
using qro_xml::XMLSource;

DocxPackageReader::DocxPackageReader(qro_base::ZipFile& package, const std::string& mainPart,
                                     qro_filter::DocumentSession& session,
                                     IFilterListener* listener)
    : package_(package),
      mainPart_(mainPart),
      folder_(mainPart.substr(0, mainPart.rfind('/') + 1)),
      listener_(listener),
      document_(static_cast<qro_write::Document&>(*session.GetDocument())),
      context_(session, document_.GetDrawingGroupContainer()),
      drawingMLHandler_(context_.drawingMLContext),
      vmlLayoutHandler_(context_.vmlContext),
      vmlHandler_(context_.vmlContext, vmlLayoutHandler_) {
    context_.drawingMLHandler = &drawingMLHandler_;
    context_.vmlLayoutHandler = &vmlLayoutHandler_;
    context_.vmlHandler = &vmlHandler_;
}

int DocxPackageReader::Read(const FilterProgress& progress) {
    constexpr void (DocxPackageReader::*STEPS[])() = {
        &DocxPackageReader::ReadProperties,       &DocxPackageReader::ReadFonts,
        &DocxPackageReader::ReadStyles,           &DocxPackageReader::ReadLists,
        &DocxPackageReader::ReadDiagrams,         &DocxPackageReader::ReadHeadersAndFooters,
        &DocxPackageReader::ReadNotesAndComments, &DocxPackageReader::ReadBody,
        &DocxPackageReader::CompleteDocument,
    };
    int number = 0;
    for (const auto step : STEPS) {
        if (!progress.Step(++number))
            return IFilterListener::STOPPED;
        (this->*step)();
        if (damaged_)
            return progress.IsStopRequested() ? IFilterListener::STOPPED
                                              : IFilterListener::BAD_CONTENT;
    }
    return IFilterListener::SUCCESS;
}

template <typename Function>
void DocxPackageReader::ForEachPart(std::u16string_view kind, std::string_view usualPrefix,
                                    Function function) const {
    if (!relationships_)
        return;
    for (const auto& [id, targetText] : *relationships_) {
        const DocxTarget target(package_, folder_, targetText);
        const auto known = kinds_.find(id);
        if (known != kinds_.end() ? known->second == kind : target.name.starts_with(usualPrefix))
            function(id, target.part);
    }
}

std::string DocxPackageReader::FindPart(std::u16string_view kind, const char* usualName) const {
    std::string found = folder_ + usualName;
    if (package_.GetEntry(found.c_str()))
        return found;
    ForEachPart(kind, usualName, [&](const std::u16string&, const std::string& part) {
        if (package_.GetEntry(part.c_str()))
            found = part;
    });
    return found;
}

void DocxPackageReader::ReadProperties() {
    constexpr const char* NAME = "docProps/core.xml";
    XMLSource source(package_, package_.GetEntry(NAME) ? NAME : "core.xml");
    DocPropsFileHandler(source, document_, context_).Handle();

    using qro_filter_import_openxml::OpenXMLImportUtils;
    relationships_.reset(OpenXMLImportUtils::CreateOpenXMLRels(package_, mainPart_, &kinds_));
    if (relationships_)
        DocxImportFilter::LoadObject(package_, folder_, *relationships_, context_);
}

void DocxPackageReader::ReadFonts() {
    XMLSource source(package_, FindPart(u"fontTable", "fontTable.xml").c_str());
    FontTableFileHandler(document_, source, context_).Handle();
    // Charts are drawn in the colours of the last theme.
    ForEachPart(u"theme", "theme/theme", [&](const std::u16string&, const std::string& part) {
        context_.drawingMLContext.chartImporter->themePath = part;
    });
}

void DocxPackageReader::ReadStyles() {
    XMLSource settings(package_, FindPart(u"settings", "settings.xml").c_str());
    SettingsFileHandler(settings, document_, context_).Handle();
    XMLSource styles(package_, FindPart(u"styles", "styles.xml").c_str());
    StyleFileHandler(styles, document_, context_).Handle();
}

void DocxPackageReader::ReadLists() {
    XMLSource source(package_, FindPart(u"numbering", "numbering.xml").c_str());
    if (source.IsValid())
        NumberingFileHandler(package_, source, nullptr, document_, context_).Handle();
    DocxImportUtils::UpdateStyleNumberingFormat(document_, context_);
}

void DocxPackageReader::ReadDiagrams() {
    const auto read = [&](const std::u16string&, const std::string& part) {
        XMLSource source(package_, part.c_str());
        WriteDrawingFileHandler reader(package_, source, context_.drawingMLContext, document_,
                                       context_);
        reader.SetDrawingContainer(document_.GetDrawingGroupContainer().GetDrawingContainer(
            qro_write::DrawingGroupContainer::BODY));
        if (const auto* relationships = reader.OpenXMLSourceHandler::GetRelationships())
            DocxImportFilter::LoadObject(package_, folder_, *relationships, context_);
        reader.Handle();
    };
    ForEachPart(u"diagramDrawing", "diagrams/drawing", read);
}

void DocxPackageReader::ReadHeadersAndFooters() {
    const auto read = [&](const std::u16string& id, const std::string& part) {
        XMLSource source(package_, part.c_str());
        HeaderFooterFileHandler reader(package_, source, nullptr, document_, context_);
        if (const auto* relationships = reader.GetRelationships())
            DocxImportFilter::LoadObject(package_, folder_, *relationships, context_);
        reader.Handle();
        damaged_ |= reader.IsTruncated();
        context_.headerFooterStories[id] = reader.getStoryId();
    };
    ForEachPart(u"header", "header", read);
    ForEachPart(u"footer", "footer", read);
}

template <typename Reader>
void DocxPackageReader::ReadNotes(std::u16string_view kind, const char* usualName) {
    XMLSource source(package_, FindPart(kind, usualName).c_str());
    if (!source.IsValid())
        return;
    Reader reader(package_, source, nullptr, document_, context_);
    if (const auto* relationships = reader.GetRelationships())
        DocxImportFilter::LoadObject(package_, folder_, *relationships, context_);
    reader.Handle();
    damaged_ |= reader.IsTruncated();
}

void DocxPackageReader::ReadNotesAndComments() {
    ReadNotes<FootNotesFileHandler>(u"footnotes", "footnotes.xml");
    ReadNotes<EndNotesFileHandler>(u"endnotes", "endnotes.xml");
    ReadNotes<CommentFileHandler>(u"comments", "comments.xml");
}

void DocxPackageReader::ReadBody() {
    XMLSource source(package_, mainPart_.c_str());
    DocumentFileHandler reader(package_, source, relationships_.release(), document_, context_,
                               listener_, BODY_STEP);
    damaged_ = !reader.Handle() || reader.IsTruncated() || !reader.IsComplete();
}

void DocxPackageReader::CompleteDocument() {
    DocxImportFilter::ConfirmDefaultFormats(document_);
    qro_text::CompositeNode& body = *document_.GetMainStory()->GetRootNode();
    auto& section = static_cast<qro_write::SectionNode&>(*body.GetChildNode(0));
    if (!section.GetSectionProperties())
        SetDefaultSectionProperties(document_, section);
    if (body.GetSize() == 0) {
        section.Append(qro_write::NodeUtils::CreateParagraphNode(
                           true, -1, document_.GetDefaultParagraphFormatIndex()),
                       nullptr);
    }
}

}  // namespace qro_write_filter
