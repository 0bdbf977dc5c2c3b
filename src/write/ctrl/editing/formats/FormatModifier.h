#pragma once

#include <cstdint>
#include <functional>
#include <limits>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_text {
class Node;
class ParagraphFormat;
class ParagraphNode;
class RunFormat;
}  // namespace qro_text
namespace qro_write_filter {
class WriteFormatResolveHandler;
}

namespace qro_write_ctrl {

class EditScope;
class FormatChanges;
class WriteDocumentSession;

// Changes the formats of what is selected, within the scope of an action:
//
//     qro_text::RunFormat format;
//     format.SetBold(true);
//     return FormatModifier(scope).ModifyRunFormat(format);
//
// A format says only what shall change. That goes into the direct format of each run and paragraph
// where it looks different so far. With `replace` the format takes the place of the direct one, but
// text keeps its direction, and the marks of notes their look.
//
// The functions for a selection answer whether they apply to it, not whether anything has changed.
class FormatModifier {
public:
    // Values for the size, the spacing, the position and the width of characters that count from
    // what each run has. No text has them itself.
    static constexpr float INCREASE_FONT_SIZE = -1;
    static constexpr float DECREASE_FONT_SIZE = -2;
    static constexpr int16_t INCREASE_FONT_SPACING = std::numeric_limits<int16_t>::max();
    static constexpr int16_t DECREASE_FONT_SPACING = INCREASE_FONT_SPACING - 1;
    static constexpr int16_t INCREASE_FONT_POSITION = std::numeric_limits<int16_t>::max();
    static constexpr int16_t DECREASE_FONT_POSITION = INCREASE_FONT_POSITION - 1;
    static constexpr uint16_t INCREASE_FONT_WIDTH = static_cast<uint16_t>(-5);
    static constexpr uint16_t DECREASE_FONT_WIDTH = static_cast<uint16_t>(-6);

    // How far they go: points, twips and percent.
    struct Limits {
        float minimumSize = 1;
        float maximumSize = 1638;
        int minimumSpacing = -1584;
        int maximumSpacing = 1584;
        int minimumPosition = -1584;
        int maximumPosition = 1584;
        int minimumWidth = 0;
        int maximumWidth = 600;
    };

    explicit FormatModifier(EditScope& scope);
    FormatModifier(EditScope& scope, const Limits& limits);

    // At a caret that is in no word, the format is kept for typing.
    bool ModifyRunFormat(const qro_text::RunFormat& format, bool replace = false);
    bool ModifyParagraphFormat(const qro_text::ParagraphFormat& format, bool replace = false);
    bool Modify(const qro_text::RunFormat& runFormat,
                const qro_text::ParagraphFormat& paragraphFormat, bool replace);
    // What shall change in a paragraph, by what it has so far; the resolver stands on it.
    using ParagraphChange =
        std::function<qro_text::ParagraphFormat(qro_write_filter::WriteFormatResolveHandler&)>;
    bool ModifyParagraphs(const ParagraphChange& change);
    // A paragraph style on a part of a paragraph gives that the linked character style.
    bool ModifyStyle(int styleIndex);

    // Of all sections that the selection touches. The columns are a ColumnsType.
    bool ModifyColumns(int columns);
    bool ModifyColumnsSeperater(bool separator);
    bool ModifySectionDirection(bool rightToLeft);

    // Text that need not be selected, or the paragraphs that it lies in.
    void ModifyRunFormat(const qro_text::RunFormat& format, const Range& range, bool replace);
    void ModifyParagraphFormat(const qro_text::ParagraphFormat& format, const Range& range,
                               bool replace);
    void ModifyStyle(int styleIndex, const Range& range);

private:
    // What becomes of a direct run format; the resolver stands on the run.
    using RunChange = std::function<qro_text::RunFormat(
        const qro_text::Node& run, const qro_text::RunFormat& direct,
        const qro_write_filter::WriteFormatResolveHandler&)>;

    // Either may be null.
    bool Modify(const qro_text::RunFormat* runFormat, const ParagraphChange* paragraphChange,
                bool replace);
    void ModifyParagraphs(const ParagraphChange& change, const Range& range, bool replace);
    void ModifyAtCaret(const qro_text::RunFormat& format, const Range& caret, bool replace);
    void ModifyCaretFormat(const qro_text::RunFormat& format, const Range& caret, bool replace);
    void EndComposing();
    void ModifyRuns(const Range& range, const RunChange& change);
    // Answers the new format of the paragraph's mark, -1 when that stays as it is.
    int ChangeRuns(const qro_text::ParagraphNode& paragraph, int start, const Range& range,
                   qro_write_filter::WriteFormatResolveHandler& resolver, const RunChange& change,
                   FormatChanges& changes) const;
    bool ModifySections(const std::function<bool(qro_write::SectionProperties&)>& change);

    EditScope& scope_;
    WriteDocumentSession& session_;
    qro_write::Document& document_;
    Limits limits_;
};

}  // namespace qro_write_ctrl
