/*
 * Loads a picture file in two steps: the first bytes tell the kind, and only then is memory taken
 * for the whole. A file that fails a check or a read gives null.
 */
#include "drawing/model/ImageFile.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <system_error>

namespace qro_drawing {

using qro_graphics::ImageFormat;

size_t getImageFileSize(const std::string& path) {
    // 268,435,456 bytes; a file of exactly this size still passes.
    constexpr uintmax_t LARGEST = 1u << 28;
    std::error_code error;
    // A pipe would keep the reader waiting.
    if (!std::filesystem::is_regular_file(path, error) || !std::ifstream(path))
        return 0;
    const uintmax_t size = std::filesystem::file_size(path, error);
    return error || size > LARGEST ? 0 : size;
}

std::unique_ptr<Image> readImageFile(const std::string& path, ImageKind wanted) {
    constexpr size_t SIGNATURE_SIZE = 64;
    const size_t size = getImageFileSize(path);
    std::ifstream file(path, std::ios::binary);
    if (size == 0)
        return nullptr;

    char signature[SIGNATURE_SIZE];
    const size_t signatureSize = std::min(size, SIGNATURE_SIZE);
    // Also fails if the file has become shorter since its size was taken.
    if (!file.read(signature, static_cast<std::streamsize>(signatureSize)))
        return nullptr;
    const auto kind = ImageFormat::GetSignature(signature, signatureSize);
    if (kind == ImageFormat::NONE && wanted == ImageKind::KNOWN)
        return nullptr;
    auto data = std::make_unique<char[]>(size);
    std::copy_n(signature, signatureSize, data.get());
    // Goes on behind the signature. A file of 64 bytes or fewer has nothing left, and reading 0
    // bytes succeeds.
    if (!file.read(data.get() + signatureSize, static_cast<std::streamsize>(size - signatureSize)))
        return nullptr;
    return std::make_unique<Image>(data.release(), size, kind, nullptr);
}

}  // namespace qro_drawing
