"""What grows and rises on the land of the world map. Nothing of it can be tapped, so nothing is cut out.

Standing things have their foot on 0 0 and 50 pixels for a unit of the world.
"""

import math

from kit.landscape import boulder, bush, fir, grass, tree
from kit.palette import edge, lighter, mix
from kit.paper import Piece, at, flat, line, moved, within
from kit.picture import Picture
from kit.shapes import circle, place, poly, puff, rect, smooth
from pictures import buildings, city

WOODS = {
    "green": (fir("forest"), tree("pine"), fir("pine"), tree("moss")),
    "red": (tree("clay"), tree("gold"), fir("wood"), tree("wood")),
    "snow": (fir("forest", True), fir("pine", True), fir("slate", True)),
}
FLOORS = {"green": ("pine", 0.28), "red": ("clay", 0.22), "snow": ("slate", 0.16)}


def wood(kind, seed=0, count=9):
    """A clump of trees, five units wide."""
    plants, (floor, depth) = WOODS[kind], FLOORS[kind]
    spots = []
    for index in range(count):
        angle, reach = index * 2.4 + seed, math.sqrt((index + 0.4) / count)
        spots.append((math.cos(angle) * reach * 118, math.sin(angle) * reach * 60, 86 + (index * 37 + seed * 11) % 44))
    trees = [at(plants[i % len(plants)], x, y, high / 100) for i, (x, y, high) in enumerate(sorted(spots, key=lambda s: s[1]))]
    return [flat(puff(0, -4, 112, 62, 11), floor, depth), trees]


def peak(x, height, width, color, snow=True):
    """A mountain with a lit left side."""
    left, right = x - width / 2, x + width / 2
    shape = poly([(left, 0), (x, -height, 7), (right, 0)], 10)
    ridge = [(x + width * 0.05, -height * 0.7), (x - width * 0.03, -height * 0.42), (x + width * 0.07, 0)]
    lit = poly([(left, 2), (x, -height), *ridge], 2)
    cap = [(x, -height - 1), (x + width * 0.12, -height * 0.74), (x + width * 0.05, -height * 0.79), (x - width * 0.01, -height * 0.68)]
    cap += [(x - width * 0.07, -height * 0.77), (x - width * 0.13, -height * 0.72)]
    return [Piece(shape, color, 0, 0), within(shape, flat(lit, "cream", 0.22)), snow and flat(poly(cap, 3), "cream", 0.95)]


def mountains(seed=0):
    """A range fourteen units wide with firs at its foot."""
    shapes = (((-150, 190, 330), (170, 230, 380), (10, 300, 420)), ((-120, 290, 400), (180, 210, 340), (40, 160, 300)))[seed]
    foot = Piece("M-350 8C-300 -44 -200 -40 -120 -26C-40 -54 60 -50 130 -28C210 -48 310 -40 350 8Z", "pine", 0, 0)
    spots = [(-300 + 43 * i, -12 + (i * 7) % 5 * 5, 0.62 + (i * 13) % 5 * 0.08) for i in range(15)]
    trees = [at(fir("forest" if i % 3 else "pine"), *spot) for i, spot in enumerate(spots)]
    return [flat(circle(0, 6, 350, 34), "ink", 0.13), [peak(*shape, "#8FB5B4") for shape in shapes], foot, trees]


def hill(seed=0):
    """A low standing sheet, twelve units wide, with trees behind its ridge."""
    heights = ((0, 46, 78, 62, 30, 0), (0, 28, 52, 84, 48, 0))[seed]
    shape = smooth([(-300 + 120 * i, -high) for i, high in enumerate(heights)], False) + "C240 16 -240 16 -300 0Z"
    plants = (fir(), tree(), fir("forest"))
    behind = [at(plants[(i + seed) % 3], -190 + 76 * i, -34 - (i * 17 + seed * 9) % 26, 0.62 + i % 3 * 0.1) for i in range(6)]
    return [
        flat(circle(0, 4, 290, 26), "ink", 0.1),
        behind,
        [flat(shape, "ink", 0.05, place(0, -up)) for up in (11, 7)],
        flat(shape, lighter("moss", 0.45), tf=place(0, -3)),
        flat(shape, "moss"),
    ]


def field(turn, *crops):
    """Ploughed strips side by side, each 90 wide. They lie on the ground, so they are flattened, and hang below their foot: what grows
    around them is in front."""
    left = -45 * len(crops)
    parts = [flat(rect(left - 7, -77, 90 * len(crops) + 14, 158, 20), edge("moss"), 0.5)]
    for index, color in enumerate(crops):
        x = left + 90 * index
        furrows = "".join(f"M{x + 13 + 16 * i} -60V58" for i in range(5))
        parts += [flat(rect(x + 2, -70, 86, 144, 14), edge(color)), flat(rect(x + 2, -73, 86, 140, 14), color)]
        parts += [line(furrows, edge(color), 7, 0.4), line(furrows, lighter(color, 0.5), 5, 0.8, "1 15")]
    return moved(parts, f"translate(0 58) scale(.84 .6) rotate({turn})")


def on_meadow(parts, width):
    """With its shade on the grass."""
    return [flat(circle(0, 0, width / 2, width / 6), "ink", 0.12), parts]


FIELDS = ((6, "gold", "tan"), (-9, "gold", "moss", "tan"), (-6, "moss", "gold"))


def pictures():
    for kind, plants in WOODS.items():
        for seed in range(2):
            yield f"map/wood_{kind}{seed + 1}", Picture(wood(kind, seed))
        for seed in range(2):
            yield f"map/tree_{kind}{seed + 1}", Picture([flat(circle(0, 0, 24, 9), "ink", 0.14), plants[seed]])
    for seed in range(2):
        yield f"map/mountains{seed + 1}", Picture(mountains(seed))
        yield f"map/hill{seed + 1}", Picture(hill(seed))

    yield "map/bush", Picture([flat(circle(0, 0, 26, 9), "ink", 0.12), bush()])
    yield "map/stone", Picture([flat(circle(0, 0, 26, 9), "ink", 0.12), boulder()])
    for name, flowers in (("tuft", False), ("flowers", True)):
        yield f"map/{name}", Picture(grass([(0, 0), (15, 7), (-12, 9)], mix("moss", "ink", 0.14), flowers))

    for seed, strips in enumerate(FIELDS):
        yield f"map/field{seed + 1}", Picture(field(*strips))
    yield "map/mill", Picture(on_meadow(moved(buildings.windmill(), place(0, 0, 0.72)), 60))
    for seed, tiles in enumerate(("clay", "slate")):
        yield f"map/house{seed + 1}", Picture(on_meadow(moved(buildings.house(tiles), place(0, 0, 0.8)), 70))
    yield "map/sheep", Picture([city.sheep(0, 0, False), city.sheep(46, 22, True)])
