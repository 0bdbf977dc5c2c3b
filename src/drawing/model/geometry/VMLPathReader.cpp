/*
 * Turns the text of a VML path into segments with arguments in a single pass. ReadPath walks the
 * characters: a command closes the operand before it, while commas, blanks, "@" and "#" decide
 * where one operand stops and the next starts. An operand is only a kind and a start position
 * until CloseOperand makes it an argument of the last drawing command, so a caller has to run
 * FinishOperands after the last character.
 */
#include "drawing/model/geometry/VMLPathReader.h"

#include <algorithm>
#include <utility>

#include "base/characters/NumberText.h"

namespace qro_drawing {

namespace {

struct Command {
    std::u16string_view text;
    // Null for what belongs to the handles of the shape.
    Segment* (*create)();
    Segment::SegmentType type = {};
    bool takesOperands = true;
    // Any other second letter means the same.
    bool isUsual = false;
};

template <Segment::SegmentType TYPE>
Segment* Create() {
    return new PathCommand<TYPE>;
}

template <Segment::SegmentType TYPE>
constexpr Command Drawing(std::u16string_view text, bool isUsual = false) {
    return {text, Create<TYPE>, TYPE, true, isUsual};
}

template <Segment::SegmentType TYPE>
constexpr Command Mark(std::u16string_view text, bool isUsual = false) {
    return {text, Create<TYPE>, TYPE, false, isUsual};
}

// The first row that fits counts.
constexpr Command COMMANDS[] = {
    Drawing<Segment::MOVE_TO>(u"m"),
    Drawing<Segment::LINE_TO>(u"l"),
    Drawing<Segment::CURVE_TO>(u"c"),
    Mark<Segment::CLOSE>(u"x"),
    Mark<Segment::END>(u"e"),
    Drawing<Segment::R_MOVE_TO>(u"t"),
    Drawing<Segment::R_LINE_TO>(u"r"),
    Drawing<Segment::R_CURVE_TO>(u"v"),
    Mark<Segment::NO_FILL>(u"nf"),
    Mark<Segment::NO_STROKE>(u"ns", true),
    Drawing<Segment::ANGLE_ELLIPSE_TO>(u"ae"),
    Drawing<Segment::ANGLE_ELLIPSE>(u"al"),
    Drawing<Segment::ARC_TO>(u"at"),
    Drawing<Segment::ARC>(u"ar", true),
    Drawing<Segment::CLOCKWISE_ARC_TO>(u"wa"),
    Drawing<Segment::CLOCKWISE_ARC>(u"wr", true),
    Drawing<Segment::ELLIPTICAL_QUADRANT_X>(u"qx"),
    Drawing<Segment::ELLIPTICAL_QUADRANT_Y>(u"qy"),
    Drawing<Segment::QUADRATIC_BEZIER_TO>(u"qb", true),
    {.text = u"ha", .create = nullptr, .isUsual = true},
};

bool IsBlank(char16_t unit) {
    return unit == u' ' || unit == u'\t' || unit == u'\n' || unit == u'\r';
}

// A row marked as usual fits on its first letter alone, so it has to stand behind the other rows
// with that letter: "nf" finds its own row, while "nx" falls through to "ns".
const Command* FindCommand(std::u16string_view text) {
    const auto* found = std::ranges::find_if(COMMANDS, [&](const Command& command) {
        return text.starts_with(command.isUsual ? command.text.substr(0, 1) : command.text);
    });
    return found != std::end(COMMANDS) ? found : nullptr;
}

}  // namespace

VMLPathReader::Paths VMLPathReader::ParsePath(std::u16string_view text) {
    Paths paths;
    // The reader keeps a plain pointer to the path it fills. Holding the paths by unique_ptr keeps
    // that pointer good when the vector grows.
    paths.push_back(std::make_unique<ShapePath>());
    VMLPathReader reader(text, *paths.back());
    for (;;) {
        reader.ReadPath();
        // Checked before another path is made, so "m0,0e" gives one path and not a second one
        // without commands.
        if (reader.position_ >= text.size())
            break;
        paths.push_back(std::make_unique<ShapePath>());
        reader.path_ = paths.back().get();
    }
    reader.FinishOperands();
    if (reader.GetLastType() != Segment::END)
        reader.path_->AddSegment(new End);
    return paths;
}

void VMLPathReader::ParseVmlPath(std::u16string_view text, ShapePath& path) {
    VMLPathReader reader(text, path);
    // Unlike in ParsePath, an "e" in the middle only adds an End, and reading goes on in the same
    // path.
    while (reader.position_ < text.size())
        reader.ReadPath();
    reader.FinishOperands();
    // Taken before the Close is added: a stroke that stops in an "l" gets Close and End, one that
    // stops with "x" only End.
    const int last = reader.GetLastType();
    if (last != Segment::CLOSE && last != Segment::END && last != Segment::QUADRATIC_BEZIER_TO &&
        last != Segment::CUBIC_BEZIER_TO) {
        path.AddSegment(new Close);
    }
    if (last != Segment::END)
        path.AddSegment(new End);
}

std::u16string_view VMLPathReader::GetCommand(Segment::SegmentType type) {
    const auto* found = std::ranges::find(COMMANDS, type, &Command::type);
    return found != std::end(COMMANDS) ? found->text : std::u16string_view();
}

void VMLPathReader::ReadPath() {
    while (position_ < text_.size()) {
        const char16_t unit = text_[position_];
        if (const size_t length = ReadCommand()) {
            position_ += length;
            operandStart_ = position_;
            if (unit == u'e')
                return;
            continue;
        }
        if (unit == u',') {
            // There is a number before each comma, also when it isn't written.
            if (operand_ == Operand::NONE)
                operand_ = Operand::NUMBER;
            OpenOperand(Operand::NUMBER, position_ + 1);
        } else if (unit == u'@' || unit == u'#') {
            // A comma before a reference only separates it.
            if (!HasOperandText())
                operand_ = Operand::NONE;
            OpenOperand(unit == u'@' ? Operand::FORMULA : Operand::ADJUST_VALUE, position_ + 1);
        } else if (!IsBlank(unit)) {
            // A blank separates numbers as a comma does.
            const bool isNext =
                position_ > operandStart_ && IsBlank(text_[position_ - 1]) && HasOperandText();
            // In "10 20" the 2 comes after a blank with text before it, so 10 is closed. In "10,
            // 20" only a blank stands since the comma, and the number opened there goes on.
            if (operand_ == Operand::NONE || isNext)
                OpenOperand(Operand::NUMBER, position_);
        }
        ++position_;
    }
}

size_t VMLPathReader::ReadCommand() {
    const Command* command = FindCommand(text_.substr(position_));
    if (!command)
        return 0;
    // Has to come before drawing_ changes: in "m1,2l3,4" the 2 is still open when "l" is met, and
    // it belongs to the "m".
    CloseOperand();
    if (command->create) {
        Segment* segment = command->create();
        path_->AddSegment(segment);
        if (command->takesOperands)
            drawing_ = segment;
    }
    // The length of the row, also where only the first letter was compared. After a lone "n" at
    // the end of the text, position_ is one past the size, so callers compare with < and >=, not
    // for equality.
    return command->text.size();
}

void VMLPathReader::OpenOperand(Operand operand, size_t start) {
    CloseOperand();
    operand_ = operand;
    operandStart_ = start;
}

bool VMLPathReader::HasOperandText() const {
    const std::u16string_view text = text_.substr(operandStart_, position_ - operandStart_);
    return !std::ranges::all_of(text, IsBlank);
}

void VMLPathReader::CloseOperand() {
    // Reset first, so an operand dropped for want of a drawing command can't be added later.
    const Operand operand = std::exchange(operand_, Operand::NONE);
    if (operand == Operand::NONE || !drawing_)
        return;
    const std::u16string_view text = text_.substr(operandStart_, position_ - operandStart_);
    const int number = qro_base::atoi_utf16_2(text.data(), text.size());
    if (operand == Operand::ADJUST_VALUE)
        drawing_->AddArgument(new AdjustIndex(number));
    else if (operand == Operand::FORMULA)
        drawing_->AddArgument(new FormulaIndex(number));
    else
        drawing_->AddArgument(new Value(number));
}

void VMLPathReader::FinishOperands() {
    const int last = GetLastType();
    if (last != Segment::CLOSE && last != Segment::END)
        CloseOperand();
}

int VMLPathReader::GetLastType() const {
    const int count = path_->GetSegmentCount();
    return count > 0 ? path_->GetSegment(count - 1)->GetType() : 0;
}

}  // namespace qro_drawing
