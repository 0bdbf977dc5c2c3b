/*
 * Makes one format out of all that a resolver has gathered, for use with other text. Both
 * functions begin with FlattenFormat and then correct single properties: some are resolved again,
 * such as the color and the style index, and some are cleared.
 */
#include "write/ctrl/layout/lines/CopiedFormats.h"

#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/resolvers/FlattenFormat.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"
#include "write/model/resolvers/RunFormatResolver.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;

RunFormat copyRunFormat(const qro_write_filter::RunFormatResolver& resolver,
                        const qro_write::Document& document) {
    RunFormat format = FlattenFormat(resolver, document);
    qro_common::Color color;
    resolver.ResolveColor(color);
    format.SetColor(color);
    format.SetStyleIndex(resolver.GetStyleIndex());
    // Only text that runs from right to left says so.
    if (!format.GetRtl())
        format.ClearRtl();
    format.ClearFldVanish();
    format.ClearNeedFontFixup();
    return format;
}

ParagraphFormat copyParagraphFormat(const qro_write_filter::ParagraphFormatResolver& resolver,
                                    const qro_write::Document& document) {
    ParagraphFormat format = FlattenFormat(resolver, document);
    // The alignment still depends on the direction of the text.
    if (format.HasLogicalAlign())
        format.SetLogicalAlign(resolver.GetLogicalAlign());
    format.SetStyleIndex(resolver.GetStyleIndex());
    format.ClearCnfStyle();

    // The index from the flattened format is dropped, and the resolved tabs are registered as a
    // set of their own, whose index takes its place. Without any tabs it stays unset.
    format.ClearTabsIndex();
    qro_write_filter::TabsInfo tabs;
    resolver.ResolveTabs(tabs, false);
    if (tabs.GetTabs().GetTabCount() > 0)
        format.SetTabsIndex(document.GetFormatManager().GetTabs().Register(tabs.GetTabs()));
    return format;
}

}  // namespace qro_write_ctrl
