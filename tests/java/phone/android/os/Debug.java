package android.os;

/** What the phone says about the memory of native code. Tests decide it. */
public final class Debug {
    private static volatile long allocatedSize;

    private Debug() {}

    public static void setNativeHeapAllocatedSize(long bytes) {
        allocatedSize = bytes;
    }

    public static long getNativeHeapAllocatedSize() {
        return allocatedSize;
    }

    public static long getNativeHeapSize() {
        return allocatedSize;
    }
}
