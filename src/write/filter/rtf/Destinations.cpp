/*
 * Holds the table that leads from a control word to the factory of its destination, and searches
 * it. The lookup has three outcomes that a caller must keep apart: no row, a row with a null
 * factory, and a row whose factory may itself still answer null. Rows either name a factory of the
 * destination's own class or use the templates here, which cover types that need nothing but the
 * context and words that stand in the text. The search is binary, so the order of the rows is part
 * of the contract and is checked when compiling.
 */
#include "write/filter/rtf/Destinations.h"

#include <algorithm>
#include <functional>
#include <iterator>

#include "write/filter/rtf/InformationText.h"
#include "write/filter/rtf/InformationTime.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/annotations/BookmarkDestination.h"
#include "write/filter/rtf/annotations/CommentDestination.h"
#include "write/filter/rtf/annotations/CommentText.h"
#include "write/filter/rtf/annotations/FieldDestination.h"
#include "write/filter/rtf/annotations/NoteDestination.h"
#include "write/filter/rtf/drawings/DetachedShapes.h"
#include "write/filter/rtf/drawings/DrawingObject.h"
#include "write/filter/rtf/drawings/ObjectDestination.h"
#include "write/filter/rtf/drawings/PictureDestination.h"
#include "write/filter/rtf/drawings/ShapeDestination.h"
#include "write/filter/rtf/drawings/ShapeProperty.h"
#include "write/filter/rtf/drawings/ShapeText.h"
#include "write/filter/rtf/formats/ColorTableDestination.h"
#include "write/filter/rtf/formats/FontTableDestination.h"
#include "write/filter/rtf/story/HeaderDestination.h"
#include "write/filter/rtf/story/NestedRowDestination.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/rtf/styles/ListDestination.h"
#include "write/filter/rtf/styles/ListLevelDestination.h"
#include "write/filter/rtf/styles/ListOverrideDestination.h"
#include "write/filter/rtf/styles/ListOverrideLevel.h"
#include "write/filter/rtf/styles/ListTextDestination.h"
#include "write/filter/rtf/styles/StyleSheetDestination.h"

