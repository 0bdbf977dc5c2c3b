#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts what the user has drawn over a page: a floating shape for each stroke, in a group if
// there are several. Arguments: a point of the page flow in twips, in whose paragraph the shape is
// anchored; the drawing as text, and the cap of its lines. Then, unless it is drawn by hand: the
// type of the shape, its rotation, whether it is mirrored, whether there are arrow heads at the
// start and the end of the line, and their kind. Without these, there is a flag of no meaning.
class InsertScribbleShape
    : public EditAction<float, float, const std::string&, int, const int*, std::optional<float>,
                        std::optional<bool>, std::optional<bool>, std::optional<bool>,
                        std::optional<int>> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, float x, float y, const std::string& text,
                 int capStyle, const int* typeOrFlag, std::optional<float> rotation,
                 std::optional<bool> isMirrored, std::optional<bool> startArrow,
                 std::optional<bool> endArrow, std::optional<int> arrowKind) override;
    bool Edit(EditScope& scope, float x, float y, const std::string& text, int capStyle,
              const int* typeOrFlag, std::optional<float> rotation, std::optional<bool> isMirrored,
              std::optional<bool> startArrow, std::optional<bool> endArrow,
              std::optional<int> arrowKind) override;
};

}  // namespace qro_write_ctrl
