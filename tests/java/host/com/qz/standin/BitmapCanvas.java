package com.qz.standin;

import android.graphics.Bitmap;
import android.graphics.Canvas;
import com.qz.ni.NativeInterface;

/** A canvas that draws into a bitmap. Phones make theirs themselves. */
public final class BitmapCanvas extends Canvas implements AutoCloseable {
    private final Bitmap bitmap;

    public BitmapCanvas(Bitmap bitmap) {
        NativeInterface.getInstance();  // loads the library
        this.bitmap = bitmap;
        mNativeCanvas = create(bitmap);
    }

    @Override
    public void close() {
        release(mNativeCanvas, bitmap);
        mNativeCanvas = 0;
    }

    private static native int create(Bitmap bitmap);
    private static native void release(int canvas, Bitmap bitmap);
}
