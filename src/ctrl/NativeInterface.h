#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <new>
#include <string>
#include <utility>
#include <vector>

#include "common/shapes/RectAlignmentValue.h"
#include "ctrl/actions/IActionListener.h"
#include "ctrl/actions/PackParams.h"
#include "ctrl/filter/IFilterListener.h"

namespace qro_base {
class IResourceLoader;
}
namespace qro_common {
class Color;
struct Position;
}  // namespace qro_common
namespace qro_renderer {
class Canvas;
}

namespace qro_ctrl {

class ActionContext;
class INativeEventNotifier;
class SessionLease;
class ModuleNativeInterface;

// The host's one entrance to what all kinds of documents have in common. It sends commands to the
// module of a document, and tells the host what actions, filters and workers report.
//
// Modules are registered before the first command, by their module type. A command for a document
// or a module that doesn't exist changes nothing and answers false, 0 or null.
class NativeInterface : public IActionListener, public qro_filter::IFilterListener {
public:
    NativeInterface();
    NativeInterface(const NativeInterface&) = delete;
    NativeInterface& operator=(const NativeInterface&) = delete;

    // A new loader that the caller owns; null when the platform has none.
    virtual qro_base::IResourceLoader* CreateResourceLoader() = 0;

    // The cells of a chart's table, row by row.
    using ChartData = std::vector<std::vector<std::string>>;

    // Modules. The interface owns what is registered until it is deregistered; an entry that is
    // replaced is neither deleted nor detached.

    void RegisterActionContext(int type, ActionContext* context);
    ActionContext* DeregisterActionContext(int type);
    ActionContext* GetActionContext(int type) const;
    void RegisterModuleNativeInterface(int type, ModuleNativeInterface* facade);
    ModuleNativeInterface* DeregisterModuleNativeInterface(int type);
    ModuleNativeInterface* GetModuleNativeInterface(int type) const;
    // Closes the documents that are still open and deletes all modules. The last call.
    void Exit();

    // Belongs to the platform; null until the host can be reached.
    INativeEventNotifier* GetEventNotifier() const { return notifier_; }
    void SetEventNotifier(INativeEventNotifier* notifier) { notifier_ = notifier; }

    // The interface alone, for commands that have no document yet.
    ActionListeners& GetActionListeners() { return listeners_; }
    // The listeners of a document; the interface alone when it isn't open.
    ActionListeners& GetActionListeners(ActionContext& context, int docId);

    // Runs an action of a module on a document: the document id becomes parameter 0, the values
    // follow in their order.
    template <typename... Values>
    bool Run(int type, unsigned int actionId, int docId, const Values&... values) {
        try {
            qro_common::Params params = packParams(docId, values...);
            return RunAction(type, actionId, docId, params);
        } catch (const std::bad_alloc&) {
            TellMemoryShort(docId);
            return false;
        }
    }

    // Settings of the process.

    // How many imports have ended, successfully or not.
    int GetDocumentOpenCount() const { return documentOpenCount_; }
    void ToggleOverwriteMode();
    bool IsOverwriteMode() const;
    void SetInputLanguage(const std::string& languageTag);
    void SetInputLanguageCode(unsigned short languageId);

    // Commands that carry a document through its life.

    // The new document's id reaches the host with event 44. Null strings count as empty.
    void Open(int type, const char* path, const char* password, int fileType,
              const char* textEncoding, const char* storageFolder, bool async);
    void Save(int type, int docId, const char* path, int format);
    void Close(int type, int docId);
    bool Password(int type, int docId, const std::u16string& password, int mode);
    // In pixels.
    bool Draw(int type, int docId, qro_renderer::Canvas& canvas, float clipX, float clipY,
              float clipWidth, float clipHeight, float viewWidth, float viewHeight);
    bool MoveBy(int type, int docId, float dx, float dy);
    bool MoveTo(int type, int docId, float x, float y);
    bool InformPosition(int type, int docId, float x, float y, bool first, bool second, bool third);
    bool SelectPosition(int type, int docId);
    bool ChangeZoom(int type, int docId, float zoom);
    // The list starts with the document id and a pointer to the number of the source. For text that
    // the host gives, the text and its length follow.
    bool PasteContents(int type, qro_common::Params& params);
    // Tells all open documents.
    void OnSizeChanged(int width, int height);

    // Commands that all kinds of documents share. What a kind doesn't know answers false, as does
    // what can't be done now.

    // Text.

    bool InsertText(int type, int docId, const std::u16string& text);
    bool RemoveText(int type, int docId);
    // At least one step; the flag scrolls to the place.
    bool Undo(int type, int docId, int count, bool moveCaret);
    bool Redo(int type, int docId, int count, bool moveCaret);
    bool CopyContents(int type, int docId);
    bool CutContents(int type, int docId);

