/*
 * Runs nearly the whole command set of the two host facades, with ordinary, strange and drawn
 * arguments, against small documents. A table holds each command as a name and a function that
 * makes up its arguments by type, so the tests only loop over it. They check that a document stays
 * sound, that undoing gives back the same description, that commands are refused where no document
 * is ready, and that they can run beside drawing, layout and saves. Tests that compare
 * descriptions take everything back after each command, as the next one starts from that state.
 */
#include <algorithm>
#include <atomic>
#include <chrono>
#include <functional>
#include <iterator>
#include <limits>
#include <random>
#include <thread>

#include <gtest/gtest.h>

#include "common/HyperlinkInfo.h"
#include "common/Params.h"
#include "common/colors/Color.h"
#include "ctrl/actions/PackParams.h"
#include "drawing/model/AutoShape.h"
#include "math/model/MathPlainNodes.h"
#include "support/DocumentState.h"
#include "support/EditedDocument.h"
#include "support/EquationWriter.h"
#include "support/RecordingCanvas.h"
#include "support/SampleDocument.h"
#include "support/TemporaryFolder.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/fields/TOCInfo.h"
#include "write/ctrl/layout/query/ShapeInfo.h"
#include "write/ctrl/navigation/GoToTarget.h"
#include "write/ctrl/queries/ContentsQueries.h"
#include "write/ctrl/queries/PageHyperlinks.h"
#include "write/ctrl/queries/TableFormatStatus.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentInfo.h"
#include "write/model/annotations/Note.h"

using namespace qro_write_ctrl;
using qro_ctrl::NativeInterface;
using test_support::EditedDocument;

namespace {

// What commands are given: each number, length, switch and text of theirs is the one from here.
// With a seed, numbers, lengths and switches are drawn, so that a wild one stands beside good ones.
struct Arguments {
    int number;
    float length;
    bool flag;
    std::string text;
    // 0 hands out the values above as they are. Any other seed replaces number, length and flag
    // before each argument, while the text stays.
    unsigned int seed = 0;
};

// Leaves the seed at 0, so these values are given unchanged. Loops that count the seed up
// therefore start with one ordinary run.
const Arguments ORDINARY = {1, 100, true, "text"};
const Arguments STRANGE[] = {
    {-1, -1, false, ""},
    {std::numeric_limits<int>::max(), std::numeric_limits<float>::quiet_NaN(), true, "\xFF/"},
    {std::numeric_limits<int>::min(), std::numeric_limits<float>::infinity(), false, "\"\\*{"},
};

// Values that live as long as a command runs.
class ArgumentSource {
public:
    // The UTF-16 text is made byte by byte, without decoding: "text" becomes four units, and the
    // byte 0xFF becomes 0xFFFF where char is signed. The generator starts from the seed, so the
    // same seed gives the same series.
    explicit ArgumentSource(const Arguments& arguments)
        : arguments_(arguments),
          text16_(arguments.text.begin(), arguments.text.end()),
          random_(arguments.seed) {}

    // Picks a value by the type of the parameter, which may be a reference. Texts, the canvas and
    // records are therefore handed out from storage that outlives the call to Give(). A source has
    // to live until the command has returned.
    template <typename Argument>
    Argument Give() {
        // Drawn anew for each argument, so one call can mix a good number with a wild one. As C++
        // leaves open in which order the arguments of a call are evaluated, which parameter gets
        // which draw may differ between compilers.
        if (arguments_.seed > 0)
            Draw();
        using Value = std::remove_cvref_t<Argument>;
        // The order of the cases matters. bool is arithmetic too and would otherwise be given the
        // number, and the two text pointers must be caught before the case that answers null for
        // other pointers. Enums get the number by a cast, so -1 or the largest int arrives as a
        // value that may have no enumerator.
        if constexpr (std::is_same_v<Value, bool>)
            return arguments_.flag;
        else if constexpr (std::is_arithmetic_v<Value> && std::is_floating_point_v<Value>)
            return arguments_.length;
        else if constexpr (std::is_arithmetic_v<Value> || std::is_enum_v<Value>)
            return static_cast<Value>(arguments_.number);
        else if constexpr (std::is_same_v<Value, std::string>)
            return arguments_.text;
        else if constexpr (std::is_same_v<Value, std::u16string>)
            return text16_;
        else if constexpr (std::is_same_v<Value, const std::string*>)
            return arguments_.flag ? &arguments_.text : nullptr;
        else if constexpr (std::is_same_v<Value, const std::u16string*>)
            return arguments_.flag ? &text16_ : nullptr;
        else if constexpr (std::is_same_v<Value, qro_renderer::Canvas>)
            return canvas_;
        else if constexpr (std::is_pointer_v<Value>)
            return nullptr;
        else
            return GetRecord<Value>();
    }

private:
    void Draw() {
        using Numbers = std::numeric_limits<int>;
        using Lengths = std::numeric_limits<float>;
        // Small numbers come up most, since they are likely to be valid as an index or an enum
        // value. The others lie at or beyond borders: 65536 no longer fits into 16 bits, and the
        // last two are the ends of int.
        constexpr int NUMBERS[] = {
            0, 1, 2, 3, 4, 5, 6, 7, 40, -1, 65536, Numbers::max(), Numbers::min()};
        constexpr float LENGTHS[] = {0,
                                     1,
                                     2.5f,
                                     100,
                                     1440,
                                     -1000,
                                     1e6f,
                                     1e30f,
                                     -1e30f,
                                     Lengths::quiet_NaN(),
                                     Lengths::infinity()};
        // Each draw takes three numbers from the generator, whatever the argument's type is, so
        // the series doesn't depend on which kind of value was asked for.
        arguments_.number = NUMBERS[random_() % std::size(NUMBERS)];
        arguments_.length = LENGTHS[random_() % std::size(LENGTHS)];
        arguments_.flag = random_() % 2 == 0;
    }

