/*
 * Keeps content controls as bookmarks with a generated name and a list of properties. StartSdt
 * opens a control, StartProperty and EndProperty record the elements of its properties, the
 * content marks set kind and range, and EndSdt moves it to the complete ones, from which Register
 * hands each story its own. Controls nest, so open_ is a stack and the marks apply to its last
 * entry.
 */
#include "write/filter/docx/read/story/ContentControlReader.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>

#include "base/characters/Utf8.h"
#include "base/xml/XMLHandler.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Story.h"

namespace qro_write_filter {

using qro_write::KeptRange;

namespace {

// Extensions whose elements are kept, and the prefixes that saved parts declare for them.
struct Extension {
    std::u16string_view uri;
    std::string_view prefix;
};

constexpr Extension EXTENSIONS[] = {
    {u"http://schemas.microsoft.com/office/word/2010/wordml", "w14:"},
    {u"http://schemas.microsoft.com/office/word/2012/wordml", "w15:"},
};

// Empty for names that can't be kept.
std::string GetKeptName(const qro_xml::XMLHandler& handler, std::u16string_view prefix,
                        const std::u16string& localName) {
    if (handler.FindVocabulary(prefix) == XMLVocabulary::WORDPROCESSINGML)
        return qro_base::ToUtf8(localName);
    // The namespace decides, not the prefix in the part: if a part binds x to the first extension,
    // x:checkbox is kept as w14:checkbox.
    const auto extension =
        std::ranges::find(EXTENSIONS, handler.FindNamespace(prefix), &Extension::uri);
    return extension != std::end(EXTENSIONS)
               ? std::string(extension->prefix) + qro_base::ToUtf8(localName)
               : std::string();
}

// The container around a control tells what it holds: one that stands directly in a table wraps
// rows, and one directly in a row wraps cells.
KeptRange::Kind GetKind(ContentFrames::KIND container) {
    switch (container) {
        case ContentFrames::PARAGRAPH:
            return KeptRange::TEXT_CONTROL;
        case ContentFrames::TABLE:
            return KeptRange::ROW_CONTROL;
        case ContentFrames::ROW:
            return KeptRange::CELL_CONTROL;
        default:
            return KeptRange::BLOCK_CONTROL;
    }
}

}  // namespace

void ContentControlReader::StartSdt(std::u16string&, std::u16string&, XMLAttributes&) {
    const qro_write::Story* story = text_.GetStory();
    Control control{story ? story->GetId() : 0, {}};
    control.bookmark.name = qro_write::makeKeptName();
    control.bookmark.kept = std::make_shared<KeptRange>();
    open_.push_back(std::move(control));
}

void ContentControlReader::StartSdtPr(std::u16string& prefix, std::u16string& localName,
                                      XMLAttributes& attributes) {
    // This raises the depth to 1, and from then on ContentFileHandler sends all tags here until
    // the matching end tag brings it back to 0.
    StartProperty(prefix, localName, attributes);
}

void ContentControlReader::StartProperty(const std::u16string& prefix,
                                         const std::u16string& localName,
                                         const XMLAttributes& attributes) {
    // Counted before any return, since EndProperty counts down for each end tag, kept or not. The
    // stored depth is one less: sdtPr has 0, its children 1.
    ++depth_;
    if (open_.empty() || unknownDepth_ > 0)
        return;
    qro_write::KeptElement element{depth_ - 1, GetKeptName(handler_, prefix, localName), {}};
    if (element.name.empty()) {
        // All that is inside an unknown element is dropped with it. If it began at depth 2, an
        // element at depth 3 is passed over, and the end tag at depth 2 lifts the block.
        // EndProperty must therefore compare before it counts down.
        unknownDepth_ = depth_;
        return;
    }
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        // Those without a prefix belong to no vocabulary.
        std::string name = attribute->prefix.empty()
                               ? std::string()
                               : GetKeptName(handler_, attribute->prefix, attribute->localName);
        if (!name.empty())
            element.attributes.emplace_back(std::move(name), attribute->value);
    }
    open_.back().bookmark.kept->properties.push_back(std::move(element));
}

void ContentControlReader::EndProperty() {
    if (unknownDepth_ == depth_)
        unknownDepth_ = 0;
    --depth_;
}

void ContentControlReader::StartSdtContent(std::u16string&, std::u16string&, XMLAttributes&) {
    if (open_.empty())
        return;
    Control& control = open_.back();
    control.bookmark.kept->kind = GetKind(text_.frames.GetKind());
    // A control whose content begins within a deletion is marked here and dropped by EndSdt.
    control.isDeleted = text_.state.deletionStart >= 0;
    control.bookmark.range.Start(text_);
}

void ContentControlReader::EndSdtContent(std::u16string&, std::u16string&) {
    const qro_write::Story* story = text_.GetStory();
    // Start and end of a range must lie in the same story, so an end reached in another one is
    // ignored.
    if (!open_.empty() && story && story->GetId() == open_.back().storyId)
        open_.back().bookmark.range.End(text_);
}

void ContentControlReader::EndSdt(std::u16string&, std::u16string&) {
    if (open_.empty())
        return;
    if (!open_.back().isDeleted)
        complete_.push_back(std::move(open_.back()));
    open_.pop_back();
}

void ContentControlReader::Register(qro_write::Story& story) {
    std::vector<StoryBookmark> controls;
    // The predicate also collects: it moves the bookmark out of each control that is then erased.
    // Controls of other stories stay, such as those of the body while a text box in it closes.
    std::erase_if(complete_, [&](Control& control) {
        const bool isHere = control.storyId == story.GetId();
        if (isHere)
            controls.push_back(std::move(control.bookmark));
        return isHere;
    });
    AddBookmarks(story, controls);
}

}  // namespace qro_write_filter
