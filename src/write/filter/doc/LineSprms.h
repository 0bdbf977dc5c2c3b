#pragma once

#include "text/formats/Border.h"
#include "write/filter/doc/Sprm.h"

namespace qro_write_filter {

// What sets the line on one side, in both forms, of which a list may have either.
struct LineSprms {
    qro_text::BORDER_TYPE::Enum side;
    Sprm sprm;
    Sprm sprm80;
};

constexpr LineSprms PARAGRAPH_LINES[] = {
    {qro_text::BORDER_TYPE::TOP, sprmPBrcTop, sprmPBrcTop80},
    {qro_text::BORDER_TYPE::LEFT, sprmPBrcLeft, sprmPBrcLeft80},
    {qro_text::BORDER_TYPE::BOTTOM, sprmPBrcBottom, sprmPBrcBottom80},
    {qro_text::BORDER_TYPE::RIGHT, sprmPBrcRight, sprmPBrcRight80},
    {qro_text::BORDER_TYPE::BETWEEN, sprmPBrcBetween, sprmPBrcBetween80},
};

// Around the pages of a section.
constexpr LineSprms PAGE_LINES[] = {
    {qro_text::BORDER_TYPE::TOP, sprmSBrcTop, sprmSBrcTop80},
    {qro_text::BORDER_TYPE::LEFT, sprmSBrcLeft, sprmSBrcLeft80},
    {qro_text::BORDER_TYPE::BOTTOM, sprmSBrcBottom, sprmSBrcBottom80},
    {qro_text::BORDER_TYPE::RIGHT, sprmSBrcRight, sprmSBrcRight80},
};

}  // namespace qro_write_filter
