"""The market town: roofs up to the sky, striped stalls, and flags strung over the street."""

from kit.landscape import hill, sheet, sky, tree
from kit.palette import edge, lighter, mix
from kit.paper import Piece, at, flat, line
from kit.shapes import arch, circle, num, poly, puff, rect, scallop, smooth, star
from kit.picture import Picture
from lands.land import TOPS, Land, along, placed
from lands.props import gate
from pictures import buildings

SKY = (
    mix("slate", "gem", 0.4),
    mix("gem", "cream", 0.18),
    mix("gem", "cream", 0.36),
    mix("gem", "cream", 0.54),
    mix("gem", "cream", 0.74),
    "cream",
)
WALLS, ROOFS = ("cream", "parch", "tan", "stone", "mist"), ("clay", "red", "slate", "wood", "plum", "clay", "night")


def townhouse(number, storeys=2, width=64, far=False):
    """A narrow house with a stepped gable to the street. From afar one doesn't see what its shop sells."""
    wall, tiles = WALLS[number % 5], ROOFS[number % 7]
    top = -34 - 34 * storeys
    half = width / 2
    steps = [(-half, top), (-half * 0.62, top), (-half * 0.62, top - 16), (-half * 0.28, top - 16), (-half * 0.28, top - 32)]
    gable = Piece(poly([(-half, 0), *steps, *[(-x, y) for x, y in steps[::-1]], (half, 0)], 1), wall, 2.5, 4)
    roof = Piece(poly([(-half - 6, top + 6), (-half * 0.4, top - 44), (half * 0.4, top - 44), (half + 6, top + 6)], 2), tiles, 2.5, 3)
    sills = [(x, -46 - 34 * floor) for floor in range(storeys) for x in (-half * 0.46, half * 0.46)]
    windows = [
        flat("".join(arch(x, y + grown, 12 + 2 * grown, 19 + 2 * grown) for x, y in sills), color)
        for grown, color in ((2, "bark"), (0, "gold"))
    ]
    shop = (
        far
        and flat(arch(-half * 0.42, 0, 16, 26), "bark")
        or [
            buildings.door(-half * 0.42, 15, 25),
            flat(rect(-2, -24, half * 0.8, 16, 2), "gold"),
            Piece(f"M-6 -32H{num(half * .96)}V-27{scallop(half * .96, -6, 4, 4)}Z", tiles, 1.5, 2),
        ]
    )
    return [roof, gable, windows, flat(circle(0, top - 8, 5), "bark"), shop]


def row(*numbers):
    """Houses wall to wall."""
    return [at(townhouse(number, 1 + number * 5 % 3), 66 * i - 33 * (len(numbers) - 1), 0) for i, number in enumerate(numbers)]


def stall(color="red", goods="flame"):
    """A table under a striped awning."""
    stripes = [flat(rect(x, -72, 13, 23), "cream") for x in (-39, -13, 13)]
    fruit = [flat(circle(x, -32, 6), goods) for x in range(-34, 36, 11)]
    return [
        [Piece(rect(x, -70, 5, 70, 1), "wood", 0, 0) for x in (-46, 41)],
        Piece(rect(-46, -28, 92, 24, 2), "wood", 2.5, 4),
        fruit,
        Piece("M-44 -74H44L54 -50" + scallop(54, -54, 8, 6) + "Z", color, 2.5, 4),
        stripes,
    ]


def fountain():
    return [
        line("M0 -70C-26 -84 -34 -58 -34 -30M0 -70C26 -84 34 -58 34 -30M0 -74V-86", "cream", 4, 0.9),
        Piece(circle(0, -8, 66, 18), "stone", 3, 5),
        flat(circle(0, -11, 56, 12), "gem"),
        Piece("M-8 -12L-5 -52H5L8 -12Z", "stone", 2, 0),
        Piece("M-26 -56H26Q14 -42 0 -42T-26 -56Z", "stone", 2, 3),
        line("M-40 -10h20M14 -7h24", "cream", 3, 0.8),
    ]


def lamp():
    return [
        Piece(rect(-3, -88, 6, 88, 1), "night", 0, 0),
        Piece(rect(-9, -6, 18, 7, 2), "night", 2, 2),
        Piece(poly([(-12, -112), (12, -112), (8, -88), (-8, -88)], 2), "gold", 2, 0),
        Piece(poly([(-15, -111), (0, -124), (15, -111)], 2), "night", 0, 2),
    ]


def clock_tower():
    return [
        buildings.tower(0, 0, 62, 190, "cream", "slate", "gold"),
        Piece(circle(0, -158, 22), "gold", 2, 3),
        flat(circle(0, -158, 17), "cream"),
        line("M0 -170V-158L9 -152", "ink", 3.4),
    ]


def church():
    return [
        buildings.wall(44, 0, 90, 66, "parch"),
        buildings.roof(44, -62, 104, 52, "plum", 60),
        [flat(arch(x, -14, 12, 34), "gold") for x in (28, 52, 76)],
        buildings.tower(-22, 0, 46, 120, "parch", "plum"),
    ]


