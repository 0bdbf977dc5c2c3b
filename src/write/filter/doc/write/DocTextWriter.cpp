/*
 * Builds the whole text of a DOC file in memory and then writes it with its formatting and tables.
 * MakeText appends the parts one behind the other; within each, WriteStory and WriteBlocks go down
 * through tables, rows and cells to WriteParagraph, which ends every paragraph with a mark and its
 * properties. Positions count characters through all the parts, and GetPosition counts from the
 * start of the current one. Write must come after MakeText and be called with the main stream
 * standing at TEXT_START, since the offsets of text and formatting are worked out from there.
 */
#include "write/filter/doc/write/DocTextWriter.h"

#include <algorithm>
#include <array>
#include <utility>

#include "base/Saturate.h"
#include "base/io/SeekableOutputStream.h"
#include "common/OleData.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ShapeStyle.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/doc/FieldInstructionText.h"
#include "write/filter/doc/records/Fld.h"
#include "write/filter/doc/write/BookmarkTables.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/LineTabs.h"
#include "write/model/Document.h"
#include "write/model/Placeholder.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/CellDirection.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/FlattenFormat.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/VisibleText.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_common::Find;
using qro_filter::PushedNode;
using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::ParagraphNode;
using qro_write::Story;

namespace {

// In a DOC file these characters stand in the text itself. The cell mark also ends the rows of
// outermost tables; nested tables use paragraph marks that get their meaning from properties.
constexpr char16_t CELL_MARK = 7;
constexpr char16_t SECTION_MARK = 12;
constexpr char16_t PARAGRAPH_MARK = 13;

constexpr size_t UNIT_SIZE = sizeof(char16_t);

// Each character takes two bytes, so position 10 lies 20 bytes behind TEXT_START.
uint32_t GetOffset(uint32_t position) {
    return DocTextWriter::TEXT_START + position * static_cast<uint32_t>(UNIT_SIZE);
}

}  // namespace

DocTextWriter::DocTextWriter(DocExportContext& context)
    : context_(context),
      runs_(context),
      paragraphs_(context),
      sections_(context),
      tables_(context),
      fields_(context.document.GetMainStory()->GetBookmarkManager()),
      drawings_(context),
      resolver_(context.document),
      characterPages_(FormattedPages::CHARACTERS, TEXT_START),
      paragraphPages_(FormattedPages::PARAGRAPHS, TEXT_START) {}

// The parts of the text.

void DocTextWriter::MakeText() {
    // The order of the parts is fixed by the format: the block tells only their lengths, and a
    // reader finds a part by adding up those in front of it. The paragraph at the end is appended
    // after the last length was set, so 100 characters of main text and 20 of footnotes make 121
    // in all.
    MakeMainText();
    MakeNotes(FIB::FOOTNOTES, footnoteTexts_, footnotes_);
    MakeHeaders();
    MakeComments();
    MakeNotes(FIB::ENDNOTES, endnoteTexts_, endnotes_);
    MakeTextBoxes(FIB::TEXT_BOXES, FIB::MAIN_TEXT);
    MakeTextBoxes(FIB::HEADER_TEXT_BOXES, FIB::HEADERS);
    // Text behind the main one ends with a paragraph that belongs to no part.
    if (GetTextPosition() > context_.fib.GetTextLength())
        AppendEmptyParagraph(PARAGRAPH_MARK, {});
}

