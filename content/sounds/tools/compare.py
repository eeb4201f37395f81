#!/usr/bin/env python3
"""Compares rendered sounds (needs python3-numpy, python3-scipy).

python3 content/sounds/tools/compare.py RENDERED NAME NAME ...
    How alike are they? How strong each of 20 bands of hearing is, every 10 ms over the first 0.6 s, wherever one of the
    two is heard. The numbers are mean differences in decibels. Two takes of one sound lie at 2 to 8; what means
    something else should lie above 12.
python3 content/sounds/tools/compare.py RENDERED --music NAME NAME ...
    Are they heard over the music? How far each one rises above each piece, in decibels, in its three best bands.
python3 content/sounds/tools/compare.py RENDERED --play RECORDING PART PART ...
    Are they heard in a play (see "To record a play" in docs/sound.md)? How far all sounds with this part in their names rise
    above whatever sounded in the half second before, in decibels, in their three best bands: the middle one and the worst tenth.
    What lies above 5 can't be missed."""
import sys
from pathlib import Path
import numpy as np
from scipy.io import wavfile

RATE, STEP = 44100, 441
PLAYED = 1.135    # how strong a file of effects is played at the start volumes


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


def heard_in_play(folder, recording, parts):
    size, before = 2048, RATE // 2
    play = wavfile.read(recording)[1].mean(axis=1) / 32768 / PLAYED
    began = [line.split() for line in Path(recording).with_suffix(".txt").read_text().splitlines()]
    for part in parts:
        clear, own = [], {}
        for second, name in began:
            end = round(float(second) * RATE)
            if part not in name or end < before:
                continue
            if name not in own:
                own[name] = bands(np.pad(read(folder, name), size), STEP, size, 23).max(axis=1)
            clear.append(np.sort(own[name] - bands(play[end - before:end], STEP, size, 23).max(axis=1))[-3:].mean())
        if clear:
            print(f"{part:40} {len(clear):4} times, {np.median(clear):5.1f} dB, worst tenth {np.percentile(clear, 10):5.1f} dB")


def main(folder, *names):
    if names[0] == "--play":
        return heard_in_play(folder, names[1], names[2:])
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
