#!/usr/bin/env python3
"""How loud is each section of a piece, and how much of its loop is new? (needs python3-numpy, python3-scipy)

python3 content/sounds/tools/sections.py RENDERED [PIECE ...]
Prints the seconds of a loop, those until every bar of its leading melodies has been heard, and the loudness of each section. A
section that is more than 4 dB softer than the one before it is marked: players hear a hole."""
import re, sys
from pathlib import Path
from scipy.io import wavfile
from check_music import pieces, read
from measure import RATE, decibels, power

HOLE = 4


def bars(line):
    return [" ".join(bar.split()) for bar in re.sub("[!?]", "", line).strip("| ").split("|")]


def main(folder, *names):
    for path in pieces(names):
        head, sections = read(path)
        bar = float(head["beats"]) * 60 / float(head["tempo"])
        energy = power(wavfile.read(Path(folder) / f"{path.stem}.wav")[1] / 32768)
        start, heard, louds = 0, set(), []
        for name in head["form"].split():
            section = sections[name]
            end = start + len(bars(section["chords"])) * bar
            louds.append(decibels(energy[round(start * RATE):round(end * RATE)].mean()))
            melodies = [bars(line) for player, line in section.items() if line[0] == "|" and player not in ("chords", "bass", "tuba")]
            leader = max(melodies, key=lambda melody: len(re.findall(r"\d", " ".join(melody))), default=[])
            heard.update(text for text in leader if re.search(r"\d", text))
            start = end
        marks = ["  <- a hole" if now < before - HOLE else "" for before, now in zip([louds[-1]] + louds, louds)]
        print(f"{path.stem}: {start:.0f} s, {len(heard) * bar:.0f} s of them new")
        print("".join(f"    {name:10}{loud:6.1f}{mark}\n" for name, loud, mark in zip(head["form"].split(), louds, marks)), end="")


if __name__ == "__main__":
    main(*sys.argv[1:])