    template <typename Value>
    Value& GetRecord() {
        // One record per type and thread, because the host's two threads run commands at the same
        // time in one test. It is reset on each call, so nothing a command wrote into it reaches
        // the next. Two parameters of the same type in one call share the object.
        thread_local Value record;
        return record = Value();
    }

    Arguments arguments_;
    std::u16string text16_;
    std::minstd_rand random_;
    RecordingCanvas canvas_;
};

// A command of either facade, or a question. It answers whether it did anything, or had an answer.
struct Command {
    // Shown when a check fails, and also the means by which isQuestion() tells questions from
    // commands.
    const char* name;
    // Can be run repeatedly: the arguments are made afresh inside, so equal Arguments lead to
    // equal values.
    std::function<bool(EditedDocument&, int docId, const Arguments&)> run;
};

// The refusal is what it answers without a document, where that isn't the type's own "nothing".
template <typename Result, typename Call, typename... Refusal>
bool isDone(const Call& call, const Refusal&... refusal) {
    // A command without a result counts as not done. Its refusal can't be seen here, only in the
    // document and the events sent to the host.
    if constexpr (std::is_void_v<Result>) {
        call();
        return false;
    } else {
        const Result result = call();
        // Comes before the check for empty(), so an optional that holds an empty value still
        // counts as an answer.
        if constexpr (requires { result.has_value(); })
            return result.has_value();
        else if constexpr (requires { result.empty(); })
            return !result.empty();
        else
            return result != Result(refusal...);
    }
}

template <typename Result, typename... Values, typename... Refusal>
Command makeCommand(const char* name, Result (NativeInterface::*method)(int, int, Values...),
                    Refusal... refusal) {
    // Methods of the common facade take a leading 0 and then the document id. Result is named
    // explicitly, as isDone() can't deduce it from the call.
    return {
        name, [=](EditedDocument& document, int docId, const Arguments& arguments) {
            ArgumentSource source(arguments);
            return isDone<Result>(
                [&] { return (document.interface.*method)(0, docId, source.Give<Values>()...); },
                refusal...);
        }};
}

template <typename Result, typename... Values, typename... Refusal>
Command makeCommand(const char* name, Result (WriteNativeInterface::*method)(int, Values...),
                    Refusal... refusal) {
    // The same for the facade of the write module, whose methods take the document id first. The
    // facade is looked up on each run, and the cast relies on module 0 being the write module.
    return {name, [=](EditedDocument& document, int docId, const Arguments& arguments) {
                ArgumentSource source(arguments);
                auto& facade = static_cast<WriteNativeInterface&>(
                    *document.interface.GetModuleNativeInterface(0));
                return isDone<Result>(
                    [&] { return (facade.*method)(docId, source.Give<Values>()...); }, refusal...);
            }};
}

// Its arguments come in a list.
bool paste(EditedDocument& document, int docId, const Arguments& arguments) {
    ArgumentSource values(arguments);
    // Held in named variables, since the list is given the address of source, which has to be
    // valid until PasteContents() returns. As separate statements, these three draws have a fixed
    // order.
    const int source = values.Give<int>();
    const auto text = values.Give<std::u16string>();
    const int length = values.Give<int>();
    qro_common::Params params = qro_ctrl::packParams(docId, &source, text, length);
    return document.interface.PasteContents(0, params);
}

// The name serves as text and as method, so both stay alike. The comma comes only with a refusal:
// COMMON(Undo) passes two arguments to makeCommand(), WORD(GetCommentIndex, -1) three. The class
// in the method's type selects the overload.
#define COMMON(name, ...) makeCommand(#name, &NativeInterface::name __VA_OPT__(, ) __VA_ARGS__)
#define WORD(name, ...) makeCommand(#name, &WriteNativeInterface::name __VA_OPT__(, ) __VA_ARGS__)

// clang-format off
const Command COMMANDS[] = {
    COMMON(Password), COMMON(Draw), COMMON(MoveBy), COMMON(MoveTo), COMMON(InformPosition),
    COMMON(SelectPosition), COMMON(ChangeZoom), COMMON(InsertText), COMMON(RemoveText),
    COMMON(Undo), COMMON(Redo), COMMON(CopyContents), COMMON(CutContents), COMMON(ChangeBold),
    COMMON(ChangeItalic), COMMON(ChangeUnderline), COMMON(ChangeVertAlign),
    COMMON(ChangeAllCaps), COMMON(ChangeSmallCaps), COMMON(ChangeStrike),
    COMMON(ChangeDoubleStrike), COMMON(ChangeOutline), COMMON(ChangeShadow),
    COMMON(ChangeEmboss), COMMON(ChangeEmphasis), COMMON(ChangeImprint),
    COMMON(ChangeFontColor), COMMON(ChangeHighlightColor), COMMON(ChangeFontName),
    COMMON(ChangeFontSize), COMMON(IncreaseFontSize), COMMON(DecreaseFontSize),
    COMMON(ChangeFontSpacing), COMMON(IncreaseFontSpacing), COMMON(DecreaseFontSpacing),
    COMMON(ChangeFontPosition), COMMON(IncreaseFontPosition), COMMON(DecreaseFontPosition),
    COMMON(ChangeFontWidth), COMMON(IncreaseFontWidth), COMMON(DecreaseFontWidth),
    COMMON(CopyFormat), COMMON(PasteFormat), COMMON(ChangeParagraphAlign),
    COMMON(ChangeParagraphDirection), COMMON(ChangeParagraphSpacingAfter),
    COMMON(ChangeParagraphSpacingBefore), COMMON(ChangeParagraphSpacingLine),
    COMMON(ChangeMargin), COMMON(Indent), COMMON(Outdent), COMMON(SelectWord),
    COMMON(SelectParagraph), COMMON(SelectAll), COMMON(Navigate), COMMON(GoToWhatNumber),
    COMMON(ChangeDisplayFormattingMarks), COMMON(InsertPicture), COMMON(ChangePicture),
    COMMON(InsertAutoShape), COMMON(InsertChart), COMMON(InsertScribbleShape),
    COMMON(InsertScribbleShapeEx), COMMON(AddTextInShape), COMMON(EditTextInShape),
    COMMON(AlignShape), COMMON(DistributeShape), COMMON(ChangeShapeLockAspectRatio),
    COMMON(ChangeShapeStyle), COMMON(ChangeShapePresetStyle), COMMON(ChangeShapeFillColor),
    COMMON(ChangeShapeFillGradient), COMMON(ChangeShapeFillGradientByIndex),
    COMMON(ChangeShapeFillGradientByIndexEx), COMMON(ChangeShapeFillLinearGradient),
    COMMON(ChangeShapeFillGradientStopsByIndex), COMMON(ChangeShapeFillImage),
    COMMON(ClearShapeFill), COMMON(ChangeShapeLineColor), COMMON(ChangeShapeLineWidth),
    COMMON(ChangeShapeLineStyle), COMMON(ChangeShapeLineEnd), COMMON(ChangeShapeLineStartArrow),
    COMMON(ChangeShapeLineEndArrow), COMMON(ChangeShapeLinePairArrow),
    COMMON(ChangeShapeLineGradient), COMMON(ChangeShapeLineGradientByIndex),
    COMMON(ChangeShapeLineLinearGradient), COMMON(ChangeShapeLineGradientStopsByIndex),
    COMMON(ClearShapeLine), COMMON(ChangeShapeInnerShadow), COMMON(ChangeShapeOuterShadow),
    COMMON(ChangeShapeGlow), COMMON(ChangeShapeReflection), COMMON(ChangeShapeSoftEdge),
    COMMON(ClearShapeInnerShadow), COMMON(ClearShapeOuterShadow), COMMON(ClearShapeGlow),
    COMMON(ClearShapeReflection), COMMON(ClearShapeSoftEdge), COMMON(ClearShapeBevel),
    COMMON(ChangeImageEffect), COMMON(ChangeImageStyle), COMMON(ChangeImageSourceRectangle),
    COMMON(ChangeImageEffectsGrayscale), COMMON(ChangeImageEffectsBiLevel),
    COMMON(ChangeImageEffectsDuotone), COMMON(ChangeImageEffectsLuminance),
    COMMON(ClearImageEffects), COMMON(CompressPictures), COMMON(ChangeChartFormat),
    COMMON(ChangeChartType), COMMON(SwitchChartRowColumnData), COMMON(ChangeChartElement),
    COMMON(ChangeChartColor), COMMON(ChangeChartLayout), COMMON(ChangeChartStyle),
    COMMON(GetChartData), COMMON(SetChartData), COMMON(GetChartElementStatus),
    COMMON(GetChartTitleProperty), COMMON(SetChartTitleProperty), COMMON(SetChartDataLabel),
    COMMON(SetChartAxis), COMMON(SetChartLegend), COMMON(GetChartQuickLayoutTileImage),
    COMMON(GetChartSeriesChangeColorTileImage), COMMON(GetChartStyleTileImage),
    WORD(Layout), WORD(ChangePage), WORD(MoveSelection), WORD(MoveSelectionHandler),
    WORD(SelectShape), WORD(SelectIntersectedShapes), WORD(SelectTable), WORD(SelectCell),
    WORD(MoveToSelectionWordStart), WORD(SelectNextWord), WORD(RemoveSelection),
    WORD(ReplaceText), WORD(ProcessSpecialKey), WORD(Find), WORD(Replace),
    WORD(ReplaceSelectedWord), WORD(ReplaceAll), WORD(ChangeParagraphStyle),
    WORD(ChangeParagraphDropCap), WORD(ChangeParagraphOutlineLevel), WORD(ChangeRunFormat),
    WORD(ChangeParagraphFormat), WORD(ApplyList), WORD(ChangeColumns),
    WORD(ChangeColumnsSeperater), WORD(ChangeColumnProperties), WORD(ChangeSectionDirection),
    WORD(InsertPageBreak), WORD(InsertColumnBreak), WORD(InsertNextPageSectionBreak),
    WORD(InsertSamePageSectionBreak), WORD(InsertEvenPageSectionBreak),
    WORD(InsertOddPageSectionBreak), WORD(ChangePageInfo), WORD(ChangePageSize),
    WORD(ChangePageMargin), WORD(ChangePageOrientation), WORD(ChangePageBorder),
    WORD(ChangeHeaderFooterOption), WORD(ChangeTextFlow), WORD(EnableHeaderFooter),
    WORD(ApplyPageNumber), WORD(InsertTextWaterMark), WORD(InsertPictureWaterMark),
    WORD(RemoveWaterMark), WORD(InsertTable), WORD(InsertRowAbove), WORD(InsertRowBelow),
    WORD(InsertColumnLeft), WORD(InsertColumnRight), WORD(DeleteRow), WORD(DeleteColumn),
    WORD(DeleteTable), WORD(MergeCells), WORD(SplitCells), WORD(DistributeTableRows),
    WORD(DistributeTableColumns), WORD(ChangeTableDirection), WORD(ChangeTableStyle),
    WORD(ChangeTableStyleOption), WORD(ChangeCellShadeColor), WORD(ChangeCellBorder),
    WORD(ChangeCellAlignment), WORD(ChangeTableCellOptions), WORD(ChangeTableBounds),
    WORD(ResizeTableRowHeight), WORD(ResizeTableColumnWidth), WORD(ChangeShapeInlinePosition),
    WORD(ChangeShapeBounds), WORD(ChangeShapeRotation), WORD(PositionShapeWithTextWrapping),
    WORD(ChangeShapeWrapType), WORD(ChangeShapeZIndex), WORD(ChangeShapeGrouping),
    WORD(ChangeShapeUngrouping), WORD(ChangeTextBoxVAlign), WORD(ChangeTextBoxTextFlow),
    WORD(RemoveShape), WORD(RemoveScribbleShape), WORD(InsertOleData), WORD(InsertEndnote),
    WORD(InsertFootnote), WORD(ChangeNotes), WORD(InsertComment), WORD(ModifyComment),
    WORD(DeleteComment), WORD(InsertBookmark), WORD(DeleteBookmark), WORD(GoToBookmark),
    WORD(InsertHyperlinkInfo), WORD(UpdateHyperlinkInfo), WORD(DeleteHyperlink),
    WORD(FindHyperlinkFormatAndInsert), WORD(InsertTitleHyperlink),
    WORD(InsertBookmarkHyperlink), WORD(ToggleField), WORD(UpdateField),
    WORD(InsertFieldCharacter), WORD(InsertFieldNumber), WORD(InsertFieldDateTime),
    WORD(InsertFieldInfo), WORD(InsertFieldDocProperty), WORD(InsertFieldRef),
    WORD(InsertFieldPageRef), WORD(InsertFieldNoteRef), WORD(InsertTOC), WORD(UpdateTOC),
    WORD(SelectTOC), WORD(RemoveTOC), WORD(DrawPage), WORD(DrawShape), WORD(DrawOverlayShape),
    WORD(DrawFrame), WORD(DrawPreviewTable), WORD(DrawPreviewList),
    WORD(GetTotalPageCount), WORD(GetCurrentPage), WORD(GetPageBounds), WORD(GetLayoutBounds),
    WORD(GetContainerLayoutHeight), WORD(GetPageBoundsListInScreen),
    WORD(GetActiveSectionProperties), WORD(GetHeaderFooterOptionStatus), WORD(HasCaret),
    WORD(HasSelection), WORD(GetSelectionType), WORD(IsCaretInBody), WORD(IsCaretInNote),
    WORD(IsCaretInTable), WORD(IsHeaderFooterMode), WORD(IsFocusedTextBox),
    WORD(IsShapeSelected), WORD(GetStoryType), WORD(GetStoryLength), WORD(GetRange),
    WORD(GetInformedRange), WORD(SetRange), WORD(ChangeRangeForInputOnShape),
    WORD(MoveToDotOrMark), WORD(IsTopFirstLine), WORD(IsTopLastLine), WORD(IsCaretVisible),
    WORD(GetCaretBounds), WORD(GetModifiedBounds), WORD(ModelToScreen),
    WORD(GetLineContentWidth), WORD(ScreenToModel), WORD(CheckSelectionType),
    WORD(CheckHyperlink), WORD(GetAdjustedCaretLocation), WORD(CheckShape),
    WORD(GetSelectedShapeInfo), WORD(UpdateSelectedShapeInfo), WORD(GetText),
    WORD(GetTextInBody), WORD(GetSelectedText), WORD(GetCharOnCaret), WORD(GetWhitespaceRange),
    WORD(IsModificableForSelectedText), WORD(AdjustDeleteRange), WORD(CanUndo), WORD(CanRedo),
    WORD(CanApplyDropCap), WORD(GetChangeColumnApplyToList), WORD(CanDoGroupingShapes),
    WORD(CanDoUngroupingShapes), WORD(GetKindOfGroupShape), WORD(CanEditTable),
    WORD(CanInsertTextbox), WORD(CanInsertTable), WORD(CanInsertRows), WORD(HasClipFormat),
    WORD(IsAllFindItemVisited), WORD(IsFindInfoChanged), WORD(IsInFirstFindItem),
    WORD(IsInLastFindItem), WORD(GetFindTotalCount), WORD(ResetFindContext),
    WORD(ResetFindItemVisitedInfo), WORD(GoToFindStartRange), WORD(GetDocInfo),
    WORD(SetDocInfo), WORD(GetStyleList), WORD(GetBulletedNumberingList),
    WORD(GetNumberedNumberingList), WORD(GetMultiLevelNumberingList), WORD(RefreshFormatStatus),
    WORD(GetScrollInfo), WORD(CanCellsBeMerged), WORD(CanCellsBeSplitted), WORD(CanInsertCols),
    WORD(HasClipContents), WORD(GetClipContents), WORD(GetCopiedShapeInfo),
    WORD(GetTableFormatStatus), WORD(GetCellFormatStatus), WORD(CheckTableHandler),
    WORD(UpdateTableHandler), WORD(GetTableHandlerBoundsList), WORD(GetChartFormIndexes),
    WORD(GetChartDataLabel), WORD(GetChartAxis), WORD(GetChartLegend),
    WORD(GetActiveDocumentProperties),
    COMMON(ChangeShapeInnerShadowByIndex), COMMON(ChangeShapeOuterShadowByIndex),
    COMMON(ChangeShapeGlowByIndex), COMMON(ChangeShapeReflectionByIndex),
    COMMON(ChangeShapeSoftEdgeByIndex), COMMON(ChangeShapeTopBevelByIndex),
    COMMON(ChangeShapeBottomBevelByIndex), COMMON(ChangeImageEffectsBiLevelDefault),
    COMMON(ChangeImageEffectsSepia), COMMON(ChangeImageEffectsDuotoneByIndex),
    WORD(GetShapeImageSourceRectangle), WORD(GetImageSourceRectangle), WORD(GetBrightness),
    WORD(GetContrast), WORD(IsGrayscale), WORD(IsBiLevel), WORD(IsSepia),
    WORD(IsImageEffectsNone), WORD(Is3DShape), WORD(IsContained3DShape), WORD(DrawShapeGradient),
    WORD(GetWaterMarkInfo), WORD(WriteSelectedOleData), WORD(ChangeTableProperties),
    WORD(IsHyperlink), WORD(GetHyperlinkInfo), WORD(VisitHyperlink), WORD(MakePageHyperlinkInfos),
    WORD(FindTitleParagraphInfos), WORD(IsTOCExist), WORD(IsTOCEntryExist),
    WORD(GetCurrentTOCInfo), WORD(IsComment), WORD(GetCommentNames), WORD(GetCommentInfo),
    WORD(GetBookmarkNames), WORD(GetCommentIndex, -1), WORD(GetChar, u'\n'),
    WORD(GetChartColorIndex, -1), WORD(GetChartStyleIndex, -1), WORD(GetChartTypeIndex, -1),
    WORD(GetShapeGradientType, -1), WORD(GetShapeGradientAngle, -1),
    WORD(GetShapeGradientIndex, -1), WORD(GetGradientType, -1), WORD(GetGradientAngle, -1),
    WORD(GetGradientIndex, -1), WORD(IsDontcareImageSourceRectangle, true),
    WORD(IsDontcareBrightness, true), WORD(IsDontcareContrast, true), WORD(GetTopBevelIndex, -1),
    WORD(GetBottomBevelIndex, -1), WORD(GetDuotoneIndex, -1), WORD(ChangeShapeAdjustValues, true),
    WORD(GetFittedZoomAtScreen, WriteDocumentView::MINIMUM_ZOOM), WORD(SetCaretBlink),
    WORD(GetDocumentViewBackgroundColor), COMMON(UpdateChart), {"PasteContents", paste},
};
// clang-format on

#undef COMMON
#undef WORD

// A document with a line of text, a table of two rows and a shape. The selections in the tests are
// plain offsets into it, so a change to the text built here has to be carried over to them.
class HostCommandsTest : public testing::Test {
protected:
    HostCommandsTest() {
        document.builder.SetSectionProperties({});
        // Twenty characters and a break take 0 to 20, so the table starts at 21. A row is "left"
        // and "right" with a mark each, 5 + 6, and one more place for its end. Two rows of 12
        // reach up to 45, where the paragraph with the shape begins.
        document.builder.AddParagraph(u"some words to select");
        document.builder.BeginTable(-1, {2000, 2000});
        for (int row = 0; row < 2; ++row) {
            document.builder.BeginRow();
            document.builder.AddCell(u"left");
            document.builder.AddCell(u"right");
            document.builder.EndRow();
        }
        document.builder.EndTable();
        document.builder.BeginParagraph();
        // Kept because a shape selection needs the id besides the offsets.
        shapeId = document.builder.AddShape(1000, 500).GetShapeId();
        document.builder.EndParagraph();
        document.Open();
    }

