/*
 * Holds the builders of both flavours and a cache of what they built. Get looks into the cache
 * under a mutex; on a miss FindBuilder chooses a function with the help of the sorted preset
 * tables, which fills an empty geometry that Get then keeps. Callers with the same type and
 * flavour receive the same object, so a change to it would show in each shape that uses it. CUSTOM
 * goes past both the cache and the mutex. FindPreset uses neither of them and needs no instance.
 */
#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <utility>

#include "base/NonCopyable.h"
#include "drawing/model/ShapeValue.h"
#include "drawing/presets/Preset.h"

namespace qro_drawing {

// A declaration is enough here, as the header only names pointers to it. Code that makes or fills
// a geometry, as Get does, needs GeometryProperties.h.
class GeometryProperties;

// Gives shape types their outlines. Every type has one geometry in VML and one in DrawingML, which
// are built when they are first asked for and then shared. Any thread may ask.
class GeometryFactory : public qro_base::NonCopyable {
public:
    // Never deleted, since threads may outlive the end of the program.
    static GeometryFactory* GetInstance();

    // Never null. The geometry of a preset stays and must not be changed, while CUSTOM gives a new,
    // empty one each time, which is the caller's.
    std::shared_ptr<GeometryProperties> Get(ShapeValue::ShapeType type, bool vml);

    // Null when the type is unknown, or has nothing to give in VML or in DrawingML.
    static const Preset* FindPreset(ShapeValue::ShapeType type, bool vml);

    // Fill an empty geometry. Their names are those of the presets, which for VML and DrawingML
    // may differ.
    using Builder = void(GeometryProperties* geometry);
    // clang-format off
    static Builder CreateAccentBorderCallout1Vml, CreateAccentBorderCallout2Vml,
        CreateAccentBorderCallout3Vml, CreateAccentBorderCallout90Vml, CreateAccentCallout1Vml,
        CreateAccentCallout2Vml, CreateAccentCallout3Vml, CreateAccentCallout90Vml, CreateArcVml,
        CreateArrowVml, CreateBentArrowVml, CreateBentConnector2Vml, CreateBentConnector3Vml,
        CreateBentConnector4Vml, CreateBentConnector5Vml, CreateBentUpArrowVml, CreateBevelVml,
        CreateBlockArcVml, CreateBorderCallout1Vml, CreateBorderCallout2Vml,
        CreateBorderCallout3Vml, CreateBorderCallout90Vml, CreateBracePairVml, CreateBracketPairVml,
        CreateCallout1Vml, CreateCallout2Vml, CreateCallout3Vml, CreateCallout90Vml, CreateCanVml,
        CreateChevronVml, CreateCircularArrowVml, CreateCloudCalloutVml, CreateCubeVml,
        CreateCurvedConnector2Vml, CreateCurvedConnector3Vml, CreateCurvedConnector4Vml,
        CreateCurvedConnector5Vml, CreateCurvedDownArrowVml, CreateCurvedLeftArrowVml,
        CreateCurvedRightArrowVml, CreateCurvedUpArrowVml, CreateDiamondVml, CreateDonutVml,
        CreateDoubleWaveVml, CreateDownArrowCalloutVml, CreateDownArrowVml, CreateEllipseRibbon2Vml,
        CreateEllipseRibbonVml, CreateEllipseVml, CreateFlowChartAlternateProcessVml,
        CreateFlowChartCollateVml, CreateFlowChartConnectorVml, CreateFlowChartDecisionVml,
        CreateFlowChartDelayVml, CreateFlowChartDisplayVml, CreateFlowChartDocumentVml,
        CreateFlowChartExtractVml, CreateFlowChartInputOutputVml, CreateFlowChartInternalStorageVml,
        CreateFlowChartMagneticDiskVml, CreateFlowChartMagneticDrumVml,
        CreateFlowChartMagneticTapeVml, CreateFlowChartManualInputVml,
        CreateFlowChartManualOperationVml, CreateFlowChartMergeVml, CreateFlowChartMultidocumentVml,
        CreateFlowChartOffpageConnectorVml, CreateFlowChartOnlineStorageVml, CreateFlowChartOrVml,
        CreateFlowChartPredefinedProcessVml, CreateFlowChartPreparationVml,
        CreateFlowChartProcessVml, CreateFlowChartPunchedCardVml, CreateFlowChartPunchedTapeVml,
        CreateFlowChartSortVml, CreateFlowChartSummingJunctionVml, CreateFlowChartTerminatorVml,
        CreateFoldedCornerVml, CreateHeartVml, CreateHexagonVml, CreateHomePlateVml,
        CreateHorizontalScrollVml, CreateIrregularSeal1Vml, CreateIrregularSeal2Vml,
        CreateIsocelesTriangleVml, CreateLeftArrowCalloutVml, CreateLeftArrowVml,
        CreateLeftBraceVml, CreateLeftBracketVml, CreateLeftRightArrowCalloutVml,
        CreateLeftRightArrowVml, CreateLeftRightUpArrowVml, CreateLeftUpArrowVml,
        CreateLightningBoltVml, CreateLineVml, CreateMoonVml, CreateNoSmokingVml,
        CreateNotchedRightArrowVml, CreateOctagonVml, CreateParallelogramVml, CreatePentagonVml,
        CreatePlaqueVml, CreatePlusVml, CreateQuadArrowCalloutVml, CreateQuadArrowVml,
        CreateRectVml, CreateRibbon2Vml, CreateRibbonVml, CreateRightArrowCalloutVml,
        CreateRightBraceVml, CreateRightBracketVml, CreateRightTriangleVml, CreateSeal16Vml,
        CreateSeal24Vml, CreateSeal32Vml, CreateSeal4Vml, CreateSeal8Vml, CreateSmileyFaceVml,
        CreateStarVml, CreateStraightConnector1Vml, CreateStripedRightArrowVml, CreateSunVml,
        CreateTextArchUpCurveVml, CreateTextCanUpVml, CreateTextCascadeDownVml,
        CreateTextChevronInvertedVml, CreateTextChevronVml, CreateTextCurveUpVml,
        CreateTextDeflateBottomVml, CreateTextDeflateVml, CreateTextFadeUpVml,
        CreateTextPlainTextVml, CreateTextRingInsideVml, CreateTextRingOutsideVml,
        CreateTextSlantUpVml, CreateTextStopVml, CreateTextTriangleInvertedVml,
        CreateTextTriangleVml, CreateTextWave1Vml, CreateTextWave3Vml, CreateTextWave4Vml,
        CreateTrapezoidVml, CreateUpArrowCalloutVml, CreateUpArrowVml, CreateUpDownArrowCalloutVml,
        CreateUpDownArrowVml, CreateUturnArrowVml, CreateVerticalScrollVml, CreateWaveVml,
        CreateWedgeEllipseCalloutVml, CreateWedgeRRectCalloutVml, CreateWedgeRectCalloutVml;

