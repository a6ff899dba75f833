"""What players and monsters have put on the world map: towns, places to gather, dens, and their signs from afar.

They stand on 0 0. Near things are drawn with 50 pixels for a unit of the world, signs as large as they are on the screen.
"""

import math

from kit.landscape import fir, tree
from kit.palette import edge
from kit.paper import Piece, cut, flat, folded, line, mirrored, moved, thread, within
from kit.picture import Picture, shrunk
from kit.shapes import arch, circle, hoop, num, pair, place, poly, puff, rect, strip, twinkle
from pictures import buildings, effects, icons
from pictures.backdrops import tent
from pictures.buildings import battlement, door, gable, plinth, roof, tower, wall, window

# Lying things are drawn as seen from above and then flattened to what the camera sees of them.
FLAT = math.sin(math.radians(45))

# The cloth of a thing tells whose it is.
DYES = {"mine": "#52773F", "ally": "#5C9DC4", "leader": "#80548F", "foe": "#CB3A2D", "other": "#D2C6B1"}


def rampart(points, height, tooth=9):
    """A wall along points on the ground, with teeth that follow its slope."""
    path = f"M{pair(points[0])}"
    for index, (start, end) in enumerate(zip(points, points[1:])):
        count = max(2, round(math.dist(start, end) / tooth / 2)) * 2 - 1
        for step in range(count):
            share = [(step + more) / count for more in (0, 1)]
            up = height + (6 if step % 2 == 0 else 0)
            path += "".join(f"L{pair((start[0]+(end[0]-start[0])*s, start[1]+(end[1]-start[1])*s-up))}" for s in share)
    return path + "".join(f"L{pair(point)}" for point in reversed(points)) + "z"


def plate(radius, color="cloth", yard="tan"):
    """The round base that a town stands on."""
    high = radius * FLAT
    return [
        Piece(circle(0, 0, radius, high), color, 7, 0),
        line(circle(0, -0.5, radius - 9, high - 7), "cream", 2.4, 0.8, "10 8"),
        flat(circle(0, 0, radius - 17, high - 13), edge(yard)),
        flat(circle(0, 3, radius - 17, high - 15), yard),
    ]


def own_rim(radius=164):
    """Lies under the player's own town."""
    return [Piece(circle(0, 3, radius + 15, (radius + 15) * FLAT), "gold", 6, 9)]


def keep(tier):
    """The main building of a town."""
    stuff = {1: "tan", 2: "parch", 3: "cream"}[tier]
    stone = {1: "wood", 2: "stone", 3: "stone"}[tier]
    high = 44 + 14 * tier
    return [
        tier == 3 and tower(34, -70, 34, 96, "cream", "cloth", "gold"),
        tower(-62, 0, 38, 60 + 24 * tier, stone, "cloth", "gold" if tier > 1 else None),
        tier > 1 and tower(62, 0, 34, 50 + 16 * tier, stone, "cloth"),
        wall(0, 0, 104, high, stuff),
        plinth(0, 104),
        roof(0, 3 - high, 130, 52 + 6 * tier, "cloth", 44, 2),
        flat(rect(-25, 2 - high, 50, high - 2), "cream"),
        gable(0, 2 - high, 50, 34, "cloth"),
        Piece(circle(0, -high - 6, 9), "gold", 1.5, 0),
        flat(twinkle(0, -high - 6, 6), "cream"),
        door(0, 22, 34),
        mirrored(window(38, -18, 10, 17)),
    ]


def town(tier):
    """A player's town. Its plate and roofs are cloth and take the colour of whose it is."""
    stuff = {1: "wood", 2: "stone", 3: "parch"}[tier]
    cap, high = 26 + 4 * tier, 18 + 4 * tier
    house = buildings.house("cloth", "parch")
    front = [(-134, 4), (-108, 40), (-66, 68), (-22, 80)]
    gate = [
        Piece(battlement(27, 40 + 5 * tier, 4), stuff, 2, 3),
        flat(arch(0, 0, 32, 38), "bark"),
        flat(arch(0, 0, 24, 33), "ink"),
        line("M-6 -30V-12M6 -30V-12M-11 -21H11", "wood", 2.6),
    ]
    return cut(
        [
            plate(164),
            mirrored(tower(-104, -42, 26, cap, stuff, "cloth")),
            moved(house, place(-94, 6, 0.6)),
            moved(house, place(95, 10, 0.6, flip=True)),
            moved(keep(tier), place(0, 10)),
            moved(house, place(-50, 42, 0.52)),
            moved(house, place(54, 46, 0.52)),
            mirrored(
                [
                    Piece(rampart(front, high), stuff, 2, 4),
                    tower(-136, 8, 26, cap + 4, stuff, "cloth"),
                    tower(-76, 68, 26, cap + 4, stuff, "cloth"),
                ]
            ),
            moved(gate, place(0, 88)),
        ],
        3.4,
        9,
    )


