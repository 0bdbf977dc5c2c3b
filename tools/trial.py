#!/usr/bin/env python3
"""Runs documents through the host program and says how each one ended.

  tools/trial.py letters/ report.docx        converts each file to PDF and text
  tools/trial.py --sanitize letters/         the same under the sanitizers
  tools/trial.py --mutate 1000 letters/      converts 1000 damaged copies
  tools/trial.py --check letters/            also looks for text that got lost

One line a file: end code, pages, seconds, megabytes. A code of 128 or more is a crash, "time" and
"memory" mean a limit was reached, "sanitizer" a report. Exit code 1 when there was any of these.
"""
import argparse
import collections
import concurrent.futures
import os
import re
import resource
import shutil
import signal
import subprocess
import sys
import tempfile
import threading
import time

import check_text
import mutate

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
SANITIZER_EXIT_CODE = 99
REPORT = re.compile(r"(ERROR: \w+Sanitizer: .*|.*: runtime error: .*|ERROR: LeakSanitizer.*)")
FRAME = re.compile(r"#\d+ 0x\w+ in (\S+).* (?:\S*/)?(src/\S+)")


def read_arguments():
    parser = argparse.ArgumentParser(
        description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("paths", nargs="+", metavar="PATH", help="a document, or a folder of them")
    parser.add_argument("--sanitize", action="store_true", help="use the build with sanitizers")
    parser.add_argument("--program", help="use this host program and build nothing")
    parser.add_argument("--to", default="pdf,txt", help="endings of what is written")
    parser.add_argument("--keep", metavar="FOLDER", help="keep what is written, and reports, here")
    parser.add_argument("--jobs", type=int, default=os.cpu_count())
    parser.add_argument("--time", type=float, help="seconds for one file")
    parser.add_argument("--memory", type=int, default=2500, help="megabytes for one file")
    parser.add_argument("--mutate", type=int, metavar="COUNT", help="run damaged copies instead")
    parser.add_argument("--seed", type=int, default=0, help="of the first damaged copy")
    parser.add_argument("--check", action="store_true", help="look for text that got lost")
    parser.add_argument("--quiet", action="store_true", help="no lines for files that went well")
    arguments = parser.parse_args()
    arguments.time = arguments.time or (120 if arguments.sanitize else 30)
    return arguments


def find_documents(paths):
    documents = []
    for path in paths:
        if not os.path.isdir(path):
            documents.append(path)
            continue
        for folder, _, names in os.walk(path):
            documents += [os.path.join(folder, name) for name in names]
    return sorted(documents)


def build(preset):
    subprocess.run([f"{ROOT}/tools/build", preset, "qro"], check=True)
    return f"{ROOT}/build/{preset}/qro"


def count_pages(pdf):
    if not os.path.exists(pdf):
        return None
    info = subprocess.run(["pdfinfo", pdf], capture_output=True, text=True, errors="replace")
    found = re.search(r"^Pages:\s+(\d+)", info.stdout, re.M)
    return int(found[1]) if found else None


def summarize_report(errors):
    """The first line of a sanitizer's report, and the first place in our own code."""
    found = REPORT.search(errors)
    if not found:
        return None
    place = FRAME.search(errors, found.start())
    what = re.sub(r"0x[0-9a-f]+|==\d+==", "", found[1])
    return what[:160] + (f" in {place[1]} {place[2]}" if place else "")


class Trial:
    def __init__(self, arguments, program, folder):
        self.arguments = arguments
        self.program = program
        self.folder = folder
        self.environment = dict(
            os.environ, TMPDIR=folder,
            ASAN_OPTIONS=f"exitcode={SANITIZER_EXIT_CODE}:hard_rss_limit_mb={arguments.memory}:"
                         "allocator_may_return_null=0:detect_leaks=1",
            LSAN_OPTIONS=f"exitcode={SANITIZER_EXIT_CODE}:print_suppressions=0:"
                         f"suppressions={ROOT}/tests/support/leaks.supp",
            UBSAN_OPTIONS=f"exitcode={SANITIZER_EXIT_CODE}:print_stacktrace=1")

    def limit(self):
        os.setsid()
        if not self.arguments.sanitize:  # their shadow memory needs terabytes of addresses
            size = self.arguments.memory << 20
            resource.setrlimit(resource.RLIMIT_AS, (size, size))

    def start(self, document, outputs, errors):
        """Answers the end code, the seconds and the megabytes."""
        begin = time.monotonic()
        process = subprocess.Popen(
            [self.program, document, *outputs], stdin=subprocess.DEVNULL,
            stdout=subprocess.DEVNULL, stderr=errors, env=self.environment, preexec_fn=self.limit)
        timed_out = threading.Event()

        def stop():
            timed_out.set()
            os.killpg(process.pid, signal.SIGKILL)

        timer = threading.Timer(self.arguments.time, stop)
        timer.start()
        _, status, usage = os.wait4(process.pid, 0)
        timer.cancel()
        process.returncode = os.waitstatus_to_exitcode(status)
        code = "time" if timed_out.is_set() else process.returncode
        return code, time.monotonic() - begin, usage.ru_maxrss >> 10

    def run(self, number, document):
        """Answers a record of how the document ended."""
        name = re.sub(r"[^\w.-]", "_", os.path.basename(document))
        note = ""
        seed = self.arguments.seed + number
        work = os.path.join(self.folder, str(number))
        os.mkdir(work)
        source = document
        if self.arguments.mutate:
            with open(document, "rb") as file:
                damaged, note = mutate.mutate(file.read(), seed)
            source = os.path.join(work, name)
            with open(source, "wb") as file:
                file.write(damaged)
            note = f"seed {seed}: {note}"
            name = f"{seed}-{name}"
        outputs = {ending: os.path.join(work, f"{name}.{ending}")
                   for ending in self.arguments.to.split(",")}
        log = os.path.join(work, name + ".log")
        with open(log, "wb") as errors:
            code, seconds, memory = self.start(source, outputs.values(), errors)
        with open(log, errors="replace") as file:
            text = file.read()

        report = summarize_report(text)
        if "rss limit exhausted" in text or "bad_alloc" in text:
            code = "memory"
        elif report:
            code, note = "sanitizer", f"{report} {note}"
        elif code != 0:
            note = f"{text.strip().splitlines()[-1][:200] if text.strip() else ''} {note}"
        pages = count_pages(outputs["pdf"]) if "pdf" in outputs else None
        fault = None
        if self.arguments.check and code == 0 and "txt" in outputs and source.endswith(".docx"):
            fault = check_text.check(source, outputs["txt"], outputs.get("pdf"))
        if self.arguments.keep:
            for file in os.listdir(work):
                shutil.move(os.path.join(work, file), os.path.join(self.arguments.keep, file))
        shutil.rmtree(work)
        return Record(document, code, pages, seconds, memory, note, fault)


Record = collections.namedtuple("Record", "document code pages seconds memory note fault")


def is_bad(record):
    return (not isinstance(record.code, int) or record.code < 0 or record.code >= 128
            or record.code not in (0, 3, 4, 5) or record.fault)


def print_record(record):
    pages = "-" if record.pages is None else record.pages
    print(f"{record.code!s:>9} {pages!s:>5} p {record.seconds:7.2f} s {record.memory:5} MB  "
          f"{record.document}  {record.note}".rstrip(), flush=True)
    if record.fault:
        print(f"          {record.fault}", flush=True)


def print_summary(records, seconds):
    codes = collections.Counter(str(record.code) for record in records)
    print(f"\n{len(records)} files in {seconds:.0f} s, by end code: "
          + ", ".join(f"{code}: {count}" for code, count in codes.most_common()))
    print(f"{sum(record.pages or 0 for record in records)} pages, "
          f"{sum(1 for record in records if record.fault)} with other text")
    for title, key in (("slowest", "seconds"), ("largest", "memory")):
        top = sorted(records, key=lambda record: -getattr(record, key))[:3]
        print(f"{title}: " + ", ".join(
            f"{os.path.basename(record.document)} ({getattr(record, key):.4g})" for record in top))
    reports = collections.Counter(
        record.note.split(" seed ")[0] for record in records if record.code == "sanitizer")
    for report, count in reports.most_common():
        print(f"{count:5} x {report}")


def main():
    arguments = read_arguments()
    documents = find_documents(arguments.paths)
    if arguments.mutate:
        packages = [path for path in documents if path.endswith(".docx")]
        documents = [packages[(arguments.seed + i) % len(packages)]
                     for i in range(arguments.mutate)]
    program = arguments.program or build("dev" if arguments.sanitize else "release")
    if arguments.keep:
        os.makedirs(arguments.keep, exist_ok=True)
    begin = time.monotonic()
    records = []
    with tempfile.TemporaryDirectory(prefix="trial-") as folder:
        trial = Trial(arguments, program, folder)
        with concurrent.futures.ThreadPoolExecutor(arguments.jobs) as pool:
            runs = [pool.submit(trial.run, number, document)
                    for number, document in enumerate(documents)]
            for run in concurrent.futures.as_completed(runs):
                records.append(run.result())
                if is_bad(records[-1]) or not arguments.quiet:
                    print_record(records[-1])
    print_summary(records, time.monotonic() - begin)
    sys.exit(any(is_bad(record) for record in records))


if __name__ == "__main__":
    main()
