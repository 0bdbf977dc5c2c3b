/*
 * Supplies the names that OMathConstants looks up by number. The two arrays fill its name tables
 * in the constructor, and GetTag and GetAttr read from those afterwards.
 */
#include "math/filter/OMathConstants.h"

namespace qro_math_filter {

namespace {

// The place of a name, counted from 0, is its number: oMathPara is 0 and f is 3. A name put in
// between would renumber all those behind it, so a new one belongs at the end.
constexpr const char16_t* TAGS[] = {
    u"oMathPara", u"oMathParaPr", u"oMath", u"f", u"fPr", u"num", u"den", u"e", u"sub",
    u"sup", u"sSub", u"sSubPr", u"sSup", u"sSupPr", u"sSubSup", u"sSubSupPr", u"sPre",
    u"sPrePr", u"rad", u"radPr", u"deg", u"degHide", u"nary", u"naryPr", u"chr", u"limLoc",
    u"subHide", u"supHide", u"grow", u"acc", u"accPr", u"limLow", u"limLowPr", u"limUpp",
    u"limUppPr", u"lim", u"groupChr", u"groupChrPr", u"pos", u"vertJc", u"bar", u"barPr",
    u"borderBox", u"borderBoxPr", u"hideBot", u"hideLeft", u"hideRight", u"hideTop",
    u"strikeBLTR", u"strikeH", u"strikeTLBR", u"strikeV", u"func", u"funcPr", u"fName",
    u"box", u"boxPr", u"aln", u"brk", u"diff", u"noBreak", u"opEmu", u"d", u"dPr",
    u"begChr", u"endChr", u"sepChr", u"shp", u"eqArr", u"eqArrPr", u"baseJc", u"maxDist",
    u"objDist", u"rSp", u"rSpRule", u"m", u"mPr", u"mr", u"cGp", u"cGpRule", u"cSp",
    u"plcHide", u"mcs", u"mc", u"mcPr", u"count", u"mcJc", u"alnScr", u"jc", u"phant",
    u"phantPr", u"show", u"transp", u"zeroAsc", u"zeroDesc", u"zeroWid", u"argPr", u"argSz",
    u"lit", u"nor", u"scr", u"sty", u"mathPr", u"brkBin", u"brkBinSub", u"defJc",
    u"dispDef", u"interSp", u"intLim", u"intraSp", u"lMargin", u"mathFont", u"naryLim",
    u"postSp", u"preSp", u"rMargin", u"smallFrac", u"wrapIndent", u"wrapRight",
};

// The null entry holds place 0, so that val lands on 1, the number that ATTR_VAL has.
constexpr const char16_t* ATTRIBUTES[] = {nullptr, u"val"};

}  // namespace

OMathConstants::OMathConstants() : tags_(TAGS), attributes_(ATTRIBUTES) {}

}  // namespace qro_math_filter
