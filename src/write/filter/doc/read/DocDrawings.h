#pragma once

#include <cstdint>

namespace qro_write_filter {

class StoryBuilder;

// The shapes and pictures that characters of the text stand for.
class DocDrawings {
public:
    // Appends the shape that is anchored at this position of the text.
    void AppendShape(StoryBuilder& story, int position, int runFormat);
    // Appends the picture in line with the text that stands at this offset of the Data stream.
    void AppendPicture(StoryBuilder& story, uint32_t offset, int runFormat);
};

}  // namespace qro_write_filter
