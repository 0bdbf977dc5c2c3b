#include "write/filter/docx/write/story/ContentFileExporter.h"

#include "base/ScopedValue.h"
#include "base/xml/XMLWriter.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/CaretParagraph.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/write/DocxExportConstants.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/formats/FormatFileExporter.h"
#include "write/filter/story/PictureBullets.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/CellDirection.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/VisibleText.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_text::Node;
using qro_text::NodeUtils;
using qro_text::ParagraphNode;
using qro_write::KeptRange;
using qro_xml::XMLElement;

ContentFileExporter::ContentFileExporter(std::string_view root, const StoryWriters& writers)
    : document_(writers.document),
      context_(writers.context),
      xml_(writers.xml),
      formats_(writers.formats),
      drawings_(writers.drawings),
      hasStyleWithCellDirection_(qro_write::hasStyleWithCellDirection(writers.document)),
      root_(root),
      state_{
          StoryMarkers(xml_, context_), ContentControls(xml_), InsertedFiles(xml_, context_), {}} {}

void ContentFileExporter::InitNamespace() {
    for (const auto& declared : DocxExportConstants::STORY_NAMESPACES)
        xml_.Namespace(declared);
    xml_.Attribute("mc:Ignorable", DocxExportConstants::IGNORABLE);
}

void ContentFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start(root_);
    InitNamespace();
}

void ContentFileExporter::EndDocument() {
    xml_.EndDocument();
}

void ContentFileExporter::ExportStory(const qro_write::Story* story) {
    if (!story || story->GetRootNode()->GetChildCount() == 0) {
        xml_.Empty("w:p");
        return;
    }
    State state{
        StoryMarkers(xml_, context_), ContentControls(xml_), InsertedFiles(xml_, context_), {}};
    state.insideTextBox = story->GetType() == qro_text::NODE_TEXTBOX;
    if (const qro_write::BookmarkManager* bookmarks = story->GetBookmarkManager())
        state.listPictures = bookmarks->Find(PICTURE_BULLETS);
    state.markers.Add(GetAnnotations(*story));
    state.controls.Add(document_, *story);
    state.files.Add(*story);
    const qro_base::ScopedValue outer(state_, std::move(state));
    ExportContent(*story->GetRootNode());
    state_.files.WriteRest();
    state_.markers.WriteUpTo(StoryMarkers::STORY_END);
    context_.lacksControls |= state_.controls.LacksAny();
}

void ContentFileExporter::ExportTxbxContent(const qro_drawing::ClientTextbox& textBox) {
    const int id = static_cast<const qro_write::WriteTextBox&>(textBox).GetStoryId();
    const qro_write::Story* story = id >= 0 ? document_.GetStory(id) : nullptr;
    const XMLElement element(xml_, "w:txbxContent");
    ExportStory(story && story->GetType() == qro_text::NODE_TEXTBOX ? story : nullptr);
}

std::vector<const qro_text::Annotation*> ContentFileExporter::GetAnnotations(
    const qro_write::Story& story) const {
    const qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager();
    if (!bookmarks)
        return {};
    std::vector<const qro_text::Annotation*> annotations(bookmarks->GetBookmarks().begin(),
                                                         bookmarks->GetBookmarks().end());
    std::erase(annotations, bookmarks->Find(PICTURE_BULLETS));
    std::erase_if(annotations, [](const qro_text::Annotation* annotation) {
        const auto& kept = static_cast<const qro_write::Bookmark*>(annotation)->GetKept();
        return kept && (kept->IsControl() || kept->StandsBetweenParagraphs());
    });
    return annotations;
}

void ContentFileExporter::ExportContent(const qro_text::CompositeNode& node) {
    const size_t outerControls = state_.controls.StartContainer();
    for (int index = 0; index < node.GetChildCount(); ++index) {
        const Node& child = *node.GetChildNode(index);
        state_.files.WriteBefore(child);
        state_.controls.StartNode(KeptRange::BLOCK_CONTROL, child);
        if (child.GetNodeType() == qro_text::NODE_TABLE)
            ExportTableNode(static_cast<const qro_write::TableNode&>(child));
        else if (child.GetNodeType() == qro_text::NODE_PARAGRAPH)
            ExportParagraphNode(static_cast<const ParagraphNode&>(child));
        state_.controls.EndNode(child);
    }
    state_.controls.EndContainer(outerControls);
}

