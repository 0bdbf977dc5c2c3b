/*
 * Works out which characters an equation needs added, and which left out, to read as one line of
 * text. The constructor walks the containers once: AddStructure picks a method by node type, which
 * adds its signs and hands the arguments to AddArgument, and that comes back to AddStructure for
 * the containers inside. The walk fills signs_ and hidden_ and leaves the paragraph's text as it
 * is. Signs have to be added in ascending order of position, and in reading order at the same
 * position, since EquationText goes through them front to back.
 */
#include "write/model/EquationSigns.h"

#include <algorithm>
#include <string>

#include "base/characters/CharacterType.h"
#include "math/model/MathAccNode.h"
#include "math/model/MathBarNode.h"
#include "math/model/MathDNode.h"
#include "math/model/MathFNode.h"
#include "math/model/MathNaryNode.h"
#include "math/model/MathPhantNode.h"
#include "math/model/MathRunContainerNode.h"
#include "math/model/MathRunFormat.h"
#include "math/model/MathTextNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write {

using qro_base::CharacterType;
using qro_math::MathContent;
using qro_text::Node;

namespace {

// The cast isn't checked, so the caller has to know the node type first, as the cases of
// AddStructure do.
template <typename Kind>
const Kind& As(const MathContent::Item& item) {
    return static_cast<const Kind&>(*item.container);
}

// Looks at the UTF-16 units one by one and is true for an empty text. Point and comma pass along
// with digits, so "3.14" and "1,5" count as numbers.
bool HasOnly(std::u16string_view text, int flags) {
    return std::ranges::all_of(text, [flags](char16_t unit) {
        return (CharacterType::charTypes[unit] & flags) != 0 ||
               ((flags & CharacterType::DIGIT) && (unit == u'.' || unit == u','));
    });
}

// As an argument has them: a number with a blank behind it is a number.
std::u16string_view TrimBlanks(std::u16string_view text) {
    // For " 12 " the start is 1 and the last other character is at 2, which gives a length of 2. A
    // text of blanks only has to be caught first, since substr throws for npos.
    const size_t start = text.find_first_not_of(u' ');
    return start == text.npos ? std::u16string_view()
                              : text.substr(start, text.find_last_not_of(u' ') - start + 1);
}

}  // namespace

EquationSigns::EquationSigns(const FormatManager& formats, const qro_text::ParagraphNode& paragraph,
                             qro_math::MathContainerNode& equation)
    : formats_(formats), paragraph_(paragraph) {
    const Item item = MathContent::GetItem(paragraph, equation);
    end_ = item.end;
    AddStructure(item);
}

void EquationSigns::AddStructure(const Item& structure) {
    switch (structure.container->GetNodeType()) {
        case qro_text::NODE_RUN_MATH_D:
            AddDelimiters(structure);
            break;
        case qro_text::NODE_RUN_MATH_F:
            AddFraction(structure);
            break;
        case qro_text::NODE_RUN_MATH_RAD:
            AddRoot(structure);
            break;
        case qro_text::NODE_RUN_MATH_M:
        case qro_text::NODE_RUN_MATH_EQARR:
            AddRows(structure);
            break;
        case qro_text::NODE_RUN_MATH_SSUB:
        case qro_text::NODE_RUN_MATH_SSUP:
        case qro_text::NODE_RUN_MATH_SSUBSUP:
        case qro_text::NODE_RUN_MATH_SPRE:
        case qro_text::NODE_RUN_MATH_LIMLOW:
        case qro_text::NODE_RUN_MATH_LIMUPP:
        case qro_text::NODE_RUN_MATH_FUNC:
            AddScripts(structure);
            break;
        case qro_text::NODE_RUN_MATH_NARY:
            Add(structure.start, As<qro_math::MathNaryNode>(structure).GetCharacter());
            AddScripts(structure);
            break;
        case qro_text::NODE_RUN_MATH_ACC:
        case qro_text::NODE_RUN_MATH_BAR:
            AddAccent(structure);
            break;
        case qro_text::NODE_RUN_MATH_PHANT:
            // A phantom that isn't shown hides its whole range and isn't walked, so nothing inside
            // it adds signs. One that is shown falls through and is treated like a plain group.
            if (!As<qro_math::MathPhantNode>(structure).GetShow()) {
                for (int position = structure.start; position < structure.end; ++position)
                    hidden_.insert(position);
                break;
            }
            [[fallthrough]];
        default:
            AddArgument(structure);
    }
}

