#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "drawing/model/geometry/Segment.h"
#include "drawing/model/geometry/ShapePath.h"

namespace qro_drawing {

// Reads an outline that VML writes as a text of commands and numbers. The paths get no coordinate
// space.
class VMLPathReader {
public:
    using Paths = std::vector<std::unique_ptr<ShapePath>>;

    // The outline of a shape, in which each "e" ends a path.
    static Paths ParsePath(std::u16string_view text);
    // Appends a stroke of ink to the path. Unless it ends with a curve, it is closed.
    static void ParseVmlPath(std::u16string_view text, ShapePath& path);

    // The letters of a command; empty for one that VML doesn't have.
    static std::u16string_view GetCommand(Segment::SegmentType type);

private:
    // What the characters since the operand's start are.
    enum class Operand { NONE, NUMBER, ADJUST_VALUE, FORMULA };

    VMLPathReader(std::u16string_view text, ShapePath& path) : text_(text), path_(&path) {}

    // Reads up to the next "e", or to the end of the text.
    void ReadPath();
    // Answers how many characters the command takes; 0 when none begins here.
    size_t ReadCommand();
    void OpenOperand(Operand operand, size_t start);
    // Whether anything but blanks stands since the operand's start.
    bool HasOperandText() const;
    void CloseOperand();
    void FinishOperands();
    // 0 for a path without commands.
    int GetLastType() const;

    std::u16string_view text_;
    size_t position_ = 0;
    Operand operand_ = Operand::NONE;
    size_t operandStart_ = 0;
    ShapePath* path_;
    // The last command that takes operands. What follows another command is still for this one.
    Segment* drawing_ = nullptr;
};

}  // namespace qro_drawing
