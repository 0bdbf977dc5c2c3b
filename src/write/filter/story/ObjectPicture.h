#pragma once

namespace qro_common {
class OleData;
}
namespace qro_drawing {
class Shape;
}
namespace qro_write {
class Document;
}

namespace qro_write_filter {

// Has a picture show an embedded object.
void SetObjectPicture(const qro_write::Document& document, qro_drawing::Shape& picture,
                      qro_common::OleData& object);

}  // namespace qro_write_filter
