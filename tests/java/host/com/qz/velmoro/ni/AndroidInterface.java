package com.qz.velmoro.ni;

import android.graphics.Bitmap;
import android.graphics.Canvas;
import android.view.Surface;
import com.qz.ni.NativeInterface;

/** Draws documents into what the phone shows. */
public class AndroidInterface {
    private static final AndroidInterface INSTANCE = new AndroidInterface();

    private AndroidInterface() {
        NativeInterface.getInstance();  // loads the library
    }

    public static AndroidInterface getInstance() {
        return INSTANCE;
    }

    public native void drawWithBitmap(int moduleType, int docId, Bitmap bitmap, float x, float y,
            float width, float height, float viewWidth, float viewHeight);
    public native void drawWithCanvas(int moduleType, int docId, Canvas canvas, int x, int y,
            int width, int height, int viewWidth, int viewHeight);
    public native void drawWithSurface(int moduleType, int docId, Surface surface, int x, int y,
            int width, int height);
    public native int savePDFPages(int moduleType, int docId, String path, int[] pages,
            boolean async, Object cancellation);
    public native boolean isFontUpdated();
    public native void updateFont();
}
