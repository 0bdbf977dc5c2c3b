#include "write/ctrl/session/WriteNativeInterface.h"

#include <algorithm>

#include "base/environment/Environment.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/ChartManager.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/references/VisitHyperlink.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/FindQueries.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/AnnotationQueries.h"
#include "write/ctrl/queries/ChartQueries.h"
#include "write/ctrl/queries/ClipboardQueries.h"
#include "write/ctrl/queries/ContentsQueries.h"
#include "write/ctrl/queries/DocumentInformation.h"
#include "write/ctrl/queries/HyperlinkQueries.h"
#include "write/ctrl/queries/PageHyperlinks.h"
#include "write/ctrl/queries/PointQueries.h"
#include "write/ctrl/queries/SelectedOleData.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/queries/ShapeFormatQueries.h"
#include "write/ctrl/queries/TableAbilities.h"
#include "write/ctrl/queries/TableHandlerQueries.h"
#include "write/ctrl/queries/TableStatus.h"
#include "write/ctrl/queries/TextQueries.h"
#include "write/ctrl/queries/ViewQueries.h"
#include "write/ctrl/story/FindContext.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_drawing_ctrl::ChartManager;
using qro_write::NumberingManager;

namespace {

std::vector<unsigned int> getTemplates(WriteDocumentSession& session,
                                       void (NumberingManager::*read)(std::vector<unsigned int>&)
                                           const) {
    std::vector<unsigned int> codes;
    (session.GetDocument()->GetNumberingManager().*read)(codes);
    return codes;
}

}  // namespace

template <typename Query, typename... Values>
auto WriteNativeInterface::Ask(int docId, const Query& query, const Values&... values) const {
    using Answer = std::invoke_result_t<Query, WriteDocumentSession&, const Values&...>;
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return Answer();
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    return query(*session, values...);
}

template <typename Function>
auto WriteNativeInterface::RunInTurn(int docId, const Function& function) const {
    using Answer = std::invoke_result_t<Function, WriteDocumentSession&>;
    const WriteSessionLease session = GetSession(docId);
    if (!session)
        return Answer();
    const auto turn = session->TakeTurn();
    return turn ? function(*session) : Answer();
}

template <typename Query, typename... Values>
auto WriteNativeInterface::AskInTurn(int docId, const Query& query, const Values&... values) const {
    return RunInTurn(docId, [&](WriteDocumentSession&) { return Ask(docId, query, values...); });
}

int WriteNativeInterface::GetTotalPageCount(int docId) {
    return Ask(docId, getTotalPageCount);
}

int WriteNativeInterface::GetCurrentPage(int docId) {
    return Ask(docId, getCurrentPage);
}

qro_graphics::Rect WriteNativeInterface::GetPageBounds(int docId, int index) {
    return Ask(docId, getPageBounds, index);
}

qro_graphics::Rect WriteNativeInterface::GetLayoutBounds(int docId) {
    return Ask(docId, getLayoutBounds);
}

float WriteNativeInterface::GetContainerLayoutHeight(int docId) {
    return Ask(docId, getLayoutHeightOnScreen);
}

std::vector<qro_graphics::Rect> WriteNativeInterface::GetPageBoundsListInScreen(int docId,
                                                                                bool extend) {
    return Ask(docId, getPagesOnScreen, extend);
}

const qro_write::SectionProperties* WriteNativeInterface::GetActiveSectionProperties(int docId) {
    return Ask(docId, getActiveSectionProperties);
}

const qro_write::DocProperties* WriteNativeInterface::GetActiveDocumentProperties(int docId) {
    return Ask(docId, [](WriteDocumentSession& session) -> const qro_write::DocProperties* {
        return &session.GetDocument()->GetDocProperties();
    });
}

bool WriteNativeInterface::GetHeaderFooterOptionStatus(int docId, int option) {
    return Ask(docId, getHeaderFooterOption, option);
}

bool WriteNativeInterface::HasCaret(int docId) {
    return Ask(docId,
               [](WriteDocumentSession& session) { return isCaret(session.GetSelection()); });
}

bool WriteNativeInterface::HasSelection(int docId) {
    return Ask(docId, hasSelection);
}

