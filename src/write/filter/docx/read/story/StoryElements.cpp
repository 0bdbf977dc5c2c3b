/*
 * Fills the table that leads from element names to the operations that read them, for the story
 * itself, for drawings and for equations. The table holds member functions of ContentFileHandler,
 * but much of the work lies in separate reader objects. Small templates bridge this: from an
 * operation given at compile time they find its class, pick the member object of that class and
 * call the operation on it. A mistaken pairing of operation and reader therefore fails to compile.
 */
#include "write/filter/docx/read/story/ContentFileHandler.h"

#include <type_traits>

namespace qro_write_filter {

namespace {

// The class of an operation.
template <typename Class, typename... Arguments>
std::type_identity<Class> GetClass(void (Class::*)(Arguments...));
// Found by deduction alone: GetClass needs no body, since it is named only inside decltype.
// &TableReader::StartTr gives TableReader. An operation has to return void and can't be const, or
// the deduction fails. One inherited from a base class gives the base, not the class it was named
// through.
template <auto Operation>
using ClassOf = typename decltype(GetClass(Operation))::type;

}  // namespace

template <typename Reader>
Reader& ContentFileHandler::GetReader() {
    // A new reader needs a branch here. Without one it falls to the last case, where the handler
    // itself doesn't convert to the reader and the build stops. That case is meant for operations
    // of the handler and its bases.
    if constexpr (std::is_same_v<Reader, FieldReader>)
        return fields_;
    else if constexpr (std::is_same_v<Reader, BookmarkReader>)
        return bookmarks_;
    else if constexpr (std::is_same_v<Reader, ContentControlReader>)
        return controls_;
    else if constexpr (std::is_same_v<Reader, InsertedFileReader>)
        return insertedFiles_;
    else if constexpr (std::is_same_v<Reader, RubyReader>)
        return ruby_;
    else if constexpr (std::is_same_v<Reader, TableReader>)
        return tables_;
    else if constexpr (std::is_same_v<Reader, DrawingReader>)
        return drawings_;
    else if constexpr (std::is_same_v<Reader, TextBoxReader>)
        return textBoxes_;
    else if constexpr (std::is_same_v<Reader, ObjectReader>)
        return objects_;
    else if constexpr (std::is_same_v<Reader, EquationReader>)
        return equations_;
    else
        return *this;
}

// The operation is a template argument, so each one makes a function of its own with the signature
// the table expects, and no reader has to be stored beside it.
template <auto Operation>
void ContentFileHandler::StartIn(std::u16string& prefix, std::u16string& localName,
                                 XMLAttributes& attributes) {
    (GetReader<ClassOf<Operation>>().*Operation)(prefix, localName, attributes);
}

// The counterpart for the end of an element, which has no attributes.
template <auto Operation>
void ContentFileHandler::EndIn(std::u16string& prefix, std::u16string& localName) {
    (GetReader<ClassOf<Operation>>().*Operation)(prefix, localName);
}

#define QRO_START(Operation) &ContentFileHandler::StartIn<&Operation>
#define QRO_END(Operation) &ContentFileHandler::EndIn<&Operation>
// Expands to two values with a comma between them, which fill the start and end of a table entry
// or two arguments of AddOthers. QRO_BOTH(Reader, P) names StartP and EndP; Reader there is the
// alias for ContentFileHandler that the methods below declare.
#define QRO_BOTH(Reader, Name) QRO_START(Reader::Start##Name), QRO_END(Reader::End##Name)

// Enters the names of the main vocabulary. An entry with one function acts on the start alone;
// bookmarkEnd and permEnd are such entries too, being elements of their own and not the end of
// another. Some names share operations: "object" is read like "pict", as both hold a VML drawing,
// "bdo" like "dir", and "sdtEndPr" like "sdtPr". A change to one of these operations affects both
// names.
void ContentFileHandler::AddStoryElements() {
    using Reader = ContentFileHandler;
    elements_.Add(GetRunElements());
    elements_.Add(GetParagraphElements());
    elements_.Add(GetBorderElements());
    elements_.Add(GetSideElements());
    elements_.Add(GetTableElements());

    // Earlier texts of tracked changes, and containers whose content says nothing about the text.
    for (const char16_t* name : {u"sectPrChange", u"pPrChange", u"rPrChange", u"tblPrChange",
                                 u"tblPrExChange", u"tblGridChange", u"tcPrChange", u"trPrChange",
                                 u"numberingChange", u"cellIns", u"cellDel", u"cellMerge"}) {
        // These need entries of their own because they can hold names that are handled below: a
        // pPrChange contains a pPr with the earlier properties, which must not be taken for the
        // current ones.
        elements_.Add(name, &Reader::StartUnsupportedTag);
    }

    // clang-format off
    elements_.Add({
        {u"p", QRO_BOTH(Reader, P)},
        {u"r", QRO_BOTH(Reader, R)},
        {u"t", QRO_BOTH(Reader, T)},
        {u"br", &Reader::StartBr},
        {u"cr", &Reader::StartCr},
        {u"tab", &Reader::StartTab},
        {u"ptab", &Reader::StartPTab},
        {u"softHyphen", &Reader::StartSoftHyphen},
        {u"noBreakHyphen", &Reader::StartNoBreakHyphen},
        {u"sym", &Reader::StartSym},
        {u"moveFrom", &Reader::StartMoveFrom},
        {u"del", QRO_BOTH(Reader, Del)},
        {u"dir", QRO_BOTH(Reader, Dir)},
        {u"bdo", QRO_BOTH(Reader, Dir)},

        {u"pPr", QRO_BOTH(Reader, PPr)},
        {u"rPr", QRO_BOTH(Reader, RPr)},
        {u"numPr", QRO_BOTH(Reader, NumPr)},
        {u"numId", &Reader::StartNumId},
        {u"ilvl", &Reader::StartILvl},

        {u"fldChar", QRO_START(FieldReader::StartFldChar)},
        {u"fldSimple", QRO_BOTH(FieldReader, FldSimple)},
        {u"instrText", QRO_BOTH(FieldReader, InstrText)},
        {u"pgNum", QRO_START(FieldReader::StartPgNum)},
        {u"ffData", QRO_BOTH(FieldReader, FFData)},
        {u"fldData", QRO_BOTH(FieldReader, FldData)},
        {u"hyperlink", QRO_BOTH(FieldReader, Hyperlink)},

        {u"bookmarkStart", QRO_START(BookmarkReader::StartBookmarkStart)},
        {u"bookmarkEnd", QRO_START(BookmarkReader::StartBookmarkEnd)},
        {u"permStart", QRO_START(BookmarkReader::StartPermStart)},
        {u"permEnd", QRO_START(BookmarkReader::StartPermEnd)},
        {u"sdt", QRO_BOTH(ContentControlReader, Sdt)},
        {u"sdtPr", QRO_START(ContentControlReader::StartSdtPr)},
        {u"sdtEndPr", QRO_START(ContentControlReader::StartSdtPr)},
        {u"sdtContent", QRO_BOTH(ContentControlReader, SdtContent)},

        {u"altChunk", QRO_START(InsertedFileReader::StartAltChunk)},
        {u"altChunkPr", QRO_START(InsertedFileReader::StartAltChunkPr)},
        {u"matchSrc", QRO_START(InsertedFileReader::StartMatchSrc)},
        {u"subDoc", QRO_START(InsertedFileReader::StartSubDoc)},

        {u"ruby", QRO_BOTH(RubyReader, Ruby)},
        {u"rt", QRO_BOTH(RubyReader, Rt)},
        {u"rubyBase", QRO_BOTH(RubyReader, RubyBase)},
        {u"rubyAlign", QRO_START(RubyReader::StartRubyAlign)},
        {u"hps", QRO_START(RubyReader::StartHps)},
        {u"hpsRaise", QRO_START(RubyReader::StartHpsRaise)},

        {u"tbl", QRO_BOTH(TableReader, Tbl)},
        {u"tr", QRO_BOTH(TableReader, Tr)},
        {u"tc", QRO_BOTH(TableReader, Tc)},
        {u"tblGrid", QRO_BOTH(TableReader, TblGrid)},
        {u"gridCol", QRO_START(TableReader::StartGridCol)},
        {u"tblPr", QRO_BOTH(TableReader, TblPr)},
        {u"tblPrEx", QRO_BOTH(TableReader, TblPrEx)},
        {u"trPr", QRO_BOTH(TableReader, TrPr)},
        {u"tcPr", QRO_BOTH(TableReader, TcPr)},
        {u"tblLook", QRO_START(TableReader::StartTblLook)},
        {u"tblpPr", QRO_START(TableReader::StartTblPpr)},
        {u"cnfStyle", QRO_START(TableReader::StartCnfStyle)},
        {u"hidden", QRO_START(TableReader::StartHidden)},
        {u"hideMark", QRO_START(TableReader::StartHideMark)},

        {u"drawing", QRO_BOTH(DrawingReader, Drawing)},
        {u"pict", QRO_BOTH(ObjectReader, Pict)},
        {u"object", QRO_BOTH(ObjectReader, Pict)},
        {u"background", QRO_START(ObjectReader::StartBackground)},
        {u"txbxContent", QRO_BOTH(Reader, TxbxContent)},
    });
    // clang-format on
}

// Enters the names of the three drawing vocabularies. Where the start is null, the value is the
// text of the element and is complete only at its end, as in posOffset. An align element has the
// same name for both directions, so its operation depends on the positionH or positionV that was
// started around it.
void ContentFileHandler::AddDrawingElements() {
    using Reader = ContentFileHandler;
    // clang-format off
    elements_.Add(XMLVocabulary::WORDPROCESSING_DRAWING, {
        {u"inline", QRO_START(DrawingReader::StartInline)},
        {u"anchor", QRO_START(DrawingReader::StartAnchor)},
        {u"extent", QRO_START(DrawingReader::StartExtent)},
        {u"docPr", QRO_START(DrawingReader::StartDocPr)},
        {u"positionH", QRO_START(DrawingReader::StartPositionH),
                       QRO_END(DrawingReader::EndPosition)},
        {u"positionV", QRO_START(DrawingReader::StartPositionV),
                       QRO_END(DrawingReader::EndPosition)},
        {u"posOffset", nullptr, QRO_END(DrawingReader::EndPosOffset)},
        {u"pctPosHOffset", nullptr, QRO_END(DrawingReader::EndPctPosHOffset)},
        {u"pctPosVOffset", nullptr, QRO_END(DrawingReader::EndPctPosVOffset)},
        {u"sizeRelH", QRO_START(DrawingReader::StartSizeRelH),
                      QRO_END(DrawingReader::EndPosition)},
        {u"sizeRelV", QRO_START(DrawingReader::StartSizeRelV),
                      QRO_END(DrawingReader::EndPosition)},
        {u"pctWidth", nullptr, QRO_END(DrawingReader::EndPctSize)},
        {u"pctHeight", nullptr, QRO_END(DrawingReader::EndPctSize)},
        {u"align", nullptr, QRO_END(DrawingReader::EndAlign)},
        {u"wrapSquare", QRO_START(DrawingReader::StartWrapSquare)},
        {u"wrapTight", QRO_START(DrawingReader::StartWrapTight)},
        {u"wrapThrough", QRO_START(DrawingReader::StartWrapThrough)},
        {u"wrapTopAndBottom", QRO_START(DrawingReader::StartWrapTopAndBottom)},
        {u"wrapPolygon", QRO_BOTH(DrawingReader, WrapPolygon)},
        {u"start", QRO_START(DrawingReader::StartStart)},
        {u"lineTo", QRO_START(DrawingReader::StartLineTo)},
    });

    // Takes the DrawingML names that have no entry in the list below.
    elements_.AddOthers(XMLVocabulary::DRAWINGML, &Reader::StartDrawingML, &Reader::EndDrawingML);
    // Paragraphs, runs and text use the operations of the story, so text in shapes goes the same
    // way as text in the body. The properties differ in how they start, but share their ends.
    elements_.Add(XMLVocabulary::DRAWINGML, {
        {u"relIds", nullptr, QRO_END(DrawingReader::EndRelIds)},
        {u"txbx", QRO_BOTH(TextBoxReader, Txbx)},
        {u"txSp", nullptr, QRO_END(TextBoxReader::EndTxbx)},
        {u"linkedTxbx", QRO_START(TextBoxReader::StartLinkedTxbx)},
        // The text of shapes that don't come from this kind of document.
        {u"txBody", QRO_BOTH(Reader, TxbxContent)},
        {u"p", QRO_BOTH(Reader, P)},
        {u"r", QRO_BOTH(Reader, R)},
        {u"t", QRO_BOTH(Reader, T)},
        {u"br", &Reader::StartBr},
        {u"pPr", &Reader::StartDrawingPPr, &Reader::EndPPr},
        {u"rPr", &Reader::StartDrawingRPr, &Reader::EndRPr},
        // What was there before an extension took it away.
        {u"hiddenFill", &Reader::StartUnsupportedTag},
        {u"hiddenLine", &Reader::StartUnsupportedTag},
        {u"hiddenEffects", &Reader::StartUnsupportedTag},
        {u"txbxFill", &Reader::StartUnsupportedTag},
        {u"whole", &Reader::StartUnsupportedTag},
    });

    elements_.AddOthers(XMLVocabulary::VML, QRO_BOTH(DrawingReader, VML));
    // OLEObject and FieldCodes rely on the drawing that "pict" or "object" has opened. FieldCodes
    // lies inside OLEObject, so its text follows the instruction begun there.
    elements_.Add(XMLVocabulary::VML, {
        {u"textbox", nullptr, QRO_END(TextBoxReader::EndTextBox)},
        {u"background", QRO_BOTH(ObjectReader, BackgroundShape)},
        {u"OLEObject", QRO_BOTH(ObjectReader, OLEObject)},
        {u"FieldCodes", QRO_BOTH(ObjectReader, FieldCodes)},
    });
    // clang-format on
}

// Enters the names of equations. Both oMathPara and oMath lead to the same pair of operations, and
// one can contain the other, so that pair can be called nested. Runs and text are read as in the
// story, but rPr goes to the equation reader, because the properties of a math run are not those
// of a text run.
void ContentFileHandler::AddEquationElements() {
    using Reader = ContentFileHandler;
    elements_.AddOthers(XMLVocabulary::MATH, QRO_BOTH(EquationReader, Math));
    // clang-format off
    elements_.Add(XMLVocabulary::MATH, {
        {u"oMathPara", QRO_BOTH(Reader, Equation)},
        {u"oMath", QRO_BOTH(Reader, Equation)},
        {u"r", QRO_BOTH(Reader, R)},
        {u"t", QRO_BOTH(Reader, T)},
        {u"rPr", QRO_BOTH(EquationReader, RPr)},
        {u"ctrlPr", QRO_BOTH(EquationReader, CtrlPr)},
    });
    // clang-format on
}

#undef QRO_BOTH
#undef QRO_END
#undef QRO_START

}  // namespace qro_write_filter
