"""First snow: it has come overnight, and the leaves are still on the trees."""

from kit.landscape import boulder, cloud, dead_tree, fir, hill, sky, tree
from kit.palette import lighter, mix
from kit.paper import Piece, at, flat, line
from kit.shapes import circle, puff, rect, strip
from lands.land import Land, along, apart, placed
from lands.props import fence, gate
from pictures import buildings, curios

DAWN = mix("plum", "cream", 0.62)
SKY = (DAWN, *(mix(DAWN, "cream", share) for share in (0.22, 0.42, 0.62, 0.82)), lighter("gold", 0.45))
WHITE = "cream"


def laden(color):
    """A tree in its autumn leaves with snow on top, 100 high."""
    cap = "M-34 -68C-32 -88 -16 -101 0 -101S32 -88 34 -68Q26 -60 18 -68T0 -66T-18 -68T-34 -68Z"
    return [tree(color), Piece(cap, WHITE, 0, 2.5)]


def birch():
    """White with a few golden leaves, 100 high."""
    twigs = line("M0 -40L-20 -70M0 -52L20 -80M0 -64L-14 -92M0 -30L16 -54", "parch", 4)
    leaves = "".join(
        circle(x, y, 4.4)
        for x, y in ((-20, -72), (-26, -62), (20, -82), (26, -74), (-14, -94), (16, -56), (4, -100), (-6, -78), (10, -68), (-24, -80))
    )
    return [
        Piece(strip((0, 0), (0, -96), 10, 4), "cream", 2, 3),
        line("M-4 -14h5M0 -30h4M-3 -46h4M0 -62h3", "ink", 2.6),
        twigs,
        flat(leaves, "gold"),
        flat(circle(0, 2, 16, 4), "cream"),
    ]


def cottage(color="clay"):
    """Snow on the roof, and smoke from the chimney."""
    smoke = [flat(circle(x, y, r), "cream", 0.75) for x, y, r in ((17, -94, 6), (24, -108, 8), (18, -126, 10), (30, -146, 12))]
    snow = "M-40 -34L-14 -78H14L40 -34Q32 -28 26 -36T12 -36T-2 -36T-16 -36T-30 -36T-40 -34Z"
    return [smoke, at(buildings.house(color, "parch"), 0, 0), Piece(snow, WHITE, 0, 2.5)]


def sledge():
    """Two children on their way down."""
    riders = [
        [
            Piece(f"M{x - 11} -16L{x - 6} -42H{x + 6}L{x + 11} -16Z", coat, 2, 2),
            Piece(circle(x, -49, 9), "fair", 1.5, 0),
            Piece(f"M{x - 10} -50Q{x} -70 {x + 10} -50Z", cap, 1.5, 0),
            flat(circle(x, -62, 4), "cream"),
        ]
        for x, coat, cap in ((-14, "slate", "gold"), (14, "red", "pine"))
    ]
    return [
        line("M-44 14Q0 4 70 20M-60 22Q0 12 60 28", mix("steel", "mist", 0.3), 3.5),
        riders,
        Piece(rect(-36, -16, 70, 7, 3), "wood", 2, 2),
        line("M-32 0H36Q50 -2 46 -16M-22 -10V0M20 -10V0", "bark", 4),
    ]


def woodpile():
    logs = [(x, y) for row, count in enumerate((5, 4, 3)) for x, y in ((-44 + 22 * i + 11 * row, -11 - 19 * row) for i in range(count))]
    return [[Piece(circle(x, y, 11), "wood", 2, 2), flat(circle(x, y, 7), "tan")] for x, y in logs] + [
        Piece("M-36 -60Q0 -74 22 -58L18 -52Q-8 -58 -32 -52Z", WHITE, 0, 2)
    ]


