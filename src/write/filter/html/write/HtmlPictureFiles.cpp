/*
 * Gives each picture of a page an address: its data in base64 when the page must hold everything,
 * or else the name of a numbered file. For a copied document the files are written at once under
 * full paths. Otherwise Write stages new files, Publish moves them into place, and Settle deletes
 * those that only the former page named. Until Settle has run, the destructor takes published
 * files back. The numbers in numbers_ are those the new page needs, so they are neither given out
 * again nor deleted.
 */
#include "write/filter/html/write/HtmlPictureFiles.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <memory>

#include "base/UnitConverter.h"
#include "base/characters/Utf8.h"
#include "base/io/OutputStream.h"
#include "base/io/WritePrivateFile.h"
#include "common/graphics/Bitmap.h"
#include "ctrl/DocumentSession.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeDescription.h"
#include "drawing/model/ShapeFormats.h"
#include "openxml/Crypto.h"
#include "write/filter/html/write/CssWriter.h"
#include "write/filter/html/write/HtmlWriter.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_drawing::Image;

namespace {

// What is on the clipboard belongs to a document without a number.
constexpr int COPIED_DOCUMENT = -1;

// A path as an address: what has a meaning there, and blanks, are given by their numbers.
std::string EscapePath(std::string_view path) {
    constexpr std::string_view PLAIN = "-_.~/";
    constexpr char DIGITS[] = "0123456789ABCDEF";
    std::string address;
    for (const char c : path) {
        // Without the cast, a byte above 127 could be negative and index outside DIGITS. A blank,
        // 0x20, becomes "%20".
        const auto byte = static_cast<unsigned char>(c);
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') ||
                             (c >= 'A' && c <= 'Z') || PLAIN.find(c) != PLAIN.npos;
        if (isPlain)
            address += c;
        else
            ((address += '%') += DIGITS[byte >> 4]) += DIGITS[byte & 15];
    }
    return address;
}

// The address that a page gave to a picture which couldn't be read. Empty for any other shape.
std::string GetNamedAddress(const qro_drawing::Shape& shape) {
    return shape.HasImageFormatIndex()
               ? std::string()
               : qro_base::ToUtf8(qro_drawing::ShapeDescription::Get(shape).source);
}

// The sides are in twips. One that is zero or less gets an empty attribute and no style rule.
void WriteTag(std::string_view address, float width, float height, HtmlWriter& html) {
    const auto makePixels = [](float side) {
        return side > 0 ? CssWriter::MakePixels(side) + "px" : std::string();
    };
    const auto makeRule = [](const char* property, float side) {
        return side > 0 ? property + CssWriter::MakeMillimetres(side) + ';' : std::string();
    };
    html.WritePicture({{"src", address},
                       {"width", makePixels(width)},
                       {"height", makePixels(height)},
                       {"style", makeRule("width:", width) + makeRule("height:", height)}});
}

}  // namespace

HtmlPictureFiles::HtmlPictureFiles(qro_filter::DocumentSession& session,
                                   qro_filter::IBitmapBuilder* builder, const std::string& path,
                                   bool areInPage)
    : session_(session),
      builder_(builder),
      isCopy_(session.GetDocumentId() == COPIED_DOCUMENT),
      areInPage_(areInPage),
      page_(path) {
    // Without a slash, rfind gives npos, and adding 1 wraps it to 0: the folder is empty and the
    // whole path is the name. "/docs/my.page.html" gives the folder "/docs/" and the prefix
    // "my.page_html_image", as only the last dot is replaced.
    const size_t name = path.rfind('/') + 1;
    folder_ = path.substr(0, name);
    prefix_ = path.substr(name);
    if (const size_t dot = prefix_.rfind('.'); dot != prefix_.npos)
        prefix_[dot] = '_';
    prefix_ += "_image";
    if (!isCopy_ && !areInPage_)
        KeepNamedFiles();
}

// Finds files to remove only when Publish stopped halfway or the page failed after it, since
// Settle empties the list.
HtmlPictureFiles::~HtmlPictureFiles() {
    for (const NewFile& picture : files_) {
        if (picture.isPublished)
            std::remove(picture.path.c_str());
    }
}

