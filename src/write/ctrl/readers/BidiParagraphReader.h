#pragma once

#include <memory>

#include "text/shaping/BidiParagraphInfo.h"
#include "text/shaping/BidiRunFormat.h"
#include "text/shaping/ParagraphInfo.h"
#include "write/ctrl/readers/VisibleParagraphReader.h"

namespace qro_base {
class ICharacterAttributes;
}
namespace qro_text_ctrl {
class IBidiParagraphBuilder;
}

namespace qro_write_ctrl {

// Reads what is shown, as right-to-left and complex scripts need it: mirrored characters and
// national digits, and glyphs for a stretch of complex-script text that starts where the reader is
// positioned. Further on such text comes unshaped, until the reader is positioned at it.
class BidiParagraphReader final : public IWriteParagraphReader {
public:
    BidiParagraphReader(qro_write_filter::WriteFormatResolveHandler& resolver, bool skipHidden);
    ~BidiParagraphReader() override;

    void Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top) override;
    bool Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top, int pos) override;
    bool Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top, int pos,
              int count) override;
    bool Init(int pos) override { return Init(pos, -1); }
    bool Init(int pos, int count) override;

    bool Read(qro_text_ctrl::CharInfo& info, int& nodeType, bool& formatChanged) override;
    bool ReadRun(int& runStart, int& runLength, int& nodeType, bool& formatChanged) override {
        return reader_.ReadRun(runStart, runLength, nodeType, formatChanged);
    }
    int CheckState() override { return reader_.CheckState(); }

    int GetStart() const override { return reader_.GetStart(); }
    int GetPos() const override { return reader_.GetPos(); }
    int GetState() const override { return reader_.GetState(); }
    void Clear() override;
    qro_text::ParagraphNode* GetParagraphNode() const override {
        return reader_.GetParagraphNode();
    }
    qro_text::Node* GetRunNode() const override { return reader_.GetRunNode(); }
    qro_write::TableNode* GetTableNode() const override { return reader_.GetTableNode(); }
    bool IsSkipHidden() const override { return reader_.IsSkipHidden(); }
    bool IsEnd() const override { return reader_.IsEnd(); }
    qro_text::CompositeNode* GetRoot() const override { return reader_.GetRoot(); }
    qro_text::CompositeNode* GetTop() const override { return reader_.GetTop(); }
    void SetInstanceMode(bool instanceMode) override { reader_.SetInstanceMode(instanceMode); }
    void SetForceFieldResult(bool forceFieldResult) override {
        reader_.SetForceFieldResult(forceFieldResult);
    }

    // The digit of a language's script for one from 0 to 9; the digit itself elsewhere.
    static char16_t GetLocalDigit(char16_t digit, int langCode);

private:
    void ClearStretch();
    // Shapes the complex-script text at the position, at most `count` characters of it when that is
    // above 0. Leaves the reader at the position.
    void ShapeStretch(int pos, int count);
    // At most so many characters. Answers whether text without a direction of its own runs from
    // right to left there.
    bool CollectStretch(int limit);
    // Cuts a stretch that is longer than is shaped at once, in front of a letter.
    void TrimStretch();

    bool ReadUnicode(qro_text_ctrl::CharInfo& info, int& nodeType, bool& formatChanged);
    bool ReadGlyph(qro_text_ctrl::CharInfo& info, int& nodeType, bool& formatChanged);
    void FillGlyph(qro_text_ctrl::CharInfo& info,
                   const qro_text_ctrl::BidiParagraphInfo::ReshapeInfo& record) const;
    // Of the character read last, as its paragraph reads without marks; 0 for letters, and where
    // nothing near runs from right to left.
    int GetLevelAmongNeighbours();
    // Gives that character the direction of the text around it, where its run names none.
    void FollowNeighbours(qro_text_ctrl::CharInfo& info);
    // False for a character that has a direction of its own.
    bool Mirror(qro_text_ctrl::CharInfo& info) const;

    void UpdateRun(int charType);
    const qro_text::BidiRunFormat& GetRunFormatAttributes();
    qro_text::BidiRunFormat ResolveRunFormat() const;
    int GetLangCode(int charType) const;

    const qro_write_filter::WriteFormatResolveHandler& resolver_;
    VisibleParagraphReader reader_;
    qro_base::ICharacterAttributes* characterAttributes_;  // null when the host has none
    // Made for the first stretch.
    std::unique_ptr<qro_text_ctrl::IBidiParagraphBuilder> builder_;

    // The shaped stretch.
    bool shaped_ = false;
    bool isNumber_ = false;   // in Arabic digits
    int charactersLeft_ = 0;  // to be read
    // Where the reader was positioned, and for how much, until it reads on; -1 then.
    int stretchPos_ = -1;
    int stretchCount_ = 0;
    qro_text_ctrl::ParagraphInfo paragraphInfo_;
    qro_text_ctrl::BidiParagraphInfo bidiInfo_;
    // The character that was read last, while more glyphs of it follow.
    int pendingGlyphs_ = 0;
    qro_text_ctrl::CharInfo character_;
    int characterNodeType_ = 0;

    // The format that was resolved last, and its number.
    qro_text::BidiRunFormat runFormat_;
    unsigned int formatCount_ = 0;

    // Of the text in that format.
    struct Languages {
        unsigned int formatCount = 0;
        bool rightToLeft = false;
        int eastAsian = 0;
        int other = 0;
    };
    Languages languages_;

    // A part of a paragraph, as it reads without marks.
    struct Neighbours {
        const qro_text::ParagraphNode* paragraph = nullptr;
        bool rightToLeft = false;
        int start = -1;
        int firstLevel = 0;  // its offset, some way before the start
        std::vector<uint8_t> levels = {};
    };
    Neighbours neighbours_;

    // The current run.
    bool rtl_ = false;
    int langCode_ = 0;
};

}  // namespace qro_write_ctrl
