"""The definition of a land, and the road through it: a sky, a horizon, and four hills that lead to a stronghold."""

from collections.abc import Callable
from dataclasses import dataclass
from itertools import chain

from kit.landscape import cloud, grass, grove, hill, lane, mountains, scatter, sheet, sky, skyline, treeline
from kit.palette import edge
from kit.paper import at, within
from kit.picture import BEYOND

# The top of the four hills, and the road over them. Its stops are in content/Parts/chapter-land.xml.
TOPS = (680, 900, 1160, 1460)
BENDS = list(zip((540, 560, 660, 600, 420, 450, 660, 650, 480, 500, 560), (640, 720, 830, 960, 1080, 1220, 1350, 1500, 1660, 1800, 1960)))


@dataclass(frozen=True, eq=False)
class Land:
    """
    sheets: the colours from the mountains to the nearest hill. things: the objects on each hill, as drawing, x, y and scale.
    far: draws the horizon, if not mountains and a wood. printed: print on a hill, below the road. wet: the hills that are water,
    with floating decorations only. life: names and pictures of the objects that the road's template animates.

    For the battle field: its colour, objects for its sides, and the hills whose print is on its floor. small: three objects that armies walk
    over. water: its colour and that of its edge, if there is water on both sides.
    """

    sky: tuple
    sheets: tuple
    plants: tuple
    places: tuple
    things: tuple
    woods: tuple = ()
    road: str = "parch"
    green: bool = False
    snow: bool = True
    planks: bool = False
    balloon: object = None
    far: Callable | None = None
    printed: Callable | None = None
    wet: tuple = ()
    afloat: tuple = ()
    trees: int = 17
    relief: tuple = ((70, 30, 0, 8, 56), (0, 24, 50, 26, -6)) * 2
    field: str = ""
    life: tuple = ()
    floor: tuple = ()
    small: tuple = ()
    water: tuple = ()

    @property
    def ground(self):
        """The colour of a battle field."""
        return self.field or self.sheets[4]


def along(step, width, beyond=0):
    """Even steps across a picture, including its extra width: their numbers, which begin below 0 on the left, and x."""
    return [(i, i * step) for i in range(-beyond // step - 1, (width + beyond) // step + 2)]


def horizon(land, width, y, sun_x, colors=None, beyond=0):
    """Three sheets: sky, background, and a near edge at y."""
    if land.far:
        return land.far(land, width, y, sun_x, beyond)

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
            beyond and land.balloon,
        ],
        [mountains(peaks, land.sheets[0], width, y + 80, land.snow, beyond), hill(heights, land.sheets[1], width, y + 80, beyond)],
        [treeline(land.woods, y, width, beyond=beyond), hill(rim, land.sheets[2], width, y + 260, beyond)],
    ]


def planted(plants, spots, height):
    return grove(*((plants[i % len(plants)], x, y, height * (1, 1.2, 0.85)[i % 3]) for i, (x, y) in enumerate(spots)))


def apart(places, finds, others=()):
    """Objects and things to discover on each of the four hills, away from the road. The places are on its left, the others on its right."""
    others = others or places[2:] + places[:2]
    for index, (top, find) in enumerate(zip(TOPS, finds)):
        left, right = ((-210, 1744), (-600, 1399), (-390, 1914), (-775, 1534))[index]
        scale = 1 + 0.22 * index
        yield [
            (places[index], left, top + 150, scale),
            (others[index], right, top + 160, scale),
            (find, (1330, -105, 1300, -240)[index], top + 160, 0.95 + 0.16 * index),
        ]


def placed(*groups):
    """Objects for each of the four hills, from several groups of four."""
    return tuple(list(chain(*hills)) for hills in zip(*groups))


def strewn(land, index, top):
    """Woods that get denser towards the edges, with space for the road and for the objects on the hill."""
    spots = [(70, top + 170), (180, top + 130), (1010, top + 160), (920, top + 190)]
    beside = [(round(1120 * ((0.31 * index + i * 0.618) % 1) ** 0.7), top + 64 + (i * 47 + index * 31) % 132) for i in range(land.trees)]
    outer = [(-60 - x, y) for x, y in beside] + [(1160 + (x + 90) % 1100, y + 10) for x, y in beside]

    def is_free(x):
        """The trees along the road can be closer to objects than the woods."""
        room = 76 if 0 < x < 1080 else 130 + 20 * index
        return all(abs(x - place) > room for _, place, _, scale in land.things[index])

    return [(x, y) for x, y in spots[index:] + spots[:index] + outer if is_free(x)]


def road(land):
    """The sheets of a road that winds over four hills to a stronghold."""
    sheets = horizon(land, 1080, 600, 700, beyond=BEYOND)
    way = lane(BENDS, 50, 190, land.road, land.planks)
    for index, top in enumerate(TOPS):
        color, is_wet = land.sheets[3 + index], index in land.wet
        shape = skyline([top + dip for dip in land.relief[index]], 1080, top + 380 if index < 3 else 1940, BEYOND)
        meadows = scatter(4, 150, top + 110, 170, 120) + scatter(4, 780, top + 110, 140, 120)
        meadows += scatter(9, -1150, top + 110, 1100, 150) + scatter(9, 1120, top + 110, 1100, 150)
        plants = land.afloat if is_wet else land.plants
        sheets.append(
            [
                sheet(shape, color, top, top + 400),
                land.printed and within(shape, land.printed(land, index, top)),
                within(shape, way),
                not is_wet and grass(meadows, edge(color), land.green),
                plants and planted(plants, strewn(land, index, top), 96 + 22 * index),
                [at(drawing, x, y, scale) for drawing, x, y, scale in sorted(land.things[index], key=lambda thing: thing[2])],
            ]
        )
    return sheets
