import android.graphics.Bitmap;
import android.graphics.Canvas;
import android.view.Surface;
import com.qz.standin.BitmapCanvas;
import com.qz.velmoro.ni.AndroidInterface;
import java.nio.file.Files;
import java.nio.file.Path;

public class DrawingTest {
    private static final AndroidInterface ANDROID = AndroidInterface.getInstance();
    private static final int GREY = 0xFF808080;
    private static final int WIDTH = 120;
    private static final int HEIGHT = 160;
    private static final int PADDING = 12;

    private final int docId;

    public DrawingTest() throws Exception {
        Path file = Files.writeString(Engine.FOLDER.resolve("drawn.txt"), "Words\n".repeat(20));
        docId = Engine.open(file);
        Engine.NATIVE.onSizeChanged(WIDTH, HEIGHT);
        Engine.WRITE.layout(docId, false, 0);
    }

    @Test
    public void fillsBitmapsAndNothingBeyond() {
        Bitmap bitmap = makeBitmap();
        // Twice as large as the bitmap: only what it has room for is drawn.
        Check.that(Engine.WRITE.drawPage(docId, bitmap, 0, WIDTH * 2, HEIGHT * 2), "a page");
        Check.that(countOthers(bitmap, GREY) > 0, "something drawn");
        Check.equal(0, bitmap.getLockCount());
        for (int y = 0; y < HEIGHT; ++y) {
            Check.equal(0, bitmap.getBuffer().getInt(y * (WIDTH * 4 + PADDING) + WIDTH * 4));
        }

        bitmap = makeBitmap();
        ANDROID.drawWithBitmap(Engine.WORD, docId, bitmap, 0, 0, WIDTH, HEIGHT, WIDTH, HEIGHT);
        Check.that(countOthers(bitmap, GREY) > 0, "something drawn");
        Check.equal(0, bitmap.getLockCount());

        bitmap = makeBitmap();
        Engine.WRITE.drawPage(docId, bitmap, 0, WIDTH / 2, HEIGHT / 2);
        Check.that(bitmap.getPixel(0, 0) != GREY, "a page in the corner");
        for (int i = 0; i < WIDTH; ++i) {
            Check.equal(GREY, bitmap.getPixel(i, HEIGHT / 2));
            Check.equal(GREY, bitmap.getPixel(WIDTH / 2, i));
        }

        Bitmap small = Bitmap.createBitmap(WIDTH, HEIGHT, Bitmap.Config.RGB_565);
        Check.that(!Engine.WRITE.drawPage(docId, small, 0, WIDTH, HEIGHT), "no page in 16 bits");
        Check.equal(0, small.getLockCount());
    }

    @Test
    public void drawsOnCanvasesAndSurfaces() {
        Bitmap bitmap = makeBitmap();
        try (BitmapCanvas canvas = new BitmapCanvas(bitmap)) {
            ANDROID.drawWithCanvas(Engine.WORD, docId, canvas, 0, 0, WIDTH, HEIGHT, WIDTH, HEIGHT);
        }
        Check.that(countOthers(bitmap, GREY) > 0, "something drawn");
        Canvas nothing = new Canvas();
        ANDROID.drawWithCanvas(Engine.WORD, docId, nothing, 0, 0, WIDTH, HEIGHT, WIDTH, HEIGHT);

        Surface surface = new Surface(WIDTH, HEIGHT, WIDTH + PADDING);
        ANDROID.drawWithSurface(Engine.WORD, docId, surface, 0, 0, WIDTH, HEIGHT);
        Check.equal(1, surface.getPostCount());
        Check.that(!surface.isLocked(), "the surface back");
        int drawn = 0;
        for (int y = 0; y < HEIGHT; ++y) {
            drawn += surface.getPixel(WIDTH / 2, y) != 0 ? 1 : 0;
            Check.equal(0, surface.getPixel(WIDTH, y));
        }
        Check.that(drawn > 0, "something drawn");
    }

    private static Bitmap makeBitmap() {
        Bitmap bitmap = Bitmap.createBitmap(WIDTH, HEIGHT, Bitmap.Config.ARGB_8888, PADDING);
        bitmap.eraseColor(GREY);
        return bitmap;
    }

    private static int countOthers(Bitmap bitmap, int color) {
        int count = 0;
        for (int y = 0; y < HEIGHT; ++y) {
            for (int x = 0; x < WIDTH; ++x) {
                count += bitmap.getPixel(x, y) == color ? 0 : 1;
            }
        }
        return count;
    }
}
