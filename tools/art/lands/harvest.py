"""Harvest: striped fields of ripe corn under a wide sky, with poplars, ricks and a red barn."""

from kit.landscape import bush, cloud, hill, sheet, sky, skyline, tree
from kit.palette import edge, lighter, mix
from kit.paper import Piece, at, flat, line, within
from kit.shapes import circle, leaf, place, poly, puff, rect, smooth
from kit.picture import Picture
from lands.land import Land, along, apart, placed
from lands.props import fence, gate
from pictures import buildings, curios

CORN, STUBBLE, HEDGE = mix("gold", "cream", 0.3), mix("tan", "gold", 0.3), "moss"
SKY = (mix("teal", "cream", 0.22), mix("teal", "cream", 0.42), lighter("mist", 0.35), lighter("gold", 0.82), lighter("gold", 0.66), "gold")


def poplar(color="pine"):
    """A slim tree, 100 high."""
    crown = smooth([(0, -100), (11, -76), (13, -44), (8, -16), (0, -10), (-8, -16), (-13, -44), (-11, -76)])
    return [flat(rect(-2.5, -14, 5, 15, 1), "bark"), Piece(crown, color, 2, 3), flat("M0 -100C-14 -76 -16 -30 0 -10Z", "cream", 0.16)]


def apple_tree():
    apples = "".join(circle(x, y, 4.6) for x, y in ((-18, -70), (8, -84), (20, -58), (-6, -50), (-24, -50), (4, -66)))
    return [tree("moss"), flat(apples, "red")]


def sheaf():
    """Corn tied in a bundle, 60 high."""
    ears = [flat(leaf(x, -38, 26, -90 + x * 1.7, 0.3), edge("gold") if x % 2 else "gold") for x in (-13, -7, 0, 7, 13)]
    return [
        Piece("M-13 -40Q-7 -24 -17 0H17Q7 -24 13 -40Z", "gold", 2, 3),
        line("M-6 -32L-9 -4M0 -34V-4M6 -32L9 -4", edge("gold"), 2),
        ears,
        line("M-9 -24H9", "red", 4),
    ]


def rick():
    """A stack of hay round its pole. Two round ones with brown tips would look like breasts."""
    straw = line("M-30 -30h18M4 -22h22M-22 -12h24M-16 -46h14M10 -40h12", edge("gold"), 2.6, 0.8)
    return [
        Piece(rect(-3, -98, 6, 30, 2), "wood", 0, 0),
        Piece(poly([(-46, 0), (-40, -30), (-8, -84), (8, -84), (40, -30), (46, 0)], 8), mix("gold", "tan", 0.4), 3, 4.5),
        straw,
    ]


def barn():
    boards = "".join(f"M{x} -58V-2" for x in range(-50, 55, 12))
    cross = "M-17 -2L17 -40M17 -2L-17 -40M-18 -41H18V-1H-18Z"
    return [
        Piece(poly([(-62, 0), (-62, -62), (-36, -98), (0, -114), (36, -98), (62, -62), (62, 0)], 2), "red", 3, 5),
        line(boards, edge("red"), 2, 0.5),
        Piece(
            poly([(-74, -56), (-42, -102), (0, -122), (42, -102), (74, -56), (64, -54), (36, -92), (0, -108), (-36, -92), (-64, -54)], 2),
            "cream",
            2.5,
            4,
        ),
        flat(rect(-18, -41, 36, 41), "bark"),
        line(cross, "cream", 4),
        [flat(rect(-10, -82, 20, 18, 2), "bark"), line("M-10 -82h20v18h-20ZM0 -82v18", "cream", 3)],
    ]


def cart():
    """Pumpkins on their way to town."""
    load = [Piece(puff(x, y, 14, 11, 7), "flame", 2, 2.5) for x, y in ((-24, -44), (4, -46), (28, -42), (-10, -58), (14, -60))]
    wheel = [Piece(circle(0, -13, 17), "bark", 2, 3), flat(circle(0, -13, 11), "tan"), line("M-11 -13h22M0 -24v22", "bark", 2.6)]
    return [
        load,
        Piece("M-52 -40H50L42 -14H-44Z", "wood", 3, 4),
        line("M-46 -28H46", edge("wood"), 2.6),
        line("M46 -26L92 -10", "wood", 5),
        wheel,
    ]


def bales():
    return [
        [Piece(circle(x, y, 24), mix("gold", "tan", 0.3), 3, 4), line(circle(x, y, 15) + circle(x, y, 7), edge("gold"), 2.4, 0.8)]
        for x, y in ((-26, -24), (28, -22))
    ]


def geese():
    """On their way south, in a wedge."""
    spots = [(0, 0), (-46, -22), (-46, 24), (-94, -42), (-92, 50), (-142, -60)]
    return [
        [
            line(f"M{x + 8} {y}L{x + 34} {y - 4}", "cream", 5),
            Piece(f"M{x - 22} {y + 2}Q{x - 4} {y - 12} {x + 14} {y}Q{x - 4} {y + 9} {x - 22} {y + 2}Z", "stone", 1.5, 0),
            Piece(f"M{x - 8} {y - 2}L{x - 20} {y - 24 + i % 2 * 40}L{x + 8} {y - 2}Z", "rock", 1.5, 0),
            flat(f"M{x + 34} {y - 7}l9 4l-9 2Z", "flame"),
        ]
        for i, (x, y) in enumerate(spots)
    ]


