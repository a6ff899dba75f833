"""scene/, tree/ and story/: the lands of the three eras, the things that stand on a battle ground, the loading picture and the story."""
from dataclasses import dataclass

from kit.landscape import (
    DAY,
    EVENING,
    NIGHT,
    WINTER,
    boulder,
    bush,
    cloud,
    dead_tree,
    fir,
    grass,
    grove,
    hill,
    lane,
    mountains,
    scatter,
    sheet,
    sky,
    skyline,
    tree,
    treeline,
    waves,
)
from kit.palette import edge, face, mix
from kit.paper import Piece, at, beside, cut, flat, folded, line, mirrored, moved, thread, within
from kit.picture import BEYOND, Picture, boxed, cropped, screen_sheet
from kit.puppet import still
from kit.shapes import circle, num, place, poly, puff, rect, scallop, twinkle
from pictures import buildings, city, controls, curios, effects, heraldry, heroes, monsters, soldiers


@dataclass(frozen=True)
class Land:
    """The look of an era. sheets: the colours from the mountains to the nearest hill."""

    sky: tuple
    sheets: tuple
    woods: tuple
    plants: tuple
    road: str
    green: bool


MEADOW = Land(
    DAY,
    ("#8FB5B4", "#76A39A", "pine", "moss", "sage", "#9CB47B", "moss"),
    (fir("forest"), fir(), fir()),
    (tree(), fir(), tree("sage"), bush("pine")),
    "parch",
    True,
)
BADLANDS = Land(
    EVENING,
    ("#C79A7C", "#A97765", "#8E6A55", "#C9A171", "tan", "#C9A171", "wood"),
    (fir("clay"), fir("bark"), fir("wood")),
    (tree("clay"), dead_tree(), tree("gold"), boulder()),
    "parch",
    False,
)
SNOW = Land(
    WINTER,
    ("slate", "teal", "steel", "mist", mix("mist", "steel", 0.5), "mist", "steel"),
    (fir("night", True), fir("forest", True)),
    (fir("pine", True), dead_tree(), fir("slate", True), boulder("slate")),
    "stone",
    False,
)
EMBERS = Land(
    EVENING,
    ("bark", "#5B4038", "#80503F", "#A06A53", mix("clay", "stone", 0.5), "#A06A53", "bark"),
    (fir("bark"), fir("ink"), fir("clay")),
    (dead_tree(), boulder("rock"), tree("flame"), boulder("bark")),
    "parch",
    False,
)
LANDS = (MEADOW, BADLANDS, SNOW)


def horizon(land, width, y, sun_x, colors=None, beyond=0):
    """Three sheets: sky, mountains, and a wood whose feet are at y."""
    peaks = [(round(width * share), y - height) for share, height in ((0.08, 230), (0.25, 280), (0.48, 170), (0.74, 220), (0.92, 260))]
    heights = [y - height for height in (80, 116, 76, 104, 70, 112, 84)]
    rim = [y + down for down in (-6, -10, 10, -8, 12, -12, -2)]
    beside = ((-760, 70, 130), (-330, 20, 170), (420, 30, 150), (850, 84, 180))
    far_clouds = [cloud(x + width * (x > 0), y - 280 - down, size) for x, down, size in beside]
    return [
        [
            sky(colors or land.sky, width, y + 80, sun_x, y - 290, beyond=beyond),
            [cloud(width * 0.2, y - 330, 150), cloud(width * 0.84, y - 360, 112)],
            beyond and far_clouds,
            beyond and land is MEADOW and curios.balloon(-170, 300, ("red", "cream"), 0.8),
            beyond and land is BADLANDS and curios.balloon(1720, 320, ("gold", "red"), 0.9),
        ],
        [
            mountains(peaks, land.sheets[0], width, y + 80, land not in (BADLANDS, EMBERS), beyond),
            hill(heights, land.sheets[1], width, y + 80, beyond),
        ],
        [treeline(land.woods, y, width, beyond=beyond), hill(rim, land.sheets[2], width, y + 260, beyond)],
    ]


def planted(land, spots, height):
    return grove(*((land.plants[i % len(land.plants)], x, y, height * (1, 1.2, 0.85)[i % 3]) for i, (x, y) in enumerate(spots)))


