"""The city by day: scene/city without its buildings, scene/citytags with them."""

from kit.landscape import DAY, bird, cloud, fir, grass, grove, hill, lane, mountains, sheet, sky, skyline, tree, treeline, waves
from kit.palette import edge
from kit.paper import Piece, at, flat, line, mirrored, moved, within
from kit.picture import BEYOND, cropped, screen_sheet
from kit.shapes import circle, place, poly, puff, rect
from pictures import buildings, curios


WIDTH, HEIGHT = 1080, 1920

# Where each building has its foot.
PLOTS = {
    "castle": (540, 654),
    "lair": (262, 770),
    "observatory": (826, 776),
    "gate": (540, 922),
    "barracks": (278, 1100),
    "tavern": (796, 1096),
    "smithy": (262, 1350),
    "arena": (812, 1344),
    "mine": (760, 1540),
}


def rampart(start, end):
    """A stretch of the city wall between two points on the ground."""
    half = (end[0] - start[0]) / 2
    slope = place((start[0] + end[0]) / 2, (start[1] + end[1]) / 2, 1, (end[1] - start[1]) / half * 28.6)
    return moved(
        [
            Piece(buildings.battlement(round(half), 54, round(half / 15)), "stone", 3, 6),
            line(f"M{14-half} -36H{half-14}M{32-half} -19H{half-20}", edge("stone"), 2.5, 0.8, "16 22"),
        ],
        slope,
    )


def sheep(x, y, flip=False):
    return at(
        [
            flat(rect(-9, -8, 4, 9, 1) + rect(6, -8, 4, 9, 1), "ink"),
            Piece(puff(-1, -14, 13, 7, 7), "cream", 1.8, 2),
            flat(rect(10, -22, 11, 12, 5), "ink"),
            flat(circle(17, -17, 1.3), "cream"),
        ],
        x,
        y,
        1.25,
        flip,
    )


def heaven():
    return [
        sky(DAY, WIDTH, 760, 690, 350, beyond=BEYOND),
        [cloud(x, y, width) for x, y, width in ((-890, 250, 150), (-560, 320, 190), (-210, 236, 130))],
        [cloud(x, y, width) for x, y, width in ((1370, 330, 170), (1700, 240, 140), (2040, 300, 190))],
        cloud(290, 310, 180),
        cloud(856, 282, 120),
        cloud(498, 236, 96),
        bird(410, 330),
        bird(446, 352, 0.8),
        bird(398, 366, 0.7),
        bird(850, 400, 0.8),
    ]


def far_hills():
    return [
        mountains([(90, 390), (268, 356), (500, 460), (800, 400), (985, 372)], "#8FB5B4", WIDTH, 720, beyond=BEYOND),
        hill((545, 505, 545, 505, 545, 505, 540, 505), "#76A39A", WIDTH, 720, BEYOND),
    ]


def forest():
    firs = [fir("forest"), fir(), fir()]
    return [treeline(firs, 634, WIDTH, 50, BEYOND), hill((624, 624, 644, 624, 644, 620, 630), "pine", WIDTH, 860, BEYOND)]


def woods(plants, top, height, left=(), right=()):
    """Trees beyond the town, at both sides; left and right are the places that they leave free, from the town outwards."""

    def stands(out, free):
        return not any(start < out < end for start, end in free)

    spots = [(round(1090 * ((0.29 + i * 0.618) % 1) ** 0.8) + 70, top + (i * 47 + top) % 110) for i in range(22)]
    others = [((x + 60) % 1090 + 70, y) for x, y in spots]
    trees = [(-x, y) for x, y in spots if stands(x, left)] + [(WIDTH + x, y) for x, y in others if stands(x, right)]
    return grove(*((plants[i % len(plants)], x, y, height * (1, 1.2, 0.85)[i % 3]) for i, (x, y) in enumerate(trees)))


def castle_hill():
    around = (800, 776, 740, 712, 720, 752, 772, 756, 730, 724)
    shape = skyline((790, 748, 694, 652, 640, 652, 694, 748, 790), WIDTH, 1020, BEYOND, around, around[2:])
    trees = grove(
        (fir(), 120, 790, 92),
        (fir(), 960, 790, 92),
        (tree("sage"), 56, 840, 80),
        (tree("sage"), 1024, 840, 80),
        (tree("sage"), 420, 764, 56),
        (tree("sage"), 672, 764, 56),
    )
    houses = [at(buildings.house("slate", "parch"), 396, 846), at(buildings.house(), 690, 846)]
    walls = mirrored([rampart((-10, 972), (252, 922)), rampart((236, 924), (480, 906))], 540)
    towers = [at(buildings.tower(0, 0, 42, 76, "stone", "slate"), x, y, 0.9) for x, y in ((110, 954), (970, 954))]
    ends = [at(buildings.tower(0, 0, 46, 82, "stone", "slate"), x, 982, 0.95) for x in (-14, 1094)]
    return [
        sheet(shape, "moss", 650, 930),
        woods([fir(), tree("sage"), fir("forest")], 806, 90, left=[(330, 620)], right=[(250, 470)]),
        [at(buildings.windmill(), -470, 850), at(buildings.house(), -390, 872), at(buildings.house("slate"), 1420, 860, 0.95)],
        at(buildings.house(), 1490, 880),
        within(shape, lane([(540, 630), (540, 690), (508, 740), (552, 800), (540, 920)], 44, 70)),
        trees,
        houses,
        walls,
        towers,
        ends,
    ]


