#pragma once

#include <memory>
#include <optional>

#include "base/NonCopyable.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_text {
class ParagraphFormat;
class ParagraphNode;
class RunFormat;
}  // namespace qro_text

namespace qro_write_ctrl {

class WriteSelection;

// What the host shows of the formats at the selection, and the format that typing at the caret will
// have. Actions that change the document refresh it in the end (see EditAction); whatever else
// moves the selection calls Refresh.
class FormatContext : public qro_base::NonCopyable {
public:
    FormatContext();
    ~FormatContext() override;

    // Takes the caret format from the text at the selection, unless one was chosen there, then the
    // status.
    void Refresh(const qro_write::Document& document, const WriteSelection& selection);
    // Leaves the caret format as it is.
    void RefreshFormatStatus(const qro_write::Document& document, const WriteSelection& selection);

    const WriteFormatStatus& GetStatus() const { return status_; }
    // Null when there is no text to take it from.
    const qro_text::RunFormat* GetCaretFormat() const { return caretFormat_.get(); }
    void SetCaretFormat(const qro_text::RunFormat& format);
    // The same for a format that the user wants to type in. It counts until text is typed or the
    // caret moves.
    void ChooseCaretFormat(const qro_text::RunFormat& format, int storyId, int position);
    bool IsCaretFormatChosen(int storyId, int start, int end) const;
    // What was inserted where a format was chosen has moved the caret on, and typing follows.
    void MoveChoice(int storyId, int from, int to);
    void EndChoice() { chosenAt_.reset(); }
    // Of the table around the selection, -1 for none.
    int GetTableFormatIndex() const { return tableFormatIndex_; }

    // What a character format applied to a range changes: the range itself, or for a caret the word
    // around it or the mark of an empty paragraph. Empty where there is neither.
    static Range GetRunFormatTargetRange(const qro_write::Document& document, const Range& range);

    // The format that typing at a caret goes on with: that of the text before it in its paragraph,
    // or else of what is behind it. None where that has no format of its own.
    static std::optional<qro_text::RunFormat> FindFormatAtCaret(const qro_write::Document& document,
                                                                const qro_write::Story& story,
                                                                int position);

    // Set in a format what a status from the host decides.
    static void ApplyToRunFormat(qro_write::Document& document, const RunFormatStatus& status,
                                 qro_text::RunFormat& format);
    static void ApplyToParagraphFormat(const qro_write::Document& document,
                                       const ParagraphFormatStatus& status,
                                       qro_text::ParagraphFormat& format);

private:
    static bool HasText(const qro_text::ParagraphNode& paragraph);
    void RefreshRunFormatNode(const qro_write::Document& document, const WriteSelection& selection);
    void ReadShapes(const qro_write::Document& document, const WriteSelection& selection);
    void ReadText(const qro_write::Document& document, const WriteSelection& selection,
                  const qro_write::Story& story);

    // Where a caret format was chosen.
    struct Place {
        int storyId;
        int position;
    };

    std::unique_ptr<qro_text::RunFormat> caretFormat_;
    std::optional<Place> chosenAt_;
    int tableFormatIndex_ = -1;
    WriteFormatStatus status_;
};

}  // namespace qro_write_ctrl
