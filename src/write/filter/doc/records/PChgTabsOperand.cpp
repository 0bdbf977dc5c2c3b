/*
 * Converts tab stops between the model and the two forms of the operand. Both hold the deleted
 * positions first and then the added ones, each group behind a count byte, with one descriptor
 * byte for each added stop at the end. The second form also has tolerances behind the deleted
 * positions, which reading skips and writing fills with zeros. Both share the same helpers, which
 * must go through the parts in this order.
 */
#include "write/filter/doc/records/PChgTabsOperand.h"

#include <algorithm>
#include <vector>

#include "base/Saturate.h"
#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/records/BitField.h"

namespace qro_write_filter {

using qro_write::Tab;
using qro_write::Tabs;
using qro_write::TabValue;

namespace {

// The fields of the byte that describes a stop.
constexpr BitField ALIGNMENT = {0, 3};
constexpr BitField LEADER = {3, 3};

// An operand has 255 bytes at most, and two of them count the stops.
constexpr size_t ROOM = 253;
constexpr size_t DELETED_SIZE = 2;
constexpr size_t TOLERANCE_SIZE = 2;
// Two bytes of position and one that describes the stop.
constexpr size_t ADDED_SIZE = 3;
constexpr size_t MAX_ADDED = 64;

std::vector<int16_t> ReadPositions(qro_base::ByteReader& in) {
    const size_t count = std::min<size_t>(in.ReadUInt8(), in.GetLeft() / sizeof(int16_t));
    std::vector<int16_t> positions(count);
    for (int16_t& position : positions)
        position = in.ReadInt16();
    return positions;
}

// Answers how many there were.
size_t ReadDeletedTabs(qro_base::ByteReader& in, Tabs& tabs) {
    const std::vector<int16_t> positions = ReadPositions(in);
    for (const int16_t position : positions)
        tabs.AddTab(Tab(TabValue::CLEAR, position, TabValue::NONE));
    return positions.size();
}

// The positions are all read before the loop body first runs, so the reader then stands at the
// first descriptor byte.
void ReadAddedTabs(qro_base::ByteReader& in, Tabs& tabs) {
    for (const int16_t position : ReadPositions(in)) {
        const uint8_t tbd = in.ReadUInt8();
        tabs.AddTab(Tab(doc_values::TAB_ALIGNMENTS.GetValue(static_cast<int>(ALIGNMENT.Get(tbd))),
                        position,
                        doc_values::TAB_LEADERS.GetValue(static_cast<int>(LEADER.Get(tbd)))));
    }
}

void WritePositions(qro_base::ByteWriter& out, const std::vector<Tab>& tabs) {
    out.WriteUInt8(static_cast<uint8_t>(tabs.size()));
    for (const Tab& tab : tabs)
        out.WriteInt16(qro_base::SaturateCast<int16_t>(static_cast<double>(tab.GetPosition())));
}

void KeepFirst(std::vector<Tab>& tabs, size_t count) {
    if (tabs.size() > count)
        tabs.erase(tabs.begin() + static_cast<ptrdiff_t>(count), tabs.end());
}

// Splits the stops by alignment, since the model keeps both kinds in one collection.
void WriteTabs(qro_base::ByteWriter& out, const Tabs& tabs, bool hasTolerances) {
    std::vector<Tab> deleted;
    std::vector<Tab> added;
    for (const Tab& tab : tabs)
        (tab.GetAlignment() == TabValue::CLEAR ? deleted : added).push_back(tab);
    const size_t deletedSize = DELETED_SIZE + (hasTolerances ? TOLERANCE_SIZE : 0);
    KeepFirst(added, MAX_ADDED);
    // Added stops take precedence, and deleted ones get the room that is left. With 64 added, 253
    // - 192 = 61 bytes remain, which is enough for 30 deleted stops, or 15 with tolerances.
    // Without added stops at most 126 fit, so the count always fits its byte.
    KeepFirst(deleted, (ROOM - added.size() * ADDED_SIZE) / deletedSize);

    WritePositions(out, deleted);
    if (hasTolerances)
        out.WriteZeros(deleted.size() * TOLERANCE_SIZE);
    WritePositions(out, added);
    for (const Tab& tab : added) {
        uint8_t tbd = 0;
        ALIGNMENT.Set(
            tbd, static_cast<uint32_t>(doc_values::TAB_ALIGNMENTS.GetCode(tab.GetAlignment())));
        LEADER.Set(tbd, static_cast<uint32_t>(doc_values::TAB_LEADERS.GetCode(tab.GetLeader())));
        out.WriteUInt8(tbd);
    }
}

}  // namespace

void PChgTabsPapxOperand::Read(qro_base::ByteReader& in) {
    tabs.Reset();
    ReadDeletedTabs(in, tabs);
    ReadAddedTabs(in, tabs);
}

void PChgTabsPapxOperand::Write(qro_base::ByteWriter& out) const {
    WriteTabs(out, tabs, false);
}

void PChgTabsOperand::Read(qro_base::ByteReader& in) {
    tabs.Reset();
    // The number of deleted stops is needed here because the tolerances have no count of their
    // own: three stops mean six bytes to skip.
    in.Skip(ReadDeletedTabs(in, tabs) * TOLERANCE_SIZE);
    ReadAddedTabs(in, tabs);
}

void PChgTabsOperand::Write(qro_base::ByteWriter& out) const {
    WriteTabs(out, tabs, true);
}

}  // namespace qro_write_filter
