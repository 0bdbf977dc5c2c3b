package com.qz.velmoro.write.ni.ui;

/** A comment, and how many there are. */
public class CommentInfo {
    public int total;
    public int index;
    public String author;
    public String initial;
    public String data;
}
