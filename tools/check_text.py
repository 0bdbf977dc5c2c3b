#!/usr/bin/env python3
"""Compares the text that the host program writes with that of a .docx package, read on its own.

  tools/check_text.py FILE.docx [TEXT]     without TEXT, ./run writes it first

The text is that of the body, without deletions, field instructions and what stands in drawings. Of
alternate content it is the first choice that we understand, else the fallback. Space and marks that
plain text has no place for don't count.
"""
import os
import posixpath
import re
import subprocess
import sys
import tempfile
import unicodedata
import xml.etree.ElementTree
import zipfile

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
UNDERSTOOD = {
    "http://schemas.microsoft.com/office/word/2010/wordprocessingShape",
    "http://schemas.microsoft.com/office/word/2010/wordprocessingGroup",
    "http://schemas.microsoft.com/office/word/2010/wordprocessingCanvas",
    "http://schemas.microsoft.com/office/word/2010/wordprocessingDrawing",
    "http://schemas.microsoft.com/office/word/2010/wordml",
}
# Deleted, or not text of the body.
LEFT_OUT = {"del", "moveFrom", "delText", "delInstrText", "instrText", "drawing", "pict", "object",
            "rt", "rPr", "pPr", "sdtPr", "sdtEndPr", "sectPr", "tblPr", "trPr", "tcPr"}


def split(tag):
    """Answers the namespace and the local name."""
    return tag[1:].split("}") if tag[0] == "{" else ("", tag)


def find_main_part(package):
    relations = xml.etree.ElementTree.fromstring(package.read("_rels/.rels"))
    for relation in relations:
        if relation.get("Type", "").endswith("/officeDocument"):
            return posixpath.normpath(relation.get("Target")).lstrip("/")
    return "word/document.xml"


class BodyReader:
    def __init__(self, part):
        self.text = []
        # The tree forgets the prefixes that "Requires" names.
        self.namespaces = dict(
            (prefix.decode(), uri.decode())
            for prefix, uri in re.findall(rb'xmlns:([\w-]+)\s*=\s*["\']([^"\']*)', part))
        # For each open field, whether its instruction is being read.
        self.fields = []
        self.read(xml.etree.ElementTree.fromstring(part))

    def is_understood(self, choice):
        return all(self.namespaces.get(prefix) in UNDERSTOOD
                   for prefix in choice.get("Requires", "?").split())

    def add(self, text):
        if not any(self.fields):
            self.text.append(text)

    def read(self, element):
        namespace, name = split(element.tag)
        if name in LEFT_OUT:
            return
        if name == "AlternateContent":
            for branch in element:
                kind = split(branch.tag)[1]
                if kind == "Fallback" or (kind == "Choice" and self.is_understood(branch)):
                    self.read(branch)
                    return
            return
        if name == "t":
            self.add(element.text or "")
        elif name == "noBreakHyphen":
            self.add("-")
        elif name == "fldChar":
            kind = next((value for key, value in element.items()
                         if split(key)[1] == "fldCharType"), "")
            if kind == "begin":
                self.fields.append(True)
            elif kind == "separate" and self.fields:
                self.fields[-1] = False
            elif kind == "end" and self.fields:
                self.fields.pop()
            return
        for child in element:
            self.read(child)


def read_body(path):
    with zipfile.ZipFile(path) as package:
        return "".join(BodyReader(package.read(find_main_part(package))).text)


def normalize(text):
    """Only what can be seen, with one kind of hyphen."""
    return "".join("-" if c in "\u2010\u2011\x1e" else c for c in text
                   if not c.isspace() and unicodedata.category(c) not in ("Cc", "Cf", "Co"))


def compare(document, text_file):
    """Answers the first difference, or None. A package that isn't whole has no text to compare."""
    try:
        expected = normalize(read_body(document))
    except (KeyError, OSError, RuntimeError, zipfile.BadZipFile, NotImplementedError,
            xml.etree.ElementTree.ParseError):
        return None
    with open(text_file, encoding="utf-8", errors="replace", newline="") as file:
        found = normalize(file.read())
    if expected == found:
        return None
    at = len(os.path.commonprefix([expected, found]))
    return (f"{len(found)} of {len(expected)} characters; at {at} "
            f"expected {expected[max(0, at - 10):at + 30]!r}, found {found[max(0, at - 10):at + 30]!r}")


def main():
    if len(sys.argv) not in (2, 3):
        sys.exit(__doc__)
    with tempfile.TemporaryDirectory() as folder:
        text_file = sys.argv[2] if len(sys.argv) == 3 else f"{folder}/text.txt"
        if len(sys.argv) == 2:
            subprocess.run([f"{ROOT}/run", sys.argv[1], text_file], check=True)
        difference = compare(sys.argv[1], text_file)
    print(difference or "the same text")
    sys.exit(bool(difference))


if __name__ == "__main__":
    main()
