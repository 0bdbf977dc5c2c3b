#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "text/nodes/INodeChangeListener.h"
#include "text/nodes/NodeRange.h"

namespace qro_write {

// Owns annotations and moves their ranges along with the text. Every change is passed on to every
// range: a range that ends where a run begins only touches the run, but may hold a position in it.
template <typename T>
class AnnotationManager : public qro_base::NonCopyable, public qro_text::INodeChangeListener {
public:
    using List = std::vector<T*>;

    ~AnnotationManager() override {
        for (T* annotation : annotations_)
            delete annotation;
    }

    void OnNodeJoined(qro_text::Node* absorbed, qro_text::Node* survivor) override {
        for (T* annotation : annotations_)
            annotation->GetRange().UpdateForNodeJoined(absorbed, survivor);
    }
    void OnNodeJoinedMyLeft(qro_text::Node* survivor, qro_text::Node* absorbed) override {
        for (T* annotation : annotations_)
            annotation->GetRange().UpdateForNodeJoinedMyLeft(survivor, absorbed);
    }
    void OnNodeSplitted(qro_text::Node* node, qro_text::Node* left,
                        qro_text::Node* right) override {
        for (T* annotation : annotations_)
            annotation->GetRange().UpdateForNodeSplitted(node, left, right);
    }
    void OnNodeExtracted(qro_text::Node* removed, qro_text::Node* following) override {
        for (T* annotation : annotations_)
            annotation->GetRange().UpdateForNodeExtracted(removed, following);
    }

protected:
    AnnotationManager() = default;

    // Those that meet the range, null when there are none. The flags leave out the ones that
    // enclose it on both sides, that lie inside it, and that cross one of its ends.
    std::unique_ptr<List> FindIntersecting(const qro_text::NodeRange& range, bool excludeEnclosing,
                                           bool excludeContained, bool excludePartial) const {
        const int start = range.GetStart();
        const int end = range.GetEnd();
        std::unique_ptr<List> found;
        for (T* annotation : annotations_) {
            const qro_text::NodeRange& own = annotation->GetRange();
            if (!own.Intersects(range))
                continue;
            const bool startsBefore = own.GetStart() < start;
            const bool endsBehind = own.GetEnd() > end;
            const bool excluded = startsBefore && endsBehind   ? excludeEnclosing
                                  : startsBefore || endsBehind ? excludePartial
                                                               : excludeContained;
            if (!excluded)
                Collect(found, annotation);
        }
        return found;
    }

    static void Collect(std::unique_ptr<List>& found, T* annotation) {
        if (!found)
            found = std::make_unique<List>();
        found->push_back(annotation);
    }

    List annotations_;
};

}  // namespace qro_write
