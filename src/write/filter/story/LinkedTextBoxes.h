#pragma once

#include <map>
#include <vector>

#include "base/NonCopyable.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_filter {

// Links the text boxes that one text runs through. Their shapes are in the document's drawings.
class LinkedTextBoxes : public qro_base::NonCopyable {
public:
    explicit LinkedTextBoxes(qro_write::Document& document) : document_(document) {}
    ~LinkedTextBoxes() override;

    // Files that number the boxes of a chain name them in any order.
    void AddToChain(int chain, int sequence, qro_drawing::Shape& shape) {
        chains_[chain].emplace(sequence, &shape);
    }
    // Links the chains, once all their boxes are known.
    void LinkChains();
    void ForgetChains() { chains_.clear(); }

    // The text goes on from one shape to the next. False when they can't be linked: a text box has
    // one place in one chain, and chains have an end.
    bool Link(qro_drawing::Shape& shape, qro_drawing::Shape& next) const;
    // The same for a next one with a text of its own, which is not shown any more.
    bool LinkInPlaceOfText(qro_drawing::Shape& shape, qro_drawing::Shape& next);

private:
    qro_write::Document& document_;
    // Linked text boxes by chain and by their place in it.
    std::map<int, std::map<int, qro_drawing::Shape*>> chains_;
    // The ids of stories whose shapes show the text of another one.
    std::vector<int> replaced_;
};

}  // namespace qro_write_filter
