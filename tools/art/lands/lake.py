"""The lake: a rosy morning over still water, and a way of planks from island to island."""

from kit.landscape import bush, cloud, hill, sheet, sky, skyline, tree
from kit.palette import edge, lighter, mix
from kit.paper import Piece, at, flat, line
from kit.shapes import circle, leaf, num, poly, rect, strip
from kit.picture import Picture
from lands.land import Land, along, apart, placed
from lands.props import gate
from lands.spring import YOUNG
from pictures import buildings, curios

ROSE = [lighter("cheek", share) for share in (0.44, 0.55, 0.66, 0.78, 0.88)]
WATER = [mix("slate", "teal", share) for share in (0.75, 0.5, 0.28)]


def island(width, *things):
    """A hump of grass in the water, and what stands on it."""
    return [
        flat(circle(0, 10, width * 1.12, width * 0.2), "cream", 0.3),
        Piece(circle(0, 4, width, width * 0.17), "parch", 0, 4),
        Piece(
            f"M{-width} 2Q{num(-width * .7)} {num(-width * .3)} 0 {num(-width * .28)}T{width} 2Q0 {num(width * .2)} {-width} 2Z",
            "moss",
            0,
            0,
        ),
        things,
    ]


def hut():
    """A fisher's house on stilts, with his net."""
    stilts = [Piece(rect(x, -22, 6, 34, 1), "bark", 0, 0) for x in (-42, -16, 12, 38)]
    net = [
        line("M58 -56V8M58 -54L96 -20", "bark", 4),
        line("M60 -48L92 -20M60 -36L84 -16M60 -24L74 -12M70 -44L62 -14M82 -34L72 -12", "cream", 2, 0.8),
    ]
    return [
        flat(circle(0, 12, 70, 9), "cream", 0.28),
        stilts,
        net,
        Piece(rect(-56, -28, 112, 8, 2), "wood", 2, 2),
        at(buildings.house("clay", "tan"), 0, -28, 1.05),
    ]


def sailing_boat(color="cream"):
    return [
        flat(circle(0, 4, 54, 7), "cream", 0.32),
        Piece(rect(-2, -94, 4, 82, 1), "bark", 0, 0),
        Piece("M5 -92C34 -70 44 -44 46 -24H5Z", color, 2, 3),
        Piece("M-5 -80C-24 -62 -32 -42 -34 -24H-5Z", "cream", 2, 3),
        Piece("M-44 -18H48C44 -4 34 4 24 4H-24C-34 4 -42 -6 -44 -18Z", "wood", 2.5, 0),
        line("M-38 -10H42", edge("wood"), 2.2),
    ]


def rowing_boat():
    fisher = [
        Piece("M-12 -22L-7 -46H7L12 -22Z", "red", 2, 2),
        Piece(circle(0, -54, 9), "fair", 1.5, 0),
        Piece("M-18 -57Q0 -76 18 -57Z", "gold", 2, 2),
        line("M8 -38L56 -74", "bark", 3),
        line("M56 -74V-8", "cream", 1.8, 0.9),
    ]
    return [
        flat(circle(0, 4, 56, 8), "cream", 0.32),
        fisher,
        Piece("M-48 -24Q0 -12 48 -24C42 -2 30 4 20 4H-20C-30 4 -42 -2 -48 -24Z", "bark", 2.5, 0),
    ]


def drying_nets():
    """A boat turned over on the meadow, and nets on their poles."""
    poles = line("M-70 0V-70M-10 0V-74M50 0V-68M-70 -66Q-40 -50 -10 -70Q20 -52 50 -64", "bark", 4)
    mesh = line(
        "M-66 -60L-14 -22M-50 -54L-14 -34M-66 -42L-34 -18M-14 -60L-66 -22M-30 -58L-66 -34M-6 -62L46 -22M10 -56L46 -30M46 -56L-6 -24M30 -54L-6 -36",
        "cream",
        2,
        0.9,
    )
    return [poles, mesh, Piece("M40 4Q44 -26 84 -30Q124 -26 130 4Z", "red", 3, 4), line("M50 -8H120", "cream", 3, 0.8)]


def swan():
    return [
        flat(circle(0, 2, 34, 5), "cream", 0.35),
        Piece(
            "M-28 -8C-30 -26 -8 -28 6 -22C14 -20 16 -32 10 -40C6 -50 22 -56 26 -44L32 -40L25 -38C28 -28 30 0 4 2C-14 4 -26 2 -28 -8Z",
            "cream",
            2,
            0,
        ),
        flat("M26 -44L36 -39L25 -37Z", "flame"),
        flat(circle(20, -45, 1.8), "ink"),
        line("M-20 -12Q-6 -4 8 -12", edge("cream"), 2.4),
    ]


def reeds():
    """Bulrushes, 100 high."""
    stalks = [(x, height) for x, height in ((-24, 70), (-12, 94), (0, 82), (12, 100), (24, 76))]
    return [
        flat(circle(0, 2, 40, 7), "cream", 0.3),
        [flat(leaf(x, 2, height * 0.9, -90 + x, 0.07), "pine") for x, height in ((-30, 62), (-6, 76), (18, 70), (32, 58))],
        [line(f"M{x * .5} 0L{x} {-height}", edge("moss"), 3) for x, height in stalks],
        [Piece(strip((x, -height + 6), (x, -height + 24), 8), "bark", 1.5, 0) for x, height in stalks],
    ]


