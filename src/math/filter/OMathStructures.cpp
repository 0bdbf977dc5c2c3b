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

template <typename Node>
MathContainerNode* Create() {
    return new Node(-1);
}

template <typename Node>
constexpr OMathStructure Structure(std::string_view element, std::string_view properties = {}) {
    return {Node::NODE_TYPE, element, properties, Create<Node>};
}

constexpr OMathStructure STRUCTURES[] = {
    Structure<MathParaNode>("m:oMathPara", "m:oMathParaPr"),
    Structure<MathNode>("m:oMath"),
    Structure<MathFNode>("m:f", "m:fPr"),
    Structure<MathNumNode>("m:num"),
    Structure<MathDenNode>("m:den"),
    Structure<MathENode>("m:e"),
    Structure<MathSubNode>("m:sub"),
    Structure<MathSupNode>("m:sup"),
    Structure<MathSSubNode>("m:sSub", "m:sSubPr"),
    Structure<MathSSupNode>("m:sSup", "m:sSupPr"),
    Structure<MathSSubSupNode>("m:sSubSup", "m:sSubSupPr"),
    Structure<MathSPreNode>("m:sPre", "m:sPrePr"),
    Structure<MathRadNode>("m:rad", "m:radPr"),
    Structure<MathDegNode>("m:deg"),
    Structure<MathNaryNode>("m:nary", "m:naryPr"),
    Structure<MathAccNode>("m:acc", "m:accPr"),
    Structure<MathLimLowNode>("m:limLow", "m:limLowPr"),
    Structure<MathLimUppNode>("m:limUpp", "m:limUppPr"),
    Structure<MathLimNode>("m:lim"),
    Structure<MathGroupChrNode>("m:groupChr", "m:groupChrPr"),
    Structure<MathBarNode>("m:bar", "m:barPr"),
    Structure<MathBorderBoxNode>("m:borderBox", "m:borderBoxPr"),
    Structure<MathFuncNode>("m:func", "m:funcPr"),
    Structure<MathFNameNode>("m:fName"),
    Structure<MathBoxNode>("m:box", "m:boxPr"),
    Structure<MathDNode>("m:d", "m:dPr"),
    Structure<MathEqArrNode>("m:eqArr", "m:eqArrPr"),
    Structure<MathMNode>("m:m", "m:mPr"),
    Structure<MathMrNode>("m:mr"),
    Structure<MathPhantNode>("m:phant", "m:phantPr"),
};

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

bool IsNamed(std::string_view name, std::u16string_view localName) {
    return std::ranges::equal(name.substr(name.find(':') + 1), localName);
}

}  // namespace qro_math_filter
