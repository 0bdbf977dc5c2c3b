#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "base/Clonable.h"
#include "common/FormatProperty.h"

namespace qro_write {

// A named bundle of formats that paragraphs, runs, tables or lists refer to. It holds indices into
// the document's format pools, -1 for what it leaves to the style that it is based on.
class Style final : public qro_base::Clonable {
public:
    enum TYPE : int { PARAGRAPH = 0, CHARACTER = 1, TABLE = 2, NUMBERING = 3, NONE = 5 };
    static constexpr int TYPE_COUNT = 4;

    // The bits of the flags.
    enum FLAG : int {
        DEFAULT = 0,
        BUILT_IN = 1,
        HIDDEN = 2,
        SEMI_HIDDEN = 3,
        PERSONAL = 4,
        PERSONAL_COMPOSE = 5,
        PERSONAL_REPLY = 6,
        QUICK_FORMAT = 7,
        LOCKED = 8,
        AUTO_REDEFINE = 9,
        INTERNAL_USE = 10,
        UNHIDE_WHEN_USED = 11,
        NO_HTML_EXPORT = 12,
    };

    Style() = default;
    explicit Style(int type) : type_(static_cast<uint8_t>(type)) {}
    Style(const Style&) = default;
    Style& operator=(const Style&) = default;

    Style* Clone() const override { return new Style(*this); }
    void Reset() { *this = Style(); }

    // Whether the styles do the same, whatever they are called or based on.
    bool operator==(const Style& other) const;
    // The order of the style table: custom styles first, then by name. Nothing else takes part.
    bool operator<(const Style& other) const;

    int GetType() const { return type_; }
    void SetType(int type) { type_ = static_cast<uint8_t>(type); }

    // The identifier by which a document's content refers to the style.
    const std::u16string& GetStyleId() const { return styleId_; }
    void SetStyleId(std::u16string id) { styleId_ = std::move(id); }
    // The name in documents, "heading 1" for example.
    const std::u16string& GetName() const { return name_; }
    void SetName(std::u16string name) { name_ = std::move(name); }
    // The name that users see.
    const std::u16string& GetUIName() const { return uiName_; }
    void SetUIName(std::u16string name) { uiName_ = std::move(name); }
    // Further names in one text, as the document gives them.
    const std::u16string& GetAliases() const { return aliases_; }
    void SetAliases(std::u16string aliases) { aliases_ = std::move(aliases); }
    // Names the character style that belongs to a paragraph style, or the other way round: by its
    // style id in documents from DOCX, by its name in those from DOC.
    const std::u16string& GetLink() const { return link_; }
    void SetLink(std::u16string link) { link_ = std::move(link); }

    // clang-format off
    QRO_FORMAT_INDEX(BasedOnStyleIndex, basedOnStyleIndex_)
    // The style of a new paragraph behind one of this style.
    QRO_FORMAT_INDEX(NextStyleIndex, nextStyleIndex_)
    QRO_FORMAT_INDEX(RunFormatIndex, runFormatIndex_)
    QRO_FORMAT_INDEX(ParagraphFormatIndex, paragraphFormatIndex_)
    QRO_FORMAT_INDEX(TableFormatIndex, tableFormatIndex_)
    // The formats for the regions of a table, in the style manager's pool of override sets.
    QRO_FORMAT_INDEX(TableStyleOverridesIndex, tableStyleOverridesIndex_)
    QRO_FORMAT_INDEX(RowFormatIndex, rowFormatIndex_)
    QRO_FORMAT_INDEX(CellFormatIndex, cellFormatIndex_)

#define QRO_STYLE_FLAG(Name, flag) \
public: \
    bool Get##Name() const { return flags_ >> (flag) & 1; } \
    void Set##Name(bool value) { \
        flags_ = static_cast<uint16_t>((flags_ & ~(1 << (flag))) | value << (flag)); \
    }

    // The default style of its type.
    QRO_STYLE_FLAG(Default, DEFAULT)
    QRO_STYLE_FLAG(BuiltIn, BUILT_IN)
    QRO_STYLE_FLAG(Hidden, HIDDEN)
    QRO_STYLE_FLAG(SemiHidden, SEMI_HIDDEN)
    // The e-mail styles.
    QRO_STYLE_FLAG(Personal, PERSONAL)
    QRO_STYLE_FLAG(PersonalCompose, PERSONAL_COMPOSE)
    QRO_STYLE_FLAG(PersonalReply, PERSONAL_REPLY)
    // Shown in the gallery of quick styles.
    QRO_STYLE_FLAG(QuickFormat, QUICK_FORMAT)
    QRO_STYLE_FLAG(Locked, LOCKED)
    // Direct formatting of a paragraph changes its style.
    QRO_STYLE_FLAG(AutoRedefine, AUTO_REDEFINE)
    QRO_STYLE_FLAG(InternalUse, INTERNAL_USE)
    QRO_STYLE_FLAG(UnhideWhenUsed, UNHIDE_WHEN_USED)
    QRO_STYLE_FLAG(NoHtmlExport, NO_HTML_EXPORT)
#undef QRO_STYLE_FLAG
    // clang-format on

    // Whether the engine gave the style to the document, and nobody has changed it. Files need it
    // only where something refers to it.
    bool GetInstalled() const { return installed_; }
    void SetInstalled(bool installed) { installed_ = installed; }

    // All flags in one word.
    int GetFlags() const { return flags_; }
    void SetFlags(int flags) { flags_ = static_cast<uint16_t>(flags); }

    // What only DOC files have, kept for writing it back. The link is the position of the linked
    // style in the file's style sheet, 12 bits.
    int GetDocLinkIndex() const { return docLinkIndex_; }
    void SetDocLinkIndex(int index) { docLinkIndex_ = index & 0xFFF; }
    bool GetHasOriginalStyle() const { return hasOriginalStyle_; }
    void SetHasOriginalStyle(bool value) { hasOriginalStyle_ = value; }
    uint32_t GetRevisionSaveId() const { return revisionSaveId_; }
    void SetRevisionSaveId(uint32_t id) { revisionSaveId_ = id; }
    // 3 bits.
    int GetHtmlFont() const { return htmlFont_; }
    void SetHtmlFont(int code) { htmlFont_ = code & 7; }

    // The place in sorted style lists, 12 bits.
    int GetPriority() const { return priority_; }
    void SetPriority(int priority) { priority_ = priority & 0xFFF; }

private:
    uint8_t type_ = NONE;
    bool hasOriginalStyle_ = false;
    bool installed_ = false;
    uint16_t flags_ = 0;
    int docLinkIndex_ = 0;
    int htmlFont_ = 0;
    int priority_ = 0;
    uint32_t revisionSaveId_ = 0;
    std::u16string styleId_;
    std::u16string name_;
    std::u16string uiName_;
    std::u16string aliases_;
    std::u16string link_;
};

} // namespace qro_write
