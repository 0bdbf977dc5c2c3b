#pragma once

#include "ctrl/layout/TextLayout.h"
#include "write/ctrl/layout/lines/TextWalker.h"
#include "write/ctrl/layout/lines/UsedFonts.h"
#include "write/ctrl/render/WriteBaseRenderer.h"

namespace qro_renderer {
class FontSize;
}
namespace qro_text_ctrl {
struct RunFontsMetrics;
}

namespace qro_write_ctrl {

// Makes the runs and items of one text.
class WriteBaseRenderer::ItemBuilder final : private TextWalker {
public:
    ItemBuilder(WriteBaseRenderer& renderer, const qro_text_ctrl::TextLayout& layout,
                const ParagraphRenderingInfo& info, const TextRenderingInfo& place);

    // Reads the text from where the reader stands.
    void Build();

private:
    // ItemBuilder.cpp: what the characters become.

    static TextPen::Settings MakePenSettings(const WriteBaseRenderer& renderer,
                                             const qro_text_ctrl::TextLayout& layout,
                                             const ParagraphRenderingInfo& info);
    void BeginRun();
    // The colours and lines of the current format.
    RunRenderingInfo Decorate(const RunMeasure& measure) const;
    void UpdateComments(RunRenderingInfo& run) const;
    RenderingItem& AddItem(RenderingItem::Kind kind, float x, float advance);
    void SetCode(RenderingItem& item, uint32_t code) const;
    // Shows the last item with the letter before it, if there is a character for both.
    void JoinAccent();
    void PlaceAccent(RenderingItem& accent);
    // The letter that the next accent belongs to, with the ink of those it has already.
    struct AccentedLetter {
        size_t end = 0;  // of the items that are taken in
        bool isFound = false;
        size_t index = 0;
        float middle = 0;
        float top = 0;
        float bottom = 0;
    };
    AccentedLetter FindAccentedLetter();
    // Lets the font that has the letter draw the accent with it, if there is one.
    void ShareFont(RenderingItem& accent);
    qro_graphics::Rect GetInk(const RenderingItem& item) const;
    const qro_renderer::FontSize& GetFont(const RenderingItem& item) const;
    const qro_drawing_ctrl::ShapeLayout* FindInlineShape() const;

    void BeginCharacter() override;
    void AddText(const TextPen::Glyph& glyph) override;
    void AddInvisibleText() override;
    void AddBreak(char16_t mark, float x, float width) override;
    void AddTab(const TextPen::TabStep& step) override;
    void AddNoteNumber() override;
    void AddShape() override;
    size_t GetItemCount() const override { return items_.size(); }
    bool IsInMainFlow() const override;
    bool ShowsSoftHyphens() const override;

    // ItemSettling.cpp: what is known only when more of the text is.

    void WidenLastItem(float amount) override;
    void MoveTabContent(int tab, float amount) override;
    void CenterItems(size_t first, float amount) override;
    // Where only words are underlined, tells whether the line begins or ends at the character.
    bool MeetsWordEdge() const;
    void UnderlineWord(RunRenderingInfo& run) const;
    void CloseRun();
    void UpdateRunHeight(RunRenderingInfo& run) const;
    void Finish();
    void SetCsRenderingItemsPosition(float length);
    void PlaceShapes() const;

    WriteBaseRenderer& renderer_;
    const qro_text_ctrl::TextLayout& layout_;
    const ParagraphRenderingInfo& info_;
    const TextRenderingInfo& place_;
    std::vector<RunRenderingInfo>& runs_;
    std::vector<RenderingItem>& items_;
    const bool decoratesTrailingSpaces_;
    float decoratedEnd_ = 0;  // of lines and colours
    AccentedLetter accented_;
    UsedFonts usedFonts_;  // of the run
};

}  // namespace qro_write_ctrl
