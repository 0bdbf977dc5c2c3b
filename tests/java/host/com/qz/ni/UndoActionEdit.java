package com.qz.ni;

/** A step that can be undone. */
public class UndoActionEdit {
    public int id;
    public String data;
}