int WriteNativeInterface::GetSelectionType(int docId) {
    return Ask(docId, getSelectionType);
}

bool WriteNativeInterface::IsCaretInBody(int docId) {
    return Ask(docId, isCaretInBody);
}

bool WriteNativeInterface::IsCaretInNote(int docId) {
    return Ask(docId, isCaretInNote);
}

bool WriteNativeInterface::IsCaretInTable(int docId) {
    return Ask(docId, isCaretInTable);
}

bool WriteNativeInterface::IsHeaderFooterMode(int docId) {
    return Ask(docId, [](WriteDocumentSession& session) { return IsInHeaderFooter(session); });
}

bool WriteNativeInterface::IsFocusedTextBox(int docId) {
    return Ask(docId, [](WriteDocumentSession& session) { return isFocusedTextBox(session); });
}

bool WriteNativeInterface::IsShapeSelected(int docId, int shapeId) {
    return Ask(docId, isShapeSelected, shapeId);
}

int WriteNativeInterface::GetStoryType(int docId) {
    return Ask(docId, getStoryType);
}

int WriteNativeInterface::GetStoryLength(int docId) {
    return Ask(docId, getStoryLength);
}

std::optional<Range> WriteNativeInterface::GetRange(int docId) {
    return Ask(docId, [](WriteDocumentSession& session) {
        return getRange(session.GetSelection(), *session.GetDocument());
    });
}

std::optional<Range> WriteNativeInterface::GetInformedRange(int docId) {
    return Ask(docId, [](WriteDocumentSession& session) {
        return getRange(session.GetDocumentView()->GetInformedSelection(), *session.GetDocument());
    });
}

bool WriteNativeInterface::SetRange(int docId, int start, int end) {
    return AskInTurn(docId, setRange, start, end);
}

bool WriteNativeInterface::ChangeRangeForInputOnShape(int docId) {
    return AskInTurn(docId, changeRangeForInputOnShape);
}

bool WriteNativeInterface::MoveToDotOrMark(int docId, bool toDot) {
    return RunInTurn(docId, [toDot](WriteDocumentSession& session) {
        return qro_write_ctrl::MoveToDotOrMark(session, session.GetActionListeners(), toDot, -1,
                                               true, CaretAlignment::NEAREST);
    });
}

bool WriteNativeInterface::IsTopFirstLine(int docId) {
    return Ask(docId, isTopFirstLine);
}

bool WriteNativeInterface::IsTopLastLine(int docId) {
    return Ask(docId, isTopLastLine);
}

bool WriteNativeInterface::IsCaretVisible(int docId) {
    return Ask(docId, isCaretVisible);
}

qro_graphics::Rect WriteNativeInterface::GetCaretBounds(int docId) {
    return Ask(docId, getCaretOnScreen);
}

qro_graphics::Rect WriteNativeInterface::GetModifiedBounds(int docId) {
    return Ask(docId, getModifiedOnScreen);
}

qro_graphics::Rect WriteNativeInterface::ModelToScreen(int docId, bool atStart) {
    return Ask(docId, getSelectionEdgeOnScreen, atStart);
}

int WriteNativeInterface::GetLineContentWidth(int docId, int position) {
    return Ask(docId, getLineWidth, position);
}

std::optional<Range> WriteNativeInterface::ScreenToModel(int docId, float x, float y) {
    return Ask(docId, screenToModel, x, y);
}

int WriteNativeInterface::CheckSelectionType(int docId, float x, float y) {
    return Ask(docId, checkSelectionType, x, y);
}

bool WriteNativeInterface::CheckHyperlink(int docId, float x, float y) {
    return Ask(docId, checkHyperlink, x, y);
}

std::optional<qro_graphics::Rect> WriteNativeInterface::GetAdjustedCaretLocation(
    int docId, float x, float y, bool enterTextBoxes) {
    return Ask(docId, getAdjustedCaretLocation, x, y, enterTextBoxes);
}

std::optional<ShapeInfo> WriteNativeInterface::CheckShape(int docId, float x, float y) {
    return Ask(docId, checkShape, x, y);
}

std::optional<ShapeInfo> WriteNativeInterface::GetSelectedShapeInfo(int docId) {
    return Ask(docId, getSelectedShapeInfo);
}

