#pragma once

#include "common/JCValue.h"
#include "text/formats/TextDirectionValue.h"
#include "text/shaping/CharInfo.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/TextPen.h"

namespace qro_drawing_ctrl {
class ShapeLayout;
}

namespace qro_text_ctrl {
class TextLayout;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;

// Goes over the characters of a text that is laid out, and leads a pen over them as line building
// did. The derived class makes an item of each.
class TextWalker {
protected:
    // What justification has widened.
    struct Gaps {
        qro_common::JCValue::TYPE alignment;
        int count;
        float width;  // of each, in addition to its own
        int start;    // the last position in front of them
    };

    TextWalker(IWriteParagraphReader& reader, const TextPen::Settings& settings, const TabInfo& tab,
               const Gaps& gaps);
    TextWalker(const TextWalker&) = delete;
    TextWalker& operator=(const TextWalker&) = delete;
    ~TextWalker() = default;

    // Reads the text from where the reader stands.
    void Walk(const qro_text_ctrl::TextLayout& text);
    // Whether the character that was read begins a run.
    bool BeginsRun() const;
    // Whether the character is an optional hyphen that shows, as the line ends there.
    bool DividesWord() const;
    // What justification adds to the character.
    float TakeGap();
    static float GetShapeLength(const qro_drawing_ctrl::ShapeLayout& shape,
                                qro_text::TextDirectionValue::DIRECTION direction);

    // Before anything is made of the character. Has to begin its run.
    virtual void BeginCharacter() = 0;
    // These add an item at the place, where the pen was.
    virtual void AddText(const TextPen::Glyph& glyph) = 0;
    virtual void AddInvisibleText() = 0;
    virtual void AddBreak(char16_t mark, float x, float width) = 0;
    // The pen moves on by the step afterwards.
    virtual void AddTab(const TextPen::TabStep& step) = 0;
    // These also lead the pen.
    virtual void AddNoteNumber() = 0;
    virtual void AddShape() = 0;
    virtual void AddComment() {}

    virtual size_t GetItemCount() const = 0;
    virtual void WidenLastItem(float amount) = 0;
    // The text behind a centred, right-aligned or decimal tab is complete: moves it to its stop.
    virtual void MoveTabContent(int tab, float amount) = 0;
    // Moves the items from the index on to the middle of the cells that they take.
    virtual void CenterItems(size_t first, float amount) = 0;

    // Whether the text flows over the pages itself: breaks take room there, and shapes can float.
    virtual bool IsInMainFlow() const = 0;
    virtual bool ShowsSoftHyphens() const = 0;

    // Where full-width characters fill the cells of a grid, the text between them takes whole ones.
    void AlignToGrid();
    void SettleTab();
    // What is added now has cells of its own.
    void LeaveCells() { cellStart_ = GetItemCount(); }

    IWriteParagraphReader& reader_;
    // The character being added.
    qro_text_ctrl::CharInfo c_;
    int nodeType_ = -1;
    TabInfo tab_;
    TextPen pen_;
    float widened_ = 0;  // by justification so far; the pen doesn't know

private:
    void AddCharacter();
    void WalkText();
    void WalkTab();
    void WalkBreak(char16_t mark);

    Gaps gaps_;             // that are still to come
    int pendingTab_ = -1;   // the item of the tab that waits for the text behind it
    size_t cellStart_ = 0;  // the first item that has no cell of the grid yet
    int previousType_ = -1;
    bool endsDividedWord_ = false;  // the character
    bool formatChanged_ = false;
};

}  // namespace qro_write_ctrl
