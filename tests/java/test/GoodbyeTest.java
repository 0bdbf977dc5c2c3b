import com.qz.ni.NativeInterface;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;

public class GoodbyeTest {
    private static final NativeInterface NATIVE = Engine.NATIVE;

    @Test
    public void endsEventsUntilTheApplicationIsBack() throws Exception {
        Path file = Files.writeString(Engine.FOLDER.resolve("last.txt"), "Words\n");
        int docId = Engine.open(file);
        Engine.WRITE.layout(docId, false, 0);
        NATIVE.unload();
        NATIVE.unload();
        try {
            while (NATIVE.takeEvent(0) != null) {
                // Those of before.
            }
            Check.that(Engine.WRITE.replaceText(docId, 0, 5, "Bye", 3, 0, false, true), "an edit");
            Check.equal("Bye", Engine.WRITE.getText(docId, 0, 3));
            Check.equal(null, NATIVE.takeEvent(0));
        } finally {
            Check.that(Engine.load(), "an engine that starts again");
        }
        Check.equal("Bye", Engine.WRITE.getText(docId, 0, 3));
        NATIVE.close(Engine.WORD, docId);
        NATIVE.close(Engine.WORD, Engine.open(file));
    }

    @Test
    public void letsTheProcessEndWhilePagesAreWritten() throws Exception {
        ProcessHandle.Info self = ProcessHandle.current().info();
        List<String> command = new ArrayList<>(List.of(self.command().orElseThrow()));
        command.addAll(List.of(self.arguments().orElseThrow()));
        int program = command.indexOf(TestRunner.class.getName());
        command.subList(program, command.size()).clear();
        command.add(Leaver.class.getName());
        Process leaver = new ProcessBuilder(command).redirectErrorStream(true).start();
        List<String> lines = leaver.inputReader().lines()
                .dropWhile(line -> !line.equals(Leaver.LAST_WORDS)).toList();
        Check.equal(0, leaver.waitFor());
        Check.equal(List.of(Leaver.LAST_WORDS), lines.stream()
                .filter(line -> !line.startsWith("E/QRO-NATIVE-PROFILE")).toList());
    }
}
