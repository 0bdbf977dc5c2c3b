package com.qz.velmoro.write.ni.ui;

/** The character formats at the selection; -1 for what differs there. */
public class RunFormatStatus {
    public String fontName;
    public int bold;
    public int italic;
    public int strike;
    public int doubleStrike;
    public int outline;
    public int shadow;
    public int emboss;
    public int emphasis;
    public int imprint;
    public int vertAlign;
    public int allCaps;
    public int smallCaps;
    public int fontSizeDecidable;
    public float fontSize;
    public int colorFlag;
    public int colorValue;
    public int underline;
    public int underlineType;
    public int underlineColorFlag;
    public int underlineColorValue;
    public int width;
    public int spacing;
    public int highlightIndex;
    public int position;
}
