#pragma once

#include <string>

#include "drawing/model/ShapeFormats.h"

namespace qro_write_ctrl {

class EditScope;

// What the host does with pictures. Shapes without one stay as they are: they would be saved as
// pictures, without their text.

// Recolour. Colours are 0xAARRGGBB, the other values fractions.
void setGrayscale(const qro_drawing::ShapeFormats& shape);
void setBiLevel(const qro_drawing::ShapeFormats& shape, float threshold);
void setDuotone(const qro_drawing::ShapeFormats& shape, int dark, int light);
void setLuminance(const qro_drawing::ShapeFormats& shape, float brightness, float contrast);
void clearPictureEffects(const qro_drawing::ShapeFormats& shape);

// These are commands. The files have to be pictures.

// What is cut away on each side, as fractions of the picture. Kept out of the history, while the
// user still drags, the command answers false.
bool cropPictures(EditScope& scope, float top, float left, float bottom, float right,
                  bool keepOutOfUndo);
// Shows another picture in a shape, unless the shape holds text.
bool changePicture(EditScope& scope, const std::string& path);
bool fillWithPicture(EditScope& scope, const std::string& path);
// Of the picture that has the focus.
bool changePictureStyle(EditScope& scope, int style);

}  // namespace qro_write_ctrl
