#include "write/ctrl/session/WriteNativeInterface.h"

#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/navigation/CaretPlacement.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/FindContext.h"
#include "write/ctrl/navigation/FindQueries.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/DocumentInformation.h"
#include "write/ctrl/queries/PointQueries.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/queries/TextQueries.h"
#include "write/ctrl/queries/ViewQueries.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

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
    return Ask(docId,
               [](WriteDocumentSession& session) { return getRange(session.GetSelection()); });
}

std::optional<Range> WriteNativeInterface::GetInformedRange(int docId) {
    return Ask(docId, [](WriteDocumentSession& session) {
        return getRange(session.GetDocumentView()->GetInformedSelection());
    });
}

bool WriteNativeInterface::SetRange(int docId, int start, int end) {
    return Ask(docId, setRange, start, end);
}

bool WriteNativeInterface::ChangeRangeForInputOnShape(int docId) {
    return Ask(docId, changeRangeForInputOnShape);
}

bool WriteNativeInterface::MoveToDotOrMark(int docId, bool toDot) {
    // It tells the host, so no lock is held.
    const WriteSessionLease session = GetSession(docId);
    return session && qro_write_ctrl::MoveToDotOrMark(*session, session->GetActionListeners(),
                                                      toDot, -1, true, CaretAlignment::NEAREST);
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
    Ask(docId, resetFindContext);
}

void WriteNativeInterface::ResetFindItemVisitedInfo(int docId) {
    Ask(docId, resetFindItemVisitedInfo);
}

void WriteNativeInterface::GoToFindStartRange(int docId) {
    if (const WriteSessionLease session = GetSession(docId))
        gotoFindStartRange(*session, session->GetActionListeners());
}

std::u16string WriteNativeInterface::GetDocInfo(int docId, int kind) {
    return Ask(docId, getDocInfo, kind);
}

void WriteNativeInterface::SetDocInfo(int docId, int kind, const std::u16string& value) {
    Ask(docId, setDocInfo, kind, value);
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

}  // namespace qro_write_ctrl
