package com.qz.velmoro.write.ni.ui;

/** The paragraph formats at the selection; -1 for what differs there. */
public class ParagraphFormatStatus {
    public int bidi;
    public int align;
    public int outlineLevel;
    public int left;
    public int right;
    public int firstLine;
    public int spacingBefore;
    public int spacingAfter;
    public int spacingLine;
    public int spacingRule;
    public int tplc;
    public int styleIndex;
    public int dropCap;
}
