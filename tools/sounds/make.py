#!/usr/bin/env python3
"""Creates the game's sounds, and their rows in the two audio tables. Needs oggenc (vorbis-tools).

python3 tools/sounds/make.py           everything
python3 tools/sounds/make.py coin win  only these files; the rows are always written
"""
import array
import pathlib
import re
import subprocess
import sys

from synth import RATE, bell, drum, harp, horn, marimba, mix, murmur, pad, paper, pipe, run, sing, slide, wood

ROOT = pathlib.Path(__file__).resolve().parents[2]
FOLDER = "Assets/q5/Res/Audio"


def piece(beat, *sections, drums=False):
    """Each section is an instrument and its bars of four beats, each a chord of three notes and a tune of eight half beats."""
    parts = []
    bars = [(lead, *bar) for lead, section in sections for bar in section]
    for number, (lead, chord, tune) in enumerate(bars):
        at, (root, third, fifth) = number * 4 * beat, chord.split()
        bass = root[:-1] + str(int(root[-1]) - 1)
        parts += sing(lead, tune, beat / 2, at, .35) if lead in (horn, pipe) else run(lead, tune, beat / 2, at, .5)
        parts += run(harp, f"{root} {fifth} {third} {fifth}", beat, at, .3)
        parts += run(pad, chord, 0, at, .07, seconds=5 * beat)
        parts += run(harp, f"{bass} - - {bass} {bass} - - -" if drums else bass, beat / 2, at, .4)
        if drums:
            parts += [(at + i * beat, paper(.09, .35), .16) if i % 2 else (at + i * beat, drum(), .45) for i in range(4)]
    return mix(*parts, loop=len(bars) * 4 * beat)


C, D, D_MINOR, E_MINOR, F, G, A_MINOR = "C4 E4 G4", "D3 F#3 A3", "D3 F3 A3", "E3 G3 B3", "F3 A3 C4", "G3 B3 D4", "A3 C4 E4"

