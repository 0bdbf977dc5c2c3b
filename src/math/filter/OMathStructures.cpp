/*
 * Lists the kinds of equation nodes with their elements, the children they must have and a
 * function that makes the node. Both FindStructure functions search this one constant table, by
 * local name when an element is at hand and by node type when a node is. They return pointers into
 * the table, which stay valid and aren't the caller's to delete.
 */
#include "math/filter/OMathStructures.h"

#include <algorithm>
#include <iterator>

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
#include "math/model/MathPlainNodes.h"
#include "math/model/MathRadNode.h"
#include "math/model/MathSSubSupNode.h"

namespace qro_math_filter {

using namespace qro_math;

namespace {

// Gives each node class a plain function that the table can point to. The node comes from new, and
// whoever calls `create` owns it.
template <typename Node>
MathContainerNode* Create() {
    return new Node(-1);
}

using Arguments = std::array<int, 3>;

// Arguments left out become 0, so {NUM, DEN} is stored as NUM, DEN, 0, and a structure without any
// has three zeros.
template <typename Node>
constexpr OMathStructure Structure(std::string_view element, std::string_view properties = {},
                                   const Arguments& arguments = {}) {
    return {Node::NODE_TYPE, element, properties, Create<Node>, arguments};
}

// Short names for the node types that appear as required children below.
constexpr int NUM = MathNumNode::NODE_TYPE;
constexpr int DEN = MathDenNode::NODE_TYPE;
constexpr int E = MathENode::NODE_TYPE;
constexpr int SUB = MathSubNode::NODE_TYPE;
constexpr int SUP = MathSupNode::NODE_TYPE;
constexpr int DEG = MathDegNode::NODE_TYPE;
constexpr int LIM = MathLimNode::NODE_TYPE;
constexpr int FNAME = MathFNameNode::NODE_TYPE;
constexpr int MR = MathMrNode::NODE_TYPE;

// The order of the arguments is that of the children in the element and differs between similar
// kinds: m:sSubSup has its base first, while m:sPre and m:nary have it last. No element and no
// properties name appears twice, so the place of an entry doesn't affect a search by name.
constexpr OMathStructure STRUCTURES[] = {
    Structure<MathParaNode>("m:oMathPara", "m:oMathParaPr"),
    Structure<MathNode>("m:oMath"),
    Structure<MathFNode>("m:f", "m:fPr", {NUM, DEN}),
    Structure<MathNumNode>("m:num"),
    Structure<MathDenNode>("m:den"),
    Structure<MathENode>("m:e"),
    Structure<MathSubNode>("m:sub"),
    Structure<MathSupNode>("m:sup"),
    Structure<MathSSubNode>("m:sSub", "m:sSubPr", {E, SUB}),
    Structure<MathSSupNode>("m:sSup", "m:sSupPr", {E, SUP}),
    Structure<MathSSubSupNode>("m:sSubSup", "m:sSubSupPr", {E, SUB, SUP}),
    Structure<MathSPreNode>("m:sPre", "m:sPrePr", {SUB, SUP, E}),
    Structure<MathRadNode>("m:rad", "m:radPr", {DEG, E}),
    Structure<MathDegNode>("m:deg"),
    Structure<MathNaryNode>("m:nary", "m:naryPr", {SUB, SUP, E}),
    Structure<MathAccNode>("m:acc", "m:accPr", {E}),
    Structure<MathLimLowNode>("m:limLow", "m:limLowPr", {E, LIM}),
    Structure<MathLimUppNode>("m:limUpp", "m:limUppPr", {E, LIM}),
    Structure<MathLimNode>("m:lim"),
    Structure<MathGroupChrNode>("m:groupChr", "m:groupChrPr", {E}),
    Structure<MathBarNode>("m:bar", "m:barPr", {E}),
    Structure<MathBorderBoxNode>("m:borderBox", "m:borderBoxPr", {E}),
    Structure<MathFuncNode>("m:func", "m:funcPr", {FNAME, E}),
    Structure<MathFNameNode>("m:fName"),
    Structure<MathBoxNode>("m:box", "m:boxPr", {E}),
    Structure<MathDNode>("m:d", "m:dPr", {E}),
    Structure<MathEqArrNode>("m:eqArr", "m:eqArrPr", {E}),
    Structure<MathMNode>("m:m", "m:mPr", {MR}),
    Structure<MathMrNode>("m:mr", "", {E}),
    Structure<MathPhantNode>("m:phant", "m:phantPr", {E}),
};

// Turns the end of the table, which must not be read, into null.
const OMathStructure* Find(auto matches) {
    const auto* found = std::ranges::find_if(STRUCTURES, matches);
    return found == std::end(STRUCTURES) ? nullptr : found;
}

}  // namespace

const OMathStructure* FindStructure(std::u16string_view localName) {
    return Find(
        [&](const OMathStructure& structure) { return IsNamed(structure.element, localName); });
}

const OMathStructure* FindStructure(int nodeType) {
    return Find([&](const OMathStructure& structure) { return structure.nodeType == nodeType; });
}

// Compares without the prefix: "m:rad" has its colon at 1, so the rest from 2 on, "rad", is
// compared. Without a colon, find gives npos, npos + 1 wraps to 0 and the whole name counts.
// Lengths must agree too, so "m:m" doesn't match "mr".
bool IsNamed(std::string_view name, std::u16string_view localName) {
    return std::ranges::equal(name.substr(name.find(':') + 1), localName);
}

}  // namespace qro_math_filter
