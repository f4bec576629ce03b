"""Plays the title's sounds from short recipes and writes them as MP3.

    synthesiser.py RECIPE OUT

The recipe `title/sounds/click.txt` makes Replace/Sound/click.mp3; recipes in `title/sounds/Images` make sounds
in Images. A line of a recipe plays its notes one after another:

    TIMES INSTRUMENT STRENGTH NOTE NOTE ...         0,8 bell .7 C5:.5 E5 G5+C6:2

TIMES are beats: the line is played once from each of them. A NOTE is a pitch, several pitches at once
(`G5+C6`), a gliding pitch (`C5>G5`) or a rest (`-`). The number behind a colon is the beats until the next
note; a note without a number lasts as long as the note before. `#` begins a comment. Lines of settings:

    tempo N     beats in a minute; by default 60, so that a beat is a second
    length N    seconds after which the sound has faded away; by default 0.9
    level N     decibels above (or below) all other sounds, which are equally loud to the ear
    loop N      beats after which the sound begins anew; notes that ring longer go on over its beginning
"""

import math
import re
import subprocess
import tempfile
import wave
from dataclasses import dataclass, field
from functools import lru_cache
from pathlib import Path

import numpy as np

from rule import SourceError, run, write_file

RATE = 44100
LOUDNESS = -16.0  # of the loudest 0.4 seconds, in LUFS
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


@dataclass(frozen=True)
class Instrument:
    """Partials are (multiple of the pitch, strength, seconds until it has faded to a third)."""

    partials: tuple[tuple[float, float, float], ...] = ()
    attack: float = 0.002  # seconds
    held: bool = False  # sounds for the whole note instead of fading from the start
    vibrato: float = 0.0  # share of the pitch
    formants: tuple[float, ...] = ()  # frequencies that a voice lets through
    noise: float = 0.0  # width of the noise around the pitch, in octaves
    grains: int = 0  # hits scattered over the note
    side: float = 0.0  # from -1, left, to 1, right


def harmonics(count: int, fall: float, ring: float) -> tuple[tuple[float, float, float], ...]:
    return tuple((n, n**-fall, ring / n**0.7) for n in range(1, count + 1))


INSTRUMENTS = {
    "wood": Instrument(((1, 1, 0.11), (3.93, 0.3, 0.045), (9.2, 0.1, 0.015))),
    "thumb": Instrument(((1, 1, 0.5), (2.0, 0.1, 0.3), (5.8, 0.12, 0.05)), side=0.25),
    "bell": Instrument(((1, 1, 0.5), (2.01, 0.4, 0.3), (2.76, 0.3, 0.2), (5.4, 0.15, 0.08)), side=-0.3),
    "coin": Instrument(((1, 1, 0.09), (1.51, 0.6, 0.11), (2.63, 0.4, 0.06), (3.9, 0.2, 0.03)), attack=0.0005),
    "harp": Instrument(harmonics(7, 1.7, 0.7), side=-0.2),
    "flute": Instrument(((1, 1, 1), (2, 0.18, 1), (3, 0.06, 1)), attack=0.05, held=True, vibrato=0.005, side=0.2),
    "horn": Instrument(harmonics(9, 1.2, 1), attack=0.03, held=True),
    "pad": Instrument(harmonics(4, 1.9, 1), attack=0.6, held=True, vibrato=0.002, side=0.1),
    "voice": Instrument(harmonics(14, 0.5, 1), attack=0.012, held=True, vibrato=0.02, formants=(850, 2300)),
    "drum": Instrument(((1, 1, 0.07), (1.6, 0.4, 0.04)), attack=0.001),
    "wind": Instrument(attack=0.15, held=True, noise=1.2),
    "brush": Instrument(((1, 0, 0.035),), noise=1.5, side=0.4),
    "chain": Instrument(((1, 1, 0.014), (1.47, 0.8, 0.02), (2.09, 0.6, 0.011)), attack=0.0003, grains=9),
}


