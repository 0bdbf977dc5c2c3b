#include "write/filter/docx/write/story/DocumentFileExporter.h"

#include "base/xml/XMLWriter.h"
#include "common/colors/ThemeManager.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/DocxExporter.h"
#include "write/filter/docx/write/formats/FormatFileExporter.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::Note;
using qro_write::SectionNode;
using qro_write::SectionProperties;

namespace {

// Of the hundred steps of a save, when the body is long enough.
constexpr int STEPS = 80;

}  // namespace

DocumentFileExporter::DocumentFileExporter(const StoryWriters& writers, DocxExporter& progress)
    : CommentedFileExporter("w:document", writers), progress_(progress) {}

void DocumentFileExporter::StartDocument() {
    ContentFileExporter::StartDocument();
    ExportBackground();
}

void DocumentFileExporter::ExportPart() {
    StartDocument();
    {
        const qro_xml::XMLElement body(xml_, "w:body");
        ExportStory(document_.GetMainStory());
    }
    EndDocument();
}

void DocumentFileExporter::ExportBackground() {
    const qro_common::Color& color = document_.GetBackgroundColor();
    if (color.IsAutomatic())
        return;
    const qro_common::ColorValue::ARgb value =
        color.GetARGB(document_.GetThemeManager().GetColorScheme(), nullptr);
    xml_.Empty("w:background", "w:color", qro_xml::XMLHex{value.ToArgb32() & 0xFFFFFF, 6});
}

void DocumentFileExporter::ExportContent(const CompositeNode& node) {
    if (node.GetNodeType() == qro_text::NODE_BODY)
        ExportSections(node);
    else
        ContentFileExporter::ExportContent(node);
}

// The properties of a section stand in its last paragraph, those of the last one behind it.
void DocumentFileExporter::ExportSections(const CompositeNode& body) {
    int total = 0;
    for (int index = 0; index < body.GetChildCount(); ++index)
        total += static_cast<const SectionNode*>(body.GetChildNode(index))->GetChildCount();
    blocksPerStep_ = total < STEPS ? 0 : (total + STEPS - 1) / STEPS;

    const size_t outerControls = GetControls().StartContainer();
    const SectionProperties usual;
    for (int index = 0; index < body.GetChildCount(); ++index) {
        const auto& section = static_cast<const SectionNode&>(*body.GetChildNode(index));
        const SectionProperties* properties = section.GetSectionProperties();
        if (!properties)
            properties = &usual;
        const bool isLastSection = index == body.GetChildCount() - 1;
        bool hasProperties = isLastSection;
        for (int block = 0; block < section.GetChildCount(); ++block) {
            const Node& child = *section.GetChildNode(block);
            const bool isLast = block == section.GetChildCount() - 1;
            GetFiles().WriteBefore(child);
            GetControls().StartNode(qro_write::KeptRange::BLOCK_CONTROL, child);
            if (child.GetNodeType() == qro_text::NODE_TABLE) {
                ExportTableNode(static_cast<const qro_write::TableNode&>(child));
            } else {
                ExportParagraphNode(static_cast<const qro_text::ParagraphNode&>(child),
                                    isLast && !isLastSection ? properties : nullptr);
                hasProperties |= isLast;
            }
            GetControls().EndNode(child);
            ReportProgress();
        }
        if (!hasProperties) {
            const qro_xml::XMLElement paragraph(xml_, "w:p");
            formats_.ExportParagraphFormat(-1, -1, properties);
        }
        if (isLastSection) {
            GetControls().EndContainer(outerControls);
            GetFiles().WriteRest();
            GetMarkers().WriteUpTo(StoryMarkers::STORY_END);
            formats_.ExportSectionProperties(*properties);
        }
    }
}

void DocumentFileExporter::ReportProgress() {
    ++blockCount_;
    if (blocksPerStep_ > 0 && blockCount_ % blocksPerStep_ == 0)
        progress_.NotifyFilterState(blockCount_ / blocksPerStep_);
}

// Files may refer to one note many times: its text is written once.
void DocumentFileExporter::ExportNoteReference(const qro_write::NoteRefNode& node) {
    const bool isFootnote = node.GetNodeType() == qro_text::NODE_FOOTNOTE_REF;
    std::vector<const Note*>& notes = isFootnote ? context_.footnotes : context_.endnotes;
    const auto [entry, isNew] =
        noteIds_.try_emplace(node.GetNote(), static_cast<int>(notes.size()) + 1);
    if (isNew)
        notes.push_back(node.GetNote());
    const qro_xml::XMLElement element(xml_,
                                      isFootnote ? "w:footnoteReference" : "w:endnoteReference");
    // What is shown in the place of a number stays in the text box.
    if (node.GetCustomMark() &&
        qro_text::NodeUtils::GetRootNode(node)->GetNodeType() != qro_text::NODE_TEXTBOX)
        xml_.Attribute("w:customMarkFollows", true);
    xml_.Attribute("w:id", entry->second);
}

}  // namespace qro_write_filter