def bunting(start, end, sag):
    """Flags on a string."""
    (x0, y0), (x1, y1) = start, end
    count = round((x1 - x0) / 38)
    points = [(x0 + (x1 - x0) * i / count, y0 + (y1 - y0) * i / count + sag * 4 * i / count * (1 - i / count)) for i in range(count + 1)]
    flags = [
        Piece(poly([(x - 13, y), (x + 13, y), (x, y + 28)], 2), ("red", "gold", "cream", "slate")[i % 4], 1.5, 3)
        for i, (x, y) in enumerate(((a + c) / 2, (b + d) / 2) for (a, b), (c, d) in zip(points, points[1:]))
    ]
    return [line(smooth(points, False), "cream", 3), flags]


def airship():
    """It advertises the market."""
    return [
        line("M-40 24L-22 52M40 24L22 52", "bark", 3),
        Piece(poly([(-104, -30), (-78, -8), (-78, 8), (-104, 30), (-112, 0)], 4), "gold", 2, 3),
        Piece(circle(0, 0, 92, 36), "red", 3, 6),
        flat("M-92 0A92 36 0 0 1 92 0Q0 -18 -92 0Z", "cream", 0.2),
        [flat(f"M{x} -34Q{x + 12} 0 {x} 34h10Q{x + 24} 0 {x + 10} -34Z", "cream") for x in (-36, 20)],
        Piece(rect(-30, 50, 60, 20, 8), "wood", 2.5, 3),
        flat(circle(-14, 59, 4) + circle(0, 59, 4) + circle(14, 59, 4), "gold"),
        line("M-112 0H-132", "bark", 2),
        Piece("M-132 -16H-236L-222 0L-236 16H-132Z", "cream", 2, 3),
        flat("".join(star(x, 0, 9, 4, 0.42) for x in (-206, -180, -154)), "red"),
    ]


def pigeons():
    return [
        [
            Piece(
                f"M{x - 13} {y - 8}Q{x} {y - 18} {x + 8} {y - 14}A6 6 0 1 1 {x + 15} {y - 10}Q{x + 8} {y + 2} {x - 4} {y}L{x - 20} {y - 4}Z",
                color,
                1.5,
                0,
            ),
            line(f"M{x} {y}v5M{x + 5} {y}v5", "flame", 2),
        ]
        for x, y, color in ((-40, 0, "stone"), (-8, 12, "slate"), (26, -4, "stone"), (52, 10, "cream"))
    ]


def skyline_of_roofs(y, width, beyond, color, number, tall):
    """The far side of the town, cut from one sheet: houses with lit windows, chimneys, and here and there a spire."""
    path, spires, windows, x = "", "", "", -beyond - 40
    while x < width + beyond + 40:
        number += 1
        span, wall = 58 + number * 37 % 30, tall + number * 53 % 52
        path += f"{'L' if path else 'M'}{x} {y - wall}L{num(x + span / 2)} {num(y - wall - span * .42)}"
        path += (
            f"L{num(x + span * .72)} {num(y - wall - span * .24)}V{num(y - wall - span * .5)}h9V{num(y - wall - 10)}L{x + span} {y - wall}"
        )
        windows += "".join(
            rect(x + span * share, y - wall + 12 + floor * 26, 9, 13, 1)
            for share in (0.2, 0.62)
            for floor in (0, 1)
            if (number + floor) % 3
        )
        spires += (
            poly([(x - 11, y), (x - 11, y - wall - 46), (x, y - wall - 118), (x + 11, y - wall - 46), (x + 11, y)], 1)
            if number % 6 == 0
            else ""
        )
        x += span
    return [sheet(spires, color), sheet(f"{path}V{y + 60}H{-beyond - 40}Z", color), flat(windows, lighter("gold", 0.35), 0.75)]


