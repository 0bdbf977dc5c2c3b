/*
 * One table links kinds of embedded objects with the class ids of their storages, and both
 * functions search it, each by the other's result. What one direction knows, the other therefore
 * knows too.
 */
#include "write/filter/doc/ObjectClass.h"

#include <algorithm>
#include <iterator>

namespace qro_write_filter {

using qro_common::OLE_PROG_ID;
using ClassId = qro_olefs::StorageEntry::ClassId;

namespace {

struct ObjectClass {
    OLE_PROG_ID::Enum kind;
    ClassId id;
};

// Ids stand as the file stores them, with the first three parts lowest byte first: 06 09 02 00
// begins the id 00020906. The search takes the first match, so a kind or an id that appeared twice
// would hide its later row.
constexpr ObjectClass CLASSES[] = {
    {OLE_PROG_ID::PACKAGE, {0x0C, 0, 0x03, 0, 0, 0, 0, 0, 0xC0, 0, 0, 0, 0, 0, 0, 0x46}},
    {OLE_PROG_ID::EXCEL_SHEET_8, {0x20, 0x08, 0x02, 0, 0, 0, 0, 0, 0xC0, 0, 0, 0, 0, 0, 0, 0x46}},
    {OLE_PROG_ID::EXCEL_SHEET_12, {0x30, 0x08, 0x02, 0, 0, 0, 0, 0, 0xC0, 0, 0, 0, 0, 0, 0, 0x46}},
    {OLE_PROG_ID::POWERPOINT_SHOW_8,
     {0x10, 0x8D, 0x81, 0x64, 0x9B, 0x4F, 0xCF, 0x11, 0x86, 0xEA, 0, 0xAA, 0, 0xB9, 0x29, 0xE8}},
    {OLE_PROG_ID::POWERPOINT_SHOW_12,
     {0xF4, 0x55, 0x4F, 0xCF, 0x87, 0x8F, 0x47, 0x4D, 0x80, 0xBB, 0x58, 0x08, 0x16, 0x4B, 0xB3,
      0xF8}},
    {OLE_PROG_ID::WORD_DOCUMENT_8, {0x06, 0x09, 0x02, 0, 0, 0, 0, 0, 0xC0, 0, 0, 0, 0, 0, 0, 0x46}},
    {OLE_PROG_ID::WORD_DOCUMENT_12,
     {0x9B, 0x4C, 0x75, 0xF4, 0xF5, 0x64, 0x40, 0x4B, 0x8A, 0xF4, 0x67, 0x97, 0x32, 0xAC, 0x06,
      0x07}},
};

}  // namespace

ClassId GetObjectClass(OLE_PROG_ID::Enum kind) {
    const auto* found = std::ranges::find(CLASSES, kind, &ObjectClass::kind);
    return found == std::end(CLASSES) ? ClassId() : found->id;
}

// The id must match in all 16 bytes.
OLE_PROG_ID::Enum GetObjectKind(const ClassId& id) {
    const auto* found = std::ranges::find(CLASSES, id, &ObjectClass::id);
    return found == std::end(CLASSES) ? OLE_PROG_ID::NONE : found->kind;
}

}  // namespace qro_write_filter
