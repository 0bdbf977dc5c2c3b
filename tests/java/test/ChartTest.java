import com.qz.ni.Bounds;
import com.qz.velmoro.calcchart.filter.xlsx.NativeWriteChartImporter;
import com.qz.velmoro.calcchart.view.NativeWriteChartImageMaker;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;
import java.util.Map;
import java.util.zip.ZipEntry;
import java.util.zip.ZipFile;
import java.util.zip.ZipOutputStream;

public class ChartTest {
    private static final String OFFICE = "http://schemas.openxmlformats.org/officeDocument/2006/";
    private static final String DRAWING = "http://schemas.openxmlformats.org/drawingml/2006/";
    private static final String PACKAGE = "http://schemas.openxmlformats.org/package/2006/";
    private static final String TYPES = "application/vnd.openxmlformats-officedocument.";
    private static final String CHART = "word/charts/chart1.xml";

    @Test
    public void hostReadsChartsAndTheyAreSaved() throws Exception {
        Path file = Engine.FOLDER.resolve("chart.docx");
        writePackage(file);
        int docId = Engine.open(file);
        Engine.await(Engine.CHARTS_ENDED);
        List<String> charts = NativeWriteChartImporter.getInstance().charts;
        Check.that(charts.size() == 1 && charts.get(0).endsWith(" " + CHART), "it in " + charts);

        // Four inches by three are more than a megabyte of pixels.
        Check.equal(List.of("591x443 0.6158"), NativeWriteChartImageMaker.REQUESTS);
        Engine.NATIVE.onSizeChanged(1000, 1000);
        Engine.WRITE.layout(docId, false, 0);
        Bounds place = new Bounds();
        Engine.WRITE.modelToScreen(docId, true, place);
        Check.that(Engine.WRITE.selectShape(docId, place.left + 9, place.top + 9, false),
                "a chart");
        Engine.NATIVE.changeChartFormat(Engine.WORD, docId);
        Check.equal(2, NativeWriteChartImageMaker.REQUESTS.size());

        Path saved = Engine.FOLDER.resolve("chart again.docx");
        Engine.NATIVE.save(Engine.WORD, docId, saved.toString(), Engine.DOCX);
        Check.equal(0.0, Engine.await(Engine.EXPORT_ENDED).second);
        Engine.NATIVE.close(Engine.WORD, docId);
        try (ZipFile zip = new ZipFile(saved.toFile())) {
            Check.that(zip.stream().anyMatch(entry -> entry.getName().contains("charts/chart")),
                    "a saved chart");
        }
    }

    private static void writePackage(Path file) throws IOException {
        Map<String, String> parts = Map.of(
                "[Content_Types].xml", "<Types xmlns='" + PACKAGE + "content-types'>"
                        + "<Default Extension='rels' ContentType='"
                        + "application/vnd.openxmlformats-package.relationships+xml'/>"
                        + "<Override PartName='/word/document.xml' ContentType='" + TYPES
                        + "wordprocessingml.document.main+xml'/><Override PartName='/" + CHART
                        + "' ContentType='" + TYPES + "drawingml.chart+xml'/></Types>",
                "_rels/.rels", relate("officeDocument", "word/document.xml"),
                "word/_rels/document.xml.rels", relate("chart", "charts/chart1.xml"),
                CHART, "<c:chartSpace xmlns:c='" + DRAWING + "chart'/>",
                "word/document.xml", "<w:document xmlns:w='http://schemas.openxmlformats.org/"
                        + "wordprocessingml/2006/main' xmlns:r='" + OFFICE + "relationships'"
                        + " xmlns:wp='" + DRAWING + "wordprocessingDrawing' xmlns:a='" + DRAWING
                        + "main'><w:body><w:p><w:r><w:drawing><wp:inline>"
                        + "<wp:extent cx='3657600' cy='2743200'/><wp:docPr id='1' name='Chart'/>"
                        + "<a:graphic><a:graphicData uri='" + DRAWING + "chart'><c:chart xmlns:c='"
                        + DRAWING + "chart' r:id='rId1'/></a:graphicData></a:graphic></wp:inline>"
                        + "</w:drawing></w:r></w:p></w:body></w:document>");
        try (ZipOutputStream zip = new ZipOutputStream(Files.newOutputStream(file))) {
            for (Map.Entry<String, String> part : parts.entrySet()) {
                zip.putNextEntry(new ZipEntry(part.getKey()));
                zip.write(part.getValue().getBytes(StandardCharsets.UTF_8));
            }
        }
    }

    private static String relate(String type, String target) {
        return "<Relationships xmlns='" + PACKAGE + "relationships'><Relationship Id='rId1' Type='"
                + OFFICE + "relationships/" + type + "' Target='" + target + "'/></Relationships>";
    }
}