    void Select(WriteSelection::Type type, int start, int end) {
        document.Select(start, end);
        WriteSelection& selection = document.session.GetSelection();
        // The type is set after the range. For text, tables and cells these two are enough.
        selection.SetType(type);
        if (type != WriteSelection::SHAPES)
            return;
        // Selected shapes need more: a focus range that names the shape, and an entry in the list
        // of selected shapes. The range is copied first, because clearing the ranges removes the
        // one it is taken from.
        Range shape = *selection.GetFocusRange();
        shape.shapeId = shapeId;
        shape.containerIndex = 0;
        selection.ClearAllRanges();
        selection.AddRange(new Range(shape), true);
        selection.GetSelectedShapes().push_back(std::make_unique<Range>(shape));
    }

    // Every command, and whatever it is given, changes nothing and says so.
    void ExpectRefusals(int docId) {
        for (const Command& command : COMMANDS) {
            // Only the answers are checked here. Whether the document stayed the same is for the
            // caller to compare, which also covers the commands without a result.
            for (const Arguments& arguments : {ORDINARY, STRANGE[0]})
                EXPECT_FALSE(command.run(document, docId, arguments)) << command.name;
        }
    }

    EditedDocument document;
    int shapeId = -1;
};

// Whatever is selected, and whatever they are given.
TEST_F(HostCommandsTest, LeaveASoundDocumentAndCanBeUndone) {
    // Taken once, before the first command. All later states are compared with it, so each command
    // has to be undone completely.
    const std::string before = test_support::DescribeDocument(document.session);
    const int docId = document.session.GetDocumentId();
    const struct {
        WriteSelection::Type type;
        int start;
        int end;
    } selections[] = {
        {WriteSelection::TEXT, 7, 7},     {WriteSelection::TEXT, 30, 2},
        {WriteSelection::TABLE, 21, 45},  {WriteSelection::CELLS, 21, 26},
        {WriteSelection::SHAPES, 45, 46},
    };
    for (const auto& [type, start, end] : selections) {
        for (const Command& command : COMMANDS) {
            for (const Arguments& arguments : {ORDINARY, STRANGE[0], STRANGE[1], STRANGE[2]}) {
                SCOPED_TRACE(std::string(command.name) + " with " +
                             std::to_string(arguments.number) + " on " + std::to_string(type));
                // Selected anew for each run, since the command before may have moved the
                // selection or removed it.
                Select(type, start, end);
                // The answer isn't looked at: with such arguments a command may do its work or
                // refuse, as long as the document holds.
                command.run(document, docId, arguments);
                const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
                // Checked before the undo, which might otherwise repair a broken tree and hide it.
                EXPECT_EQ(test_support::FindBrokenNode(body), "");
                // The count covers all steps the command left, and commands that changed nothing
                // leave none to undo.
                if (const int count = document.interface.GetUndoCount(0, docId))
                    document.interface.Undo(0, docId, count, true);
                const std::string after = test_support::DescribeDocument(document.session);
                // Ends the test at the first difference, because later commands would be measured
                // against a state that is already wrong.
                ASSERT_EQ(test_support::FindDifference(before, after), "");
            }
        }
    }
}

TEST_F(HostCommandsTest, AreRefusedWithoutADocument) {
    const std::string before = document.Describe();
    // Empties the list of events from opening the document, so that whatever the next Take()
    // returns was sent by the refused commands.
    document.interface.notifier.Take();
    ExpectRefusals(-1);
    EXPECT_EQ(document.interface.notifier.Take(), std::vector<test_support::HostEvent>());
    EXPECT_EQ(document.Describe(), before);

    // A filter is still at it.
    {
        // The guard lasts as long as the block. While it holds, the document's own id is refused
        // like an unknown one, and it is released before the description is taken.
        const qro_filter::DocumentSession::WorkerGuard import(document.session,
                                                              qro_filter::DocumentSession::IMPORT);
        ExpectRefusals(document.session.GetDocumentId());
    }
    EXPECT_EQ(document.Describe(), before);

    // Read before the document is closed. Afterwards the id has the form of a good one but leads
    // to no document.
    const int docId = document.session.GetDocumentId();
    document.interface.Close(0, docId);
    ExpectRefusals(docId);
}

// Goes by the start of the name alone: "GetText" and "CheckShape" count, "ChangeBold" and
// "InsertTable" don't. A command that edits must not get a name with one of these starts, or the
// drawing thread would run it as well.
bool isQuestion(std::string_view name) {
    return std::ranges::any_of(
        std::initializer_list<std::string_view>{"Get", "Is", "Can", "Has", "Check"},
        [name](std::string_view start) { return name.starts_with(start); });
}

// One thread of the host gives commands, while another one draws the screen and asks what its
// toolbars show. Pages are made and the document is saved meanwhile.
TEST(HostCommandsThreadsTest, WorkBesideLayoutAndSaves) {
    // Declared before the document, so it is destroyed after it and the storage path exists as
    // long as the session does.
    const test_support::TemporaryFolder folder;
    EditedDocument document;
    document.session.SetStoragePath(folder.GetPath());
    test_support::AddChapters(document.builder, 12);
    document.session.OnDocumentOpenSuccessed();
    document.session.GetDocumentView()->SetSize(600, 800);
    // Asks for a layout before the second thread starts to draw and to ask.
    document.Run(ActionId::LAYOUT, true, 0);

    const int docId = document.session.GetDocumentId();
    std::atomic<bool> ended = false;
    // Uses the document by reference, so it has to be joined before the document goes. It gives
    // only ORDINARY, whose seed is 0, and shares no argument source with the other thread.
    std::thread screen([&] {
        RecordingCanvas canvas;
        while (!ended) {
            for (const Command& command : COMMANDS) {
                if (isQuestion(command.name))
                    command.run(document, docId, ORDINARY);
            }
            document.interface.Draw(0, docId, canvas, 0, 0, 600, 800, 600, 800);
            // Leaves the commands room between two rounds of questions and drawing.
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    });
    Arguments arguments = ORDINARY;
    for (const Command& command : COMMANDS) {
        // The start moves with the seed from 0 to at most 399 while the end stays at 410, so at
        // least 11 places are selected at first. Nothing is taken back here, and the changes of
        // the commands pile up.
        document.Select(static_cast<int>(arguments.seed % 400), 410);
        command.run(document, docId, arguments);
        const int format = qro_write_filter::WriteExportFilterFactory::DOCX;
        // The seed is counted up first and then tested, so a save follows the 16th command, the
        // 32nd and so on. This has to stay an EXPECT: an ASSERT would leave the test before
        // join(), and a thread destroyed while joinable ends the program.
        if (++arguments.seed % 16 == 0)
            EXPECT_TRUE(document.Run(ActionId::SAVE, folder.GetPath("saved.docx"), format));
    }
    ended = true;
    screen.join();
}

// A document with text in every place that can have some.
class EveryPlaceTest : public testing::Test {
protected:
    // A selection by story and offsets. shapeId is set only for text inside a shape and is -1
    // elsewhere.
    struct Place {
        const char* name;
        int storyId;
        int start;
        int end;
        int shapeId = -1;
    };

    EveryPlaceTest() {
        test_support::DocumentBuilder& builder = document.builder;
        qro_write::SectionProperties section;
        const int header = builder.AddStory(qro_text::NODE_HEADER, u"header").GetId();
        // The header is set in the properties before they go to the builder, which is why its
        // story is made first.
        section.SetDefaultHeader(header);
        builder.SetSectionProperties(section);
        builder.BeginParagraph();
        builder.AddText(u"some words");
        const int comment = builder.AddComment(u"comment", 5).GetId();
        const int note = builder.AddFootnote(u"note").GetId();
        builder.EndParagraph();
        builder.BeginParagraph();
        qro_drawing::AutoShape& box = builder.AddShape(2000, 1000);
        const int boxed = builder.AddTextBox(box, u"boxed").GetId();
        builder.EndParagraph();
        // The size of the body before the equation's paragraph is begun, and so the offset at
        // which that paragraph starts. It has to be taken exactly here, after the paragraph before
        // it was ended.
        const int equation = static_cast<int>(GetBody().GetRootNode()->GetSize());
        test_support::EquationWriter(builder.BeginParagraph()).Add<qro_math::MathNode>(u"abc");
        builder.EndParagraph();
        builder.AddParagraph(u"end");
        document.Open();

        const int body = GetBody().GetId();
        const auto last = static_cast<int>(GetBody().GetRootNode()->GetSize());
        // The last three places don't exist: behind the end, before the start, and in a story with
        // an id that no text here has. Commands must cope with them as with the others. The header
        // has to stay first, as one test takes places.front().
        places = {{"header", header, 2, 2},
                  {"comment", comment, 0, 3},
                  {"note", note, 1, 1},
                  {"text box", boxed, 2, 4, box.GetShapeId()},
                  {"equation", body, equation + 2, equation + 2},
                  {"part of an equation", body, equation, equation + 3},
                  {"all", body, 0, last},
                  {"behind the end", body, last + 100, last + 1000},
                  {"before the start", body, -5, -1},
                  {"a text that is gone", 9999, 0, 3}};
    }

    qro_write::Story& GetBody() { return *document.session.GetDocument()->GetMainStory(); }
    void Select(const Place& place) {
        document.Select(place.start, place.end, place.storyId);
        // Set for each place, so that -1 also clears the text box a former place had focused.
        document.session.GetSelection().SetFocusedTextBox(place.shapeId);
    }
    void TakeEverythingBack() {
        const int docId = document.session.GetDocumentId();
        // Undoes all steps in one call and does nothing if there are none.
        if (const int count = document.interface.GetUndoCount(0, docId))
            document.interface.Undo(0, docId, count, true);
    }

    EditedDocument document;
    std::vector<Place> places;
};

TEST_F(EveryPlaceTest, CommandsCanBeUndone) {
    const std::string before = test_support::DescribeDocument(document.session);
    // The seed runs on across rounds, commands and places, so each run has values of its own and
    // only the first one is ordinary. A new entry in the table shifts the seeds of the runs after
    // it.
    Arguments arguments = ORDINARY;
    for (const Place& place : places) {
        for (const Command& command : COMMANDS) {
            for (int round = 0; round < 4; ++round) {
                // Place, command and seed together repeat a failed run on its own, because each
                // run starts from the same document.
                SCOPED_TRACE(std::string(command.name) + " in " + place.name + ", seed " +
                             std::to_string(arguments.seed));
                Select(place);
                command.run(document, document.session.GetDocumentId(), arguments);
                // An EXPECT, so the undo below still runs and shows whether the damage can be
                // taken back.
                EXPECT_EQ(test_support::FindBrokenNode(GetBody()), "");
                TakeEverythingBack();
                ASSERT_EQ(test_support::FindDifference(
                              before, test_support::DescribeDocument(document.session)),
                          "");
                ++arguments.seed;
            }
        }
    }
}

TEST_F(EveryPlaceTest, CommandsNeedTheirParameters) {
    const std::string before = document.Describe();
    qro_ctrl::ActionContext& context = *document.interface.GetActionContext(0);
    WriteActionHandler handler(context);
    const auto docId = static_cast<int>(document.session.GetDocumentId());
    // Adding 0u turns the ids into unsigned numbers that can be counted up. From each of the two,
    // 140 numbers in a row are tried, without asking whether an action belongs to them.
    for (const unsigned int first : {ActionId::DRAW + 0u, ActionId::LAYOUT + 0u}) {
        for (unsigned int id = first; id < first + 140; ++id) {
            qro_common::Params params;
            // The document's id is the only parameter, so an action that reads more finds the list
            // at its end. The list is made anew for each id.
            params.AddInt32(&docId);
            document.Select(1, 3);
            handler.handle(id, &params, document.interface.GetActionListeners(context, docId));
            // Some actions need no more than the id and do their work, so their changes are taken
            // back before the next one.
            TakeEverythingBack();
        }
    }
    // Compared once after all ids, so a difference doesn't tell which action made it.
    EXPECT_EQ(test_support::FindDifference(before, document.Describe()), "");
}

TEST_F(EveryPlaceTest, HeadersTakeTablesThatAreTooLong) {
    Select(places.front());
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_TABLE, 100, 2));
}

TEST_F(EveryPlaceTest, StepsBeyondTheLastPageEndThere) {
    // The body has one footnote. Its mark stands at 11, behind the ten characters of "some words"
    // and the comment's mark, and the caret starts right behind it.
    document.Select(12, 12);
    // So many steps can't be added to a position without an overflow. The walk has to stop at the
    // last footnote, which here lies before the caret.
    const int farthest = std::numeric_limits<int>::max();
    document.interface.GoToWhatNumber(0, document.session.GetDocumentId(),
                                      static_cast<int>(GoToKind::FOOTNOTE), farthest, GO_TO_NEXT);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 11);
}

}  // namespace
