#pragma once

#include "drawing/model/ClientTextbox.h"

namespace qro_write {

// Names the story that holds the text of a shape.
class WriteTextBox final : public qro_drawing::ClientTextbox {
public:
    explicit WriteTextBox(int storyId) : storyId_(storyId) {}

    WriteTextBox* Clone() const override { return new WriteTextBox(*this); }

    int GetStoryId() const { return storyId_; }
    void SetStoryId(int storyId) { storyId_ = storyId; }

private:
    int storyId_;
};

}  // namespace qro_write
