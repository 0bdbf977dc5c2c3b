package com.qz.velmoro.write.ni.ui;

/** A shape and its place: pixels in what the engine answers, twips in what it is told. */
public class ShapeInfo {
    public int mType;
    public int mParentId;
    public int mContainerId;
    public int mZOrder;
    public int mId;
    public int mWrapType;
    public int mTextFlow;
    public float mX;
    public float mY;
    public float mW;
    public float mH;
    public float mExtentW;
    public float mExtentH;
    public float mCropTop;
    public float mCropLeft;
    public float mCropBottom;
    public float mCropRight;
    public float mDeg;
    public boolean mFlipH;
    public boolean mFlipV;
    public boolean mLockAspectRatio;
    public boolean mRotateOK;
    public boolean mHasTextbox;
    public boolean mIsGrpSp;
    public boolean mIsInTextbox;
    public boolean mIsWaterMark;
    public boolean mIsEmbeddedObject;
}
