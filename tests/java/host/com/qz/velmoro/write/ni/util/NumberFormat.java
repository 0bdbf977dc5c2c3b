package com.qz.velmoro.write.ni.util;

import java.nio.charset.StandardCharsets;
import java.text.DecimalFormat;
import java.text.DecimalFormatSymbols;
import java.util.Locale;

/** Formats numbers for the engine. */
public class NumberFormat {
    private static final NumberFormat INSTANCE = new NumberFormat();

    public static NumberFormat getInstance() {
        return INSTANCE;
    }

    public char[] format(String pattern, double value) {
        DecimalFormatSymbols symbols = DecimalFormatSymbols.getInstance(Locale.ROOT);
        return new DecimalFormat(pattern, symbols).format(value).toCharArray();
    }

    public char[] format(byte[] pattern, double value) {
        return format(new String(pattern, StandardCharsets.UTF_8), value);
    }

    public byte[] parse(String text) {
        return text.trim().getBytes(StandardCharsets.UTF_8);
    }
}
