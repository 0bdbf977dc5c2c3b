package com.qz.velmoro.calcchart.filter.xlsx;

import java.util.List;
import java.util.concurrent.CopyOnWriteArrayList;

/** Hears which charts a document has, and where its package keeps them. */
public class NativeWriteChartImporter {
    private static final NativeWriteChartImporter INSTANCE = new NativeWriteChartImporter();

    /** What `importChart` was told, oldest first. */
    public final List<String> charts = new CopyOnWriteArrayList<>();

    public static NativeWriteChartImporter getInstance() {
        return INSTANCE;
    }

    public void importChart(String documentPath, String part, String extra, int shapeId) {
        charts.add(shapeId + " " + part);
    }
}
