#pragma once

#include <functional>

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/formats/FormatModifier.h"

namespace qro_write_ctrl {

// Commands that only set something in a format, by a setter or another function that takes the
// format and the arguments of the command.

template <auto set, typename... Arguments>
class ChangeRunProperty : public EditAction<Arguments...> {
public:
    using EditAction<Arguments...>::EditAction;

    bool Edit(EditScope& scope, Arguments... arguments) override {
        qro_text::RunFormat format;
        std::invoke(set, format, arguments...);
        return FormatModifier(scope).ModifyRunFormat(format);
    }
};

// Goes a step up or down, to a limit that the host gives.
template <auto set, const auto& step, auto limit, typename Argument>
class StepRunProperty final : public EditAction<Argument> {
public:
    using EditAction<Argument>::EditAction;

    bool Edit(EditScope& scope, Argument end) override {
        FormatModifier::Limits limits;
        limits.*limit = end;
        qro_text::RunFormat format;
        std::invoke(set, format, step);
        return FormatModifier(scope, limits).ModifyRunFormat(format);
    }
};

template <auto set, typename... Arguments>
class ChangeParagraphProperty : public EditAction<Arguments...> {
public:
    using EditAction<Arguments...>::EditAction;

    bool Edit(EditScope& scope, Arguments... arguments) override {
        qro_text::ParagraphFormat format;
        std::invoke(set, format, arguments...);
        return FormatModifier(scope).ModifyParagraphFormat(format);
    }
};

template <auto modify, typename Argument>
class ChangeSectionProperty final : public EditAction<Argument> {
public:
    using EditAction<Argument>::EditAction;

    bool Edit(EditScope& scope, Argument argument) override {
        return std::invoke(modify, FormatModifier(scope), argument);
    }
};

}  // namespace qro_write_ctrl
