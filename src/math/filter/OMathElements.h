/*
 * Lists element names as macros that take another macro, X, and expand it once for each entry. X
 * gets the name as it stands in the XML and the same name with a capital letter: for X(fPr, FPr)
 * it can turn the first into the string "fPr" and paste the second to a prefix, as in StartFPr.
 * One list can thus yield table rows, declarations or calls that stay in step with each other. The
 * entries have no separators between them, so X must bring its own comma or semicolon.
 */
#pragma once

// The elements that the math handler reads, with the ends of its operations' names. Readers of
// parts build their tables from these lists.

// A start and an end. The first group has the properties of the objects of an equation.
#define QRO_MATH_PROPERTIES_ELEMENTS(X)                                                         \
    X(accPr, AccPr)                                                                             \
    X(barPr, BarPr) X(borderBoxPr, BorderBoxPr) X(boxPr, BoxPr) X(dPr, DPr) X(eqArrPr, EqArrPr) \
        X(fPr, FPr) X(funcPr, FuncPr) X(groupChrPr, GroupChrPr) X(limLowPr, LimLowPr)           \
            X(limUppPr, LimUppPr) X(mPr, MPr) X(naryPr, NaryPr) X(phantPr, PhantPr)             \
                X(radPr, RadPr) X(sPrePr, SPrePr) X(sSubPr, SSubPr) X(sSubSupPr, SSubSupPr)     \
                    X(sSupPr, SSupPr)

// Some holders of properties stand here as well, such as argPr of arguments, oMathParaPr of
// paragraphs of equations, and mcs, mc and mcPr of matrix columns. An element belongs in just one
// of the three lists, or a table built from all of them would get it twice.
#define QRO_MATH_ELEMENTS(X)                                                                    \
    X(acc, Acc)                                                                                 \
    X(argPr, ArgPr) X(borderBox, BorderBox) X(box, Box) X(d, D) X(deg, Deg) X(den, Den) X(e, E) \
        X(eqArr, EqArr) X(fName, FName) X(func, Func) X(groupChr, GroupChr) X(lim, Lim)         \
            X(limLow, LimLow) X(limUpp, LimUpp) X(m, M) X(mc, Mc) X(mcPr, McPr) X(mcs, Mcs)     \
                X(mr, Mr) X(nary, Nary) X(num, Num) X(oMathParaPr, OMathParaPr) X(phant, Phant) \
                    X(rad, Rad) X(sPre, SPre) X(sSub, SSub) X(sSubSup, SSubSup) X(sSup, SSup)   \
                        X(sub, Sub) X(sup, Sup)

// Only a start.
#define QRO_MATH_EMPTY_ELEMENTS(X)                                                                \
    X(alnScr, AlnScr)                                                                             \
    X(argSz, ArgSz) X(baseJc, BaseJc) X(begChr, BegChr) X(cGp, CGp) X(cGpRule, CGpRule)           \
        X(chr, Chr) X(count, Count) X(cSp, CSp) X(degHide, DegHide) X(diff, Diff)                 \
            X(endChr, EndChr) X(grow, Grow) X(hideBot, HideBot) X(hideLeft, HideLeft)             \
                X(hideRight, HideRight) X(hideTop, HideTop) X(limLoc, LimLoc) X(maxDist, MaxDist) \
                    X(mcJc, McJc) X(noBreak, NoBreak) X(objDist, ObjDist) X(opEmu, OpEmu)         \
                        X(plcHide, PlcHide) X(rSp, RSp) X(rSpRule, RSpRule) X(sepChr, SepChr)     \
                            X(show, Show) X(shp, Shp) X(strikeBLTR, StrikeBLTR)                   \
                                X(strikeH, StrikeH) X(strikeTLBR, StrikeTLBR) X(strikeV, StrikeV) \
                                    X(subHide, SubHide) X(supHide, SupHide) X(transp, Transp)     \
                                        X(vertJc, VertJc) X(zeroAsc, ZeroAsc)                     \
                                            X(zeroDesc, ZeroDesc) X(zeroWid, ZeroWid)