def tent(color):
    return [
        buildings.pennant(0, -98, "gold"),
        Piece("M-46 -48H46L54 0H-54Z", "parch", 3, 0),
        flat("M0 -48L20 0H-20Z", "bark"),
        folded("M0 -104L60 -48" + scallop(60, -60, 7, 7) + "Z", color, 0, 0.2, 3, 4),
    ]


def fence():
    return [
        [Piece(rect(-56, y, 112, 8, 2), "tan", 2, 2) for y in (-38, -20)],
        [Piece(poly([(x - 6, 0), (x - 6, -46), (x, -55), (x + 6, -46), (x + 6, 0)]), "wood", 0, 2) for x in (-42, 0, 42)],
    ]


def stump():
    return [
        Piece("M-20 -28H20L22 -8L32 0H-32L-22 -8Z", "bark", 0, 3),
        Piece(circle(0, -28, 20, 8), "tan", 0, 0),
        line(circle(0, -28, 10, 3.5), edge("tan"), 2),
    ]


def landmarks(land):
    """What stands beside the road on each of the four hills."""
    stronghold = at(buildings.gate(LANDS.index(land) + 1), 540, 706, 1.15)
    if land is MEADOW:
        farm = [
            at(buildings.house("slate"), 800, 1330, 1.4),
            at(fence(), 250, 1400, 1.1),
            city.sheep(240, 1440),
            city.sheep(320, 1462, True),
        ]
        return stronghold, at(buildings.windmill(), 760, 1100, 1.2), farm, at(buildings.house(), 250, 1770, 1.9)
    if land is BADLANDS:
        ruin = [at(Piece(buildings.battlement(60, 56, 4), "stone", 3, 5), 270, 1440, 1.2), at(boulder("stone"), 200, 1452)]
        return (
            stronghold,
            [at(tent("red"), 720, 1080), at(tent("bark"), 800, 1124, 1.1)],
            ruin,
            [at(stump(), 760, 1790, 1.6), at(tent("slate"), 240, 1780, 1.6)],
        )
    pond = [Piece(circle(260, 1420, 120, 34), "teal", 0, 0), line("M200 1416h50M270 1428h44", "cream", 4)]
    return (
        stronghold,
        at(buildings.tower(0, 0, 46, 96, "stone", "slate", "red"), 750, 1100),
        pond,
        at(buildings.house("cream", "wood"), 250, 1770, 1.9),
    )


def outskirts(land, index, top):
    """What a wide screen shows of one of the four hills at both sides: woods that grow denser outwards, and a place in them."""
    height = 92 + 24 * index
    spots = [(round(1120 * ((0.31 * index + i * 0.618) % 1) ** 0.7), top + 64 + (i * 47 + index * 31) % 132) for i in range(17)]
    left_place, right_place = ((-210, 1744), (-600, 1399), (-390, 1914), (-775, 1534))[index]
    find_place = (1330, -105, 1300, -240)[index]

    def is_free(x):
        return min(abs(x - place) for place in (left_place, right_place, find_place)) > 130 + 20 * index

    left = [(-60 - x, y) for x, y in spots if is_free(-60 - x)]
    right = [(1160 + (x + 90) % 1100, y + 10) for x, y in spots if is_free(1160 + (x + 90) % 1100)]
    meadows = scatter(9, -1150, top + 110, 1100, 150) + scatter(9, 1120, top + 110, 1100, 150)
    tufts = grass(meadows, edge(land.sheets[3 + index]), land.green)
    places = [far_places(land, index, top, left_place, right_place), curiosity(land, index, find_place, top + 160)]
    return [tufts, planted(land, left, height), planted(land, right, height), places]


def lake(land, width, color="slate"):
    shore = circle(0, 0, width, width * 0.27)
    ripples = f"M{num(-width*.5)} -6h{num(width*.36)}M{num(width*.1)} 8h{num(width*.42)}M{num(-width*.3)} {num(width*.13)}h{num(width*.3)}"
    water = flat(circle(0, 3, width * 0.93, width * 0.23), color)
    return [Piece(shore, mix(land.road, land.sheets[4], 0.3), 0, 3), water, line(ripples, "cream", 4, 0.7)]


