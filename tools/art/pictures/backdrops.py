"""scene/, tree/ and story/: the roads through the lands, the things that stand on a battle ground, the loading picture and the story."""
from kit.landscape import (
    EVENING,
    NIGHT,
    boulder,
    bush,
    cloud,
    fir,
    grass,
    hill,
    scatter,
    sheet,
    sky,
    skyline,
    tree,
    treeline,
    waves,
)
from kit.palette import edge, face, mix
from kit.paper import Piece, at, beside, cut, flat, line, mirrored, moved, thread, within
from kit.picture import BEYOND, Picture, boxed, cropped, screen_sheet
from kit.puppet import still
from kit.shapes import circle, place, puff, rect, scallop, twinkle
from lands import dusk, snow, spring
from lands.all import LANDS
from lands.land import horizon, planted, road
from lands.props import fence, tent
from pictures import buildings, city, controls, effects, heraldry, heroes, monsters, soldiers

MEADOW, BADLANDS, SNOW = spring.LAND, dusk.LAND, snow.LAND


def level(land):
    """The sheets of a wide, empty field under a strip of landscape."""
    color = land.ground
    rims = [(30, 760), (1050, 800), (20, 1120), (1064, 1180), (36, 1500), (1048, 1560)]
    camp = [at(tent("red"), 170, 560, 0.9), at(tent("red"), 900, 556, 0.8)]
    field = [sheet(skyline((580, 560, 552, 560, 580), 1080, 1940), color), grass(scatter(30, 60, 640, 960, 1100), edge(color), land.green)]
    fringe = [planted(land.plants, rims, 130), hill((1790, 1830, 1850, 1826, 1780), land.sheets[6], 1080, 1940)]
    return [*horizon(land, 1080, 480, 540), [camp, field], fringe]


def ground(land, width, height):
    """The floor of a battle seen from above, with a trodden middle."""
    color = land.ground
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
    keep = [hill((1060, 1000, 950, 940, 950, 1000, 1060), "moss", 1080, 1200, BEYOND), actor(buildings.castle(3), 540, 990, 1.15)]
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
    for number, land in enumerate(LANDS, 1):
        sheets = road(land)
        if number == 1:
            yield "scene/chapter1", screen_sheet(sheets, soldiers.OWN_DYE, BEYOND)  # For previews.
        for sheet_number, parts in enumerate(sheets, 1):
            yield f"scene/chapter{number}_{sheet_number}", screen_sheet(parts, soldiers.OWN_DYE, BEYOND)
        yield f"scene/level{number}", cropped(level(land), 1080, 1920, soldiers.OWN_DYE)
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
    }.items():
        yield f"scene/{name}", Picture(parts)
