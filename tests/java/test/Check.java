import java.util.Objects;

/** What tests expect. */
final class Check {
    private Check() {}

    static void that(boolean condition, String expectation) {
        if (!condition) {
            throw new AssertionError("expected: " + expectation);
        }
    }

    static void equal(Object expected, Object actual) {
        that(Objects.equals(expected, actual), expected + ", but it is " + actual);
    }
}
