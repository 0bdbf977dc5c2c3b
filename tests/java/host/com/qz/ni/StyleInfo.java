package com.qz.ni;

/** An entry of the style gallery. */
public class StyleInfo {
    public int type;
    public int itemIndex;
    public String styleName;
    public String uiName;
    public int size;
    public boolean bold;
    public boolean italic;
    public boolean bullet;
    public boolean increase;
    public int outline;
    public int after;
    public int before;
    public boolean border;
    public int borderColor;
    public int fontColor;
}
