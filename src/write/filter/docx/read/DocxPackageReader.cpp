/*
 * Reads the parts of a package into the document in a fixed order of nine steps, with one handler
 * per part and a shared context between them. The first step loads the relationships of the main
 * part, by which later steps find their parts. Styles, lists, diagrams, headers, footers, notes
 * and comments come before the body, which refers to them. A truncated story sets damaged_, and
 * the loop in Read ends the import after that step. The body's reader takes over the
 * relationships, so no step after it can search by them.
 */
#include "write/filter/docx/read/DocxPackageReader.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "base/characters/Utf8.h"
#include "base/xml/XMLSource.h"
#include "base/zip/ZipFile.h"
#include "common/colors/ThemeManager.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "ctrl/filter/IFilterListener.h"
#include "drawing/filter/drawingml/ChartExporter.h"
#include "drawing/filter/theme/ThemeFileHandler.h"
#include "drawing/model/ChartImporter.h"
#include "fonts/FontManager.h"
#include "openxml/OpenXMLImportUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/FilterDefaults.h"
#include "write/filter/docx/read/DocPropsFileHandler.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/filter/docx/read/DocxImportUtils.h"
#include "write/filter/docx/read/SettingsFileHandler.h"
#include "write/filter/docx/read/formats/FontTableFileHandler.h"
#include "write/filter/docx/read/formats/NumberingFileHandler.h"
#include "write/filter/docx/read/formats/StyleFileHandler.h"
#include "write/filter/docx/read/story/CommentFileHandler.h"
#include "write/filter/docx/read/story/CommentThreadHandler.h"
#include "write/filter/docx/read/story/DocumentFileHandler.h"
#include "write/filter/docx/read/story/HeaderFooterFileHandler.h"
#include "write/filter/docx/read/story/NoteFileHandlers.h"
#include "write/filter/docx/read/story/WriteDrawingFileHandler.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;
using qro_filter_import_openxml::OpenXMLSourceHandler;
using qro_filter_import_openxml::PackageParts;
using qro_filter_import_openxml::RelationshipMap;
using qro_xml::XMLSource;

// Members are initialized in the order in which the class declares them, not in the order written
// here. The document must come before the context, and the context before the three handlers that
// are built on it. The context gets plain pointers to these handlers, which live as long as this
// reader does.
DocxPackageReader::DocxPackageReader(qro_base::ZipFile& package, const std::string& mainPart,
                                     qro_filter::DocumentSession& session,
                                     IFilterListener* listener)
    : package_(package),
      parts_(package),
      mainPart_(mainPart),
      listener_(listener),
      document_(static_cast<qro_write::Document&>(*session.GetDocument())),
      context_(session, document_.GetDrawingGroupContainer()),
      drawingMLHandler_(context_.drawingMLContext),
      vmlLayoutHandler_(context_.vmlContext),
      vmlHandler_(context_.vmlContext, vmlLayoutHandler_),
      keptParts_(package) {
    context_.drawingMLHandler = &drawingMLHandler_;
    context_.vmlLayoutHandler = &vmlLayoutHandler_;
    context_.vmlHandler = &vmlHandler_;
}

int DocxPackageReader::Read(const qro_filter::FilterProgress& progress) {
    constexpr void (DocxPackageReader::*STEPS[])() = {
        &DocxPackageReader::ReadProperties,       &DocxPackageReader::ReadFonts,
        &DocxPackageReader::ReadStyles,           &DocxPackageReader::ReadLists,
        &DocxPackageReader::ReadDiagrams,         &DocxPackageReader::ReadHeadersAndFooters,
        &DocxPackageReader::ReadNotesAndComments, &DocxPackageReader::ReadBody,
        &DocxPackageReader::CompleteDocument,
    };
    int number = 0;
    // Steps are numbered from 1 and reported before they run, so a stop between two steps leaves
    // the later one undone.
    for (const auto step : STEPS) {
        if (!progress.Step(++number))
            return IFilterListener::STOPPED;
        (this->*step)();
        // A stop during a step can leave a part cut short just as damage does, so the stop request
        // decides which of the two is answered.
        if (damaged_)
            return progress.IsStopRequested() ? IFilterListener::STOPPED
                                              : IFilterListener::BAD_CONTENT;
    }
    return IFilterListener::SUCCESS;
}

