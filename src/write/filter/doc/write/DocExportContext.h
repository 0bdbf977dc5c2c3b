#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "base/NonCopyable.h"
#include "base/io/ByteWriter.h"
#include "write/filter/StyleCollector.h"
#include "write/filter/doc/FIB.h"
#include "write/filter/doc/write/FileNumbers.h"
#include "write/filter/doc/write/ObjectPool.h"

namespace qro_base {
class SeekableOutputStream;
}
namespace qro_filter {
class DocumentSession;
class IBitmapBuilder;
}  // namespace qro_filter
namespace qro_write {
class Document;
}

namespace qro_write_filter {

// What the writers of one DOC file share. Nothing that it refers to is its own.
class DocExportContext : public qro_base::NonCopyable {
public:
    // The bitmap builder may be null.
    DocExportContext(qro_filter::DocumentSession& session,
                     qro_filter::IBitmapBuilder* bitmapBuilder);

    qro_filter::DocumentSession& session;
    qro_filter::IBitmapBuilder* const bitmapBuilder;
    // It is only read. Formats may be added to its pools.
    qro_write::Document& document;
    // The styles and lists that the file holds.
    const StyleCollector used;

    // The places of styles in the style sheet, which StyleSheetWriter settles before anything
    // refers to them.
    FileNumbers styles;
    // All that are used are there from the start. What refers to a list counts from 1.
    FileNumbers lists;
    // From the font manager's numbers to those of the file. A font gets its number when something
    // first refers to it.
    FileNumbers fonts;

    // Where the pictures of lists begin in the main text, if they stand there as the levels name
    // them. Otherwise, they are written at its start.
    const std::optional<int> pictureBulletsStart;
    FileNumbers pictureBullets;
    // The place of the picture with this number, if there is one.
    std::optional<int> FindPictureBullet(int number) const;

    ObjectPool objects;

    FIB fib;

    // Appends a structure to the table stream and tells the file information block where it lies.
    void AddTable(FIB::PAIR pair, std::span<const uint8_t> bytes) {
        AddTable(pair, bytes, bytes.size());
    }
    // For a structure whose length, as it is told, leaves out what stands at its end.
    void AddTable(FIB::PAIR pair, std::span<const uint8_t> bytes, size_t toldSize);
    const qro_base::ByteWriter& GetTables() const { return tables_; }

    // The stream for pictures and other data of single characters; null until the driver opens it.
    qro_base::SeekableOutputStream* data = nullptr;
    // Appends to it, and answers where the bytes begin; empty when they can't be written.
    std::optional<uint32_t> AddData(std::span<const uint8_t> bytes);

private:
    qro_base::ByteWriter tables_;
};

}  // namespace qro_write_filter
