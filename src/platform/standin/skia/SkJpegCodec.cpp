/*
 * Reads and writes JPEG through libjpeg, whose errors leave by a long jump. The work is therefore
 * split in two: an outer function owns the codec, the jump target and any C++ buffers and cleans
 * them up, while an inner one calls setjmp and then the library. Decoding stops after the header,
 * after the reduced size, or after the pixels. For a photograph only the size is decoded as long
 * as SkJpegFile can keep the file itself; otherwise its pixels are decoded at once.
 */
#include "platform/standin/skia/SkImageCodecs.h"

#include <csetjmp>
#include <cstdio>
#include <cstdlib>

#include <jpeglib.h>

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "platform/standin/skia/SkJpegFile.h"
#include "platform/standin/skia/SkStream.h"

namespace {

/// The library reports errors by a call that must not return.
struct ErrorExit {
    jpeg_error_mgr manager{};
    std::jmp_buf target{};

    // Must come before the codec is created: creation clears the struct except for these two
    // pointers, and can itself fail. The codec keeps pointing at this object, which therefore must
    // stay in place until the codec is destroyed.
    void install(jpeg_common_struct* codec) {
        codec->err = jpeg_std_error(&manager);
        codec->client_data = this;
        manager.error_exit = [](j_common_ptr failed) {
            std::longjmp(static_cast<ErrorExit*>(failed->client_data)->target, 1);
        };
        // By default the library prints its messages to stderr.
        manager.output_message = [](j_common_ptr) {};
    }
};

/// Four inks to colour. Files of one well-known program, which mark themselves, hold them inverted.
void convertInks(uint8_t* row, unsigned width, bool inverted) {
    // Both kinds are brought to 255 for no ink and 0 for full ink, and each colour is then
    // multiplied by black. Not inverted, an ink of 155 and a black of 55 become 100 and 200, which
    // gives about 78. Black is read first because its byte becomes the alpha.
    for (uint8_t* pixel = row; pixel < row + size_t{width} * 4; pixel += 4) {
        const uint32_t black = inverted ? pixel[3] : 255 - pixel[3];
        for (int i = 0; i < 3; ++i) {
            const uint32_t ink = inverted ? pixel[i] : 255 - pixel[i];
            pixel[i] = static_cast<uint8_t>(SkMulDiv255(ink, black));
        }
        pixel[3] = 255;
    }
}

/// Each scan goes over the whole picture, however little the file has to say in it.
void limitScans(jpeg_common_struct* codec) {
    constexpr int kMostScans = 100;
    // Runs as the progress monitor, so the 101st scan ends decoding by the same jump as a damaged
    // file.
    if (reinterpret_cast<jpeg_decompress_struct*>(codec)->input_scan_number > kMostScans) {
        codec->err->error_exit(codec);
    }
}

/// What the library keeps of a file that becomes sharper with each scan.
size_t measureScans(jpeg_decompress_struct* codec) {
    size_t size = 0;
    // Files with a single scan give 0. Otherwise each block takes 64 coefficients of two bytes: a
    // component of 100 by 50 blocks needs 640,000 bytes. The block counts are known only once the
    // header is read.
    for (int i = 0; i < codec->num_components && jpeg_has_multiple_scans(codec); ++i) {
        const jpeg_component_info& component = codec->comp_info[i];
        size += sizeof(JBLOCK) * component.width_in_blocks * component.height_in_blocks;
    }
    return size;
}

size_t measure(jpeg_decompress_struct* codec, ErrorExit* exit, std::span<const uint8_t> file) {
    // The jump lands here, so the calls that may fail have to stay within this function. A file
    // with a broken header gives 0, like one with a single scan.
    if (setjmp(exit->target) != 0) {
        return 0;
    }
    jpeg_create_decompress(codec);
    jpeg_mem_src(codec, file.data(), file.size());
    jpeg_read_header(codec, TRUE);
    return measureScans(codec);
}

// How far decode goes: the size in the file, the reduced size, or the reduced picture with its
// pixels.
enum class Wanted { wholeSize, size, pixels };

/// Nothing here needs a destructor: an error jumps out of the middle.
bool decode(jpeg_decompress_struct* codec, ErrorExit* exit, std::span<const uint8_t> file,
            Wanted wanted, SkBitmap* bitmap) {
    if (setjmp(exit->target) != 0) {
        return false;
    }
    jpeg_create_decompress(codec);
    jpeg_mem_src(codec, file.data(), file.size());
    jpeg_read_header(codec, TRUE);
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, static_cast<int>(codec->image_width),
                      static_cast<int>(codec->image_height));
    if (wanted == Wanted::wholeSize) {
        return true;
    }
    // Reading the header resets the scale, so it is set afterwards and before the dimensions are
    // calculated. The library rounds up: a width of 4001 reduced by 2 becomes 2001, which is why
    // the bitmap takes its size from the codec.
    codec->scale_num = 1;
    codec->scale_denom = static_cast<unsigned>(SkReductionFor(bitmap->width(), bitmap->height()));
    jpeg_calc_output_dimensions(codec);
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, static_cast<int>(codec->output_width),
                      static_cast<int>(codec->output_height));
    if (wanted == Wanted::size) {
        return true;
    }
    if (!bitmap->allocPixels()) {
        return false;
    }
    // The monitor lives in this frame, so decompression can't be continued after decode returns.
    jpeg_progress_mgr progress{.progress_monitor = limitScans};
    codec->progress = &progress;
    // The library converts YCCK to CMYK, but neither of them to RGB. CMYK also takes four bytes a
    // pixel, so a row fits into the bitmap and is converted in place.
    const bool hasInks = codec->jpeg_color_space == JCS_CMYK || codec->jpeg_color_space == JCS_YCCK;
    codec->out_color_space = hasInks ? JCS_CMYK : JCS_EXT_RGBA;
    jpeg_start_decompress(codec);
    while (codec->output_scanline < codec->output_height) {
        // The address is worked out before the call, which moves output_scanline on.
        JSAMPROW row =
            static_cast<uint8_t*>(bitmap->getPixels()) +
            static_cast<size_t>(codec->output_scanline) * static_cast<size_t>(bitmap->rowBytes());
        jpeg_read_scanlines(codec, &row, 1);
        if (hasInks) {
            convertInks(row, codec->output_width, codec->saw_Adobe_marker != 0);
        }
    }
    jpeg_finish_decompress(codec);
    return true;
}