    // Character formats. Colours are 0xRRGGBB, sizes points, spacing and position twips, widths
    // percent.
    bool ChangeBold(int type, int docId, bool on);
    bool ChangeItalic(int type, int docId, bool on);
    bool ChangeUnderline(int type, int docId, int kind, bool automaticColor, int color);
    bool ChangeVertAlign(int type, int docId, int alignment);
    bool ChangeAllCaps(int type, int docId, bool on);
    bool ChangeSmallCaps(int type, int docId, bool on);
    bool ChangeStrike(int type, int docId, bool on);
    bool ChangeDoubleStrike(int type, int docId, bool on);
    bool ChangeOutline(int type, int docId, bool on);
    bool ChangeShadow(int type, int docId, bool on);
    bool ChangeEmboss(int type, int docId, bool on);
    bool ChangeEmphasis(int type, int docId, int mark);
    bool ChangeImprint(int type, int docId, bool on);
    bool ChangeFontColor(int type, int docId, bool automatic, int color);
    bool ChangeHighlightColor(int type, int docId, int paletteIndex);
    bool ChangeFontName(int type, int docId, const std::string& name);
    bool ChangeFontSize(int type, int docId, float size);
    bool IncreaseFontSize(int type, int docId, float maximum);
    bool DecreaseFontSize(int type, int docId, float minimum);
    bool ChangeFontSpacing(int type, int docId, int spacing);
    bool IncreaseFontSpacing(int type, int docId, int maximum);
    bool DecreaseFontSpacing(int type, int docId, int minimum);
    bool ChangeFontPosition(int type, int docId, int position);
    bool IncreaseFontPosition(int type, int docId, int maximum);
    bool DecreaseFontPosition(int type, int docId, int minimum);
    bool ChangeFontWidth(int type, int docId, int width);
    bool IncreaseFontWidth(int type, int docId, int maximum);
    bool DecreaseFontWidth(int type, int docId, int minimum);
    bool CopyFormat(int type, int docId);
    bool PasteFormat(int type, int docId);

    // Paragraph formats. Spacing is twips, or hundredths of a line; automatic is 0 or 1.
    bool ChangeParagraphAlign(int type, int docId, int alignment);
    bool ChangeParagraphDirection(int type, int docId, bool rightToLeft);
    bool ChangeParagraphSpacingAfter(int type, int docId, int spacing, int lines, int automatic);
    bool ChangeParagraphSpacingBefore(int type, int docId, int spacing, int lines, int automatic);
    bool ChangeParagraphSpacingLine(int type, int docId, int spacing, int rule);
    // In steps of 10 points; -32768 leaves an indent as it is.
    bool ChangeMargin(int type, int docId, int left, int right, int firstLine);
    bool Indent(int type, int docId);
    bool Outdent(int type, int docId);

    // Selection and view.
    bool SelectWord(int type, int docId);
    bool SelectParagraph(int type, int docId);
    bool SelectAll(int type, int docId);
    bool Navigate(int type, int docId, int key, bool extend, bool byWord);
    // The so-and-so-many-th page, section, note or comment, counted as the mode says.
    bool GoToWhatNumber(int type, int docId, int what, int number, int mode);
    // A bit for each kind of mark.
    bool ChangeDisplayFormattingMarks(int type, int docId, int marks);

    // Shapes and pictures. Ink points are pixels, sizes of pictures twips.
    bool InsertPicture(int type, int docId, const std::string& path, int width, int height);
    bool ChangePicture(int type, int docId, const std::string& path);
    bool InsertAutoShape(int type, int docId, int shapeType, int textDirection);
    // The number comes back to the host when the chart's shape is there.
    bool InsertChart(int type, int docId, int chart);
    bool InsertScribbleShape(int type, int docId, float x, float y, const std::string& ink,
                             int capStyle);
    bool InsertScribbleShapeEx(int type, int docId, float x, float y, const std::string& ink,
                               int capStyle, int shapeType, float rotation, bool flip,
                               bool startArrow, bool endArrow, int arrowKind);
    // These take the shape that is selected.
    bool AddTextInShape(int type, int docId);
    bool EditTextInShape(int type, int docId);
    // 1 aligns with the margins, other values with the page.
    bool AlignShape(int type, int docId, int alignment, int relativeTo);
    bool DistributeShape(int type, int docId, int kind);
    bool ChangeShapeLockAspectRatio(int type, int docId, bool lock);
    bool ChangeShapeStyle(int type, int docId, int style);
    bool ChangeShapePresetStyle(int type, int docId, int style);

