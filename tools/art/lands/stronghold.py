"""The last stronghold: walls from end to end of the land, before a moon as large as they are."""

from kit.landscape import boulder, dead_tree, hill, sheet, skyline
from kit.palette import edge, mix
from kit.paper import Piece, at, flat, line
from kit.shapes import arch, circle, num, place, poly, rect, scallop, tongue, twinkle
from kit.picture import Picture
from lands.land import Land, along, apart, placed
from lands.props import gate, tent
from pictures import buildings

DARK = mix("plum", "night", 0.55)
SKY = (mix("plum", "ink", 0.45), mix("plum", "ink", 0.22), "plum", mix("plum", "cheek", 0.3), mix("plum", "cheek", 0.6), "parch")
WALL = mix("ink", "plum", 0.4)


def brazier():
    return [
        flat(circle(0, -62, 60), "gold", 0.14),
        line("M-18 0L10 -44M18 0L-10 -44", "ink", 6),
        Piece(tongue(0, -50, 48), "red", 2, 0),
        flat(tongue(0, -50, 30), "gold"),
        Piece("M-24 -54H24Q18 -34 0 -34T-24 -54Z", "night", 2.5, 3),
    ]


def banner(color="red"):
    """A tall banner of the enemy."""
    return [
        Piece(rect(-3, -146, 6, 146, 1), "ink", 0, 0),
        Piece(f"M-30 -138H30V-50{scallop(30, -30, 3, 12)}Z", color, 2.5, 4),
        flat(twinkle(0, -98, 20), "gold"),
        Piece(rect(-36, -144, 72, 8, 4), "tan", 2, 2),
    ]


def palisade():
    return [
        Piece(poly([(x - 9, 0), (x - 9, h), (x, h - 14), (x + 9, h), (x + 9, 0)], 1), "bark", 2, 3)
        for x, h in zip(range(-76, 80, 19), (-54, -60, -52, -62, -56, -60, -52, -58, -54))
    ] + [line("M-84 -26H84", "wood", 7)]


def siege_tower():
    """On wheels, and as high as a wall."""
    return [
        Piece(poly([(-44, -14), (-36, -170), (36, -170), (44, -14)], 2), "wood", 3, 5),
        line("M-38 -120H38M-40 -68H40M-36 -168L38 -70M36 -168L-38 -70", edge("wood"), 5, 0.8),
        [flat(arch(0, y, 22, 30), "ink") for y in (-128, -78)],
        Piece(rect(-46, -182, 92, 16, 2), "bark", 2, 3),
        buildings.pennant(0, -182, "red"),
        [[Piece(circle(x, -12, 17), "bark", 2, 3), flat(circle(x, -12, 8), "tan")] for x in (-30, 30)],
    ]


def trebuchet():
    return [
        line("M-40 0L0 -84L40 0M-30 -22H30", "wood", 9),
        line("M-62 -30L58 -130", "tan", 9),
        Piece(rect(-82, -38, 36, 34, 3), "rock", 2.5, 3),
        line("M58 -130L74 -92", "bark", 3),
        Piece(circle(76, -84, 10), "stone", 2, 2),
        Piece(rect(-56, -10, 112, 12, 3), "bark", 2, 3),
    ]


def gargoyle():
    return [
        Piece(poly([(-30, 0), (-26, -40), (26, -40), (30, 0)], 2), "rock", 3, 4),
        Piece("M-22 -40C-26 -62 -14 -76 0 -78C14 -76 26 -62 22 -40Z", "slate", 2.5, 3),
        [Piece(f"M{12 * s} -66L{50 * s} -104L{46 * s} -74L{60 * s} -66L{24 * s} -46Z", "slate", 2.5, 3) for s in (-1, 1)],
        Piece("M-16 -78L-20 -100L-8 -90H8L20 -100L16 -78Q0 -64 -16 -78Z", "slate", 2, 2.5),
        flat(circle(-6, -82, 2.6) + circle(6, -82, 2.6), "gold"),
    ]


def ravens():
    return [
        [
            Piece(
                f"M{x - 24} {y - 6}Q{x - 8} {y - 26} {x + 10} {y - 18}L{x + 24} {y - 14}L{x + 12} {y - 8}Q{x + 2} {y + 2} {x - 10} {y}Z",
                "ink",
                1.5,
                0,
            ),
            line(f"M{x - 2} {y}v7M{x + 4} {y - 1}v7", "gold", 2),
        ]
        for x, y in ((-44, 0), (8, 14), (50, -2))
    ]


