#include "write/ctrl/queries/PageHyperlinks.h"

#include <algorithm>
#include <filesystem>
#include <memory>
#include <optional>
#include <system_error>

#include "base/characters/Utf8.h"
#include "common/DateUtil.h"
#include "common/OleData.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/ContinuedText.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/navigation/GoToTarget.h"
#include "write/ctrl/queries/EmbeddedObjects.h"
#include "write/ctrl/queries/HyperlinkQueries.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_common::HyperlinkInfo;
using qro_graphics::Rect;
using qro_write::Field;

namespace {

// What a page shows of the body's text.
struct ShownPage {
    WriteDocumentSession& session;
    PageFlowLayout& pages;
    const PageLayout& layout;
    int index;
    // What it shows of the body. Of tables that go on behind it, all.
    std::vector<TextStretch> text;

    bool Shows(const Field& field) const {
        return std::ranges::any_of(text, [&field](const TextStretch& stretch) {
            return field.GetBeginPos() < stretch.end && field.GetEndPos() >= stretch.start;
        });
    }
    // From the corner of the page.
    Rect Place(const Rect& bounds) const {
        return {bounds.x - pages.GetX() - layout.GetX(), bounds.y - pages.GetY() - layout.GetY(),
                bounds.width, bounds.height};
    }
};

std::optional<int> findBookmarkPage(WriteDocumentSession& session, PageFlowLayout& pages,
                                    const std::u16string& name) {
    const std::optional<NamedPlace> place = findBookmarkPlace(session, name);
    if (!place)
        return std::nullopt;
    M2VParam query(session, place->range, false);
    pages.ModelToView(query);
    return query.IsSuccess() ? std::optional(query.context.pageIndex) : std::nullopt;
}

// Adds the part of a line, or lets the rectangle above it grow where that is as wide.
void addRegion(std::vector<Rect>& regions, const Rect& region) {
    constexpr float TOLERANCE = 1;
    Rect* above = regions.empty() ? nullptr : &regions.back();
    const auto isNear = [](float a, float b) { return std::abs(a - b) < TOLERANCE; };
    if (above && isNear(above->x, region.x) && isNear(above->width, region.width) &&
        region.y > above->y)
        above->height = region.y + region.height - above->y;
    else
        regions.push_back(region);
}

void addRegions(const ShownPage& page, int start, int end, std::vector<Rect>& regions) {
    while (start < end) {
        M2VParam first(page.session, -1, start, true);
        page.pages.ModelToView(first, page.index, true);
        const LayoutParamContext::Extent& line = first.context.line;
        const int lineEnd = line.start + line.length;
        if (!first.IsSuccess() || first.context.pageIndex != page.index || lineEnd <= start)
            break;
        float left = first.caretRect.x;
        float right = line.origin.x + line.width;
        if (end <= lineEnd) {
            M2VParam last(page.session, -1, end, false);
            page.pages.ModelToView(last, page.index, true);
            if (!last.IsSuccess())
                break;
            // Text from right to left begins on the right.
            right = std::max(left, last.caretRect.x);
            left = std::min(left, last.caretRect.x);
        }
        addRegion(regions,
                  page.Place({left, first.caretRect.y, right - left, first.caretRect.height}));
        start = lineEnd;
    }
}

PageHyperlinkInfo makeHyperlinkPageInfo(const ShownPage& page, const Field& link) {
    PageHyperlinkInfo info;
    info.inSelection = true;
    describeHyperlink(*page.session.GetDocument(), -1, link, true, info);
    if (info.type == HyperlinkInfo::LOCATION) {
        if (const auto target = findBookmarkPage(page.session, page.pages, info.data)) {
            info.type = HyperlinkInfo::PAGE;
            info.pageIndex = *target;
        }
    }
    for (const TextStretch& text : page.text) {
        if (link.GetSeparatorNode())
            addRegions(page, std::max(link.GetSeparatorPos() + 1, text.start),
                       std::min(link.GetEndPos(), text.end), info.regions);
    }
    return info;
}

// Named by the time, or by the next number that no file has.
std::string findFreePath(const std::string& folder, const std::string& extension) {
    for (int64_t number = qro_common::getCurrentTime();; ++number) {
        std::string path = folder + "vrd_ole_" + std::to_string(number) + '.' + extension;
        std::error_code error;
        if (!std::filesystem::exists(path, error))
            return path;
    }
}

std::optional<PageHyperlinkInfo> makeEmbeddedObjectPageInfo(const ShownPage& page,
                                                            const Field& field,
                                                            const std::string& folder) {
    const auto* object = static_cast<const qro_common::OleData*>(field.GetData(Field::EMBED));
    const auto extension = object ? getEmbeddedObjectExtension(*object) : std::nullopt;
    const int position = field.GetSeparatorPos() + 1;
    const qro_write::ShapeNode* picture =
        extension && field.GetSeparatorNode()
            ? GetShapeNode(*page.session.GetDocument()->GetMainStory(), position)
            : nullptr;
    if (!picture)
        return std::nullopt;
    M2VParam query(page.session, -1, position, true);
    query.shapeId = picture->GetShapeId();
    page.pages.ModelToView(query, page.index, true);
    const ShapeInfo* shape = query.context.GetShapeInfo();
    const std::string path = findFreePath(folder, *extension);
    if (!shape || query.context.pageIndex != page.index || !writeEmbeddedObject(*object, path))
        return std::nullopt;
    PageHyperlinkInfo info;
    info.type = HyperlinkInfo::OBJECT;
    info.data = qro_base::ToUtf16(path);
    info.regions.push_back(page.Place(shape->bounds));
    return info;
}

}  // namespace

std::vector<PageHyperlinkInfo> makePageHyperlinkInfos(WriteDocumentSession& session, int pageIndex,
                                                      const std::string& folder) {
    std::vector<PageHyperlinkInfo> found;
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    const PageLayout* layout = pages ? pages->GetPage(pageIndex) : nullptr;
    if (!layout)
        return found;
    ShownPage page = {session, *pages, *layout, pageIndex, FindContinuedText(*layout)};
    page.text.push_back({layout->GetPos(), layout->GetPos() + layout->GetSize()});
    for (const Field* field :
         session.GetDocument()->GetMainStory()->GetFieldManager().GetAllFields()) {
        if (!page.Shows(*field) || field->HasFlag(Field::FLAG_CODE_SHOWN))
            continue;
        if (field->GetType() == FieldType::HYPERLINK) {
            PageHyperlinkInfo info = makeHyperlinkPageInfo(page, *field);
            if (!info.regions.empty())
                found.push_back(std::move(info));
        } else if (field->GetType() == FieldType::EMBED && !folder.empty()) {
            if (auto info = makeEmbeddedObjectPageInfo(page, *field, folder))
                found.push_back(std::move(*info));
        }
    }
    return found;
}

}  // namespace qro_write_ctrl
