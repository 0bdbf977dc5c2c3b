#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string_view>

namespace qro_base {
class ByteWriter;
class SeekableInputStream;
}  // namespace qro_base

namespace qro_write_filter {

// The file information block: the start of a DOC document's main stream, which tells what the file
// is and where everything in it lies.
class FIB {
public:
    static constexpr size_t SIZE = 2048;
    // From this version on, files have the format of Word 97.
    static constexpr int WORD_97 = 192;
    // So much of the main stream of a protected file can be read without the password.
    static constexpr size_t CLEAR_SIZE = 68;

    // What the table stream holds; the numbers are the places in the list of offsets and lengths.
    enum PAIR : int {
        STSHF_ORIG = 0,
        STSHF = 1,
        PLCFFND_REF = 2,
        PLCFFND_TXT = 3,
        PLCFAND_REF = 4,
        PLCFAND_TXT = 5,
        PLCF_SED = 6,
        PLCF_HDD = 11,
        PLCF_BTE_CHPX = 12,
        PLCF_BTE_PAPX = 13,
        STTBF_FFN = 15,
        PLCF_FLD_MOM = 16,
        PLCF_FLD_HDR = 17,
        PLCF_FLD_FTN = 18,
        PLCF_FLD_ATN = 19,
        STTBF_BKMK = 21,
        PLCF_BKF = 22,
        PLCF_BKL = 23,
        CMDS = 24,
        DOP = 31,
        STTBF_ASSOC = 32,
        CLX = 33,
        GRP_XST_ATN_OWNERS = 36,
        STTBF_ATN_BKMK = 37,
        PLC_SPA_MOM = 40,
        PLC_SPA_HDR = 41,
        PLCF_ATN_BKF = 42,
        PLCF_ATN_BKL = 43,
        PLCFEND_REF = 46,
        PLCFEND_TXT = 47,
        PLCF_FLD_EDN = 48,
        DGG_INFO = 50,
        PLCFTXBX_TXT = 56,
        PLCF_FLD_TXBX = 57,
        PLCF_HDRTXBX_TXT = 58,
        PLCF_FLD_HDR_TXBX = 59,
        STW_USER = 60,
        PLF_LST = 73,
        PLF_LFO = 74,
        PLCF_TXBX_BKD = 75,
        PLCF_TXBX_HDR_BKD = 76,
        STTB_LIST_NAMES = 91,
        RMD_THREADING = 94,
        STTB_RGTPLC = 96,
        RG_DOFR = 99,
        ATRD_EXTRA = 112,
        STTBF_BKMK_FACTOID = 114,
        PLCF_BKF_FACTOID = 115,
        PLCF_BKL_FACTOID = 117,
    };

    // A structure of the table stream. An empty one doesn't exist.
    struct Pair {
        uint32_t fc = 0;
        uint32_t lcb = 0;

        bool operator==(const Pair&) const = default;
    };

    // The parts of the text. Each starts where the one before it ends.
    enum TEXT : int {
        MAIN_TEXT,
        FOOTNOTES,
        HEADERS,
        COMMENTS,
        ENDNOTES,
        TEXT_BOXES,
        HEADER_TEXT_BOXES,
        TEXT_COUNT,
    };

    // An empty block, for writing.
    FIB() = default;
    // Reads the start of the main stream.
    explicit FIB(qro_base::SeekableInputStream& in);
    // Takes what a password protects from the decrypted stream.
    void ReadDecrypted(qro_base::SeekableInputStream& decrypted);

    // Fills an empty block with what every file that we write says of itself.
    void SetDefaultInfo();
    void Write(qro_base::ByteWriter& out) const;

    int GetVersion() const { return ReadUInt16(2); }
    // The version of the document's properties; 0 when it is that of Word 97.
    int GetNewVersion() const;
    void SetNewVersion(int version);

    bool IsEncrypted() const { return ReadUInt16(10) & 0x100; }
    // Protected by mere obfuscation.
    bool IsObfuscated() const { return ReadUInt16(10) & 0x8000; }
    // A password is needed to change the file.
    bool HasWriteReservation() const { return ReadUInt16(10) & 0x800; }
    void SetWriteReservation() { WriteUInt16(10, ReadUInt16(10) | 0x800u); }
    // Written where East Asian text is at home.
    bool IsFarEast() const { return ReadUInt16(10) & 0x4000; }
    // What a password is checked against.
    uint32_t GetKey() const { return ReadUInt32(14); }
    std::u16string_view GetTableStreamName() const {
        return ReadUInt16(10) & 0x200 ? u"1Table" : u"0Table";
    }

    // The characters of the main text.
    uint32_t GetTextLength() const { return GetTextLength(MAIN_TEXT); }
    uint32_t GetTextLength(TEXT text) const;
    void SetTextLength(TEXT text, uint32_t length);
    // Where the text of all parts lies in the main stream, and how long that is.
    void SetTextRange(uint32_t start, uint32_t end);
    void SetMainSize(uint32_t size);

    // Empty when the file's list is too short for it.
    Pair GetPair(PAIR pair) const;
    void SetPair(PAIR pair, Pair value);

private:
    // How many pairs the file has and the block has room for.
    size_t GetPairCount() const;

    uint16_t ReadUInt16(size_t offset) const {
        return static_cast<uint16_t>(bytes_[offset] | bytes_[offset + 1] << 8);
    }
    uint32_t ReadUInt32(size_t offset) const {
        return ReadUInt16(offset) | uint32_t{ReadUInt16(offset + 2)} << 16;
    }
    void WriteUInt16(size_t offset, uint32_t value);
    void WriteUInt32(size_t offset, uint32_t value);

    std::array<uint8_t, SIZE> bytes_ = {};
};

}  // namespace qro_write_filter
