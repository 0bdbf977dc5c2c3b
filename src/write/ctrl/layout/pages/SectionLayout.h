#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "ctrl/layout/CompositeLayout.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class ColumnLayout;
class EndNoteLayout;
class FootNoteLayout;
class IWriteParagraphReader;
class LayoutContext;
class NoteLayout;
class V2MParam;

// The part of a section that stands on one page: its columns, and the notes below them.
class SectionLayout final : public qro_ctrl::CompositeLayout {
public:
    explicit SectionLayout(qro_write::SectionNode& section);
    ~SectionLayout() override;

    SectionLayout* Clone() const override { return nullptr; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::SECTION; }
    const char* GetName() const override { return "SectionLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }

    using CompositeLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    void ScanChildren(qro_ctrl::LayoutScanner& scanner) override;
    bool IsChildrenStacked() override { return false; }
    void RemoveAll() override;
    // Reverses the notes. The columns keep the order of the text.
    void ReverseChildren() override;
    float GetContentHeight() const override;
    bool HasChildLayout() const override;

    // Lays the section out from the position on. The page has set its place.
    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader, int position,
                        bool firstOnPage, float width, float height, float maxHeight);

    // Null for an index without a column.
    ColumnLayout* GetColumn(int index) const;
    ColumnLayout* GetLastColumn() const { return GetColumn(GetChildCount() - 1); }
    // A single line in a single column.
    bool HasSingleLayout() const;
    // How many columns the section has, whether or not they are filled.
    int GetColumnCount() const { return columnCount_; }
    // Whether the columns follow each other from right to left.
    bool GetRightToLeft() const { return rightToLeft_; }

    // In the order of their columns.
    const std::vector<std::unique_ptr<FootNoteLayout>>& GetFootNoteLayouts() const {
        return footNoteLayouts_;
    }
    const std::vector<std::unique_ptr<EndNoteLayout>>& GetEndNoteLayouts() const {
        return endNoteLayouts_;
    }
    void RemoveNotes();
    // Where the text and the endnotes below it end.
    float GetHeightWithoutFootNotes() const;
    // The height of the highest area of footnotes.
    float GetFootNotesHeight() const;
    // Ends the text of all columns there when it is laid out next; what stands below moves on.
    void SetTextBottom(float bottom) { textBottom_ = bottom; }
    // Makes the footnotes of sections above this one its own, and places all of them at the bottom
    // of the page in their order.
    void TakeFootNotes(const std::vector<SectionLayout*>& earlier, float pageBottom);

    // Positions and sizes of columns; `total` is the room for all of them.
    static float GetColumnWidth(const qro_write::Cols& cols, int index, float total);
    float GetColumnX(const qro_write::Cols& cols, float columnWidth, int index,
                     bool vertical) const;
    float GetReversedColumnX(const qro_write::Cols& cols, float columnWidth, int index,
                             bool vertical) const;

private:
    class ColumnFlow;

    std::vector<qro_ctrl::AbstractLayout*> FindNearestColumns(const V2MParam& query) const;
    bool AskNotes(V2MParam& query, const qro_ctrl::AbstractLayout& column) const;

    void PlaceFootNotes(LayoutContext& context, const ColumnLayout& column, float maxHeight);
    // Places the endnotes of the section, or of the document, if the position is the end of it.
    void LayoutEndNotes(LayoutContext& context, int position, float maxHeight);
    void PlaceEndNoteArea(LayoutContext& context, const ColumnLayout& column, float maxHeight);
    void GrowTo(const NoteLayout& area);

    qro_write::SectionNode& section_;
    std::vector<std::unique_ptr<FootNoteLayout>> footNoteLayouts_;
    std::vector<std::unique_ptr<EndNoteLayout>> endNoteLayouts_;
    float textBottom_ = std::numeric_limits<float>::infinity();
    int columnCount_ = 1;
    bool rightToLeft_ = false;
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl
