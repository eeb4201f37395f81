#!/usr/bin/env python3
"""Compares rendered sounds (needs python3-numpy, python3-scipy).

python3 content/sounds/tools/compare.py RENDERED NAME NAME ...
    How alike are they? How strong each of 20 bands of hearing is, every 10 ms over the first 0.6 s, wherever one of the
    two is heard. The numbers are mean differences in decibels. Two takes of one sound lie at 2 to 8; what means
    something else should lie above 12.
python3 content/sounds/tools/compare.py RENDERED --music NAME NAME ...
    Are they heard over the music? How far each one rises above each piece, in decibels, in its three best bands."""
import sys
from pathlib import Path
import numpy as np
from scipy.io import wavfile

RATE, STEP = 44100, 441


def read(folder, name):
    """The first take."""
    sound = wavfile.read(next(file for end in ("", "-1") if (file := Path(folder) / f"{name}{end}.wav").exists()))[1] / 32768
    return sound if sound.ndim == 1 else sound.mean(axis=1)


def bands(sound, step, size, count):
    """Energy of each band, step by step, in decibels."""
    edges, pitch = np.geomspace(80, 14000, count + 1), np.fft.rfftfreq(4 * size, 1 / RATE)
    frames = np.array([sound[i:i + size] for i in range(0, len(sound) - size, step)]) * np.hanning(size)
    energy = np.abs(np.fft.rfft(frames, 4 * size)) ** 2
    return 10 * np.log10(np.array([energy[:, (pitch >= low) & (pitch < high)].sum(axis=1) for low, high in zip(edges, edges[1:])]) + 1e-9)


def picture(sound):
    start = max(0, np.argmax(np.abs(sound) > np.abs(sound).max() * .1) - STEP)
    level = bands(np.pad(sound[start:start + 60 * STEP], (0, 61 * STEP))[:60 * STEP + 1024], STEP, 1024, 20)
    return np.maximum(level - level.max(), -45)


def difference(one, other):
    heard = np.maximum(one, other) > -30
    return np.abs(one - other)[heard].mean()


def main(folder, *names):
    if names[0] != "--music":
        pictures = [picture(read(folder, name)) for name in names]
        for i, name in enumerate(names):
            print(f"{name[-50:]:50}", *(f"{difference(pictures[i], other):5.1f}" for other in pictures[:i]))
        return
    pieces = sorted(file.stem for file in Path(folder).glob("*.wav") if file.stem.startswith(("BGM", "Theme")))
    music = [np.percentile(bands(read(folder, piece), 4410, 4096, 23), 85, axis=1) for piece in pieces]
    print(" " * 50, *(f"{piece.split('_', 1)[1][:6]:>6}" for piece in pieces))
    for name in names[1:]:
        sound = bands(np.pad(read(folder, name), 4096), 1000, 4096, 23).max(axis=1)
        print(f"{name[-50:]:50}", *(f"{np.sort(sound - piece)[-3:].mean():6.0f}" for piece in music))


if __name__ == "__main__":
    main(*sys.argv[1:])
