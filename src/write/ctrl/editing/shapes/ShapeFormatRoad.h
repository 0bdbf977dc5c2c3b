#pragma once

#include <functional>
#include <vector>

#include "drawing/model/ShapeFormats.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/shapes/HostValues.h"

namespace qro_write_ctrl {

// What all commands that change how shapes look have in common.

// The selected shapes, or the one whose text the caret is in. A group counts as one shape.
std::vector<Range> getFormattedShapes(const WriteDocumentSession& session);

// Changes the formats of shapes; for a group, those of its shapes. False when nothing differs.
// Without an edit the change isn't recorded.
using ShapeFormatChange = std::function<void(const qro_drawing::ShapeFormats& shape)>;
bool changeShapeFormats(WriteDocumentSession& session, const std::vector<Range>& shapes,
                        qro_ctrl::CompoundEdit* edit, const ShapeFormatChange& change);

// The same as the whole work of an action.
bool formatShapes(EditScope& scope, const std::vector<Range>& shapes,
                  const ShapeFormatChange& change);

// Ends an action that has changed shapes: text that was being composed stays as it is, and the host
// reads the formats anew.
void finishFormatting(EditScope& scope);

// An action that calls a function with the formats of each shape and with its own arguments.
template <auto change, typename... Arguments>
class ChangeShapeFormat final : public EditAction<Arguments...> {
public:
    using EditAction<Arguments...>::EditAction;

    bool CanEdit(const WriteDocumentSession& /*session*/, Arguments... arguments) override {
        return areNumbers(arguments...);
    }
    bool Edit(EditScope& scope, Arguments... arguments) override {
        return formatShapes(
            scope, getFormattedShapes(scope.GetSession()),
            [&](const qro_drawing::ShapeFormats& shape) { change(shape, arguments...); });
    }
};

// An action that is a function of its scope and its arguments.
template <auto edit, typename... Arguments>
class ShapeCommand final : public EditAction<Arguments...> {
public:
    using EditAction<Arguments...>::EditAction;

    bool CanEdit(const WriteDocumentSession& /*session*/, Arguments... arguments) override {
        return areNumbers(arguments...);
    }
    bool Edit(EditScope& scope, Arguments... arguments) override {
        return edit(scope, arguments...);
    }
};

}  // namespace qro_write_ctrl