def far(land, width, y, sun_x, beyond):
    """Round, white hills with bare woods between them, under a pale sun that stands low."""
    ranges = [
        hill([y - up + dip for dip in dips], color, width, y + 70, beyond)
        for up, dips, color in (
            (210, (-40, 30, -50, 40, 60, -40, 10), mix(DAWN, "steel", 0.5)),
            (130, (20, -40, 40, -20, 30, 40, -50), mix("mist", "cream", 0.35)),
        )
    ]
    twigs = "".join(f"M{x + i * 29 % 21} {y + 4}v{-58 - i * 17 % 34}m0 24l-13 -17m13 5l13 -18" for i, x in along(44, width, beyond))
    firs = [at(fir("pine", True), x + i * 31 % 40, y + 4, 0.8 + i % 3 * 0.2) for i, x in along(210, width, beyond)]
    glow = [
        at(tree(("clay", "flame", "gold")[i % 3]), x + 90 + i * 13 % 50, y + 4, 0.62 + i % 2 * 0.14) for i, x in along(150, width, beyond)
    ]
    heavy = [
        (x, up, size)
        for x, up, size in (
            (width * 0.16, 360, 190),
            (width * 0.86, 390, 150),
            (-420, 380, 230),
            (-960, 340, 190),
            (width + 420, 360, 220),
            (width + 940, 390, 240),
        )
    ]
    return [
        [sky(land.sky, width, y + 80, sun_x - 20, y - 210, 1, beyond), [cloud(x, y - up, size) for x, up, size in heavy]],
        [ranges, line(twigs, mix("bark", "mist", 0.25), 4)],
        [firs, glow, hill([y + down for down in (-6, -10, 10, -8, 12, -12, -2)], land.sheets[2], width, y + 260, beyond)],
    ]


def printed(land, index, top):
    """Where the grass still shows, fallen leaves, and the tracks of a hare."""
    spots = [(-1290 + i * 151 + i * i * 7 % 90, top + 100 + i * 71 % 210) for i in range(25)]
    patches = [
        flat(puff(x, y, 64 + i % 3 * 16, 13 + i % 2 * 5, 11), mix("sage", "tan", 0.35), 0.75) for i, (x, y) in enumerate(spots) if i % 2
    ]
    blades = line(
        "".join(f"M{x - 20 + j * 14} {y + 2}l{j * 4 - 6} -13" for i, (x, y) in enumerate(spots) if i % 2 for j in range(4)), "moss", 3
    )
    leaves = [
        flat("".join(circle(x + dx, y + dy, 6, 3.4) for x, y in spots[start::3] for dx, dy in ((0, 0), (26, 12), (-30, 16))), color)
        for start, color in enumerate(("clay", "gold", "flame"))
    ]
    tracks = flat("".join(circle(x + 30 * j, y + 34 + j * 5 + j % 2 * 9, 5, 3) for x, y in spots[::5] for j in range(7)), "steel")
    return [patches, blades, leaves, tracks]


PLACES = (
    [at(cottage(), -30, 0), at(cottage("slate"), 60, 22, 1.1)],
    [at(fence(), 0, 0), at(woodpile(), 20, 34, 0.9)],
    [at(cottage("wood"), -30, 0), at(birch(), 50, 8, 1.3)],
    [at(woodpile(), 0, 0), at(laden("flame"), 84, 8, 1.2)],
)
FINDS = (curios.herd((-34, 0, False), (30, 18, False), (96, -6, True)), sledge(), curios.snowman(), [at(sledge(), 0, 0)])
LANDMARKS = (
    [gate(8), (birch(), 96, 866, 1.1), (cottage("slate"), 960, 860, 0.9)],
    [(cottage(), 840, 1090, 1.3), (birch(), 920, 1100, 1.4)],
    [(sledge(), 210, 1430, 1.3), (laden("clay"), 830, 1370, 1.5), (curios.snowman(), 920, 1390, 1)],
    [(cottage("slate"), 190, 1700, 1.8), (woodpile(), 920, 1700, 1.4)],
)

LAND = Land(
    sky=SKY,
    sheets=(
        "steel",
        "mist",
        mix("mist", "cream", 0.45),
        lighter("mist", 0.72),
        mix("cream", "mist", 0.42),
        lighter("mist", 0.72),
        mix("cream", "mist", 0.5),
    ),
    plants=(laden("clay"), birch(), fir("pine", True), laden("gold"), birch(), laden("flame"), dead_tree()),
    places=PLACES,
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    road=mix("tan", "stone", 0.4),
    far=far,
    printed=printed,
    trees=12,
    floor=(0, 1, 2),
    small=(
        None,
        [
            flat("".join(circle(x, y, 5, 3) for x, y in spots), color)
            for color, spots in (("clay", ((-14, -2), (6, -6), (16, 3))), ("gold", ((-4, 2), (-20, 4))), ("flame", ((2, 6), (-9, -8))))
        ],
        [at(boulder("stone"), 0, 0, 0.36), flat("M-12 -6Q-10 -15 0 -15T11 -7Q0 -10 -12 -6Z", "cream")],
    ),
)