// Must run while the former page is still at its path, as its picture numbers are read from there.
// all_of stops at the first file that can't take its place; those before it are already marked for
// the destructor.
bool HtmlPictureFiles::Publish() {
    if (!isCopy_ && !areInPage_)
        oldNumbers_ = ReadOldNumbers();
    return std::ranges::all_of(files_, [](NewFile& picture) {
        picture.isPublished = picture.file->TakePlace();
        return picture.isPublished;
    });
}

// Clearing the list first makes the new files permanent. If the former page named 1, 2 and 3 and
// the new one uses 1, 3 and 4, only file 2 is removed.
void HtmlPictureFiles::Settle() {
    files_.clear();
    for (const int number : oldNumbers_) {
        if (!numbers_.contains(number))
            std::remove(MakePath(number).c_str());
    }
}

// A picture that couldn't be read keeps its address in the new page. If that address is one of our
// numbered files, its number is reserved before any other is given out, so that the file is
// neither reused nor deleted.
void HtmlPictureFiles::KeepNamedFiles() {
    auto& document = static_cast<qro_write::Document&>(*session_.GetDocument());
    for (const qro_write::ShapeNode* anchor : document.GetMainStory()->GetShapeNodeList()) {
        const auto* shape = document.GetDrawingGroupContainer().FindShape(anchor->GetShapeId());
        if (const int number = shape ? ReadNumber(GetNamedAddress(*shape)) : 0; number > 0)
            numbers_.insert(number);
    }
}

// Only numbers found in the former page count, so a file that merely has a similar name is not up
// for deletion. Without a former page the set is empty.
std::set<int> HtmlPictureFiles::ReadOldNumbers() const {
    // A pipe would let us wait for ever.
    if (std::error_code error; !std::filesystem::is_regular_file(page_, error))
        return {};
    std::ifstream file(page_, std::ios::binary);
    const std::string page{std::istreambuf_iterator<char>(file), {}};
    constexpr std::string_view START = "src=\"";
    std::set<int> numbers;
    for (size_t at = page.find(START); at != page.npos; at = page.find(START, at)) {
        at += START.size();
        const std::string_view rest = std::string_view(page).substr(at);
        if (const int number = ReadNumber(rest.substr(0, rest.find('"'))); number > 0)
            numbers.insert(number);
    }
    return numbers;
}

// Undoes the naming of MakePath and EscapePath: with the prefix "page_html_image",
// "page_html_image12.png" gives 12, and another prefix or ending gives 0. Digits too large for an
// int also give 0, because from_chars then leaves number as it was. Callers take only numbers
// above 0.
int HtmlPictureFiles::ReadNumber(std::string_view address) const {
    const std::string start = EscapePath(prefix_);
    if (!address.starts_with(start))
        return 0;
    address.remove_prefix(start.size());
    int number = 0;
    const char* const end = address.data() + address.size();
    const char* const rest = std::from_chars(address.data(), end, number).ptr;
    return std::string_view(rest, end) == ".png" ? number : 0;
}

std::string HtmlPictureFiles::MakePath(int number) const {
    return folder_ + prefix_ + std::to_string(number) + ".png";
}

// False means that a picture file couldn't be written. A shape that is missing or can't be drawn
// is left out of the page and counts as success.
bool HtmlPictureFiles::Write(const qro_write::ShapeNode& anchor, HtmlWriter& html) {
    auto& document = static_cast<qro_write::Document&>(*session_.GetDocument());
    qro_drawing::Shape* shape = document.GetDrawingGroupContainer().FindShape(anchor.GetShapeId());
    if (!builder_ || !shape)
        return true;
    if (const std::string address = GetNamedAddress(*shape); !isCopy_ && !address.empty()) {
        WriteTag(address, shape->GetBounds().width, shape->GetBounds().height, html);
        return true;
    }
    float width = shape->GetBounds().width;
    float height = shape->GetBounds().height;
    // Owns the drawn picture until the end of the method, because picture points into it when
    // WritePicture runs.
    std::unique_ptr<Image> drawn;
    const Image* picture = FindPlainPicture(*shape, document);
    if (!picture) {
        const std::unique_ptr<qro_graphics::Bitmap> bitmap(
            builder_->CreateBitmap(session_, shape, false));
        drawn = bitmap ? qro_drawing::encodePicture(*bitmap) : nullptr;
        if (!drawn)
            return true;
        using qro_base::UnitConverter;
        // The drawn bitmap sets the size here, not the bounds of the shape. It is turned from
        // pixels into the twips that WriteTag takes.
        width =
            UnitConverter::ToTwips(static_cast<float>(bitmap->GetWidth()), UnitConverter::PIXEL);
        height =
            UnitConverter::ToTwips(static_cast<float>(bitmap->GetHeight()), UnitConverter::PIXEL);
        picture = drawn.get();
    }

    const std::string address = WritePicture(*picture);
    if (address.empty())
        return false;
    WriteTag(address, width, height, html);
    return true;
}

