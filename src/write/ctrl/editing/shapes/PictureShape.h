#pragma once

#include <memory>

#include "drawing/model/Image.h"
#include "drawing/model/Shape.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// A new shape that shows a picture, for the story with the selection. The size is in twips.
std::unique_ptr<qro_drawing::Shape> createPictureShape(WriteDocumentSession& session,
                                                       std::unique_ptr<qro_drawing::Image> picture,
                                                       int width, int height);

}  // namespace qro_write_ctrl
