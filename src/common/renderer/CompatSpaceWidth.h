#pragma once

namespace qro_renderer {

// Gives a space next to compatible characters the width of half a full-width character, and moves
// the next character by the difference. Layout and drawing walk the characters of a line with it
// alike, so that their positions agree.
//
// For each character: set `referenceWidth` if it is a space, add GetAdjustWidth(kind, isSpace) to
// the position, measure, take the reference width instead if IsPreCompatChar(isSpace), then call
// SetAdjustWidth and SetPreCompatChar.
class CompatSpaceWidth {
public:
    // The character kind that counts as compatible.
    static constexpr int COMPATIBLE_KIND = 1;

    void Reset() {
        referenceWidth = -1;
        previousCompatible_ = true;
        adjustWidth_ = 0;
    }

    bool IsPreCompatChar(bool isSpace) const { return isSpace && previousCompatible_; }
    void SetPreCompatChar(bool value) { previousCompatible_ = value; }
    void SetPreCompatChar(int kind, bool isSpace) {
        previousCompatible_ = isSpace || kind == COMPATIBLE_KIND;
    }

    float GetAdjustWidth() const { return adjustWidth_; }
    float GetAdjustWidth(int kind, bool isSpace) const {
        return kind == COMPATIBLE_KIND || isSpace ? adjustWidth_ : 0;
    }
    void SetAdjustWidth(bool isSpace, float width) {
        adjustWidth_ = isSpace ? referenceWidth - width : 0;
    }

    float referenceWidth = -1;

private:
    bool previousCompatible_ = true;
    float adjustWidth_ = 0;
};

}  // namespace qro_renderer