template <typename Function>
void DocxPackageReader::ForEachPart(std::u16string_view kind, std::u16string_view usualPrefix,
                                    Function function) const {
    // This is the case before ReadProperties, after ReadBody, and for a main part whose
    // relationships could not be created.
    if (!relationships_)
        return;
    for (const auto& [id, target] : *relationships_) {
        const auto known = kinds_.find(id);
        // The prefix counts only for an id without a known kind. A target "header1.xml" that is
        // declared as "footer" is read as a footer, and never as a header because of its name.
        if (known != kinds_.end() ? known->second == kind : target.starts_with(usualPrefix))
            function(id, PackageParts::GetPartName(target));
    }
}

std::string DocxPackageReader::FindPart(std::u16string_view kind,
                                        std::u16string_view usualName) const {
    std::string found;
    ForEachPart(kind, usualName, [&](const std::u16string&, const std::string& part) {
        // The search goes on after a match, so of several parts that exist the last one wins.
        // Relationships to entries that aren't there don't count.
        if (package_.GetEntry(part.c_str()))
            found = part;
    });
    // The usual name is taken relative to the main part and isn't checked against the package, so
    // callers must cope with a name that has no entry.
    return found.empty() ? parts_.Resolve(mainPart_, qro_base::ToUtf8(usualName)) : found;
}

void DocxPackageReader::ReadProperties() {
    document_.GetSummaryProperties().SetGivenByFile(true);
    XMLSource source(package_, parts_.GetCoreProperties().c_str());
    DocPropsFileHandler(source, document_, context_).Handle();
    XMLSource application(package_, parts_.FindRelated(u"extended-properties").c_str());
    DocPropsFileHandler(application, document_, context_).Handle();

    using qro_filter_import_openxml::OpenXMLImportUtils;
    // The steps that follow depend on these relationships and on kinds_, so this has to happen in
    // the first step. The call fills kinds_ as well.
    relationships_.reset(OpenXMLImportUtils::CreateOpenXMLRels(package_, mainPart_, &kinds_));
    if (relationships_)
        DocxImportFilter::LoadObject(package_, *relationships_, kinds_, context_);
    KeepParts();
}

// The numbers in the names give the data the same order each time.
void DocxPackageReader::KeepParts() {
    std::vector<std::string> names;
    ForEachPart(u"customXml", u"/customXml/item",
                [&](const std::u16string&, const std::string& part) { names.push_back(part); });
    // Comparing the length first puts "item2.xml" before "item10.xml", which plain text order
    // would turn round. Names of equal length are compared as text.
    std::ranges::sort(names, [](const std::string& left, const std::string& right) {
        return std::tuple(left.size(), left) < std::tuple(right.size(), right);
    });
    keptParts_.ReadCustomProperties(parts_.FindRelated(u"custom-properties"));
    for (const std::string& name : names)
        keptParts_.ReadData(name);
    ForEachPart(
        u"glossaryDocument", u"glossary/document",
        [&](const std::u16string&, const std::string& part) { keptParts_.ReadBlocks(part); });
}

// Readers call for this before Handle, so that the pictures and objects are in the context when
// the elements that show them are read. Each part has relationships of its own, and the same id
// may mean different targets in two parts.
void DocxPackageReader::LoadObjectsOf(const OpenXMLSourceHandler& reader) {
    if (const RelationshipMap* relationships = reader.GetRelationships()) {
        DocxImportFilter::LoadObject(package_, *relationships, reader.GetRelationshipKinds(),
                                     context_);
    }
}

void DocxPackageReader::ReadFonts() {
    const std::string fontTable = FindPart(u"fontTable", u"fontTable.xml");
    XMLSource source(package_, fontTable.c_str());
    FontTableFileHandler fonts(document_, source, context_);
    fonts.Handle();
    KeepFonts(fontTable, fonts);
    // Take hands over what has been gathered, so KeepParts and KeepFonts must both have run by
    // now. Anything added to keptParts_ later would not be part of what the document gets here.
    document_.GetDocProperties().SetKeptParts(keptParts_.Take());
    ForEachPart(u"theme", u"theme/theme", [&](const std::u16string&, const std::string& part) {
        XMLSource theme(package_, part.c_str());
        qro_drawing_filter::ThemeFileHandler reader(
            theme, document_, document_.GetDrawingGroupContainer().GetFormatManager(),
            *qro_common::FontManager::instance, document_.GetThemeManager());
        // The text of a theme is kept only if it was read to its end, whereas the path for the
        // charts below is set in either case.
        if (reader.Handle() && !reader.IsTruncated())
            KeepTheme(part);
        // Charts are drawn in the colours of the last theme.
        context_.drawingMLContext.chartImporter->themePath = part;
    });
}