void DocTextWriter::MakeMainText() {
    BeginPart(FIB::MAIN_TEXT);
    story_ = context_.document.GetMainStory();
    const CompositeNode& root = *story_->GetRootNode();
    positions_.AddStory(*story_, 0);
    equations_.emplace(context_.document.GetFormatManager());
    const int count = root.GetChildCount();
    for (int index = 0; index < count; ++index) {
        const auto& section = static_cast<const qro_write::SectionNode&>(*root.GetChildNode(index));
        const qro_write::SectionProperties* found = section.GetSectionProperties();
        const qro_write::SectionProperties properties =
            found ? *found : qro_write::SectionProperties();
        // With several columns there is no single width for the line, and 0 switches the handling
        // of line tabs off in WriteParagraph.
        lineWidth_ = properties.GetCols().GetCount() > 1 ? 0 : GetLineWidth(properties);
        // Taken before the picture bullets are written, so that they belong to the first section.
        // The first section thereby begins at 0, and each later one where the one before it ends.
        const uint32_t start = GetTextPosition();
        if (index == 0)
            WritePictureBullets();
        // The last paragraph of a section carries the section mark in place of its own. The last
        // section ends with a plain paragraph mark, as the end of the main text closes it.
        WriteBlocks(section, section.GetStart(), {},
                    index + 1 < count ? SECTION_MARK : PARAGRAPH_MARK);
        PrlWriter list;
        sections_.Write(properties, list);
        textSections_.push_back({start, GetTextPosition(), list.TakeBytes()});
    }
    if (count == 0)
        AppendEmptyParagraph(PARAGRAPH_MARK, {});
    context_.fib.SetTextLength(FIB::MAIN_TEXT, GetPosition());
}

void DocTextWriter::WritePictureBullets() {
    const auto& pictures = context_.document.GetNumberingManager().GetPictureBullets();
    // If the pictures already stand in the text in the order of their numbers, writing them again
    // would double them.
    if (pictures.empty() || context_.pictureBulletsStart)
        return;
    qro_text::RunFormat hidden;
    hidden.SetVanish(qro_text::RunFormat::TOGGLE_ON);
    const int format = context_.document.GetFormatManager().GetRunFormats().Register(hidden);
    const auto& shapes = context_.document.GetDrawingGroupContainer();
    for (const auto& [number, id] : pictures) {
        const qro_drawing::Shape* shape = shapes.FindShape(id);
        const qro_drawing::AutoShape* picture = shape ? shape->AsAutoShape() : nullptr;
        // What isn't a picture gets neither a place nor a shape. If number 1 of 0, 1 and 2 is left
        // out, a lookup for it finds nothing.
        if (!picture || picture->GetShapeType() != qro_drawing::ShapeValue::PICTURE_FRAME)
            continue;
        // The number has to be added exactly when its picture is written, as its place among the
        // numbers is its place in the text. The run is hidden, so readers don't show the pictures
        // there.
        context_.pictureBullets.Add(static_cast<int>(number));
        WriteShape(qro_write::ShapeNode(format, id, nullptr));
    }
}

void DocTextWriter::MakeNotes(FIB::TEXT part, const std::vector<const Story*>& texts,
                              NoteTables& tables) {
    BeginPart(part);
    // The end of each text is noted before EndPart adds its paragraph, and counts from the start
    // of the part.
    for (const Story* text : texts) {
        WriteStory(*text);
        tables.AddText(GetPosition());
    }
    EndPart();
}

void DocTextWriter::MakeHeaders() {
    BeginPart(FIB::HEADERS);
    // The stories that sections without any of their own go on with, by their place in the file.
    std::array<const Story*, 6> current{};
    bool wasWithinPage = false;
    std::pair<int, int> pageSize;
    const CompositeNode& root = *context_.document.GetMainStory()->GetRootNode();
    for (int index = 0; index < root.GetChildCount(); ++index) {
        const auto& section = static_cast<const qro_write::SectionNode&>(*root.GetChildNode(index));
        const qro_write::SectionProperties* properties = section.GetSectionProperties();
        const qro_write::SectionProperties none;
        const qro_write::SectionProperties& headers = properties ? *properties : none;
        lineWidth_ = GetLineWidth(headers);
        const std::array<int, 6> ids = {headers.GetEvenHeader(),  headers.GetDefaultHeader(),
                                        headers.GetEvenFooter(),  headers.GetDefaultFooter(),
                                        headers.GetFirstHeader(), headers.GetFirstFooter()};
        // The first section has no predecessor, and the check of the index below keeps its
        // comparison with an empty size from counting. A continuous section with another page size
        // can't go on within the page, so it is treated like one that begins a new page.
        const auto previousSize = std::exchange(
            pageSize, std::pair<int, int>(headers.GetPageWidth(), headers.GetPageHeight()));
        // Other programs forget them at a section that begins within a page.
        const bool isWithinPage =
            index > 0 && headers.GetSectionType() == qro_write::SectionProperties::CONTINUOUS &&
            pageSize == previousSize;
        // Only the change back matters: a section that begins a page, after one that began within
        // a page, needs its stories written out again, even if they are the same.
        const bool isForgotten = wasWithinPage && !isWithinPage;
        wasWithinPage = isWithinPage;
        for (size_t kind = 0; kind < ids.size(); ++kind) {
            const Story* own = ids[kind] < 0 ? nullptr : context_.document.GetStory(ids[kind]);
            if (own && qro_write::isPlaceholder(*own))
                own = nullptr;
            // A section that names the same story as the one before isn't new. An id below 0 or a
            // placeholder leaves the current story in force.
            const bool isNew = own && own != current[kind];
            if (isNew)
                current[kind] = own;
            if (const Story* story = current[kind]; story && (isNew || isForgotten)) {
                WriteStory(*story);
                AppendEmptyParagraph(PARAGRAPH_MARK, {});
            }
            // Every section adds an end for each kind, written or not; an end equal to the one
            // before stands for an empty story, which readers take from the section before. If a
            // first section has only a default header, of 10 characters with its closing
            // paragraph, the ends are 0, 10, 10, 10, 10, 10.
            headerEnds_.push_back(GetPosition());
        }
    }
    EndPart();
}

