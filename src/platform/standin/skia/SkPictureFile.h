#pragma once

#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <type_traits>
#include <vector>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkClip.h"
#include "platform/standin/skia/SkPaint.h"
#include "platform/standin/skia/SkPath.h"

class SkWStream;

/// Writes the values that a recorded picture consists of, in the byte order of the machine.
/// Typefaces are named by their file, bitmaps are stored as PNG.
class SkPictureWriter {
public:
    explicit SkPictureWriter(SkWStream* stream) : stream_(stream) {}

    /// False as soon as something could not be written.
    bool isGood() const { return isGood_; }

    void writeBytes(const void* data, size_t size);
    template <typename Value>
    void write(const Value& value) {
        static_assert(std::is_trivially_copyable_v<Value> && !std::is_pointer_v<Value>);
        writeBytes(&value, sizeof value);
    }
    template <typename Value>
    void writeList(const std::vector<Value>& values) {
        static_assert(std::is_trivially_copyable_v<Value>);
        write(static_cast<uint32_t>(values.size()));
        writeBytes(values.data(), values.size() * sizeof(Value));
    }
    void writePath(const SkPath& path);
    void writeClip(const SkClip& clip);
    void writePaint(const SkPaint& paint);
    void writeBitmap(const SkBitmap& bitmap);
    void writeEffect(const SkPathEffect* effect);

private:
    SkWStream* stream_;
    bool isGood_ = true;
};

/// Reads them again, from data that may be damaged: what is missing reads as nothing.
class SkPictureReader {
public:
    explicit SkPictureReader(std::span<const uint8_t> data) : rest_(data) {}

    bool isGood() const { return isGood_; }
    void fail();

    template <typename Value>
    Value read() {
        static_assert(std::is_trivially_copyable_v<Value>);
        Value value{};
        if (rest_.size() < sizeof value) {
            fail();
            return value;
        }
        std::memcpy(&value, rest_.data(), sizeof value);
        rest_ = rest_.subspan(sizeof value);
        return value;
    }
    /// An enumeration value or an index from 0 to `last`.
    template <typename Value = uint32_t>
    Value readUpTo(uint32_t last) {
        const auto value = read<uint32_t>();
        if (value > last) {
            fail();
            return Value();
        }
        return static_cast<Value>(value);
    }
    template <typename Value>
    std::vector<Value> readList() {
        const auto count = read<uint32_t>();
        if (count > rest_.size() / sizeof(Value)) {
            fail();
            return {};
        }
        std::vector<Value> values(count);
        if (count > 0) {
            std::memcpy(values.data(), rest_.data(), count * sizeof(Value));
            rest_ = rest_.subspan(count * sizeof(Value));
        }
        return values;
    }
    SkPath readPath();
    SkClip readClip();
    SkPaint readPaint();
    SkBitmap readBitmap();

private:
    SkRefPtr<SkPathEffect> readEffect(int depth);

    std::span<const uint8_t> rest_;
    bool isGood_ = true;
};
