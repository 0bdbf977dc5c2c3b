#include <functional>
#include <limits>

#include <gtest/gtest.h>

#include "common/colors/Color.h"
#include "drawing/model/AutoShape.h"
#include "support/DocumentState.h"
#include "support/EditedDocument.h"
#include "support/RecordingCanvas.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/layout/query/ShapeInfo.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/Story.h"

using namespace qro_write_ctrl;
using qro_ctrl::NativeInterface;
using test_support::EditedDocument;

namespace {

// What commands are given: each number, length, switch and text of theirs is the one from here.
struct Arguments {
    int number;
    float length;
    bool flag;
    std::string text;
};

const Arguments ORDINARY = {1, 100, true, "text"};
const Arguments STRANGE[] = {
    {-1, -1, false, ""},
    {std::numeric_limits<int>::max(), std::numeric_limits<float>::quiet_NaN(), true, "\xFF/"},
    {std::numeric_limits<int>::min(), std::numeric_limits<float>::infinity(), false, "\"\\*{"},
};

// Values that live as long as a command runs.
class ArgumentSource {
public:
    explicit ArgumentSource(const Arguments& arguments)
        : arguments_(arguments), text16_(arguments.text.begin(), arguments.text.end()) {}

    template <typename Argument>
    Argument Give() {
        using Value = std::remove_cvref_t<Argument>;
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
    template <typename Value>
    Value& GetRecord() {
        static Value record;
        return record = Value();
    }

    Arguments arguments_;
    std::u16string text16_;
    RecordingCanvas canvas_;
};

// A command of either facade, or a question. It answers whether it did anything, or had an answer.
struct Command {
    const char* name;
    std::function<bool(EditedDocument&, int docId, const Arguments&)> run;
};

template <typename Result, typename Call>
bool isDone(const Call& call) {
    if constexpr (std::is_void_v<Result>) {
        call();
        return false;
    } else {
        const Result result = call();
        if constexpr (requires { result.has_value(); })
            return result.has_value();
        else
            return result != Result();
    }
}

template <typename Result, typename... Values>
Command makeCommand(const char* name, Result (NativeInterface::*method)(int, int, Values...)) {
    return {name, [method](EditedDocument& document, int docId, const Arguments& arguments) {
                ArgumentSource source(arguments);
                return isDone<Result>([&] {
                    return (document.interface.*method)(0, docId, source.Give<Values>()...);
                });
            }};
}

template <typename Result, typename... Values>
Command makeCommand(const char* name, Result (WriteNativeInterface::*method)(int, Values...)) {
    return {name, [method](EditedDocument& document, int docId, const Arguments& arguments) {
                ArgumentSource source(arguments);
                auto& facade = static_cast<WriteNativeInterface&>(
                    *document.interface.GetModuleNativeInterface(0));
                return isDone<Result>(
                    [&] { return (facade.*method)(docId, source.Give<Values>()...); });
            }};
}

#define COMMON(name) makeCommand(#name, &NativeInterface::name)
#define WORD(name) makeCommand(#name, &WriteNativeInterface::name)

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
    WORD(GetWaterMarkInfo), WORD(WriteSelectedOleData),
};
// clang-format on

#undef COMMON
#undef WORD

class HostCommandsTest : public testing::Test {
protected:
    HostCommandsTest() {
        document.builder.SetSectionProperties({});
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
        shapeId = document.builder.AddShape(1000, 500).GetShapeId();
        document.builder.EndParagraph();
        document.Open();
    }

    void Select(WriteSelection::Type type, int start, int end) {
        document.Select(start, end);
        WriteSelection& selection = document.session.GetSelection();
        selection.SetType(type);
        if (type != WriteSelection::SHAPES)
            return;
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
            for (const Arguments& arguments : {ORDINARY, STRANGE[0]})
                EXPECT_FALSE(command.run(document, docId, arguments)) << command.name;
        }
    }

    EditedDocument document;
    int shapeId = -1;
};

// Whatever is selected, and whatever they are given.
TEST_F(HostCommandsTest, LeaveASoundDocumentAndCanBeUndone) {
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
                Select(type, start, end);
                command.run(document, docId, arguments);
                const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
                EXPECT_EQ(test_support::FindBrokenNode(body), "");
                if (const int count = document.interface.GetUndoCount(0, docId))
                    document.interface.Undo(0, docId, count, true);
                const std::string after = test_support::DescribeDocument(document.session);
                ASSERT_EQ(test_support::FindDifference(before, after), "");
            }
        }
    }
}

TEST_F(HostCommandsTest, AreRefusedWithoutADocument) {
    const std::string before = document.Describe();
    document.interface.notifier.Take();
    ExpectRefusals(-1);
    EXPECT_EQ(document.interface.notifier.Take(), std::vector<test_support::HostEvent>());
    EXPECT_EQ(document.Describe(), before);

    // A filter is still at it.
    {
        const int run = document.session.BeginFiltering();
        const qro_filter::DocumentSession::WorkerGuard import(document.session,
                                                              qro_filter::DocumentSession::IMPORT);
        ExpectRefusals(document.session.GetDocumentId());
        document.session.EndFiltering(run);
    }
    EXPECT_EQ(document.Describe(), before);

    const int docId = document.session.GetDocumentId();
    document.interface.Close(0, docId);
    ExpectRefusals(docId);
}

}  // namespace
