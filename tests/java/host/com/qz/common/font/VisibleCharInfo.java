package com.qz.common.font;

/** A font that can draw a character, and which character it draws then. */
public class VisibleCharInfo {
    public int fontIndex;
    public int codePoint;
}
