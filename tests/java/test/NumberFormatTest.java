public class NumberFormatTest {
    static {
        System.loadLibrary("probe");
    }

    @Test
    public void asksTheApplication() {
        Check.equal("1,234.50 €", format("#,##0.00 €", 1234.5));
        Check.equal("", format("", 0).replaceAll("\\d", ""));
        Check.equal(null, format("#.#.#", 1));  // the application throws
        Check.equal("12 😀", parse(" 12 😀 "));
        Check.equal(null, parse(""));
    }

    /** As the engine's threads would ask. */
    private static native String format(String pattern, double value);
    private static native String parse(String text);
}
