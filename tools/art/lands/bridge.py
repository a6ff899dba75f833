"""The ruined bridge: grey rain over an old empire, whose bridge ends in the air."""

from kit.landscape import boulder, fir, hill, sky
from kit.palette import edge, lighter, mix
from kit.paper import Piece, at, flat, line
from kit.shapes import circle, num, poly, puff, rect
from kit.picture import Picture
from lands.land import Land, along, apart, placed
from lands.props import gate
from pictures import curios

GREY = mix("slate", "rock", 0.42)
SKY = (GREY, *(mix(GREY, "mist", share) for share in (0.16, 0.32, 0.5, 0.7)), lighter("mist", 0.4))
STONE = mix("stone", "sage", 0.25)


def willow():
    """Its branches hang to the ground; 100 high."""
    fronds = "".join(f"M{num(x * .45)} -84Q{x} -82 {x} {num(-24 + abs(x) * .18)}" for x in range(-44, 45, 8))
    return [
        flat(rect(-5, -56, 10, 57, 2), "bark"),
        Piece(puff(0, -76, 30, 18, 8), "pine", 2, 3),
        line(fronds, edge("moss"), 8),
        line(fronds, "moss", 5),
    ]


def column(height=90):
    """Still upright."""
    return [
        Piece(rect(-19, -12, 38, 12, 2), STONE, 2, 3),
        Piece(poly([(-13, -10), (-12, -height), (-3, -height + 8), (5, -height - 5), (12, -height + 4), (13, -10)], 1), STONE, 2.5, 3),
        line(f"M-5 -16V{14 - height}M4 -16V{12 - height}", edge("stone"), 2.4, 0.8),
        flat(puff(-6, -14, 12, 6, 6), "moss"),
    ]


def fallen_column():
    drums = [
        [Piece(rect(x, -30, 34, 28, 3), STONE, 2.5, 3.5), line(f"M{x + 4} -20h26M{x + 4} -11h26", edge("stone"), 2.2, 0.7)]
        for x in (-62, -22, 20)
    ]
    return [drums, Piece(circle(70, -14, 9, 14), "parch", 2, 3), flat(puff(-30, -30, 16, 6, 6), "moss")]


def statue():
    """A forgotten king up to his chest in the meadow."""
    return [
        Piece("M-50 4C-50 -34 -30 -46 0 -46S50 -34 50 4Z", STONE, 3, 5),
        Piece(rect(-24, -98, 48, 58, 16), STONE, 3, 4),
        Piece(poly([(-28, -90), (-30, -122), (-14, -106), (0, -126), (14, -106), (30, -122), (28, -90)], 2), "tan", 2.5, 3),
        flat(rect(-14, -76, 9, 4, 2) + rect(6, -76, 9, 4, 2), "bark"),
        line("M0 -74V-62H6M-8 -54H9", edge("stone"), 3),
        line("M14 -92L8 -84L16 -74", edge("stone"), 2.4),
        [flat(puff(x, y, 14, 7, 7), "moss") for x, y in ((-34, -30), (24, -40), (-16, -98))],
    ]


def toadstools():
    return [
        [
            flat(rect(x - 5, y - h, 10, h, 3), "cream"),
            Piece(f"M{x - r} {y - h}Q{x} {num(y - h - r * 1.7)} {x + r} {y - h}Z", color, 2, 2.5),
            flat(circle(x - 5, y - h - 7, 3) + circle(x + 6, y - h - 5, 2.4), "cream"),
        ]
        for x, y, h, r, color in ((-26, 0, 18, 16, "red"), (6, 4, 28, 22, "red"), (36, 0, 14, 13, "clay"))
    ]


def heron():
    return [
        line("M-4 0V-34M5 0V-34", "bark", 3),
        Piece("M-32 -36C-24 -58 4 -62 14 -50L10 -38Q-10 -28 -32 -36Z", "steel", 2, 2),
        line("M8 -50C24 -62 6 -78 16 -94", "cream", 7),
        Piece(circle(18, -96, 7), "cream", 1.5, 0),
        flat("M23 -99L48 -92L23 -92Z", "gold"),
        line("M14 -101L-4 -106", "night", 3),
        flat(circle(20, -98, 1.6), "ink"),
    ]


def viaduct(start, end, bay=176, height=236, broken=0, color=STONE):
    """
    A bridge of high arches on 0 0. It runs from start to end; where it is broken (1 at the right, -1 at the left) it ends in the air.
    """
    r = bay * 0.36
    pier = bay - 2 * r
    count = (end - start) // bay
    left, right = start, start + count * bay + pier
    path = f"M{left} 0V{-height}H{num(right)}V0"
    for i in range(count):
        x = right - pier - i * bay
        path += f"H{num(x)}V{num(-height + 44 + r)}a{num(r)} {num(r)} 0 0 0 {num(-2 * r)} 0V0"
    path += f"H{left}Z"
    stump = []
    if broken:
        edge_x = right if broken > 0 else left
        b = broken
        stump = Piece(
            poly(
                [
                    (edge_x - 6 * b, -height),
                    (edge_x + 54 * b, -height),
                    (edge_x + 40 * b, -height + 20),
                    (edge_x + 62 * b, -height + 34),
                    (edge_x + 26 * b, -height + 52),
                    (edge_x + 12 * b, -height + 92),
                    (edge_x - 6 * b, -height + 96),
                ],
                3,
            ),
            color,
            3,
            5,
        )
    joints = "".join(f"M{num(left + 14 + i * 61 % (right - left - 60))} {-height + 16 + i * 17 % 26}h26" for i in range(2 * count + 2))
    moss = [flat(puff(left + 60 + i * bay * 1.3, -height + 2, 30, 9, 8), "moss") for i in range(int(count / 1.3) + 1)]
    vines = "".join(
        f"M{num(left + 40 + i * bay * 1.3 + j * 14)} {-height + 4}v{34 + j * 17 % 40}"
        for i in range(int(count / 1.3) + 1)
        for j in range(3)
    )
    return [
        stump,
        Piece(path, color, 3, 5),
        Piece(rect(left - 8, -height - 12, right - left + 16, 16, 3), lighter(color, 0.25), 3, 4),
        line(joints, edge("stone"), 3, 0.5),
        line(vines, "moss", 4),
        moss,
    ]


