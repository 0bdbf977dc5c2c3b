package com.qz.velmoro.write.ni.ui;

/** How a table of contents looks. */
public class TOCInfo {
    public boolean showPageNumbers;
    public boolean rightAlignPageNumbers;
    public int maxLevel;  // counted from 1, but insertTOC counts from 0
    public boolean includeOutlineLevels;
    public int tabLeaderType;
}