void DocTextWriter::MakeComments() {
    BeginPart(FIB::COMMENTS);
    for (const Story* text : commentTexts_) {
        WriteStory(*text);
        // The ends must follow the order of the references, because the tables match the two by
        // their place.
        comments_.AddText(GetPosition());
    }
    EndPart();
}

void DocTextWriter::MakeTextBoxes(FIB::TEXT part, FIB::TEXT anchors) {
    BeginPart(part);
    for (const DrawingTables::Text& text : drawings_.GetTexts(anchors)) {
        const qro_drawing::AutoShape* shape = text.shape->AsAutoShape();
        const qro_drawing::ShapeStyle* style = shape ? shape->GetShapeStyle() : nullptr;
        qro_text::RunFormat look;
        if (style && !style->GetFontReferenceColor().IsAutomatic())
            look.SetColor(style->GetFontReferenceColor());
        // Both the pointer and the group refer to the local format, so they have to be taken back
        // before it goes out of scope. While the pointer is set, WriteParagraph pushes each
        // paragraph to the resolver, which lets the colour of the shape's style take part in
        // resolving the runs.
        boxLook_ = &look;
        resolver_.GetRunResolver().PushGroup({&look});
        if (text.object)
            WriteObject(text);
        else
            WriteStory(*text.story);
        resolver_.GetRunResolver().PopGroup();
        boxLook_ = nullptr;
        AppendEmptyParagraph(PARAGRAPH_MARK, {});
        drawings_.AddText(anchors, GetPosition());
    }
    EndPart();
}

void DocTextWriter::WriteObject(const DrawingTables::Text& text) {
    // An object without a field gets one made for it, since in the file an embedded object is the
    // result of an EMBED field. For the ProgId "Package" the instruction is " EMBED Package ". The
    // begin mark, instruction, separator, picture and end mark must come in this order.
    const qro_write::Field made(qro_write::Field::EMBED);
    const qro_write::Field& field = text.field ? *text.field : made;
    AppendFieldMark(Fld::BEGIN, field, *text.node);
    AppendText(text.field ? ReadInstruction(field) : u" EMBED " + text.object->GetProgId() + u' ',
               {});
    WriteSeparator(field, text.object, *text.node);
    drawings_.WriteObjectPicture(text, *this);
    AppendFieldMark(Fld::END, field, *text.node);
    AppendEmptyParagraph(PARAGRAPH_MARK, {});
}

void DocTextWriter::BeginPart(FIB::TEXT part) {
    part_ = part;
    partStart_ = GetTextPosition();
    lineWidth_ = 0;
}

void DocTextWriter::EndPart() {
    // A part without any text keeps its length unset and gets no closing paragraph. Otherwise that
    // paragraph counts, so notes of 20 characters make a part of 21.
    if (GetPosition() == 0)
        return;
    AppendEmptyParagraph(PARAGRAPH_MARK, {});
    context_.fib.SetTextLength(part_, GetPosition());
}

// Paragraphs and tables.