CITY = [
    (C, "E5 - G5 - E5 D5 C5 -"), (A_MINOR, "A4 - C5 - E5 - - -"), (F, "A5 - G5 - E5 - C5 -"), (G, "D5 - - - - - G4 -"),
    (C, "E5 - G5 - A5 G5 E5 -"), (A_MINOR, "C5 - E5 - A4 - - -"), (F, "C5 - D5 - E5 - A4 -"), (G, "D5 - - - B4 - - -"),
    (F, "A4 - C5 - F5 - E5 -"), (C, "G5 - - - E5 - - -"), (D_MINOR, "F5 - E5 - D5 - A4 -"), (G, "B4 - D5 - G5 - - -"),
    (F, "A5 - G5 - F5 - C5 -"), (C, "E5 - - - G4 - C5 -"), (G, "D5 - - E5 D5 - B4 -"), (C, "C5 - - - - - - -"),
]
CITY_AT_DUSK = [
    (A_MINOR, "E4 - - - A4 - B4 -"), (F, "C5 - - - A4 - - -"), (C, "G4 - - - C5 - D5 -"), (G, "B4 - - - G4 - - -"),
    (D_MINOR, "A4 - - - D5 - E5 -"), (A_MINOR, "C5 - - - A4 - - -"), (F, "A4 - - - F4 - A4 -"), (G, "G4 - - - - - - -"),
]
CITY_AGAIN = [
    (C, "G5 - E5 G5 A5 G5 E5 -"), (A_MINOR, "C5 - E5 - A5 - - -"), (F, "A5 - C6 - A5 - F5 -"), (G, "G5 - - - D5 - B4 -"),
    (C, "E5 - G5 E5 C5 - E5 -"), (F, "F5 - A5 - C5 - - -"), (G, "D5 - B4 - G4 - B4 -"), (C, "C5 - - - - - - -"),
]
ROAD = [
    (G, "G4 - B4 - D5 - B4 -"), (C, "E5 - D5 - C5 - - -"), (G, "B4 - D5 - G5 - D5 -"), (D, "E5 - D5 - A4 - - -"),
    (E_MINOR, "G4 - B4 - E5 - D5 -"), (C, "C5 - E5 - G5 - E5 -"), (D, "D5 - - - F#5 - E5 -"), (G, "D5 - - - B4 - - -"),
]
ROAD_UPHILL = [
    (C, "E5 - - - G5 - E5 -"), (G, "D5 - - - B4 - D5 -"), (A_MINOR, "C5 - - - E5 - C5 -"), (E_MINOR, "B4 - - - G4 - - -"),
    (C, "C5 - D5 - E5 - G5 -"), (G, "D5 - B4 - G4 - B4 -"), (D, "A4 - - - D5 - F#5 -"), (G, "G5 - - - - - - -"),
]
ROAD_IN_THE_WOODS = [
    (E_MINOR, "B4 - E5 - G5 - E5 -"), (C, "G5 - E5 - C5 - - -"), (G, "B4 - D5 - G5 - B4 -"), (D, "A4 - F#4 - A4 - - -"),
    (E_MINOR, "B4 - E5 - G5 - E5 -"), (A_MINOR, "A5 - E5 - C5 - E5 -"), (D, "F#5 - D5 - A4 - D5 -"), (G, "G4 - B4 - D5 - - -"),
]
BATTLE = [
    (A_MINOR, "A4 - A4 C5 E5 - D5 C5"), (A_MINOR, "A4 - E4 - A4 - - -"), (F, "A4 - A4 C5 F5 - E5 C5"), (G, "D5 - B4 - G4 - - -"),
    (A_MINOR, "A4 - A4 C5 E5 - G5 E5"), (C, "G5 - E5 - C5 - - -"), (D_MINOR, "F5 - E5 D5 A4 - D5 -"), (E_MINOR, "B4 - G4 - E4 - - -"),
    (F, "C5 - F5 - A5 - G5 F5"), (C, "E5 - C5 - G5 - - -"), (D_MINOR, "D5 - F5 - A5 - F5 D5"), (A_MINOR, "E5 - C5 - A4 - - -"),
    (F, "A4 C5 F5 - E5 - C5 -"), (G, "B4 D5 G5 - D5 - B4 -"), (E_MINOR, "E5 - D5 - B4 - G4 -"), (A_MINOR, "A4 - - - - - E4 -"),
]
BATTLE_CALL = [
    (A_MINOR, "E4 - A4 - C5 - - -"), (G, "B4 - - - G4 - - -"), (F, "C4 - F4 - A4 - - -"), (E_MINOR, "G4 - - - B4 - - -"),
    (A_MINOR, "E4 - A4 - C5 - - -"), (D_MINOR, "D5 - - - A4 - - -"), (F, "C5 - A4 - F4 - A4 -"), (E_MINOR, "B4 - - - - - - -"),
]
BATTLE_CHARGE = [
    (A_MINOR, "A4 C5 E5 - A5 - E5 C5"), (G, "B4 D5 G5 - D5 - B4 -"), (F, "A4 C5 F5 - A5 - F5 C5"), (C, "G4 C5 E5 - G5 - - -"),
    (D_MINOR, "F5 - D5 F5 A5 - F5 D5"), (A_MINOR, "E5 - C5 E5 A4 - - -"), (E_MINOR, "G5 - E5 - B4 - G4 -"), (E_MINOR, "E5 - B4 - E4 - G4 -"),
]

