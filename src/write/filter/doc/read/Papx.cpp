/*
 * Decodes a property list into the format of a paragraph, its place in tables, its numbering and
 * its row. Decode takes the style from the front of the list where the kind has one, and gives the
 * rest to a decoder made for this call. The decoder goes through the list in order, so a later
 * property replaces what an earlier one set. Borders, frame, row and table style depend on several
 * properties and wait in members until Finish. Some results go to the property storage instead,
 * which calls share: the styles of tables and the formats of table regions.
 */
#include "write/filter/doc/read/Papx.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <utility>
#include <vector>

#include "base/Saturate.h"
#include "base/io/SeekableInputStream.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/LineSprms.h"
#include "write/filter/doc/PrlReader.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/read/RowDecoder.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80.h"
#include "write/filter/doc/records/DCS.h"
#include "write/filter/doc/records/PChgTabsOperand.h"
#include "write/filter/doc/records/PositionCodeOperand.h"
#include "write/filter/doc/records/Shd.h"
#include "write/filter/doc/records/Shd80.h"
#include "write/filter/doc/records/TableStyleInfo.h"
#include "write/filter/doc/records/WHeightAbs.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/styles/StyleChain.h"

namespace qro_write_filter {

using qro_base::ByteReader;
using qro_base::SaturateCast;
using qro_text::ParagraphFormat;
using qro_write::AnchorValue;
using qro_write::Frame;

namespace {

// Pairs a property with the setter that it calls, so that a plain on/off property needs just a row
// in the table below.
struct ParagraphFlag {
    Sprm sprm;
    void (ParagraphFormat::*set)(bool);
};

constexpr ParagraphFlag PARAGRAPH_FLAGS[] = {
    {sprmPFKeep, &ParagraphFormat::SetKeepLines},
    {sprmPFKeepFollow, &ParagraphFormat::SetKeepNext},
    {sprmPFPageBreakBefore, &ParagraphFormat::SetPageBreakBefore},
    {sprmPFNoLineNumb, &ParagraphFormat::SetSupressLineNumbers},
    {sprmPFNoAutoHyph, &ParagraphFormat::SetSupressAutoHypens},
    {sprmPFWidowControl, &ParagraphFormat::SetWidowControl},
    {sprmPFKinsoku, &ParagraphFormat::SetKinsoku},
    {sprmPFWordWrap, &ParagraphFormat::SetWordWrap},
    {sprmPFOverflowPunct, &ParagraphFormat::SetOverflowPunct},
    {sprmPFTopLinePunct, &ParagraphFormat::SetTopLinePunct},
    {sprmPFAutoSpaceDE, &ParagraphFormat::SetAutoSpaceDE},
    {sprmPFAutoSpaceDN, &ParagraphFormat::SetAutoSpaceDN},
    {sprmPFBiDi, &ParagraphFormat::SetBidi},
    {sprmPFUsePgsuSettings, &ParagraphFormat::SetSnapToGrid},
    {sprmPFAdjustRight, &ParagraphFormat::SetAdjustRightIndent},
    {sprmPFNoAllowOverlap, &ParagraphFormat::SetSupressOverlap},
    {sprmPFContextualSpacing, &ParagraphFormat::SetContextualSpacing},
    {sprmPFMirrorIndents, &ParagraphFormat::SetMirrorIndent},
};

// A negative indent of the first line makes all others hang.
void SetFirstLine(ParagraphFormat& format, int16_t indent) {
    // Both are cleared first, or an indent from an earlier property would stay beside the new one
    // of the other kind.
    format.ClearFirstLine();
    format.ClearHanging();
    // -360 becomes a hanging indent of 360. The lowest value, -32768, has no positive counterpart
    // in 16 bits and ends up as 32767.
    if (indent < 0)
        format.SetHanging(SaturateCast<int16_t>(-static_cast<float>(indent)));
    else
        format.SetFirstLine(indent);
}

void SetFirstLineChars(ParagraphFormat& format, int16_t indent) {
    // Indents in characters are kept apart from those in lengths, so these calls leave the others
    // alone.
    format.ClearFirstLineChars();
    format.ClearHangingChars();
    if (indent < 0)
        format.SetHangingChars(SaturateCast<int16_t>(-static_cast<float>(indent)));
    else
        format.SetFirstLineChars(indent);
}

void SetLineSpacing(ParagraphFormat& format, ByteReader operand) {
    constexpr int MAX_SPACING = 31680;
    const int spacing = operand.ReadInt16();
    const bool multiple = operand.ReadUInt16() == 1;
    // A spacing out of range is ignored as a whole, and what was set before stays.
    if (std::abs(spacing) > MAX_SPACING)
        return;
    format.SetSpacingLine(static_cast<uint16_t>(std::abs(spacing)));
    // The sign chooses the rule before the second number does: -240 is exactly 240, whatever
    // follows. 240 is a multiple with a 1 behind it, and at least 240 otherwise.
    if (spacing < 0)
        format.SetSpacingRule(ParagraphFormat::RULE_EXACT);
    else
        format.SetSpacingRule(multiple ? ParagraphFormat::RULE_AUTO
                                       : ParagraphFormat::RULE_AT_LEAST);
}

// The next bytes, or what is left of them.
std::vector<uint8_t> ReadBytes(qro_base::InputStream& stream, size_t count) {
    std::vector<uint8_t> bytes(count);
    bytes.resize(stream.Read(reinterpret_cast<char*>(bytes.data()), count));
    return bytes;
}

// Collects what one list says, and puts together the records that several properties fill.
class ParagraphDecoder {
public:
    ParagraphDecoder(qro_write::Document& document, qro_base::SeekableInputStream* dataStream,
                     PropertyStorage& storage, Papx::KIND kind)
        : document_(document),
          formats_(document.GetFormatManager()),
          dataStream_(dataStream),
          storage_(storage),
          kind_(kind) {}

