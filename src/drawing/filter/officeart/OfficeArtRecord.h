#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "base/NonCopyable.h"
#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_drawing_filter {

// One record of a binary drawing. Its data belong to whoever holds the drawing, and end where the
// record around it ends, whatever its length says.
struct OfficeArtRecord {
    // With the names of the published format.
    enum Type : uint16_t {
        DGG_CONTAINER = 0xF000,
        B_STORE_CONTAINER = 0xF001,
        DG_CONTAINER = 0xF002,
        SPGR_CONTAINER = 0xF003,
        SP_CONTAINER = 0xF004,
        SOLVER_CONTAINER = 0xF005,
        FDGG_BLOCK = 0xF006,
        FBSE = 0xF007,
        FDG = 0xF008,
        FSPGR = 0xF009,
        FSP = 0xF00A,
        FOPT = 0xF00B,
        CLIENT_TEXTBOX = 0xF00D,
        CHILD_ANCHOR = 0xF00F,
        CLIENT_ANCHOR = 0xF010,
        CLIENT_DATA = 0xF011,
        BLIP_EMF = 0xF01A,
        BLIP_WMF = 0xF01B,
        BLIP_PICT = 0xF01C,
        BLIP_JPEG = 0xF01D,
        BLIP_PNG = 0xF01E,
        BLIP_DIB = 0xF01F,
        BLIP_TIFF = 0xF029,
        BLIP_JPEG_CMYK = 0xF02A,
        SPLIT_MENU_COLORS = 0xF11E,
        SECONDARY_FOPT = 0xF121,
        TERTIARY_FOPT = 0xF122,
    };
    static constexpr uint8_t CONTAINER_VERSION = 0xF;
    static constexpr size_t HEADER_SIZE = 8;

    uint8_t version = 0;
    uint16_t instance = 0;
    uint16_t type = 0;
    std::span<const uint8_t> data;

    // The next record, or nothing when not even its header is there.
    static std::optional<OfficeArtRecord> Read(qro_base::ByteReader& reader) {
        if (reader.GetLeft() < HEADER_SIZE)
            return std::nullopt;
        const uint16_t kind = reader.ReadUInt16();
        const uint16_t type = reader.ReadUInt16();
        const uint32_t length = reader.ReadUInt32();
        return OfficeArtRecord{static_cast<uint8_t>(kind & 0xF), static_cast<uint16_t>(kind >> 4),
                               type, reader.ReadBytes(length)};
    }

    // The records that this one contains, in their order.
    std::vector<OfficeArtRecord> GetChildren() const {
        std::vector<OfficeArtRecord> children;
        qro_base::ByteReader reader(data);
        while (const std::optional<OfficeArtRecord> child = Read(reader))
            children.push_back(*child);
        return children;
    }
};

// Writes the header of a record, and its length when the scope ends that holds this object.
class OfficeArtRecordScope : public qro_base::NonCopyable {
public:
    OfficeArtRecordScope(qro_base::ByteWriter& writer, OfficeArtRecord::Type type,
                         uint8_t version = OfficeArtRecord::CONTAINER_VERSION,
                         uint16_t instance = 0)
        : writer_(writer) {
        writer.WriteUInt16(static_cast<uint16_t>(instance << 4 | version));
        writer.WriteUInt16(type);
        writer.WriteUInt32(0);
        begin_ = writer.GetPosition();
    }
    ~OfficeArtRecordScope() override {
        writer_.SetUInt32(begin_ - sizeof(uint32_t),
                          static_cast<uint32_t>(writer_.GetPosition() - begin_));
    }

private:
    qro_base::ByteWriter& writer_;
    size_t begin_ = 0;
};

}  // namespace qro_drawing_filter