void DocTextWriter::WriteStory(const Story& story) {
    // A small file may refer to the same note many thousand times.
    constexpr uint32_t MAX_REPEATED_TEXT = 1 << 24;
    const uint32_t start = GetTextPosition();
    // AddStory answers false for a story that was written before. Such a story is written again in
    // full until the repeats exceed 16,777,216 characters; after that an empty paragraph stands in
    // for each. The first writing of a story doesn't count, and the repeat that crosses the limit
    // is still completed.
    const bool isRepeated = !positions_.AddStory(story, start);
    if (isRepeated && repeatedText_ > MAX_REPEATED_TEXT) {
        AppendEmptyParagraph(PARAGRAPH_MARK, {});
        return;
    }
    story_ = &story;
    // Fields and equations don't reach over the end of a story, so nothing of the previous one may
    // be left here.
    openFields_.clear();
    leftOutField_ = nullptr;
    entryField_ = nullptr;
    equations_.emplace(context_.document.GetFormatManager());
    WriteBlocks(*story.GetRootNode(), 0, {}, PARAGRAPH_MARK);
    if (isRepeated)
        repeatedText_ += GetTextPosition() - start;
}

void DocTextWriter::WriteBlocks(const CompositeNode& parent, int offset, const Place& place,
                                char16_t lastMark) {
    // Only the last paragraph ends the cell and takes lastMark. In a cell with a paragraph and
    // then a table, the paragraph gets a plain mark, and an empty one with the cell mark follows
    // the table. A parent without children gets that empty paragraph, too, and children of other
    // kinds write nothing.
    Place inner = place;
    inner.endsCell = false;
    bool endsWithParagraph = false;
    for (int index = 0; index < parent.GetChildCount(); ++index) {
        Node& child = *parent.GetChildNode(index);
        const int start = offset + child.GetStart();
        const bool isLast = index + 1 == parent.GetChildCount();
        endsWithParagraph = child.GetNodeType() == qro_text::NODE_PARAGRAPH;
        if (endsWithParagraph)
            WriteParagraph(static_cast<ParagraphNode&>(child), start, isLast ? place : inner,
                           isLast ? lastMark : PARAGRAPH_MARK);
        else if (child.GetNodeType() == qro_text::NODE_TABLE)
            WriteTable(static_cast<const qro_write::TableNode&>(child), start, place.depth + 1);
    }
    // In the file a paragraph ends every text, section and cell.
    if (!endsWithParagraph)
        AppendEmptyParagraph(lastMark, place);
}

void DocTextWriter::WriteTable(const qro_write::TableNode& table, int offset, int depth) {
    // The table stays on the resolver until the method returns, so that its rows, cells and
    // paragraphs are resolved with it.
    const PushedNode pushed(resolver_, &table);
    const qro_write::TableFormat* format =
        Find(context_.document.GetFormatManager().GetTableFormats(), table.GetFormatIndex());
    const Place place = {depth, format && format->GetStyleIndex() >= 0};
    for (int index = 0; index < table.GetChildCount(); ++index) {
        const auto& row = static_cast<const qro_write::RowNode&>(*table.GetChildNode(index));
        WriteRow(table, row, offset + row.GetStart(), place);
    }
}

