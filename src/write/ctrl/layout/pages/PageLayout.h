#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/pages/PassCarry.h"

namespace qro_drawing {
class Shape;
}

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

struct AnchorInfo;
class IWriteParagraphReader;
class LayoutContext;
class M2VParam;
class SectionLayout;
class ShapeLayoutScanInfo;
class V2MParam;
class PagedSession;

// A page of the document, or the carrier of a laid-out header or footer. Its children are
// SectionLayouts, or the one column of a header or footer.
class PageLayout final : public FloatingContainerLayout {
public:
    enum Flag : uint8_t {
        ENDED_BY_BREAK = 1,       // a page or section break; before layout: the page before it
        HEADER_FOOTER_PAGE = 2,   // carries a header or footer
        EMPTY_HEADER_FOOTER = 4,  // one that the document doesn't have
        INVALID = 8,
        BLANK = 16  // inserted so that a section starts on an even or odd page
    };

    // The header or footer of a page.
    class HeaderFooterInfo {
    public:
        HeaderFooterInfo(PagedSession& session, int storyId)
            : session_(session), storyId_(storyId) {}
        HeaderFooterInfo(const HeaderFooterInfo&) = delete;
        HeaderFooterInfo& operator=(const HeaderFooterInfo&) = delete;
        ~HeaderFooterInfo();

        // The story chosen for the page.
        int GetStoryId() const { return storyId_; }
        // The one that is shown: a copy with this page's numbers, or the same. -1 before layout.
        int GetInstanceStoryId() const { return instanceStoryId_; }
        void SetInstanceStoryId(int id) { instanceStoryId_ = id; }
        PageLayout* GetLayout() const { return layout_.get(); }
        // Takes ownership.
        void SetLayout(PageLayout* layout);

        // Deletes the layout, and the copy with all that was copied for it.
        void DeleteInstance();

    private:
        PagedSession& session_;
        int storyId_;
        int instanceStoryId_ = -1;
        std::unique_ptr<PageLayout> layout_;
    };

    PageLayout(qro_write::BodyNode& body, bool blank, bool headerFooterPage, bool afterBreak);
    ~PageLayout() override;

    unsigned char GetType() const override { return qro_ctrl::LayoutType::PAGE; }
    const char* GetName() const override { return "PageLayout"; }
    int GetPos() const override;
    int GetSize() const override;
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return HasFlag(INVALID); }
    void Invalidate() override { SetFlag(INVALID, true); }
    void Validate() override { SetFlag(INVALID, false); }

    using FloatingContainerLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    void ScanChildren(qro_ctrl::LayoutScanner& scanner) override;
    // What the margins leave.
    float GetContentHeight() const override;
    float GetContentWidth() const override;

    void FindContentFloatingLayoutList(FloatingLayoutList& list) const override;
    void AddFloatingShapeLayout(qro_write::ShapeNode& node, FloatingShapeLayout* layout) override;
    void AddFloatingTableLayout(qro_write::TableNode& node, FloatingTableLayout* layout) override;
    void SetFloatingFramelayout(int position, FloatingFrameLayout* layout) override;
    FloatingFrameLayout* GetFloatingFrameLayout(int position) const override;
    void RemoveFloatingFrameLayout(int position) override;
    void RemoveFloatingFrameLayouts();
    // By position.
    const std::map<int, std::unique_ptr<FloatingFrameLayout>>& GetFloatingFrameLayoutMap() const {
        return floatingFrames_;
    }
    bool IsLeftLimit(const FloatingLayout& layout) const override;
    bool IsRightLimit(const FloatingLayout& layout) const override;
    bool IsTopLimit(const FloatingLayout& layout) const override;
    bool IsBottomLimit(const FloatingLayout& layout) const override;

    // Fills the page from the position on. The page number counts from 1.
    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader,
                        qro_write::SectionNode* section, int position, int pageNumber);
    // Lays out a header or footer on a page that carries it.
    LayoutResult LayoutHeaderFooter(LayoutContext& context, IWriteParagraphReader& reader,
                                    const qro_write::SectionProperties& properties, int storyId,
                                    qro_text::CompositeNode& root, bool isHeader);
    // Lay the header or footer out again if it shows the number of pages.
    void UpdateHeaderLayout(LayoutContext& context, int pageNumber);
    void UpdateFooterLayout(LayoutContext& context, int pageNumber);

    // Null when there is none.
    const HeaderFooterInfo* GetHeaderInfo() const { return headerInfo_.get(); }
    const HeaderFooterInfo* GetFooterInfo() const { return footerInfo_.get(); }
    // The last child; null for a page that carries a header or footer.
    SectionLayout* GetLastSectionLayout() const;
    // Those of the section in which the page starts.
    const qro_write::SectionProperties* GetSectionProperties() const { return sectionProperties_; }

    // The shapes of the page, found on first use.
    ShapeLayoutScanInfo& GetShapeLayoutScanInfo(PagedSession& session);
    void FindShape(PagedSession& session, std::vector<qro_drawing::Shape*>& shapes);

    bool HasFlag(Flag flag) const { return flags_ & flag; }
    void SetFlag(Flag flag, bool value) {
        flags_ = static_cast<uint8_t>(value ? flags_ | flag : flags_ & ~flag);
    }
    // As printed, -1 before the page is laid out.
    int GetPageNumber() const { return pageNumber_; }
    void SetPageNumber(int number) { pageNumber_ = number; }
    // A book shows odd numbers on its right pages, wherever its front matter ends.
    bool IsOddPage() const { return pageNumber_ % 2 != 0; }
    // Where a blank page was inserted.
    int GetBlankSize() const { return blankSize_; }
    void SetBlankSize(int size) { blankSize_ = size; }
    // The story position of the page's first character, also when the page holds none.
    int GetStartPosition() const { return startPosition_; }
    // What the next page has to go on with. Null for nothing.
    const PassCarry* GetCarry() const { return carry_.get(); }
    void SetCarry(PassCarry carry);
    // Whether the page covers no text and shows no floating object, note or part of a table.
    bool IsEmptyPage() const;

    // In twips, without the gutter.
    float GetLeftMargin() const { return leftMargin_; }
    float GetTopMargin() const { return topMargin_; }
    float GetRightMargin() const { return rightMargin_; }
    float GetBottomMargin() const { return bottomMargin_; }
    float GetGutter() const { return gutter_; }
    // One of them is the gutter, the other 0.
    float GetLeftGutter() const { return leftGutter_; }
    float GetTopGutter() const { return topGutter_; }
    // The page border in the border pool, -1 when this page shows none.
    int GetBorderIndex() const { return borderIndex_; }
    int GetBorderOffsetFrom() const { return borderOffsetFrom_; }
    // A SectionProperties::PAGE_BORDER_DEPTH.
    int GetBorderDepth() const { return borderDepth_; }

