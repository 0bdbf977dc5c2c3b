#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "openxml/OpenXMLSourceHandler.h"
#include "write/filter/docx/DocxElementTable.h"
#include "write/filter/docx/formats/DocxFormatReader.h"
#include "write/filter/docx/story/ContentFrames.h"
#include "write/filter/docx/story/ShapeAnchor.h"
#include "write/model/Forward.h"
#include "write/model/styles/NumberingRef.h"

namespace qro_drawing {
class ShapePath;
}  // namespace qro_drawing
namespace qro_drawing_filter {
class DrawingMLHandler;
class VMLHandler;
}  // namespace qro_drawing_filter
namespace qro_math_filter {
class OMathHandler;
}
namespace qro_write {
class WriteTextBox;
}

namespace qro_write_filter {

class WriteVMLLayoutHandler;

// Reads the story part of a package into the document: the base of the readers of the body, of
// headers and footers, notes and comments. Each adds the elements that only its part has.
class ContentFileHandler : public qro_filter_import_openxml::OpenXMLSourceHandler,
                           public DocxFormatReader {
public:
    using RelationshipMap = qro_filter_import_openxml::RelationshipMap;

    // The range of a comment or bookmark while the story is read: offsets from the starts of nodes
    // that may not stand in the tree yet.
    struct DocxAnnotationRange {
        qro_text::Node* startNode = nullptr;
        int startOffset = 0;
        qro_text::Node* endNode = nullptr;  // null until the end is met
        int endOffset = 0;
    };

    struct DocxBookmarkInfo {
        std::u16string name;
        DocxAnnotationRange range;
        // Of a table, -1 for none.
        int firstColumn = -1;
        int lastColumn = -1;
    };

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
    // Where character data goes.
    enum TEXT_MODE : uint8_t {
        NO_TEXT = 0,
        RUN_TEXT = 1,
        HORIZONTAL_POSITION_TEXT = 6,
        VERTICAL_POSITION_TEXT = 7,
        RUBY_TEXT = 8,
        RUBY_BASE_TEXT = 9,
        FIELD_CODE_TEXT = 10,
    };

    // `depth` is the count of open fields with its own.
    struct CheckBox {
        size_t depth;
        bool checked;
    };

    // What is being read of the current story. The text of a shape is a story inside a run: it
    // starts afresh, and the outer state comes back as a whole at its end.
    struct ContentState {
        // The formats and the side mode of the reader, while they are set aside.
        Formats formats;
        SIDE_MODE sideMode = NO_SIDES;
        // Pool indices, -1 for none. The run and paragraph nodes take them.
        int paragraphFormatIndex = -1;
        int paragraphMarkFormatIndex = -1;
        int runFormatIndex = -1;
        int mathRunFormatIndex = -1;
        // Whether a run is open, so that "rPr" and "tab" are those of a run and not of the
        // paragraph.
        bool runLevel = false;
        bool insideRunProperties = false;
        TEXT_MODE textMode = NO_TEXT;
        // What the next "t" holds: text of the paragraph, unless it stands in a ruby.
        TEXT_MODE runTextMode = RUN_TEXT;
        // The fields that haven't ended, innermost last. One that began in a tracked deletion is
        // null: its other marks are passed over.
        std::vector<qro_write::Field*> openFields;
        // Those of them that are check boxes of a form, innermost last.
        std::vector<CheckBox> checkBoxes;
        // Where the open tracked deletion began in its paragraph, -1 for none.
        int deletionStart = -1;
        int deletionDepth = 0;
        // One entry an open "dir" or "bdo": whether it runs right to left.
        std::vector<bool> directions;
        // The text of the shape being read, until the shape takes it.
        std::unique_ptr<qro_write::WriteTextBox> pendingTextBox;
    };

    // The reader's elements. Derived readers add theirs after the constructor of this class; a
    // later row takes the place of an earlier one.
    DocxElementTable<ContentFileHandler> elements_{501, 301};
    // For elements that are passed over with all that is in them.
    QRO_DOCX_START(UnsupportedTag);

    // Stories.

    // A new story of a node type (qro_text::NODE_HEADER...), into which the following content goes.
    qro_write::Story& OpenStory(int type);
    void OpenStory(qro_write::Story& story);
    // Ends the innermost story, when it is of the type and no container is open in it: it gets an
    // empty paragraph when it has none, its bookmarks, table grids and linked text boxes are
    // completed. Null when nothing ends.
    qro_write::Story* CloseStory(int type);
    // Hands the collected fields to the stories that they are in.
    void RegisterFields();
    void RegisterBookMarks(qro_write::Story& story);
    // Start and end a range where the text has come to.
    void StartRange(DocxAnnotationRange& range) const;
    void EndRange(DocxAnnotationRange& range) const;
    // The offsets of the range in its story, once that is complete. Nothing when it has no end
    // there, or ends before it starts.
    static std::optional<std::pair<int, int>> LocateRange(const DocxAnnotationRange& range);
    void UpdateInvalidTableGrid(qro_write::Story& story);
    void UpdateLinkedTxbxChain(qro_write::Story& story);

    // Paragraphs and runs. Outside a paragraph there is nothing for these to write into: they do
    // nothing then.
    qro_text::ParagraphNode* GetParagraph() const { return frames_.GetParagraph(); }
    bool GetCurrentMathMode() const { return frames_.GetMathMode(); }
    void AppendText(std::u16string_view text) { AppendText(text, state_.runFormatIndex); }
    void AppendText(std::u16string_view text, int runFormatIndex);
    // Closes the open paragraph and puts it into its container; false when none is open. The last
    // one of a section ends with the section's break.
    bool CloseParagraph(bool endsSection);
    // Ends the parse after this element when the user has closed the document.
    void CheckStopRequest();
    // Called with the nodes that a tracked deletion has taken out, before they are deleted: forgets
    // them wherever something points at them.
    virtual void DeleteRefRun(qro_text::CompositeNode& removed);
    // The same for one node of a story, which may be null.
    void ForgetNode(qro_text::Node& node, qro_write::Story* story);

    // Fields. Each appends a mark to the paragraph and answers it, null when there is none to
    // append.
    qro_write::FieldNode* BeginField();
    qro_write::FieldNode* SeparateField();
    qro_write::FieldNode* EndField();
    // The innermost open field, or null.
    qro_write::Field* GetOpenField() const;

    // Set the state of the surrounding story aside, and take it up again.
    void SaveState();
    void RestoreState();

    // Drawings.

    // Where new shapes go: a qro_write::DrawingGroupContainer::CONTAINER.
    void SetDrawingContainer(int index);

    enum VOCABULARY : int { DRAWINGML, VML };

    // An open drawing, picture or object.
    struct OpenDrawing {
        OpenDrawing(VOCABULARY vocabulary, qro_write::Story* story)
            : vocabulary(vocabulary), story(story) {}

        const VOCABULARY vocabulary;
        // The story that it stands in.
        qro_write::Story* const story;
        ShapeAnchor anchor;
        // How far the field of an embedded object has come.
        enum { NO_FIELD, FIELD_CODE, FIELD_RESULT } field = NO_FIELD;
    };

    void PushDrawing(VOCABULARY vocabulary);
    void PopDrawing();
    // The innermost open drawing, when the vocabulary is its own; else null.
    OpenDrawing* FindDrawing(VOCABULARY vocabulary) const;
    // Whether names that DrawingML and VML share are those of DrawingML.
    bool IsInDrawingML() const { return FindDrawing(DRAWINGML) != nullptr; }
    // Where the shape of the innermost drawing stands; null outside drawings.
    qro_write::ShapePosition* GetShapePosition() const;
    // The shape of the handler that reads the innermost drawing, or null.
    qro_drawing::Shape* GetCurrentShape() const;
    // Ties the current top-level shape to the innermost drawing.
    void SetClientBounds();
    // Appends the shape of the innermost drawing to the paragraph.
    void AppendShape();
    void LinkTextBoxStories(const qro_drawing::Shape& shape, qro_write::ShapeNode& node,
                            qro_write::Story& story);
    void AddLinkedTxbxChainInfo(int id, int sequence, qro_drawing::Shape* shape);
    void LinkTextBoxChains();
    // The text goes on from one shape to the next. False when they can't be linked.
    bool LinkTextBoxes(qro_drawing::Shape& shape, qro_drawing::Shape& next);
    // Gives the text that has been read to a shape, which may be null.
    void SetTextBox(qro_drawing::Shape* shape);

    // Tables.

    // The innermost container, when it is a part of a table of this kind; else null.
    qro_text::CompositeNode* GetTablePart(ContentFrames::KIND kind) const;
    // Ends a part of a table and puts it into the one around it. Null when none ends.
    qro_text::CompositeNode* CloseTablePart(ContentFrames::KIND kind, int spare);
    void CorrectTableGridInfo(qro_write::TableNode& table);

    // Of alternate content the first choice that is understood is read, else the fallback.
    QRO_DOCX_START(AlternateContent);
    QRO_DOCX_END(AlternateContent);
    QRO_DOCX_START(Choice);
    QRO_DOCX_START(Fallback);

    // Fields: ContentFields.cpp.
    QRO_DOCX_START(FldChar);
    QRO_DOCX_START(InstrText);
    QRO_DOCX_END(InstrText);
    QRO_DOCX_START(FldSimple);
    QRO_DOCX_END(FldSimple);
    QRO_DOCX_START(FieldCodes);
    QRO_DOCX_START(CheckBox);
    QRO_DOCX_END(CheckBox);
    QRO_DOCX_START(Checked);
    void ShowCheckBox();

    // Paragraphs, runs, text and breaks: ContentParagraphs.cpp.
    QRO_DOCX_START(P);
    virtual QRO_DOCX_END(P);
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
    QRO_DOCX_START(Del);
    QRO_DOCX_END(Del);
    QRO_DOCX_START(Dir);
    QRO_DOCX_END(Dir);
    QRO_DOCX_START(Aln);
    QRO_DOCX_START(Brk);

    // Properties of paragraphs and runs: ContentProperties.cpp. The rest is DocxFormatReader's.
    QRO_DOCX_START(PPr);
    QRO_DOCX_END(PPr);
    QRO_DOCX_START(RPr);
    QRO_DOCX_END(RPr);
    QRO_DOCX_START(NumPr);
    QRO_DOCX_END(NumPr);
    QRO_DOCX_START(NumId);
    QRO_DOCX_START(ILvl);
    // These are also elements of equations and drawings. A colour is that of the run only outside
    // the effects of its text: see runEffectDepth_.
    QRO_DOCX_START(Jc);
    QRO_DOCX_START(SrgbClr);
    QRO_DOCX_START(SchemeClr);

    // Bookmarks, hyperlinks and ruby: ContentBookmarks.cpp.
    QRO_DOCX_START(BookmarkStart);
    QRO_DOCX_START(BookmarkEnd);
    QRO_DOCX_START(Hyperlink);
    QRO_DOCX_END(Hyperlink);
    QRO_DOCX_START(Ruby);
    QRO_DOCX_END(Ruby);
    QRO_DOCX_START(Rt);
    QRO_DOCX_END(Rt);
    QRO_DOCX_START(RubyBase);
    QRO_DOCX_END(RubyBase);
    QRO_DOCX_START(RubyAlign);
    QRO_DOCX_START(Hps);
    QRO_DOCX_START(HpsRaise);

    // Tables: ContentTables.cpp.
    QRO_DOCX_START(Tbl);
    QRO_DOCX_END(Tbl);
    QRO_DOCX_START(Tr);
    QRO_DOCX_END(Tr);
    QRO_DOCX_START(Tc);
    QRO_DOCX_END(Tc);
    QRO_DOCX_START(TblGrid);
    QRO_DOCX_END(TblGrid);
    QRO_DOCX_START(GridCol);
    QRO_DOCX_START(TblPr);
    QRO_DOCX_END(TblPr);
    QRO_DOCX_START(TblPrEx);
    QRO_DOCX_END(TblPrEx);
    QRO_DOCX_START(TrPr);
    QRO_DOCX_END(TrPr);
    QRO_DOCX_START(TcPr);
    QRO_DOCX_END(TcPr);
    QRO_DOCX_START(TblLook);
    QRO_DOCX_START(TblPpr);
    QRO_DOCX_START(CnfStyle);
    QRO_DOCX_START(Hidden);
    QRO_DOCX_START(HideMark);

    // Drawings and their anchors: ContentDrawings.cpp.
    QRO_DOCX_START(Drawing);
    QRO_DOCX_END(Drawing);
    QRO_DOCX_START(Inline);
    QRO_DOCX_START(Anchor);
    QRO_DOCX_START(Extent);
    QRO_DOCX_START(DocPr);
    QRO_DOCX_START(PositionH);
    QRO_DOCX_START(PositionV);
    QRO_DOCX_END(Position);
    QRO_DOCX_END(PosOffset);
    QRO_DOCX_END(PctPosHOffset);
    QRO_DOCX_END(PctPosVOffset);
    QRO_DOCX_END(Align);
    QRO_DOCX_START(WrapSquare);
    QRO_DOCX_START(WrapTight);
    QRO_DOCX_START(WrapThrough);
    QRO_DOCX_START(WrapTopAndBottom);
    QRO_DOCX_START(WrapPolygon);
    QRO_DOCX_END(WrapPolygon);
    QRO_DOCX_START(Start);
    QRO_DOCX_START(LineTo);
    QRO_DOCX_START(Sp);
    QRO_DOCX_START(GrpSp);
    QRO_DOCX_START(Pic);
    QRO_DOCX_START(Chart);
    QRO_DOCX_START(RelIds);
    QRO_DOCX_END(RelIds);

    // The text of shapes: ContentTextBoxes.cpp.
    QRO_DOCX_START(TxbxContent);
    QRO_DOCX_END(TxbxContent);
    QRO_DOCX_START(Txbx);
    QRO_DOCX_END(Txbx);
    QRO_DOCX_END(TxSp);
    QRO_DOCX_START(LinkedTxbx);
    QRO_DOCX_END(TextBox);
    QRO_DOCX_START(Latin);

    // VML pictures, embedded objects and the page background: ContentObjects.cpp.
    QRO_DOCX_START(Pict);
    QRO_DOCX_END(Pict);
    QRO_DOCX_START(OLEObject);
    QRO_DOCX_END(OLEObject);
    QRO_DOCX_START(Background);
    QRO_DOCX_END(Background);

    // Elements of equations share names with others; their prefix tells them apart.
    static bool IsMath(const std::u16string& prefix) { return prefix.starts_with(u'm'); }

    // Elements of drawings and equations: ContentHandOff.cpp. The handler of their vocabulary reads
    // them, if there is one.
    template <auto Operation>
    void StartDrawingML(std::u16string& prefix, std::u16string& localName,
                        XMLAttributes& attributes);
    template <auto Operation>
    void EndDrawingML(std::u16string& prefix, std::u16string& localName);
    template <auto Operation>
    void StartVML(std::u16string& prefix, std::u16string& localName, XMLAttributes& attributes);
    template <auto Operation>
    void EndVML(std::u16string& prefix, std::u16string& localName);
    template <auto Operation>
    void StartMath(std::u16string& prefix, std::u16string& localName, XMLAttributes& attributes);
    template <auto Operation>
    void EndMath(std::u16string& prefix, std::u16string& localName);
    template <auto Operation>
    void EndMathProperties(std::u16string& prefix, std::u16string& localName);
    // Effects of shapes, or of the text of a run.
    template <auto Operation>
    void StartEffect(std::u16string& prefix, std::u16string& localName, XMLAttributes& attributes);
    template <auto Operation>
    void EndEffect(std::u16string& prefix, std::u16string& localName);
    QRO_DOCX_START(Shadow);
    QRO_DOCX_END(Shadow);
    QRO_DOCX_START(OMathPara);
    QRO_DOCX_END(OMathPara);
    QRO_DOCX_START(OMath);
    QRO_DOCX_END(OMath);
    // Names that two vocabularies share.
    QRO_DOCX_START(F);
    QRO_DOCX_END(F);
    QRO_DOCX_START(Bar);
    QRO_DOCX_END(Bar);
    QRO_DOCX_START(Pos);
    QRO_DOCX_START(Type);
    QRO_DOCX_START(Fill);
    QRO_DOCX_END(Fill);
    QRO_DOCX_START(Path);
    QRO_DOCX_END(Path);
    QRO_DOCX_START(Rect);
    QRO_DOCX_END(Rect);
    // Properties of runs in equations.
    QRO_DOCX_START(Lit);
    QRO_DOCX_START(Nor);
    QRO_DOCX_START(Scr);
    QRO_DOCX_START(Sty);

    // Each adds the rows of its file to the table.
    void AddFieldElements();
    void AddParagraphElements();
    void AddPropertyElements();
    void AddBookmarkElements();
    void AddTableElements();
    void AddDrawingElements();
    void AddTextBoxElements();
    void AddObjectElements();
    void AddHandOffElements();

    // How far the text of an open container has come.
    int GetOffset(const qro_text::CompositeNode& node) const;
    void ForgetShapeNode(qro_write::ShapeNode& node, qro_write::Story* story);
    void ForgetFieldMark(qro_write::FieldNode& mark);
    void DeleteRange(qro_text::ParagraphNode& paragraph, int start, int end);

    ContentFrames frames_;
    ContentState state_;
    std::vector<ContentState> savedStates_;

    // The handlers of other vocabularies, any of which may be null.
    qro_drawing_filter::DrawingMLHandler* const drawingMLHandler_;
    qro_drawing_filter::VMLHandler* const vmlHandler_;
    WriteVMLLayoutHandler* const vmlLayoutHandler_;
    qro_math_filter::OMathHandler* const oMathHandler_;

    // Fields by the ids of their stories, in document order, until these take them.
    std::map<int, std::vector<qro_write::Field*>> storyFields_;
    // Whether a choice of the open alternate contents has been read.
    std::vector<bool> alternatesRead_;

    // Text that elements collect for their end.
    std::u16string elementText_;

    qro_write::NumberingRef numberingRef_;
    // How many effects of text, which have colours of their own, are open in run properties.
    int runEffectDepth_ = 0;
    bool inCheckBox_ = false;

    std::map<int, std::map<int, DocxBookmarkInfo>> bookmarks_;  // by story id, then by bookmark id
    struct RubyProperties {
        int align = 0;
        // Half-points.
        int textSize = 0;
        int raise = 0;
        int runFormatIndex = -1;
        int textFormatIndex = -1;
        int baseFormatIndex = -1;
        std::u16string text;
        std::u16string baseText;
    };
    RubyProperties ruby_;

    std::unique_ptr<qro_write::TableGrid> tableGrid_;  // while it is read
    // Open tables that can't stand where they do, or lie deeper than a document may nest them:
    // their text goes into what is around them.
    int flattenedTables_ = 0;
    // By story id: tables whose columns can only be told when the page is known.
    std::map<int, std::vector<qro_write::TableNode*>> invalidTables_;

    std::vector<std::unique_ptr<OpenDrawing>> drawings_;
    std::unique_ptr<qro_drawing::ShapePath> wrapPolygon_;
    // Linked text boxes by chain and by their place in it.
    std::map<int, std::map<int, qro_drawing::Shape*>> textBoxChains_;
    // The ids of stories whose shapes show the text of another one.
    std::vector<int> replacedTextBoxes_;
    int backgroundDepth_ = 0;
};

}  // namespace qro_write_filter