void DocTextWriter::WriteRow(const qro_write::TableNode& table, const qro_write::RowNode& row,
                             int offset, const Place& place) {
    const bool isHidden = isRowHidden(resolver_, row);
    const PushedNode pushedRow(resolver_, &row);
    std::vector<const CompositeNode*> cells;
    for (int index = 0; index < row.GetChildCount(); ++index) {
        if (row.GetChildNode(index)->GetNodeType() == qro_text::NODE_CELL)
            cells.push_back(static_cast<const CompositeNode*>(row.GetChildNode(index)));
    }
    // A row without cells writes nothing, not even its mark. WriteRowMark relies on this when it
    // takes the last child.
    if (cells.empty())
        return;

    TableRowFormats formats;
    for (const CompositeNode* cell : cells) {
        const PushedNode pushedCell(resolver_, cell);
        // Cells that are too many go into the last one that the file can have.
        const bool isJoined =
            formats.cells.size() + 1 >= TableRowFormats::MAX_CELLS && cell != cells.back();
        if (formats.cells.size() < TableRowFormats::MAX_CELLS && !isJoined) {
            // The format has to be taken while the cell is on the resolver. A cell that states no
            // direction of its text gets that of the page.
            formats.cells.push_back(FlattenFormat(resolver_.GetCellResolver(), context_.document));
            if (!formats.cells.back().HasTextFlow())
                formats.cells.back().SetTextFlow(
                    qro_write::getDirectionOfPage(static_cast<const qro_write::CellNode&>(*cell)));
        }
        Place inside = place;
        inside.endsCell = !isJoined;
        // A nested cell ends with a paragraph mark, and EndParagraph marks it as the end of the
        // cell by a property. A joined cell also has a paragraph mark, but endsCell is false for
        // it.
        WriteBlocks(*cell, offset + cell->GetStart(), inside,
                    isJoined || place.depth > 1 ? PARAGRAPH_MARK : CELL_MARK);
    }
    formats.table = FlattenFormat(resolver_.GetTableResolver(), context_.document);
    formats.row = FlattenFormat(resolver_.GetRowResolver());
    formats.row.SetHidden(isHidden);
    formats.position = table.GetTablePosition();
    formats.grid = table.GetTableGrid();
    formats.depth = place.depth;
    WriteRowMark(row, formats);
}

// The row ends with a paragraph of its own, behind the marks of its cells: cells "a" and "b" of an
// outermost table become a, 7, b, 7, 7. A nested row has 13 in place of each 7, and two properties
// tell its end from that of a cell.
void DocTextWriter::WriteRowMark(const qro_write::RowNode& row, const TableRowFormats& formats) {
    const bool isNested = formats.depth > 1;
    const Node& last = *row.GetChildNode(row.GetChildCount() - 1);
    PrlWriter run;
    // The break of the row, where there is one, gives the look of the mark. A hidden row needs a
    // hidden mark as well.
    if (last.GetNodeType() == qro_text::NODE_ROW_BREAK)
        run = GetRunProperties(last);
    if (formats.row.GetHidden())
        run.Add(sprmCFVanish, 1);
    AppendText(std::u16string(1, isNested ? PARAGRAPH_MARK : CELL_MARK), run);

    PrlWriter list;
    list.Add(sprmPFInTable, 1);
    list.Add(sprmPItap, formats.depth);
    if (isNested) {
        list.Add(sprmPFInnerTableCell, 1);
        list.Add(sprmPFInnerTtp, 1);
    } else {
        list.Add(sprmPFTtp, 1);
    }
    tables_.Write(formats, list);
    EndParagraph(std::move(list), 0);
}

void DocTextWriter::WriteParagraph(ParagraphNode& paragraph, int offset, const Place& place,
                                   char16_t mark) {
    std::optional<PushedNode> pushed;
    const bool hasLineTabs = lineWidth_ > 0 && place.depth == 0 && HasLineTabs(paragraph);
    const qro_text::ParagraphFormat* direct = Find(
        context_.document.GetFormatManager().GetParagraphFormats(), paragraph.GetFormatIndex());
    const bool hasFrame = direct && direct->GetFrameIndex() >= 0;
    // The resolver is asked for this paragraph only in these cases. It has to stay pushed up to
    // the end of the method, where the format is still resolved.
    if (place.hasTableStyle || boxLook_ || hasLineTabs || hasFrame)
        pushed.emplace(resolver_, &paragraph);
    equations_->Follow(paragraph);
    PrlWriter markProperties;
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        Node& run = *paragraph.GetChildNode(index);
        equations_->Follow(run);
        // Noted before the run is written, so that the place in the story leads to where its text
        // begins, even if runs before it wrote more or fewer characters than they have there.
        positions_.AddOffset(offset + run.GetStart(), GetTextPosition());
        const int type = run.GetNodeType();
        // The break isn't text to copy: the caller chooses the mark, and the break only lends it
        // its properties.
        if (type == qro_text::NODE_PARAGRAPH_BREAK || type == qro_text::NODE_SECTION_BREAK)
            markProperties =
                place.hasTableStyle ? GetFlattenedRunProperties(run) : GetRunProperties(run);
        else
            WriteRun(paragraph, run, place.hasTableStyle);
    }
    AppendText({&mark, 1}, markProperties);
    positions_.AddOffset(offset + static_cast<int>(paragraph.GetSize()), GetTextPosition());

    qro_text::ParagraphFormat format = direct ? *direct : qro_text::ParagraphFormat();
    // In a table with a style, the resolved format is written as direct properties. Flattening
    // replaces the whole format, so the paragraph's own style is put back afterwards, and the
    // frame and the tabs are set only below.
    if (place.hasTableStyle) {
        const int style = format.GetStyleIndex();
        const int numbering = format.GetNumberingRefIndex();
        format = FlattenFormat(resolver_.GetParagraphResolver(), context_.document);
        format.SetStyleIndex(style);
        // The style would give it a number that it refuses.
        if (!format.HasNumberingRefIndex())
            format.SetNumberingRefIndex(numbering);
    }
    // Some programs don't ask the style for what a paragraph leaves out of its frame.
    if (hasFrame)
        format.SetFrameIndex(resolver_.GetParagraphResolver().ResolveFrameIndex(
            context_.document.GetFormatManager().GetFrames()));
    if (hasLineTabs)
        format.SetTabsIndex(MakeLineTabs(paragraph, resolver_.GetParagraphResolver(), lineWidth_,
                                         context_.document.GetFormatManager()));
    EndParagraph(format, place);
}