def furrows(heights, width, top, step, count, color, beyond):
    """Rows of corn that follow the rim of their hill."""
    rim = skyline(heights, width, 0, beyond).split("V")[0]
    return [line(rim, color, 5, 0.55, tf=place(0, 14 + i * step + i * i * 1.6)) for i in range(count)]


def far(land, width, y, sun_x, beyond):
    """Three rolling fields with hedges and rows of poplars; the sky is full of tall clouds."""
    heaps = [
        Piece(puff(x, top, size, size * 0.42, 9), "cream", 3.5, 7, shade=0.08)
        for x, top, size in (
            (-900, y - 210, 150),
            (-820, y - 170, 190),
            (-260, y - 250, 120),
            (-150, y - 220, 170),
            (width + 330, y - 230, 170),
            (width + 460, y - 190, 220),
            (width + 980, y - 240, 150),
        )
    ]
    back = [y - up for up in (150, 190, 160, 120, 170, 200, 150)]
    front = [y - up for up in (60, 30, 80, 110, 70, 40, 70)]
    rows = [
        at(poplar(color), x + dx, y - up + i * 13 % 9, size)
        for i, x in along(430, width, beyond)
        for dx, up, size, color in ((0, 118, 0.9, "pine"), (30, 116, 1.05, "forest"), (62, 112, 0.8, "pine"), (96, 110, 1, "pine"))
    ]
    shape = skyline(front, width, y + 90, beyond)
    return [
        [
            sky(land.sky, width, y + 80, sun_x + 40, y - 250, 1.1, beyond),
            heaps,
            cloud(width * 0.16, y - 330, 130),
            cloud(width * 0.52, y - 390, 100),
        ],
        [
            hill(back, land.sheets[0], width, y + 80, beyond),
            within(skyline(back, width, y + 80, beyond), furrows(back, width, y, 13, 6, edge(land.sheets[0]), beyond)),
            rows,
            sheet(shape, land.sheets[1]),
            within(shape, furrows(front, width, y, 13, 8, edge(land.sheets[1]), beyond)),
        ],
        [
            [at(bush("pine"), x + i * 17 % 20, y + 6, 1.1 + i % 3 * 0.2) for i, x in along(58, width, beyond)],
            hill([y + down for down in (-6, -10, 10, -8, 12, -12, -2)], land.sheets[2], width, y + 260, beyond),
        ],
    ]


def printed(land, index, top):
    color = land.sheets[3 + index]
    heights = [top + dip for dip in land.relief[index]]
    return index != 1 and furrows(heights, 1080, top, 22 + 4 * index, 11, edge(color), 1340)


PLACES = (
    [at(barn(), 0, 0, 0.9), at(rick(), 100, 12, 0.8)],
    [at(fence(), 0, 0), at(sheaf(), -40, 30), at(sheaf(), 6, 38), at(sheaf(), 52, 28)],
    [at(buildings.windmill(), 0, 0, 1.1), at(bales(), 96, 18, 0.8)],
    [at(rick(), -50, 0), at(rick(), 50, 14, 1.15)],
)
FINDS = (curios.scarecrow(), bales(), at(cart(), 0, 0, 1.1), [at(apple_tree(), -40, 0, 1.1), at(fence(), 40, 18, 0.9)])
LANDMARKS = (
    [gate(2), (sheaf(), 930, 850, 0.8), (sheaf(), 976, 858, 0.8)],
    [(barn(), 830, 1090, 1.25), (rick(), 150, 1080, 0.9)],
    [(sheaf(), 800, 1330, 1.2), (sheaf(), 862, 1350, 1.2), (sheaf(), 926, 1336, 1.2), (bales(), 190, 1420, 1.1)],
    [(cart(), 220, 1690, 1.5), (rick(), 900, 1690, 1.5)],
)

LAND = Land(
    sky=SKY,
    sheets=(mix("sage", "gold", 0.25), CORN, HEDGE, mix("gold", "tan", 0.35), "sage", CORN, mix("gold", "wood", 0.3)),
    plants=(apple_tree(), poplar(), bush("pine"), poplar("moss")),
    places=PLACES,
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    life=(("geese", Picture(geese())),),
    printed=printed,
    far=far,
    trees=10,
    relief=((20, 60, 30, 0, 40), (40, 0, 30, 60, 10), (0, 50, 40, -10, 30), (50, 10, 0, 40, 20)),
    field=mix("gold", "parch", 0.42),
    floor=(0, 2),
    small=(
        [line("M-16 0v-9M-9 2v-10M-2 0v-9M5 2v-10M12 0v-9", edge("gold"), 3)],
        [at(sheaf(), 0, 0, 0.5)],
        [Piece(puff(x, -6 + down, 9, 7, 7), "flame", 1.5, 2) for x, down in ((-9, 0), (9, 3))],
    ),
)