SOUNDS = {
    "click": lambda: mix((0, wood("G5", .07), 1), (0, paper(.025, .4), .3), peak=.35),
    "open": lambda: mix((0, paper(.16, .3, .05), .5), *run(wood, "G4 C5", .06, .02, seconds=.16), peak=.35),
    "close": lambda: mix((0, paper(.13, .22, .03), .5), *run(wood, "C5 G4", .055, seconds=.14), peak=.3),
    "swish": lambda: mix((0, paper(.22, .35, .08), 1), peak=.25),
    "lift": lambda: mix((0, slide(330, 560, .1), 1), peak=.3),
    "place": lambda: mix((0, slide(280, 150, .11), 1), (0, paper(.05), .4), peak=.4),
    "merge": lambda: mix((0, slide(300, 620, .09), .7), *run(bell, "E5 G5 C6", .05, .05, seconds=.35), peak=.3),
    "hit": lambda: mix((0, slide(210, 80, .11), 1), (0, paper(.07, .3), .7), peak=.35),
    "refuse": lambda: mix(*run(wood, "E4 C4", .11, seconds=.2), peak=.4),
    "notice": lambda: mix(*run(bell, "G5 E5", .12, seconds=.45), peak=.35),
    "coin": lambda: mix(*run(bell, "B5 E6", .06, seconds=.28), peak=.3),
    "sparkle": lambda: mix(*run(bell, "C6 E6 G6 E6 A6", .045, seconds=.3), peak=.3),
    "reward": lambda: mix(*run(harp, "C5 E5 G5 C6", .07, seconds=.6), (.28, bell("E6"), .5)),
    "chest": lambda: mix((0, slide(190, 120, .14), 1), (.08, paper(.2, .25, .06), .5), *run(bell, "G5 C6 E6 G6", .06, .2, .6)),
    "level_up": lambda: mix(*run(harp, "C5 D5 E5 G5 A5", .06, seconds=.5), *run(bell, "C6 E6 G5", 0, .32, .6, seconds=.8)),
    "march": lambda: mix((0, drum(), 1), (.16, drum(), .8), *run(horn, "G3 C4", .18, 0, .6, seconds=.45)),
    "win": lambda: mix(*run(horn, "G4 C5 E5", .14, seconds=.25), *run(horn, "C4 E4 G4 G5", 0, .45, .5, seconds=1.1), (.45, bell("C6", 1.2), .6)),
    "lose": lambda: mix(*run(harp, "E5 D5 C5", .22, seconds=.6), *run(harp, "A3 E4 A4", .02, .7, .7, seconds=1.3), peak=.4),
    "blade": lambda: mix((0, paper(.05, .5), .7), (0, wood("D5", .08), .6), (0, slide(190, 110, .07), .6), peak=.16),
    "bow": lambda: mix((0, harp("D4", .12), .7), (.01, paper(.12, .45, .03), .6), peak=.12),
    "blaze": lambda: mix((0, paper(.35, .12, .04), 1), (0, slide(140, 70, .2), .4), peak=.2),
    "boulder": lambda: mix((0, drum(.35), 1), (.02, paper(.25, .08), .7), peak=.3),
    "mend": lambda: mix(*run(bell, "G5 C6", .07, seconds=.3), peak=.13),
    "hero_call": lambda: mix(*run(horn, "C4 G4", .1, seconds=.28), (0, paper(.3, .3, .2), .4), peak=.32),
    "hero_blow": lambda: mix((0, drum(.45), 1), (0, paper(.3, .25), .8), (0, slide(420, 70, .3), .6), peak=.45),
    "hero_blessing": lambda: mix(*run(bell, "C5 G5 C6 E6", .06, seconds=.7), peak=.32),
    "shout": lambda: mix((0, murmur(190, "ea", [1, 1.35], .11), 1), peak=.16),
    "wind": lambda: mix(*[(at, paper(5, .12, 2), gust) for at, gust in zip((0, 2.9, 6.4, 10.1, 12.3, 15.6), (1, .6, .9, .5, 1, .7))], loop=19, peak=.15),
    "music_city": lambda: piece(.7, (bell, CITY), (horn, CITY_AT_DUSK), (bell, CITY_AGAIN)),
    "music_road": lambda: piece(.6, (pipe, ROAD), (harp, ROAD_UPHILL), (pipe, ROAD_IN_THE_WOODS), (bell, ROAD_UPHILL)),
    "music_battle": lambda: piece(.5, (marimba, BATTLE), (horn, BATTLE_CALL), (marimba, BATTLE_CHARGE), drums=True),
}

# The pitch of each hero's voice, and their two lines, syllable by syllable.
VOICES = {
    "ferrywoman": (225, "aoe", "oia"), "lamplighter": (150, "eao", "uoai"), "fowler": (165, "iae", "ea"), "quarryman": (92, "uo", "oau"),
    "bellfounder": (108, "ooa", "aou"), "saltmaker": (135, "aei", "oea"), "drover": (102, "eoa", "ou"), "clockmaker": (250, "ieie", "aei"),
    "gravedigger": (88, "uou", "oa"), "herbwife": (205, "iea", "aoei"), "pilot": (98, "aia", "eoia"), "stargazer": (235, "uia", "oiei"),
    "understudy": (190, "eia", "aeo"), "puppeteer": (128, "oei", "iuoa"),
}
GREETING, REMARK = [1, 1.25, 1.1, .95], [1.15, 1, 1.2, .85]
SOUNDS |= {f"voice_{name}_{number}": lambda pitch=pitch, vowels=vowels, tune=tune: mix((0, murmur(pitch, vowels, tune), 1), peak=.3)
           for name, (pitch, *lines) in VOICES.items() for number, (vowels, tune) in enumerate(zip(lines, (GREETING, REMARK)), 1)}

