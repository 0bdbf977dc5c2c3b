package com.qz.ni;

/** Positions in a story. */
public class Range {
    public boolean mValid;
    public int mStart;
    public int mEnd;
}
