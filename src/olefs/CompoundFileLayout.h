#pragma once

#include <cstddef>
#include <cstdint>

// Where the fields of a compound file stand, for those who read and write them. All numbers begin
// with their lowest byte.
namespace qro_olefs {

constexpr uint8_t SIGNATURE[] = {0xD0, 0xCF, 0x11, 0xE0, 0xA1, 0xB1, 0x1A, 0xE1};

enum HEADER_OFFSET : size_t {
    MINOR_VERSION = 0x18,
    MAJOR_VERSION = 0x1A,
    BYTE_ORDER_MARK = 0x1C,
    SECTOR_SHIFT = 0x1E,
    MINI_SECTOR_SHIFT = 0x20,
    FAT_SECTOR_COUNT = 0x2C,
    FIRST_DIRECTORY_SECTOR = 0x30,
    MINI_STREAM_CUTOFF = 0x38,
    FIRST_MINI_FAT_SECTOR = 0x3C,
    MINI_FAT_SECTOR_COUNT = 0x40,
    FIRST_DIFAT_SECTOR = 0x44,
    DIFAT_SECTOR_COUNT = 0x48,
    DIFAT = 0x4C,
    HEADER_SIZE = 512,
};

enum ENTRY_OFFSET : size_t {
    NAME_LENGTH = 0x40,
    TYPE = 0x42,
    COLOR = 0x43,
    LEFT_SIBLING = 0x44,
    RIGHT_SIBLING = 0x48,
    CHILD = 0x4C,
    CLASS_ID = 0x50,
    START_SECTOR = 0x74,
    STREAM_SIZE = 0x78,
    ENTRY_SIZE = 128,
};

enum ENTRY_TYPE : uint8_t { STORAGE = 1, STREAM = 2, ROOT = 5 };

// What stands in place of a sector's or an entry's number.
enum SPECIAL_NUMBER : uint32_t {
    DIFAT_SECTOR = 0xFFFFFFFC,
    FAT_SECTOR = 0xFFFFFFFD,
    END_OF_CHAIN = 0xFFFFFFFE,
    NONE = 0xFFFFFFFF,
};

}  // namespace qro_olefs