std::optional<ShapeInfo> WriteNativeInterface::UpdateSelectedShapeInfo(int docId, int shapeId) {
    return Ask(docId, findSelectedShapeInfo, shapeId);
}

std::u16string WriteNativeInterface::GetText(int docId, int start, int length) {
    return Ask(docId, getText, start, length);
}

std::u16string WriteNativeInterface::GetTextInBody(int docId, int start, int length) {
    return Ask(docId, getTextInBody, start, length);
}

std::u16string WriteNativeInterface::GetSelectedText(int docId) {
    return Ask(docId, getSelectedText);
}

char16_t WriteNativeInterface::GetChar(int docId, int position) {
    const WriteSessionLease session = GetSession(docId);
    return session ? Ask(docId, getChar, position) : u'\n';
}

std::optional<char32_t> WriteNativeInterface::GetCharOnCaret(int docId, bool forward) {
    return Ask(docId, getCharOnCaret, forward);
}

std::optional<std::pair<int, int>> WriteNativeInterface::GetWhitespaceRange(int docId, int start,
                                                                            int end) {
    return Ask(docId, getWhitespaceRange, start, end);
}

bool WriteNativeInterface::IsModificableForSelectedText(int docId) {
    return Ask(docId, isModificableForSelectedText);
}

std::optional<std::pair<int, int>> WriteNativeInterface::AdjustDeleteRange(int docId, int start,
                                                                           int end) {
    return Ask(docId, adjustDeleteRange, start, end);
}

bool WriteNativeInterface::CanUndo(int docId) {
    return Ask(docId,
               [](WriteDocumentSession& session) { return session.GetUndoManager().CanUndo(); });
}

bool WriteNativeInterface::CanRedo(int docId) {
    return Ask(docId,
               [](WriteDocumentSession& session) { return session.GetUndoManager().CanRedo(); });
}

bool WriteNativeInterface::CanApplyDropCap(int docId) {
    return Ask(docId, canApplyDropCap);
}

std::vector<ColumnExtent> WriteNativeInterface::GetChangeColumnApplyToList(int docId) {
    return Ask(docId, getColumnExtents);
}

bool WriteNativeInterface::CanDoGroupingShapes(int docId) {
    return Ask(docId, canGroupShapes);
}

bool WriteNativeInterface::CanDoUngroupingShapes(int docId) {
    return Ask(docId, canUngroupShapes);
}

int WriteNativeInterface::GetKindOfGroupShape(int docId, int shapeId) {
    return Ask(docId, getGroupContent, shapeId);
}

bool WriteNativeInterface::CanEditTable(int docId) {
    return Ask(docId, isCaretInTable);
}

bool WriteNativeInterface::CanInsertTextbox(int docId) {
    return Ask(docId, canInsertTextBox);
}

bool WriteNativeInterface::CanInsertTable(int docId) {
    return Ask(docId, canInsertTable);
}

bool WriteNativeInterface::CanInsertRows(int docId, int maximum) {
    return Ask(docId, canInsertRows, maximum);
}

bool WriteNativeInterface::HasClipFormat(int docId) {
    return Ask(docId,
               [](WriteDocumentSession& session) { return session.GetCopiedRunFormat() >= 0; });
}

bool WriteNativeInterface::CanCellsBeMerged(int docId) {
    return Ask(docId, canMergeCells);
}

bool WriteNativeInterface::CanCellsBeSplitted(int docId) {
    return Ask(docId, canSplitCells);
}

bool WriteNativeInterface::CanInsertCols(int docId, int maximum) {
    return Ask(docId, canInsertColumns, maximum);
}

bool WriteNativeInterface::CheckAvailableMemory(int type, int docId, int size) {
    qro_base::IMemoryChecker* memory = qro_base::Environment::GetInstance()->GetMemoryChecker();
    if (!memory || memory->CanAlloc(static_cast<size_t>(std::max(size, 0))))
        return true;
    if (const WriteSessionLease session = GetSession(docId)) {
        qro_ctrl::ActionEvent event(qro_ctrl::EventCode::MEMORY_SHORT, type, docId);
        qro_ctrl::notifyActionEnded(event, session->GetActionListeners());
    }
    return false;
}

