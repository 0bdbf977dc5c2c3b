/*
 * Ties properties of equation nodes to their elements in files through one constant table. An
 * entry gets and sets its value as an int through two plain functions, so code that uses it needs
 * no knowledge of the node classes. The templates derive most of these functions from a node's own
 * getter and setter at compile time. GetProperties then cuts the entries of one node type out of
 * the table, which works only while they stand together.
 */
#include "math/filter/OMathProperty.h"

#include <algorithm>
#include <limits>

#include "math/model/MathAccNode.h"
#include "math/model/MathBarNode.h"
#include "math/model/MathBorderBoxNode.h"
#include "math/model/MathBoxNode.h"
#include "math/model/MathDNode.h"
#include "math/model/MathEqArrNode.h"
#include "math/model/MathFNode.h"
#include "math/model/MathGroupChrNode.h"
#include "math/model/MathMNode.h"
#include "math/model/MathNaryNode.h"
#include "math/model/MathParaNode.h"
#include "math/model/MathPhantNode.h"
#include "math/model/MathRadNode.h"
#include "math/model/MathSSubSupNode.h"

namespace qro_math_filter {

using namespace qro_math;

namespace {

// As `most`, sets no limit below that of int itself.
constexpr int ANY = std::numeric_limits<int>::max();
constexpr int LAST_SPACING_RULE = 4;

template <auto GET, auto SET>
struct Accessors;

// Takes Node and Value out of the types of the two member pointers, which must agree on both; any
// other pair meets the undefined template above and doesn't compile. A member pointer carries the
// class that declares the method, so the accessors must stand in the node class itself for
// NODE_TYPE to be right.
template <class Node, class Value, Value (Node::*GET)() const, void (Node::*SET)(Value)>
struct Accessors<GET, SET> {
    static constexpr int NODE_TYPE = Node::NODE_TYPE;

