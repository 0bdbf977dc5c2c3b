#!/usr/bin/env python3
"""Takes out of documents what a target of tools/fuzz begins with, and the words that it knows:
make_seeds.py TARGET WORK [FOLDER]"""
import collections
import hashlib
import os
import re
import struct
import sys
import zipfile

MOST_BYTES = 40000
MOST_WORDS = 2000
COMPOUND = b"\xd0\xcf\x11\xe0"
DRAWING = re.compile(rb"<w:(drawing|pict)\b.*?</w:\1>", re.DOTALL)
# In the order in which they are kept while there is room.
TEXT_PARTS = [r"\[Content_Types\]\.xml", r".*\.rels", r"word/document\d*\.xml", r"word/numbering\.xml",
              r"word/(foot|end)notes\.xml", r"word/comments\.xml", r"word/(header|footer)\d*\.xml",
              r"word/settings\.xml", r"word/styles\.xml", r"word/fontTable\.xml"]
PARTS = {"drawings": r"word/(document|header\d*)\.xml",
         "pictures": r"word/media/.*", "compound": r"word/embeddings/.*"}
ENDINGS = {"doc": (".doc",), "rtf": (".rtf",), "html": (".html", ".htm")}
WORDS = {"text": rb"[\w:]+(?==)|(?<=</)[\w:]+|(?<=\")\w+(?=\")", "rtf": rb"\\[a-z]+",
         "html": rb"[a-z-]+(?=[=:])|(?<=</)\w+"}
WORDS["drawings"] = WORDS["text"]


def read_text(package):
    """All parts as one text, each behind a line with its name."""
    text = b""
    for pattern in TEXT_PARTS:
        for name in package.namelist():
            if re.fullmatch(pattern, name):
                part = b"<?part %s?>" % name.encode() + package.read(name)
                if len(text) + len(part) <= MOST_BYTES:
                    text += part
    return text


def make_pictures():
    """Small pictures of the kinds that few documents have."""
    pixels = bytes(range(48))
    header = struct.pack("<IiiHHIIiiII", 40, 4, 4, 1, 24, 0, 48, 0, 0, 0, 0)
    yield b"BM" + struct.pack("<IHHI", 102, 0, 0, 54) + header + pixels
    palette = b"\0\0\0\0\xff\xff\xff\0"
    runs = b"\4\1\0\0\0\4\1\0\1\0\0\0\0\2\1\0\3\1\0\1"
    header = struct.pack("<IiiHHIIiiII", 40, 4, 4, 1, 8, 1, len(runs), 0, 0, 2, 0)
    yield b"BM" + struct.pack("<IHHI", 62 + len(runs), 0, 0, 62) + header + palette + runs
    for compression in (1, 32773):  # none, PackBits
        data = pixels if compression == 1 else b"\x2f" + pixels
        tags = [(256, 4), (257, 4), (258, 8), (259, compression), (262, 2), (273, 8), (277, 3),
                (278, 4), (279, len(data))]
        yield (b"II*\0" + struct.pack("<I", 8 + len(data)) + data + struct.pack("<H", len(tags)) +
               b"".join(struct.pack("<HHII", tag, 4, 1, value) for tag, value in tags) + bytes(4))


def read_parts(target, path):
    with open(path, "rb") as file:
        content = file.read()
    if target in ENDINGS:
        return [content] if path.lower().endswith(ENDINGS[target]) else []
    if target == "compound" and content.startswith(COMPOUND):
        return [content]
    if not zipfile.is_zipfile(path):
        return []
    parts = []
    with zipfile.ZipFile(path) as package:
        if target == "text":
            return [read_text(package)]
        for name in package.namelist():
            if re.fullmatch(PARTS[target], name):
                parts.append(package.read(name))
    if target == "drawings":
        return [found.group() for part in parts for found in DRAWING.finditer(part)]
    return parts


def keep_seed(work, content):
    with open(os.path.join(work, "seeds", hashlib.sha1(content).hexdigest()), "wb") as file:
        file.write(content)


def main():
    target, work = sys.argv[1:3]
    words = collections.Counter()
    for picture in make_pictures() if target == "pictures" else ():
        keep_seed(work, picture)
    for folder, _, names in os.walk(sys.argv[3] if len(sys.argv) > 3 else os.devnull):
        for name in names:
            try:
                parts = read_parts(target, os.path.join(folder, name))
            except (OSError, zipfile.BadZipFile, RuntimeError, NotImplementedError):
                continue  # some documents are damaged on purpose
            for part in parts:
                if target in WORDS:
                    words.update(set(re.findall(WORDS[target], part[:MOST_BYTES])))
                if len(part) <= MOST_BYTES:
                    keep_seed(work, part)
    if words or not os.path.exists(os.path.join(work, "words")):
        with open(os.path.join(work, "words"), "w") as file:
            file.write('"0"\n')  # an empty list would be refused
            for word, _ in words.most_common(MOST_WORDS):
                text = "".join(chr(byte) if chr(byte).isalnum() else f"\\x{byte:02x}"
                               for byte in word if byte < 128)
                if text:
                    file.write(f'"{text}"\n')


if __name__ == "__main__":
    main()