    // The DrawingML builders, without a suffix, while those above end in Vml. The lists don't
    // match one to one: CreateGear6 and CreateMathPlus have no VML partner, and VML has a
    // CreateStarVml where this list has CreateStar4 to CreateStar32. Builder is a function type,
    // which can declare a function but not define one, so a definition has to spell out its
    // parameter. Get holds mutex_ while it runs a builder, so a builder must not call Get for a
    // preset type: that would lock the same mutex twice. The geometry passed in stays the property
    // of Get.
    static Builder CreateAccentBorderCallout1, CreateAccentBorderCallout2,
        CreateAccentBorderCallout3, CreateAccentCallout1, CreateAccentCallout2,
        CreateAccentCallout3, CreateActionButtonBackPrevious, CreateActionButtonBeginning,
        CreateActionButtonBlank, CreateActionButtonDocument, CreateActionButtonEnd,
        CreateActionButtonForwardNext, CreateActionButtonHelp, CreateActionButtonHome,
        CreateActionButtonInformation, CreateActionButtonMovie, CreateActionButtonReturn,
        CreateActionButtonSound, CreateArc, CreateBentArrow, CreateBentConnector2,
        CreateBentConnector3, CreateBentConnector4, CreateBentConnector5, CreateBentUpArrow,
        CreateBevel, CreateBlockArc, CreateBorderCallout1, CreateBorderCallout2,
        CreateBorderCallout3, CreateBracePair, CreateBracketPair, CreateCallout1, CreateCallout2,
        CreateCallout3, CreateCan, CreateChartPlus, CreateChartStar, CreateChartX, CreateChevron,
        CreateChord, CreateCircularArrow, CreateCloud, CreateCloudCallout, CreateCorner,
        CreateCornerTabs, CreateCube, CreateCurvedConnector2, CreateCurvedConnector3,
        CreateCurvedConnector4, CreateCurvedConnector5, CreateCurvedDownArrow,
        CreateCurvedLeftArrow, CreateCurvedRightArrow, CreateCurvedUpArrow, CreateDecagon,
        CreateDiagStripe, CreateDiamond, CreateDodecagon, CreateDonut, CreateDoubleWave,
        CreateDownArrow, CreateDownArrowCallout, CreateEllipse, CreateEllipseRibbon,
        CreateEllipseRibbon2, CreateFlowChartAlternateProcess, CreateFlowChartCollate,
        CreateFlowChartConnector, CreateFlowChartDecision, CreateFlowChartDelay,
        CreateFlowChartDisplay, CreateFlowChartDocument, CreateFlowChartExtract,
        CreateFlowChartInputOutput, CreateFlowChartInternalStorage, CreateFlowChartMagneticDisk,
        CreateFlowChartMagneticDrum, CreateFlowChartMagneticTape, CreateFlowChartManualInput,
        CreateFlowChartManualOperation, CreateFlowChartMerge, CreateFlowChartMultidocument,
        CreateFlowChartOfflineStorage, CreateFlowChartOffpageConnector,
        CreateFlowChartOnlineStorage, CreateFlowChartOr, CreateFlowChartPredefinedProcess,
        CreateFlowChartPreparation, CreateFlowChartProcess, CreateFlowChartPunchedCard,
        CreateFlowChartPunchedTape, CreateFlowChartSort, CreateFlowChartSummingJunction,
        CreateFlowChartTerminator, CreateFoldedCorner, CreateFrame, CreateFunnel, CreateGear6,
        CreateGear9, CreateHalfFrame, CreateHeart, CreateHeptagon, CreateHexagon, CreateHomePlate,
        CreateHorizontalScroll, CreateIrregularSeal1, CreateIrregularSeal2, CreateLeftArrow,
        CreateLeftArrowCallout, CreateLeftBrace, CreateLeftBracket, CreateLeftCircularArrow,
        CreateLeftRightArrow, CreateLeftRightArrowCallout, CreateLeftRightCircularArrow,
        CreateLeftRightRibbon, CreateLeftRightUpArrow, CreateLeftUpArrow, CreateLightningBolt,
        CreateLine, CreateLineInv, CreateMathDivide, CreateMathEqual, CreateMathMinus,
        CreateMathMultiply, CreateMathNotEqual, CreateMathPlus, CreateMoon, CreateNoSmoking,
        CreateNonIsoscelesTrapezoid, CreateNotchedRightArrow, CreateOctagon, CreateParallelogram,
        CreatePentagon, CreatePie, CreatePieWedge, CreatePlaque, CreatePlaqueTabs, CreatePlus,
        CreateQuadArrow, CreateQuadArrowCallout, CreateRect, CreateRibbon, CreateRibbon2,
        CreateRightArrow, CreateRightArrowCallout, CreateRightBrace, CreateRightBracket,
        CreateRound1Rect, CreateRound2DiagRect, CreateRound2SameRect, CreateRoundRect,
        CreateRtTriangle, CreateSmileyFace, CreateSnip1Rect, CreateSnip2DiagRect,
        CreateSnip2SameRect, CreateSnipRoundRect, CreateSquareTabs, CreateStar10, CreateStar12,
        CreateStar16, CreateStar24, CreateStar32, CreateStar4, CreateStar5, CreateStar6,
        CreateStar7, CreateStar8, CreateStraightConnector1, CreateStripedRightArrow, CreateSun,
        CreateSwooshArrow, CreateTeardrop, CreateTrapezoid, CreateTriangle, CreateUpArrow,
        CreateUpArrowCallout, CreateUpDownArrow, CreateUpDownArrowCallout, CreateUturnArrow,
        CreateVerticalScroll, CreateWave, CreateWedgeEllipseCallout, CreateWedgeRectCallout,
        CreateWedgeRoundRectCallout;
    // clang-format on

private:
    // Private, so that GetInstance is the place where the factory is made. A second factory would
    // have its own presets_, and shapes of one type would no longer share a geometry.
    GeometryFactory();
    // Private too, so that outside code can't delete the factory through the pointer that
    // GetInstance hands out.
    ~GeometryFactory() override;

