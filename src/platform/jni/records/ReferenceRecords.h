/*
 * Lists which host field belongs to which engine member for hyperlinks, comments, titles, contents
 * and undo steps. The tuples are compile-time arguments of the HostRecord members in
 * JniConvertUtil, which do the work. The compiler checks the member pointers but not the host's
 * names, so a field renamed in Java has to be renamed here as well.
 */
#pragma once

#include <optional>
#include <string>

#include "common/HyperlinkInfo.h"
#include "platform/jni/HostRecord.h"
#include "write/ctrl/fields/TOCInfo.h"
#include "write/ctrl/queries/ContentsQueries.h"
#include "write/ctrl/queries/PageHyperlinks.h"
#include "write/model/annotations/CommentInfo.h"

namespace qro_ni {

// PAGE_HYPERLINK_FIELDS takes these over, so a field added here must exist in both of the host's
// hyperlink classes.
inline constexpr std::tuple HYPERLINK_FIELDS = {
    field<ReadByHost>("type", &qro_common::HyperlinkInfo::type),
    field<TextIfAny>("data", &qro_common::HyperlinkInfo::data),
    field<TextIfAny>("tooltip", &qro_common::HyperlinkInfo::tooltip),
    field<TextIfAny>("text", &qro_common::HyperlinkInfo::text),
    field("isSingle", &qro_common::HyperlinkInfo::isSingle),
    field("inSelection", &qro_common::HyperlinkInfo::inSelection),
    field("resultComplex", &qro_common::HyperlinkInfo::resultComplex),
    field("valid", &qro_common::HyperlinkInfo::valid),
};

// Its places are a list of the host's own.
inline constexpr std::tuple PAGE_HYPERLINK_FIELDS =
    std::tuple_cat(HYPERLINK_FIELDS,
                   std::tuple{field("pageIndex", &qro_write_ctrl::PageHyperlinkInfo::pageIndex)});

// Turns an optional text into a TextIfAny, so that a text not given and an empty one reach the
// host alike.
struct TextIfGiven {
    static TextIfAny ToHost(const std::optional<std::u16string>& text) {
        // Static, so that it outlives the call, as the text of a comment does. Both branches below
        // then name an existing string and neither is copied to choose between them.
        static const std::u16string none;
        return {text ? *text : none};
    }
};

// The three texts are optional in the engine, hence TextIfGiven.
inline constexpr std::tuple COMMENT_FIELDS = {
    field("total", &qro_write::CommentInfo::total),
    field("index", &qro_write::CommentInfo::index),
    field<TextIfGiven>("author", &qro_write::CommentInfo::author),
    field<TextIfGiven>("initial", &qro_write::CommentInfo::initial),
    field<TextIfGiven>("data", &qro_write::CommentInfo::data),
};

inline constexpr std::tuple TITLE_FIELDS = {
    field("storyId", &qro_write_ctrl::TitleParagraphInfo::storyId),
    field("pos", &qro_write_ctrl::TitleParagraphInfo::pos),
    field("level", &qro_write_ctrl::TitleParagraphInfo::level),
    field("text", &qro_write_ctrl::TitleParagraphInfo::text),
};

inline constexpr std::tuple CONTENTS_FIELDS = {
    field("showPageNumbers", &qro_write_ctrl::TOCInfo::showPageNumbers),
    field("rightAlignPageNumbers", &qro_write_ctrl::TOCInfo::rightAlignPageNumbers),
    field("maxLevel", &qro_write_ctrl::TOCInfo::maxLevel),
    field("includeOutlineLevels", &qro_write_ctrl::TOCInfo::includeOutlineLevels),
    field("tabLeaderType", &qro_write_ctrl::TOCInfo::tabLeaderType),
};

// A step that can be undone.
struct UndoStep {
    // Has no default value, so whoever makes a step must set it.
    int id;
    std::optional<std::u16string> data;
};

// Hands over the optional itself, without TextIfGiven.
inline constexpr std::tuple UNDO_FIELDS = {
    field("id", &UndoStep::id),
    field("data", &UndoStep::data),
};

}  // namespace qro_ni
