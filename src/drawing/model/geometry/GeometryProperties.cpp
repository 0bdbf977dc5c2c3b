/*
 * Owns the formulas of a geometry through raw pointers in a list, so they are deleted one by one
 * before the list is dropped or replaced.
 */
#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing {

GeometryProperties::~GeometryProperties() {
    DeleteFormulas();
}

void GeometryProperties::SetFormulas(std::vector<Formula*>* formulas) {
    // Setting the same list again must change nothing, or its formulas would be deleted while
    // still in use.
    if (formulas == formulas_.get())
        return;
    DeleteFormulas();
    formulas_.reset(formulas);
}

void GeometryProperties::AddFormula(Formula* formula) {
    if (!formulas_)
        formulas_ = std::make_unique<std::vector<Formula*>>();
    formulas_->push_back(formula);
}

void GeometryProperties::SetTextBoxRect(TextBoxRect* rect) {
    if (rect != textBoxRect_.get())
        textBoxRect_.reset(rect);
}

void GeometryProperties::DeleteFormulas() {
    if (!formulas_)
        return;
    for (const Formula* formula : *formulas_)
        delete formula;
    formulas_.reset();
}

}  // namespace qro_drawing
