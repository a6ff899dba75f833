"""building/: the nine buildings of the city in three levels each, and the small houses round them. All stand on 0 0."""

from kit.palette import edge
from kit.paper import Piece, at, cut, flat, folded, line, mirrored, moved
from kit.picture import Picture, shrunk
from kit.shapes import arch, circle, gear, num, pair, place, poly, rect, scallop, star, strip, turn, twinkle
from pictures import effects, icons


ROOFS = {1: "wood", 2: "slate", 3: "red"}
WALLS = {1: "tan", 2: "parch", 3: "cream"}


def window(x, y, width=12, height=18):
    bars = f"M{num(x)} {y-height+1}V{y}M{num(x-width/2)} {num(y-height*.45)}h{num(width)}"
    return [flat(arch(x, y + 1.5, width + 5, height + 4), "bark"), flat(arch(x, y, width, height), "gold"), line(bars, "bark", 1.8)]


def door(x, width=22, height=32):
    return [
        flat(arch(x, 0, width + 7, height + 4), edge("tan")),
        flat(arch(x, 0, width, height), "bark"),
        line(f"M{x} {2-height}V-1", edge("bark"), 2),
        flat(circle(x + width * 0.26, -height * 0.42, 2), "gold"),
    ]


def wall(x, y, width, height, color="parch", side=0):
    """The front of a house that stands on x, y; side is the share of it that lies in shade."""
    shade = side and flat(rect(x + width / 2 - width * side, y - height, width * side, height), edge(color), 0.45)
    return [Piece(rect(x - width / 2, y - height, width, height, 1.5), color, 2, 0), shade]


def plinth(x, width):
    return flat(rect(x - width / 2, -10, width, 10), "stone")


def roof(x, y, width, height, color, ridge_width=0, rows=2):
    """A roof with half-moon eaves at y and printed rows of tiles."""
    moons = max(3, round(width / 13))
    left_tip = pair((x - ridge_width / 2, y - height))
    parts = [
        Piece(f"M{left_tip}h{ridge_width}L{pair((x+width/2,y))}{scallop(width,0,moons,4.5)}Z", color, 2.5, 4),
        flat(f"M{left_tip}H{num(x)}V{y+1}L{pair((x-width/2,y))}Z", "cream", 0.2),
    ]
    for row in range(1, rows + 1):
        share = row / (rows + 1)
        span = width + (ridge_width - width) * share - 2
        parts.append(line(f"M{pair((x+span/2,y-height*share))}{scallop(span,0,max(2,round(span/13)),3.5)}", edge(color), 2, 0.7))
    return parts


def gable(x, y, width, height, color):
    boards = [
        (x - width / 2 - 9, y + 3),
        (x, y - height - 12),
        (x + width / 2 + 9, y + 3),
        (x + width / 2 + 1, y + 8),
        (x, y - height + 4),
        (x - width / 2 - 1, y + 8),
    ]
    return [
        Piece(poly([(x - width / 2, y + 4), (x, y - height), (x + width / 2, y + 4)]), "cream", 0, 0),
        Piece(poly(boards), color, 2.5, 3),
    ]


def pennant(x, y, color="red", height=30):
    return [
        Piece(rect(x - 1.5, y - height, 3, height, 1.5), "bark", 0, 0),
        Piece(poly([(x + 1.5, y - height), (x + 26, y - height + 7), (x + 1.5, y - height + 14)], 1), color, 1.5, 0),
        flat(circle(x, y - height, 2.6), "gold"),
    ]


def battlement(half, height, teeth):
    tooth = num(2 * half / (2 * teeth - 1), 2)
    return f"M{-half} 0V{-height-9}" + f"h{tooth}v9h{tooth}v-9" * (teeth - 1) + f"h{tooth}V0z"


def tower(x, y, width, height, color="stone", tiles="red", flag=None):
    spire = round(width * 1.4)
    windows = [window(x - width * 0.1, sill, 11, 20) for sill in range(y - height + 40, y - 30, 46)]
    return [
        wall(x, y, width, height, color, 0.36),
        Piece(rect(x - width / 2 - 4, y - height - 3, width + 8, 11, 2), color, 2, 2.5),
        flag and pennant(x, y - height - spire + 5, flag),
        roof(x, y - height + 1, width + 20, spire, tiles),
        windows,
    ]


