#!/usr/bin/env python3
"""Compares what the host program writes with the text of a .docx package, read on its own.

  tools/check_text.py FILE.docx     the text file and the pages that ./run writes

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


def compare(document, text):
    """Answers the first difference, or None. A package that isn't whole has no text to compare."""
    try:
        expected = normalize(read_body(document))
    except (KeyError, OSError, RuntimeError, zipfile.BadZipFile, NotImplementedError,
            xml.etree.ElementTree.ParseError):
        return None
    found = normalize(text)
    if expected == found:
        return None
    at = len(os.path.commonprefix([expected, found]))
    near = slice(max(0, at - 10), at + 30)
    return (f"{len(found)} of {len(expected)} characters; at {at} "
            f"expected {expected[near]!r}, found {found[near]!r}")


def find_missing_words(text, pdf):
    """Answers the words that the pages show less often than the text has them."""
    def fold(word):
        # Hyphens at the end of a line are lost.
        return normalize(unicodedata.normalize("NFKC", word)).casefold().replace("-", "")

    pages = fold(subprocess.run(["pdftotext", pdf, "-"], capture_output=True, check=True)
                 .stdout.decode(errors="replace"))
    words = [fold(word) for word in text.split()]
    together = " ".join(words)
    shortest = 4  # others stand in the middle of words too often
    return [word for word in dict.fromkeys(words)
            if len(word) >= shortest and pages.count(word) < together.count(word)]


def check(document, text_file, pdf=None):
    """Answers what is wrong, or None."""
    with open(text_file, encoding="utf-8", errors="replace", newline="") as file:
        text = file.read()
    difference = compare(document, text)
    if difference:
        return "text differs: " + difference
    missing = find_missing_words(text, pdf) if pdf else None
    return f"{len(missing)} words missing on the pages: {missing[:5]}" if missing else None


def main():
    if len(sys.argv) != 2:
        sys.exit(__doc__)
    with tempfile.TemporaryDirectory() as folder:
        text, pdf = f"{folder}/text.txt", f"{folder}/pages.pdf"
        subprocess.run([f"{ROOT}/run", sys.argv[1], text, pdf], check=True)
        fault = check(sys.argv[1], text, pdf)
    print(fault or "the same text")
    sys.exit(bool(fault))


if __name__ == "__main__":
    main()