def far(land, width, y, sun_x, beyond):
    """Hills in the mist before a veil of rain; it hangs on threads."""
    drops = [(x + i * 37 % 60, 70 + i * 89 % (y - 330)) for i, x in along(74, width, beyond)]
    rain = [
        line("".join(f"M{x} 0V{down}" for x, down in drops), "cream", 2, 0.35),
        flat(
            "".join(f"M{x} {down - 12}Q{x + 9} {down + 4} {x} {down + 8}Q{x - 9} {down + 4} {x} {down - 12}Z" for x, down in drops), "mist"
        ),
    ]
    clouds = [
        Piece(puff(x, up, size, size * 0.3, 10), color, 3.5, 8, shade=0.12)
        for x, up, size, color in (
            (-1050, 60, 330, "steel"),
            (-420, 40, 300, "mist"),
            (160, 46, 260, "steel"),
            (width - 180, 30, 250, "mist"),
            (width + 380, 56, 320, "steel"),
            (width + 1000, 40, 340, "mist"),
        )
    ]
    ranges = [
        hill([y - up + dip for dip in dips], color, width, y + 60, beyond)
        for up, dips, color in (
            (210, (-30, 40, -60, 30, 50, -80, 0), mix("slate", "mist", 0.5)),
            (120, (20, -50, 30, 40, -30, 20, -40), mix("pine", "mist", 0.45)),
        )
    ]
    old_bridge = [
        at(viaduct(-beyond - 200, 250, 120, 170, 1, mix("stone", "mist", 0.5)), 0, y + 6),
        at(viaduct(width - 330, width + beyond + 200, 120, 170, -1, mix("stone", "mist", 0.5)), 0, y + 6),
    ]
    return [
        [sky(land.sky, width, y + 80, sun_x, y - 300, 0.9, beyond), rain, clouds],
        [ranges, old_bridge],
        [
            [
                at(fir("forest" if i % 3 else "pine"), x + i * 19 % 27, y + 6, 0.6 + i * 7 % 4 * 0.12)
                for i, x in along(88, width, beyond)
                if i % 4
            ],
            hill([y + down for down in (-6, -10, 10, -8, 12, -12, -2)], land.sheets[2], width, y + 260, beyond),
        ],
    ]


def printed(land, index, top):
    """Rings where the rain falls into the river, and puddles on the meadows."""
    spots = [(-1280 + i * 173 + i * i * 11 % 70, top + 130 + i * 61 % 190) for i in range(22)]
    if index in land.wet:
        return line("".join(circle(x, y, 26 + i % 3 * 8, 7) + circle(x, y, 11, 3) for i, (x, y) in enumerate(spots)), "cream", 3, 0.45)
    return [[flat(circle(x, y, 50, 10), "steel", 0.75), line(circle(x + 8, y, 16, 3.4), "cream", 2.4, 0.7)] for x, y in spots[::3]]


RUIN = [at(column(), -50, 0), at(column(60), 0, -8), at(fallen_column(), 60, 14, 0.8)]
PLACES = (RUIN, statue(), [at(column(110), -40, 0), at(willow(), 50, 6, 1.3)], [at(fallen_column(), 0, 0), at(toadstools(), 84, 14, 0.8)])
FINDS = (statue(), toadstools(), heron(), curios.stones())
LANDMARKS = (
    [gate(7), (willow(), 960, 850, 1.2), (column(), 90, 860, 0.9)],
    [(viaduct(-1600, 250, broken=1), 0, 1150, 1), (viaduct(760, 2700, broken=-1), 0, 1150, 1)],
    [(heron(), 880, 1380, 1.1), (boulder("stone"), 230, 1420, 1)],
    [(RUIN, 190, 1690, 1.4), (willow(), 950, 1700, 2)],
)

LAND = Land(
    sky=SKY,
    sheets=(
        "rock",
        "sage",
        mix("pine", "sage", 0.3),
        mix("pine", "moss", 0.5),
        mix("moss", "sage", 0.35),
        mix("slate", "steel", 0.35),
        mix("pine", "moss", 0.4),
    ),
    plants=(willow(), column(), fir("forest"), willow(), boulder("stone")),
    places=PLACES,
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    road="stone",
    far=far,
    printed=printed,
    life=(("drop", Picture(flat("M0 -40L3 16Q3 22 0 22T-3 16Z", "mist"))),),
    wet=(2,),
    afloat=(boulder("stone"),),
    trees=9,
    green=True,
    relief=((60, 20, 10, 20, 50), (0, 24, 50, 26, -6), (20, 10, 16, 10, 24), (0, 40, 60, 30, -10)),
    floor=(0, 1),
    small=(None, [at(toadstools(), 0, 0, 0.42)], [at(boulder("stone"), 0, 0, 0.4), flat(puff(-4, -14, 8, 4, 6), "moss")]),
)