def chimney(x, y, height):
    return [Piece(rect(x - 8, y - height, 16, height, 2), "rock", 2, 0), Piece(rect(x - 11, y - height - 4, 22, 8, 2), "stone", 2, 0)]


def barrel(x):
    return [Piece(rect(x - 9, -21, 18, 22, 5), "wood", 2, 2), line(f"M{x-8} -15h16M{x-8} -6h16", "gold", 2)]


def signboard(x, y, drawing):
    return [
        line(f"M{x-24} {y-25}h38M{x-8} {y-25}v10M{x+8} {y-25}v10", "bark", 3),
        Piece(rect(x - 16, y - 16, 32, 32, 5), "night", 2.5, 3),
        shrunk(drawing, x, y, 0.32),
    ]


def castle(level):
    tiles = "clay" if level == 1 else "red"
    keep = level == 3 and [
        tower(48, -60, 44, 158, "parch", "red", "gold"),
        tower(-146, 0, 38, 84, "parch", "slate", "gold"),
        tower(146, 0, 38, 84, "parch", "slate", "gold"),
    ]
    towers = [tower(-102, 0, 52, 150 if level > 1 else 96, "stone", tiles, level == 3 and "gold"), level > 1 and tower(104, 0, 46, 118)]
    hall = [
        wall(0, 0, 166, 120 if level > 1 else 84),
        level > 1 and pennant(-30, -222, height=38),
        roof(0, -116, 196, 108, tiles, 62, 3) if level > 1 else roof(0, -80, 190, 80, tiles, 90),
    ]
    eaves = -102 if level > 1 else -78
    porch = [
        Piece(rect(-50, eaves, 100, -eaves, 2), "cream", 2.5, 0),
        gable(0, eaves, 100, 62, tiles),
        Piece(circle(0, eaves - 10, 17), "gold", 2.5, 0),
        flat(circle(0, eaves - 10, 11), "night"),
        flat(twinkle(0, eaves - 10, 9), "cream"),
        level > 1 and flat(rect(-50, -84, 100, 5), "gold"),
    ]
    return [keep, towers, hall, porch, mirrored([window(34, -36, 13, 26), window(67, -38, 12, 24)]), door(0, 34, 56)]


def barracks(level):
    half = 60 if level == 1 else 76
    tiles = "wood" if level == 1 else "slate"
    lookout = [level > 1 and tower(-84, 0, 38, 96, "stone", "slate", "red"), level == 3 and tower(50, -50, 42, 84, "cream", "red", "gold")]
    hall = [
        wall(0, 0, 2 * half, 62, WALLS[level]),
        plinth(0, 2 * half),
        mirrored(flat(rect(half - 6, -62, 6, 62) + rect(35, -62, 5, 62), "wood")),
        roof(0, -58, 2 * half + 28, 58, tiles, 2 * half - 34),
    ]
    porch = [
        flat(rect(-35, -54, 70, 54), "cream"),
        gable(0, -54, 70, 38, "red" if level == 3 else tiles),
        shrunk(icons.shield(), 0, -60, 0.42),
        door(0, 26, 36),
        level > 1 and mirrored(window(55, -22)),
    ]
    butt = [
        Piece(rect(half + 17, -34, 4, 34, 1), "wood", 0, 0),
        Piece(circle(half + 19, -34, 15), "tan", 2, 2.5),
        flat(circle(half + 19, -34, 10), "cream"),
        flat(circle(half + 19, -34, 5), "red"),
    ]
    return [lookout, hall, porch, butt]