@dataclass
class Recipe:
    tempo: float = 60
    length: float = 0.9
    level: float = 0
    loop: float = 0
    notes: list[tuple] = field(default_factory=list)  # start, instrument, strength, pitch, beats


def pitch(text: str) -> float:
    """Frequency of a note such as A4 or F#5."""
    match = re.fullmatch(r"([A-G])(#?)(\d)", text)
    if not match:
        raise ValueError(f'"{text}" is no pitch')
    step = NOTES[match[1]] + bool(match[2]) + 12 * (int(match[3]) + 1)
    return 440 * 2 ** ((step - 69) / 12)


def read(file: Path) -> Recipe:
    recipe = Recipe()
    for line, text in enumerate(file.read_text(encoding="utf-8").splitlines(), 1):
        words = re.sub(r"(^|\s)#.*", "", text).split()  # not the # of a pitch
        if not words:
            continue
        try:
            if words[0] in ("tempo", "length", "level", "loop"):
                setattr(recipe, words[0], float(words[1]))
                continue
            times, instrument, strength, *notes = words
            if instrument not in INSTRUMENTS:
                raise ValueError(f'no instrument "{instrument}"; there are {", ".join(INSTRUMENTS)}')
            for start in map(float, times.split(",")):
                beats = 1.0
                for note in notes:
                    sound, _, given = note.partition(":")
                    beats = float(given or beats)
                    for one in sound.split("+") if sound != "-" else ():
                        list(map(pitch, one.split(">")))  # reports a wrong pitch now, with its line
                        recipe.notes.append((start, instrument, float(strength), one, beats))
                    start += beats
        except (ValueError, IndexError) as error:
            raise SourceError(file, line, str(error)) from None
    return recipe


def play(recipe: Recipe):
    """The sound as two channels."""
    beat = 60 / recipe.tempo
    seconds = recipe.loop * beat or recipe.length
    sound = np.zeros((2, round(seconds * RATE) + (8 * RATE if recipe.loop else 0)))
    for start, instrument, strength, text, beats in recipe.notes:
        first = round(start * beat * RATE)
        note = strength * tone(instrument, text, beats * beat)[: sound.shape[1] - first]
        side = INSTRUMENTS[instrument].side if recipe.loop else 0
        sound[0, first : first + len(note)] += note * math.sqrt((1 - side) / 2)
        sound[1, first : first + len(note)] += note * math.sqrt((1 + side) / 2)
    sound += 0.16 * room(sound)
    if recipe.loop:
        end = round(seconds * RATE)
        sound[:, : sound.shape[1] - end] += sound[:, end:]
        return sound[:, :end]
    fade = np.clip((seconds - np.arange(sound.shape[1]) / RATE) / (0.35 * seconds), 0, 1)
    return sound * fade**1.5


@lru_cache(maxsize=None)
def tone(name: str, text: str, seconds: float):
    instrument = INSTRUMENTS[name]
    ring = 0.05 + instrument.attack if instrument.held else 5 * max(fade for *_, fade in instrument.partials)
    length = seconds + ring if instrument.held or instrument.grains else ring
    t = np.arange(round(length * RATE)) / RATE
    chance = np.random.RandomState(sum(map(ord, name + text)))
    low, high = (pitch(end) for end in (text.split(">") * 2)[:2])
    middle = math.sqrt(low * high)
    way = np.clip(t / seconds, 0, 1)
    frequency = low * (high / low) ** (way * way * (3 - 2 * way))
    frequency = frequency * (1 + instrument.vibrato * np.sin(2 * np.pi * 5.5 * t) * np.clip(t * 8, 0, 1))
    phase = 2 * np.pi * np.cumsum(frequency) / RATE

    sound = np.zeros(len(t))
    for multiple, strength, fade in instrument.partials:
        if instrument.formants:
            ratios = [middle * multiple / formant for formant in instrument.formants]
            strength *= 0.06 + sum(math.exp(-((ratio - 1) ** 2) * 12) for ratio in ratios)
        if low * multiple < 16000:
            sound += strength * np.sin(phase * multiple) * (1 if instrument.held else np.exp(-t / fade))
    if instrument.noise:
        spectrum = np.fft.rfft(chance.standard_normal(len(t)))
        octaves = np.log2(np.maximum(np.fft.rfftfreq(len(t), 1 / RATE), 1) / middle)
        hiss = np.fft.irfft(spectrum * np.exp(-((octaves / instrument.noise) ** 2) * 2), len(t))
        sound += hiss / np.abs(hiss).max() * (1 if instrument.held else np.exp(-t / instrument.partials[0][2]))
    sound *= np.clip(t / instrument.attack, 0, 1)
    if instrument.held:
        sound *= np.clip((seconds + ring - t) / ring, 0, 1) ** 1.5
    if instrument.grains:
        grain, sound = sound, np.zeros(len(t))
        for number in range(instrument.grains):
            first = round(seconds * RATE * (number + 0.5 * chance.rand() * (number > 0)) / instrument.grains)
            sound[first:] += grain[: len(t) - first] * (0.5 + 0.5 * chance.rand())
    return sound


