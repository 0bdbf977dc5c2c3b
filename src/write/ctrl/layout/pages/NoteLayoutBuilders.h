#pragma once

#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/PassCarry.h"
#include "write/model/Forward.h"
#include "write/model/annotations/NoteOrder.h"

namespace qro_text {
class Node;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class LayoutContext;

// Lays out the notes of one kind during a pass, and keeps those that wait for the next page. It
// works in a layout context of its own.
class NoteLayoutBuilder : public qro_base::NonCopyable {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;
    using NoteList = std::vector<qro_write::Note*>;

    ~NoteLayoutBuilder() override;

    // Appends a note to the area, from a position of its story on. False when it stopped before its
    // end: the carry then tells where. While notes are carried, no other one is taken.
    bool Layout(const qro_write::Note& note, DIRECTION direction, int startPosition, float width,
                float height);
    // Forgets all notes, and deletes the area.
    virtual void Clear();

    // The area being filled; null when there is none.
    NoteLayout* GetArea() const { return area_.get(); }
    // What it takes of its column, 0 without one.
    float GetAreaExtent() const { return area_ ? area_->GetExtent() : 0; }
    void DeleteArea() { area_.reset(); }

    // The notes that didn't fit, and where the first of them goes on.
    const NoteCarry& GetCarry() const { return carry_; }
    void SetCarry(NoteCarry carry) { carry_ = std::move(carry); }
    bool HasUnfinishedNotes() const { return !carry_.IsEmpty(); }

    // Where the notes of the section stand, and how they are numbered. Never null during a pass.
    const qro_write::NoteFormat* GetNoteFormat() const { return noteFormat_; }
    void SetNoteFormat(const qro_write::NoteFormat* format) { noteFormat_ = format; }
    qro_write::NoteOrder& GetNoteOrder() { return noteOrder_; }

protected:
    explicit NoteLayoutBuilder(LayoutContext& context);

    virtual std::unique_ptr<NoteLayout> CreateArea(DIRECTION direction) const = 0;
    virtual void OnNotePlaced(const qro_write::Note& /*note*/) {}
    // Null when there is no area.
    template <typename Area>
    std::unique_ptr<Area> ReleaseArea() {
        return std::unique_ptr<Area>(static_cast<Area*>(area_.release()));
    }
    void MoveToUnfinished(const NoteList& notes, int from);
    void ClearUnfinished(int count);

    LayoutContext& context_;
    NoteCarry carry_;

private:
    LayoutResult LayoutStory(const qro_write::Story& story, int startPosition, float width,
                             float height);

    std::unique_ptr<LayoutContext> ownContext_;  // made on first use, like the reader
    std::unique_ptr<IWriteParagraphReader> reader_;
    std::unique_ptr<NoteLayout> area_;
    const qro_write::NoteFormat* noteFormat_ = nullptr;
    qro_write::NoteOrder noteOrder_;
};

class FootNoteLayoutBuilder final : public NoteLayoutBuilder {
public:
    explicit FootNoteLayoutBuilder(LayoutContext& context) : NoteLayoutBuilder(context) {}

    void Clear() override;

    // Null when there is none.
    std::unique_ptr<FootNoteLayout> TakeArea();

    // The notes with a reference in the line being built.
    NoteList& GetLineNotes() { return lineNotes_; }
    const NoteList& GetLineNotes() const { return lineNotes_; }
    // Those from the index on wait for the next page.
    void MoveLineFootNotesToUnfinished(int from) { MoveToUnfinished(lineNotes_, from); }
    // Removes the first ones, if there are that many.
    void ClearUnfinishedFootNote(int count) { ClearUnfinished(count); }
    // Whether they stand below the text, not at the bottom of the page.
    bool IsBeneathText() const;
    // How many numbered notes the page has so far, with those of the line.
    int GetPageCount() const;
    // The notes of both kinds in the text boxes that an anchor in the text brings along. They must
    // stay what they are during the pass.
    const NoteList& GetShapeNotes(const qro_text::Node& anchor);
    // The footnotes of a story in the order of its text; those of text boxes stand where the box is
    // anchored. They must stay what they are, too.
    struct PlacedNote {
        int position;
        qro_write::Note* note;
    };
    const std::vector<PlacedNote>& GetPlacedNotes(const qro_text::Node& root);

private:
    std::unique_ptr<NoteLayout> CreateArea(DIRECTION direction) const override;
    void OnNotePlaced(const qro_write::Note& note) override;
    int GetColumnsCount() const;

    NoteList lineNotes_;
    std::optional<std::map<const qro_text::Node*, NoteList>> shapeNotes_;  // made on first use
    std::optional<std::map<const qro_text::Node*, std::vector<PlacedNote>>>
        placedNotes_;  // as well
};

class EndNoteLayoutBuilder final : public NoteLayoutBuilder {
public:
    explicit EndNoteLayoutBuilder(LayoutContext& context) : NoteLayoutBuilder(context) {}

    void Clear() override;

    // Null when there is none.
    std::unique_ptr<EndNoteLayout> TakeArea() { return ReleaseArea<EndNoteLayout>(); }

    // Whether notes stand at the end of their section, not of the document.
    bool GetAtSectionEnd() const { return atSectionEnd_; }
    void SetAtSectionEnd(bool atSectionEnd) { atSectionEnd_ = atSectionEnd; }
    // The notes that still have to be placed for the section, or for the document.
    const NoteList& GetSectionEndNotes() const { return sectionNotes_; }
    void SetSectionEndNotes(NoteList notes) { sectionNotes_ = std::move(notes); }
    // Those from the index on wait for the next page.
    void MoveSectionEndNotesToUnfinished(int from) { MoveToUnfinished(sectionNotes_, from); }
    // Removes the first ones, if there are that many.
    void ClearUnfinishedEndNote(int count) { ClearUnfinished(count); }

private:
    std::unique_ptr<NoteLayout> CreateArea(DIRECTION direction) const override;

    NoteList sectionNotes_;
    bool atSectionEnd_ = false;
};

}  // namespace qro_write_ctrl