    void SetStyle(uint16_t istd);
    // Answers false when a property of another kind ends the list.
    bool ApplyList(ByteReader list);
    // Must be the last call, as it moves the properties out of the decoder.
    ParagraphProperties Finish(bool complete);

private:
    void Apply(const Prl& prl);
    bool ApplyFlags(const Prl& prl);
    bool ApplyTablePlace(const Prl& prl);
    bool ApplyNumbering(const Prl& prl);
    bool ApplyIndents(const Prl& prl);
    bool ApplySpacing(const Prl& prl);
    bool ApplyFrame(const Prl& prl);
    bool ApplyLines(const Prl& prl);
    void ApplyRecords(const Prl& prl);

    // The first frame property creates the frame. Asking for it without setting anything would
    // already give the paragraph a frame in Finish.
    Frame& GetFrame() { return frame_ ? *frame_ : frame_.emplace(); }
    // Whether the paragraph only changes the frame that its style has.
    bool HasFrameInStyle() const;
    void SetTabs(const qro_write::Tabs& tabs);
    // The list is too long to stand with the others.
    void ApplyStoredList(uint32_t offset);
    // What a table style says about the paragraphs of one of its regions.
    void SetRegionFormat(ByteReader operand);

    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    // Becomes null once a stored list has been asked for.
    qro_base::SeekableInputStream* dataStream_;
    PropertyStorage& storage_;
    const Papx::KIND kind_;

