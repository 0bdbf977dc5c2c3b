#!/usr/bin/env python3
"""Damages a package, such as a .docx file, in a way that the seed decides.

  tools/mutate.py FILE SEED OUT     writes the damaged copy and says what was done
"""
import io
import random
import re
import struct
import sys
import zipfile

TAG = re.compile(rb"<[^<>!?]+>")
ATTRIBUTE = re.compile(rb'="([^"<>]*)"')
ABSURD = [b"-1", b"0", b"1", b"65536", b"2147483647", b"-2147483648", b"4294967296", b"9" * 40,
          b"1e999", b"nan", b"", b"x", b"\xff\xfe", b"-0.0000001", b"100%", b"A" * 70000]
DIRECTORY_ENTRY = b"PK\x01\x02"
DIRECTORY_END = b"PK\x05\x06"


def remove_tag(xml, rng):
    tag = rng.choice(list(TAG.finditer(xml)))
    return xml[:tag.start()] + xml[tag.end():], "removed " + tag.group().decode(errors="replace")


def double_tag(xml, rng):
    tag = rng.choice(list(TAG.finditer(xml)))
    times = rng.choice([1, 1, 2, 5000])
    return (xml[:tag.end()] + tag.group() * times + xml[tag.end():],
            f"repeated {tag.group().decode(errors='replace')} {times} times")


def move_tag(xml, rng):
    tags = list(TAG.finditer(xml))
    tag, place = rng.choice(tags), rng.choice(tags)
    rest = xml[:tag.start()] + xml[tag.end():]
    at = place.end() - (len(tag.group()) if place.start() >= tag.start() else 0)
    return (rest[:at] + tag.group() + rest[at:],
            f"moved {tag.group().decode(errors='replace')} to {at}")


def double_part_of_tree(xml, rng):
    tags = list(TAG.finditer(xml))
    first = rng.randrange(len(tags))
    last = min(len(tags) - 1, first + rng.randrange(1, 60))
    piece = xml[tags[first].start():tags[last].end()]
    at = rng.choice(tags).end()
    return xml[:at] + piece + xml[at:], f"copied {len(piece)} bytes to {at}"


def change_attribute(xml, rng):
    found = list(ATTRIBUTE.finditer(xml))
    numbers = [a for a in found if a.group(1).strip(b"-+.%").isalnum()]
    for _ in range(rng.choice([1, 1, 3])):
        value = rng.choice(numbers or found)
        absurd = rng.choice(ABSURD)
        xml = xml[:value.start(1)] + absurd + xml[value.end(1):]
        numbers = found = list(ATTRIBUTE.finditer(xml))
        what = f"attribute {value.group(1)[:40]!r} became {absurd[:40]!r}"
    return xml, what


def cut_part(data, rng):
    length = rng.randrange(len(data))
    return data[:length], f"cut to {length} bytes"


def change_bytes(data, rng):
    data = bytearray(data)
    for _ in range(rng.choice([1, 4, 50])):
        data[rng.randrange(len(data))] = rng.randrange(256)
    return bytes(data), "changed bytes"


XML_DAMAGES = [remove_tag, double_tag, move_tag, double_part_of_tree, change_attribute,
               change_attribute, cut_part]


def falsify_directory(package, rng):
    """Gives a number in the package's directory another value."""
    data = bytearray(package)
    entries = [m.start() for m in re.finditer(re.escape(DIRECTORY_ENTRY), package)]
    end = package.rfind(DIRECTORY_END)
    # Offset and size of: method, checksum, packed size, size, length of the name, offset.
    if entries and rng.random() < 0.8:
        field, size = rng.choice([(10, 2), (16, 4), (20, 4), (24, 4), (28, 2), (42, 4)])
        at = rng.choice(entries) + field
    else:
        # Number of entries, size and offset of the directory.
        field, size = rng.choice([(10, 2), (12, 4), (16, 4)])
        at = end + field
    value = rng.choice([0, 1, 0xFFFF, 0xFFFFFFFF, 0x7FFFFFFF, rng.getrandbits(32)])
    data[at:at + size] = struct.pack("<I", value)[:size]
    return bytes(data), f"directory: {size} bytes at {at} became {value}"


def mutate(package, seed):
    """Answers the damaged package and a line that says what was done."""
    rng = random.Random(seed)
    kind = rng.random()
    if kind < 0.1:
        return falsify_directory(package, rng)
    if kind < 0.15:
        return cut_part(package, rng)
    if kind < 0.2:
        return change_bytes(package, rng)

    try:
        source = zipfile.ZipFile(io.BytesIO(package))
    except zipfile.BadZipFile:
        return change_bytes(package, rng)
    parts = {}
    for name in source.namelist():
        try:
            parts[name] = source.read(name)
        except (zipfile.BadZipFile, OSError, RuntimeError, EOFError, ValueError):
            pass  # damaged already
    names = [name for name, data in parts.items() if data]
    main = [name for name in names if name.endswith("document.xml")]
    done = []
    for _ in range(rng.choice([1, 1, 1, 3])):
        name = rng.choice(main if main and rng.random() < 0.6 else names)
        has_tags = name.endswith((".xml", ".rels")) and TAG.search(parts[name])
        damage = rng.choice(XML_DAMAGES if has_tags else [cut_part, change_bytes])
        if not parts[name] or (damage is change_attribute and not ATTRIBUTE.search(parts[name])):
            continue
        if damage not in (cut_part, change_bytes) and not TAG.search(parts[name]):
            continue
        parts[name], what = damage(parts[name], rng)
        done.append(f"{name}: {what[:200]}")
    packed = io.BytesIO()
    with zipfile.ZipFile(packed, "w", zipfile.ZIP_DEFLATED, compresslevel=1) as target:
        for name, data in parts.items():
            target.writestr(zipfile.ZipInfo(name), data)
    return packed.getvalue(), "; ".join(done) or "packed anew"


def main():
    if len(sys.argv) != 4:
        sys.exit(__doc__)
    with open(sys.argv[1], "rb") as file:
        damaged, what = mutate(file.read(), int(sys.argv[2]))
    with open(sys.argv[3], "wb") as file:
        file.write(damaged)
    print(what)


if __name__ == "__main__":
    main()
