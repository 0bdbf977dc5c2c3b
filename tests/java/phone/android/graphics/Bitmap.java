package android.graphics;

import java.nio.ByteBuffer;
import java.nio.ByteOrder;

/** A picture in memory. The engine writes its bytes, a pixel as red, green, blue and alpha. */
public final class Bitmap {
    public enum Config {
        RGB_565(4, 2),
        ARGB_8888(1, 4);

        /** As the native side of the phone numbers it. */
        private final int format;
        private final int bytesPerPixel;

        Config(int format, int bytesPerPixel) {
            this.format = format;
            this.bytesPerPixel = bytesPerPixel;
        }
    }

    private final int width;
    private final int height;
    private final int stride;
    private final int format;
    private final ByteBuffer pixels;
    private int lockCount;

    private Bitmap(int width, int height, int stride, Config config) {
        this.width = width;
        this.height = height;
        this.stride = stride;
        format = config.format;
        pixels = ByteBuffer.allocateDirect(stride * height).order(ByteOrder.BIG_ENDIAN);
    }

    public static Bitmap createBitmap(int width, int height, Config config) {
        return createBitmap(width, height, config, 0);
    }

    /** With bytes behind each row, as bitmaps on some phones have. */
    public static Bitmap createBitmap(int width, int height, Config config, int padding) {
        return new Bitmap(width, height, width * config.bytesPerPixel + padding, config);
    }

    public int getWidth() {
        return width;
    }

    public int getHeight() {
        return height;
    }

    /** How often the engine holds the pixels; 0 when it has let go of them. */
    public int getLockCount() {
        return lockCount;
    }

    /** As 0xAARRGGBB. */
    public int getPixel(int x, int y) {
        return Integer.rotateRight(pixels.getInt(y * stride + x * 4), 8);
    }

    public void eraseColor(int argb) {
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                pixels.putInt(y * stride + x * 4, Integer.rotateLeft(argb, 8));
            }
        }
    }

    /** The bytes themselves, rows with what lies behind them. */
    public ByteBuffer getBuffer() {
        return pixels.duplicate();
    }
}