bool WriteNativeInterface::HasClipContents(int docId) {
    return Ask(docId,
               [](WriteDocumentSession& session) { return session.GetClipContents() != nullptr; });
}

std::u16string WriteNativeInterface::GetClipContents(int docId) {
    return Ask(docId, getClipText);
}

std::optional<ShapeInfo> WriteNativeInterface::GetCopiedShapeInfo(int docId) {
    return Ask(docId, getCopiedShapeInfo);
}

std::optional<TableFormatStatus> WriteNativeInterface::GetTableFormatStatus(int docId) {
    return Ask(docId, getTableFormatStatus);
}

std::optional<CellFormatStatus> WriteNativeInterface::GetCellFormatStatus(int docId) {
    return Ask(docId, getCellFormatStatus);
}

int WriteNativeInterface::CheckTableHandler(int docId, float x, float y) {
    return Ask(docId, checkTableHandler, x, y);
}

bool WriteNativeInterface::UpdateTableHandler(int docId, float dx, float dy) {
    return Ask(docId, updateTableHandler, dx, dy);
}

std::vector<qro_graphics::Rect> WriteNativeInterface::GetTableHandlerBoundsList(int docId,
                                                                                int type) {
    return Ask(docId, getTableHandlerBounds, type);
}

void WriteNativeInterface::AskChart(
    int docId, const std::function<void(ChartManager& charts, int docId, int chart)>& ask) const {
    if (const WriteSessionLease session = GetSession(docId))
        askSelectedChart(*session, ask);
}

int WriteNativeInterface::GetChartColorIndex(int docId) {
    int index = -1;
    AskChart(docId, [&index](ChartManager& charts, int document, int chart) {
        index = charts.GetChartColorIndex(document, chart);
    });
    return index;
}

int WriteNativeInterface::GetChartStyleIndex(int docId) {
    int index = -1;
    AskChart(docId, [&index](ChartManager& charts, int document, int chart) {
        index = charts.GetChartStyleIndex(document, chart);
    });
    return index;
}

int WriteNativeInterface::GetChartTypeIndex(int docId) {
    int index = -1;
    AskChart(docId, [&index](ChartManager& charts, int document, int chart) {
        index = charts.GetChartTypeIndex(document, chart);
    });
    return index;
}

std::list<int> WriteNativeInterface::GetChartFormIndexes(int docId) {
    std::list<int> indexes;
    AskChart(docId, [&indexes](ChartManager& charts, int document, int chart) {
        charts.GetChartFormIndexes(document, chart, indexes);
    });
    return indexes;
}

void WriteNativeInterface::GetChartDataLabel(int docId, int which, void* record) {
    AskChart(docId, [=](ChartManager& charts, int document, int chart) {
        charts.GetChartDataLabel(document, chart, which, record);
    });
}

void WriteNativeInterface::GetChartAxis(int docId, int which, void* record) {
    AskChart(docId, [=](ChartManager& charts, int document, int chart) {
        charts.GetChartAxis(document, chart, which, record);
    });
}

void WriteNativeInterface::GetChartLegend(int docId, void* record) {
    AskChart(docId, [=](ChartManager& charts, int document, int chart) {
        charts.GetChartLegend(document, chart, record);
    });
}

int WriteNativeInterface::GetShapeGradientType(int docId, int shapeId, bool line) {
    return Ask(docId, getGradientType, shapeId, line).value_or(-1);
}

int WriteNativeInterface::GetShapeGradientAngle(int docId, int shapeId, bool line) {
    return Ask(docId, getGradientAngle, shapeId, line).value_or(-1);
}

int WriteNativeInterface::GetShapeGradientIndex(int docId, int shapeId, bool line) {
    return Ask(docId, getGradientDirection, shapeId, line).value_or(-1);
}

float WriteNativeInterface::GetShapeImageSourceRectangle(int docId, int shapeId, int side) {
    return Ask(docId, getCrop, shapeId, side).value_or(0);
}

int WriteNativeInterface::GetGradientType(int docId, bool line) {
    return Ask(docId, getCommonGradientType, line).value_or(-1);
}

