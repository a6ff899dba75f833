"""Northern lights: ribbons of paper in the night over firs, lit windows and snow."""

import math

from kit.landscape import NIGHT, boulder, hill, sheet
from kit.palette import lighter, mix
from kit.paper import Piece, at, flat, line, within
from kit.shapes import circle, num, place, poly, puff, rect, scallop, smooth, tongue, twinkle
from kit.picture import Picture
from lands.land import Land, along, apart, placed
from lands.props import gate
from pictures import buildings, curios

SNOW = mix("slate", "mist", 0.2)


def dark_fir(snow=0.5):
    """Slim and black against the snow, 100 high."""
    parts = [flat(rect(-3, -10, 6, 11, 1), "ink")]
    for hem, tip, half in ((-8, -46, 22), (-28, -66, 18), (-48, -84, 13), (-68, -102, 8)):
        parts += [
            Piece(f"M0 {tip}L{half} {hem}{scallop(half, -half, 4, 3)}Z", "forest", 1.5, 2.5),
            flat(f"M0 {tip}L{num(-half * .5)} {num((hem + tip) / 2 + 8)}L{-half} {hem}L{num(-half * .3)} {hem - 8}Z", "mist", snow),
        ]
    return parts


def lit_hut():
    """Light falls through the windows onto the snow."""
    return [
        flat("M-34 0H44L86 30H-62Z", "gold", 0.3),
        [flat(circle(x, y, r), "steel", 0.7) for x, y, r in ((17, -92, 6), (25, -108, 8), (20, -128, 11))],
        at(buildings.house("slate", "wood"), 0, 0),
        flat("M-40 -34L-14 -78H14L40 -34Q32 -27 26 -36T12 -36T-2 -36T-16 -36T-30 -36T-40 -34Z", "mist"),
        flat(circle(12, -18, 10), "gold", 0.35),
    ]


def lavvu():
    """A herder's tent with a fire inside."""
    return [
        flat(circle(0, 4, 92, 16), "gold", 0.28),
        line("M-12 -112L22 -92M12 -112L-22 -92M0 -116V-92", "bark", 4),
        Piece(poly([(-54, 0), (-7, -98), (7, -98), (54, 0)], 3), "tan", 3, 4),
        flat(poly([(-54, 0), (-7, -98), (-2, -98), (-26, 0)], 2), "cream", 0.25),
        line("M-44 -22H44M-36 -40H36", "red", 5, 0.85, "12 9"),
        flat("M-15 0L0 -52L15 0Z", "gold"),
        flat(tongue(0, 0, 26), "red"),
    ]


def wolf():
    return [
        Piece(
            "M-30 0L-26 -22C-30 -40 -10 -44 4 -44L12 -62L6 -80L14 -74L24 -84L26 -70L42 -76L30 -60L26 -44C32 -26 26 -12 28 0H16L12 -16L-8 -14L-14 0Z",
            "night",
            2,
            3,
        ),
        Piece("M-28 -18Q-58 -22 -62 0Q-44 -4 -24 -6Z", "night", 2, 0),
        flat(circle(26, -67, 2), "gold"),
        [line(f"M{46 + i * 10} {-82 - i * 8}q7 -8 2 -17", "cream", 3, 0.7 - i * 0.15) for i in range(3)],
    ]


def lantern_line(start, end, sag=60):
    """Lamps on a string between two poles."""
    (x0, y0), (x1, y1) = start, end
    steps = [i / 6 for i in range(7)]
    points = [(x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + 4 * sag * t * (1 - t)) for t in steps]
    lamps = [
        [flat(circle(x, y + 18, 22), "gold", 0.22), Piece(rect(x - 8, y + 6, 16, 22, 5), color, 2, 2)]
        for (x, y), color in zip(points[1:-1], ("gold", "red", "gold", "flame", "gold"))
    ]
    return [
        [Piece(rect(x - 3, y - 4, 6, 100 - y if y > 0 else -y + 4, 1), "bark", 0, 0) for x, y in (start, end)],
        line(smooth(points, False), "cream", 2.5, 0.8),
        lamps,
    ]


