/*
 * Gives tests bitmaps whose pixels sit in ordinary memory, and a factory that makes them. A bitmap
 * either allocates its own buffer or wraps one that the caller supplies, and attaches it to the
 * base class, which is then asked for the pixels and the row length. The factory copies a whole
 * bitmap through its own allocating call, so a failure set for that call reaches the copy too.
 */
#pragma once

#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/BitmapUtil.h"
#include "common/graphics/Rect.h"

#include <algorithm>
#include <cstring>

// A bitmap in plain memory.
class TestBitmap : public qro_graphics::Bitmap {
public:
    TestBitmap(unsigned int width, unsigned int height, qro_graphics::BitmapType::CONFIG config) {
        // Rows are packed without padding: 10 pixels of 4 bytes give 40 bytes. The empty
        // parentheses below zero the buffer.
        const unsigned int rowBytes =
            width * qro_graphics::BitmapUtil::ComputeBytesPerPixel(config);
        AttachPixels(new unsigned char[size_t{rowBytes} * height](), true, width, height, rowBytes,
                     config);
    }
    TestBitmap(void* pixels, unsigned int width, unsigned int height,
               qro_graphics::BitmapType::CONFIG config, unsigned int rowBytes) {
        AttachPixels(pixels, false, width, height, rowBytes, config);
    }

    // Steps by the row length, not the width, so it also suits wrapped buffers with padded rows.
    // The row is not checked.
    unsigned char* GetRow(unsigned int y) const {
        return static_cast<unsigned char*>(GetPixels()) + size_t{y} * GetRowBytes();
    }
    // The four bytes of a pixel in memory order: red, green, blue, alpha from the lowest byte up.
    unsigned int GetPixel(unsigned int x, unsigned int y) const {
        unsigned int value = 0;
        std::memcpy(&value, GetRow(y) + size_t{x} * 4, 4);
        return value;
    }

    unsigned int* CreatePatternBitmapByGif() override {
        // The result has 64 values whatever the size. A bitmap of 3 by 2 fills 0 to 2 and 8 to 10,
        // and the rest stay 0.
        auto* pixels = new unsigned int[64]();
        for (unsigned int y = 0; y < std::min(GetHeight(), 8u); ++y) {
            for (unsigned int x = 0; x < std::min(GetWidth(), 8u); ++x)
                pixels[y * 8 + x] = GetPixel(x, y);
        }
        return pixels;
    }
};

class TestBitmapFactory : public qro_graphics::BitmapFactory {
public:
    using Bitmap = qro_graphics::Bitmap;

    Bitmap* Clone(const Bitmap* bitmap) override {
        Bitmap* copy = Create(bitmap->GetWidth(), bitmap->GetHeight(), bitmap->GetConfig());
        if (copy && bitmap->GetPixels())
            std::memcpy(copy->GetPixels(), bitmap->GetPixels(),
                        size_t{bitmap->GetRowBytes()} * bitmap->GetHeight());
        return copy;
    }
    Bitmap* Clone(Bitmap* bitmap, const qro_graphics::Rect& rect) override {
        if (rect.x < 0 || rect.y < 0 || rect.x + rect.width >= bitmap->GetWidth() ||
            rect.y + rect.height >= bitmap->GetHeight())
            return nullptr;
        const auto width = static_cast<unsigned int>(rect.width);
        const auto height = static_cast<unsigned int>(rect.height);
        auto* part = new TestBitmap(width, height, bitmap->GetConfig());
        for (unsigned int y = 0; y < height; ++y) {
            const auto* row = static_cast<const unsigned char*>(bitmap->GetPixels()) +
                              (size_t{y} + static_cast<size_t>(rect.y)) * bitmap->GetRowBytes();
            std::memcpy(part->GetRow(y), row + static_cast<size_t>(rect.x) * 4, size_t{width} * 4);
        }
        return part;
    }
    // Makes nothing while `fails` is set.
    Bitmap* Create(unsigned int width, unsigned int height,
                   qro_graphics::BitmapType::CONFIG config) override {
        return fails ? nullptr : new TestBitmap(width, height, config);
    }
    Bitmap* Create(void* pixels, unsigned int width, unsigned int height,
                   qro_graphics::BitmapType::CONFIG config, unsigned int rowBytes) override {
        return new TestBitmap(pixels, width, height, config, rowBytes);
    }

    // Read only by the Create that allocates, and through it by the Clone of a whole bitmap.
    // Cutting out a rectangle and wrapping pixels ignore it.
    bool fails = false;
};
