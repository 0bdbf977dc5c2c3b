package com.qz.common.font;

import com.qz.ni.NativeInterface;

/** The engine's fonts. `build` comes first, then `initialize`; both take the storage folder. */
public class AndroidFontManager {
    private static final AndroidFontManager INSTANCE = new AndroidFontManager();

    private AndroidFontManager() {
        NativeInterface.getInstance();  // loads the library
    }

    public static AndroidFontManager getInstance() {
        return INSTANCE;
    }

    public native void build(String path);
    public native boolean initialize(String path);
    public native void uninitialize();
    public native int getFontIndex(String name);
    public native VisibleCharInfo confirmVisibleChar(int fontIndex, int codePoint, boolean bold,
            boolean italic);
    public native String getFontFilePath(int fontIndex, boolean bold, boolean italic);
    public native boolean isFontUpdated();
    public native boolean updateFont();
    public native void updateUILangCode();
    public native float getCharAdvanceRatio(int fontIndex, int codePoint, boolean bold,
            boolean italic);
    public native int getFontEmSquareFUnit(int fontIndex, boolean bold, boolean italic);
    public native void buildForWrite(String path);
    public native boolean initializeForWrite(String path);
    public native void uninitializeForWrite();
}
