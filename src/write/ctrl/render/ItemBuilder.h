#pragma once

#include <array>

#include "ctrl/layout/TextLayout.h"
#include "text/shaping/CharInfo.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/TextPen.h"
#include "write/ctrl/render/WriteBaseRenderer.h"

namespace qro_text_ctrl {
struct RunFontsMetrics;
}

namespace qro_write_ctrl {

// Makes the runs and items of one text: leads a pen over its characters, as line building did.
class WriteBaseRenderer::ItemBuilder {
public:
    ItemBuilder(WriteBaseRenderer& renderer, const qro_text_ctrl::TextLayout& layout,
                const ParagraphRenderingInfo& info, const TextRenderingInfo& place);

    // Reads the text from where the reader stands.
    void Build();

private:
    // ItemBuilder.cpp: what the characters become.

    TextPen::Settings MakePenSettings() const;
    void AddCharacter();
    void BeginRun();
    // The colours and lines of the current format.
    RunRenderingInfo Decorate(const RunMeasure& measure) const;
    void UpdateComments(RunRenderingInfo& run) const;

    RenderingItem& AddItem(RenderingItem::Kind kind, float x, float advance);
    void SetCode(RenderingItem& item, uint32_t code) const;
    void AddText(RenderingItem::Kind kind);
    void AddTab();
    void AddBreak(RenderingItem::Kind kind, char16_t mark);
    void AddNoteNumber();
    void AddShape();
    const qro_drawing_ctrl::ShapeLayout* FindInlineShape() const;
    // Whether the text flows over the pages itself: breaks take room there, and shapes can float.
    bool IsInMainFlow() const;

    // ItemSettling.cpp: what is known only when more of the text is.

    void WidenLastItem(float amount);
    // Where only words are underlined, tells whether the line begins or ends at the character.
    bool MeetsWordEdge() const;
    void UnderlineWord(RunRenderingInfo& run) const;
    // Gives the item what justification adds to it.
    void Justify(RenderingItem& item);
    void CloseRun();
    void UpdateRunHeight(RunRenderingInfo& run) const;
    void AdjustTabContentPosition();
    void UpdateRenderingItemsForTextSnaps();
    void Finish();
    void SetCsRenderingItemsPosition(float length);
    void PlaceShapes() const;

    WriteBaseRenderer& renderer_;
    const qro_text_ctrl::TextLayout& layout_;
    const ParagraphRenderingInfo& info_;
    const TextRenderingInfo& place_;
    IWriteParagraphReader& reader_;
    std::vector<RunRenderingInfo>& runs_;
    std::vector<RenderingItem>& items_;
    const bool decoratesTrailingSpaces_;

    TabInfo tab_;
    TextPen pen_;
    int pendingTab_ = -1;                 // the item of the tab that waits for the text behind it
    size_t cellStart_ = 0;                // the first item that has no cell of the grid yet
    int gapsLeft_;                        // places that justification still widens
    float widened_ = 0;                   // by it so far; the pen doesn't know
    float decoratedEnd_ = 0;              // of lines and colours
    std::array<bool, 4> usedFonts_ = {};  // of the run, by the order of RunFontsMetrics

    // The character being added.
    qro_text_ctrl::CharInfo c_;
    int nodeType_ = -1;
    int previousType_ = -1;
    bool formatChanged_ = false;
};

}  // namespace qro_write_ctrl