def glass_dome():
    """Covers a town that nobody may attack: thin enough to see each roof, and stitched to the ground."""
    base, high = 188, 188 * FLAT
    rim = f"M{-base} 0A{base} {num(high)} 0 0 0 {base} 0"
    dome = f"{rim}C{base} -128 104 -206 0 -206S{-base} -128 {-base} 0z"
    ribs = "".join(f"M0 -206C{x} -194 {num(1.5*x)} -60 {num(1.3*x)} {num(high*math.sqrt(1-(1.3*x/base)**2))}" for x in (-92, 92))
    return [
        flat(dome, "mist", 0.22),
        line("M-156 -62C-144 -112 -112 -150 -70 -172", "cream", 13, 0.6),
        line(ribs, "cream", 3, 0.55),
        line(dome, "cream", 5, 0.85),
        line(rim, "gem", 11),
        thread(rim, "cream", 3.5),
    ]


def ground_ring():
    """The ground that something takes, a unit wide to each side. Code colours it."""
    return [flat(circle(0, 0, 100), "cream", 0.28), line(circle(0, 0, 96), "cream", 6), thread(circle(0, 0, 84), "cream", 2.5)]


def ground_plate():
    """The ground of a chosen building, a unit wide. Code colours it."""
    return [flat(rect(-50, -50, 100, 100, 9), "cream"), line(rect(-46, -46, 92, 92, 6), "cream", 1.5)]


def ground_corner():
    """Lies at the upper left corner of a chosen building's ground, and turned over at the others."""
    way = "M10 92V24Q10 10 24 10H92"
    return [line(way, "cream", 20), line(way, "gold", 11)]


def hold_ring():
    """Fills while a building is held."""
    return [flat(hoop(0, 0, 98, 84), "cream"), flat(hoop(0, 0, 95, 87), "gold")]


def no_place():
    """Stands where a building would, if it could."""
    bars = [Piece(strip((-side * 17, -17), (side * 17, 17), 12), "cream", 0, 0) for side in (-1, 1)]
    return cut([Piece(circle(0, 0, 40), "red", 4, 0), bars], 5, 6)


def gold_field():
    """A mine that troops gather from."""
    heap = [Piece(circle(x, y, 9), "gold", 2, 2) for x, y in ((-84, -3), (-66, -4), (-75, -14))]
    return cut(
        [Piece(puff(0, 4, 112, 44, 12), "tan", 5, 0), moved(buildings.mine(2), place(2, 14, 0.92)), moved(heap, place(8, 22))], 3.4, 8
    )


def grain_field():
    """Furrows of wheat with a mill."""
    rows = "".join(f"M{-96+24*i} 30L{-74+20*i} -40" for i in range(9))
    acre = poly([(-116, 40), (-84, -50), (96, -50), (122, 40)], 14)
    return [
        cut(
            [
                Piece(acre, "gold", 5, 0),
                within(acre, [line(rows, edge("gold"), 9, 0.4), line(rows, "cream", 5, 0.6, "1 14")]),
                moved(buildings.windmill(), place(44, -18, 0.86)),
            ],
            3.4,
            8,
        )
    ]


def wood_field():
    """A saw yard."""
    logs = [moved(shrunk(icons.wood(), 0, 0, 0.9), place(x, y)) for x, y in ((-66, 8), (58, 22))]
    return cut(
        [
            Piece(puff(0, 4, 112, 44, 12), "tan", 5, 0),
            moved(tree(), place(-84, -16, 0.8)),
            moved(buildings.house("wood", "tan"), place(4, 4, 1.2)),
            moved(fir(), place(84, -14, 0.9)),
            logs,
        ],
        3.4,
        8,
    )


def crystal_field():
    gems = [
        shrunk(icons.crystal(), x, y, size) for x, y, size in ((-52, -24, 1), (50, -28, 1.1), (0, -50, 1.5), (-18, 8, 0.7), (70, 12, 0.6))
    ]
    return cut([Piece(puff(0, 4, 112, 44, 12), "rock", 5, 0), gems], 3.4, 8)


