#include "drawing/filter/drawingml/DrawingMLPresetValueExporter.h"

#include "drawing/model/geometry/Formula.h"

namespace qro_drawing_filter {

using qro_drawing::Argument;
using qro_drawing::Formula;

const char* DrawingMLPresetValueExporter::GetArg(int type) const {
    switch (type) {
        case Argument::VALUE:
            return "Value";
        case Argument::FORMULA_INDEX:
            return "FormulaIndex";
        case Argument::ADJUST_INDEX:
            return "AdjustIndex";
        case Argument::WIDTH:
            return "Width";
        case Argument::HEIGHT:
            return "Height";
        case Argument::WIDTH_DIV2:
            return "WidthDiv2";
        case Argument::WIDTH_DIV4:
            return "WidthDiv4";
        case Argument::WIDTH_DIV5:
            return "WidthDiv5";
        case Argument::WIDTH_DIV6:
            return "WidthDiv6";
        case Argument::WIDTH_DIV8:
            return "WidthDiv8";
        case Argument::WIDTH_DIV10:
            return "WidthDiv10";
        case Argument::HEIGHT_DIV2:
            return "HeightDiv2";
        case Argument::HEIGHT_DIV4:
            return "HeightDiv4";
        case Argument::HEIGHT_DIV5:
            return "HeightDiv5";
        case Argument::HEIGHT_DIV6:
            return "HeightDiv6";
        case Argument::HEIGHT_DIV8:
            return "HeightDiv8";
        case Argument::LONGEST_SIDE:
            return "LongestSide";
        case Argument::SHORTEST_SIDE:
            return "ShortestSide";
        case Argument::SHORTEST_SIDE_DIV2:
            return "ShortestSideDiv2";
        case Argument::SHORTEST_SIDE_DIV4:
            return "ShortestSideDiv4";
        case Argument::SHORTEST_SIDE_DIV6:
            return "ShortestSideDiv6";
        case Argument::SHORTEST_SIDE_DIV8:
            return "ShortestSideDiv8";
        case Argument::TOP_LEFT:
            return "TopLeft";
        case Argument::BOTTOM_RIGHT:
            return "BottomRight";
        case Argument::X_CENTER:
            return "XCenter";
        case Argument::Y_CENTER:
            return "YCenter";
        case Argument::CIRCLE_DIV2:
            return "CircleDiv2";
        case Argument::CIRCLE_DIV4:
            return "CircleDiv4";
        case Argument::CIRCLE_DIV8:
            return "CircleDiv8";
        case Argument::CIRCLE_MUL3_DIV4:
            return "CircleMul3Div4";
        case Argument::CIRCLE_MUL3_DIV8:
            return "CircleMul3Div8";
        case Argument::CIRCLE_MUL5_DIV8:
            return "CircleMul5Div8";
        case Argument::CIRCLE_MUL7_DIV8:
            return "CircleMul7Div8";
        default:
            return nullptr;
    }
}

const char* DrawingMLPresetValueExporter::GetFmla(int type) const {
    switch (type) {
        case Formula::VAL:
            return "Val";
        case Formula::ADD_SUB:
            return "AddSub";
        case Formula::ADD_DIV:
            return "AddDiv";
        case Formula::MUL_DIV:
            return "MulDiv";
        case Formula::ABS:
            return "Abs";
        case Formula::MIN:
            return "Min";
        case Formula::MAX:
            return "Max";
        case Formula::IF:
            return "If";
        case Formula::SQRT:
            return "Sqrt";
        case Formula::MOD:
            return "Mod";
        case Formula::SIN:
            return "Sin";
        case Formula::COS:
            return "Cos";
        case Formula::TAN:
            return "Tan";
        case Formula::ATAN2:
            return "Atan2";
        case Formula::SINATAN2:
            return "Sinatan2";
        case Formula::COSATAN2:
            return "Cosatan2";
        case Formula::PIN:
            return "Pin";
        default:
            return nullptr;
    }
}

}  // namespace qro_drawing_filter