# The rows of CAudioList that use each effect. They are named in AudioConst and AudioID.
EFFECTS = {
    "click": [15220027, 15220030, 15220034, 15220062, 15220075],
    "open": [7, 26, 15220059],
    "close": [20, 27, 15220029],
    "swish": [15220032, 15220033, 15220057, 15220063, 15220066, 15220067, 15220070, 15030521],
    "lift": [8, 34, 35],
    "place": [5, 32, 15220056, 15220061],
    "merge": [4],
    "hit": [17, 18, 15220014, 15220064],  # 17 is played when there is no room, but also when loot flies off.
    "refuse": [21],
    "notice": [15220001, 15220022, 15220054],
    "coin": [22, 36, 53, 15220005],
    "sparkle": [33, 54, 55, 15220017, 15220021, 15220060, 15220065, 15220071],
    "reward": [3, 37, 38, 15220028, 15220068, 15220072],
    "chest": [30, 31, 15220073, 15220074],
    "level_up": [9, 29],
    "march": [15220013, 15220015, 15220016, 15220047, 15220058],
    "win": [1, 15220052],
    "lose": [2, 15220053],
}
RARE = {"win", "lose", "level_up", "reward", "chest"}  # These can interrupt the others.

# Loops of CAudioList, with their channel.
CITY_CHANNEL, BUILDING_CHANNEL, WORLD_CHANNEL, LOADING_CHANNEL = 1, 2, 3, 4
LOOPS = {
    23: ("music_road", CITY_CHANNEL),
    24: ("music_battle", CITY_CHANNEL),
    25: ("music_city", LOADING_CHANNEL),
    39: ("music_city", BUILDING_CHANNEL),
    15220040: ("wind", WORLD_CHANNEL),
    15220041: ("wind", CITY_CHANNEL),
}

# The rows of CAudioDizi from 1 on.
FORMATION = "open win lose click click reward coin march level_up reward notice refuse music_city music_battle music_city merge".split()

# The rows of CAudioDizi from 101 on, which the skill tables use.
FIGHT = "blade bow blaze boulder mend hero_call hero_blow hero_blessing hit".split()

# Two rows of CAudioDizi for each hero, from 201 on.
FIRST_VOICE, LINES, SPOKEN_SECONDS = 201, 2, .8


def write_sound(name):
    samples = array.array("h", (round(sample * 32767) for sample in SOUNDS[name]()))
    file = ROOT / "content" / FOLDER / f"{name}.ogg"
    file.parent.mkdir(parents=True, exist_ok=True)
    encode = ["oggenc", "--quiet", "--raw", "--raw-chan=1", f"--raw-rate={RATE}", "--quality=3", "--serial=1", f"--output={file}", "-"]
    subprocess.run(encode, input=samples.tobytes(), check=True)


def write_rows(table, rows):
    lines = "".join(f"{row} {cells}\n" for row, cells in sorted(rows.items()))
    subprocess.run([ROOT / "tools/table", "set", table], input=lines, text=True, check=True)


def main():
    for name in sys.argv[1:] or SOUNDS:
        write_sound(name)

    rows = {row: f"asset={FOLDER}/{name}.ogg time=0 typ=2 scene=0 priority={int(name in RARE)} vol_scale=0.8"
            for name, served in EFFECTS.items() for row in served}
    rows |= {row: f"asset={FOLDER}/{name}.ogg time=-1 typ=1 scene={channel} priority=2 vol_scale=0.45" for row, (name, channel) in LOOPS.items()}
    write_rows("CAudioList", rows)
    write_rows("CAudioDizi", {row: f"audio_path={FOLDER}/{name}.ogg " + ("is_loop=1 volume=0.45" if "music" in name else "is_loop=0 volume=0.8")
                              for row, name in [*enumerate(FORMATION, 1), *enumerate(FIGHT, 101)]})
    write_voices()


def write_voices():
    first = {name: FIRST_VOICE + LINES * place for place, name in enumerate(VOICES)}
    write_rows("CAudioDizi", {first[name] + line: f"audio_path={FOLDER}/voice_{name}_{line + 1}.ogg is_loop=0 volume=0.7 time={SPOKEN_SECONDS}"
                              for name in VOICES for line in range(LINES)})
    heroes = subprocess.run([ROOT / "tools/table", "show", "CR8Hero"], capture_output=True, text=True, check=True).stdout
    names = re.findall(r"^(\d+) .*?icon1=head/(\w+)", heroes, re.MULTILINE)
    write_rows("CR8Hero", {int(row): f"voice=[{first[name]},{first[name] + 1}]" for row, name in names if name in first})


if __name__ == "__main__":
    main()