def fields(x, y):
    """Strips of corn and fallow land."""
    strips = []
    for i, color in enumerate(("gold", "tan", "#9CB47B", "gold")):
        left = x - 130 + 66 * i
        strips += [
            Piece(poly([(left, y - 44), (left + 58, y - 44), (left + 48 + i * 4, y + 30), (left - 18 + i * 4, y + 30)], 4), color, 2, 0),
            line(f"M{left+18} {y-34}L{left+6+i*4} {y+20}M{left+40} {y-34}L{left+30+i*4} {y+20}", edge(color), 3, 0.6, "8 9"),
        ]
    return strips


def meadow():
    around = (1000, 990, 962, 950, 968, 996, 984)
    shape = skyline((984, 946, 918, 908, 918, 946, 984), WIDTH, 1220, BEYOND, around, around[1:])
    trees = grove(
        (tree(), 52, 1060, 112),
        (tree(), 1034, 1050, 112),
        (fir(), 112, 1030, 84),
        (fir(), 968, 1026, 80),
        (tree(), 430, 1000, 58),
        (tree(), 656, 994, 62),
    )
    return [
        sheet(shape, "sage", 920, 1240, 0.1),
        woods([tree(), fir(), tree("moss")], 1050, 106, left=[(160, 460)], right=[(420, 760)]),
        fields(-310, 1108),
        fields(1670, 1120),
        within(shape, lane([(540, 890), (540, 940), (512, 1010), (526, 1090), (560, 1150), (572, 1230)], 74, 122)),
        trees,
        grass([(436, 1130), (640, 1056), (660, 1130), (52, 1120), (1010, 1110), (360, 960), (720, 962)], edge("sage")),
    ]


def terrace():
    shape = skyline((1166, 1152, 1170, 1190, 1180, 1156, 1166), WIDTH, 1600, BEYOND)
    trees = grove(
        (fir(), 38, 1262, 100),
        (fir(), 1046, 1262, 100),
        (tree(), 1000, 1300, 74),
        (tree("clay"), 96, 1290, 62),
        (fir(), 1010, 1480, 110),
        (tree(), 930, 1500, 80),
    )
    road = lane([(566, 1160), (574, 1230), (548, 1310), (500, 1390), (420, 1480)], 118, 150)
    return [
        sheet(shape, "#9CB47B", 1160, 1520),
        woods([tree(), fir(), tree("clay")], 1280, 118, left=[(480, 760)], right=[(140, 420), (800, 990)]),
        [at(buildings.house("slate"), -660, 1350, 1.3), at(buildings.house(), -560, 1374, 1.35)],
        [at(buildings.windmill(), 1360, 1360, 1.4), at(buildings.house(), 1970, 1370, 1.35)],
        within(shape, road),
        trees,
        grass([(60, 1340), (660, 1300), (620, 1420), (1030, 1360), (440, 1240), (680, 1230), (960, 1400)], "#76915A"),
        sheep(60, 1390),
        sheep(980, 1370, True),
    ]


def shore():
    coast = (1410, 1416, 1436, 1520, 1580, 1584, 1570)
    bay, cape = (1420, 1446, 1470, 1466, 1440, 1430, 1444), (1556, 1560, 1584, 1600, 1586, 1560, 1550)
    planks = "".join(f"M{358-2*i} {1464+19*i}h{112+4*i}" for i in range(5))
    jetty = [
        Piece(poly([(358, 1444), (470, 1444), (482, 1560), (346, 1560)], 3), "wood", 6, 10),
        line(planks, edge("wood"), 2.8),
        [Piece(rect(x, 1500, 12, 40, 5), "bark", 0, 3) for x in (338, 478)],
    ]
    wet = [[y + 22 for y in heights] for heights in (coast, bay, cape)]
    water = sheet(skyline(wet[0], WIDTH, 1940, BEYOND, *wet[1:]), "slate", 1420, 1700, 0.25)
    return [
        sheet(skyline(coast, WIDTH, 1700, BEYOND, bay, cape), "tan"),
        water,
        jetty,
        [at(buildings.ship(), x, y, scale) for x, y, scale in ((190, 1590, 1.15), (-420, 1600, 1.3), (-900, 1570, 0.95))],
        at(curios.lighthouse(), 1290, 1574, 1.3),
        waves(1622, "#4C7684", WIDTH, 1940, 0, BEYOND),
        at(curios.whale(), -170, 1688, 1.2),
        waves(1690, "#436B79", WIDTH, 1940, 40, BEYOND),
    ]


def pictures():
    land = [heaven(), far_hills(), forest(), castle_hill(), meadow(), terrace(), shore()]
    yield "scene/city", screen_sheet(land, beyond=BEYOND)
    town = [at(buildings.finished(building, 2), *PLOTS[building.__name__]) for building in buildings.BUILDINGS]
    yield "scene/citytags", cropped([land, town], WIDTH, HEIGHT)