void DocxPackageReader::KeepFonts(const std::string& fontTable, const FontTableFileHandler& fonts) {
    if (fonts.GetEmbeddedFonts().empty())
        return;
    using qro_filter_import_openxml::OpenXMLImportUtils;
    // The ids of embedded fonts belong to the relationships of the font table, not to those of the
    // main part, so relationships_ can't resolve them.
    const std::unique_ptr<RelationshipMap> relationships(
        OpenXMLImportUtils::CreateOpenXMLRels(package_, fontTable));
    if (!relationships)
        return;
    for (const FontTableFileHandler::EmbeddedFont& embedded : fonts.GetEmbeddedFonts()) {
        // A font whose id leads nowhere is left out, and the others are still kept.
        const auto target = relationships->find(embedded.relationshipId);
        if (target != relationships->end())
            keptParts_.ReadFont(embedded.font, PackageParts::GetPartName(target->second));
    }
}

// A theme says more than the model holds. One with pictures would need their parts as well, and the
// strict kind of package has namespaces of its own.
void DocxPackageReader::KeepTheme(const std::string& part) {
    using qro_filter_import_openxml::OpenXMLImportUtils;
    constexpr std::string_view USUAL_NAMESPACE =
        "http://schemas.openxmlformats.org/drawingml/2006/main";
    const std::unique_ptr<RelationshipMap> relationships(
        OpenXMLImportUtils::CreateOpenXMLRels(package_, part));
    // Any relationship at all rules the theme out, as its text would then refer to parts that are
    // not kept with it.
    if (relationships && !relationships->empty())
        return;
    const std::vector<uint8_t> bytes = OpenXMLImportUtils::ReadPart(package_, part);
    std::string text(bytes.begin(), bytes.end());
    // A part that gives no bytes fails this test too, so an empty text never becomes the theme
    // part.
    if (text.find(USUAL_NAMESPACE) != text.npos)
        document_.GetThemeManager().SetThemePart(std::move(text));
}

// What the parts leave out has other values than in a new document.
void DocxPackageReader::ReadStyles() {
    constexpr int TAB_STOP = 720;
    // These values are set before the settings and styles are read, so that whatever the parts do
    // say replaces them. The index -1 stands for a default that is not given;
    // ConfirmDefaultFormats tests for it at the end.
    document_.GetDocProperties().SetDefaultTabStop(TAB_STOP);
    // A package without settings is laid out like one whose settings are empty.
    document_.GetDocProperties().SetCompatibilityProperties({});
    document_.GetDocProperties().SetRemovePersonalInformation(false);
    document_.SetDefaultParagraphFormatIndex(-1);
    document_.SetDefaultRunFormatIndex(-1);
    const std::string settingsPart = FindPart(u"settings", u"settings.xml");
    XMLSource settings(package_, settingsPart.c_str());
    SettingsFileHandler(settings, document_, context_).Handle();
    // This needs the id that the settings reader has just stored, and the name of the settings
    // part to find that part's relationships.
    FindTemplate(settingsPart);
    XMLSource styles(package_, FindPart(u"styles", u"styles.xml").c_str());
    StyleFileHandler(styles, document_, context_).Handle();
}

// The settings name it by a relationship.
void DocxPackageReader::FindTemplate(const std::string& settings) {
    qro_write::DocProperties& properties = document_.GetDocProperties();
    const std::u16string id = properties.GetAttachedTemplate();
    if (id.empty())
        return;
    const std::unique_ptr<RelationshipMap> relationships(
        qro_filter_import_openxml::OpenXMLImportUtils::CreateOpenXMLRels(package_, settings));
    // The property holds an id until here and the target afterwards. An id that can't be resolved
    // is replaced by an empty text, so that it isn't taken for the name of a template.
    const bool isKnown = relationships && relationships->contains(id);
    properties.SetAttachedTemplate(isKnown ? relationships->at(id) : std::u16string());
}

void DocxPackageReader::ReadLists() {
    XMLSource source(package_, FindPart(u"numbering", u"numbering.xml").c_str());
    // A package without lists is valid, so a missing part is no damage.
    if (source.IsValid()) {
        NumberingFileHandler reader(package_, source, nullptr, document_, context_);
        LoadObjectsOf(reader);
        reader.Handle();
    }
    // This runs even without a numbering part, since styles may still carry a numId. It needs the
    // styles of the step before and the lists just read.
    DocxImportUtils::UpdateStyleNumberingFormat(document_, context_);
}