def room(sound):
    """The echo of a small room, a little different for each ear."""
    t = np.arange(round(0.6 * RATE)) / RATE
    size = 1 << (sound.shape[1] + len(t)).bit_length()
    echo = np.random.RandomState(7).standard_normal((2, len(t))) * np.exp(-t / 0.11) * np.clip((t - 0.012) * 60, 0, 1)
    spectrum = np.fft.rfft(echo, size)
    spectrum *= 1 / (1 + (np.fft.rfftfreq(size, 1 / RATE) / 3500) ** 2)  # walls swallow what is shrill
    return np.fft.irfft(np.fft.rfft(sound, size) * spectrum, size)[:, : sound.shape[1]] / 18


def loudness(sound) -> float:
    """The loudest 0.4 seconds as the ear weighs them (ITU-R BS.1770), in LUFS."""
    z = np.exp(-2j * np.pi * np.fft.rfftfreq(sound.shape[1], 1 / RATE) / 48000)
    shelf = (1.53512485958697 - 2.69169618940638 * z + 1.19839281085285 * z**2) / (
        1 - 1.69065929318241 * z + 0.73248077421585 * z**2
    )
    low_cut = (1 - 2 * z + z**2) / (1 - 1.99004745483398 * z + 0.99007225036621 * z**2)
    weighed = np.fft.irfft(np.fft.rfft(sound) * shelf * low_cut, sound.shape[1])
    energy = np.cumsum(np.concatenate([[0], (weighed**2).sum(axis=0)]))
    window = round(0.4 * RATE)
    loudest = (energy[window:] - energy[:-window]).max() if len(energy) > window else energy[-1]
    return -0.691 + 10 * math.log10(loudest / window + 1e-12)


def main(arguments: list[str]) -> None:
    source, out = arguments
    recipe = read(Path(source))
    sound = play(recipe)
    sound *= 10 ** ((LOUDNESS + recipe.level - loudness(sound)) / 20)
    sound = np.where(abs(sound) > 0.7, np.sign(sound) * (0.7 + 0.28 * np.tanh((abs(sound) - 0.7) / 0.28)), sound)
    with tempfile.TemporaryDirectory() as folder:
        samples, coded = Path(folder, "sound.wav"), Path(folder, "sound.mp3")
        with wave.open(str(samples), "wb") as file:
            file.setparams((2, 2, RATE, 0, "NONE", ""))
            file.writeframes((sound.T * 32767).round().astype("<i2").tobytes())
        # LAME's header tells players how much silence the coding added, so that starts are prompt and loops close.
        channels = ["-m", "j", "-V", "4"] if recipe.loop else ["-m", "m", "-V", "5"]
        subprocess.run(["lame", "--quiet", *channels, samples, coded], check=True)
        write_file(out, coded.read_bytes())


if __name__ == "__main__":
    run(main)
