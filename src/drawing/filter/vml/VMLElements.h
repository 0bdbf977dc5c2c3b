#pragma once

// The elements of VML that have operations of their own name in its handler, besides those that
// the handler declares one by one.

// clang-format off

// A start and an end. The first group makes shapes.
#define QRO_VML_SHAPE_ELEMENTS(X)                                                                 \
    X(arc, Arc) X(curve, Curve) X(image, Image) X(line, Line) X(oval, Oval) X(polyline, PolyLine) \
    X(roundrect, RoundRect) X(shape, Shape)

#define QRO_VML_ELEMENTS(X)                                                                       \
    X(formulas, Formulas) X(h, H) X(handles, Handles) X(imagedata, ImageData)                     \
    X(shapetype, ShapeType) X(stroke, Stroke) X(textpath, TextPath)

// Only a start.
#define QRO_VML_EMPTY_ELEMENTS(X)                                                                 \
    X(bordertop, BorderTop) X(extrusion, Extrusion) X(lock, Lock)

// clang-format on
