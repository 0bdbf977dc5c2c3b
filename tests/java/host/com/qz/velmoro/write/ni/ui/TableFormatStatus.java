package com.qz.velmoro.write.ni.ui;

/** The properties of a table. */
public class TableFormatStatus {
    public long mId;
    public String mTableStyle;
    public int mTblLook;
    public int mRowBand;
    public int mColBand;
    public float mWidth;
    public int mWidthType;
    public int mIndent;
    public int mAlign;
    public boolean mTablePosition;
    public int mHAlign;
    public int mVAlign;
    public float mHPosition;
    public float mVPosition;
    public int mHRelativeTo;
    public int mVRelativeTo;
    public float mLeftDistance;
    public float mTopDistance;
    public float mRightDistance;
    public float mBottomDistance;
    public boolean mAllowOverlap;
    public boolean mMoveWithText;
    public float mTcMarTop;
    public float mTcMarLeft;
    public float mTcMarBottom;
    public float mTcMarRight;
    public int mCellSpacing;
}
