/*
 * Makes a picture shape of the attributes of one tag. The picture comes from base64 data in the
 * address itself or from a file that the folder object reads, and its size from the style, the
 * attributes or the picture, in that order. The shape then goes into the document's drawing
 * container, and the anchor takes its bounds, its z order and the shape for the caller to place.
 * When nothing can be shown or kept, the document stays as it was.
 */
#include "write/filter/html/read/HtmlPictures.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

#include "base/UnitConverter.h"
#include "base/characters/Utf8.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeDescription.h"
#include "openxml/Crypto.h"
#include "write/filter/html/names/CssNames.h"
#include "write/filter/html/names/Keyword.h"
#include "write/filter/html/read/CssReader.h"
#include "write/filter/html/read/CssText.h"
#include "write/filter/html/read/CssValues.h"
#include "write/filter/html/read/HtmlAddress.h"
#include "write/filter/html/read/HtmlTableGrid.h"
#include "write/filter/story/ShapeAnchor.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_filter {

namespace {

// The file that an address names. Empty for a picture that isn't in a file; nothing is fetched from
// elsewhere.
std::string GetFileName(std::u16string_view address) {
    constexpr std::u16string_view HOST_MARK = u"//";
    address = trimCss(address);
    // What comes first decides: in "a/b:c.png" the slash does, so the colon belongs to the name.
    // With "file:" in front the scheme goes, and any other scheme gives no name.
    const size_t colon = address.find_first_of(u":/?#");
    if (colon != address.npos && address[colon] == u':') {
        if (!isKeyword(address.substr(0, colon), "file"))
            return {};
        address.remove_prefix(colon + 1);
        if (address.starts_with(HOST_MARK)) {
            const size_t path = address.find(u'/', HOST_MARK.size());
            if (path == address.npos)
                return {};
            address.remove_prefix(path);
        }
    } else if (address.starts_with(HOST_MARK)) {
        return {};
    }
    return unescapeAddress(qro_base::ToUtf8(address));
}

// A picture that stands in its address itself. Null for any other address.
std::unique_ptr<qro_drawing::Image> ReadAddress(std::u16string_view address) {
    constexpr std::string_view SCHEME = "data:";
    constexpr std::string_view ENCODING = ";base64";
    address = trimCss(address);
    // Without a comma this is the whole length. The head is then the entire address and the data
    // behind it is empty, which ends in null below.
    const size_t comma = std::min(address.find(u','), address.size());
    const std::u16string_view head = address.substr(0, comma);
    // The head has to begin with the scheme and end with the encoding, as in
    // "data:image/png;base64". What stands between them isn't looked at.
    if (!isKeyword(head.substr(0, SCHEME.size()), SCHEME) || head.size() < ENCODING.size() ||
        !isKeyword(head.substr(head.size() - ENCODING.size()), ENCODING))
        return nullptr;
    // Escapes are undone before decoding, since base64 characters such as "+" and "=" may be
    // written as "%2B" and "%3D". The text still starts with the comma, which the next step drops
    // together with blanks and line ends.
    std::string text = unescapeAddress(qro_base::ToUtf8(address.substr(comma)));
    std::erase_if(text, [](char c) { return c == ',' || isCssBlank(c); });
    const auto bytes = qro_filter_import_openxml::DecodeBase64(text);
    const auto* data = reinterpret_cast<const char*>(bytes.data());
    const auto kind = qro_graphics::ImageFormat::GetSignature(data, bytes.size());
    if (bytes.empty())
        return nullptr;
    // The decoded bytes live only in this function, so the image gets an array of its own, which
    // release() hands over to it.
    auto copy = std::make_unique<char[]>(bytes.size());
    std::copy_n(data, bytes.size(), copy.get());
    return qro_drawing::takeForeignPicture(
        std::make_unique<qro_drawing::Image>(copy.release(), bytes.size(), kind, nullptr));
}

// Lengths in twips. A side that the page doesn't tell follows from the picture itself, which then
// fits onto a sheet of paper.
qro_graphics::Rect GetPictureBounds(std::optional<float> width, std::optional<float> height,
                                    const qro_drawing::Image* picture) {
    constexpr float LONGEST = INT16_MAX;
    constexpr float TEXT_HEIGHT = 12000;  // of a page, with room for a line of text
    const auto own = picture ? qro_drawing::getPictureSize(*picture) : std::nullopt;
    // Without a picture of known size, a side that isn't told ends up as 0. A size of 0 is kept
    // out because the ratio is divided by below.
    if (own && own->width > 0 && own->height > 0) {
        const float ratio = static_cast<float>(own->height) / static_cast<float>(own->width);
        if (!width && !height) {
            const float natural = static_cast<float>(own->width) * TWIPS_PER_PIXEL;
            // Limiting the width by TEXT_HEIGHT / ratio limits the height too. A picture of 400 by
            // 800 pixels has the ratio 2, so it gets at most 6000 twips of width and thus 12000 of
            // height.
            width = std::min({natural, HtmlTableGrid::TEXT_WIDTH, TEXT_HEIGHT / ratio});
        }
        // With one side told, the other keeps the shape of the picture: a height of 3000 and a
        // ratio of 2 give a width of 1500. If both are told, they stay, even when they stretch it.
        if (!width)
            width = *height / ratio;
        if (!height)
            height = *width * ratio;
    }
    return {0, 0, std::clamp(width.value_or(0), 0.0f, LONGEST),
            std::clamp(height.value_or(0), 0.0f, LONGEST)};
}

// Whether a saved page names its pictures like that: "page_html_image1.png".
bool IsNameOfSavedPicture(std::u16string_view address) {
    constexpr std::u16string_view EXTENSION = u".png";
    if (!address.ends_with(EXTENSION))
        return false;
    address.remove_suffix(EXTENSION.size());
    // For a name of digits alone, npos + 1 wraps round to 0, and the empty rest then fails the
    // test. Without digits the end is the whole length, and that fails as well.
    const size_t end = address.find_last_not_of(u"0123456789") + 1;
    return end < address.size() && address.substr(0, end).ends_with(u"_image");
}

// An attribute in twips. Saved pages that have no styles for their pictures count pixels of the
// screen, and say "px".
std::optional<float> ReadSide(std::u16string_view text, bool countsScreenPixels) {
    using qro_base::UnitConverter;
    const CssLength length = CssValues::ParseLengthString(text);
    // Only numbers with "px" written out are counted in screen pixels; a bare "120" takes the
    // other way.
    if (countsScreenPixels && length.hasNumber && isKeyword(length.unit, "px"))
        return UnitConverter::ToTwips(length.number, UnitConverter::PIXEL);
    return CssValues::ConvertPixels(text);
}

}  // namespace

