#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

#include "base/Clonable.h"

namespace qro_common {

// The languages of a run as Windows language identifiers; 0 is unset, or a language that has no
// identifier and keeps its tag.
class RunLanguage : public qro_base::Clonable {
public:
    enum SCRIPT : int { LATIN = 0, COMPLEX_SCRIPT = 1, EAST_ASIAN = 2 };

    RunLanguage() = default;
    RunLanguage(uint16_t latin, uint16_t complexScript, uint16_t eastAsian)
        : languages_{{{latin, {}}, {complexScript, {}}, {eastAsian, {}}}} {}

    RunLanguage* Clone() const override { return new RunLanguage(*this); }

    uint16_t GetLatin() const { return languages_[LATIN].code; }
    uint16_t GetComplexScript() const { return languages_[COMPLEX_SCRIPT].code; }
    uint16_t GetEastAsian() const { return languages_[EAST_ASIAN].code; }
    void SetLatin(uint16_t language) { languages_[LATIN] = {language, {}}; }
    void SetComplexScript(uint16_t language) { languages_[COMPLEX_SCRIPT] = {language, {}}; }
    void SetEastAsian(uint16_t language) { languages_[EAST_ASIAN] = {language, {}}; }

    bool IsSet(SCRIPT script) const { return languages_[script] != Language(); }
    // Empty when it isn't set, or when the identifier is unknown.
    std::string_view GetTag(SCRIPT script) const;
    void SetTag(SCRIPT script, std::string_view tag);
    // Takes over the languages that aren't set here.
    void Inherit(const RunLanguage& other);

    bool operator==(const RunLanguage& other) const { return languages_ == other.languages_; }
    bool operator<(const RunLanguage& other) const { return languages_ < other.languages_; }

private:
    struct Language {
        uint16_t code = 0;
        std::string tag;  // of a language without an identifier
        auto operator<=>(const Language&) const = default;
    };

    std::array<Language, 3> languages_;
};

}  // namespace qro_common
