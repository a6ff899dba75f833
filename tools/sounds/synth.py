"""A few soft instruments. A sound is a list of samples between -1 and 1."""
import math
import random

RATE = 22050
STEPS = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def pitch(note):
    """'A4' is 440 Hz; numbers are returned unchanged."""
    if not isinstance(note, str):
        return note
    return 440 * 2 ** ((STEPS[note[0]] + ("#" in note) - 9) / 12 + int(note[-1]) - 4)


def shaped(samples, attack=.004):
    """Fades both ends to avoid clicks."""
    rise, fall = attack * RATE, min(.03 * RATE, len(samples) / 3)
    return [sample * min(1, i / rise, (len(samples) - i) / fall) for i, sample in enumerate(samples)]


def struck(note, seconds, partials, attack=.004):
    """Each partial is (multiple of the pitch, volume, decay)."""
    samples = [0.0] * int(seconds * RATE)
    for multiple, strength, decay in partials:
        step = math.tau * pitch(note) * multiple / RATE
        if step < math.pi * .8:
            for i in range(len(samples)):
                samples[i] += strength * math.sin(step * i) * math.exp(-decay * i / len(samples))
    return shaped(samples, attack)


def wood(note, seconds=.25):
    return struck(note, seconds, [(1, 1, 6), (4, .18, 22)])


def marimba(note):
    return wood(note, .45)


def bell(note, seconds=.6):
    return struck(note, seconds, [(1, 1, 5), (2, .25, 8), (3, .08, 12)])


def harp(note, seconds=1.2):
    return struck(note, seconds, [(1, 1, 4.5), (2, .35, 7), (3, .14, 11), (4, .05, 16)], .006)


def horn(note, seconds=.5):
    return struck(note, seconds, [(1, 1, 1.8), (2, .4, 2.2), (3, .16, 3)], .05)


def pipe(note, seconds=.5):
    return struck(note, seconds, [(1, 1, 1.2), (2, .12, 1.6), (3, .05, 3)], .04)


def pad(note, seconds):
    return struck(note, seconds, [(1, 1, 2.5), (1.003, .6, 2.5), (2, .12, 4)], seconds / 3)


def slide(start, end, seconds, decay=5):
    samples, phase, count = [], 0, int(seconds * RATE)
    for i in range(count):
        phase += math.tau * start * (end / start) ** (i / count) / RATE
        samples.append(math.sin(phase) * math.exp(-decay * i / count))
    return shaped(samples, .002)


def drum(seconds=.22):
    return slide(150, 58, seconds)


def paper(seconds, brightness=.2, attack=.003):
    """Muffled noise: a rustle, a swish or, if it is long and dull, wind."""
    chance, samples, low, lower, count = random.Random(7), [], 0, 0, int(seconds * RATE)
    for i in range(count):
        low += brightness * (chance.uniform(-1, 1) - low)
        lower += brightness * (low - lower)
        samples.append(lower / math.sqrt(brightness) * 2 * (1 - i / count) ** 2)
    return shaped(samples, attack)


# The formants: two frequencies for each vowel.
VOWELS = {"a": (800, 1200), "e": (480, 1800), "i": (300, 2200), "o": (500, 900), "u": (340, 750)}


def murmur(note, vowels, tune, seconds=.13):
    """A paper figure speaking: no words, but one syllable per vowel. The tune raises or lowers each of them."""
    samples, phase = [], 0
    for vowel, lift in zip(vowels, tune):
        tone = pitch(note) * lift
        partials = [(k, sum(math.exp(-(((k * tone - formant) / 170) ** 2)) for formant in VOWELS[vowel]) + .25 / k) for k in range(1, int(3200 / tone))]
        count = int(seconds * RATE)
        syllable = []
        for i in range(count):
            phase += math.tau * tone * (1 + .06 * i / count) / RATE
            syllable.append(sum(strength * math.sin(k * phase) for k, strength in partials) * math.sin(math.pi * i / count) ** .5)
        samples += shaped(syllable, .012)
    return samples


def run(instrument, notes, gap, start=0, volume=1, **options):
    """Notes one after another, as parts for mix. A '-' is a rest."""
    return [(start + i * gap, instrument(note, **options), volume) for i, note in enumerate(notes.split()) if note != "-"]


def sing(instrument, notes, gap, start=0, volume=1):
    """Like run, but each note lasts until the next one."""
    notes = notes.split()
    places = [i for i, note in enumerate(notes) if note != "-"]
    return [(start + i * gap, instrument(notes[i], (after - i) * gap * 1.1), volume) for i, after in zip(places, [*places[1:], len(notes)])]


def mix(*parts, loop=None, peak=.5):
    """Each part is (seconds from the start, sound, volume). In a loop, sound that goes past the end continues at the start."""
    length = round(loop * RATE) if loop else max(int(at * RATE) + len(sound) for at, sound, _ in parts)
    samples = [0.0] * length
    for at, sound, volume in parts:
        for i, sample in enumerate(sound, int(at * RATE)):
            samples[i % length] += sample * volume
    scale = peak / max(map(abs, samples))
    return [sample * scale for sample in samples]
