/*
 * Copies the tree below a storage into another compound file, storage by storage and stream by
 * stream. One Copier serves the whole tree, so that all its streams draw on the same allowance of
 * bytes. A failure is remembered but doesn't stop the copying of the other entries.
 */
#include "olefs/CopyStorage.h"

#include <algorithm>
#include <memory>

#include "olefs/BufferOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"

namespace qro_olefs {

namespace {

class Copier {
public:
    Copier(OleFileSystem& from, OleFileSystem& to)
        : from_(from), to_(to), bytesLeft_(from.GetSize()) {}

    // The exceptions hold for this level alone: CopyEntry comes back here without them, so an
    // entry of the same name deeper down is copied.
    bool CopyChildren(const StorageEntry& storage, StorageEntry& target,
                      std::span<const std::string_view> except = {}) {
        bool copied = true;
        for (const auto& child : storage.GetChildren()) {
            // Compares the entry that FindChild answers, not the names, so one name leaves out at
            // most one child.
            const auto isMeant = [&](std::string_view name) {
                return storage.FindChild(name) == child.get();
            };
            if (std::ranges::none_of(except, isMeant))
                copied = CopyEntry(*child, target) && copied;
        }
        return copied;
    }

private:
    bool CopyEntry(const Entry& entry, StorageEntry& parent) {
        if (entry.IsStream())
            return CopyStream(static_cast<const StreamEntry&>(entry), parent);
        const auto& storage = static_cast<const StorageEntry&>(entry);
        return CopyChildren(storage,
                            *to_.CreateStorageEntry(parent, storage.name, storage.classId));
    }

    bool CopyStream(const StreamEntry& entry, StorageEntry& parent) {
        const std::unique_ptr<OleInputStream> in(entry.CreateInputStream(from_));
        const std::unique_ptr<OleOutputStream> out(
            to_.CreateStreamEntry(parent, entry.name)->CreateOutputStream(to_));
        // Only in a broken file do streams share sectors, and then a small one could grow without
        // end.
        const uint64_t size = std::min<uint64_t>(in->Available(), bytesLeft_);
        // The allowance begins with the size of the source file. If 1000 bytes are left and two
        // streams offer 700 each, the second gets 300 and counts as not whole.
        bytesLeft_ -= size;

        constexpr uint64_t STEP = 1 << 16;
        std::vector<char> buffer(std::min(STEP, size));
        uint64_t copied = 0;
        // An empty stream has an empty buffer and never enters the loop.
        while (copied < size) {
            const unsigned long count =
                in->Read(buffer.data(), std::min<uint64_t>(buffer.size(), size - copied));
            if (count == 0 || !out->Write(buffer.data(), count))
                break;
            copied += count;
        }
        // Close comes first so that it runs after a short copy too. The comparison is with the
        // size in the directory, not with the reduced one, so a stream that was cut short is
        // reported.
        return out->Close() && copied == entry.size;
    }

    OleFileSystem& from_;
    OleFileSystem& to_;
    uint64_t bytesLeft_;
};

}  // namespace

bool CopyStorage(OleFileSystem& from, const StorageEntry& storage, OleFileSystem& to,
                 StorageEntry& target, std::span<const std::string_view> except) {
    return Copier(from, to).CopyChildren(storage, target, except);
}

std::vector<uint8_t> MakeFileOfStorage(OleFileSystem& from, const StorageEntry& storage,
                                       std::span<const std::string_view> except) {
    // Declared before the file system, and so destroyed after it, because the writer in there
    // holds a stream onto this buffer.
    BufferOleSource source;
    OleFileSystem file(&source);
    StorageEntry* root = file.CreateRootStorage(storage.classId);
    // Of a stream that is cut off, the start is better than nothing.
    CopyStorage(from, storage, file, *root, except);
    // The bytes are taken only after Save, which completes the file in the buffer.
    return file.Save() ? source.TakeBytes() : std::vector<uint8_t>();
}

}  // namespace qro_olefs
