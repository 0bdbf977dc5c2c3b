#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

/// A photograph as a file for others: what draws it, and nothing else. Where it was taken and by
/// whom, its preview, and the film that some phones store behind it are left out.
struct SkJpegFile {
    /// All that stands before the pixels.
    std::vector<uint8_t> head;
    /// What follows the head, in its order: parts of the original.
    std::vector<std::span<const uint8_t>> scans;
    /// The file that it was read from, and who keeps its bytes.
    std::span<const uint8_t> original;
    std::shared_ptr<const void> owner;
    /// The pixels at hand may be fewer.
    int width = 0;
    int height = 0;
    int colorCount = 0;
    /// Whether all programs agree on what its colours mean.
    bool hasPlainColors = false;

    /// Nothing for files that are cut off, or of a kind that few programs can show.
    static std::optional<SkJpegFile> Read(std::span<const uint8_t> file,
                                          std::shared_ptr<const void> owner);

    /// In bytes.
    size_t size() const;
};