// A failure may leave the bitmap with a new size or with part of the pixels.
bool read(std::span<const uint8_t> file, Wanted wanted, SkBitmap* bitmap,
          bool* hasPlainColors = nullptr) {
    jpeg_decompress_struct codec{};
    ErrorExit exit;
    exit.install(reinterpret_cast<jpeg_common_struct*>(&codec));
    const bool isRead = decode(&codec, &exit, file, wanted, bitmap);
    // Has to be read before the codec is destroyed. If the header failed early, the zeroed codec
    // gives false.
    if (hasPlainColors) {
        *hasPlainColors = codec.num_components == 1 || codec.jpeg_color_space == JCS_YCbCr;
    }
    jpeg_destroy_decompress(&codec);
    return isRead;
}

struct Compressor {
    jpeg_compress_struct codec{};
    ErrorExit exit;
    // The library allocates this buffer and may replace it as it grows. It is a member so that it
    // can still be freed after a jump.
    unsigned char* file = nullptr;
    unsigned long size = 0;

    ~Compressor() {
        jpeg_destroy_compress(&codec);
        std::free(file);
    }
};

// The caller owns the row, since a jump would pass over the destructor of a vector created here.
bool encode(Compressor* out, const SkBitmap& bitmap, uint8_t* row, int quality) {
    if (setjmp(out->exit.target) != 0) {
        return false;
    }
    jpeg_compress_struct* codec = &out->codec;
    jpeg_create_compress(codec);
    jpeg_mem_dest(codec, &out->file, &out->size);
    codec->image_width = static_cast<JDIMENSION>(bitmap.width());
    codec->image_height = static_cast<JDIMENSION>(bitmap.height());
    codec->input_components = 3;
    // The defaults are derived from the input colours and include a quality, so the colours are
    // set before them and the quality after them.
    codec->in_color_space = JCS_RGB;
    jpeg_set_defaults(codec);
    jpeg_set_quality(codec, std::clamp(quality, 0, 100), TRUE);
    jpeg_start_compress(codec, TRUE);
    for (int y = 0; y < bitmap.height(); ++y) {
        for (int x = 0; x < bitmap.width(); ++x) {
            // Premultiplied, so white paper shows through by adding what alpha leaves.
            const SkPMColor color = bitmap.getPixel(x, y);
            // Half transparent red, with alpha 128 and red 128, leaves 127 of paper and becomes
            // 255, 127, 127. The limit catches colours brighter than their alpha allows.
            const uint32_t paper = 255 - (color >> 24);
            for (int i = 0; i < 3; ++i) {
                row[x * 3 + i] =
                    static_cast<uint8_t>(std::min((color >> 8 * i & 0xFF) + paper, 255u));
            }
        }
        jpeg_write_scanlines(codec, &row, 1);
    }
    jpeg_finish_compress(codec);
    return true;
}

}  // namespace

bool SkDecodeJpeg(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap) {
    const bool isRead = read(file, pixels ? Wanted::pixels : Wanted::wholeSize, bitmap);
    if (pixels) {
        bitmap->setPhotographic();
    }
    return isRead;
}

bool SkDecodePhotograph(std::span<const uint8_t> file, std::shared_ptr<const void> owner,
                        SkBitmap* bitmap) {
    bool hasPlainColors = false;
    if (!read(file, Wanted::size, bitmap, &hasPlainColors)) {
        return false;
    }
    // The photograph will hold spans into these bytes, so without an owner they are copied, and
    // the span is moved to the copy before anything is read from it.
    if (!owner) {
        const auto copy = std::make_shared<std::vector<uint8_t>>(file.begin(), file.end());
        file = *copy;
        owner = copy;
    }
    if (std::optional<SkJpegFile> whole = SkJpegFile::Read(file, owner)) {
        whole->hasPlainColors = hasPlainColors;
        bitmap->setPhotograph(std::move(*whole));
        return true;
    }
    return SkDecodeJpeg(file, true, bitmap);
}

size_t SkJpegWorkspace(std::span<const uint8_t> file) {
    jpeg_decompress_struct codec{};
    ErrorExit exit;
    exit.install(reinterpret_cast<jpeg_common_struct*>(&codec));
    const size_t size = measure(&codec, &exit, file);
    jpeg_destroy_decompress(&codec);
    return size;
}

bool SkEncodeJpeg(SkWStream* stream, const SkBitmap& bitmap, int quality) {
    Compressor out;
    out.exit.install(reinterpret_cast<jpeg_common_struct*>(&out.codec));
    std::vector<uint8_t> row(static_cast<size_t>(bitmap.width()) * 3);
    // The file is complete in memory before the stream gets any of it, so a failed encoding writes
    // nothing.
    return encode(&out, bitmap, row.data(), quality) && stream->write(out.file, out.size);
}
