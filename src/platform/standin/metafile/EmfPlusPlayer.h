#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <vector>

#include "platform/standin/metafile/EmfPlusObjects.h"
#include "platform/standin/metafile/GdiCanvas.h"

/// Draws the EMF+ records that comments of an EMF picture hold. Most pictures say all of it in
/// ordinary records, too; then these draw nothing.
class EmfPlusPlayer {
public:
    /// The matrix leads from the pixels of the picture's device to the target.
    EmfPlusPlayer(const SkBitmap& target, const SkMatrix& toTarget);

    /// The records of one comment.
    void play(std::span<const uint8_t> records);
    bool hasDrawn() const { return canvas_.hasDrawn(); }

private:
    struct Record {
        uint32_t type;
        uint32_t flags;
        RecordReader data;
    };

    void playRecord(Record& record);
    bool setState(Record& record);
    bool changeTransform(Record& record);
    bool changeClip(Record& record);
    bool drawFigure(Record& record);
    bool drawPicture(Record& record);
    void drawText(Record& record);
    void drawPlacedText(Record& record);

    void keepObject(Record& record);
    template <typename Object>
    const Object* find(uint32_t number) const;
    void transform(const SkMatrix& matrix, bool isLast);
    void save(uint32_t number);
    void restore(uint32_t number);
    void clip(const SkPath& path, uint32_t flags);

    void fill(const SkPath& path, uint32_t brush, uint32_t flags);
    void stroke(const SkPath& path, uint32_t pen);
    GdiBrush findBrush(uint32_t brush, uint32_t flags) const;
    SkRect readFrame(Record& record) const;
    std::vector<SkPoint> readPoints(Record& record) const;
    SkPath readArc(Record& record, bool isPie) const;

    GdiCanvas canvas_;
    SkMatrix toTarget_;
    bool isActive_ = false;
    std::map<uint32_t, EmfPlusObject> objects_;
    /// The object that comes in pieces.
    std::vector<uint8_t> pieces_;
    std::vector<uint32_t> saved_;
};
