#!/usr/bin/env python3
"""Reads the pieces of music and lists what may sound wrong: python3 content/sounds/tools/check_music.py [PIECE ...]

  clash    two players a semitone (or a ninth) apart for longer than half a beat
  foreign  a long tone on the beat that is not in the chord and does not move on by a step
  leap     a melody jumps by more than an octave
  breath   a blown melody without a rest for more than 10 seconds
  parallel melody and bass move in octaves or fifths over three bars
Then one line for each piece: bars, seconds, and the range of each melody."""
import json, re, sys
from pathlib import Path

SOUND = Path(__file__).parent.parent
INSTRUMENTS = json.loads((SOUND / "instruments.json").read_text())
SCALES = {"major": (0, 2, 4, 5, 7, 9, 11), "lydian": (0, 2, 4, 6, 7, 9, 11), "mixolydian": (0, 2, 4, 5, 7, 9, 10),
          "minor": (0, 2, 3, 5, 7, 8, 10), "dorian": (0, 2, 3, 5, 7, 9, 10), "phrygian": (0, 1, 3, 5, 7, 8, 10),
          "harmonic": (0, 2, 3, 5, 7, 8, 11)}
QUALITIES = {"m": (3, 7, 10), "M": (4, 7, 10), "o": (3, 6, 9), "s": (5, 7, 10)}
NAMES = "C C# D Eb E F F# G Ab A Bb B".split()
BLOWN = {"whistle", "flute", "pipe", "horn", "tuba"}


def lowest(player):
    entry = INSTRUMENTS[player]
    return entry.get("lowest") or (lowest(entry["is"].split()[-1]) if "is" in entry else 57)


def steps(line, length, beats):
    """(start, length, text) of each step, as the synthesizer counts them."""
    bars, found = line.strip("~| ").split("|"), []

    def divide(text, start, span):
        parts = re.findall(r"\[[^]]*\]|\S+", text)
        for part in parts:
            if part[0] == "[":
                divide(part[1:-1], start, span / len(parts))
            elif part == "-":
                found[-1][1] += span / len(parts)
            else:
                found.append([start, span / len(parts), part.rstrip("!?")])
            start += span / len(parts)

    for bar in range(round(length / beats)):
        divide(bars[bar % len(bars)], bar * beats, beats)
    return [step for step in found if step[2] != "."]