def lair(level):
    crag = poly([(-100, 0), (-88, -58), (-60, -80), (-44, -122), (-14, -106), (12, -128 - 14 * level), (48, -100), (74, -86), (100, 0)], 7)
    horns = level > 1 and mirrored(Piece("M34 -64C62 -68 72 -88 66 -112C58 -94 46 -88 26 -84Z", "gold" if level == 3 else "cream", 2.5, 3))
    mouth = [
        flat(arch(0, 0, 92, 88), edge("rock")),
        flat(arch(0, 0, 76, 79), "ink"),
        mirrored(Piece(poly([(10, -78), (28, -68), (17, -52)], 1), "cream", 0, 0)),
    ]
    nest = [
        shrunk(icons.egg(), 0, -27, 0.54),
        Piece("M-32 -14H32C28 6 -28 6 -32 -14Z", "tan", 2.5, 2),
        line("M-22 -8l12 4M-4 -9l12 5M14 -9l8 2", edge("tan"), 2),
    ]
    hoard = level == 3 and [pennant(12, -164, "gold"), mirrored(shrunk(icons.gold(), 52, -12, 0.4))]
    return [
        folded(crag, "rock", -8, 0.2),
        line("M-74 -36l14 -12M62 -40l14 10M-42 -92l10 8", edge("rock"), 3),
        horns,
        mouth,
        nest,
        level > 1 and mirrored(shrunk(icons.crystal(), 86, -20, 0.56)),
        hoard,
    ]


def smithy(level):
    stack = 110 + 14 * level
    upper = level == 3 and [wall(-20, -90, 70, 52, "cream"), roof(-20, -138, 92, 40, "red", 40, 1), window(-20, -110)]
    flue = [
        level > 1 and moved(effects.fire(34), place(44, -stack - 18)),
        Piece(poly([(26, -40), (32, -stack), (56, -stack), (62, -40)]), "rock", 2, 0),
        Piece(rect(28, -stack - 5, 32, 10, 2), "stone", 2, 2),
    ]
    forge = [flat(arch(22, 0, 60, 50), "rock"), flat(arch(22, 0, 48, 43), "ink"), moved(effects.fire(34), place(22, -18))]
    anvil = moved(
        [
            Piece(rect(-11, -14, 22, 14, 2), "wood", 2, 0),
            Piece("M-24 -32H18V-25C8 -25 6 -20 11 -14H-11C-6 -22 -18 -24 -24 -32Z", "night", 2, 2),
        ],
        place(92, 0),
    )
    shed = level > 1 and [
        wall(-82, 0, 40, 42, "wood"),
        roof(-82, -40, 58, 24, "slate", 36, 0),
        shrunk(icons.upright_sword(), -84, -20, 0.34),
    ]
    return [
        upper,
        flue,
        shed,
        wall(0, 0, 130, 66, "stone"),
        roof(0, -62, 152, 44, "wood" if level == 1 else "night", 104),
        forge,
        door(-38, 22, 36),
        anvil,
        signboard(88, -60, icons.hammer()) if level > 1 else None,
    ]


def tavern(level):
    eaves = -56 if level == 1 else -100
    beams = "".join(rect(x, -102, 5, 48) for x in (-57, -21, 16, 52)) + rect(-57, -59, 114, 5)
    upper = level > 1 and [
        Piece(rect(-57, -102, 114, 48, 2), "cream", 2.5, 3.5),
        flat(beams, "wood"),
        [window(x, -66) for x in (-37, 0, 37)],
    ]
    wing = level == 3 and tower(-72, 0, 42, 122, "parch", "red", "gold")
    soup = [
        flat("M12 46H84C84 70 70 86 48 86C26 86 12 70 12 46Z", "gold"),
        line("M32 34q-7 -8 0 -16t0 -14M52 34q-7 -8 0 -16t0 -14M70 34q-7 -8 0 -16", "cream", 7),
    ]
    top = [
        chimney(30, eaves, 70),
        roof(0, eaves + 2, 138, 56, "wood" if level == 1 else "clay", 76),
        level > 1 and [gable(0, eaves - 4, 38, 26, "clay"), flat(circle(0, eaves - 9, 5), "gold")],
    ]
    return [
        wing,
        wall(0, 0, 100, 58, "stone"),
        upper,
        top,
        door(-8, 24, 38),
        window(28, -16, 18, 22),
        window(-36, -16, 11, 20),
        signboard(78, -52 if level > 1 else -38, soup),
        level > 1 and barrel(64),
        level == 3 and barrel(84),
    ]


