package com.qz.ni;

import java.util.ArrayList;

/** A hyperlink with the places where a page shows it. */
public class PageHyperlinkInfo extends HyperlinkInfo {
    public int pageIndex;
    public ArrayList<Bounds> bounds;
}