int WriteNativeInterface::GetGradientAngle(int docId, bool line) {
    return Ask(docId, getCommonGradientAngle, line).value_or(-1);
}

int WriteNativeInterface::GetGradientIndex(int docId, int type, bool line) {
    return Ask(docId, getCommonGradientDirection, type, line).value_or(-1);
}

float WriteNativeInterface::GetImageSourceRectangle(int docId, int side) {
    return Ask(docId, getCommonCrop, side).value_or(0);
}

bool WriteNativeInterface::IsDontcareImageSourceRectangle(int docId, int side) {
    return !Ask(docId, getCommonCrop, side);
}

float WriteNativeInterface::GetBrightness(int docId) {
    return Ask(docId, getCommonBrightness).value_or(0);
}

bool WriteNativeInterface::IsDontcareBrightness(int docId) {
    return !Ask(docId, getCommonBrightness);
}

float WriteNativeInterface::GetContrast(int docId) {
    return Ask(docId, getCommonContrast).value_or(0);
}

bool WriteNativeInterface::IsDontcareContrast(int docId) {
    return !Ask(docId, getCommonContrast);
}

int WriteNativeInterface::GetTopBevelIndex(int docId) {
    return Ask(docId, getCommonBevel, true).value_or(-1);
}

int WriteNativeInterface::GetBottomBevelIndex(int docId) {
    return Ask(docId, getCommonBevel, false).value_or(-1);
}

int WriteNativeInterface::GetDuotoneIndex(int docId) {
    return Ask(docId, getCommonDuotone).value_or(-1);
}

bool WriteNativeInterface::IsGrayscale(int docId) {
    return Ask(docId, hasPictureEffect, qro_drawing::ImageFormat::GRAYSCALE);
}

bool WriteNativeInterface::IsBiLevel(int docId) {
    return Ask(docId, hasPictureEffect, qro_drawing::ImageFormat::BI_LEVEL);
}

bool WriteNativeInterface::IsSepia(int docId) {
    return Ask(docId, isSepia);
}

bool WriteNativeInterface::IsImageEffectsNone(int docId) {
    return Ask(docId, hasNoPictureEffect);
}

bool WriteNativeInterface::Is3DShape(int docId) {
    return Ask(docId, has3DShape);
}

bool WriteNativeInterface::IsContained3DShape(int docId) {
    return Ask(docId, has3DShape);
}

bool WriteNativeInterface::DrawShapeGradient(int docId, int shapeId, bool line, int direction,
                                             qro_renderer::Canvas& canvas, unsigned int width,
                                             unsigned int height) {
    return Ask(docId, [&](WriteDocumentSession& session) {
        return drawShapeGradient(session, shapeId, line, direction, canvas, width, height);
    });
}

std::optional<WaterMarkInfo> WriteNativeInterface::GetWaterMarkInfo(int docId) {
    return Ask(docId, getWaterMarkInfo);
}

std::optional<std::u16string> WriteNativeInterface::WriteSelectedOleData(int docId,
                                                                         const std::string& path) {
    return Ask(docId, writeSelectedOleData, path);
}

bool WriteNativeInterface::IsAllFindItemVisited(int docId) {
    return Ask(docId, isAllFindItemVisited);
}

bool WriteNativeInterface::IsFindInfoChanged(int docId, const std::u16string& text, bool matchCase,
                                             bool wholeWord) {
    return Ask(docId, isFindInfoChanged, text, matchCase, wholeWord);
}

bool WriteNativeInterface::IsInFirstFindItem(int docId) {
    return Ask(docId, isInFirstFindItem);
}

bool WriteNativeInterface::IsInLastFindItem(int docId) {
    return Ask(docId, isInLastFindItem);
}

int WriteNativeInterface::GetFindTotalCount(int docId) {
    return Ask(docId, [](WriteDocumentSession& session) {
        const FindContext* context = session.GetFindContext();
        return context ? context->GetTotal() : 0;
    });
}

void WriteNativeInterface::ResetFindContext(int docId) {
    AskInTurn(docId, resetFindContext);
}

void WriteNativeInterface::ResetFindItemVisitedInfo(int docId) {
    AskInTurn(docId, resetFindItemVisitedInfo);
}

