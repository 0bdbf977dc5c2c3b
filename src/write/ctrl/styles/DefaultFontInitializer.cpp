/*
 * Registers three fixed fonts, in table order, for a document that is being set up. Each row is a
 * DocumentFont, whose Register creates the record in the shared font manager and then lists its
 * index in the document.
 */
#include "write/ctrl/styles/DefaultFontInitializer.h"

#include "write/ctrl/styles/DocumentFont.h"

namespace qro_write_ctrl {

namespace {

constexpr DocumentFont FONTS[] = {
    {"Calibri",
     "swiss",
     nullptr,
     0,
     {2, 15, 5, 2, 2, 2, 4, 3, 2, 4},
     {0xE10002FF, 0x4000ACFF, 0x00000009, 0},
     {0x0000019F, 0}},
    {"맑은 고딕",
     "swiss",
     nullptr,
     0,
     {2, 11, 5, 3, 2, 0, 0, 2, 0, 4},
     {0x900002AF, 0x09D77CFB, 0x00000012, 0},
     {0x00080001, 0}},
    {"Times New Roman",
     "swiss",
     nullptr,
     0,
     {2, 2, 6, 3, 5, 4, 5, 2, 3, 4},
     {0x20002A87, 0x80000000, 0x00000008, 0},
     {0x000001FF, 0}},
};

}  // namespace

void DefaultFontInitializer::InitializeFont(qro_write::Document& document) {
    for (const DocumentFont& font : FONTS)
        font.Register(document);
}

}  // namespace qro_write_ctrl
