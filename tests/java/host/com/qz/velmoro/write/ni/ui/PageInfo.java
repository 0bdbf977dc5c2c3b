package com.qz.velmoro.write.ni.ui;

/** The page setup of a section. Lengths are twips. */
public class PageInfo {
    public float width;
    public float height;
    public boolean portrait;
    public float marginTop;
    public float marginLeft;
    public float marginBottom;
    public float marginRight;
    public float marginHeader;
    public float marginFooter;
    public float marginGutter;
    public boolean gutterAtTop;
    public int textFlow;
    public int borderStyle;
    public float borderSize;
    public int borderColor;
}
