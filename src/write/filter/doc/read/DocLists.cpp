/*
 * Turns the list numbers of the file into numbering references of the document, for styles and for
 * single paragraphs. Read has to come first, as it fills the table that AddNumbering looks lists
 * up in. Picture bullets come last, because their pictures are characters of the body, and can be
 * matched to shapes only when the body has been built.
 */
#include "write/filter/doc/read/DocLists.h"

#include <cstdint>

#include "text/nodes/CompositeNode.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocStoryReader.h"
#include "write/filter/doc/read/ListTables.h"
#include "write/filter/doc/read/Papx.h"
#include "write/filter/story/PictureBullets.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

void DocLists::Read(DocImportContext& context) {
    ListTables tables(context);
    lists_ = tables.Read();

    const qro_write::Document& document = context.document;
    qro_write::StyleManager& styles = document.GetStyleManager();
    auto& formats = document.GetFormatManager().GetParagraphFormats();
    for (auto& [index, numbering] : context.styleNumberings) {
        // For a style in a list, the level that the list tables give to the style wins over the
        // one in its own properties; without either it is 0. A style without a list keeps what it
        // has.
        if (numbering.list)
            numbering.level = tables.FindLevel(index).value_or(numbering.level.value_or(0));
        // Style and format are copies. The changed format is registered under an index of its own
        // choosing by the manager, and the style has to be set again, or the change would be lost.
        qro_write::Style style = *styles.GetStyle(index);
        qro_text::ParagraphFormat format;
        if (style.HasParagraphFormatIndex())
            format = *formats.Get(style.GetParagraphFormatIndex());
        format.SetNumberingRefIndex(AddNumbering(document, numbering));
        style.SetParagraphFormatIndex(formats.Register(format));
        styles.SetStyle(index, style);
    }
}

void DocLists::SetNumbering(DocImportContext& context, ParagraphProperties& paragraph) const {
    // Without this test, a paragraph that says nothing of numbering would get an explicit
    // reference to no list.
    if (!paragraph.numbering.IsEmpty())
        paragraph.format.SetNumberingRefIndex(AddNumbering(context.document, paragraph.numbering));
}

int DocLists::AddNumbering(const qro_write::Document& document,
                           const DocNumbering& numbering) const {
    // List 3 is found at index 2. A missing list counts as 0, and 0 less 1 wraps to the largest
    // size_t, which fails the next test and gives -1.
    const size_t number = static_cast<size_t>(numbering.list.value_or(0)) - 1;
    const int list = number < lists_.size() ? lists_[number] : -1;
    return document.GetNumberingManager().GetNumberingRefs().Register(
        {list, numbering.level.value_or(-1), numbering.isRemoved});
}

void DocLists::AddPictureBullets(DocImportContext& context, const DocStoryReader& body) {
    const auto pictures = context.bookmarks.FindRange(PICTURE_BULLETS);
    if (!pictures)
        return;
    const auto [start, end] = *pictures;
    const qro_text::CompositeNode& root = *body.GetStory().GetRootNode();
    qro_write::NumberingManager& numbering = context.document.GetNumberingManager();
    const auto& levels = numbering.GetNumberingFormats();
    for (int index = 0; index < levels.GetSize(); ++index) {
        // The id counts characters from the start of the bookmark: if that covers 200 to 203,
        // picture 2 is the character at 202, and picture 3 is passed over. The difference is taken
        // in 64 bits so that it can't overflow.
        const int picture = levels.Get(index)->GetPictureBulletId();
        if (picture < 0 || picture >= int64_t{end} - start)
            continue;
        const auto place = body.FindRange(start + picture, start + picture + 1).Locate();
        // Equal ends mean that the character has left nothing in the story, so there is no shape
        // to look for.
        if (!place || place->first == place->second)
            continue;
        if (const auto* shape = static_cast<const qro_write::ShapeNode*>(
                root.GetChildNode(place->first, qro_text::NODE_SHAPE)))
            numbering.GetPictureBullets().emplace(picture, shape->GetShapeId());
    }
}

}  // namespace qro_write_filter