    // Sorted by type.
    static std::span<const Preset> GetVmlPresets();
    // FindPreset halves its way through either table, so an entry out of order may be missed and
    // its type treated as unknown. It also returns a pointer into the table, so the span has to
    // refer to storage that outlives the call, not to a local array. Of two entries with the same
    // type, the first is found.
    static std::span<const Preset> GetDrawingMLPresets();
    // Tries the wanted flavour first, and the other one only to tell two failures apart. A type in
    // the wanted table gives the builder of its entry. One that just the other table has gives
    // null, for which Get keeps an empty geometry. One that neither has gives the rectangle of the
    // wanted flavour, so that an unknown type still has an outline. Get answers CUSTOM before it
    // comes here.
    static Builder* FindBuilder(ShapeValue::ShapeType type, bool vml);

    // Guards presets_ and stays locked while a builder runs. When two threads ask for the same new
    // type at once, the second waits and finds the finished geometry; threads that ask for other
    // preset types wait as well. It doesn't guard a geometry that has been handed out, which is
    // why that must stay unchanged.
    std::mutex mutex_;
    // The key is the type and whether it is VML, so {type, true} and {type, false} are two entries
    // with separate geometries. Looking up a new key adds a null entry, which Get fills after the
    // build. Get removes no entries, so a geometry is kept even when no shape uses it any more.
    std::map<std::pair<ShapeValue::ShapeType, bool>, std::shared_ptr<GeometryProperties>> presets_;
};

}  // namespace qro_drawing
