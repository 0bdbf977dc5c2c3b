#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "drawing/model/geometry/Formula.h"
#include "drawing/model/geometry/ShapePath.h"
#include "drawing/model/geometry/TextBoxRect.h"

namespace qro_drawing {

// The outline of auto shapes. Once built it only is read: all shapes of a type share one geometry,
// and what makes them differ comes from the context in which it is evaluated.
class GeometryProperties : public qro_base::NonCopyable {
public:
    GeometryProperties() = default;
    ~GeometryProperties() override;

    // Appends the path and adopts it.
    void SetShapePath(ShapePath* path) { paths_.emplace_back(path); }
    int GetShapePathCount() const { return static_cast<int>(paths_.size()); }
    ShapePath* GetShapePath(int index) const { return paths_.at(index).get(); }

    // Null while the geometry has no list, which writers tell from an empty one. Adopts the list,
    // to which its maker may go on appending.
    const std::vector<Formula*>* GetFormulas() const { return formulas_.get(); }
    void SetFormulas(std::vector<Formula*>* formulas);
    // Starts the list when there is none.
    void AddFormula(Formula* formula);

    // Null for a shape whose text may fill it. Adopts the rectangle.
    const TextBoxRect* GetTextBoxRect() const { return textBoxRect_.get(); }
    void SetTextBoxRect(TextBoxRect* rect);

private:
    void DeleteFormulas();

    std::vector<std::unique_ptr<ShapePath>> paths_;
    std::unique_ptr<std::vector<Formula*>> formulas_;
    std::unique_ptr<TextBoxRect> textBoxRect_;
};

}  // namespace qro_drawing
