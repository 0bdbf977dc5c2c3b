import android.graphics.Bitmap;
import com.qz.ni.Bounds;
import java.awt.image.BufferedImage;
import java.io.File;
import java.nio.file.Files;
import java.nio.file.Path;
import javax.imageio.ImageIO;

/** Writes the first page of a document into a PNG file. */
public final class ShowPage {
    private static final int WHITE = 0xFFFFFFFF;
    private static final int TWIPS_PER_INCH = 1440;

    private ShowPage() {}

    public static void main(String[] arguments) throws Exception {
        Path document = Path.of(arguments[0]).toAbsolutePath();
        if (!Files.isReadable(document)) {
            System.err.println("java-host: " + document + " can't be read");
            System.exit(1);
        }
        int docId = Engine.open(document);
        Engine.WRITE.layout(docId, false, 1);
        Bounds page = new Bounds();
        Check.that(Engine.WRITE.getPageBounds(docId, 0, page), "a page");
        Bitmap bitmap = Bitmap.createBitmap(toPixels(page.right - page.left),
                toPixels(page.bottom - page.top), Bitmap.Config.ARGB_8888);
        bitmap.eraseColor(WHITE);
        Check.that(Engine.WRITE.drawPage(docId, bitmap, 0, bitmap.getWidth(), bitmap.getHeight()),
                "a picture of the page");
        ImageIO.write(toImage(bitmap), "png", new File(arguments[1]));
        Engine.NATIVE.close(Engine.WORD, docId);
        System.exit(0);
    }

    private static int toPixels(int twips) {
        return twips * Engine.RESOLUTION / TWIPS_PER_INCH;
    }

    private static BufferedImage toImage(Bitmap bitmap) {
        int width = bitmap.getWidth();
        int height = bitmap.getHeight();
        BufferedImage image = new BufferedImage(width, height, BufferedImage.TYPE_INT_RGB);
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                image.setRGB(x, y, bitmap.getPixel(x, y));
            }
        }
        return image;
    }
}
