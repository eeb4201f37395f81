#!/usr/bin/env python3
"""Measures rendered sounds (needs python3-numpy, python3-scipy): python3 content/sounds/tools/measure.py RENDERED [PART OF A NAME]

Prints a table of loudness, peak, length, the wait until a sound is heard and its brightness, then what looks wrong:
clipping, a slow start, silence at the end, an offset, a seam in a loop, takes that differ too much."""
import json, sys
from pathlib import Path
import numpy as np
from scipy.io import wavfile
from scipy.signal import bilinear, lfilter

RATE = 44100
# The K curve of broadcasting, from its analogue prototypes.
w, v = 2 * np.pi * 1681.97, 2 * np.pi * 38.135
SHELF = bilinear([1.58486, 1.25872 * w / .7072, w * w], [1, w / .7072, w * w], RATE)
RUMBLE = bilinear([1, 0, 0], [1, v / .5003, v * v], RATE)


def power(sound):
    weighed = lfilter(*RUMBLE, lfilter(*SHELF, sound, axis=0), axis=0)
    return 2 * np.mean(weighed ** 2, axis=1)


def decibels(value):
    return 10 * np.log10(max(value, 1e-10))


def measure(sound, loop):
    energy = power(sound)
    if loop:
        loud = decibels(energy.mean())
    else:
        total = np.cumsum(np.concatenate([[0], np.pad(energy, (0, RATE // 5))]))
        loud = decibels((total[RATE // 5:] - total[:-RATE // 5]).max() / (RATE / 5))
    mono = sound.mean(axis=1)
    smooth = np.sqrt(np.convolve(mono ** 2, np.ones(220) / 220, "same"))
    heard = np.argmax(smooth > smooth.max() * .1) / RATE
    spectrum = np.abs(np.fft.rfft(mono[:RATE * 4])) ** 2
    pitch = np.fft.rfftfreq(len(mono[:RATE * 4]), 1 / RATE)
    centre = np.exp((np.log(pitch[1:]) * spectrum[1:]).sum() / spectrum[1:].sum())
    return loud, 20 * np.log10(np.abs(sound).max() + 1e-9), len(sound) / RATE, heard, centre


def main(folder, part=""):
    folder, doubts = Path(folder), []
    print(f"{'sound':62}{'loud':>6}{'peak':>6}{'sec':>7}{'heard':>7}{'centre':>7}")
    categories = {}
    for entry in json.loads((folder / "sounds.json").read_text()):
        if part not in entry["Name"]:
            continue
        loop, takes = entry["Loop"], []
        for file in entry["Files"]:
            sound = wavfile.read(folder / file)[1].reshape(-1, 2 if wavfile.read(folder / file)[1].ndim > 1 else 1) / 32768
            takes.append(measure(sound, loop))
            loud, peak, seconds, heard, centre = takes[-1]
            doubt = lambda text: doubts.append(f"{file}: {text}")
            if peak > -.5: doubt(f"peak {peak:.1f} dB")
            if not loop and heard > .08 and seconds < 1: doubt(f"heard only after {heard * 1000:.0f} ms")
            if not loop and np.abs(sound[-int(.1 * RATE):]).max() < .0005: doubt("ends in silence")
            if abs(sound.mean()) > .01: doubt(f"offset {sound.mean():.3f}")
            if loop:    # the step over the seam against the usual steps around it
                ring = np.concatenate([sound[-2000:], sound[:2000]])
                steps = np.abs(np.diff(ring, 2, axis=0)).max(axis=1)
                if steps[1996:2001].max() > 4 * np.sort(steps)[-80] + .003: doubt(f"seam {steps[1996:2001].max():.3f} against {np.sort(steps)[-80]:.3f}")
        louds = [take[0] for take in takes]
        if max(louds) - min(louds) > 1.5: doubts.append(f"{entry['Name']}: takes differ by {max(louds) - min(louds):.1f} dB")
        mean = np.mean(takes, axis=0)
        categories.setdefault(entry["Category"], []).append(mean)
        print(f"{entry['Name']:62}{mean[0]:6.1f}{mean[1]:6.1f}{mean[2]:7.2f}{mean[3] * 1000:7.0f}{mean[4]:7.0f}")
    print()
    for name, rows in categories.items():
        loud, peak, seconds = np.array(rows)[:, :3].T
        print(f"{name:12} {len(rows):4} sounds, loudness {loud.min():.0f} to {loud.max():.0f}, peak up to {peak.max():.1f}, {seconds.min():.2f} to {seconds.max():.1f} s")
    print("\n".join(["", *doubts]) if doubts else "\nNothing looks wrong.")


if __name__ == "__main__":
    main(*sys.argv[1:])