def bats():
    return [
        [
            flat(
                f"M{x} {y + 6 * s}Q{x - 10 * s} {y - 4 * s} {x - 40 * s} {y - 16 * s}Q{x - 32 * s} {y - 2 * s} {x - 34 * s} {y + 8 * s}Q{x - 22 * s} {y + 2 * s} {x - 16 * s} {y + 12 * s}Q{x - 8 * s} {y + 6 * s} {x} {y + 16 * s}Q{x + 8 * s} {y + 6 * s} {x + 16 * s} {y + 12 * s}Q{x + 22 * s} {y + 2 * s} {x + 34 * s} {y + 8 * s}Q{x + 32 * s} {y - 2 * s} {x + 40 * s} {y - 16 * s}Q{x + 10 * s} {y - 4 * s} {x} {y + 6 * s}Z",
                "ink",
            ),
            flat(circle(x, y + 4 * s, 7 * s) + circle(x - 4 * s, y - 3 * s, 2.6 * s) + circle(x + 4 * s, y - 3 * s, 2.6 * s), "ink"),
            flat(circle(x - 2.6 * s, y + 2 * s, 1.4) + circle(x + 2.6 * s, y + 2 * s, 1.4), "gold"),
        ]
        for x, y, s in ((0, 0, 1), (-92, 26, 0.8), (-60, -44, 0.66), (70, -34, 0.7))
    ]