namespace qro_write_filter {

namespace {

// For types whose constructor needs the context alone; the word is dropped. Where several words
// share a type and it has to know which one opened it, the type needs a factory of its own that
// takes the word. Made with Destination itself, the result ignores its words and text, yet gives a
// group such as INFO a row, so that it isn't skipped and AUTHOR or TITLE inside it can be looked
// up in turn.
template <typename T>
std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord&) {
    return std::make_unique<T>(context);
}

// What stands in the text, and goes with it.
template <DestinationFactory FACTORY>
std::unique_ptr<Destination> MakeInText(RTFContext& context, const ControlWord& word) {
    // The story is asked first, and FACTORY isn't called when it answers true. Null then has the
    // group skipped, just as for a word that makes no sense. The wrapper has the signature of a
    // factory itself, so it can go around Make as well as around a type's own factory, as the rows
    // for DO and PICT do.
    return context.GetStory().PassDeleted(context) ? nullptr : FACTORY(context, word);
}

// Not the same as a missing row: the word is known, and its group is read on by the destination
// around it. A caller therefore has to test the row before the factory and must not call a null
// one.
constexpr DestinationFactory ENTERED = nullptr;

// In the order of the words.
constexpr DestinationRow ROWS[] = {
    {RTFWord::ANNOTATION, CommentDestination::Make},
    {RTFWord::ATNAUTHOR, CommentText::Make},
    {RTFWord::ATNID, CommentText::Make},
    {RTFWord::ATNREF, CommentText::Make},
    {RTFWord::ATRFEND, CommentText::Make},
    {RTFWord::ATRFSTART, CommentText::Make},
    {RTFWord::AUTHOR, InformationText::Make},
    {RTFWord::BACKGROUND, DetachedShapes::Make},
    {RTFWord::BKMKEND, BookmarkDestination::Make},
    {RTFWord::BKMKSTART, BookmarkDestination::Make},
    {RTFWord::CATEGORY, InformationText::Make},
    {RTFWord::COLORTBL, Make<ColorTableDestination>},
    {RTFWord::COMPANY, InformationText::Make},
    {RTFWord::CREATIM, InformationTime::Make},
    {RTFWord::DO, MakeInText<Make<DrawingObject>>},
    {RTFWord::DPTXBXTEXT, ShapeText::Make},
    {RTFWord::FFL, FieldDestination::MakeFormEntry},
    {RTFWord::FIELD, Make<FieldDestination>},
    {RTFWord::FLDINST, FieldDestination::MakeInstruction},
    {RTFWord::FLDRSLT, FieldDestination::MakeResult},
    {RTFWord::FONTTBL, Make<FontTableDestination>},
    {RTFWord::FOOTER, HeaderDestination::Make},
    {RTFWord::FOOTERF, HeaderDestination::Make},
    {RTFWord::FOOTERL, HeaderDestination::Make},
    {RTFWord::FOOTERR, HeaderDestination::Make},
    {RTFWord::FOOTNOTE, MakeInText<NoteDestination::Make>},
    {RTFWord::FORMFIELD, FieldDestination::MakeFormField},
    {RTFWord::HEADER, HeaderDestination::Make},
    {RTFWord::HEADERF, HeaderDestination::Make},
    {RTFWord::HEADERL, HeaderDestination::Make},
    {RTFWord::HEADERR, HeaderDestination::Make},
    {RTFWord::HLINKBASE, InformationText::Make},
    {RTFWord::INFO, Make<Destination>},
    {RTFWord::KEYWORDS, InformationText::Make},
    {RTFWord::LEVELNUMBERS, ListLevelDestination::MakeText},
    {RTFWord::LEVELTEXT, ListLevelDestination::MakeText},
    {RTFWord::LFOLEVEL, ListOverrideLevel::Make},
    {RTFWord::LIST, Make<ListDestination>},
    {RTFWord::LISTLEVEL, ListLevelDestination::Make},
    {RTFWord::LISTOVERRIDE, Make<ListOverrideDestination>},
    {RTFWord::LISTOVERRIDETABLE, Make<Destination>},
    {RTFWord::LISTPICTURE, DetachedShapes::Make},
    {RTFWord::LISTTABLE, Make<Destination>},
    {RTFWord::LISTTEXT, Make<ListTextDestination>},
    {RTFWord::MANAGER, InformationText::Make},
    {RTFWord::MMATHPICT, ENTERED},
    {RTFWord::NESTTABLEPROPS, Make<NestedRowDestination>},
    {RTFWord::OBJCLASS, ObjectDestination::MakeClass},
    {RTFWord::OBJDATA, ObjectDestination::MakeData},
    {RTFWord::OBJECT, MakeInText<Make<ObjectDestination>>},
    {RTFWord::OPERATOR, InformationText::Make},
    {RTFWord::PICPROP, Make<Destination>},
    {RTFWord::PICT, MakeInText<PictureDestination::Make>},
    {RTFWord::PNTEXT, Make<ListTextDestination>},
    {RTFWord::RESULT, ObjectDestination::MakeResult},
    {RTFWord::REVTIM, InformationTime::Make},
    {RTFWord::SHP, MakeInText<ShapeDestination::Make>},
    {RTFWord::SHPGRP, MakeInText<ShapeDestination::Make>},
    {RTFWord::SHPINST, ENTERED},
    {RTFWord::SHPPICT, ENTERED},
    {RTFWord::SHPTXT, ShapeText::Make},
    {RTFWord::SN, ShapeProperty::MakeText},
    {RTFWord::SP, Make<ShapeProperty>},
    {RTFWord::STYLESHEET, Make<StyleSheetDestination>},
    {RTFWord::SUBJECT, InformationText::Make},
    {RTFWord::SV, ShapeProperty::MakeText},
    {RTFWord::TITLE, InformationText::Make},
    {RTFWord::UD, ENTERED},
    {RTFWord::UPR, ENTERED},
};

// FindDestinationRow halves the table by this order, so a row in the wrong place could hide itself
// or others. What counts is the order of the values of RTFWord, not the spelling. Two rows for one
// word would pass this test, and the search would then answer the first of them.
static_assert(std::ranges::is_sorted(ROWS, std::ranges::less(), &DestinationRow::word));

}  // namespace

// The row lies in a constant array, so the pointer stays valid and belongs to nobody.
const DestinationRow* FindDestinationRow(RTFWord word) {
    const auto* row = std::ranges::lower_bound(ROWS, word, {}, &DestinationRow::word);
    // The search gives the first row that isn't below the word. For a word that would stand
    // between DO and DPTXBXTEXT that is the row of DPTXBXTEXT, and the comparison turns it into
    // null. Behind the last row there is nothing to compare, so the end is tested first.
    return row != std::end(ROWS) && row->word == word ? row : nullptr;
}

}  // namespace qro_write_filter
