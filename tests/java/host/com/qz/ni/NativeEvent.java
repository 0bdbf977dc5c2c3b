package com.qz.ni;

/** What the engine tells: the values are whole numbers except for event 5. */
public class NativeEvent {
    public final int code;
    public final int docId;
    public final double first;
    public final double second;

    public NativeEvent(int code, int docId, double first, double second) {
        this.code = code;
        this.docId = docId;
        this.first = first;
        this.second = second;
    }

    @Override
    public String toString() {
        return "event " + code + " of document " + docId + " (" + first + ", " + second + ")";
    }
}