void EquationSigns::AddDelimiters(const Item& delimiters) {
    const auto& signs = As<qro_math::MathDNode>(delimiters);
    Add(delimiters.start, signs.GetBegCharacter());
    bool isFirst = true;
    for (const Item& argument : GetArguments(delimiters)) {
        // The separator stands in front of each argument but the first, so a and b in round
        // brackets with a bar between them give "(a|b)".
        if (!isFirst)
            Add(argument.start, signs.GetSepCharacter());
        isFirst = false;
        AddArgument(argument);
    }
    Add(delimiters.end, signs.GetEndCharacter());
}

void EquationSigns::AddFraction(const Item& fraction) {
    const bool hasBar =
        As<qro_math::MathFNode>(fraction).GetFractionType() != qro_math::MathValue::FRACTION_NO_BAR;
    // Two and a half isn't "21/2".
    Add(fraction.start, SEPARATOR);
    // With a bar, a+b over 2c becomes "(a+b)/(2c)". Without one, a blank parts the two, and only a
    // part that holds a fraction gets brackets. The slash has to be added before the argument,
    // whose opening bracket has the same position.
    for (const Item& argument : GetArguments(fraction)) {
        const bool isDenominator = argument.container->GetNodeType() == qro_text::NODE_RUN_MATH_DEN;
        if (isDenominator)
            Add(argument.start, hasBar ? U'/' : U' ');
        AddArgument(argument, !hasBar ? BASE : isDenominator ? TIGHT : NUMERATOR);
    }
    Add(fraction.end, SEPARATOR);
}

void EquationSigns::AddRoot(const Item& root) {
    Add(root.start, U'\u221A');
    for (const Item& argument : GetArguments(root)) {
        // The cube root of x gives "√[3](x)". An empty degree gets no brackets but still goes
        // through AddArgument, which hides its placeholder.
        if (argument.container->GetNodeType() != qro_text::NODE_RUN_MATH_DEG)
            AddInBrackets(argument, u'(', u')');
        else if (IsEmpty(argument))
            AddArgument(argument);
        else
            AddInBrackets(argument, u'[', u']');
    }
}

// Cells with blanks between them, and rows of cells with semicolons.
void EquationSigns::AddRows(const Item& rows) {
    bool isFirstRow = true;
    for (const Item& row : GetArguments(rows)) {
        const bool hasCells = row.container->GetNodeType() == qro_text::NODE_RUN_MATH_MR;
        // A matrix of two rows with two cells each gives "a b; c d". Rows without cells get only
        // the blank.
        if (!isFirstRow && hasCells)
            Add(row.start, U';');
        if (!isFirstRow)
            Add(row.start, U' ');
        isFirstRow = false;
        if (!hasCells) {
            HideAlignment(row);
            AddArgument(row);
            continue;
        }
        bool isFirstCell = true;
        for (const Item& cell : GetArguments(row)) {
            if (!isFirstCell)
                Add(cell.start, U' ');
            isFirstCell = false;
            AddArgument(cell);
        }
    }
}

// Also limits, and what a function or a large operator stands in front of.
void EquationSigns::AddScripts(const Item& structure) {
    const int kind = structure.container->GetNodeType();
    const bool isFunction = kind == qro_text::NODE_RUN_MATH_FUNC;
    const bool isUpperLimit = kind == qro_text::NODE_RUN_MATH_LIMUPP;
    for (const Item& argument : GetArguments(structure)) {
        const int type = argument.container->GetNodeType();
        const bool isSuperscript = type == qro_text::NODE_RUN_MATH_SUP ||
                                   (type == qro_text::NODE_RUN_MATH_LIM && isUpperLimit);
        const bool isScript = isSuperscript || type == qro_text::NODE_RUN_MATH_SUB ||
                              type == qro_text::NODE_RUN_MATH_LIM;
        // A base or operand gets brackets only around a fraction. The separator behind a
        // function's name gives "sin x" rather than "sinx".
        if (!isScript) {
            if (isFunction && type != qro_text::NODE_RUN_MATH_FNAME)
                Add(argument.start, SEPARATOR);
            AddArgument(argument, BASE);
        } else if (IsEmpty(argument)) {
            AddArgument(argument);
        } else {
            // The separator at the end keeps what follows out of the script: x squared times y
            // becomes "x^2 y", not "x^2y".
            Add(argument.start, isSuperscript ? U'^' : U'_');
            AddArgument(argument, isSuperscript ? TIGHT : SUBSCRIPT);
            Add(argument.end, SEPARATOR);
        }
    }
}

// Accents of text stand behind their letter.
void EquationSigns::AddAccent(const Item& structure) {
    constexpr char32_t OVERLINE = U'\u0305';
    constexpr char32_t UNDERLINE = U'\u0332';
    // The base goes first, because a combining mark joins the character before it.
    AddArgument(structure);
    if (structure.container->GetNodeType() == qro_text::NODE_RUN_MATH_ACC)
        Add(structure.end, As<qro_math::MathAccNode>(structure).GetCharacter());
    else
        Add(structure.end,
            As<qro_math::MathBarNode>(structure).GetPosition() == qro_math::MathValue::POSITION_TOP
                ? OVERLINE
                : UNDERLINE);
}

