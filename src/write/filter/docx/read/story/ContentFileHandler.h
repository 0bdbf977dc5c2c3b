#pragma once

#include <string>
#include <utility>
#include <vector>

#include "openxml/OpenXMLSourceHandler.h"
#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/docx/read/formats/DocxFormatReader.h"
#include "write/filter/docx/read/story/BookmarkReader.h"
#include "write/filter/docx/read/story/ContentControlReader.h"
#include "write/filter/docx/read/story/DrawingReader.h"
#include "write/filter/docx/read/story/EquationReader.h"
#include "write/filter/docx/read/story/FieldReader.h"
#include "write/filter/docx/read/story/InsertedFileReader.h"
#include "write/filter/docx/read/story/ObjectReader.h"
#include "write/filter/docx/read/story/RubyReader.h"
#include "write/filter/docx/read/story/TableReader.h"
#include "write/filter/docx/read/story/TextBoxReader.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Forward.h"
#include "write/model/styles/NumberingRef.h"

namespace qro_write_filter {

// Reads the story part of a package into the document: the base of the readers of the body, of
// headers and footers, notes and comments. Each adds the elements that only its part has.
//
// This class reads paragraphs and runs. Fields, tables, drawings and the like have readers of their
// own, which build the story together: they share its text. StoryElements.cpp says who reads what.
class ContentFileHandler : public qro_filter_import_openxml::OpenXMLSourceHandler,
                           public DocxFormatReader {
public:
    using RelationshipMap = qro_filter_import_openxml::RelationshipMap;

    // Takes the relationships over; null reads those of the part.
    ContentFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                       RelationshipMap* relationships, qro_write::Document& document,
                       DocxFilterContext& context);
    ~ContentFileHandler() override;

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string& text) override;
    // Reads the part.
    bool Handle() override;

protected:
    // The reader's elements. Derived readers add theirs after the constructor of this class; a
    // later row takes the place of an earlier one.
    DocxElementTable<ContentFileHandler> elements_;
    // For elements that are passed over with all that is in them.
    QRO_DOCX_START(UnsupportedTag);

    // Where new shapes go: a qro_write::DrawingGroupContainer::CONTAINER.
    void SetDrawingContainer(int index);

    // A new story of a node type (qro_text::NODE_HEADER...), into which the following content goes.
    qro_write::Story& OpenStory(int type, qro_write::Story* owner = nullptr);
    void OpenStory(qro_write::Story& story);
    // Ends the innermost story, when it is of the type and no container is open in it: it gets an
    // empty paragraph when it has none, its bookmarks, table grids and linked text boxes are
    // completed. Null when nothing ends.
    qro_write::Story* CloseStory(int type);
    // Hands the collected fields to the stories that they are in.
    void RegisterFields() { fields_.GetFields().Register(document_); }

    // Null outside paragraphs.
    qro_text::ParagraphNode* GetParagraph() const { return text_.GetParagraph(); }
    // Closes the open paragraph and puts it into its container; false when none is open. The last
    // one of a section ends with the section's break.
    bool CloseParagraph(bool endsSection);
    // Leaves the open paragraph out when it is empty and nothing needs its place.
    bool DropEmptyParagraph();
    // Called with the nodes that a tracked deletion has taken out, before they are deleted: forgets
    // them wherever something points at them.
    virtual void DeleteRefRun(qro_text::CompositeNode& removed);

    // Paragraphs, runs, text and breaks: ContentParagraphs.cpp.
    QRO_DOCX_START(P);
    virtual QRO_DOCX_END(P);
    QRO_DOCX_START(Equation);
    QRO_DOCX_END(Equation);
    QRO_DOCX_START(R);
    QRO_DOCX_END(R);
    QRO_DOCX_START(T);
    QRO_DOCX_END(T);
    QRO_DOCX_START(Br);
    QRO_DOCX_START(Cr);
    // A character in a run, else a tab stop.
    QRO_DOCX_START(Tab);
    QRO_DOCX_START(PTab);
    QRO_DOCX_START(SoftHyphen);
    QRO_DOCX_START(NoBreakHyphen);
    QRO_DOCX_START(Sym);
    QRO_DOCX_START(MoveFrom);
    QRO_DOCX_START(Del);
    QRO_DOCX_END(Del);
    QRO_DOCX_START(Dir);
    QRO_DOCX_END(Dir);

    // Properties of paragraphs and runs: ContentProperties.cpp. The rest is DocxFormatReader's.
    QRO_DOCX_START(PPr);
    QRO_DOCX_END(PPr);
    QRO_DOCX_START(RPr);
    QRO_DOCX_END(RPr);
    QRO_DOCX_START(NumPr);
    QRO_DOCX_END(NumPr);
    QRO_DOCX_START(NumId);
    QRO_DOCX_START(ILvl);
    // Those of the text in drawings.
    QRO_DOCX_START(DrawingPPr);
    QRO_DOCX_START(DrawingRPr);

    // The text of a shape, which is a story inside a run.
    QRO_DOCX_START(TxbxContent);
    QRO_DOCX_END(TxbxContent);

    StoryText text_;
    FieldReader fields_;
    BookmarkReader bookmarks_;
    ContentControlReader controls_;
    InsertedFileReader insertedFiles_;
    RubyReader ruby_;
    TableReader tables_;
    DrawingReader drawings_;
    TextBoxReader textBoxes_;
    ObjectReader objects_;
    EquationReader equations_;

private:
    // Rows of the element table for the readers above.
    template <typename Reader>
    Reader& GetReader();
    template <auto Operation>
    void StartIn(std::u16string& prefix, std::u16string& localName, XMLAttributes& attributes);
    template <auto Operation>
    void EndIn(std::u16string& prefix, std::u16string& localName);
    void AddStoryElements();
    void AddDrawingElements();
    void AddEquationElements();

    // DrawingML is about shapes, or about the text of the run whose properties are open.
    QRO_DOCX_START(DrawingML);
    QRO_DOCX_END(DrawingML);

    // Null when the innermost container is no story.
    qro_write::Story* EndStory();
    // Ends the parse after this element when the user has closed the document.
    void CheckStopRequest();
    void ForgetNode(qro_text::Node& node, qro_write::Story* story);
    void NoteDeletedMark();
    void DeleteRange(qro_text::ParagraphNode& paragraph, int start, int end);

    qro_write::NumberingRef numberingRef_;
    // The formats and side modes of the stories around the one that is being read.
    std::vector<std::pair<Formats, SIDE_MODE>> savedFormats_;
};

}  // namespace qro_write_filter
