package android.graphics;

/** What views draw on. The engine finds the canvas behind it by its number. */
public class Canvas {
    protected int mNativeCanvas;
}