    ParagraphProperties properties_;
    // Refers into the member above, so a copy of the decoder would write to the format of the
    // original.
    ParagraphFormat& format_ = properties_.format;
    // By side, with the older and newer border properties writing to the same place.
    BorderLines lines_;
    std::optional<Frame> frame_;
    // Exists once the list has a table property; otherwise the result has no row.
    std::optional<RowDecoder> row_;
    // The style of the table that the paragraph is in.
    std::optional<int> tableStyle_;
};

void ParagraphDecoder::SetStyle(uint16_t istd) {
    // The number from the file is kept beside the index that the style has in the document.
    properties_.istd = istd;
    format_.SetStyleIndex(storage_.FindStyle(istd));
}

bool ParagraphDecoder::ApplyList(ByteReader bytes) {
    for (PrlReader list(bytes); const std::optional<Prl> prl = list.ReadNext();) {
        switch (GetGroup(prl->sprm)) {
            case SprmGroup::PARAGRAPH:
                Apply(*prl);
                break;
            // The decoder of the row is made for the first table property and collects all later
            // ones.
            case SprmGroup::TABLE:
                (row_ ? *row_ : row_.emplace(document_, storage_)).Apply(*prl);
                break;
            // Picture properties are passed over without ending the list.
            case SprmGroup::PICTURE:
                break;
            default:
                // What was applied up to here stays; Finish learns that the list is not complete.
                return false;
        }
    }
    return true;
}

void ParagraphDecoder::Apply(const Prl& prl) {
    // Each method answers whether the property is one of its own, and the first to say so ends the
    // search. ApplyRecords takes the rest and drops what it does not know. The methods read the
    // operand before they look at the code, so such a value means something only in the cases that
    // use it.
    if (!ApplyFlags(prl) && !ApplyTablePlace(prl) && !ApplyNumbering(prl) && !ApplyIndents(prl) &&
        !ApplySpacing(prl) && !ApplyFrame(prl) && !ApplyLines(prl))
        ApplyRecords(prl);
}

bool ParagraphDecoder::ApplyFlags(const Prl& prl) {
    for (const ParagraphFlag& flag : PARAGRAPH_FLAGS) {
        // Just the value 1 turns a flag on; all others turn it off, which can undo an earlier
        // property.
        if (flag.sprm == prl.sprm) {
            (format_.*flag.set)(prl.Get<uint8_t>() == 1);
            return true;
        }
    }
    return false;
}

bool ParagraphDecoder::ApplyTablePlace(const Prl& prl) {
    const bool isOne = prl.Get<uint8_t>() == 1;
    // Keeps the depth between 0 and 32767. It takes 64 bits because a sum with a 32-bit change
    // could overflow: depth 2 with a change of -5 gives -3, and so 0.
    const auto setDepth = [&](int64_t depth) {
        properties_.tableDepth = static_cast<int>(std::clamp<int64_t>(depth, 0, INT16_MAX));
    };
    switch (prl.sprm) {
        case sprmPFInTable:
            properties_.inTable = isOne;
            return true;
        case sprmPFTtp:
            properties_.endsRow = isOne;
            return true;
        case sprmPFInnerTableCell:
            properties_.endsInnerCell = isOne;
            return true;
        case sprmPFInnerTtp:
            properties_.endsInnerRow = isOne;
            return true;
        case sprmPItap:
            setDepth(prl.Get<int32_t>());
            return true;
        case sprmPDtap:
            // Relative to the depth that the list has reached so far, so the order of the two
            // depth properties matters.
            setDepth(int64_t{properties_.tableDepth} + prl.Get<int32_t>());
            return true;
        case sprmPTIstdInfo: {
            const auto info = prl.Get<TableStyleInfo>();
            format_.SetCnfStyle(info.GetCnfStyle());
            // Waits for Finish, since the depth of the table it belongs to may come later in the
            // list.
            tableStyle_ = storage_.FindStyle(info.istd);
            return true;
        }
        default:
            return false;
    }
}

bool ParagraphDecoder::ApplyNumbering(const Prl& prl) {
    constexpr int MAX_LIST = 2046;
    constexpr int MAX_LEVEL = 8;
    DocNumbering& numbering = properties_.numbering;
    if (prl.sprm == sprmPIlvl) {
        const int level = prl.Get<uint8_t>();
        // A level out of range is ignored, and so is one that follows the removal of the
        // numbering.
        if (!numbering.isRemoved && level <= MAX_LEVEL)
            numbering.level = level;
        return true;
    }
    if (prl.sprm != sprmPIlfo)
        return false;
    const int list = prl.Get<int16_t>();
    // 0, negative numbers and those above the maximum all take the paragraph out of its list.
    if (list < 1 || list > MAX_LIST) {
        // Resets list and level too. For list 0, level 3, list 5, the paragraph ends up in list 5
        // at the default level, since level 3 came while the numbering was removed.
        numbering = {.isRemoved = true};
    } else {
        numbering.list = list;
        numbering.isRemoved = false;
    }
    return true;
}

bool ParagraphDecoder::ApplyIndents(const Prl& prl) {
    const int16_t length = prl.Get<int16_t>();
    switch (prl.sprm) {
        // The older properties name the physical sides, the newer ones below the sides in the
        // direction of the text.
        case sprmPDxaLeft80:
            format_.SetPhysicalLeft(length);
            return true;
        case sprmPDxaRight80:
            format_.SetPhysicalRight(length);
            return true;
        case sprmPDxaLeft:
            format_.SetLeft(length);
            return true;
        case sprmPDxaRight:
            format_.SetRight(length);
            return true;
        case sprmPNest80:
        case sprmPNest:
            // Adds to the left indent so far and does not replace it: 720 followed by a change of
            // 360 gives 1080.
            format_.SetLeft(format_.GetLeft() + length);
            return true;
        case sprmPDxaLeft180:
        case sprmPDxaLeft1:
            SetFirstLine(format_, length);
            return true;
        case sprmPDxcLeft:
            format_.SetLeftChars(length);
            return true;
        case sprmPDxcRight:
            format_.SetRightChars(length);
            return true;
        case sprmPDxcLeft1:
            SetFirstLineChars(format_, length);
            return true;
        default:
            return false;
    }
}

bool ParagraphDecoder::ApplySpacing(const Prl& prl) {
    const uint16_t length = prl.Get<uint16_t>();
    switch (prl.sprm) {
        case sprmPDyaLine:
            // The operand has two numbers, so it is passed on whole and not as the length read
            // above.
            SetLineSpacing(format_, prl.operand);
            return true;
        case sprmPDyaBefore:
            format_.SetSpacingBefore(length);
            return true;
        case sprmPDyaAfter:
            format_.SetSpacingAfter(length);
            return true;
        case sprmPDylBefore:
            format_.SetSpacingBeforeLines(length);
            return true;
        case sprmPDylAfter:
            format_.SetSpacingAfterLines(length);
            return true;
        case sprmPFDyaBeforeAuto:
            // Any value but 0 counts as on here, unlike in ApplyFlags.
            format_.SetSpacingBeforeAuto(prl.Get<uint8_t>() != 0);
            return true;
        case sprmPFDyaAfterAuto:
            format_.SetSpacingAfterAuto(prl.Get<uint8_t>() != 0);
            return true;
        default:
            return false;
    }
}

bool ParagraphDecoder::ApplyFrame(const Prl& prl) {
    // The same bytes in three readings; the property decides which of them holds.
    const uint16_t length = prl.Get<uint16_t>();
    const int16_t place = prl.Get<int16_t>();
    const uint8_t code = prl.Get<uint8_t>();
    switch (prl.sprm) {
        case sprmPDxaAbs: {
            // Some values stand for an alignment and not for a distance. Only when there is none
            // does the value count as an offset.
            const AnchorValue::X_ALIGNMENT alignment = doc_values::X_ALIGNMENTS.GetValue(place);
            GetFrame().SetXAlignment(alignment);
            if (alignment == AnchorValue::X_NONE)
                GetFrame().SetX(doc_values::GetOffset(place));
            return true;
        }
        case sprmPDyaAbs: {
            const AnchorValue::Y_ALIGNMENT alignment = doc_values::Y_ALIGNMENTS.GetValue(place);
            // The alignment is set for plain offsets too, as Finish asks whether the frame has
            // one.
            GetFrame().SetYAlignment(alignment);
            if (alignment == AnchorValue::Y_NONE)
                GetFrame().SetY(doc_values::GetOffset(place));
            return true;
        }
        case sprmPDxaWidth:
            GetFrame().SetWidth(length);
            // A width of 0 leaves the width to the content.
            GetFrame().SetAutomaticWidth(length == 0);
            return true;
        case sprmPWHeightAbs: {
            const auto height = prl.Get<WHeightAbs>();
            GetFrame().SetHeight(height.GetHeight());
            GetFrame().SetHeightRule(height.GetRule());
            return true;
        }
        case sprmPPc: {
            // One byte holds both anchors in separate bits, so this property always sets the two
            // together.
            const int vertical = static_cast<int>(PositionCodeOperand::PC_VERT.Get(code));
            const int horizontal = static_cast<int>(PositionCodeOperand::PC_HORZ.Get(code));
            GetFrame().SetVerticalAnchor(doc_values::VERTICAL_ANCHORS.GetValue(vertical));
            GetFrame().SetHorizontalAnchor(doc_values::HORIZONTAL_ANCHORS.GetValue(horizontal));
            return true;
        }
        case sprmPWr:
            GetFrame().SetWrap(doc_values::FRAME_WRAPS.GetValue(code));
            return true;
        case sprmPDcs:
            GetFrame().SetDropCap(
                doc_values::DROP_CAPS.GetValue(static_cast<int>(DCS::FDCT.Get(code))));
            GetFrame().SetLines(static_cast<uint16_t>(DCS::LINES.Get(code)));
            return true;
        case sprmPDxaFromText:
            GetFrame().SetHorizontalSpace(length);
            return true;
        case sprmPDyaFromText:
            GetFrame().SetVerticalSpace(length);
            return true;
        case sprmPFLocked:
            // A paragraph style does not take the lock. The property still counts as handled, and
            // it creates no frame in the style.
            if (kind_ != Papx::PARAGRAPH_STYLE)
                GetFrame().SetAnchorLock(code == 1);
            return true;
        default:
            return false;
    }
}

bool ParagraphDecoder::HasFrameInStyle() const {
    bool found = false;
    // Goes through the styles that this one is based on and stops at the first with a frame. It
    // uses the style index as it is now, so it gives the final answer only after the whole list.
    qro_write::ForEachInStyleChain(
        document_.GetStyleManager(), format_.GetStyleIndex(), [&](const qro_write::Style& style) {
            const int index = style.GetParagraphFormatIndex();
            found = index >= 0 && formats_.GetParagraphFormats().Get(index)->HasFrameIndex();
            return !found;
        });
    return found;
}

bool ParagraphDecoder::ApplyLines(const Prl& prl) {
    for (const LineSprms& line : PARAGRAPH_LINES) {
        if (line.sprm80 == prl.sprm) {
            lines_[line.side] = prl.Get<Brc80>().GetBorderLine();
            return true;
        }
        if (line.sprm == prl.sprm) {
            // An operand of another size is not read as a border. The property is still known, and
            // the line set before stays.
            if (prl.operand.GetSize() == Brc::SIZE)
                lines_[line.side] = prl.Get<Brc>().GetBorderLine();
            return true;
        }
    }
    return false;
}

void ParagraphDecoder::ApplyRecords(const Prl& prl) {
    const uint8_t code = prl.Get<uint8_t>();
    switch (prl.sprm) {
        case sprmPIstd:
            // Replaces the style from the front of the list, but not the formats that earlier
            // properties have set.
            SetStyle(prl.Get<uint16_t>());
            break;
        case sprmPJc80:
            // Left and right are fixed sides here, while the newer property below depends on the
            // direction of the text.
            format_.SetPhysicalAlign(doc_values::PHYSICAL_ALIGNMENTS.GetValue(code));
            break;
        case sprmPJc:
            format_.SetLogicalAlign(doc_values::ALIGNMENTS.GetValue(code));
            break;
        case sprmPWAlignFont:
            format_.SetTextAlign(code);
            break;
        case sprmPFrameTextFlow:
            // Only the lowest three bits count, so 0x0C is looked up as 4.
            format_.SetTextFlow(doc_values::FRAME_TEXT_FLOWS.GetValue(prl.Get<uint16_t>() & 7));
            break;
        case sprmPOutLvl:
            // Higher values count as body text.
            format_.SetOutlineLevel(std::min(code, ParagraphFormat::BODY_TEXT_LEVEL));
            break;
        case sprmPChgTabsPapx:
            SetTabs(prl.Get<PChgTabsPapxOperand>().tabs);
            break;
        case sprmPChgTabs:
            SetTabs(prl.Get<PChgTabsOperand>().tabs);
            break;
        case sprmPShd80:
            format_.SetShadeIndex(prl.Get<Shd80>().GetShadeIndex(formats_));
            break;
        case sprmPShd:
            // As with borders, an operand of another size leaves the earlier shade in place.
            if (prl.operand.GetSize() == Shd::SIZE)
                format_.SetShadeIndex(prl.Get<Shd>().GetShadeIndex(formats_));
            break;
        case sprmPHugePapx:
            ApplyStoredList(prl.Get<uint32_t>());
            break;
        case sprmPCnf:
            SetRegionFormat(prl.operand);
            break;
        default:
            // Unknown properties do not end the list, and those that follow still apply.
            break;
    }
}

void ParagraphDecoder::SetTabs(const qro_write::Tabs& tabs) {
    // The format holds one index for the whole set, so later tabs replace earlier ones and are not
    // merged with them.
    format_.SetTabsIndex(formats_.GetTabs().Register(tabs));
}

void ParagraphDecoder::ApplyStoredList(uint32_t offset) {
    // A stored list that names another one could go on without end.
    qro_base::SeekableInputStream* stream = std::exchange(dataStream_, nullptr);
    // Nothing changes if there is no data stream, if an earlier property has used it up or if the
    // offset cannot be reached.
    if (!stream || !stream->Seek(offset, SEEK_SET))
        return;
    // The list in the stream starts with its size in two bytes.
    const size_t size = ByteReader(ReadBytes(*stream, 2)).ReadUInt16();
    const std::vector<uint8_t> list = ReadBytes(*stream, size);
    // The stored properties apply at this point of the outer list, so what follows there can still
    // replace them.
    ApplyList(ByteReader(list));
}

void ParagraphDecoder::SetRegionFormat(ByteReader operand) {
    const uint16_t cnfc = operand.ReadUInt16();
    // Without the code of the region there is nothing to attach a format to.
    if (!operand.IsIntact())
        return;
    // The rest of the operand is a list without a style in front. It is decoded on its own, so it
    // does not touch this paragraph's format, and without a data stream, so stored lists in it are
    // not followed. Regions nested in it come to an end because each operand is shorter than the
    // one around it.
    const ParagraphFormat format =
        Papx(document_, nullptr, storage_)
            .Decode(operand.ReadBytes(operand.GetLeft()), Papx::PROPERTIES_ONLY)
            .format;
    // Registered for the table style that is being read; a later property for the same region
    // replaces this format.
    storage_.tableStyleOverrides[doc_values::TABLE_REGIONS.GetValue(cnfc)].SetParagraphFormatIndex(
        formats_.GetParagraphFormats().Register(format));
}

ParagraphProperties ParagraphDecoder::Finish(bool complete) {
    properties_.complete = complete;
    // An incomplete list gets neither borders nor a frame, but keeps the formats that were set
    // directly.
    if (complete) {
        format_.SetBorderIndex(RegisterBorder(formats_, lines_));
        if (frame_) {
            // Without a vertical place it stands at its paragraph, whatever it is anchored to.
            if (!frame_->HasYAlignment() && frame_->GetVerticalAnchor() != AnchorValue::PARAGRAPH &&
                !HasFrameInStyle())
                frame_->SetYAlignment(AnchorValue::Y_INLINE);
            // Registering comes after the correction above, as the index stands for the frame with
            // the values it has now.
            format_.SetFrameIndex(formats_.GetFrames().Register(*frame_));
        }
    }
    // The first paragraph of a row tells for all of them.
    if (tableStyle_)
        storage_.tableStyles.emplace(properties_.tableDepth, *tableStyle_);
    // The depth is final only here, since properties that change it may follow those of the row.
    if (row_)
        properties_.row = row_->Finish(properties_.tableDepth);
    // A member is not moved by itself on return, so this has to be said to avoid a copy.
    return std::move(properties_);
}

}  // namespace

Papx::Papx(qro_write::Document& document, qro_base::SeekableInputStream* dataStream,
           PropertyStorage& storage)
    : document_(document), dataStream_(dataStream), storage_(storage) {}

ParagraphProperties Papx::Decode(std::span<const uint8_t> grpprl, KIND kind) const {
    ParagraphDecoder decoder(document_, dataStream_, storage_, kind);
    ByteReader list(grpprl);
    // An empty list gives default properties and leaves the storage untouched, as Finish is not
    // reached.
    if (list.IsAtEnd())
        return {};
    // Lists of the other kinds start with the style in two bytes. Reading these from a list
    // without a style would take the first property for one.
    if (kind != PROPERTIES_ONLY) {
        const uint16_t istd = list.ReadUInt16();
        // A list of a single byte has no full style number and is treated like an empty one.
        if (!list.IsIntact())
            return {};
        decoder.SetStyle(istd);
    }
    const bool complete = decoder.ApplyList(list.ReadPart(list.GetLeft()));
    return decoder.Finish(complete);
}

}  // namespace qro_write_filter
