#pragma once

#include <vector>

#include "ctrl/layout/CompositeLayout.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutTypes.h"

namespace qro_write_ctrl {

class IWriteParagraphReader;
class LayoutContext;
class M2VParam;

// The line between the text of a page and its notes.
class NoteSeparatorLayout final : public qro_ctrl::AbstractLayout {
public:
    NoteSeparatorLayout() = default;
    NoteSeparatorLayout(const NoteSeparatorLayout&) = default;

    NoteSeparatorLayout* Clone() const override { return new NoteSeparatorLayout(*this); }
    int GetPos() const override { return 0; }
    int GetSize() const override { return 0; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::NOTE_SEPARATOR; }
    const char* GetName() const override { return "NoteSeparatorLayout"; }

    bool GetRightToLeft() const { return rightToLeft_; }
    void SetRightToLeft(bool rightToLeft) { rightToLeft_ = rightToLeft; }

private:
    bool rightToLeft_ = false;
};

// The notes of a column, below a separator. They are always lines of horizontal text; in a column
// of upright lines they stand in a strip of their own.
class NoteLayout : public qro_ctrl::CompositeLayout {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    explicit NoteLayout(DIRECTION direction);

    NoteLayout* Clone() const override { return nullptr; }
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }
    // Each note is a story of its own.
    using CompositeLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;
    // The separator alone doesn't count.
    bool HasChildLayout() const override { return GetChildCount() > 1; }

    // Comes first. The length is that of the column's lines.
    void LayoutSeparator(LayoutContext& context, bool shortSeparator, float length);
    // Appends a note, from a position of its story on. RESULT_NO_ROOM when it stopped before its
    // end: nothing at all may have been added then. The context's pending table is one in which the
    // note was interrupted, and one in which it is interrupted now.
    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader, int startPosition,
                        float width, float height);

    // The nearest paragraph or table behind or before the index; null when there is none.
    qro_ctrl::AbstractLayout* GetNextChild(int index, bool forward) const;
    DIRECTION GetDirection() const { return direction_; }
    // The ids of the notes that stand here, whole or in part. Their text may be gone already.
    const std::vector<int>& GetStories() const { return stories_; }
    void AddStory(int storyId) { stories_.push_back(storyId); }
    // What the notes take of their column: the height, or beside upright lines the width.
    float GetExtent() const;

private:
    class Filler;

    qro_ctrl::AbstractLayout* FindChild(M2VParam& query) const;

    std::vector<int> stories_;
    DIRECTION direction_;
    bool invalid_ = false;
};

class FootNoteLayout final : public NoteLayout {
public:
    using NoteLayout::NoteLayout;

    unsigned char GetType() const override { return qro_ctrl::LayoutType::FOOT_NOTE; }
    const char* GetName() const override { return "FootNoteLayout"; }

    // How many numbered notes have their reference in the column.
    int GetNoteCount() const { return noteCount_; }
    void SetNoteCount(int count) { noteCount_ = count; }

private:
    int noteCount_ = 0;
};

class EndNoteLayout final : public NoteLayout {
public:
    using NoteLayout::NoteLayout;

    unsigned char GetType() const override { return qro_ctrl::LayoutType::END_NOTE; }
    const char* GetName() const override { return "EndNoteLayout"; }
};

}  // namespace qro_write_ctrl
