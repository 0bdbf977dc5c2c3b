package com.qz.common.font;

import java.io.IOException;
import java.io.UncheckedIOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.List;
import java.util.stream.Stream;

/** Unpacks the fonts that the application brings along: here, those of this machine. */
public class AndroidFontExtracter {
    private static final AndroidFontExtracter INSTANCE = new AndroidFontExtracter();
    private static final Path FONTS = Path.of("/usr/share/fonts/truetype");
    private static final List<String> FOLDERS = List.of("liberation", "crosextra");

    public static AndroidFontExtracter getInstance() {
        return INSTANCE;
    }

    public void extract(String fontFolder) {
        try {
            Path target = Files.createDirectories(Path.of(fontFolder));
            for (String folder : FOLDERS) {
                try (Stream<Path> fonts = Files.list(FONTS.resolve(folder))) {
                    for (Path font : (Iterable<Path>) fonts::iterator) {
                        Files.copy(font, target.resolve(font.getFileName()),
                                StandardCopyOption.REPLACE_EXISTING);
                    }
                }
            }
        } catch (IOException error) {
            throw new UncheckedIOException(error);
        }
    }

    /** There is no prepared font cache: the engine makes its own. */
    public void copyFontInfo(String storageFolder) {}
}
