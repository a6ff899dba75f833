"""land/, field/ and board/: the battle field of each land, and the tray and marks of the board. 100 pixels are one unit of the world."""
import math
from dataclasses import replace

from kit.landscape import boulder, grass, lane, sheet, skyline
from kit.palette import edge, mix
from kit.paper import Piece, at, between, flat, line, thread, within
from kit.picture import Picture
from kit.shapes import num, poly, puff, rect, smooth
from lands.all import LANDS
from lands.land import horizon, planted
from lands.props import tent
from pictures.effects import tile

CELL = 120


def backdrop(land):
    """
    Sky, hills and the enemy's tents, standing on 0 0. Its last sheet runs into the ground. A screen of 9 to 16 shows the middle 1500.
    """
    width, wood, foot, headroom, beyond = 1500, 640, 730, 560, 1700
    camp = [at(tent("red"), x, foot + 4, scale) for x, scale in ((300, 0.75), (430, 0.6), (1070, 0.62), (1200, 0.78))]
    camp += [at(tent("red"), x, foot + 4, scale) for x, scale in ((-560, 0.7), (-430, 0.56), (1990, 0.6), (2120, 0.74))]
    field = sheet(skyline([foot + down for down in (14, 0, -8, 0, 14)], width, foot + 60, beyond), land.ground)
    # The far shore of what lies at both sides.
    shore = land.water and [line(f"M{width / 2 + side * 1180} {foot + 26}H{width / 2 + side * 3000}", land.water[1], 8) for side in (-1, 1)]
    across = width + 2 * beyond
    frame = rect(-beyond, -headroom, across, headroom + foot + 30)
    air = flat(rect(-beyond, -headroom, across, headroom + 2), land.sky[0])
    view = within(frame, [air, horizon(land, width, wood, width / 2, beyond=beyond), camp, field, shore])
    return Picture(at(view, -width / 2, -foot), view=(-across // 2, -foot - headroom, across, headroom + foot + 30))


def swell(land, number, top, color):
    """One fold of the ground, with the print of one of the land's hills if its floor wears any."""
    if not land.floor:
        dips = (70, 0, 20, 90, 110, 40, 10)
        return sheet(skyline([top + dip for dip in dips[:: (-1) ** number]], 1300, 2000, 1300), color)

    index = land.floor[number % len(land.floor)]
    shape = skyline([top + dip for dip in land.relief[index]], 1080, 2000, 1600)
    return [sheet(shape, color), within(shape, land.printed(replace(land, sheets=(color,) * 7), index, top))]


def bank(color, rim_color, side, width, height):
    """Water beside a battle, with ripples."""
    middle, near = width / 2, 560
    rim = [(middle + side * (near + i * 37 % 50), y) for i, y in enumerate(range(150, height + 200, 110))]
    far = middle + side * 2100
    ripples = "".join(f"M{num(middle + side * (near + 120 + i * 211 % 900))} {210 + i * 83}h{70 + i * 31 % 60}" for i in range(21))
    return [
        sheet(f"{smooth([(x - side * 14, y) for x, y in rim], False)}L{far} {height + 200}V150Z", rim_color),
        sheet(f"{smooth(rim, False)}L{far} {height + 200}V150Z", color),
        line(ripples, "cream", 5, 0.45),
    ]


def ground(land):
    """Low swells, darker towards the player, and the road to the enemy's camp: the middle, then what lies left and right of it."""
    width, height, beyond, color = 1300, 2000, 1300, land.ground
    swells = [swell(land, i, top, mix(color, edge(color), 0.1 + 0.09 * i)) for i, top in enumerate((400, 640, 900, 1180, 1480))]
    banks = land.water and [bank(*land.water, side, width, height) for side in (-1, 1)]
    bends = list(zip((650, 700, 680, 610, 620, 690, 660, 620), range(250, height + 1, 250)))
    road = lane(bends, 14, 170, mix(color, land.road, 0.6), land.planks)
    for left, right in ((0, width), (-beyond, 4), (width - 4, width + beyond)):
        view = within(
            rect(left, 0, right - left, height),
            [flat(rect(left, 0, right - left, height), color), *between(left, right, [swells, banks, road])],
        )
        yield Picture(at(view, -width / 2, -height / 2), view=(left - width // 2, -height // 2, right - left, height))


# The monsters' way through the merge field, in units of the world with z up. content/Scenes/Field.xml has its way points.
TRAIL = [
    (-6, 5),
    (-3.4, 5),
    (2.6, 4.9),
    (3.7, 4),
    (3.5, 1.9),
    (2.5, 1.3),
    (-2.4, 1.2),
    (-3.6, 0.4),
    (-3.5, -1.6),
    (-2.5, -2.3),
    (0.6, -2.4),
    (1.6, -2.9),
    (1.2, -3.6),
]


def trail(points=TRAIL):
    """Trodden earth with a thread along it."""
    way = smooth([(100 * x, -100 * z) for x, z in points], False)
    return [line(way, edge("parch"), 92), line(way, "parch", 80), line(way, edge("parch"), 4, 0.6, "12 14")]


def small_things(land):
    """What the armies walk over, drawn large because the camera comes close."""
    blades = mix(edge(land.ground), "ink", 0.12)
    common = (
        [grass([(-9, -2), (9, 2)], blades, False)],
        [grass([(-18, 0), (0, -5), (10, 5)], blades, land.green)],
        [at(boulder("stone"), -6, 0, 0.36), at(boulder("rock"), 11, 3, 0.2)],
    )
    yield from ((name, own or usual) for name, own, usual in zip(("tuft", "flowers", "stones"), land.small or common, common))


def thicket(land, seed):
    """A clump of the land's trees, for the sides of a field."""
    spots = [(math.cos(i * 2.4 + seed) * 30 * (i + 0.5) ** 0.6 * 1.7, math.sin(i * 2.4 + seed) * 13 * (i + 0.5) ** 0.6) for i in range(8)]
    floor = flat(puff(0, 0, 170, 44, 11), edge(land.ground), 0.3)
    return [floor, planted(land.plants, sorted(spots, key=lambda spot: spot[1]), 138)]


def tray(cells):
    """Holds that many tiles each way."""
    half = cells * CELL // 2 + 12
    card = Piece(rect(-half - 9, -half - 9, 2 * half + 18, 2 * half + 18, 30), "cream", 10, 20)
    return Picture(
        [card, flat(rect(-half, -half, 2 * half, 2 * half, 22), "bark")], view=(-half - 16, -half - 16, 2 * half + 32, 2 * half + 56)
    )


def scenery(land):
    """
    Everything that a battle field shows of its land, with the same names for each land, so that the game only has to look into another
    folder; and the objects that move beside its road.
    """
    yield "backdrop", backdrop(land)
    yield from zip(("ground", "ground_left", "ground_right"), ground(land))
    for name, parts in small_things(land):
        yield name, Picture(at(parts, 0, 0, 3))
    for number, place in enumerate(land.places, 1):
        yield f"place{number}", Picture(at(place, 0, 0, 1.7))
    for number in (1, 2):
        yield f"thicket{number}", Picture(thicket(land, number))
    for name, plant, scale in zip(("tall", "wide", "low"), land.plants, (1.5, 1.4, 1.1)):
        yield name, Picture(at(plant, 0, 0, scale))
    yield from land.life
    for name, paper in (("plain", land.ground), ("near", mix(land.ground, edge(land.ground), 0.46))):
        yield name, Picture(flat(rect(-50, -50, 100, 100), paper), view=(-50, -50, 100, 100))


def pictures():
    for number, land in enumerate(LANDS, 1):
        for name, picture in scenery(land):
            yield f"land/{number}/{name}", picture
    yield "field/trail", Picture(trail(), view=(-600, -560, 1200, 1000))

    # Only a wide screen shows where it comes from.
    yield "field/trail_start", Picture(trail([(-17, 5.6), (-13, 5.5), (-9, 5), (-5.9, 5)]), view=(-1700, -660, 1101, 260))
    for cells in (5, 7):
        yield f"board/tray{cells}", tray(cells)
    closed = mix("bark", "wood", 0.4)
    yield "board/tile_closed", tile(closed, thread(rect(-54, -45, 108, 84, 7), edge(closed)))
    plot = rect(-65, -56, 130, 105, 11)
    yield "board/plot", Picture([flat(plot, "cream", 0.38), line(plot, "cream", 4, 0.6)], view=(-67, -58, 134, 116))
    yield "board/plus", Picture(line("M-13 0H13M0 -13V13", "cream", 8, 0.8), view=(-20, -20, 40, 40))
    yield "board/pair", Picture(line(rect(-60, -51, 120, 96, 10), "gold", 9), view=(-67, -58, 134, 116))
    arrow = poly([(0, -20), (19, 2), (8, 2), (8, 18), (-8, 18), (-8, 2), (-19, 2)])
    yield "board/rise", Picture([line(arrow, "cream", 7), Piece(arrow, "gold", 2, 0)], view=(-26, -26, 52, 52))
