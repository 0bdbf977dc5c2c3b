#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "base/Clonable.h"
#include "common/Existent.h"

namespace qro_text {

// One level of a list: how its number or bullet looks, and what formats it brings along.
class NumberingFormat final : public qro_base::Clonable, public qro_common::Existent32 {
public:
    // The mask bits; only these two properties have one.
    enum PROPERTY : int { TEMPLATE_CODE = 0, RESTART_LIMIT = 1 };
    // Number format codes that code tests for; the others are those of the DOC format.
    enum NUMBER_FORMAT : int {
        FORMAT_DECIMAL = 0,
        FORMAT_DECIMAL_ZERO = 22,
        FORMAT_BULLET = 23,
        FORMAT_NONE = 60
    };
    enum SUFFIX : int { SUFFIX_NOTHING = 0, SUFFIX_SPACE = 1, SUFFIX_TAB = 2 };

    // Spacing of lists from older DOC documents, in twips.
    class Legacy final : qro_base::Clonable {
    public:
        Legacy* Clone() const override { return new Legacy(*this); }

        int16_t GetLegacySpace() const { return legacySpace_; }
        void SetLegacySpace(int16_t space) { legacySpace_ = space; }
        int16_t GetLegacyIndent() const { return legacyIndent_; }
        void SetLegacyIndent(int16_t indent) { legacyIndent_ = indent; }
        bool GetLegacy() const { return legacy_; }
        void SetLegacy(bool legacy) { legacy_ = legacy; }

    private:
        int16_t legacySpace_ = 0;
        int16_t legacyIndent_ = 0;
        bool legacy_ = false;
    };

    NumberingFormat() = default;
    NumberingFormat(const NumberingFormat&) = default;
    NumberingFormat& operator=(const NumberingFormat&) = default;

    NumberingFormat* Clone() const override { return new NumberingFormat(*this); }
    // Back to a new format, except that the justification becomes "both".
    void Reset();

    // Pool indices, -1 for none.
    int GetStyleIndex() const { return styleIndex_; }
    void SetStyleIndex(int index) { styleIndex_ = index; }
    int GetParagraphFormatIndex() const { return paragraphFormatIndex_; }
    void SetParagraphFormatIndex(int index) { paragraphFormatIndex_ = index; }
    int GetRunFormatIndex() const { return runFormatIndex_; }
    void SetRunFormatIndex(int index) { runFormatIndex_ = index; }
    int GetPictureBulletId() const { return pictureBulletId_; }
    void SetPictureBulletId(int id) { pictureBulletId_ = id; }

    int GetNumberFormat() const { return numberFormat_; }
    void SetNumberFormat(int format) {
        numberFormat_ = format;
        numberPattern_.clear();
    }
    // For other programs, what numbers look like that have no format of their own here, as
    // "001, 002, 003, ...". The number format stands in for it.
    const std::u16string& GetNumberPattern() const { return numberPattern_; }
    void SetNumberPattern(std::u16string pattern) { numberPattern_ = std::move(pattern); }
    int GetStart() const { return start_; }
    void SetStart(int start) { start_ = start; }

    uint32_t GetTemplateCode() const { return templateCode_; }
    void SetTemplateCode(uint32_t code) {
        templateCode_ = code;
        Mark(TEMPLATE_CODE);
    }
    bool HasTemplateCode() const { return IsMarked(TEMPLATE_CODE); }
    void ClearTemplateCode() {
        templateCode_ = 0;
        Unmark(TEMPLATE_CODE);
    }

    // The level restarts when a level below this number is used; 0 never, -1 not set.
    int GetRestartLimit() const { return restartLimit_; }
    void SetRestartLimit(int limit) {
        restartLimit_ = limit;
        Mark(RESTART_LIMIT);
    }
    bool HasRestartLimit() const { return IsMarked(RESTART_LIMIT); }
    void ClearRestartLimit() {
        restartLimit_ = -1;
        Unmark(RESTART_LIMIT);
    }

    uint8_t GetSuffix() const { return suffix_; }
    void SetSuffix(uint8_t suffix) { suffix_ = suffix; }
    uint8_t GetJustification() const { return justification_; }
    void SetJustification(uint8_t justification) { justification_ = justification; }
    // All levels shown as decimal numbers.
    bool GetLegal() const { return legal_; }
    void SetLegal(bool legal) { legal_ = legal; }
    bool GetTentative() const { return tentative_; }
    void SetTentative(bool tentative) { tentative_ = tentative; }
    // The pattern, in which %1 to %9 stand for the current numbers of the levels.
    const std::u16string& GetLevelText() const { return levelText_; }
    void SetLevelText(std::u16string text) { levelText_ = std::move(text); }
    const Legacy& GetLegacy() const { return legacy_; }
    Legacy& GetLegacy() { return legacy_; }
    void SetLegacy(const Legacy& legacy) { legacy_ = legacy; }

    bool operator==(const NumberingFormat& other) const;
    bool operator<(const NumberingFormat& other) const;

private:
    auto Key() const;

    int styleIndex_ = -1;
    int paragraphFormatIndex_ = -1;
    int runFormatIndex_ = -1;
    int pictureBulletId_ = -1;
    int numberFormat_ = FORMAT_DECIMAL;
    int start_ = 0;
    uint32_t templateCode_ = 0;
    int restartLimit_ = -1;
    uint8_t suffix_ = SUFFIX_TAB;
    uint8_t justification_ = 0;
    bool legal_ = false;
    bool tentative_ = false;
    std::u16string numberPattern_;
    std::u16string levelText_;
    Legacy legacy_;
};

}  // namespace qro_text