def den(cloth="night"):
    """The camp of monsters on trodden earth."""
    bones = line("M-10 0L10 0M-12 -3v6M12 -3v6", "cream", 4)
    return [
        cut(
            [
                Piece(puff(0, 0, 128, 62, 13), "clay", 6, 0),
                flat(puff(0, 2, 104, 46, 13), edge("clay"), 0.35),
                moved(bones, place(70, 34, 1, -20)),
                moved(bones, place(-78, 30, 0.8, 30)),
                moved(tent(cloth), place(-50, -8, 0.95)),
                moved(tent(cloth), place(54, -16, 0.7)),
                [Piece(strip(a, b, 8), "bark", 1.5, 2) for a, b in (((-6, 34), (22, 26)), ((-4, 26), (22, 36)))],
                moved(effects.fire(36), place(8, 14)),
            ],
            3.4,
            8,
        )
    ]


def scaffold(levels, cranes):
    """Round a main building that grows: poles and boards for each storey, and cranes that lift stones."""
    high = 46 * levels
    poles = [Piece(rect(x - 3.5, -high - 12, 7, high + 12, 2), "wood", 0, 0) for x in (-64, -22, 22, 64)]
    boards = [Piece(rect(-72, -46 * level, 144, 8, 2), "tan", 2, 3) for level in range(1, levels + 1)]
    crosses = [line(f"M{side * 62} {-46 * level + 44}L{side * 24} {-46 * level + 10}", "bark", 4) for level in range(1, levels + 1) for side in (-1, 1)]
    ladder = line(f"M-8 0V-48M8 0V-48M-8 -10H8M-8 -22H8M-8 -34H8", "tan", 3.5)
    crane = [
        line(f"M44 {-high}V{-high - 44}L92 {-high - 56}M44 {-high - 18}L72 {-high - 50}", "wood", 6),
        line(f"M90 {-high - 56}V{-high - 18}", "bark", 2.4),
        Piece(rect(79, -high - 18, 22, 16, 2), "stone", 2, 0),
    ]
    return [crosses, poles, boards, ladder, cranes > 0 and crane, cranes > 1 and moved(crane, place(0, 0, flip=True))]


def town_sign():
    """A town from afar: one roof on its plate."""
    return cut(
        [
            Piece(circle(0, 10, 44, 27), "cloth", 5, 0),
            [Piece(rect(x - 8, -24, 16, 34, 1), "stone", 2, 0) for x in (-25, 25)],
            [folded(poly([(x - 13, -22), (x, -46), (x + 13, -22)], 2), "cloth", x, 0.25, 2) for x in (-25, 25)],
            Piece(rect(-19, -26, 38, 44, 1), "cream", 2, 0),
            folded(poly([(-27, -24), (0, -64), (27, -24)], 3), "cloth", 0, 0.25, 3, 3),
            flat(arch(0, 18, 16, 25), "bark"),
            flat(circle(0, -31, 5), "gold"),
        ],
        4,
        5,
    )


def marker(sign, color):
    """A monster, a resource or a favourite place from afar."""
    return cut(
        [Piece(circle(0, -30, 27), color, 4, 0), Piece(poly([(-9, -6), (9, -6), (0, 7)], 2), color, 0, 0), shrunk(sign, 0, -30, 0.42)], 4, 5
    )


def pictures():
    for who, dye in DYES.items():
        rim = own_rim() if who == "mine" else []
        for tier in (1, 2, 3):
            yield f"map/town_{tier}_{who}", Picture([rim, town(tier)], dye=dye)
        yield f"map/sign_{who}", Picture(town_sign(), dye=dye)

    fields = {"gold": gold_field, "farm": grain_field, "wood": wood_field, "crystal": crystal_field}
    signs = {"gold": (icons.gold, "gold"), "farm": (icons.food, "moss"), "wood": (icons.wood, "wood"), "crystal": (icons.crystal, "slate")}
    for kind, draw in fields.items():
        yield f"map/place_{kind}", Picture(draw())
        sign, color = signs[kind]
        yield f"map/sign_{kind}", Picture(marker(sign(), color))

    for style, (levels, cranes) in enumerate([(1, 0), (2, 1), (3, 1), (3, 2)], 1):
        yield f"map/scaffold_{style}", Picture(scaffold(levels, cranes))

    yield "map/glass_dome", Picture(glass_dome())
    yield "map/ground_ring", Picture(ground_ring(), view=(-100, -100, 200, 200))
    yield "map/ground_plate", Picture(ground_plate(), view=(-50, -50, 100, 100))
    yield "map/ground_corner", Picture(ground_corner())
    yield "map/hold_ring", Picture(hold_ring(), view=(-100, -100, 200, 200))
    yield "map/no_place", Picture(no_place())
    yield "map/den", Picture(den())
    yield "map/sign_den", Picture(marker(icons.crossed_swords(), "night"))
    yield "map/sign_boss", Picture(marker(icons.crossed_swords(), "red"))
    yield "map/sign_guard", Picture(marker(icons.egg(), "red"))
    yield "map/sign_summoned", Picture(marker(icons.horn(), "red"))
