/*
 * Declares the classes without defining them, which is enough for pointers, references and smart
 * pointer members. Code that calls their methods or deletes their objects needs the header with
 * the full definition.
 */
#pragma once

// Names of the document model, for headers that only point at its classes.

namespace qro_write {

class Document;
// Document owns its stories through unique_ptr, so its destructor has to be compiled where Story
// is complete.
class Story;

class BeginFieldNode;
class BinDataNode;
class BodyNode;
class CellNode;
class ColumnBreakNode;
class CommentNode;
class CommentRefNode;
class EndFieldNode;
class FieldNode;
class FooterNode;
class HeaderNode;
class NoteNode;
class NoteRefNode;
class PageBreakNode;
class RowBreakNode;
class RowNode;
class SectionBreakNode;
class SectionNode;
class SeparateFieldNode;
class ShapeNode;
class SoftHyphenNode;
class SymbolNode;
class TableNode;

class Bookmark;
class BookmarkManager;
class Comment;
class CommentManager;
class Field;
class FieldManager;
class Note;
class NoteFormat;
class NoteManager;

class DrawingContainer;
class DrawingGroupContainer;
class WriteShapeBounds;
class WriteTextBox;

class AsianLayout;
class CellFormat;
class Cols;
class FitText;
class FormatManager;
class Frame;
class RowFormat;
class SectionProperties;
class Shade;
class ShapePosition;
class TableFormat;
class TableGrid;
class TablePosition;
class Tabs;

class NumberingDef;
class NumberingIns;
class NumberingManager;
class NumberingRef;
class Style;
class StyleManager;
class TableStyleOverride;
class TableStyleOverrides;

class CompatibilityProperties;
class DocProperties;
class DocumentSummaryProperties;

}  // namespace qro_write
