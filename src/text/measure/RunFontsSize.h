#pragma once

#include "base/Clonable.h"

namespace qro_text_ctrl {

// The four fonts of a run at one size and style, each as an index into the view's font sizes.
class RunFontsSize final : public qro_base::Clonable {
public:
    RunFontsSize(int runFontsIndex, float size, bool bold, bool italic);

    RunFontsSize* Clone() const override { return new RunFontsSize(*this); }

    int GetRunFontsIndex() const { return runFontsIndex_; }
    // In points.
    float GetSize() const { return size_; }
    bool GetBold() const { return bold_; }
    bool GetItalic() const { return italic_; }

    int GetAsciiSize() const { return asciiSize_; }
    int GetHAnsiSize() const { return hAnsiSize_; }
    int GetEastAsiaSize() const { return eastAsiaSize_; }
    int GetCsSize() const { return csSize_; }
    void SetFontSizes(int ascii, int hAnsi, int eastAsia, int cs);
    // The one that serves a character type.
    int GetFontSizeIndex(int charType) const;

    // The font-size indices follow from the rest and don't count.
    bool operator==(const RunFontsSize& other) const;
    bool operator<(const RunFontsSize& other) const;

private:
    auto Key() const;

    int runFontsIndex_;
    float size_;
    bool bold_;
    bool italic_;
    int asciiSize_ = -1;
    int hAnsiSize_ = -1;
    int eastAsiaSize_ = -1;
    int csSize_ = -1;
};

}  // namespace qro_text_ctrl