HtmlPictures::HtmlPictures(qro_write::Document& document, const std::string& path,
                           bool keepsAddresses)
    : document_(document), folder_(path), keepsAddresses_(keepsAddresses) {}

bool HtmlPictures::Read(const std::vector<HtmlAttribute>& attributes, ShapeAnchor& anchor) const {
    std::unique_ptr<qro_drawing::Image> picture;
    std::u16string_view address;
    std::u16string_view widthText;
    std::u16string_view heightText;
    bool isSavedPicture = false;
    CssDeclarations style;
    for (const auto& [name, value] : attributes) {
        if (isKeyword(name, "src")) {
            address = trimCss(value);
            isSavedPicture = IsNameOfSavedPicture(address);
            // The data in the address is tried first, then a file by the whole address, and last a
            // file by the part before "?" or "#". So "a#1.png" can be a file of that name, while
            // "a.png?v=2" still finds "a.png".
            picture = ReadAddress(value);
            if (!picture)
                picture = ReadFile(value);
            // A server gets more than the name, but other programs don't escape what names hold.
            if (!picture)
                picture = ReadFile(value.substr(0, value.find_first_of(u"?#")));
        } else if (isKeyword(name, "width")) {
            widthText = trimCss(value);
        } else if (isKeyword(name, "height")) {
            heightText = trimCss(value);
        } else if (isKeyword(name, "style")) {
            style = CssReader::ReadDeclarations(value);
        }
    }
    // This has to wait for the end of the loop, because attributes come in any order and both the
    // address and the style count here.
    const bool countsScreenPixels = isSavedPicture && style.empty();
    std::optional<float> width = ReadSide(widthText, countsScreenPixels);
    std::optional<float> height = ReadSide(heightText, countsScreenPixels);
    // The style counts more than the attributes. Parts of what is around tell no length.
    for (const auto& [property, value] : style) {
        if (property != CssProperty::WIDTH && property != CssProperty::HEIGHT)
            continue;
        // A value that gives no length leaves the side as the attribute had it. Of several that
        // do, the last one wins.
        if (const auto length = CssValues::ParseLengthString(value).ToTwips())
            (property == CssProperty::WIDTH ? width : height) = length;
    }

    anchor.bounds = GetPictureBounds(width, height, picture.get());
    const bool keepsAddress = keepsAddresses_ && !picture && !address.empty();
    // One side above 0 is enough for an empty frame. The test comes before the document is
    // touched, so a false result leaves no shape behind.
    if (!picture && !keepsAddress && anchor.bounds.width <= 0 && anchor.bounds.height <= 0)
        return false;
    auto& drawings = document_.GetDrawingGroupContainer();
    qro_write::DrawingContainer& drawing = *drawings.GetDrawingContainer(0);
    qro_drawing::Shape* shape = drawing.Create(qro_drawing::ShapeValue::PICTURE_FRAME, true, false);
    drawing.AddShape(shape, nullptr);
    shape->SetSize(anchor.bounds.width, anchor.bounds.height);
    if (picture) {
        qro_drawing::ImageFormat format;
        // The picture is given away here, so its size and whether there is one had to be found out
        // before.
        format.SetImageIndex(drawings.GetImageManager().AddImage(std::move(picture)));
        shape->SetImageFormatIndex(drawings.GetFormatManager().GetImageFormats().Register(format));
    }
    if (keepsAddress)
        qro_drawing::ShapeDescription::SetSource(*shape, std::u16string(address));
    anchor.position.SetZOrder(drawing.IncreaseLastZIndex());
    anchor.Take(*shape);
    return true;
}

std::unique_ptr<qro_drawing::Image> HtmlPictures::ReadFile(std::u16string_view address) const {
    const std::string name = GetFileName(address);
    return name.empty() ? nullptr : folder_.ReadPicture(name);
}

}  // namespace qro_write_filter
