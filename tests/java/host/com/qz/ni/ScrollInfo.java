package com.qz.ni;

/** Where the scroll bars stand, as parts of the whole. */
public class ScrollInfo {
    public float vPosRatio;
    public float vSizeRatio;
    public float hPosRatio;
    public float hSizeRatio;
}