private:
    // The room between header and footer, relative to the page.
    struct BodyArea {
        float top;
        float height;
        float bottomReserve;
    };
    class SectionFlow;

    // The header or footer of the page that a query asks about; null when it shows another one.
    const HeaderFooterInfo* FindHeaderFooter(const M2VParam& query) const;
    // The one that takes a height of the page; null for the body.
    const HeaderFooterInfo* FindHeaderFooter(float y) const;
    // Floating objects lie over the text. Answers whether one of them has answered.
    bool AskFloatingObjects(M2VParam& query);
    void AskText(V2MParam& query) override;
    static void LeaveHeaderFooter(V2MParam& query, bool maySwitch);

    void InitHeaderFooter(LayoutContext& context, const qro_write::SectionProperties& properties,
                          int sectionIndex, int pageNumber, bool sectionStartsHere, bool isHeader);
    void MakeHeaderFooterLayout(LayoutContext& context,
                                const qro_write::SectionProperties& properties, int pageNumber,
                                bool isHeader, HeaderFooterInfo& info);
    void UpdateHeaderFooter(LayoutContext& context, int pageNumber, bool isHeader);
    void ApplySectionProperties(const LayoutContext& context,
                                const qro_write::SectionProperties& properties);
    void ApplyBorder(const qro_write::SectionProperties& properties, bool sectionStartsHere);
    BodyArea MeasureBody() const;
    AnchorInfo MakeAnchorInfo(const LayoutContext& context, const BodyArea& body) const;
    // Whether the table has ended, and leaves the page to the text.
    bool ContinueFloatingTable(LayoutContext& context, IWriteParagraphReader& reader,
                               const BodyArea& body);

    // What has to move to the next page, because the text that it belongs to does. It stays
    // registered, so that layout can tell; others that belong there are deleted.
    FloatingLayout* FindOverflowedFloatingLayout(LayoutContext& context, int position);
    void RemoveOverflowedFloatingLayout(LayoutContext& context);
    // An earlier attempt at the page may have come further in the text than the last one.
    void RemoveFloatingLayoutsFrom(LayoutContext& context, int position);
    void RemoveFloatingLayout(LayoutContext& context, FloatingLayout& layout);
    void MoveFloatingLayoutY(float dy);

    qro_write::BodyNode& body_;
    const qro_write::SectionProperties* sectionProperties_ = nullptr;
    std::unique_ptr<HeaderFooterInfo> headerInfo_;
    std::unique_ptr<HeaderFooterInfo> footerInfo_;
    std::unique_ptr<PassCarry> carry_;
    std::unique_ptr<ShapeLayoutScanInfo> shapeScanInfo_;
    std::map<int, std::unique_ptr<FloatingFrameLayout>> floatingFrames_;
    int startPosition_ = 0;
    int blankSize_ = 0;
    int pageNumber_ = -1;
    float leftMargin_ = 0;
    float topMargin_ = 0;
    float rightMargin_ = 0;
    float bottomMargin_ = 0;
    float gutter_ = 0;
    float leftGutter_ = 0;
    float topGutter_ = 0;
    int borderIndex_ = -1;
    int borderOffsetFrom_ = 0;
    int borderDepth_ = 1;
    uint8_t flags_;
};

}  // namespace qro_write_ctrl
