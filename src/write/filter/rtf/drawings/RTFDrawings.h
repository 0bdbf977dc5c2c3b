#pragma once

#include <map>

#include "base/NonCopyable.h"
#include "write/filter/story/LinkedTextBoxes.h"

namespace qro_write_filter {

// What the shapes of one file share.
class RTFDrawings : public qro_base::NonCopyable {
public:
    explicit RTFDrawings(qro_write::Document& document) : document_(document), links_(document) {}

    // Shapes know each other by the numbers that the file gives them. The text of this one goes on
    // in the next one, if there is any.
    void AddTextBox(int id, int nextId, qro_drawing::Shape& shape);
    // When all shapes are there.
    void LinkTextBoxes();

    // Old drawing objects have no place in the stack of their own. They lie above one another in
    // their order.
    int GetNextZOrder() { return nextZOrder_++; }

private:
    struct TextBox {
        qro_drawing::Shape* shape = nullptr;
        int nextId = 0;
        bool isLinked = false;
    };

    void LinkFrom(int id);
    // A box that has a text of its own shows that one.
    bool HasText(const qro_drawing::Shape& shape) const;

    qro_write::Document& document_;
    LinkedTextBoxes links_;
    std::map<int, TextBox> textBoxes_;
    int nextZOrder_ = 10000;
};

}  // namespace qro_write_filter