// Finds the stored image when its bytes can stand for the shape as they are. Null makes Write draw
// the shape instead: when it is turned, flipped or cropped, or when its image is missing or of a
// kind not listed below.
const Image* HtmlPictureFiles::FindPlainPicture(qro_drawing::Shape& shape,
                                                const qro_write::Document& document) {
    const auto& drawings = document.GetDrawingGroupContainer();
    const auto* format = qro_drawing::ShapeFormats(shape, drawings.GetFormatManager())
                             .Get<qro_drawing::ImageFormat>();
    if (!format || format->GetImageIndex() < 0 || shape.GetRotation() != 0 ||
        shape.GetFlipHorizontal() || shape.GetFlipVertical() ||
        format->GetCrop() != qro_graphics::Insets()) {
        return nullptr;
    }
    const Image* picture = drawings.GetImageManager().GetImage(format->GetImageIndex());
    if (!picture)
        return nullptr;
    using qro_graphics::ImageFormat;
    switch (picture->GetKind()) {
        case ImageFormat::PNG:
        case ImageFormat::JPEG:
        case ImageFormat::GIF:
        case ImageFormat::BMP:
            return picture;
        default:
            return nullptr;
    }
}

// Empty when the file couldn't be written. For "/docs/a b.html" the first picture may get
// "a%20b_html_image1.png", relative to the page; a copy gets the full path, as it is read away
// from that folder.
std::string HtmlPictureFiles::WritePicture(const Image& picture) {
    if (areInPage_) {
        const auto* bytes = reinterpret_cast<const uint8_t*>(picture.GetData());
        return "data:image/png;base64," +
               qro_filter_import_openxml::EncodeBase64({bytes, picture.GetSize()});
    }
    const int number = WriteFile(picture);
    if (number == 0)
        return {};
    const std::string path = MakePath(number);
    return EscapePath(isCopy_ ? path : path.substr(folder_.size()));
}

// Returns the number of the file that holds the picture, or 0 on failure. count_ is the place of
// the picture among those written, which need not be its file number.
int HtmlPictureFiles::WriteFile(const Image& picture) {
    ++count_;
    if (isCopy_) {
        return qro_base::WritePrivateFile(MakePath(count_), {picture.GetData(), picture.GetSize()})
                   ? count_
                   : 0;
    }
    // A file left by an earlier save under this number is used again if its bytes are equal, so
    // unchanged pictures aren't rewritten. Recording the number keeps Settle from deleting it.
    if (IsSame(count_, picture)) {
        numbers_.insert(count_);
        return count_;
    }
    std::error_code error;
    // Existing files are passed over, never overwritten, so the former page stays whole if the
    // export fails. Staged files may not be on disk under their names yet, hence the look into
    // numbers_. symlink_status also sees links that lead nowhere. With files 1 to 3 present and
    // picture 2 changed, the new one gets 4.
    do
        ++lastFree_;
    while (numbers_.contains(lastFree_) ||
           std::filesystem::exists(std::filesystem::symlink_status(MakePath(lastFree_), error)));
    numbers_.insert(lastFree_);
    const std::string path = MakePath(lastFree_);
    // The replacement is kept in files_ because it takes its place only later, in Publish.
    files_.push_back({path, std::make_unique<qro_base::FileReplacement>(path)});
    const bool isWritten = files_.back().file->Write([&](qro_base::OutputStream& out) {
        return out.Write(picture.GetData(), picture.GetSize());
    });
    return isWritten ? lastFree_ : 0;
}

// The size is compared first, so that a file of another length needn't be read. A missing file, or
// one that is not a regular file, counts as different.
bool HtmlPictureFiles::IsSame(int number, const Image& picture) const {
    const std::string path = MakePath(number);
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error) ||
        std::filesystem::file_size(path, error) != picture.GetSize())
        return false;
    std::ifstream file(path, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    return bytes == std::string_view(picture.GetData(), picture.GetSize());
}

}  // namespace qro_write_filter