void WriteNativeInterface::GoToFindStartRange(int docId) {
    RunInTurn(docId, [](WriteDocumentSession& session) {
        gotoFindStartRange(session, session.GetActionListeners());
    });
}

std::u16string WriteNativeInterface::GetDocInfo(int docId, int kind) {
    return Ask(docId, getDocInfo, kind);
}

void WriteNativeInterface::SetDocInfo(int docId, int kind, const std::u16string& value) {
    RunInTurn(docId, [&](WriteDocumentSession& session) {
        // A save reads what this changes.
        const WriteDocumentSession::WorkerGuard change(session, WriteDocumentSession::CHANGE);
        if (change)
            Ask(docId, setDocInfo, kind, value);
    });
}

std::vector<const qro_write::Style*> WriteNativeInterface::GetStyleList(int docId) {
    return Ask(docId, getStyleList);
}

std::vector<unsigned int> WriteNativeInterface::GetBulletedNumberingList(int docId) {
    return Ask(docId, getTemplates, &NumberingManager::GetBulletedLevelTplcs);
}

std::vector<unsigned int> WriteNativeInterface::GetNumberedNumberingList(int docId) {
    return Ask(docId, getTemplates, &NumberingManager::GetNumberedLevelTplcs);
}

std::vector<unsigned int> WriteNativeInterface::GetMultiLevelNumberingList(int docId) {
    return Ask(docId, getTemplates, &NumberingManager::GetDefTplcs);
}

const WriteFormatStatus* WriteNativeInterface::RefreshFormatStatus(int docId) {
    return Ask(docId, [](WriteDocumentSession& session) -> const WriteFormatStatus* {
        session.GetFormatContext().RefreshFormatStatus(*session.GetDocument(),
                                                       session.GetSelection());
        return &session.GetFormatContext().GetStatus();
    });
}

bool WriteNativeInterface::IsHyperlink(int docId) {
    return Ask(docId, isHyperlink);
}

bool WriteNativeInterface::GetHyperlinkInfo(int docId, bool readText,
                                            qro_common::HyperlinkInfo& info) {
    return Ask(docId, [&](WriteDocumentSession& session) {
        return getHyperlinkInfo(session, readText, info);
    });
}

void WriteNativeInterface::VisitHyperlink(int docId) {
    RunInTurn(docId, visitHyperlink);
}

std::vector<PageHyperlinkInfo> WriteNativeInterface::MakePageHyperlinkInfos(
    int docId, int page, const std::string& folder) {
    return Ask(docId, makePageHyperlinkInfos, page, folder);
}

std::vector<TitleParagraphInfo> WriteNativeInterface::FindTitleParagraphInfos(int docId) {
    return Ask(docId, makeTitleParagraphInfos);
}

bool WriteNativeInterface::IsTOCExist(int docId, bool atSelection) {
    return Ask(docId, isTOCExist, atSelection);
}

bool WriteNativeInterface::IsTOCEntryExist(int docId) {
    return Ask(docId, isTOCEntryExist);
}

bool WriteNativeInterface::GetCurrentTOCInfo(int docId, TOCInfo& info) {
    return Ask(docId,
               [&](WriteDocumentSession& session) { return getCurrentTOCInfo(session, info); });
}

bool WriteNativeInterface::IsComment(int docId) {
    return Ask(docId, isComment);
}

int WriteNativeInterface::GetCommentIndex(int docId) {
    const WriteSessionLease session = GetSession(docId);
    return session ? Ask(docId, getCommentIndex) : -1;
}

std::vector<std::u16string> WriteNativeInterface::GetCommentNames(int docId) {
    return Ask(docId, getCommentNames);
}

bool WriteNativeInterface::GetCommentInfo(int docId, int index, qro_write::CommentInfo& info) {
    return Ask(docId,
               [&](WriteDocumentSession& session) { return getCommentInfo(session, index, info); });
}

std::vector<std::u16string> WriteNativeInterface::GetBookmarkNames(int docId, bool sort,
                                                                   bool includeHidden) {
    return Ask(docId, getBookmarkNames, sort, includeHidden);
}

}  // namespace qro_write_ctrl
