#pragma once

#include <array>
#include <string_view>
#include <utility>

#include "base/NonCopyable.h"
#include "common/Storage.h"
#include "write/model/KeptElement.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/TableStyleOverride.h"
#include "write/model/styles/TableStyleOverrides.h"

namespace qro_write {

// The styles of a document. A style's index stays valid as long as the manager.
class StyleManager : public qro_base::NonCopyable {
public:
    // Formats name styles by 16-bit indices.
    static constexpr int MAXIMUM_STYLE_COUNT = 0x8000;

    StyleManager() { defaultStyleIndices_.fill(-1); }

    // The index of the style with the same name and built-in flag, which stays as it is; a copy is
    // added if there is none. A style that is marked as the default becomes the default of its
    // type in both cases. -1 when the table is full.
    int AddStyle(const Style& style);
    // Puts a copy of the style in the place of one that is there.
    void SetStyle(int index, const Style& style) { styles_.Replace(index, style); }

    // The first style that does the same, -1 without one.
    int FindStyleByContents(const Style& style) const;
    // The style with exactly this name in documents, -1 without one.
    int FindStyleByName(std::u16string_view name, bool builtIn) const;

    // The character style that belongs to a paragraph style, or the other way round; -1 without one.
    int FindLinkedStyle(const Style& style) const;

    // Null for an index that isn't there.
    const Style* GetStyle(int index) const;
    int GetStyleCount() const { return styles_.GetSize(); }

    // By Style::TYPE; -1 when there is none.
    int GetDefaultStyleIndex(int type) const { return defaultStyleIndices_.at(type); }
    void SetDefaultStyleIndex(int type, int index) { defaultStyleIndices_.at(type) = index; }

    // The pools may grow while others read them, so a constant manager also gives them for adding.
    qro_common::Storage<Style>& GetStyles() const { return styles_; }
    // The formats for regions of tables, and the sets of them that table styles refer to.
    qro_common::Storage<TableStyleOverride>& GetTableStyleOverrides() const { return overrides_; }
    qro_common::Storage<TableStyleOverrides>& GetTableStyleOverrideSets() const {
        return overrideSets_;
    }

    // How other programs list their styles that the document doesn't have.
    const KeptElements& GetLatentStyles() const { return latentStyles_; }
    void SetLatentStyles(KeptElements elements) { latentStyles_ = std::move(elements); }

private:
    KeptElements latentStyles_;
    std::array<int, Style::TYPE_COUNT> defaultStyleIndices_;
    mutable qro_common::Storage<Style> styles_;
    mutable qro_common::Storage<TableStyleOverride> overrides_;
    mutable qro_common::Storage<TableStyleOverrides> overrideSets_;
};

} // namespace qro_write
