package com.qz.ni;

/** A hyperlink of the selection. */
public class HyperlinkInfo {
    public int type;
    public String data;
    public String tooltip;
    public String text;
    public boolean isSingle;
    public boolean inSelection;
    public boolean resultComplex;
    public boolean valid;
}
