package com.qz.velmoro.calcchart.view;

import java.awt.Color;
import java.awt.Graphics2D;
import java.awt.image.BufferedImage;
import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.util.List;
import java.util.Locale;
import java.util.concurrent.CopyOnWriteArrayList;
import javax.imageio.ImageIO;

/** Draws charts, all alike: a green picture. */
public final class NativeWriteChartImageMaker {
    public static final Color COLOR = new Color(0, 160, 0);

    /** The sizes and scales that were asked for, oldest first. */
    public static final List<String> REQUESTS = new CopyOnWriteArrayList<>();

    private NativeWriteChartImageMaker() {}

    /** The bytes of a PNG file. The size is in pixels. */
    public static byte[] makeByteArrayOfChartImage(int shapeId, int width, int height, float scale)
            throws IOException {
        REQUESTS.add(String.format(Locale.ROOT, "%dx%d %.4f", width, height, scale));
        BufferedImage image = new BufferedImage(width, height, BufferedImage.TYPE_INT_RGB);
        Graphics2D graphics = image.createGraphics();
        graphics.setColor(COLOR);
        graphics.fillRect(0, 0, width, height);
        graphics.dispose();
        ByteArrayOutputStream bytes = new ByteArrayOutputStream();
        ImageIO.write(image, "png", bytes);
        return bytes.toByteArray();
    }
}