def lilies():
    """Leaves that float, two in flower."""
    pads = [(-44, 0, 24), (2, -14, 20), (26, 6, 26), (66, -8, 18)]
    return [
        [
            Piece(f"M{x} {y}L{x + r} {num(y - r * .16)}A{r} {num(r * .36)} 0 1 1 {num(x + r * .8)} {num(y - r * .24)}Z", "moss", 1.5, 0)
            for x, y, r in pads
        ]
    ] + [
        Piece(
            poly([(x - 10, y - 12), (x - 5, y - 6), (x, y - 16), (x + 5, y - 6), (x + 10, y - 12), (x + 7, y), (x - 7, y)], 2),
            lighter("cheek", 0.5),
            1.5,
            0,
        )
        for x, y in ((-44, -2), (26, 2))
    ]


def far(land, width, y, sun_x, beyond):
    """Soft ranges, each paler than the one before, and the sun that has just left the water."""
    ranges = [
        hill([y - up + dip for dip in dips], color, width, y + 40, beyond)
        for up, dips, color in (
            (150, (0, -70, 20, -40, 60, -90, 10), mix("plum", ROSE[2], 0.62)),
            (84, (10, -20, 40, 66, 30, -50, -10), mix("teal", "slate", 0.15)),
        )
    ]
    shore = y - 34
    glitter = "".join(
        f"M{num(sun_x - half)} {shore + down}h{num(2 * half)}"
        for half, down in ((96, 16), (60, 32), (112, 48), (44, 62), (84, 80), (50, 100), (100, 120))
    )
    birds = line(
        "".join(
            f"M{x - 16} {up - 6}Q{x - 7} {up - 12} {x} {up}Q{x + 7} {up - 12} {x + 16} {up - 6}"
            for x, up in ((150, y - 360), (210, y - 392), (270, y - 366), (-420, y - 330), (-480, y - 356), (width + 500, y - 300))
        ),
        "slate",
        4,
    )
    bank = [at(bush("pine"), x + i * 23 % 31, shore + 5, 0.7 + i % 3 * 0.16) for i, x in along(96, width, beyond) if i % 5 != 2]
    return [
        [
            sky(land.sky, width, y + 40, sun_x, y - 150, 1.25, beyond),
            birds,
            [
                cloud(x, y - up, size, ROSE[4])
                for x, up, size in (
                    (width * 0.24, 380, 170),
                    (width * 0.9, 350, 130),
                    (-560, 350, 190),
                    (width + 560, 400, 200),
                    (width + 950, 330, 140),
                )
            ],
        ],
        [ranges, bank],
        [sheet(skyline([shore] * 7, width, y + 260, beyond), land.sheets[2]), line(glitter, land.sky[5], 9, 0.8)],
    ]


def printed(land, index, top):
    """Ripples on the water."""
    if index not in land.wet:
        return None
    length = 60 + 16 * index
    spots = [(-1300 + i * 157 + i * i * 13 % 90, top + 40 + i * 67 % 210) for i in range(24)]
    return line("".join(f"M{x} {y}h{length + i % 3 * 30}" for i, (x, y) in enumerate(spots)), "cream", 4, 0.4)


HOUSES = [at(buildings.house("clay"), -46, 0), at(buildings.house("slate", "parch"), 60, 14, 1.1)]
ISLANDS = (
    island(120, at(buildings.house("slate"), -30, -20), at(tree(), 50, -14)),
    island(130, at(tree(YOUNG), -60, -16, 1.1), at(tree(), -10, -24, 1.2), at(bush("pine"), 56, -8)),
    island(150, at(buildings.house("clay"), -60, -18), at(buildings.windmill(), 40, -26, 0.9)),
)
FINDS = (sailing_boat("red"), rowing_boat(), [at(swan(), -40, 0), at(swan(), 40, 16, 0.9, True)], curios.campfire())
LANDMARKS = (
    [(island(190), 540, 716, 1), gate(3), (sailing_boat("red"), 920, 860, 0.8)],
    [(hut(), 840, 1090, 1.25), (swan(), 200, 1070, 1), (swan(), 270, 1090, 0.9)],
    [(lilies(), 850, 1390, 1.2), (rowing_boat(), 220, 1440, 1.25)],
    [(reeds(), 300, 1560, 1.3), (reeds(), 900, 1600, 1.5), (buildings.house("slate"), 220, 1740, 1.8)],
)

LAND = Land(
    sky=(*ROSE, mix("gold", "flame", 0.35)),
    sheets=("teal", "teal", mix("teal", "mist", 0.25), *WATER, "moss"),
    plants=(tree(YOUNG), reeds(), bush("pine"), tree("pine"), reeds()),
    places=(HOUSES, drying_nets(), [at(tree(YOUNG), -30, 0), at(reeds(), 50, 8, 0.9)], [at(reeds(), 0, 0), at(reeds(), 70, 12, 0.8)]),
    things=placed(
        LANDMARKS, apart((ISLANDS[0], hut(), ISLANDS[1], HOUSES), FINDS, (ISLANDS[1], ISLANDS[2], ISLANDS[0], [at(drying_nets(), 0, 0)]))
    ),
    life=(("boat", Picture(sailing_boat("gold"))),),
    road="tan",
    planks=True,
    far=far,
    printed=printed,
    wet=(0, 1, 2),
    afloat=(reeds(), lilies()),
    trees=7,
    green=True,
    relief=((6, 0, 8, 0, 6), (0, 8, 0, 6, 0), (4, 0, 8, 2, 6), (70, 20, 50, 10, 60)),
    field="sage",
    water=(WATER[1], "parch"),
    small=([at(reeds(), 0, 0, 0.28)], None, None),
)