def terrace(index, top):
    """Houses wall to wall along a hill, wherever the road and what is announced beside it leave room."""
    size = 0.8 + 0.2 * index
    kept = ((60, 960), (250, 800), (110, 800), (330, 790))[index]
    xs = range(-1300, 2400, round(66 * size))
    for i, x in enumerate(xs):
        if not kept[0] < x < kept[1] and (i + 2 * index) % 9 not in (3, 4):
            yield townhouse(i * 3 + i // 4 + index, 1 + (i * 5 + index) % 7 % 3), x, top + 78 + 6 * index + i % 3 * 3, size


def far(land, width, y, sun_x, beyond):
    """Roof behind roof, with a church and a clock tower above them."""
    strings = [
        bunting((x, y - up), (x + 620, y - up + rise), 74)
        for x, up, rise in (
            (-1500, 426, -20),
            (-880, 446, 30),
            (-260, 416, -30),
            (360, 446, 30),
            (980, 416, -26),
            (1600, 442, 20),
            (2220, 422, 0),
        )
    ]
    return [
        [
            sky(land.sky, width, y + 80, sun_x - 480, y - 300, 0.8, beyond),
            [
                Piece(puff(x, y - up, size, size * 0.36, 9), "cream", 3.5, 7, shade=0.1)
                for x, up, size in (
                    (-800, 260, 190),
                    (-640, 230, 150),
                    (width - 60, 280, 170),
                    (width + 110, 250, 200),
                    (width + 900, 240, 190),
                )
            ],
            strings,
        ],
        [
            skyline_of_roofs(y + 10, width, beyond, mix("slate", "mist", 0.3), 3, 110),
            [
                at(part, x, y + 6, size)
                for part, x, size in (
                    (clock_tower(), width * 0.8, 0.95),
                    (church(), width * 0.18, 1.15),
                    (clock_tower(), -830, 0.9),
                    (church(), width + 620, 1.2),
                    (church(), -1190, 1),
                )
            ],
            skyline_of_roofs(y + 30, width, beyond, mix("plum", "clay", 0.5), 8, 66),
        ],
        [
            [at(townhouse(i * 3 + 1, 1, far=True), x, y + 6, 0.82) for i, x in along(56, width, beyond) if i % 6 != 4],
            hill([y + down for down in (-6, -4, 0, -4, 2, -6, -2)], land.sheets[2], width, y + 260, beyond),
        ],
    ]


def printed(land, index, top):
    """Two of the hills are paved, two are greens."""
    color = edge(land.sheets[3 + index])
    if index % 2 == 0:
        return None
    rows = ""
    for i in range(9):
        y = top + 62 + i * (24 + 3 * index)
        rows += "".join(
            f"M{x + i % 2 * 60} {y}h{34 + (x // 120 + i) % 3 * 12}" for x in range(-1320, 2420, 120) if (x // 120 * 7 + i * 3) % 5 < 3
        )
    return line(rows, color, 4, 0.35)


PLACES = (
    row(1, 5, 2),
    [at(stall("red", "flame"), -60, 0), at(stall("slate", "red"), 60, 14)],
    [at(fountain(), 0, 0, 1.1), at(lamp(), 90, -6)],
    row(2, 1, 5),
)
STALLS = ([at(stall("slate", "gold"), -56, 0), at(stall("red", "flame"), 56, 10)], [at(stall("plum", "gold"), -56, 0), at(lamp(), 30, 4)])
SQUARES = (
    [(STALLS[0], -330, 1, 0.8), (fountain(), 1330, 0, 0.8), (lamp(), 1160, 6, 0.7), (lamp(), -80, 6, 0.7)],
    [(fountain(), -520, 0, 1), (pigeons(), -240, 20, 1), (STALLS[1], 1460, 0, 1), (lamp(), 1180, 8, 0.9), (STALLS[0], -900, 4, 0.9)],
    [(STALLS[0], -300, 0, 1.25), (tree(), -620, 6, 1.3), (fountain(), 1420, 0, 1.2), (pigeons(), 1180, 26, 1.2), (STALLS[1], 1840, 6, 1.2)],
    [
        (STALLS[1], -420, 10, 1.5),
        (lamp(), -90, 0, 1.3),
        (STALLS[0], 1320, 10, 1.5),
        (pigeons(), 1640, 20, 1.4),
        (fountain(), -860, 20, 1.4),
    ],
)
LANDMARKS = (
    [gate(4), (lamp(), 670, 856, 0.7)],
    [(lamp(), 740, 1066, 0.9), (tree(), 930, 1090, 1.1)],
    [(stall("red", "gold"), 880, 1392, 1.3), (stall("slate", "flame"), 200, 1420, 1.25), (lamp(), 560, 1420, 1.1)],
    [(fountain(), 190, 1700, 1.2), (stall("gold", "red"), 930, 1700, 1.5), (lamp(), 350, 1700, 1.3)],
)
LIT = tuple(
    [(drawing, x, top + 170 + 10 * index + down, size) for drawing, x, down, size in square]
    for index, (top, square) in enumerate(zip(TOPS, SQUARES))
)

LAND = Land(
    sky=SKY,
    sheets=("slate", "clay", mix("sage", "moss", 0.4), "sage", lighter("stone", 0.3), mix("moss", "sage", 0.5), mix("stone", "mist", 0.3)),
    plants=(tree(), lamp(), tree("sage"), townhouse(2, 1)),
    trees=0,
    places=PLACES,
    things=placed([list(terrace(index, top)) for index, top in enumerate(TOPS)], LANDMARKS, LIT),
    life=(("airship", Picture(airship())),),
    road="cream",
    far=far,
    printed=printed,
    relief=((10, 4, 0, 6, 12), (0, 8, 14, 6, 0), (12, 4, 0, 8, 10), (0, 10, 14, 8, 0)),
    floor=(1, 3),
    small=(None, [at(pigeons(), 0, 0, 0.42)], None),
)
