package com.qz.velmoro.calcchart.view;

import java.awt.Color;
import java.awt.Graphics2D;
import java.awt.image.BufferedImage;
import java.io.ByteArrayOutputStream;
import java.io.IOException;
import javax.imageio.ImageIO;

/** Draws charts, all alike: a green picture. */
public final class NativeWriteChartImageMaker {
    public static final Color COLOR = new Color(0, 160, 0);

    private NativeWriteChartImageMaker() {}

    /** The bytes of a PNG file. The size is in pixels. */
    public static byte[] makeByteArrayOfChartImage(int shapeId, int width, int height, float scale)
            throws IOException {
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
