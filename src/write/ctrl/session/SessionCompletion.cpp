#include "write/ctrl/session/WriteDocumentSession.h"

#include <memory>

#include "base/characters/Utf8.h"
#include "drawing/ctrl/ChartManager.h"
#include "drawing/model/ChartImporter.h"
#include "text/formats/RunFormat.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/fields/FieldCompletion.h"
#include "write/ctrl/fields/FieldUpdater.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/session/ChartImages.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Story.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/settings/DocumentSummaryProperties.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

void WriteDocumentSession::OnDocumentOpenSuccessed() {
    if (IsStopRequested())
        return;
    addDummyHeaderFooterIfNeeded(*this);
    PrepareDefaultInfos();
    HandleDefaultBookmarks();
    LoadNumbering();
    InformFields();
    UpdateStyles();
    LoadChartImage();
}

// Commands count on the same as in any other document.
void WriteDocumentSession::OnHtmlOpenSuccessed() {
    OnDocumentOpenSuccessed();
}

void WriteDocumentSession::PrepareDefaultInfos() {
    if (IsStopRequested() || GetLayoutStatus() == LAYOUT_FORCE_STOP)
        return;
    qro_write::Document& document = *GetDocument();
    EnsureTheme(document);
    document.SetTitle(qro_base::ToUtf8(document.GetSummaryProperties().GetTitle()));

    auto caret = std::make_unique<Range>();
    const qro_write::Story& story = *document.GetMainStory();
    caret->storyId = story.GetId();
    if (story.GetRootNode()->GetSize() > 0)
        caret->start = caret->end = GetValidOffset(*caret, true, document);
    WriteSelection& selection = GetSelection();
    selection.SetType(WriteSelection::TEXT);
    selection.SetAdjacentPageIndex(0);
    selection.AddRange(caret.release(), true);
    formatContext_->Refresh(document, selection);
}

void WriteDocumentSession::HandleDefaultBookmarks() {
    if (IsStopRequested())
        return;
    for (const auto& [storyId, story] : GetDocument()->GetStories()) {
        qro_write::BookmarkManager* bookmarks = story->GetBookmarkManager();
        qro_write::Bookmark* bookmark = bookmarks ? bookmarks->Find(u"_GoBack") : nullptr;
        if (!bookmark || story->GetCopiedInstance())
            continue;
        bookmarks->ClearBookmark(bookmark);
        bookmarks->UpdateBookmarks();
        delete bookmark;
        return;
    }
}

void WriteDocumentSession::LoadNumbering() {
    ParagraphNumberingHandler handler(*this);
    for (const auto& [storyId, story] : GetDocument()->GetStories()) {
        if (IsStopRequested())
            return;
        handler.Register(storyId, 0, static_cast<int>(story->GetRootNode()->GetSize()) - 1);
        // Nothing shows other numbers yet.
        GetNumberingContext(storyId)->TakeChange();
    }
}

void WriteDocumentSession::InformFields() {
    for (const auto& [storyId, story] : GetDocument()->GetStories()) {
        validateFields(*this, *story);
        FieldUpdater updater(*GetDocument());
        // By index, as a field of its kind takes the place of each.
        const auto& fields = story->GetFieldManager().GetAllFields();
        for (size_t index = 0; index < fields.size(); ++index) {
            if (IsStopRequested())
                return;
            if (fields[index]->GetEndNode())
                updater.Inform(storyId, *fields[index]);
        }
        for (size_t index = fields.size(); index-- > 0;) {
            if (fields[index]->GetType() == FieldType::SHAPE)
                removeInlineShapeField(*this, *story, *fields[index]);
        }
        updateOpenedFields(*this, storyId);
    }
}

void WriteDocumentSession::UpdateStyles() {
    if (IsStopRequested())
        return;
    qro_write::StyleManager& styles = GetDocument()->GetStyleManager();
    const int index = styles.FindStyleByName(u"Hyperlink", true);
    if (index < 0 || styles.GetStyle(index)->GetRunFormatIndex() < 0)
        return;
    qro_write::Style style = *styles.GetStyle(index);
    auto& runFormats = GetDocument()->GetFormatManager().GetRunFormats();
    qro_text::RunFormat format = *runFormats.Get(style.GetRunFormatIndex());
    if (!format.HasSize() && !format.HasSizeCs())
        return;
    format.ClearSize();
    format.ClearSizeCs();
    style.SetRunFormatIndex(runFormats.Register(format));
    styles.SetStyle(index, style);
}

void WriteDocumentSession::UpdateChartImage(int shapeId) {
    updateChartImage(*this, shapeId);
}

void WriteDocumentSession::LoadChartImage() {
    using qro_drawing_filter::ChartImporter;
    const auto* importer = static_cast<const ChartImporter*>(GetData(ChartImporter::SESSION_DATA));
    if (!importer || IsStopRequested())
        return;
    const bool isLoading = !importer->charts.empty() && qro_drawing_ctrl::ChartManager::instance &&
                           StartWorker(CHART_IMAGES, [this] { loadChartImage(*this); });
    if (!isLoading)
        DeleteData(ChartImporter::SESSION_DATA);
}

}  // namespace qro_write_ctrl
