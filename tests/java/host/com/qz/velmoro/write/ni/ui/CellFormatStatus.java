package com.qz.velmoro.write.ni.ui;

/** The properties of table cells. */
public class CellFormatStatus {
    public int mCellAlignment;
    public boolean mCellMarginEnabled;
    public float mTcMarTop;
    public float mTcMarLeft;
    public float mTcMarBottom;
    public float mTcMarRight;
    public int mNoWrap;
    public int mTcFitText;
}