def gate(level):
    stuff = "wood" if level == 1 else "stone"
    height = 72 + 12 * level
    top = level == 3 and [
        wall(0, -height, 60, 34, "cream"),
        pennant(0, -height - 70, "gold"),
        roof(0, -height - 30, 80, 44, "red", 0, 1),
        window(0, -height - 10, 11, 14),
    ]
    way = [
        flat(arch(0, 0, 58, 72), "bark" if level == 1 else "rock"),
        flat(arch(0, 0, 46, 65), "ink"),
        line("M-14 -58V-26M0 -63V-26M14 -58V-26M-21 -44H21M-21 -30H21", "wood", 3.5),
    ]
    towers = [
        tower(x, 3, 42, height + (8 if level > 1 else -4), stuff, "tan" if level == 1 else ROOFS[level], level > 1 and "gold")
        for x in (-64, 64)
    ]
    return [
        top,
        Piece(battlement(48, height - 6, 5), stuff, 2.5, 0),
        way,
        level > 1 and shrunk(icons.shield(), 0, -height + 12, 0.34),
        towers,
    ]


def arena(level):
    def storey(half, bottom, color):
        count = half // 15
        arches = "".join(arch((i - (count - 1) / 2) * 27, bottom - 8, 15, 25) for i in range(count))
        return [
            wall(0, bottom, 2 * half, 44, color, 0.16),
            flat(arches, "bark"),
            Piece(rect(-half - 4, bottom - 47, 2 * half + 8, 8, 2), color, 2, 2.5),
        ]

    top = -44 * (1 if level == 1 else 2)
    half = 96 if level == 1 else 84
    flags = [
        pennant(x, top, color, 38) for x, color in ((-half + 6, "red"), (-half / 2.4, "gold"), (half / 2.4, "slate"), (half - 6, "red"))
    ]
    awning = level == 3 and [pennant(0, top - 62, "gold"), roof(0, top - 6, 150, 60, "red", 0)]
    entrance = [
        Piece(rect(-30, -58, 60, 58, 3), "cream", 2, 3),
        flat(arch(0, 0, 36, 44), "ink"),
        Piece("M-34 -60H34V-48" + scallop(34, -34, 5, 5) + "Z", "red", 2, 3),
        shrunk(icons.crossed_swords(), 0, -80, 0.56),
    ]
    return [flags, level > 1 and storey(84, -44, "parch"), awning, storey(96, 0, "wood" if level == 1 else "stone"), entrance]


def mine(level):
    slope = poly([(-98, 0), (-76, -58), (-42, -76), (-12, -112), (30, -92), (66, -56), (92, 0)], 10)
    wheel = [
        Piece(strip((36, -60), (52, -128), 7), "wood", 0, 0),
        Piece(strip((72, -40), (52, -128), 7), "wood", 0, 0),
        Piece(gear(52, -130, 25, 10, 0.16), "gold" if level == 3 else "tan", 2.5, 2),
        flat(circle(52, -130, 6), "bark"),
    ]
    hut = level == 3 and [
        wall(-52, -66, 46, 44, "cream"),
        pennant(-52, -136, "gold"),
        roof(-52, -106, 64, 34, "red", 14, 1),
        window(-52, -86, 11, 14),
    ]
    adit = [
        flat(rect(-38, -58, 56, 58), "ink"),
        [Piece(rect(x, -60, 10, 60, 1), "wood", 0, 0) for x in (-44, 14)],
        Piece(rect(-51, -68, 82, 12, 2), "wood", 2.5, 3),
        flat(circle(-10, -46, 5), "gold"),
    ]
    cart = [
        [Piece(circle(x, y, 10), "gold", 2, 2) for x, y in ((46, -34), (72, -34), (59, -40))],
        Piece(poly([(32, -33), (86, -33), (80, -8), (38, -8)], 3), "slate", 2.5, 2),
        [[Piece(circle(x, -6, 8), "bark", 0, 2), flat(circle(x, -6, 3), "tan")] for x in (47, 71)],
    ]
    return [
        level > 1 and wheel,
        hut,
        folded(slope, "tan", -12, 0.25),
        flat(star(-66, -36, 7, 4, 0.6) + star(4, -84, 7, 4, 0.6) + star(44, -58, 6, 4, 0.6), edge("gold")),
        adit,
        cart,
        level > 1 and shrunk(icons.crystal(), -76, -18, 0.5),
    ]


