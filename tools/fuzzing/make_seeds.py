#!/usr/bin/env python3
"""Takes out of documents what a target of tools/fuzz begins with, and the words that it knows:
make_seeds.py TARGET WORK [FOLDER]"""
import collections
import hashlib
import os
import re
import sys
import zipfile

MOST_BYTES = 60000
MOST_WORDS = 2000
COMPOUND = b"\xd0\xcf\x11\xe0"
DRAWING = re.compile(rb"<w:(drawing|pict)\b.*?</w:\1>", re.DOTALL)
PARTS = {"text": r"word/document\.xml", "drawings": r"word/(document|header\d*)\.xml",
         "pictures": r"word/media/.*", "compound": r"word/embeddings/.*"}
ENDINGS = {"doc": (".doc",), "rtf": (".rtf",), "html": (".html", ".htm")}
WORDS = {"text": rb"[\w:]+(?==)|(?<=</)[\w:]+|(?<=\")\w+(?=\")", "rtf": rb"\\[a-z]+",
         "html": rb"[a-z-]+(?=[=:])|(?<=</)\w+"}
WORDS["drawings"] = WORDS["text"]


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
        for name in package.namelist():
            if re.fullmatch(PARTS[target], name):
                parts.append(package.read(name))
    if target == "drawings":
        return [found.group() for part in parts for found in DRAWING.finditer(part)]
    return parts


def main():
    target, work = sys.argv[1:3]
    words = collections.Counter()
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
                    seed = os.path.join(work, "seeds", hashlib.sha1(part).hexdigest())
                    with open(seed, "wb") as file:
                        file.write(part)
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
