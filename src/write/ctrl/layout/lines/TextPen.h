#pragma once

#include <optional>

#include "write/ctrl/layout/lines/RunMeasurer.h"
#include "write/model/Forward.h"
#include "write/model/formats/Tab.h"

namespace qro_renderer {
class CompatSpaceWidth;
}
namespace qro_text {
class Node;
}
namespace qro_write_filter {
class TabsInfo;
}

namespace qro_write_ctrl {

struct TabInfo;

// Goes along a line as its text takes room. Line building, the caret and drawing lead the same pen
// over a text, so that they agree about the place of each character. Lengths are twips.
class TextPen {
public:
    // What breaks show in the view.
    static constexpr char16_t PARAGRAPH_MARK = u'¶';
    static constexpr char16_t LINE_BREAK_MARK = u'↓';
    static constexpr char16_t BREAK_MARK = u'§';

    // What holds for a whole text.
    struct Settings {
        Settings(RunMeasurer& measurer, const qro_write::DocProperties& properties);

        RunMeasurer& measurer;
        // Of spaces and full-width characters, or null.
        qro_renderer::CompatSpaceWidth* balance = nullptr;
        float gridPitch = 0;     // 0 without a grid of characters
        bool fillsGrid = false;  // characters fill whole cells of it
        const qro_write_filter::TabsInfo* tabs = nullptr;
        float defaultTabStop;
        bool ignoresIndentStop;    // the indent of a list is no tab stop
        bool numberLabel = false;  // the text is a list number
    };
    struct Glyph {
        float x = 0;
        float width = 0;       // before scaling, spacing and the grid
        float advance = 0;     // 0 for a glyph that stands over the one before
        float adjustment = 0;  // what a space before it gained
    };
    struct TabStep {
        std::optional<qro_write::Tab> stop;  // none for a default one
        bool isAligned = false;  // the text behind the tab tells its width, which is 0 until then
        bool isBeyondLine = false;  // such a tab belongs on the next line, and has no stop there
        float width = 0;
    };

    // Stands at the start of a text. The tab info must outlive the pen.
    TextPen(const Settings& settings, TabInfo& tab);

    // Turns to the next run. Borders take room where they begin and end.
    void BeginRun(const RunMeasure& run);
    const RunMeasure* GetRun() const { return run_; }
    // Whether full-width characters of the run fill whole cells of the grid.
    bool FillsCells() const { return settings_.fillsGrid && gridPitch_ > 0; }

    // These move the pen behind what they add.

    Glyph AddText(const qro_text_ctrl::CharInfo& c);
    // The room that a hyphen would take.
    float MeasureHyphen();
    // A mark of a break, in the font of a character of the reader. Answers its advance.
    float AddMark(const qro_text_ctrl::CharInfo& c, char16_t mark);
    // The number of a note.
    float AddNoteNumber(std::u16string_view number);
    // A picture or another shape.
    void AddObject(float width);
    // Finds the width of a tab of that run. It is added by AddTab, if there is room.
    TabStep MeasureTab(const qro_text::Node* run);
    void AddTab(const TabStep& step);

    // Gives the tab that waits for it the width that its text leaves.
    void SettleTab();
    // Where characters fill the grid, goes on to the next cell.
    void AlignToGrid();

    float x = 0;
    float gridBase = 0;  // where cells of the grid are counted from

private:
    float MeasureBalanced(Glyph& glyph, const qro_text_ctrl::CharInfo& c);
    float CalcAdvance(float width, bool isFullWidth);
    float SnapObject(float width) const;
    std::optional<qro_write::Tab> FindStop(const qro_text::Node* run, float position) const;

    const Settings settings_;
    TabInfo& tab_;
    const RunMeasure* run_ = nullptr;
    float gridPitch_ = 0;  // 0 when the run doesn't keep to the grid
};

}  // namespace qro_write_ctrl