def interval(tone, scale):
    step = int(re.search(r"\d", tone)[0]) - 1
    marks = {"#": 1, "b": -1, "'": 12, ",": -12}
    return scale[step % 7] + 12 * (step // 7) + sum(marks.get(mark, 0) for mark in tone)


def chord(text, scale):
    """Root above the tonic, and its own scale."""
    alter, step, quality, seventh = re.fullmatch(r"([#b]?)([1-7])([mMos]?)(7?)", text).groups()
    step = int(step) - 1
    own = [scale[(step + i) % 7] + 12 * ((step + i) // 7) - scale[step] for i in range(7)]
    if quality:
        own[2], own[4], own[6] = QUALITIES[quality]
    return scale[step] + {"#": 1, "b": -1, "": 0}[alter], own, [own[i] for i in ((0, 2, 4, 6) if seventh else (0, 2, 4))]


def read(path):
    head, sections, lines = {"beats": "4"}, {}, None
    for line in path.read_text().splitlines():
        if not line.strip() or line[0] == "#":
            continue
        if line[0] == "[":
            names = line.strip("[] ").split("=")
            lines = sections[names[0].strip()] = dict(sections[names[1].strip()]) if len(names) > 1 else {}
        else:
            name, rest = line.split(None, 1)
            (head if lines is None else lines)[name] = rest
    return head, sections


def main(path):
    head, sections = read(path)
    beats, beat = float(head["beats"]), 60 / float(head["tempo"])
    tonic = "C D EF G A B".index(head["key"][0]) + {"#": 1, "b": -1, " ": 0}[head["key"][1]]
    scale = SCALES[head["key"].split()[1]]
    fold = lambda pitch, low: low + (pitch - low) % 12
    notes, start, problems, ranges = [], 0, [], {}

    for name in head["form"].split():
        section = sections[name]
        length = len(section["chords"].strip("|").split("|")) * beats
        chords = [(at, *chord(text, scale)) for at, _, text in steps(section["chords"], length, beats)]
        for player, line in section.items():
            if player == "chords" or line[0] == "=":
                continue
            base = lowest(player)
            for at, span, text in steps(line, length, beats):
                root, own, voices = next(entry[1:] for entry in reversed(chords) if entry[0] < at + .001)
                tones = {(tonic + root + voice) % 12 for voice in voices} | ({(tonic + root + 9) % 12} if own[2] == 4 else set())
                if text == "o":
                    continue
                if text == "x":
                    pitches = [fold(tonic + root + voice, base) for voice in voices]
                elif line[0] == "~":
                    pitches = [fold(tonic + root, base) + interval(tone, own) for tone in text.split("+")]
                else:
                    pitches = [fold(tonic, base) + interval(tone, scale) for tone in text.split("+")]
                for pitch in pitches:
                    notes.append((start + at, span, pitch, player, line[0] == "|", pitch % 12 in tones, f"{name} bar {int(at // beats) + 1}"))
        start += length

    melodies = {}
    for note in sorted(notes):
        if note[4]:
            melodies.setdefault(note[3], []).append(note)
    for player, line in melodies.items():
        ranges[player] = "-".join(NAMES[p % 12] + str(p // 12 - 1) for p in (min(n[2] for n in line), max(n[2] for n in line)))
        breath = line[0][0]
        for now, then in zip(line, line[1:] + [line[0]]):
            gap = then[0] - now[0] - now[1]
            if abs(then[2] - now[2]) > 12 and -.01 < gap < .6:
                problems.append(("leap", player, now[6], then[2] - now[2]))
            if not now[5] and now[1] >= 1 and now[0] % 1 == 0 and (abs(then[2] - now[2]) > 2 or gap > .1):
                problems.append(("foreign", player, now[6], NAMES[now[2] % 12]))
            if gap > .1 or then is line[0]:
                if player in BLOWN and (now[0] + now[1] - breath) * beat > 10:
                    problems.append(("breath", player, now[6], round((now[0] + now[1] - breath) * beat)))
                breath = then[0]

    for player, line in melodies.items():
        if player in ("bass", "tuba"):
            continue
        downbeats = []
        for bar in range(round(start / beats)):
            above = next((n for n in line if n[0] <= bar * beats < n[0] + n[1]), None)
            below = min((n[2] for n in notes if n[0] == bar * beats and n[3] in ("bass", "tuba")), default=None)
            downbeats.append((above[2] - below, below, above[6]) if above and below else (1, 0, ""))
        for a, b, c in zip(downbeats, downbeats[1:], downbeats[2:]):
            if a[0] % 12 == b[0] % 12 == c[0] % 12 in (0, 7) and a[1] != b[1] != c[1]:
                problems.append(("parallel", player, c[2], "octaves" if a[0] % 12 == 0 else "fifths"))

    notes.sort()
    for i, now in enumerate(notes):
        for then in notes[i + 1:]:
            if then[0] >= now[0] + now[1] - .001:
                break
            together = min(now[0] + now[1], then[0] + then[1]) - then[0]
            if abs(now[2] - then[2]) in (1, 13) and together > .5:
                problems.append(("clash", f"{now[3]} {NAMES[now[2] % 12]}, {then[3]} {NAMES[then[2] % 12]}", then[6], f"{together:g} beats"))
    for problem in dict.fromkeys(problems):
        print("  ", *problem)
    print(f"{path.stem}: {start / beats:.0f} bars, {start * beat:.0f} s; " + ", ".join(f"{k} {v}" for k, v in ranges.items()))


def pieces(names):
    return [path for path in sorted((SOUND.parent / "music").glob("*.txt")) if not names or any(name in path.stem for name in names)]


if __name__ == "__main__":
    for path in pieces(sys.argv[1:]):
        main(path)
