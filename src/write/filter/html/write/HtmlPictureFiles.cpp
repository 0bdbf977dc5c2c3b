#include "write/filter/html/write/HtmlPictureFiles.h"

#include <cstdio>
#include <filesystem>
#include <memory>

#include "base/UnitConverter.h"
#include "base/io/OutputStream.h"
#include "base/io/WritePrivateFile.h"
#include "common/graphics/Bitmap.h"
#include "ctrl/DocumentSession.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeFormats.h"
#include "write/filter/html/write/CssWriter.h"
#include "write/filter/html/write/HtmlWriter.h"
#include "write/model/Document.h"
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

}  // namespace

HtmlPictureFiles::HtmlPictureFiles(qro_filter::DocumentSession& session,
                                   qro_filter::IBitmapBuilder* builder, const std::string& path)
    : session_(session), builder_(builder), isCopy_(session.GetDocumentId() == COPIED_DOCUMENT) {
    const size_t name = path.rfind('/') + 1;
    folder_ = path.substr(0, name);
    prefix_ = path.substr(name);
    if (const size_t dot = prefix_.rfind('.'); dot != prefix_.npos)
        prefix_[dot] = '_';
    prefix_ += '_';
}

bool HtmlPictureFiles::Publish() {
    for (auto picture = waiting_.begin(); picture != waiting_.end(); ++picture) {
        if ((*picture)->FinishForNow())
            continue;
        waiting_.erase(picture, waiting_.end());
        TakeBack();
        return false;
    }
    return true;
}

void HtmlPictureFiles::TakeBack() {
    for (const auto& picture : waiting_)
        picture->TakeBack();
}

void HtmlPictureFiles::RemoveOthers() const {
    int end = count_ + 1;
    std::error_code error;
    while (std::filesystem::is_regular_file(MakePath(end), error))
        ++end;
    // The last one first: whoever is interrupted leaves no gap.
    while (--end > count_)
        std::remove(MakePath(end).c_str());
}

std::string HtmlPictureFiles::MakePath(int number) const {
    return folder_ + prefix_ + "image" + std::to_string(number) + ".png";
}

bool HtmlPictureFiles::Write(const qro_write::ShapeNode& anchor, HtmlWriter& html) {
    auto& document = static_cast<qro_write::Document&>(*session_.GetDocument());
    qro_drawing::Shape* shape = document.GetDrawingGroupContainer().FindShape(anchor.GetShapeId());
    if (!builder_ || !shape)
        return true;
    float width = shape->GetBounds().width;
    float height = shape->GetBounds().height;
    std::unique_ptr<Image> drawn;
    const Image* picture = FindPlainPicture(*shape, document);
    if (!picture) {
        const std::unique_ptr<qro_graphics::Bitmap> bitmap(
            builder_->CreateBitmap(session_, shape, false));
        drawn = bitmap ? qro_drawing::encodePicture(*bitmap) : nullptr;
        if (!drawn)
            return true;
        using qro_base::UnitConverter;
        width =
            UnitConverter::ToTwips(static_cast<float>(bitmap->GetWidth()), UnitConverter::PIXEL);
        height =
            UnitConverter::ToTwips(static_cast<float>(bitmap->GetHeight()), UnitConverter::PIXEL);
        picture = drawn.get();
    }

    const std::string path = MakePath(++count_);
    if (!WriteFile(path, *picture))
        return false;
    const std::string address = isCopy_ ? path : path.substr(folder_.size());
    html.WritePicture({{"src", EscapePath(address)},
                       {"width", CssWriter::MakePixels(width) + "px"},
                       {"height", CssWriter::MakePixels(height) + "px"},
                       {"style", "width:" + CssWriter::MakeMillimetres(width) +
                                     ";height:" + CssWriter::MakeMillimetres(height) + ';'}});
    return true;
}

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

bool HtmlPictureFiles::WriteFile(const std::string& path, const Image& picture) {
    if (isCopy_)
        return qro_base::WritePrivateFile(path, {picture.GetData(), picture.GetSize()});
    waiting_.push_back(std::make_unique<qro_base::FileReplacement>(path));
    return waiting_.back()->Write([&](qro_base::OutputStream& out) {
        return out.Write(picture.GetData(), picture.GetSize());
    });
}

}  // namespace qro_write_filter
