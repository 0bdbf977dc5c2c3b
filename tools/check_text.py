#!/usr/bin/env python3
"""Compares what the host program writes with the text of a .docx package, read on its own.

  tools/check_text.py FILE.docx     the text file and the pages that ./run writes

The text is that of the body, without deletions, field instructions and what stands in drawings. Of
alternate content it is the first choice that we understand, else the fallback. Space and marks that
plain text has no place for don't count.

The pages must hold the text of the body, the notes and the usual headers and footers: whole, in
order, and that of the body only once.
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
SHORTEST_PIECE = 12  # shorter ones stand in others too often
# Stands where something else may come between two texts on the page; no text itself.
GAP = "\0"
# Stands for a character of a symbol font, which text files have as another one that looks like it.
SYMBOL = "\uFFFC"
GAPS = {"p", "br", "cr", "tab", "ptab", "sym", "drawing", "pict", "object", "footnoteReference",
        "endnoteReference", "fldChar", "fldSimple", "oMath", "ruby", "softHyphen"}
# Deleted, or not text of the body.
LEFT_OUT = {"del", "moveFrom", "delText", "delInstrText", "instrText", "drawing", "pict", "object",
            "rt", "rPr", "pPr", "sdtPr", "sdtEndPr", "sectPr", "tblPr", "trPr", "tcPr"}

# They show the end of their instruction.
BUTTON = re.compile(r"\s*(?:MACROBUTTON|GOTOBUTTON)\s+\S+\s+(.*)", re.IGNORECASE | re.DOTALL)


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
        self.shown = []  # the same without hidden text and repeated table rows, with gaps
        self.unseen = 0  # elements around the current one that aren't shown as they stand
        self.references = []  # the kind and number of each note
        # The tree forgets the prefixes that "Requires" names.
        self.namespaces = dict(
            (prefix.decode(), uri.decode())
            for prefix, uri in re.findall(rb'xmlns:([\w-]+)\s*=\s*["\']([^"\']*)', part))
        # For each open field, whether its instruction is being read.
        self.fields = []
        self.instructions = []
        self.result_starts = []
        self.check_boxes = []  # for each open field, its box or nothing
        self.read(xml.etree.ElementTree.fromstring(part))

    def is_understood(self, choice):
        return all(self.namespaces.get(prefix) in UNDERSTOOD
                   for prefix in choice.get("Requires", "?").split())

    def add(self, text):
        if not any(self.fields):
            self.text.append(text)
            if not self.unseen:
                self.shown.append(text)

    def read(self, element):
        name = split(element.tag)[1]
        if name in GAPS:
            self.shown.append(GAP)
        if name in ("footnoteReference", "endnoteReference"):
            self.references += [(name[:-9], value) for key, value in element.items()
                                if split(key)[1] == "id"]
        if name == "instrText" and self.instructions:
            self.instructions[-1] += element.text or ""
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
        elif name == "sym" and not any(self.fields):
            self.text.append(SYMBOL)
        elif name == "fldChar":
            kind = next((value for key, value in element.items()
                         if split(key)[1] == "fldCharType"), "")
            if kind == "begin":
                self.fields.append(True)
                self.instructions.append("")
                self.result_starts.append(0)
                self.check_boxes.append(find_check_box(element))
            elif kind == "separate" and self.fields:
                self.fields[-1] = False
                self.result_starts[-1] = len(self.text)
            elif kind == "end" and self.fields:
                has_result = not self.fields.pop() and len(self.text) > self.result_starts[-1]
                self.result_starts.pop()
                button = BUTTON.match(self.instructions.pop())
                if button and not has_result:
                    self.add(button[1])
                self.add(self.check_boxes.pop())
            return
        unseen = is_unseen(element)
        self.unseen += unseen
        for child in element:
            self.read(child)
        self.unseen -= unseen


def is_on(element):
    return not any(split(key)[1] == "val" and value in ("0", "false", "off")
                   for key, value in element.items())


def is_unseen(element):
    """Whether the run is hidden, or the row is a heading that each page repeats."""
    return any(split(mark.tag)[1] in ("vanish", "tblHeader") and is_on(mark)
               for child in element if split(child.tag)[1] in ("rPr", "trPr") for mark in child)


def find_check_box(field):
    """Answers what the form field looks like, if it is a check box."""
    for box in field.iter():
        if split(box.tag)[1] == "checkBox":
            states = [is_on(state) for state in box
                      if split(state.tag)[1] in ("default", "checked")]
            return "\u2612" if states and states[-1] else "\u2610"
    return ""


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
        expected = normalize(re.sub("[\uF020-\uF0FF]", SYMBOL, read_body(document)))
    except (KeyError, OSError, RuntimeError, zipfile.BadZipFile, NotImplementedError,
            xml.etree.ElementTree.ParseError):
        return None
    found = normalize(text)
    if re.fullmatch(re.escape(expected).replace(SYMBOL, ".?"), found):
        return None
    at = len(os.path.commonprefix([expected, found]))
    near = slice(max(0, at - 10), at + 30)
    return (f"{len(found)} of {len(expected)} characters; at {at} "
            f"expected {expected[near]!r}, found {found[near]!r}")


def fold(text):
    # Hyphens at the end of a line are lost.
    return normalize(unicodedata.normalize("NFKC", text)).casefold().replace("-", "")


def read_pages(pdf, *options):
    """Answers the text of each page."""
    output = subprocess.run(["pdftotext", *options, pdf, "-"], capture_output=True, check=True)
    return [fold(page) for page in output.stdout.decode(errors="replace").split("\f")]


def list_pieces(reader):
    """Answers the texts that stand on a page without a gap, but for those that are too short."""
    pieces = [fold(piece) for piece in "".join(reader.shown).split(GAP)]
    return [piece for piece in pieces if len(piece) >= SHORTEST_PIECE]


def is_divided(piece, pages):
    """Whether the text begins on one page and ends on the next."""
    for page, following in zip(pages, pages[1:]):
        low, high = 0, len(piece)
        while low < high:
            middle = (low + high + 1) // 2
            low, high = (middle, high) if piece[:middle] in page else (low, middle - 1)
        if low and any(piece[end:] in following for end in range(low, max(low - 3, 0), -1)):
            return True
    return False


def read_other_parts(package, main, body):
    """Answers the texts of the notes that the body has, and of its usual header and footer."""
    relations = xml.etree.ElementTree.fromstring(package.read(
        posixpath.join(posixpath.dirname(main), "_rels", posixpath.basename(main) + ".rels")))
    targets = {relation.get("Id"): (relation.get("Type", "").rsplit("/", 1)[-1], posixpath.normpath(
        posixpath.join(posixpath.dirname("/" + main), relation.get("Target", ""))).lstrip("/"))
        for relation in relations}
    pieces = []
    for kind, name in targets.values():
        if kind not in ("footnotes", "endnotes") or name not in package.namelist():
            continue
        root = xml.etree.ElementTree.fromstring(package.read(name))
        for note in list(root):
            number = next((value for key, value in note.items() if split(key)[1] == "id"), "")
            if (kind[:-1], number) not in body.references:
                root.remove(note)
        pieces += list_pieces(BodyReader(xml.etree.ElementTree.tostring(root)))

    document = xml.etree.ElementTree.fromstring(package.read(main))
    sections = [e for e in document.iter() if split(e.tag)[1] == "sectPr"]
    if len(sections) == 1 and not any(split(e.tag)[1] == "titlePg" for e in sections[0]):
        for reference in sections[0]:
            values = {split(key)[1]: value for key, value in reference.items()}
            kind, name = targets.get(values.get("id"), ("", ""))
            if kind in ("header", "footer") and values.get("type") == "default":
                pieces += list_pieces(BodyReader(package.read(name)))
    return pieces


def find_missing_words(text, pages):
    """Answers the words that the pages show less often than the text has them."""
    words = [fold(word) for word in text.split()]
    together = " ".join(words)
    shortest = 4  # others stand in the middle of words too often
    return [word for word in dict.fromkeys(words)
            if len(word) >= shortest and pages.count(word) < together.count(word)]


def find_fault_on_pages(document, pdf):
    """Answers the first text that is missing, out of order or doubled on the pages, or None."""
    with zipfile.ZipFile(document) as package:
        main = find_main_part(package)
        body = BodyReader(package.read(main))
        others = read_other_parts(package, main, body)
    pages = read_pages(pdf, "-raw")  # in the order in which it was drawn
    text = GAP.join(pages)
    pieces = list_pieces(body)
    expected = GAP.join([fold("".join(body.shown).replace(GAP, "")), *others])
    missing = find_missing_words("".join(body.shown).replace(GAP, " "), text)
    if missing:
        return f"{len(missing)} words missing on the pages: {missing[:5]}"
    last = 0
    for piece in pieces + others:
        at = text.find(piece)
        if at < 0:
            if not is_divided(piece, pages):
                return f"missing on the pages: {piece[:60]!r}"
        elif expected.count(piece) == 1 and piece not in others:
            if text.count(piece) > 1:
                return f"doubled on the pages: {piece[:60]!r}"
            if at < last:
                return f"out of order on the pages: {piece[:60]!r}"
            last = at
    return None


def check(document, text_file, pdf=None):
    """Answers what is wrong, or None."""
    with open(text_file, encoding="utf-8", errors="replace", newline="") as file:
        text = file.read()
    difference = compare(document, text)
    if difference:
        return "text differs: " + difference
    try:
        return find_fault_on_pages(document, pdf) if pdf else None
    except (KeyError, OSError, RuntimeError, zipfile.BadZipFile, NotImplementedError,
            xml.etree.ElementTree.ParseError):
        return None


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
