/*
 * Ties engine types to the Java classes that mirror them. Each HostRecord joins a type, a tuple of
 * its fields and the name of a host class, and the methods combine records where one isn't enough.
 * Init fills the one shared instance, g_jniConvertUtil, and the rest reads from it.
 */
#pragma once

#include <optional>

#include "platform/jni/HostList.h"
#include "platform/jni/records/FormatRecords.h"
#include "platform/jni/records/ReferenceRecords.h"
#include "platform/jni/records/ShapeRecords.h"
#include "platform/jni/records/TableRecords.h"
#include "platform/jni/records/ViewRecords.h"

namespace qro_ni {

// The records that the host shares with the engine.
struct JniConvertUtil {
    // While the library is loaded. What the host lacks can't be used then, the others can.
    void Init(JNIEnv* env);

    // Says so where there is no range.
    bool WriteRange(JNIEnv* env, const std::optional<RangeEdges>& edges, jobject object) const;
    // Gives back the host's object with its places in it, or an empty reference if the object
    // couldn't be made.
    LocalRef<> CreatePageHyperlink(JNIEnv* env,
                                   const qro_write_ctrl::PageHyperlinkInfo& info) const;

    // Collects the places of a page's hyperlink into the ArrayList that the host's class expects.
    HostList list;
    HostRecord<qro_common::Position, POSITION_FIELDS> position{"com/qz/ni/Position"};
    HostRecord<qro_common::ScrollInfo, SCROLL_FIELDS> scroll{"com/qz/ni/ScrollInfo"};
    HostRecord<Bounds, BOUNDS_FIELDS> bounds{"com/qz/ni/Bounds"};
    // Shares its host class with noRange. WriteRange picks between them, so a caller with an
    // optional range needn't.
    HostRecord<RangeEdges, RANGE_FIELDS> range{"com/qz/ni/Range"};
    HostRecord<NoRange, NO_RANGE_FIELDS> noRange{"com/qz/ni/Range"};
    HostRecord<qro_common::HyperlinkInfo, HYPERLINK_FIELDS> hyperlink{"com/qz/ni/HyperlinkInfo"};
    // Covers everything but the places, which CreatePageHyperlink adds through
    // pageHyperlinkBounds_.
    HostRecord<qro_write_ctrl::PageHyperlinkInfo, PAGE_HYPERLINK_FIELDS> pageHyperlink{
        "com/qz/ni/PageHyperlinkInfo"};
    HostRecord<HostStyle, STYLE_FIELDS> style{"com/qz/ni/StyleInfo"};
    HostRecord<UndoStep, UNDO_FIELDS> undo{"com/qz/ni/UndoActionEdit"};

    HostRecord<HostFormat, FORMAT_FIELDS> format{"com/qz/velmoro/write/ni/ui/FormatStatus"};
    HostRecord<HostRunFormat, RUN_FIELDS> run{"com/qz/velmoro/write/ni/ui/RunFormatStatus"};
    HostRecord<qro_write_ctrl::ParagraphFormatStatus, PARAGRAPH_FIELDS> paragraph{
        "com/qz/velmoro/write/ni/ui/ParagraphFormatStatus"};
    HostRecord<HostPageSetup, PAGE_FIELDS> page{"com/qz/velmoro/write/ni/ui/PageInfo"};
    HostRecord<qro_write_ctrl::ShapeInfo, SHAPE_FIELDS> shape{
        "com/qz/velmoro/write/ni/ui/ShapeInfo"};
    HostRecord<qro_write_ctrl::TableFormatStatus, TABLE_FIELDS> table{
        "com/qz/velmoro/write/ni/ui/TableFormatStatus"};
    HostRecord<qro_write_ctrl::CellFormatStatus, CELL_FIELDS> cell{
        "com/qz/velmoro/write/ni/ui/CellFormatStatus"};
    HostRecord<qro_write::CommentInfo, COMMENT_FIELDS> comment{
        "com/qz/velmoro/write/ni/ui/CommentInfo"};
    HostRecord<qro_write_ctrl::TitleParagraphInfo, TITLE_FIELDS> title{
        "com/qz/velmoro/write/ni/ui/TitleParagraphInfo"};
    HostRecord<qro_write_ctrl::TOCInfo, CONTENTS_FIELDS> contents{
        "com/qz/velmoro/write/ni/ui/TOCInfo"};
    // This class is in the host's util package, unlike those above it, which are in ui.
    HostRecord<qro_write_ctrl::WaterMarkInfo, WATERMARK_FIELDS> watermark{
        "com/qz/velmoro/write/ni/util/WaterMarkInfo"};

private:
    // Stays null if the class or its field isn't found. CreatePageHyperlink checks it before use.
    jfieldID pageHyperlinkBounds_ = nullptr;
};

}  // namespace qro_ni

extern qro_ni::JniConvertUtil g_jniConvertUtil;
