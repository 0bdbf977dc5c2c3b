package android.view;

import java.nio.ByteBuffer;
import java.nio.ByteOrder;

/** A part of the screen with 16 bits a pixel. Rows may be longer than what they show. */
public class Surface {
    private final int width;
    private final int height;
    /** In pixels. */
    private final int stride;
    private final ByteBuffer pixels;
    private boolean isLocked;
    private int postCount;

    public Surface(int width, int height, int stride) {
        this.width = width;
        this.height = height;
        this.stride = stride;
        pixels = ByteBuffer.allocateDirect(stride * height * 2).order(ByteOrder.nativeOrder());
    }

    public boolean isLocked() {
        return isLocked;
    }

    /** How often a finished picture was shown. */
    public int getPostCount() {
        return postCount;
    }

    /** Five bits of red, six of green and five of blue. Columns behind the width can be asked, too. */
    public int getPixel(int x, int y) {
        return pixels.getShort((y * stride + x) * 2) & 0xFFFF;
    }
}