def ribbon(left, right, hem, height, color, seed):
    """A curtain of light that hangs in soft folds, one sheet behind the other, with a bright hem."""
    xs = list(range(round(left), round(right) + 90, 90))
    low = [(x, hem + 26 * math.sin(i * 0.9 + seed) + 16 * math.sin(i * 0.37 + 2 * seed)) for i, x in enumerate(xs)]

    def sheet_up(share):
        high = [(x + 26 * share, y - height * share * (0.78 + 0.22 * math.sin(i * 1.7 + seed))) for i, (x, y) in enumerate(low)]
        return smooth(low, False) + "L" + smooth(high[::-1], False)[1:] + "Z"

    folds = "".join(f"M{num(x)} {num(y - 8)}L{num(x + 18)} {num(y - height * (0.3 + i * 29 % 5 * 0.1))}" for i, (x, y) in enumerate(low))
    return [
        [flat(sheet_up(share), color, opacity) for share, opacity in ((1, 0.18), (0.74, 0.24), (0.5, 0.3), (0.26, 0.42))],
        line(folds, lighter(color, 0.5), 9, 0.16),
        line(smooth(low, False), lighter(color, 0.5), 7, 0.9),
    ]


def far(land, width, y, sun_x, beyond):
    """Three ribbons over jagged peaks, stars on threads, and a thin moon."""
    left, across = -beyond - 100, width + 2 * beyond + 200
    sky = [
        flat(rect(-beyond, 0, width + 2 * beyond, y + 80), land.sky[0]),
        flat(rect(-beyond, y * 0.52, width + 2 * beyond, y * 0.5), land.sky[1], 0.55),
    ]
    stars = [(x + i * 53 % 80, 150 + i * 97 % max(60, y - 390)) for i, x in along(118, width, beyond)]
    hung = [
        line("".join(f"M{x} 0V{down}" for x, down in stars[::3]), "cream", 1.8, 0.4),
        flat("".join(twinkle(x, down, 13) for x, down in stars[::3]), "cream"),
        flat("".join(circle(x, down, 3) for x, down in stars), "cream", 0.8),
    ]
    lights = [
        ribbon(left, left + across, y - up, height, color, seed)
        for up, height, color, seed in (
            (345, 190, mix("plum", "cheek", 0.3), 1),
            (270, 230, "gem", 2.4),
            (196, 190, mix("gem", "moss", 0.6), 4.3),
        )
    ]
    moon = Piece("M0 -46A46 46 0 1 0 44 12A38 38 0 1 1 0 -46Z", "cream", 3, 5, place(sun_x + 190, y - 340))
    peaks = [
        (x, y - up)
        for x, up in ((i * 172 + i * 61 % 70 - 20, 112 + i * 83 % 110) for i in range(-beyond // 172 - 1, (width + beyond) // 172 + 2))
    ]
    ridge = [point for (x0, y0), (x1, y1) in zip(peaks, peaks[1:]) for point in ((x0, y0, 4), ((x0 + x1) / 2, max(y0, y1) + 44, 4))]
    outline = poly([(peaks[0][0], y + 80), *ridge, (peaks[-1][0], y + 80)], 4)
    caps = flat(
        "".join(
            f"M{x} {peak + 3}L{x + 34} {peak + 48}L{x + 12} {peak + 38}L{x - 6} {peak + 60}L{x - 32} {peak + 44}Z"
            for x, peak in peaks[1:-1]
        ),
        "mist",
        0.8,
    )
    woods = [at(dark_fir(0.3), x + i * 17 % 23, y + 6, (0.9, 1.3, 1, 1.5, 0.8)[i % 5]) for i, x in along(58, width, beyond)]
    return [
        [sky, hung, lights, moon],
        [sheet(outline, land.sheets[0]), caps],
        [woods, hill([y + down for down in (-6, -10, 10, -8, 12, -12, -2)], land.sheets[2], width, y + 260, beyond)],
    ]


def printed(land, index, top):
    """The sky's colours on the snow, which sparkles."""
    glow = [
        flat(puff(x, top + 70 + i * 43 % 130, 150 + i % 3 * 40, 16, 12), color, 0.2)
        for i, (x, color) in enumerate((x, ("gem", "moss", "teal")[j % 3]) for j, x in enumerate(range(-1280, 2400, 260)))
    ]
    sparkle = flat("".join(twinkle(x, top + 50 + i * 79 % 260, 7) for i, x in enumerate(range(-1300, 2400, 83))), "cream", 0.7)
    return [glow, sparkle]


def pond():
    """It shows the lights once more."""
    return [
        Piece(circle(0, 0, 150, 36), mix("steel", "slate", 0.3), 0, 3),
        flat(circle(0, 2, 138, 30), "night"),
        within(
            circle(0, 2, 138, 30),
            [
                flat(rect(x, -30, 26, 64), color, 0.55)
                for x, color in ((-110, "gem"), (-72, "moss"), (-30, "gem"), (14, "plum"), (60, "gem"), (92, "moss"))
            ],
        ),
        line("M-90 -8h60M10 10h70", "cream", 3, 0.6),
    ]


PLACES = (
    [at(lit_hut(), -40, 0), at(lit_hut(), 60, 20, 1.1)],
    [at(lavvu(), 0, 0)],
    [at(pond(), 0, 0, 0.9), at(lit_hut(), 110, -26)],
    [at(lavvu(), -50, 0, 1.05), at(lavvu(), 70, 14, 0.85)],
)
FINDS = (
    curios.herd((-34, 0, False), (30, 18, False), (96, -6, True)),
    wolf(),
    lantern_line((-120, -96), (120, -104)),
    [at(curios.igloo(), 0, 0)],
)
LANDMARKS = (
    [gate(10), (lit_hut(), 960, 862, 0.9), (wolf(), 110, 850, 0.8)],
    [(lavvu(), 870, 1090, 1.2), (lit_hut(), 150, 1080, 1.1)],
    [(pond(), 900, 1390, 0.9), (curios.herd((-54, 0, False), (56, 16, True)), 200, 1430, 1.2)],
    [(lit_hut(), 190, 1700, 1.8), (lavvu(), 940, 1700, 1.6)],
)

LAND = Land(
    sky=(NIGHT[0], mix("night", "slate", 0.3), *NIGHT[2:]),
    sheets=(
        mix("night", "slate", 0.35),
        "night",
        mix("slate", "night", 0.4),
        mix("slate", "steel", 0.16),
        mix("slate", "steel", 0.36),
        mix("slate", "steel", 0.2),
        mix("slate", "night", 0.15),
    ),
    plants=(dark_fir(), dark_fir(0.7), dark_fir(), dark_fir(0.4)),
    places=PLACES,
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    life=(("ribbon", Picture(ribbon(-1440, 2520, 230, 170, "gem", 6), view=(-1340, 0, 3760, 280), box=(0, 0, 1080, 280))),),
    road=mix("steel", "cream", 0.35),
    far=far,
    printed=printed,
    trees=15,
    relief=((40, 10, 0, 16, 50), (0, 24, 50, 26, -6), (60, 20, 0, 20, 50), (0, 24, 50, 26, -6)),
    field=mix("slate", "steel", 0.36),
    floor=(0, 1),
    small=(
        None,
        [flat(twinkle(-10, -4, 8) + twinkle(12, 4, 6) + twinkle(2, -14, 5), "cream", 0.9)],
        [at(boulder("slate"), 0, 0, 0.38), flat("M-13 -6Q-10 -16 0 -16T11 -8Q0 -11 -13 -6Z", "mist")],
    ),
)
