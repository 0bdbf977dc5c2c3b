#pragma once

#include <memory>
#include <string>
#include <string_view>

struct z_stream_s;

/// Packs the bytes of a stream with the filter FlateDecode.
class SkPdfPacker {
public:
    /// Pictures are worth more time than text, whose files hardly become smaller by it.
    enum Content { kText = 4, kPicture = 6 };  // levels of zlib

    explicit SkPdfPacker(Content content = kText);
    ~SkPdfPacker();
    SkPdfPacker(const SkPdfPacker&) = delete;
    SkPdfPacker& operator=(const SkPdfPacker&) = delete;

    void add(std::string_view bytes);
    /// The packed bytes. Nothing may be added afterwards.
    std::string finish();

private:
    struct Deleter {
        void operator()(z_stream_s* stream) const;
    };
    using Stream = std::unique_ptr<z_stream_s, Deleter>;

    /// What this thread has packed with before: to make a stream takes as long as to pack a page.
    /// Pictures need two at a time.
    static thread_local Stream idleStreams_[2];

    void run(std::string_view bytes, int flush);

    Stream stream_;
    std::string packed_;
};