def places(land):
    """Four that lie apart, each on 0 0."""
    homes = (
        [at(buildings.house("slate"), 0, 0), at(buildings.house(), 84, 26, 1.1)],
        [at(fence(), 0, 6), city.sheep(-30, 40), city.sheep(40, 52, True)],
        [at(lake(land, 130), 0, 0), at(buildings.windmill(), 96, -26)],
        [at(buildings.house(), -46, 0), at(buildings.house("slate", "parch"), 60, 20, 1.1)],
    )
    camps = (
        [at(tent("bark"), -40, 0), at(tent("red"), 60, 24)],
        [at(stump(), -50, 0), at(boulder("stone"), 40, 14)],
        [at(Piece(buildings.battlement(60, 56, 4), "stone", 3, 5), 0, 0), at(boulder("stone"), -70, 12)],
        [at(tent("slate"), 0, 0), at(stump(), 110, 16)],
    )
    towers = (
        [at(buildings.house("cream", "wood"), 0, 0)],
        [at(buildings.tower(0, 0, 46, 96, "stone", "slate", "red"), 0, 0)],
        [at(lake(land, 120, "teal"), 0, 14), at(buildings.house("cream", "wood"), 70, -10)],
        [at(fence(), 0, 0), at(boulder("slate"), 90, 16)],
    )
    burners = (
        [at(tent("bark"), -40, 0), at(curios.campfire(), 62, 24, 1.1)],
        [at(stump(), -50, 0), at(boulder("rock"), 40, 14)],
        [at(lake(land, 120, "flame"), 0, 0), at(boulder("bark"), 104, -20, 1.2)],
        [at(Piece(buildings.battlement(60, 56, 4), "rock", 3, 5), 0, 0), at(dead_tree(), 92, 12)],
    )
    if land is EMBERS:
        return burners
    return homes if land is MEADOW else camps if land is BADLANDS else towers


def far_places(land, index, top, left, right):
    """One in the woods at each side."""
    scale = 1 + 0.22 * index
    return [at(places(land)[index], left, top + 150, scale), at(places(land)[(index + 2) % 4], right, top + 160, scale)]


def curiosity(land, index, x, y):
    """Something to find on each hill, and nowhere else."""
    finds = (
        (curios.scarecrow(), curios.well(), curios.maypole(), curios.herd((-30, 0, False), (40, 16, True))),
        (curios.bones(), curios.stones(), curios.wagon(), curios.campfire()),
        (curios.icebound(), curios.snowman(), curios.herd((-34, 0, False), (30, 18, False), (96, -6, True)), curios.igloo()),
    )[LANDS.index(land)]
    return at(finds[index], x, y, 0.95 + 0.16 * index)


def chapter(land):
    """The sheets of a road that winds over four hills to a stronghold."""
    sheets = horizon(land, 1080, 600, 700, beyond=BEYOND)
    bends = list(
        zip((540, 560, 660, 600, 420, 450, 660, 650, 480, 500, 560), (640, 720, 830, 960, 1080, 1220, 1350, 1500, 1660, 1800, 1960))
    )
    for index, (top, landmark) in enumerate(zip((680, 900, 1160, 1460), landmarks(land))):
        color = land.sheets[3 + index]
        dips = (0, 24, 50, 26, -6) if index % 2 else (70, 30, 0, 8, 56)
        shape = skyline([top + dip for dip in dips], 1080, top + 380 if index < 3 else 1940, BEYOND)
        spots = [(70, top + 170), (180, top + 130), (1010, top + 160), (920, top + 190)]
        tufts = grass(scatter(4, 150, top + 110, 170, 120) + scatter(4, 780, top + 110, 140, 120), edge(color), land.green)
        road = within(shape, lane(bends, 50, 190, land.road))
        sheets.append(
            [
                sheet(shape, color, top, top + 400),
                [road, tufts, planted(land, spots[index:] + spots[:index], 96 + 22 * index), landmark],
                outskirts(land, index, top),
            ]
        )
    return sheets


def level(land):
    """The sheets of a wide, empty field under a strip of landscape."""
    color = land.sheets[4]
    rims = [(30, 760), (1050, 800), (20, 1120), (1064, 1180), (36, 1500), (1048, 1560)]
    camp = [at(tent("red"), 170, 560, 0.9), at(tent("red"), 900, 556, 0.8)]
    field = [sheet(skyline((580, 560, 552, 560, 580), 1080, 1940), color), grass(scatter(30, 60, 640, 960, 1100), edge(color), land.green)]
    fringe = [planted(land, rims, 130), hill((1790, 1830, 1850, 1826, 1780), land.sheets[6], 1080, 1940)]
    return [*horizon(land, 1080, 480, 540), [camp, field], fringe]


