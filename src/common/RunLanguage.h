#pragma once

#include <cstdint>
#include <tuple>

#include "base/Clonable.h"

namespace qro_common {

// The languages of a run as Windows language identifiers; 0 is unset.
class RunLanguage : public qro_base::Clonable {
    auto Key() const { return std::tie(latin_, complexScript_, eastAsian_); }

public:
    RunLanguage() = default;
    RunLanguage(uint16_t latin, uint16_t complexScript, uint16_t eastAsian)
        : latin_(latin), complexScript_(complexScript), eastAsian_(eastAsian) {}

    RunLanguage* Clone() const override { return new RunLanguage(*this); }

    uint16_t GetLatin() const { return latin_; }
    uint16_t GetComplexScript() const { return complexScript_; }
    uint16_t GetEastAsian() const { return eastAsian_; }
    void SetLatin(uint16_t language) { latin_ = language; }
    void SetComplexScript(uint16_t language) { complexScript_ = language; }
    void SetEastAsian(uint16_t language) { eastAsian_ = language; }

    bool operator==(const RunLanguage& other) const { return Key() == other.Key(); }
    bool operator<(const RunLanguage& other) const { return Key() < other.Key(); }

private:
    uint16_t latin_ = 0;
    uint16_t complexScript_ = 0;
    uint16_t eastAsian_ = 0;
};

}  // namespace qro_common
