#include "platform/standin/skia/SkPdfPacker.h"

#include <zlib.h>

#include <new>
#include <utility>

// Goes with its thread, also in a library that leaves its statics to the end of the process.
[[clang::always_destroy]] thread_local SkPdfPacker::Stream SkPdfPacker::idleStreams_[2];

void SkPdfPacker::Deleter::operator()(z_stream_s* stream) const {
    deflateEnd(stream);
    delete stream;
}

SkPdfPacker::SkPdfPacker(Content content) {
    for (Stream& idle : idleStreams_) {
        if (idle) {
            stream_ = std::move(idle);
            deflateParams(stream_.get(), content, Z_DEFAULT_STRATEGY);
            return;
        }
    }
    stream_.reset(new z_stream());
    if (deflateInit(stream_.get(), content) != Z_OK) {
        throw std::bad_alloc();
    }
}

SkPdfPacker::~SkPdfPacker() {
    for (Stream& idle : idleStreams_) {
        if (!idle && deflateReset(stream_.get()) == Z_OK) {
            idle = std::move(stream_);
            return;
        }
    }
}

void SkPdfPacker::add(std::string_view bytes) {
    run(bytes, Z_NO_FLUSH);
}

std::string SkPdfPacker::finish() {
    run({}, Z_FINISH);
    return std::move(packed_);
}

void SkPdfPacker::run(std::string_view bytes, int flush) {
    char buffer[16384];
    stream_->next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream_->avail_in = static_cast<uInt>(bytes.size());
    do {
        stream_->next_out = reinterpret_cast<Bytef*>(buffer);
        stream_->avail_out = sizeof buffer;
        deflate(stream_.get(), flush);
        packed_.append(buffer, sizeof buffer - stream_->avail_out);
    } while (stream_->avail_out == 0);
}