void DocTextWriter::AppendEmptyParagraph(char16_t mark, const Place& place) {
    AppendText({&mark, 1}, {});
    EndParagraph(qro_text::ParagraphFormat(), place);
}

void DocTextWriter::EndParagraph(const qro_text::ParagraphFormat& format, const Place& place) {
    PrlWriter list;
    paragraphs_.Write(format, list);
    if (place.depth > 0) {
        list.Add(sprmPItap, place.depth);
        list.Add(sprmPFInTable, 1);
        // Only nested cells need this property, since outermost ones end with a character of their
        // own.
        if (place.depth > 1 && place.endsCell)
            list.Add(sprmPFInnerTableCell, 1);
    }
    EndParagraph(std::move(list), paragraphs_.GetStyle(format));
}

void DocTextWriter::EndParagraph(PrlWriter properties, uint16_t style) {
    // What is too long for a page goes to the data stream.
    if (properties.GetSize() > FormattedPages::PARAGRAPH_LIMIT) {
        // The data begins with its length in 16 bits, and the paragraph keeps one property that
        // refers to it. If the data can't be written, the list stays empty and the paragraph has
        // only its style.
        qro_base::ByteWriter data;
        data.WriteUInt16(static_cast<uint16_t>(properties.GetSize()));
        data.WriteBytes(properties.GetBytes());
        properties = {};
        if (const std::optional<uint32_t> place = context_.AddData(data.GetBytes()))
            properties.Add(sprmPHugePapx, *place);
    }
    // The mark has to be in the text already: the position behind it is where the paragraph ends
    // and the next one begins.
    paragraphPages_.Add(GetOffset(GetTextPosition()), properties.GetBytes(), style);
}

// Tables and streams.

bool DocTextWriter::Write(qro_base::SeekableOutputStream& main) {
    // The characters must be the first thing written, as the offsets expect them right at
    // TEXT_START. The shapes, the pages of formatting and the sections follow in the same stream,
    // and the tables that point to them go to the context.
    if (!WriteCharacters(main) || !drawings_.Write(main))
        return false;
    qro_base::ByteWriter characters;
    qro_base::ByteWriter paragraphs;
    if (!characterPages_.Write(main, characters) || !paragraphPages_.Write(main, paragraphs) ||
        !WriteSections(main))
        return false;
    context_.AddTable(FIB::PLCF_BTE_CHPX, characters.GetBytes());
    context_.AddTable(FIB::PLCF_BTE_PAPX, paragraphs.GetBytes());
    WritePieces();
    WriteHeaderTable();
    footnotes_.Write(context_, qro_write::Note::FOOTNOTE);
    endnotes_.Write(context_, qro_write::Note::ENDNOTE);
    comments_.Write(context_, positions_);
    fields_.Write(context_);
    BookmarkTables::Write(context_, positions_);
    return true;
}

