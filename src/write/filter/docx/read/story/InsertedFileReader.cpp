/*
 * Keeps the files that a document refers to, as ranges without length at the places where they are
 * named. Add() finds the file through the relationships of the part and gathers the ranges by the
 * id of their story. Register() then hands those of one story to its bookmarks, and needs the
 * whole text of the story to be there. Between the two, last_ points to the newest range, so that
 * the property elements after it find where they belong.
 */
#include "write/filter/docx/read/story/InsertedFileReader.h"

#include <algorithm>
#include <memory>
#include <new>
#include <utility>

#include "base/characters/Utf8.h"
#include "base/zip/ZipFile.h"
#include "openxml/OpenXMLImportUtils.h"
#include "openxml/PackageParts.h"
#include "write/filter/docx/read/KeepElement.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Story.h"
#include "write/model/annotations/InsertedFile.h"

namespace qro_write_filter {

using qro_filter_import_openxml::PackageParts;
using qro_write::InsertedFile;
using qro_write::KeptRange;

namespace {

// It becomes part of a name in another package.
std::string GetExtension(const std::string& part) {
    constexpr size_t LONGEST = 8;
    // For "word/chunk1.docx" this is "docx". Without a dot, npos + 1 wraps round to 0 and the
    // whole name is tested: "word/chunk1" fails because of its slash and gives "dat".
    const std::string extension = part.substr(part.rfind('.') + 1);
    const bool isUsual = std::ranges::all_of(extension, [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
    });
    return isUsual && extension.size() <= LONGEST ? extension : "dat";
}

// Null for a part that isn't there, or is too large to be kept.
std::shared_ptr<const InsertedFile> ReadFile(qro_base::ZipFile& package, const std::string& part) {
    try {
        const std::vector<uint8_t> bytes =
            qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package, part);
        // A part that exists but holds no bytes is treated like one that is missing.
        if (bytes.empty())
            return nullptr;
        auto file = std::make_shared<InsertedFile>();
        file->content.assign(bytes.begin(), bytes.end());
        file->contentType = PackageParts(package).GetSpelledType(part);
        file->extension = GetExtension(part);
        return file;
    } catch (const std::bad_alloc&) {
        return nullptr;
    }
}

}  // namespace

std::shared_ptr<const InsertedFile> InsertedFileReader::Find(
    KeptRange::Kind kind, const XMLAttributes& attributes) const {
    const std::u16string* id = FindValue(attributes, u"id");
    if (!id || !relationships_ || !relationships_->contains(*id))
        return nullptr;
    const std::u16string& target = relationships_->at(*id);
    // Chapters always lie outside, mostly beside the document.
    const bool isPart = kind != KeptRange::SUB_DOCUMENT && target.find(u':') == target.npos;
    if (isPart)
        return ReadFile(package_, PackageParts::GetPartName(target));
    // Only the address is kept here; the content stays empty.
    auto file = std::make_shared<InsertedFile>();
    file->address = target;
    return file;
}

void InsertedFileReader::Add(KeptRange::Kind kind, const XMLAttributes& attributes) {
    // Cleared before anything can fail, so that the properties of a file that wasn't added don't
    // end up with the one before it.
    last_ = nullptr;
    const qro_write::Story* story = text_.GetStory();
    std::shared_ptr<const InsertedFile> file = story ? Find(kind, attributes) : nullptr;
    if (!file)
        return;
    StoryBookmark place;
    place.name = qro_write::makeKeptName();
    place.kept = std::make_shared<KeptRange>();
    place.kept->kind = kind;
    place.kept->file = std::move(file);
    place.range.Start(text_);
    // The end is set to the start, as the range marks a place and covers no text.
    place.range.end = place.range.start;
    // Taken before the move, which empties place. The pointer stays good because the range itself
    // is on the heap and its owner goes into files_.
    last_ = place.kept.get();
    files_[story->GetId()].push_back(std::move(place));
}

void InsertedFileReader::StartAltChunk(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    Add(KeptRange::FILE_BEFORE, attributes);
}

void InsertedFileReader::StartAltChunkPr(std::u16string&, std::u16string& localName,
                                         XMLAttributes& attributes) {
    if (last_)
        KeepElement(0, localName, attributes, last_->properties);
}

void InsertedFileReader::StartMatchSrc(std::u16string&, std::u16string& localName,
                                       XMLAttributes& attributes) {
    // The depth is 1 because this element stands inside "altChunkPr", which was kept with 0.
    if (last_)
        KeepElement(1, localName, attributes, last_->properties);
}

void InsertedFileReader::StartSubDoc(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    Add(KeptRange::SUB_DOCUMENT, attributes);
}

bool InsertedFileReader::HasFiles(const qro_write::Story& story) const {
    return files_.contains(story.GetId());
}

// A file behind the last paragraph has none that it could stand before.
void InsertedFileReader::Register(qro_write::Story& story) {
    // Taking the entry out of the map means that a second call for the same story finds nothing
    // and adds no bookmarks twice.
    auto files = files_.extract(story.GetId());
    if (!files)
        return;
    const int end = static_cast<int>(story.GetRootNode()->GetSize());
    for (StoryBookmark& place : files.mapped()) {
        const auto range = place.range.Locate();
        // In a story of size 120, a file at 120 becomes FILE_BEHIND and one at 119 stays
        // FILE_BEFORE. Chapters keep their kind, and so does a file whose place can't be located.
        if (place.kept->kind == KeptRange::FILE_BEFORE && range && range->first >= end)
            place.kept->kind = KeptRange::FILE_BEHIND;
    }
    AddBookmarks(story, files.mapped());
    // The entry that was taken out ends with this method, so last_ must not go on pointing to a
    // range from it.
    last_ = nullptr;
}

}  // namespace qro_write_filter
