"""Embers: a mountain that burns, rivers of fire, and trees of coal."""

from kit.landscape import boulder, hill, sheet, sky
from kit.palette import mix
from kit.paper import Piece, at, flat, line, within
from kit.shapes import circle, num, poly, puff, rect, smooth, strip, tongue
from lands.land import Land, along, apart, placed
from lands.props import gate, ruin
from pictures import curios

RED = mix("red", "ink", 0.45)
SKY = (RED, mix(RED, "red", 0.4), mix("red", "flame", 0.25), mix("red", "flame", 0.7), mix("flame", "gold", 0.5), mix("gold", "cream", 0.3))
COAL = mix("ink", "bark", 0.35)


def charred():
    """A tree of coal that still glows, 100 high."""
    trunk = [Piece(strip((0, 0), (2, -90), 14, 4), "ink", 0, 2)]
    boughs = [
        Piece(strip(start, end, 7, 2), "ink", 0, 0)
        for start, end in (
            ((0, -30), (-30, -60)),
            ((1, -46), (30, -78)),
            ((-20, -50), (-22, -80)),
            ((16, -63), (40, -58)),
            ((2, -70), (-12, -98)),
        )
    ]
    return [
        trunk,
        boughs,
        line("M-2 -8V-26M2 -34V-44M-12 -42L-20 -52M12 -58L20 -68", "flame", 3),
        flat(circle(-22, -82, 4) + circle(31, -80, 4), "gold"),
    ]


def basalt():
    """Columns of black stone, 100 high."""
    return [
        [
            Piece(poly([(x - 13, 0), (x - 13, -h), (x - 6, -h - 8), (x + 8, -h - 8), (x + 13, -h), (x + 13, 0)], 1), COAL, 2, 3),
            flat(rect(x - 12, -h, 8, h), "cream", 0.1),
        ]
        for x, h in ((-28, 46), (28, 56), (0, 84), (-14, 24), (16, 30))
    ]


def vent():
    """Smoke from a crack that glows."""
    smoke = [
        Piece(puff(x, y, r, r * 0.7, 7), mix("rock", "ink", share), 0, 0)
        for x, y, r, share in ((8, -60, 16, 0.2), (-6, -90, 22, 0.3), (14, -128, 30, 0.42))
    ]
    return [
        smoke,
        Piece(poly([(-44, 0), (-20, -30), (-10, -24), (0, -32), (12, -24), (22, -34), (46, 0)], 4), COAL, 3, 4),
        flat(poly([(-14, -24), (0, -30), (14, -24), (4, -10), (-4, -10)], 3), "flame"),
        line("M0 -12L-8 0M4 -12L14 0", "gold", 4),
    ]


def salamander():
    return [
        line("M-66 -8Q-40 -30 -22 -14", "flame", 10),
        [line(f"M{x} -8l{dx} 12", "red", 6) for x, dx in ((-18, -8), (-6, 6), (24, -6), (34, 8))],
        Piece("M-30 -16C-20 -34 24 -34 36 -24C48 -36 70 -28 68 -16C66 -6 50 -4 38 -8C20 0 -20 2 -30 -16Z", "flame", 2.5, 3),
        flat("".join(circle(x, -20, 4) for x in (-14, 2, 18, 34)), "gold"),
        flat(circle(56, -22, 3), "ink"),
        [Piece(tongue(x, -28, h), "red", 0, 0) for x, h in ((-10, 16), (6, 22), (22, 16))],
    ]


def burnt_mill():
    """Three of its four sails are left, without their cloth."""
    return [
        at(ruin("rock"), 0, 0, 0.9),
        Piece(poly([(-30, 0), (-20, -92), (-6, -84), (4, -98), (20, -88), (30, 0)]), "rock", 2.5, 3),
        [Piece(strip((0, -80), end, 8, 5), "ink", 2, 2) for end in ((-50, -124), (44, -132), (52, -46))],
        line("M-44 -108l-12 14M-30 -98l-12 14M40 -118l14 8", "ink", 3),
        flat(rect(-9, -34, 18, 34, 8), "ink"),
        [Piece(tongue(x, 0, h), color, 2, 0) for x, h, color in ((-38, 34, "red"), (40, 44, "flame"), (36, 22, "gold"))],
    ]


def dragon_bones():
    return [at(curios.bones(), 0, 0), [Piece(tongue(x, 4, h), color, 2, 0) for x, h, color in ((-120, 40, "red"), (20, 30, "flame"))]]


def volcano(x, foot, half, height, glowing=True):
    """Fire runs down from its mouth."""
    lip = half * 0.2
    cone = f"M{num(x - half)} {foot}Q{num(x - half * .42)} {num(foot - height * .34)} {num(x - lip)} {num(foot - height)}Q{x} {num(foot - height + 26)} {num(x + lip)} {num(foot - height)}Q{num(x + half * .42)} {num(foot - height * .34)} {num(x + half)} {foot}Z"
    mouth = foot - height
    streams = [
        smooth(
            [
                (x + a * lip, mouth + 8),
                (x + a * lip * 1.5 + 10, mouth + height * 0.26),
                (x + a * lip * 2.0 - 16, mouth + height * 0.5),
                (x + a * lip * 3 + 14, mouth + height * 0.78),
                (x + a * lip * 3.4, foot + 20),
            ],
            False,
        )
        for a in (-0.62, 0.1, 0.75)
    ]
    fire = glowing and within(
        cone, [line("".join(streams), "red", 26), line("".join(streams), "flame", 16), line("".join(streams), "gold", 6)]
    )
    return [
        sheet(cone, COAL if glowing else mix(COAL, "red", 0.3), mouth, foot),
        fire,
        glowing and flat(circle(x, mouth + 6, lip * 0.94, 12), "gold"),
    ]