bool DocTextWriter::WriteCharacters(qro_base::SeekableOutputStream& main) {
    constexpr size_t BLOCK_SIZE = 1 << 16;
    context_.fib.SetTextRange(TEXT_START, GetOffset(GetTextPosition()));
    // A text of 100,000 characters is written as one block of 65,536 and one of 34,464, so only
    // one block at a time is converted in memory.
    for (size_t start = 0; start < text_.size(); start += BLOCK_SIZE) {
        qro_base::ByteWriter block;
        block.WriteText(std::u16string_view(text_).substr(start, BLOCK_SIZE));
        const std::span<const uint8_t> bytes = block.GetBytes();
        if (!main.Write(reinterpret_cast<const char*>(bytes.data()), bytes.size()))
            return false;
    }
    return true;
}

bool DocTextWriter::WriteSections(qro_base::SeekableOutputStream& main) {
    // Its first field and the last two are of no use.
    using Sed = std::array<uint16_t, 6>;
    PlcWriter<Sed> table;
    qro_base::ByteWriter out;
    const auto start = static_cast<uint32_t>(main.Tell());
    for (const Section& section : textSections_) {
        // The properties gather in memory and are written at the end, so nothing else may go to
        // the stream in between. A place of 0x12345 is split into 0x2345 and 0x0001, the lower
        // half first.
        const auto place = start + static_cast<uint32_t>(out.GetPosition());
        table.Add(section.start,
                  {0, static_cast<uint16_t>(place), static_cast<uint16_t>(place >> 16)});
        out.WriteUInt16(static_cast<uint16_t>(section.properties.size()));
        out.WriteBytes(section.properties);
    }
    // A document without sections has no table for them, which doesn't count as a failure.
    if (table.IsEmpty())
        return true;
    qro_base::ByteWriter bytes;
    table.Write(bytes, textSections_.back().end);
    context_.AddTable(FIB::PLCF_SED, bytes.GetBytes());
    return main.Write(reinterpret_cast<const char*>(out.GetBytes().data()), out.GetPosition());
}

void DocTextWriter::WritePieces() {
    // Flags, the offset in the main stream, and modifiers.
    using Pcd = std::array<uint16_t, 4>;
    PlcWriter<Pcd> pieces;
    const auto add = [&](uint32_t position) {
        const uint32_t offset = GetOffset(position);
        pieces.Add(position,
                   {0, static_cast<uint16_t>(offset), static_cast<uint16_t>(offset >> 16), 0});
    };
    // The text lies in one stretch, so the pieces only follow the sections. The last one also
    // covers the notes, headers and other parts: sections at 0 and 500 in a text of 800 give the
    // positions 0, 500 and 800. A document without sections still needs one piece.
    for (const Section& section : textSections_)
        add(section.start);
    if (pieces.IsEmpty())
        add(0);
    qro_base::ByteWriter table;
    pieces.Write(table, GetTextPosition());

    constexpr uint8_t PIECE_TABLE = 2;
    qro_base::ByteWriter clx;
    clx.WriteUInt8(PIECE_TABLE);
    clx.WriteUInt32(static_cast<uint32_t>(table.GetPosition()));
    clx.WriteBytes(table.GetBytes());
    context_.AddTable(FIB::CLX, clx.GetBytes());
}

void DocTextWriter::WriteHeaderTable() {
    // The lines that separate notes from the text, and the notices of notes that go on. All are
    // those of the reading program.
    constexpr size_t SEPARATOR_COUNT = 6;
    qro_base::ByteWriter table;
    // The zeros are the starts of the six empty separators and that of the first header. The ends
    // of the stories follow, and the last one is repeated to close the table: one section gives 7
    // + 6 + 1 = 14 numbers, and a document without sections gives 8 zeros.
    table.WriteZeros((SEPARATOR_COUNT + 1) * sizeof(uint32_t));
    for (const uint32_t end : headerEnds_)
        table.Write(end);
    table.WriteUInt32(headerEnds_.empty() ? 0 : headerEnds_.back());
    context_.AddTable(FIB::PLCF_HDD, table.GetBytes());
}

}  // namespace qro_write_filter