def outline_of_towers(x, width, y, seed, tall):
    """A stretch of curtain wall between towers with pointed roofs, cut from one sheet, and its lit windows."""
    path, windows, flags = f"M{x} {y + 60}", "", []
    end, i = x + width, seed
    while x < end:
        i += 1
        span, height, wide = 150 + i * 47 % 70, tall + i * 71 % 110, 58 + i * 23 % 26
        teeth = "".join(f"V{num(y - tall * .55 - 14)}h13V{num(y - tall * .55)}h13" for _ in range(span // 26))
        tip = height + wide * 1.3
        path += f"L{num(x)} {num(y - tall * .55)}{teeth}V{num(y - height)}h-9l{num(wide / 2 + 9)} {num(-wide * 1.3)}l{num(wide / 2 + 9)} {num(wide * 1.3)}h-9V{num(y - tall * .55)}"
        left = x + span // 26 * 26
        windows += "".join(arch(left + wide / 2, y - height + 42 + 54 * floor, 13, 24) for floor in range(3)) + "".join(
            arch(x + 30 + 52 * k, y - tall * 0.22, 9, 17) for k in range(span // 56)
        )
        if i % 3 == 0:
            flags.append(buildings.pennant(left + wide / 2, y - tip + 4, "red", 44))
        x = left + wide
    return path + f"V{y + 60}Z", windows, flags


def far(land, width, y, sun_x, beyond):
    """Two rows of towers, and in their middle the keep, black before the moon."""
    middle = width / 2
    moon = [Piece(circle(middle, y - 270, radius), color, 0, 7, shade=0.06) for radius, color in zip((620, 500, 390), land.sky[1:])] + [
        Piece(circle(middle, y - 270, 250), land.sky[5], 0, 8),
        flat(
            circle(middle - 90, y - 350, 40, 34)
            + circle(middle + 110, y - 300, 56, 48)
            + circle(middle - 130, y - 210, 30, 26)
            + circle(middle + 30, y - 420, 26, 22),
            edge("parch"),
            0.4,
        ),
    ]
    stars = flat(
        "".join(
            twinkle(x + i * 53 % 60, 160 + i * 89 % max(50, y - 420), 5 + i % 3 * 3)
            for i, x in along(150, width, beyond)
            if abs(x - middle) > 400
        ),
        "cream",
        0.8,
    )
    bats = line(
        "".join(
            f"M{x - 24} {up - 8}q8 -10 13 -2q5 -7 11 10q6 -17 11 -10q5 -8 13 2"
            for x, up in (
                (middle - 210, y - 300),
                (middle - 150, y - 400),
                (middle + 190, y - 400),
                (-380, y - 380),
                (width + 420, y - 400),
                (width + 500, y - 360),
            )
        ),
        "ink",
        5,
    )
    back, back_lights, _ = outline_of_towers(-beyond - 160, width + 2 * beyond + 300, y, 4, 200)
    left, left_lights, left_flags = outline_of_towers(-beyond - 90, beyond + 90 + middle - 330, y, 1, 130)
    right, right_lights, right_flags = outline_of_towers(middle + 190, beyond + middle, y, 7, 130)
    keep = [
        (middle + dx, wide, height) for dx, wide, height in ((-150, 70, 200), (150, 70, 200), (-76, 64, 262), (76, 64, 262), (0, 92, 318))
    ]
    towers = [
        sheet(f"M{x - wide / 2} {y + 60}V{y - height}h-10l{wide / 2 + 10} {-wide * 1.15}l{wide / 2 + 10} {wide * 1.15}h-10V{y + 60}Z", WALL)
        for x, wide, height in keep
    ]
    lights = flat("".join(arch(x, y - height + 50 + 62 * floor, 15, 28) for x, _, height in keep for floor in range(3)), "gold")
    return [
        [flat(rect(-beyond, 0, width + 2 * beyond, y + 80), land.sky[0]), stars, moon, bats],
        [
            sheet(back, mix(DARK, "plum", 0.35)),
            flat(back_lights, "gold", 0.35),
            towers,
            lights,
            [buildings.pennant(x, y - height - wide * 1.15 + 4, "red", 46) for x, wide, height in keep[2:]],
        ],
        [
            [sheet(path, mix(WALL, "plum", 0.18)) for path in (left, right)],
            flat(left_lights + right_lights, "gold"),
            left_flags,
            right_flags,
            hill([y + down for down in (-6, -4, 6, 2, 8, -6, -2)], land.sheets[2], width, y + 260, beyond),
        ],
    ]


def printed(land, index, top):
    """Trenches along the hills, and stakes on every other one."""
    heights = [top + dip for dip in land.relief[index]]
    rim = skyline(heights, 1080, 0, 1340).split("V")[0]
    color = land.sheets[3 + index]
    stakes = "".join(f"M{x} {top + 118 + i * 37 % 12}l16 -26" for i, x in enumerate(range(-1300, 2420, 34)) if i % 13 < 9)
    return [line(rim, edge(color), 15, 0.6, tf=place(0, 34)), line(stakes, "ink", 5, 0.5) if index % 2 else None]


PLACES = (
    [at(tent("plum"), -50, 0), at(tent("red"), 60, 20), at(brazier(), 0, 34, 0.6)],
    [at(siege_tower(), 0, 0, 0.9)],
    [at(trebuchet(), 0, 0), at(brazier(), 100, 12, 0.8)],
    [at(palisade(), 0, 0), at(banner(), 0, -10, 1.0)],
)
FINDS = (ravens(), gargoyle(), [at(gargoyle(), -60, 0), at(gargoyle(), 60, 8)], [at(siege_tower(), 0, 0)])
LANDMARKS = (
    [gate(12), (banner(), 660, 800, 0.8), (palisade(), 980, 860, 0.9), (palisade(), 100, 860, 0.9)],
    [(trebuchet(), 880, 1090, 1.15), (banner("plum"), 740, 1030, 0.9), (tent("plum"), 150, 1080, 1)],
    [(brazier(), 800, 1360, 1.2), (gargoyle(), 910, 1380, 1.2), (siege_tower(), 170, 1410, 1)],
    [(tent("red"), 180, 1700, 1.6), (brazier(), 340, 1720, 1.4), (banner(), 900, 1690, 1.4), (palisade(), 1000, 1710, 1.3)],
)

LAND = Land(
    sky=SKY,
    sheets=(
        WALL,
        DARK,
        mix("plum", "night", 0.4),
        mix("plum", "slate", 0.4),
        mix("plum", "stone", 0.32),
        mix("plum", "slate", 0.34),
        mix("plum", "night", 0.34),
    ),
    plants=(dead_tree(), palisade(), dead_tree(), banner("plum"), dead_tree()),
    places=PLACES,
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    life=(("bats", Picture(bats())),),
    road=mix("stone", "plum", 0.12),
    far=far,
    printed=printed,
    trees=9,
    relief=((30, 10, 0, 8, 34), (0, 24, 50, 26, -6), (40, 20, 0, 10, 50), (0, 24, 50, 26, -6)),
    field=mix("plum", "stone", 0.5),
    floor=(0, 2),
    small=(
        [line("M-10 2L-2 -26M8 4L4 -22", "wood", 3), flat("M-6 -20l-3 -12l9 4Z M1 -18l1 -12l7 7Z", "cream")],
        [at(boulder("rock"), -12, 2, 0.2), Piece(circle(6, -8, 11, 8), "wood", 2, 2), flat(circle(6, -8, 4, 3), "steel")],
        None,
    ),
)
