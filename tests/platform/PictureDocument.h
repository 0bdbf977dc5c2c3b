/*
 * Makes picture files in memory and puts them into a document under test. The bytes that MakeNoise
 * returns are a whole encoded file, which AddPicture takes as its file argument. AddPicture
 * returns the new shape, so that a test can change it further.
 */
#pragma once

#include <cstring>
#include <memory>
#include <string>

#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "platform/standin/skia/SkImageEncoder.h"
#include "platform/standin/skia/SkStream.h"
#include "support/EditedDocument.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace test_support {

// A picture of noise, which packs badly, as photographs do.
inline std::string MakeNoise(int width, int height, SkImageEncoder::Type type) {
    SkBitmap bitmap;
    bitmap.setConfig(SkBitmap::kARGB_8888_Config, width, height);
    EXPECT_TRUE(bitmap.allocPixels());
    uint32_t noise = 1;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The seed is fixed and unsigned overflow wraps, so each run gives the same pixels for
            // the same size.
            noise = noise * 1664525 + 1013904223;
            // The shift binds tighter than the OR: the upper 24 bits become the colour and the
            // alpha is full. The first noise value, 0x3C88596C, gives 0xFF3C8859.
            bitmap.setPixel(x, y, 0xFF000000 | noise >> 8);
        }
    }
    SkDynamicMemoryWStream file;
    EXPECT_TRUE(SkImageEncoder::EncodeStream(&file, bitmap, type, 90));
    return {reinterpret_cast<const char*>(file.getData()), file.getSize()};
}

// Adds a paragraph with a picture, in twips.
inline qro_drawing::AutoShape& AddPicture(EditedDocument& document, const std::string& file,
                                          float width, float height,
                                          qro_drawing::ImageFormat format = {}) {
    auto& container = document.session.GetDocument()->GetDrawingGroupContainer();
    auto data = std::make_unique<char[]>(file.size());
    std::memcpy(data.get(), file.data(), file.size());
    // The image must be added first, because the registered format carries its index. The format
    // is a copy, so the caller's own stays unchanged.
    format.SetImageIndex(container.GetImageManager().AddImage(std::make_unique<qro_drawing::Image>(
        data.release(), file.size(), qro_graphics::ImageFormat::NONE, nullptr)));
    document.builder.BeginParagraph();
    qro_drawing::AutoShape& shape = document.builder.AddShape(width, height);
    shape.SetImageFormatIndex(container.GetFormatManager().GetImageFormats().Register(format));
    document.builder.EndParagraph();
    return shape;
}

}  // namespace test_support