def observatory(level):
    height = 56 + 26 * level
    dome = f"M-42 {-height}a42 46 0 0 1 84 0z"
    glass = [
        Piece(strip((8, -height - 22), (58, -height - 58), 13, 20), "gold", 2.5, 2),
        Piece(circle(60, -height - 59, 6, 11), "gem", 0, 0, turn(-36, 60, -height - 59)),
    ]
    annex = [
        level > 1 and [wall(-56, 0, 52, 42), roof(-56, -38, 70, 32, "slate", 40, 1), window(-60, -12)],
        level == 3 and tower(54, 0, 34, 64, "parch", "red", "gold"),
    ]
    shaft = [
        wall(0, 0, 72, height, WALLS[level], 0.3),
        plinth(0, 72),
        door(-4),
        level > 1 and shrunk(icons.globe(), -2, -height + 34, 0.46),
    ]
    return [
        annex,
        glass,
        shaft,
        folded(dome, {1: "wood", 2: "slate", 3: "night"}[level], 0, 0.2, 0),
        flat(twinkle(0, -height - 23, 13), "gold"),
        Piece(rect(-48, -height - 4, 96, 11, 3), "gold" if level == 3 else "stone", 2.5, 3),
    ]


def house(tiles="clay", color="cream"):
    return [
        Piece(rect(11, -80, 9, 26, 1), "rock", 1.5, 0),
        wall(0, 0, 56, 38, color),
        roof(0, -34, 76, 42, tiles, 24, 1),
        door(-11, 14, 22),
        window(12, -10, 12, 16),
    ]


def sails(y=0):
    """They turn round 0 y."""
    sail = [
        Piece(rect(-2, -66, 4, 66, 1), "wood", 0, 0),
        Piece(poly([(2, -66), (18, -64), (18, -16), (2, -14)], 1.5), "cream", 2, 2.5),
        line("M2 -52H17M2 -40H17M2 -28H17", edge("cream"), 1.8),
    ]
    return [[moved(sail, place(0, y, 1, angle)) for angle in (20, 110, 200, 290)], Piece(circle(0, y, 7), "gold", 2, 2)]


def windmill(still=True):
    """One that isn't still gets its sails from a template."""
    return [
        Piece(poly([(-30, 0), (-20, -92), (20, -92), (30, 0)]), "parch", 2.5, 0),
        roof(0, -88, 56, 40, "clay", 8, 1),
        door(0, 20, 30),
        still and sails(-96),
    ]


def ship():
    return [
        Piece(rect(-2, -96, 5, 84, 1), "bark", 0, 0),
        Piece("M4 -92C40 -86 46 -52 38 -28L4 -26Z", "red", 2, 3),
        Piece("M-3 -82C-28 -70 -36 -46 -36 -28L-3 -28Z", "cream", 2, 3),
        flat("M4 -72C26 -70 36 -66 39 -62L41 -50C36 -54 20 -57 4 -58Z", "cream", 0.85),
        Piece("M-50 -24H54C52 -8 42 4 30 6H-28C-40 4 -48 -8 -50 -24Z", "wood", 3, 3),
        line("M-42 -14H46M-36 -5H40", edge("wood"), 2.2),
        Piece(rect(-54, -28, 112, 7, 3.5), "tan", 2, 2),
        Piece(poly([(2, -98), (-22, -104), (2, -110)], 1), "gold", 1.5, 0),
    ]


BUILDINGS = (castle, barracks, lair, smithy, tavern, gate, arena, mine, observatory)


def finished(building, level):
    """A building cut out, at the size that it has in the city."""
    return at(cut(building(level), 2.6, 6), 0, 0, 1.15)


def pictures():
    for building in BUILDINGS:
        for level in (1, 2, 3):
            yield f"building/{building.__name__}_{level}", Picture(finished(building, level))