// The content of an argument begins one position behind its start, so that is where an empty one
// has its placeholder.
void EquationSigns::AddArgument(const Item& argument) {
    if (IsEmpty(argument) && argument.end > argument.start + 1)
        hidden_.insert(argument.start + 1);
    for (const Item& item : GetArguments(argument))
        AddStructure(item);
}

void EquationSigns::AddArgument(const Item& argument, Place place) {
    if (NeedsBrackets(argument, place))
        AddInBrackets(argument, u'(', u')');
    else
        AddArgument(argument);
}

void EquationSigns::AddInBrackets(const Item& argument, char16_t opening, char16_t closing) {
    Add(argument.start, opening);
    AddArgument(argument);
    Add(argument.end, closing);
}

// The range is tested before the cast, which would turn 0x10041 into 0x0041, the letter A.
void EquationSigns::Add(int position, char32_t character) {
    // Operators of other planes aren't in use, and 0 shows none.
    if (character != 0 && character <= UINT16_MAX)
        signs_.push_back({position, static_cast<char16_t>(character)});
}

std::vector<EquationSigns::Item> EquationSigns::GetArguments(const Item& structure) const {
    std::vector<Item> items = MathContent::GetItems(paragraph_, structure);
    std::erase_if(items, [](const Item& item) { return !item.container; });
    return items;
}

// The test of isImportableRun() has to come before the cast to MathRunContainerNode.
bool EquationSigns::IsEmpty(const Item& argument) const {
    return argument.end <= argument.start + 1 ||
           (argument.container->isImportableRun() &&
            As<qro_math::MathRunContainerNode>(argument).GetIsEmpty());
}

// For BASE only a fraction directly inside matters. Elsewhere several items always need brackets,
// and a single container does unless it is a delimiter or a root, which add signs of their own
// around their content. A single stretch of text is judged by its characters.
bool EquationSigns::NeedsBrackets(const Item& argument, Place place) const {
    const std::vector<Item> items = MathContent::GetItems(paragraph_, argument);
    if (IsEmpty(argument) || items.empty())
        return false;
    if (place == BASE) {
        return std::ranges::any_of(items, [](const Item& item) {
            return item.container && item.container->GetNodeType() == qro_text::NODE_RUN_MATH_F;
        });
    }
    if (items.size() > 1)
        return true;
    if (items.front().container) {
        const int type = items.front().container->GetNodeType();
        return type != qro_text::NODE_RUN_MATH_D && type != qro_text::NODE_RUN_MATH_RAD;
    }
    std::u16string units;
    for (int position = items.front().start; position < items.front().end; ++position)
        units += paragraph_.GetText()[position];
    // The view points into units, which has to outlive it.
    const std::u16string_view text = TrimBlanks(units);
    // A character beyond U+FFFF takes two units but is still one sign: U+1D465 begins with 0xD835,
    // and masked with 0xFC00 that is 0xD800.
    const bool isPair = text.size() == 2 && (text.front() & 0xFC00) == 0xD800;
    if (text.size() <= 1 || isPair || HasOnly(text, CharacterType::DIGIT))
        return false;
    // "2ab" may stand bare as a numerator, "max" as a subscript, but "2a" gets brackets as a
    // denominator or superscript. BASE was answered above.
    switch (place) {
        case NUMERATOR:
            return !HasOnly(text, CharacterType::LETTER | CharacterType::DIGIT);
        case SUBSCRIPT:
            return !HasOnly(text, CharacterType::LETTER);
        default:
            return true;
    }
}

// Only text directly in the row is searched; the loop condition passes over containers.
void EquationSigns::HideAlignment(const Item& row) {
    for (const Item& item : MathContent::GetItems(paragraph_, row)) {
        for (int position = item.start; !item.container && position < item.end; ++position) {
            if (paragraph_.GetText()[position] != u'&')
                continue;
            const Node& run = *paragraph_.GetChildNode(paragraph_.SearchChildIndex(position));
            const auto* text = dynamic_cast<const qro_math::MathTextNode*>(&run);
            const auto* format =
                text ? qro_common::Find(formats_.GetMathRunFormats(), text->GetMathRunFormatIndex())
                     : nullptr;
            // An ampersand aligns only in math text whose format is neither literal nor normal
            // text. Without a format it aligns too; in other runs it stays visible.
            if (text && !(format && (format->GetLiteral() || format->GetNormalText())))
                hidden_.insert(position);
        }
    }
}

}  // namespace qro_write
