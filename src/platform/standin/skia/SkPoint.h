/*
 * Pairs two float coordinates, zero by default, that compare exactly.
 */
#pragma once

struct SkPoint {
    float x = 0;
    float y = 0;

    bool operator==(const SkPoint&) const = default;
};
