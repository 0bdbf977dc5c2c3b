#pragma once

#include <algorithm>
#include <cstdint>

#include "base/Saturate.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/WordTable.h"

namespace qro_write_filter {

// What many control words do to a state: the handlers of its WordTable.
template <typename State>
struct WordHandlers {
    using Handler = void (*)(State&, const ControlWord&, RTFContext&);

    // A word that changes nothing here, but is no other's either.
    static void Ignore(State&, const ControlWord&, RTFContext&) {}

    template <bool State::*PROPERTY>
    static void Switch(State& state, const ControlWord& word, RTFContext&) {
        state.*PROPERTY = word.IsOn();
    }
    template <bool State::*PROPERTY>
    static void SwitchOff(State& state, const ControlWord& word, RTFContext&) {
        state.*PROPERTY = !word.IsOn();
    }

    template <auto PROPERTY, auto VALUE>
    static void Set(State& state, const ControlWord&, RTFContext&) {
        state.*PROPERTY = VALUE;
    }

    // The number of the word, in units that are a multiple of the state's.
    template <int State::*PROPERTY, int FACTOR = 1>
    static void SetNumber(State& state, const ControlWord& word, RTFContext&) {
        state.*PROPERTY = qro_base::SaturateToInt(static_cast<double>(word.value) * FACTOR);
    }

    // The number of the word as a length in twips.
    template <int State::*PROPERTY>
    static void SetLength(State& state, const ControlWord& word, RTFContext&) {
        state.*PROPERTY = word.GetTwips();
    }

    // The shade of the state.

    template <int PATTERN>
    static void SetPattern(State& state, const ControlWord&, RTFContext&) {
        state.shade.SetPattern(PATTERN);
    }
    // Given in hundredths of a percent.
    static void SetPercentPattern(State& state, const ControlWord& word, RTFContext&) {
        state.shade.SetPattern(static_cast<uint8_t>(std::clamp(word.value / 100, 0, 100)));
    }
    static void SetFill(State& state, const ControlWord& word, RTFContext& context) {
        if (const auto color = context.GetColors().Find(word.value))
            state.shade.SetFill(*color);
    }
    static void SetPatternColor(State& state, const ControlWord& word, RTFContext& context) {
        if (const auto color = context.GetColors().Find(word.value))
            state.shade.SetPatternColor(*color);
    }
};

}  // namespace qro_write_filter