def ground(land, width, height):
    """The floor of a battle seen from above, with a trodden middle."""
    color = land.sheets[4]
    patches = [
        Piece(puff(x, y, 70 + i % 3 * 22, 36 + i % 2 * 16, 9), mix(color, edge(color), 0.22), 0, 0)
        for i, (x, y) in enumerate(scatter(14, -width / 2, -height / 2, width, height))
    ]
    trodden = rect(-width * 0.36, -height * 0.38, width * 0.72, height * 0.76, width * 0.16)
    middle = [
        Piece(trodden, mix(color, land.road, 0.34), 0, 4, shade=0.08),
        thread(rect(18 - width * 0.36, 18 - height * 0.38, width * 0.72 - 36, height * 0.76 - 36, width * 0.16 - 18), edge(color), 3, 0.6),
    ]
    spots = scatter(70, 30 - width / 2, 40 - height / 2, width - 60, height - 60)
    outside = [(x, y) for x, y in spots if abs(x) > width * 0.38 or abs(y) > height * 0.4]
    pebbles = [
        flat(circle(0, 0, 5, 3.5) + circle(11, 5, 3, 2), edge(color), 0.4, place(*spot)) for spot in spots[::2] if spot not in outside
    ]
    return Picture(
        [flat(rect(-width / 2, -height / 2, width, height), color), patches, middle, pebbles, grass(outside, edge(color), land.green)],
        view=(-width // 2, -height // 2, width, height),
    )


def theatre():
    """The little stage behind a hero."""
    view = [
        sky((face("teal"), "#9CC0B8", "#B4D0C5", "#CCDFD2", "#E6ECDB", "#F6D98A"), 912, 690, 456, 250, 0.77),
        cloud(130, 150, 120),
        cloud(792, 196, 100),
        hill((430, 380, 440, 400, 370, 420), "#76A39A", 912, 710),
        treeline(MEADOW.woods, 492, 912, 72),
        hill((480, 488, 500, 488, 480), "pine", 912, 710),
        hill((548, 534, 528, 534, 548), "moss", 912, 710),
    ]
    return boxed([Piece(rect(-8, -8, 928, 706, 34), "cream", 5, 10), within(rect(0, 0, 912, 690, 26), view)], 912, 690)


def actor(parts, x, y, scale, flip=False):
    return at(cut(parts, 4 / scale, 7 / scale), x, y, scale, flip)


def troop(draw, tier, x, y, scale):
    return actor(still(lambda pose: draw(tier, pose)), x, y, scale)


def drapes(width, height, wider=False):
    """Red curtains gathered at both sides. On a wider screen they go with its edges, and show more of their cloth."""
    tie = round(height * 0.5)
    pleats = [line(f"M{-60 * i - 24} 0V{height}", edge("red"), 6) for i in range(5)]
    half = [
        wider and [Piece(rect(-340, -10, 340, height + 10), "red", 0, 0), pleats],
        Piece(f"M-10 0H150C140 {tie*.5} 100 {tie*.85} 40 {tie}C76 {tie*1.2} 86 {height*.85} 84 {height}H-10Z", "red", 5, 10),
        line(
            f"M104 0C96 {tie*.5} 70 {tie*.8} 26 {tie}"
            f"M52 0C50 {tie*.5} 36 {tie*.8} 12 {tie}M22 {tie}C44 {tie*1.3} 46 {height*.85} 44 {height}",
            edge("red"),
            6,
        ),
        Piece(rect(-10, tie - 12, 64, 24, 12), "gold", 4, 5),
    ]
    return beside(half, width / 2, 0.8) if wider else mirrored(half, width / 2)


def countryside():
    """What lies left and right of the company: a mill, a village, its sheep, and those who are late."""
    left = [
        actor(buildings.windmill(), -250, 1090, 1.5),
        [at(buildings.house(*colors), x, y, 1.35) for x, y, colors in ((-560, 1120, ()), (-430, 1160, ("slate",)))],
        [city.sheep(x, y, x % 4 == 0) for x, y in ((-640, 1290), (-560, 1330), (-470, 1290))],
        troop(soldiers.surgeon, 2, -130, 1500, 1.5),
        troop(soldiers.fire_thrower, 3, -330, 1584, 1.5),
    ]
    right = [
        at(buildings.tavern(2), 1370, 1130, 0.9),
        at(buildings.house("clay"), 1580, 1160, 1.35),
        [city.sheep(x, y, x % 4 == 0) for x, y in ((1560, 1300), (1640, 1340))],
        troop(soldiers.catapult, 3, 1400, 1500, 1.5),
        troop(soldiers.rider, 2, 1210, 1584, 1.5),
    ]
    return left, right


def loading():
    """The sheets of the company on its stage. The sky is left free for the emblem and the apron for the progress bar."""
    keep = [
        hill((1060, 1000, 950, 940, 950, 1000, 1060), "moss", 1080, 1200, BEYOND),
        actor(buildings.castle(3), 540, 990, 1.15),
    ]
    meadow = [
        hill((1120, 1090, 1080, 1090, 1120), "sage", 1080, 1640, BEYOND),
        grass(scatter(16, 100, 1200, 880, 380), edge("sage")),
        [grass(scatter(16, left, 1200, 900, 380), edge("sage")) for left in (-900, 1140)],
    ]
    back_row = [troop(soldiers.catapult, 2, 190, 1150, 1.3), troop(soldiers.rider, 3, 900, 1150, 1.4)]
    sides = [actor(heroes.figure(heroes.lamplighter()), 290, 1500, 0.72), actor(heroes.figure(heroes.fowler()), 800, 1500, 0.72)]
    front_row = [
        actor(heroes.figure(heroes.ferrywoman()), 540, 1570, 0.92),
        troop(soldiers.shieldbearer, 2, 160, 1584, 1.5),
        troop(soldiers.bowman, 2, 920, 1584, 1.5),
    ]
    width = 1080 + 2 * BEYOND
    apron = [
        Piece(rect(-10 - BEYOND, 1600, width + 20, 40), "wood", 8, 16),
        flat(rect(-BEYOND, 1648, width, 272), "night"),
        thread(f"M0 1668H{1080 + BEYOND}M0 1668H{-BEYOND}"),
    ]
    return [
        horizon(MEADOW, 1080, 900, 540, beyond=BEYOND),
        keep,
        [meadow, countryside(), back_row],
        sides,
        front_row,
        [drapes(1080, 1610, wider=True), apron, controls.valance(more=11)],
    ]


def wing():
    """The theatre beside the stage, in a window wider than the game, which stands at its right. It is dark, as in a play."""
    cloth, wood, night = mix("red", "ink", 0.66), mix("wood", "ink", 0.55), mix("night", "ink", 0.5)
    pleats = [flat(rect(80 * i + 50, -10, 30, 980), edge(cloth), 0.5) for i in range(15)]
    return [
        flat(rect(0, 0, 1200, 1080), edge(cloth)),
        flat(rect(0, 0, 1200, 960), cloth),
        pleats,
        Piece(rect(-10, 960, 1220, 26), wood, 6, 12),
        flat(rect(0, 992, 1200, 88), night),
        Piece("M-10 -10H1210V70" + scallop(1210, -10, 10, 30) + "Z", night, 5, 10),
        thread("M-10 58" + scallop(-10, 1210, 10, 30), width=2.5, opacity=0.5),
        Piece(rect(1164, -10, 50, 1100), wood, 0, 8),
        thread("M1178 0V1080", width=2.5, opacity=0.6),
    ]


def whole_and_sheets(path, sheets, beyond=0):
    """A scene in one picture, and as numbered sheets that are each quick to draw."""
    yield path, screen_sheet(sheets, soldiers.OWN_DYE, beyond) if beyond else cropped(sheets, 1080, 1920, soldiers.OWN_DYE)
    for number, parts in enumerate(sheets, 1):
        yield f"{path}_{number}", screen_sheet(parts, soldiers.OWN_DYE, beyond)


def tale(land, actors, colors=None, behind=None):
    """One picture of the story, on a framed stage."""
    view = [
        horizon(land, 1000, 470, 500, colors),
        behind,
        hill((580, 552, 540, 552, 580), land.sheets[4], 1000, 780),
        grass(scatter(12, 100, 600, 800, 140), edge(land.sheets[4]), land.green),
        actors,
        drapes(1000, 760),
    ]
    return Picture(
        [Piece(rect(-10, -10, 1020, 780, 36), "cream", 6, 12), within(rect(0, 0, 1000, 760, 28), view)],
        box=(0, 0, 1000, 760),
        dye=soldiers.OWN_DYE,
    )


def story():
    """A town at peace; the monsters come; the ferrywoman brings the few who are left across; the company marches home."""
    town = [
        actor(buildings.castle(3), 500, 570, 1.15),
        actor(buildings.house(), 240, 660, 1.5),
        actor(buildings.windmill(), 780, 670, 1.4),
        city.sheep(420, 680),
        city.sheep(560, 710, True),
        city.sheep(610, 660),
    ]
    fires = [at(cut(effects.fire(height), 4, 4), x, y) for x, y, height in ((210, 380, 110), (350, 350, 140), (290, 500, 90))]
    horde = [
        actor(still(draw), x, y, scale, True)
        for draw, x, y, scale in (
            (monsters.bramble, 690, 660, 1.45),
            (monsters.wolf, 440, 710, 1.6),
            (monsters.imp, 250, 720, 1.5),
            (monsters.raven, 850, 740, 1.4),
        )
    ]
    boat = [
        Piece("M230 590H790C770 680 700 700 640 700H370C300 700 250 670 230 590Z", "wood", 6, 8),
        line("M270 632H750M310 666H710", edge("wood"), 4),
        Piece(rect(216, 578, 590, 20, 10), "tan", 4, 5),
    ]
    crossing = [
        waves(530, "slate", 1000, 780),
        troop(soldiers.bowman, 1, 310, 600, 1.6),
        troop(soldiers.shieldbearer, 1, 440, 600, 1.6),
        actor(heroes.figure(heroes.ferrywoman()), 640, 650, 0.82),
        cut(boat, 4, 6),
        waves(676, "#436B79", 1000, 780, 40),
    ]
    march = [
        troop(soldiers.rider, 2, 220, 630, 1.6),
        troop(soldiers.bowman, 2, 200, 736, 1.6),
        troop(soldiers.shieldbearer, 2, 350, 720, 1.7),
        actor(heroes.figure(heroes.tamsin()), 560, 730, 0.86),
    ]
    return (
        tale(MEADOW, town),
        tale(BADLANDS, horde, behind=[at(buildings.castle(2), 290, 570, 0.9), fires]),
        tale(MEADOW, crossing, NIGHT),
        tale(MEADOW, march, EVENING, at(buildings.castle(2), 780, 560, 0.7)),
    )


def pictures():
    for era, land in enumerate(LANDS, 1):
        yield from whole_and_sheets(f"scene/chapter{era}", chapter(land), BEYOND)
        yield from whole_and_sheets(f"scene/level{era}", level(land))
        yield f"scene/ground{era}", ground(land, 1200, 1600)
    yield from whole_and_sheets("scene/level4", level(EMBERS))
    yield "scene/meadow", ground(MEADOW, 1200, 800)
    yield "scene/theatre", theatre()
    yield "scene/wing", cropped(wing(), 1200, 1080)
    yield "scene/loading", screen_sheet(loading(), soldiers.OWN_DYE, BEYOND)
    for number, picture in enumerate(story(), 1):
        yield f"story/{number}", picture
    trees = {
        "fir1": (fir(), 1.5),
        "fir2": (fir("forest"), 1.9),
        "round": (tree(), 1.4),
        "autumn": (tree("clay"), 1.4),
        "dead": (dead_tree(), 1.4),
        "snow": (fir("pine", True), 1.7),
        "bush": (bush(), 1.3),
    }
    for name, (parts, scale) in trees.items():
        yield f"tree/{name}", Picture(at(parts, 0, 0, scale))
    banner = [
        Piece(rect(-3, -140, 6, 140, 2), "wood", 0, 0),
        moved([heraldry.cloth_pieces(*heraldry.CLOTHS[0]), flat(twinkle(48, 45, 20), "gold")], place(-38, -140, 0.8)),
    ]
    for name, parts in {
        "tent": tent("slate"),
        "tent_foe": tent("red"),
        "rock": boulder(),
        "fence": fence(),
        "banner": banner,
        "stump": stump(),
    }.items():
        yield f"scene/{name}", Picture(parts)