    // Fills and lines of shapes. Colours are ARGB, 0 for none; angles are 60000ths of a degree,
    // line widths points.
    bool ChangeShapeFillColor(int type, int docId, int color);
    bool ChangeShapeFillGradient(int type, int docId, int gradientType, int angle, bool scaled,
                                 int flip, bool rotateWithShape, int stops);
    bool ChangeShapeFillGradientByIndex(int type, int docId, int gradientType, int angle,
                                        int scaled, bool flip, int rotateWithShape, bool stops);
    bool ChangeShapeFillGradientByIndexEx(int type, int docId, int gradientType, int preset);
    bool ChangeShapeFillLinearGradient(int type, int docId, int angle, bool scaled);
    bool ChangeShapeFillGradientStopsByIndex(int type, int docId, int stops);
    bool ChangeShapeFillImage(int type, int docId, const std::string& path);
    bool ClearShapeFill(int type, int docId);
    bool ChangeShapeLineColor(int type, int docId, int color);
    bool ChangeShapeLineWidth(int type, int docId, float width);
    bool ChangeShapeLineStyle(int type, int docId, int dash, int cap, int join);
    bool ChangeShapeLineEnd(int type, int docId, int startArrow, int endArrow);
    bool ChangeShapeLineStartArrow(int type, int docId, int arrow, int length, int width);
    bool ChangeShapeLineEndArrow(int type, int docId, int arrow, int length, int width);
    bool ChangeShapeLinePairArrow(int type, int docId, int startArrow, int startLength,
                                  int startWidth, int endArrow, int endLength, int endWidth);
    bool ChangeShapeLineGradient(int type, int docId, int gradientType, int angle, bool scaled,
                                 int flip, bool rotateWithShape, int stops);
    bool ChangeShapeLineGradientByIndex(int type, int docId, int gradientType, int preset);
    bool ChangeShapeLineLinearGradient(int type, int docId, int angle, bool scaled);
    bool ChangeShapeLineGradientStopsByIndex(int type, int docId, int stops);
    bool ClearShapeLine(int type, int docId);

    // Effects of shapes; lengths are EMU.
    bool ChangeShapeInnerShadow(int type, int docId, const qro_common::Color& color,
                                int64_t blurRadius, int64_t distance, int direction);
    bool ChangeShapeOuterShadow(int type, int docId, const qro_common::Color& color,
                                int64_t blurRadius, int64_t distance, int direction,
                                float verticalScale, int horizontalSkew,
                                qro_common::RectAlignmentValue::Alignment alignment,
                                bool rotateWithShape);
    bool ChangeShapeGlow(int type, int docId, const qro_common::Color& color, int64_t radius);
    bool ChangeShapeReflection(int type, int docId, float endAlpha, float endPosition,
                               int64_t distance);
    bool ChangeShapeSoftEdge(int type, int docId, int64_t radius);
    bool ClearShapeInnerShadow(int type, int docId);
    bool ClearShapeOuterShadow(int type, int docId);
    bool ClearShapeGlow(int type, int docId);
    bool ClearShapeReflection(int type, int docId);
    bool ClearShapeSoftEdge(int type, int docId);
    bool ClearShapeBevel(int type, int docId);
    // These take an effect from its gallery; see ShapeEffectUtil.
    bool ChangeShapeInnerShadowByIndex(int type, int docId, int index);
    bool ChangeShapeOuterShadowByIndex(int type, int docId, int index);
    bool ChangeShapeGlowByIndex(int type, int docId, int index);
    bool ChangeShapeReflectionByIndex(int type, int docId, int index);
    bool ChangeShapeSoftEdgeByIndex(int type, int docId, int index);
    bool ChangeShapeTopBevelByIndex(int type, int docId, int index);
    bool ChangeShapeBottomBevelByIndex(int type, int docId, int index);

    // Effects of pictures. Colours are ARGB.
    bool ChangeImageEffect(int type, int docId, int effect, int value);
    bool ChangeImageStyle(int type, int docId, int style);
    // Fractions of the picture's size.
    bool ChangeImageSourceRectangle(int type, int docId, float top, float left, float bottom,
                                    float right, bool keepOutOfUndo);
    bool ChangeImageEffectsGrayscale(int type, int docId);
    bool ChangeImageEffectsBiLevel(int type, int docId, float threshold);
    bool ChangeImageEffectsBiLevelDefault(int type, int docId);
    bool ChangeImageEffectsDuotone(int type, int docId, int first, int second);
    bool ChangeImageEffectsSepia(int type, int docId);
    // From the gallery of ShapeUIUtil.
    bool ChangeImageEffectsDuotoneByIndex(int type, int docId, int index);
    bool ChangeImageEffectsLuminance(int type, int docId, float brightness, float contrast);
    bool ClearImageEffects(int type, int docId);
    bool CompressPictures(int type, int docId, bool removeCropped, bool reduceResolution, bool all);

