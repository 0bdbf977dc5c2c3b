package com.qz.common.font;

/** A screen that tries the fonts. */
public class MainActivity {
    public native void testFont();
}
