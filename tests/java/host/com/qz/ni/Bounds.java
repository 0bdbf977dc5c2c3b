package com.qz.ni;

/** A rectangle. */
public class Bounds {
    public int left;
    public int top;
    public int right;
    public int bottom;
}