    // Charts. What numbers and records mean is settled between the host and its charts.
    bool ChangeChartFormat(int type, int docId);
    bool ChangeChartType(int type, int docId, int first, int second);
    bool SwitchChartRowColumnData(int type, int docId);
    bool ChangeChartElement(int type, int docId, int element);
    bool ChangeChartColor(int type, int docId, int first, int second);
    bool ChangeChartLayout(int type, int docId, int layout);
    bool ChangeChartStyle(int type, int docId, int style);
    bool GetChartData(int type, int docId, ChartData& rows);
    bool SetChartData(int type, int docId, const ChartData& rows);
    bool GetChartElementStatus(int type, int docId, int element);
    bool GetChartTitleProperty(int type, int docId, void* property, int title);
    bool SetChartTitleProperty(int type, int docId, void* property, int title);
    bool SetChartDataLabel(int type, int docId, int series, void* label);
    bool SetChartAxis(int type, int docId, int axis, void* property);
    bool SetChartLegend(int type, int docId, void* legend);
    bool GetChartQuickLayoutTileImage(int type, int docId, void* environment, void* receiver,
                                      int first, int second, int third);
    bool GetChartSeriesChangeColorTileImage(int type, int docId, void* environment, void* receiver,
                                            int first, int second, int third, int fourth);
    bool GetChartStyleTileImage(int type, int docId, void* environment, void* receiver, int first,
                                int second, int third);

    // Queries.

    // Empty when the document isn't open, never null. Valid until the title changes.
    const char* GetTitle(int type, int docId) const;
    // Appends the names of the document's fonts, or those of the system for font source 0. The
    // strings belong to the font manager.
    void GetFontNames(int type, int docId, int fontSource, std::vector<const char*>& names) const;
    // 1 when the document isn't open.
    float GetZoom(int type, int docId) const;
    // The record belongs to the view.
    const qro_common::Position* GetPosition(int type, int docId) const;
    unsigned int GetDocumentColor(int type, int docId) const;
    void SetDocumentViewBackgroundColor(int type, int docId, unsigned int color);
    unsigned int GetDocumentViewBackgroundColor(int type, int docId) const;
    float GetFittedZoomAtScreen(int type, int docId) const;
    bool IsLargeFile(int type, const char* path, int fileType, int level) const;

    // What the host asks of a session.

    void StopBackgroundJob(int type, int docId);
    void PauseBackgroundJob(int type, int docId);
    void ResumeBackgroundJob(int type, int docId);
    void RequestStopFiltering(int type, int docId);
    void SetMode(int type, int docId, int mode);
    // -1 when the document isn't open.
    int GetMode(int type, int docId) const;
    void UpdateChart(int type, int docId, int chartIndex);
    bool CanDocumentBePreviewed(int type, int docId) const;
    void SetDisplaySelection(int type, int docId, bool display);
    void SetDisplayCaret(int type, int docId, bool display);
    void SetDisplayComment(int type, int docId, bool display);
    int GetUndoCount(int type, int docId) const;
    // A new list that the caller deletes, with its names; null when there is nothing to undo.
    std::vector<std::pair<int, const std::u16string*>>* GetUndoableActionEditList(int type,
                                                                                  int docId) const;
    void SetPreviewUndoMode(int type, int docId);
    bool IsPreviewUndoMode(int type, int docId) const;
    void SetMainUndoMode(int type, int docId, bool keep);
    void SetUndoMode(int type, int docId, bool preview);

    // What others report. Without a notifier no action event goes any further.

    void OnActionStarted(ActionEvent& event) override;
    void OnActionProcessing(ActionEvent& event) override;
    void OnActionEnded(ActionEvent& event) override;
    void NotifyModuleActionEnded(ActionEvent& event);
    void OnFilterStarted(int moduleType, int docId, int stepTotal, int kind) override;
    void OnFiltering(int moduleType, int docId, int step, int kind) override;
    void OnFilterEnded(int moduleType, int docId, int kind, int status) override;

private:
    bool ChangeShapeBevel(int type, int docId, bool top, int index);
    SessionLease GetSession(int type, int docId) const;
    SessionLease GetUnreadySession(int type, int docId) const;
    bool RunAction(int type, unsigned int actionId, int docId, qro_common::Params& params);
    // Between two commands.
    template <typename Function>
    void ChangeHistory(int type, int docId, const Function& change);
    // Of a command that memory ended for before its action began.
    void TellMemoryShort(int docId);
    // Sends an event of a filter to the listeners of its document.
    void NotifyListeners(ActionEvent& event);

    std::atomic<int> documentOpenCount_ = 0;
    ActionListeners listeners_;
    INativeEventNotifier* notifier_ = nullptr;
    std::map<int, ActionContext*> contexts_;
    std::map<int, ModuleNativeInterface*> facades_;
};

}  // namespace qro_ctrl