void DocxPackageReader::ReadDiagrams() {
    const auto read = [&](const std::u16string&, const std::string& part) {
        XMLSource source(package_, part.c_str());
        WriteDrawingFileHandler reader(package_, source, context_.drawingMLContext, document_,
                                       context_);
        // The shapes of a diagram go into the container of the body, whichever part they are read
        // from.
        reader.SetDrawingContainer(document_.GetDrawingGroupContainer().GetDrawingContainer(
            qro_write::DrawingGroupContainer::BODY));
        LoadObjectsOf(reader);
        reader.Handle();
    };
    ForEachPart(u"diagramDrawing", u"diagrams/drawing", read);
}

// Stories are read before the body, whose sections name them by relationship id. Headers and
// footers can share one map, because their ids come from the same set of relationships, that of
// the main part.
void DocxPackageReader::ReadHeadersAndFooters() {
    const auto read = [&](const std::u16string& id, const std::string& part) {
        XMLSource source(package_, part.c_str());
        HeaderFooterFileHandler reader(package_, source, nullptr, document_, context_);
        LoadObjectsOf(reader);
        reader.Handle();
        // The flag is only ever added to here, so a good part can't hide an earlier truncated one.
        // The remaining headers and footers are still read; Read looks at the flag once the step
        // is over.
        damaged_ |= reader.IsTruncated();
        context_.headerFooterStories[id] = reader.getStoryId();
    };
    ForEachPart(u"header", u"header", read);
    ForEachPart(u"footer", u"footer", read);
}

// Reads one part that holds many small stories. The type of the reader decides what becomes of
// them, and it must take the same five constructor arguments as the comment and note readers. A
// package without the part is not damaged, but a truncated part is.
template <typename Reader>
void DocxPackageReader::ReadNotes(std::u16string_view kind, std::u16string_view usualName) {
    XMLSource source(package_, FindPart(kind, usualName).c_str());
    if (!source.IsValid())
        return;
    Reader reader(package_, source, nullptr, document_, context_);
    LoadObjectsOf(reader);
    reader.Handle();
    damaged_ |= reader.IsTruncated();
}

void DocxPackageReader::ReadNotesAndComments() {
    // Notes may have comments on them.
    ReadNotes<CommentFileHandler>(u"comments", u"comments.xml");
    // The threads tie comments together, so the comments themselves must have been read by this
    // point.
    XMLSource threads(package_, FindPart(u"commentsExtended", u"commentsExtended.xml").c_str());
    CommentThreadHandler(threads, document_, context_).Handle();
    ReadNotes<FootNotesFileHandler>(u"footnotes", u"footnotes.xml");
    ReadNotes<EndNotesFileHandler>(u"endnotes", u"endnotes.xml");
}

void DocxPackageReader::ReadBody() {
    XMLSource source(package_, mainPart_.c_str());
    // release() gives the relationships away, and relationships_ is null from here on. ForEachPart
    // then finds nothing, so a step that searches for parts has to come before this one.
    DocumentFileHandler reader(package_, source, relationships_.release(), document_, context_,
                               listener_, BODY_STEP);
    // The body is judged more strictly than the other stories: a reader that fails or doesn't
    // reach completion counts as well as a truncated part. Plain assignment loses nothing, since
    // Read would not have come this far with the flag set.
    damaged_ = !reader.Handle() || reader.IsTruncated() || !reader.IsComplete();
}

void DocxPackageReader::CompleteDocument() {
    // The defaults must be settled first, because the paragraph that may be added below takes the
    // index of the default paragraph format.
    DocxImportFilter::ConfirmDefaultFormats(document_);
    qro_text::CompositeNode& body = *document_.GetMainStory()->GetRootNode();
    // The cast is unchecked and relies on the first child of the body being a section.
    auto& section = static_cast<qro_write::SectionNode&>(*body.GetChildNode(0));
    if (!section.GetSectionProperties()) {
        SetDefaultSectionProperties(document_, section);
        // The section now has default values, and these flags record that its page size and
        // margins did not come from the file.
        section.GetSectionProperties()->SetPageSizeGiven(false);
        section.GetSectionProperties()->SetMarginsGiven(false);
    }
    // A body without content gets one empty paragraph in the default format.
    if (body.GetSize() == 0) {
        section.Append(qro_write::NodeUtils::CreateParagraphNode(
                           true, -1, document_.GetDefaultParagraphFormatIndex()),
                       nullptr);
    }
    // Charts are kept only where an exporter is installed. This happens while the package is still
    // open, because the exporter is given it to read from.
    if (auto* charts = qro_drawing_filter::ChartExporter::instance)
        charts->KeepCharts(*context_.session, *context_.drawingMLContext.chartImporter, package_);
}

}  // namespace qro_write_filter
