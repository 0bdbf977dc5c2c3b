package com.qz.ni;

/** A point of the view. */
public class Position {
    public float x;
    public float y;
}