void ContentFileExporter::ExportParagraphNode(const ParagraphNode& paragraph,
                                              const qro_write::SectionProperties* section) {
    if (!section && qro_text::IsCaretParagraph(paragraph))
        return;
    const int start = NodeUtils::GetAbsStart(paragraph);
    {
        const XMLElement element(xml_, "w:p");
        ExportParagraphId(paragraph);
        const auto* format =
            Find(document_.GetFormatManager().GetParagraphFormats(), paragraph.GetFormatIndex());
        const FormatFileExporter::StyleGroup group(formats_, format ? format->GetStyleIndex() : -1);
        const int markFormat =
            NodeUtils::IsParagraphComplete(paragraph)
                ? paragraph.GetChildNode(paragraph.GetChildCount() - 1)->GetFormatIndex()
                : -1;
        formats_.ExportParagraphFormat(IsPlain(paragraph) ? -1 : paragraph.GetFormatIndex(),
                                       markFormat, section);
        ExportRunNodes(paragraph, start);
    }
    state_.markers.WriteEndsUpTo(start + static_cast<int>(paragraph.GetSize()));
}

// What the document gives to all paragraphs need not be said again, unless a style says otherwise.
bool ContentFileExporter::IsPlain(const ParagraphNode& paragraph) const {
    const qro_write::StyleManager& styles = document_.GetStyleManager();
    const qro_write::Style* style =
        styles.GetStyle(styles.GetDefaultStyleIndex(qro_write::Style::PARAGRAPH));
    return paragraph.GetFormatIndex() == formats_.GetDefaultParagraphFormatIndex() &&
           !(style && style->HasParagraphFormatIndex()) &&
           paragraph.GetParent()->GetNodeType() != qro_text::NODE_CELL;
}

// Tables.

void ContentFileExporter::ExportTableNode(const qro_write::TableNode& table) {
    const XMLElement element(xml_, "w:tbl");
    formats_.ExportTableFormat(table.GetFormatIndex(), table.GetTablePosition());
    {
        const XMLElement columns(xml_, "w:tblGrid");
        if (const qro_write::TableGrid* grid = table.GetTableGrid()) {
            for (const float width : grid->GetWidths())
                xml_.Empty("w:gridCol", "w:w", static_cast<int>(width));
        }
    }
    const size_t outerControls = state_.controls.StartContainer();
    for (int index = 0; index < table.GetChildCount(); ++index) {
        const auto& row = static_cast<const qro_write::RowNode&>(*table.GetChildNode(index));
        state_.controls.StartNode(KeptRange::ROW_CONTROL, row);
        ExportRowNode(row);
        state_.controls.EndNode(row);
    }
    state_.controls.EndContainer(outerControls);
}

void ContentFileExporter::ExportRowNode(const qro_write::RowNode& row) {
    const int end = NodeUtils::GetAbsStart(row) + static_cast<int>(row.GetSize());
    {
        const XMLElement element(xml_, "w:tr");
        formats_.ExportTableFormatEx(row.GetExceptionIndex());
        formats_.ExportRowFormat(row.GetFormatIndex(), isRowHidden(document_, row));
        const size_t outerControls = state_.controls.StartContainer();
        for (int index = 0; index < row.GetChildCount(); ++index) {
            const Node& child = *row.GetChildNode(index);
            if (child.GetNodeType() != qro_text::NODE_CELL)
                continue;
            state_.controls.StartNode(KeptRange::CELL_CONTROL, child);
            ExportCellNode(static_cast<const qro_write::CellNode&>(child));
            state_.controls.EndNode(child);
        }
        state_.controls.EndContainer(outerControls);
        // What stands at the mark of the row.
        state_.markers.WriteUpTo(end - 1);
    }
    state_.markers.WriteEndsUpTo(end);
}

void ContentFileExporter::ExportCellNode(const qro_write::CellNode& cell) {
    const XMLElement element(xml_, "w:tc");
    formats_.ExportCellFormat(cell.GetFormatIndex(), hasStyleWithCellDirection_
                                                         ? qro_text::TextDirectionValue::LR_TB
                                                         : qro_write::getDirectionOfPage(cell));
    ExportContent(cell);
    const Node* last = cell.GetChildNode(cell.GetChildCount() - 1);
    if (!last || last->GetNodeType() != qro_text::NODE_PARAGRAPH)
        xml_.Empty("w:p");
}

}  // namespace qro_write_filter
