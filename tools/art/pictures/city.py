"""city/: the city by day as sheets of the whole screen, back to front; scene/city is all of them in one."""

from kit.landscape import DAY, bird, cloud, fir, grass, grove, hill, lane, mountains, sheet, sky, skyline, tree, treeline, waves
from kit.palette import edge
from kit.paper import Piece, at, flat, line, mirrored, moved, within
from kit.picture import cropped, screen_sheet
from kit.shapes import circle, place, poly, puff, rect
from pictures import buildings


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
        sky(DAY, WIDTH, 760, 690, 350),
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
        mountains([(90, 390), (268, 356), (500, 460), (800, 400), (985, 372)], "#8FB5B4", WIDTH, 720),
        hill((545, 505, 545, 505, 545, 505, 540, 505), "#76A39A", WIDTH, 720),
    ]


def forest():
    return [treeline([fir("forest"), fir(), fir()], 634, WIDTH, 50), hill((624, 624, 644, 624, 644, 620, 630), "pine", WIDTH, 860)]


def castle_hill():
    shape = skyline((790, 748, 694, 652, 640, 652, 694, 748, 790), WIDTH, 1020)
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
    return [
        sheet(shape, "moss", 650, 930),
        within(shape, lane([(540, 630), (540, 690), (508, 740), (552, 800), (540, 920)], 44, 70)),
        trees,
        houses,
        walls,
        towers,
    ]


def meadow():
    shape = skyline((984, 946, 918, 908, 918, 946, 984), WIDTH, 1220)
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
        within(shape, lane([(540, 890), (540, 940), (512, 1010), (526, 1090), (560, 1150), (572, 1230)], 74, 122)),
        trees,
        grass([(436, 1130), (640, 1056), (660, 1130), (52, 1120), (1010, 1110), (360, 960), (720, 962)], edge("sage")),
    ]


def terrace():
    shape = skyline((1166, 1152, 1170, 1190, 1180, 1156, 1166), WIDTH, 1600)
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
        within(shape, road),
        trees,
        grass([(60, 1340), (660, 1300), (620, 1420), (1030, 1360), (440, 1240), (680, 1230), (960, 1400)], "#76915A"),
        sheep(60, 1390),
        sheep(980, 1370, True),
    ]


def shore():
    coast = (1410, 1416, 1436, 1520, 1580, 1584, 1570)
    planks = "".join(f"M{358-2*i} {1464+19*i}h{112+4*i}" for i in range(5))
    jetty = [
        Piece(poly([(358, 1444), (470, 1444), (482, 1560), (346, 1560)], 3), "wood", 6, 10),
        line(planks, edge("wood"), 2.8),
        [Piece(rect(x, 1500, 12, 40, 5), "bark", 0, 3) for x in (338, 478)],
    ]
    water = sheet(skyline([y + 22 for y in coast], WIDTH, 1940), "slate", 1420, 1700, 0.25)
    return [
        sheet(skyline(coast, WIDTH, 1700), "tan"),
        water,
        jetty,
        at(buildings.ship(), 190, 1590, 1.15),
        waves(1622, "#4C7684", WIDTH, 1940),
        waves(1690, "#436B79", WIDTH, 1940, 40),
    ]


SHEETS = {
    "sky": heaven,
    "mountains": far_hills,
    "forest": forest,
    "hill": castle_hill,
    "meadow": meadow,
    "terrace": terrace,
    "shore": shore,
}


def pictures():
    for name, draw in SHEETS.items():
        yield f"city/{name}", screen_sheet(draw())
    land = [draw() for draw in SHEETS.values()]
    yield "scene/city", cropped(land, WIDTH, HEIGHT)
    town = [at(buildings.finished(building, 2), *PLOTS[building.__name__]) for building in buildings.BUILDINGS]
    yield "scene/citytags", cropped([land, town], WIDTH, HEIGHT)
