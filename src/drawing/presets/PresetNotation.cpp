/*
 * Turns a flat list of words into the formulas, text rectangle and path of a geometry. Build cuts
 * off one keyword at a time with the arguments after it, makes the matching object and hands it to
 * the geometry or the current path. The public functions differ only in the vml flag and the form
 * of their input.
 */
#include "drawing/presets/PresetNotation.h"

#include <cassert>

#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing {

namespace {

using Words = std::span<const PresetToken>;

// A name right before a formula is its label, not an argument of what stands before it.
bool IsLabel(Words words) {
    // The size check comes first because the last word has no successor to look at.
    return words.size() > 1 && words[0].GetKind() == PresetToken::NAMED_GUIDE &&
           words[1].GetKind() == PresetToken::FORMULA;
}

// Serves formulas and segments alike, and returns the owner so that the call can stand inside
// AddFormula or AddSegment.
template <typename Owner>
Owner* AddArguments(Owner* owner, Words arguments) {
    for (const PresetToken& argument : arguments)
        owner->AddArgument(argument.CreateArgument());
    return owner;
}

// Needs exactly four edges, which the presets write as left, top, right, bottom.
TextBoxRect* CreateTextBoxRect(Words edges) {
    assert(edges.size() == 4);
    auto* rect = new TextBoxRect;
    rect->Set(edges[0].CreateArgument(), edges[1].CreateArgument(), edges[2].CreateArgument(),
              edges[3].CreateArgument());
    return rect;
}

// Null for a path that counts in the units of the shape.
CoordinateSpace* CreateCoordinateSpace(Words size, bool vml) {
    assert(size.empty() || size.size() == 2);
    if (size.empty())
        return vml ? new CoordinateSpace : nullptr;
    return new CoordinateSpace(0, 0, static_cast<float>(size[0].GetValue()),
                               static_cast<float>(size[1].GetValue()));
}

void Build(GeometryProperties* geometry, Words words, bool vml) {
    ShapePath* path = nullptr;
    // Read only by an assert, so it would count as unused in a release build.
    [[maybe_unused]] int formulaCount = 0;
    while (!words.empty()) {
        if (IsLabel(words)) {
            // Arguments refer to formulas by index, so a label out of step with its position would
            // make them point at the wrong formula.
            assert(words.front().GetValue() == formulaCount);
            words = words.subspan(1);
        }
        // Refers to the token itself, not to the span, so it stays valid when words moves on
        // below.
        const PresetToken& keyword = words.front();
        size_t end = 1;
        // Stops before the next label: in "MUL_DIV, h, a1, 200000, yg, MUL_DIV" end becomes 4, and
        // yg is left for the next round.
        while (end < words.size() && words[end].IsArgument() && !IsLabel(words.subspan(end)))
            ++end;
        const Words arguments = words.subspan(1, end - 1);
        words = words.subspan(end);

        switch (keyword.GetKind()) {
            case PresetToken::FORMULA:
                geometry->AddFormula(
                    AddArguments(Formula::Create(keyword.GetValue(), vml), arguments));
                ++formulaCount;
                break;
            case PresetToken::TEXT_RECT:
                geometry->SetTextBoxRect(CreateTextBoxRect(arguments));
                break;
            case PresetToken::NEW_PATH:
                path = new ShapePath;
                geometry->SetShapePath(path);
                path->SetCoordinateSpace(CreateCoordinateSpace(arguments, vml));
                break;
            case PresetToken::COMMAND:
                // A command adds to the latest path, so PATH has to come before it.
                assert(path);
                path->AddSegment(AddArguments(Segment::Create(keyword.GetValue()), arguments));
                break;
            default:
                assert(!"An argument belongs to nothing.");
        }
    }
}

}  // namespace

// Makes a new object on each call, and null for a keyword. Both guide kinds give a formula index;
// only IsLabel tells them apart.
Argument* PresetToken::CreateArgument() const {
    switch (kind_) {
        case NUMBER:
            return new Value(value_);
        case GUIDE:
        case NAMED_GUIDE:
            return new FormulaIndex(value_);
        case ADJUST:
            return new AdjustIndex(value_);
        case MEASURE:
            return Argument::CreateMeasure(static_cast<Argument::Type>(value_));
        default:
            return nullptr;
    }
}

void BuildPreset(GeometryProperties* geometry, std::initializer_list<PresetToken> words) {
    Build(geometry, words, false);
}

void BuildVmlPreset(GeometryProperties* geometry, std::initializer_list<PresetToken> words) {
    Build(geometry, words, true);
}

void BuildVmlPreset(GeometryProperties* geometry, std::span<const PresetToken> words) {
    Build(geometry, words, true);
}

}  // namespace qro_drawing
