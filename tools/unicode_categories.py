#!/usr/bin/env python3
"""Writes src/engine/UnicodeCategories.inc from Python's Unicode tables."""
import pathlib
import unicodedata

runs = []
for code in range(0x110000):
    category = "LMNPSZC".index(unicodedata.category(chr(code))[0])
    if not runs or runs[-1] & 7 != category:
        runs.append(code << 3 | category)
lines = [f"// Unicode {unicodedata.unidata_version}, written by tools/unicode_categories.py"]
lines += ["".join(f"{run:#x}," for run in runs[i:i + 12]) for i in range(0, len(runs), 12)]
target = pathlib.Path(__file__).parents[1] / "src/engine/UnicodeCategories.inc"
target.write_text("\n".join(lines) + "\n")
