package com.qz.velmoro.write.ni.ui;

/** A heading. */
public class TitleParagraphInfo {
    public int storyId;
    public int pos;
    public int level;
    public String text;
}