def far(land, width, y, sun_x, beyond):
    """One great volcano and its smaller brothers, below a roof of smoke."""
    top = width * 0.62
    plume = [
        Piece(puff(px, py, r, r * 0.56, 10), mix("ink", "rock", share), 3, 7, shade=0.14)
        for px, py, r, share in (
            (top + 250, y - 560, 330, 0.16),
            (top - 190, y - 590, 280, 0.2),
            (top + 110, y - 490, 170, 0.28),
            (top + 10, y - 420, 100, 0.4),
        )
    ]
    roof = [
        Piece(puff(x + i * 41 % 90, 40, 250, 90 + i * 31 % 50, 11), mix("ink", "rock", 0.1 + i % 3 * 0.05), 3, 8, shade=0.14)
        for i, x in along(390, width, beyond)
    ]
    bombs = [
        [
            line(f"M{num(top)} {y - 366}Q{num(top + dx * .5)} {y - up - 90} {num(top + dx)} {y - up}", "gold", 4, 0.7, "2 16"),
            Piece(circle(top + dx, y - up, 9), "flame", 2, 0),
        ]
        for dx, up in ((-190, 330), (210, 350), (-110, 440), (300, 290))
    ]
    cones = [
        volcano(x, y + 60, half, height, False)
        for x, half, height in (
            (-1250, 330, 270),
            (-760, 260, 210),
            (-240, 380, 300),
            (width + 560, 360, 310),
            (width + 1120, 320, 240),
            (width + 1560, 300, 280),
            (-1640, 300, 250),
        )
    ]
    trees = [at(charred(), x + i * 19 % 31, y + 5, 0.66 + i * 7 % 5 * 0.12) for i, x in along(70, width, beyond) if i % 6 != 3]
    return [
        [sky(land.sky, width, y + 80, top, y - 330, 1.15, beyond), roof, plume],
        [cones, volcano(top, y + 60, 430, 430), bombs],
        [trees, hill([y + down for down in (-6, -10, 10, -8, 12, -12, -2)], land.sheets[2], width, y + 260, beyond)],
    ]


def printed(land, index, top):
    """A river of fire over every other hill, and cracks that glow on the rest."""
    if index % 2 == 0:
        spots = [(-1290 + i * 211 + i * i * 13 % 90, top + 96 + i * 67 % 170) for i in range(18)]
        cracks = "".join(f"M{x} {y}l34 12l22 -10l36 16m-58 -6l-8 24" for x, y in spots)
        return [line(cracks, "red", 9, 0.7), line(cracks, "flame", 4)]
    banks = smooth([(x, top + 176 + (i * 43 + index * 17) % 50) for i, x in enumerate(range(-1420, 2500, 150))], False)
    return [
        line(banks, "ink", 84, 0.45),
        line(banks, "red", 68),
        line(banks, "flame", 50),
        line(banks, "gold", 20),
        line(banks, "cream", 4, 0.8, "34 80"),
    ]


PLACES = (
    [at(burnt_mill(), 0, 0)],
    [at(basalt(), -40, 0, 1.1), at(vent(), 60, 10, 0.9)],
    [at(ruin("rock"), 0, 0), at(charred(), 84, 10, 1.2)],
    [at(vent(), -40, 0), at(basalt(), 70, 12)],
)
FINDS = (dragon_bones(), salamander(), [at(curios.campfire(), 0, 0, 1.1)], [at(salamander(), 0, 0, 1.1), at(vent(), -110, -8)])
LANDMARKS = (
    [gate(11), (burnt_mill(), 970, 862, 0.8), (basalt(), 90, 870, 0.9)],
    [(vent(), 880, 1020, 1), (basalt(), 150, 1030, 1)],
    [(burnt_mill(), 880, 1370, 1.2), (salamander(), 210, 1430, 1.2)],
    [(basalt(), 170, 1600, 1.2), (charred(), 940, 1590, 1.6), (vent(), 230, 1730, 1.2)],
)

LAND = Land(
    sky=SKY,
    sheets=(
        COAL,
        "bark",
        mix(COAL, "red", 0.16),
        mix("bark", "ink", 0.2),
        mix("bark", "clay", 0.3),
        mix("bark", "ink", 0.12),
        mix("bark", "ink", 0.42),
    ),
    plants=(charred(), basalt(), charred(), boulder("bark"), charred()),
    places=PLACES,
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    road=mix("rock", "parch", 0.45),
    snow=False,
    far=far,
    printed=printed,
    trees=11,
    relief=((30, 50, 10, 40, 0), (0, 24, 40, 26, -6), (50, 10, 30, 0, 40), (0, 34, 50, 16, -6)),
    field=mix(mix("clay", "stone", 0.3), "bark", 0.3),
    floor=(0, 2),
    small=(
        [line("M-20 0l14 5l9 -4l15 6m-24 -2l-3 9", "red", 5), line("M-20 0l14 5l9 -4l15 6m-24 -2l-3 9", "gold", 2)],
        [Piece(tongue(-7, 0, 24), "red", 1.5, 0), flat(tongue(-7, 0, 14), "gold"), Piece(tongue(9, 4, 16), "flame", 1.5, 0)],
        [at(boulder("bark"), -6, 0, 0.36), at(boulder("ink"), 11, 3, 0.24)],
    ),
)
