/*
 * Draws a box with a leader line of two to four points whose coordinates come from the adjust
 * values. The factory methods only choose the number of points and whether there is a bar and a
 * border. Build turns that choice into tokens, in the order formulas, leader, optional bar, box,
 * and hands them to BuildVmlPreset.
 */
#include <vector>

#include "drawing/model/geometry/GeometryFactory.h"
#include "drawing/presets/VmlNotation.h"

namespace qro_drawing {

using namespace notation;

namespace {

// A box with a leader, whose points are the adjust values as they stand.
struct LineCallout {
    // Must be at least 2, or the leader's LINE_TO would have no coordinates.
    int leaderPoints;
    // A line along the height of the box, where the leader ends.
    bool hasBar = false;
    // Affects only the stroke of the box; its path is written either way.
    bool hasBorder = false;
};

void Build(GeometryProperties* geometry, const LineCallout& callout) {
    std::vector<PresetToken> words;
    const auto append = [&](std::initializer_list<PresetToken> more) {
        words.insert(words.end(), more);
    };
    const int coordinates = 2 * callout.leaderPoints;
    // Guide i copies adjust value i, so three points use g0 to g5, with x at even and y at odd
    // numbers.
    for (int i = 0; i < coordinates; ++i)
        append({VAL, adjust(i)});

    append({PATH, MOVE_TO, g0, g1, LINE_TO});
    for (int i = 2; i < coordinates; ++i)
        append({guide(i)});
    append({NO_FILL, END});
    if (callout.hasBar) {
        // The x of the last leader point: guide(4) when there are three points.
        const PresetToken x = guide(coordinates - 2);
        append({MOVE_TO, x, 0, LINE_TO, x, 21600, NO_FILL, END});
    }
    append({MOVE_TO, 0, 0, LINE_TO, 21600, 0, R_LINE_TO, 0, 21600, LINE_TO, 0, 21600});
    // NO_STROKE has to come before END to apply to the box alone, leaving the leader and bar
    // visible.
    if (!callout.hasBorder)
        append({NO_STROKE});
    append({CLOSE, END});
    BuildVmlPreset(geometry, words);
}

}  // namespace

// Gives the same tokens as CreateCallout1Vml: a leader of one segment, with neither bar nor
// border.
void GeometryFactory::CreateCallout90Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 2});
}

void GeometryFactory::CreateCallout1Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 2});
}

void GeometryFactory::CreateCallout2Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 3});
}

void GeometryFactory::CreateCallout3Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 4});
}

// Those at a right angle have no bar, whatever their name says.
void GeometryFactory::CreateAccentCallout90Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 2});
}

void GeometryFactory::CreateAccentCallout1Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 2, .hasBar = true});
}

void GeometryFactory::CreateAccentCallout2Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 3, .hasBar = true});
}

void GeometryFactory::CreateAccentCallout3Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 4, .hasBar = true});
}

void GeometryFactory::CreateBorderCallout90Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 2, .hasBorder = true});
}

void GeometryFactory::CreateBorderCallout1Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 2, .hasBorder = true});
}

void GeometryFactory::CreateBorderCallout2Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 3, .hasBorder = true});
}

void GeometryFactory::CreateBorderCallout3Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 4, .hasBorder = true});
}

// No bar here either, so the tokens equal those of CreateBorderCallout90Vml.
void GeometryFactory::CreateAccentBorderCallout90Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 2, .hasBorder = true});
}

void GeometryFactory::CreateAccentBorderCallout1Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 2, .hasBar = true, .hasBorder = true});
}

void GeometryFactory::CreateAccentBorderCallout2Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 3, .hasBar = true, .hasBorder = true});
}

void GeometryFactory::CreateAccentBorderCallout3Vml(GeometryProperties* geometry) {
    Build(geometry, {.leaderPoints = 4, .hasBar = true, .hasBorder = true});
}

}  // namespace qro_drawing
