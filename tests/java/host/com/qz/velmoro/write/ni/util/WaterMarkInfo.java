package com.qz.velmoro.write.ni.util;

/** The watermark of a page. */
public class WaterMarkInfo {
    public boolean isRotate;
    public boolean isTransient;
    public String text;
    public String fontName;
    public boolean exists;
    public boolean isPicture;
    public int fontSize;
    public int fontColor;
    public int scale;
}