    // The cast isn't checked: the node must be of type NODE_TYPE. A bool comes out as 0 or 1.
    static int Get(const MathContainerNode& node) {
        return static_cast<int>((static_cast<const Node&>(node).*GET)());
    }
    static void Set(MathContainerNode& node, int value) {
        (static_cast<Node&>(node).*SET)(static_cast<Value>(value));
    }
};

// `bare`, `names` and `most` keep their defaults of 0, empty and 0 unless a helper below sets
// them.
template <auto GET, auto SET>
constexpr OMathProperty Property(std::string_view element, OMathProperty::KIND kind) {
    using Access = Accessors<GET, SET>;
    return {Access::NODE_TYPE, element, kind, Access::Get, Access::Set};
}

template <auto GET, auto SET>
constexpr OMathProperty Flag(std::string_view element) {
    OMathProperty property = Property<GET, SET>(element, OMathProperty::FLAG);
    // A flag element without a value turns the flag on.
    property.bare = 1;
    return property;
}

// By default a bare element means code 0, the first of `names`; for m:type that is bar. m:limLoc
// passes DOCUMENT_DEFAULT instead, which is no place in the list.
template <auto GET, auto SET>
constexpr OMathProperty Word(std::string_view element, value_names::ValueNames names,
                             int bare = 0) {
    OMathProperty property = Property<GET, SET>(element, OMathProperty::WORD);
    property.names = names;
    property.bare = bare;
    return property;
}

template <auto GET, auto SET>
constexpr OMathProperty Number(std::string_view element, int most) {
    OMathProperty property = Property<GET, SET>(element, OMathProperty::NUMBER);
    property.most = most;
    return property;
}

// An int holds every code point, as they end at 0x10FFFF. The meaning of a bare element differs by
// node: U+222B for m:nary, but 0, no character, for those of m:d.
template <auto GET, auto SET>
constexpr OMathProperty Character(std::string_view element, char32_t bare) {
    OMathProperty property = Property<GET, SET>(element, OMathProperty::CHARACTER);
    property.bare = static_cast<int>(bare);
    return property;
}

// Folds two fields into one int: a break with alignment 2 gives 3, one with alignment 0 gives 1,
// and no break gives 0.
int GetBoxBreak(const MathContainerNode& node) {
    const auto& box = static_cast<const MathBoxNode&>(node);
    return box.GetBrk() ? 1 + box.GetBreakAlignment() : 0;
}

// Undoes GetBoxBreak: 3 sets a break with alignment 2. For 0 the break goes off, and std::max
// makes the alignment 0 instead of -1.
void SetBoxBreak(MathContainerNode& node, int value) {
    auto& box = static_cast<MathBoxNode&>(node);
    box.SetBrk(value > 0);
    box.SetBreakAlignment(std::max(value - 1, 0));
}

// Makes two template arguments of one name: (MathFNode, FractionType) becomes
// &MathFNode::GetFractionType, &MathFNode::SetFractionType.
#define QRO_ACCESS(Node, Name) &Node::Get##Name, &Node::Set##Name

// Grouped by node type.
constexpr OMathProperty PROPERTIES[] = {
    Word<QRO_ACCESS(MathParaNode, Justification)>("m:jc", value_names::DEFAULT_JUSTIFICATION),

    Word<QRO_ACCESS(MathFNode, FractionType)>("m:type", value_names::FRACTION_TYPE),

    Flag<QRO_ACCESS(MathSSubSupNode, AlignScripts)>("m:alnScr"),

    Flag<QRO_ACCESS(MathRadNode, DegHide)>("m:degHide"),

    Character<QRO_ACCESS(MathNaryNode, Character)>("m:chr", U'\u222B'),
    Word<QRO_ACCESS(MathNaryNode, LimitLocation)>("m:limLoc", value_names::LIMIT_LOCATION,
                                                  OMathProperty::DOCUMENT_DEFAULT),
    Flag<QRO_ACCESS(MathNaryNode, Grow)>("m:grow"),
    Flag<QRO_ACCESS(MathNaryNode, SubHide)>("m:subHide"),
    Flag<QRO_ACCESS(MathNaryNode, SupHide)>("m:supHide"),

    Character<QRO_ACCESS(MathAccNode, Character)>("m:chr", U'\u0302'),

    Character<QRO_ACCESS(MathGroupChrNode, Character)>("m:chr", U'\u23DF'),
    Word<QRO_ACCESS(MathGroupChrNode, Position)>("m:pos", value_names::POSITION),
    Word<QRO_ACCESS(MathGroupChrNode, VerticalJustification)>("m:vertJc", value_names::POSITION),

    Word<QRO_ACCESS(MathBarNode, Position)>("m:pos", value_names::POSITION),

    Flag<QRO_ACCESS(MathBorderBoxNode, HideTop)>("m:hideTop"),
    Flag<QRO_ACCESS(MathBorderBoxNode, HideBottom)>("m:hideBot"),
    Flag<QRO_ACCESS(MathBorderBoxNode, HideLeft)>("m:hideLeft"),
    Flag<QRO_ACCESS(MathBorderBoxNode, HideRight)>("m:hideRight"),
    Flag<QRO_ACCESS(MathBorderBoxNode, StrikeH)>("m:strikeH"),
    Flag<QRO_ACCESS(MathBorderBoxNode, StrikeV)>("m:strikeV"),
    Flag<QRO_ACCESS(MathBorderBoxNode, StrikeBLTR)>("m:strikeBLTR"),
    Flag<QRO_ACCESS(MathBorderBoxNode, StrikeTLBR)>("m:strikeTLBR"),

    Flag<QRO_ACCESS(MathBoxNode, OperatorEmuator)>("m:opEmu"),
    Flag<QRO_ACCESS(MathBoxNode, NoBreak)>("m:noBreak"),
    Flag<QRO_ACCESS(MathBoxNode, Differential)>("m:diff"),
    {MathBoxNode::NODE_TYPE, "m:brk", OMathProperty::LINE_BREAK, GetBoxBreak, SetBoxBreak, 1},
    Flag<QRO_ACCESS(MathBoxNode, Align)>("m:aln"),

    Character<QRO_ACCESS(MathDNode, BegCharacter)>("m:begChr", 0),
    Character<QRO_ACCESS(MathDNode, SepCharacter)>("m:sepChr", 0),
    Character<QRO_ACCESS(MathDNode, EndCharacter)>("m:endChr", 0),
    Flag<QRO_ACCESS(MathDNode, Grow)>("m:grow"),
    Word<QRO_ACCESS(MathDNode, DelimiterShape)>("m:shp", value_names::DELIMITER_SHAPE),

    Word<QRO_ACCESS(MathEqArrNode, BaseJustification)>("m:baseJc", value_names::BASE_JUSTIFICATION),
    Flag<QRO_ACCESS(MathEqArrNode, MaxDistribution)>("m:maxDist"),
    Flag<QRO_ACCESS(MathEqArrNode, ObjDistribution)>("m:objDist"),
    Number<QRO_ACCESS(MathEqArrNode, RowSpaceRule)>("m:rSpRule", LAST_SPACING_RULE),
    Number<QRO_ACCESS(MathEqArrNode, RowSpace)>("m:rSp", ANY),

    Word<QRO_ACCESS(MathMNode, BaseJustification)>("m:baseJc", value_names::BASE_JUSTIFICATION),
    Flag<QRO_ACCESS(MathMNode, HidePlaceHolders)>("m:plcHide"),
    Number<QRO_ACCESS(MathMNode, RowSpaceRule)>("m:rSpRule", LAST_SPACING_RULE),
    Number<QRO_ACCESS(MathMNode, ColumnGapRule)>("m:cGpRule", LAST_SPACING_RULE),
    Number<QRO_ACCESS(MathMNode, RowSpace)>("m:rSp", ANY),
    Number<QRO_ACCESS(MathMNode, ColumnSpace)>("m:cSp", ANY),
    Number<QRO_ACCESS(MathMNode, ColumnGap)>("m:cGp", ANY),

    Flag<QRO_ACCESS(MathPhantNode, Show)>("m:show"),
    Flag<QRO_ACCESS(MathPhantNode, ZeroWidth)>("m:zeroWid"),
    Flag<QRO_ACCESS(MathPhantNode, ZeroAscent)>("m:zeroAsc"),
    Flag<QRO_ACCESS(MathPhantNode, ZeroDescent)>("m:zeroDesc"),
    Flag<QRO_ACCESS(MathPhantNode, Transparent)>("m:transp"),
};

#undef QRO_ACCESS

// GetProperties stops at the first entry of another type, so a type split over two places would
// lose its later entries. The check also fixes the order of the groups to that of the NODE_TYPE
// values; the order within a group it leaves open.
static_assert(std::ranges::is_sorted(PROPERTIES, {}, &OMathProperty::nodeType));

}  // namespace

// The span points into the constant table and stays valid as long as the program runs.
std::span<const OMathProperty> GetProperties(int nodeType) {
    // For a type without entries this is the end of the table; the second search then covers
    // nothing and the span is empty.
    const auto* first = std::ranges::find(PROPERTIES, nodeType, &OMathProperty::nodeType);
    const auto* last =
        std::find_if(first, std::end(PROPERTIES),
                     [&](const OMathProperty& property) { return property.nodeType != nodeType; });
    return {first, last};
}

}  // namespace qro_math_filter
