"""The frozen harbour: ships caught in blue ice, a lighthouse, and mountains that float."""

from kit.landscape import cloud, sheet, sky, skyline
from kit.palette import edge, mix
from kit.paper import Piece, at, flat, line
from kit.shapes import circle, num, poly, puff, rect, strip
from kit.picture import Picture
from lands.land import Land, along, apart, placed
from lands.props import gate
from pictures import buildings, curios

SKY = (mix("slate", "night", 0.25), "slate", mix("slate", "teal", 0.45), mix("teal", "steel", 0.4), mix("steel", "cream", 0.4), "cream")
ICE, DEEP = mix("steel", "gem", 0.22), mix("gem", "slate", 0.35)


def iceberg(width, height, lean=0.2):
    """Sharp, and lighter where the sun strikes it."""
    outline = [
        (-width, 0),
        (-width * 0.8, -height * 0.42),
        (-width * 0.4, -height * 0.56),
        (width * (lean - 0.2), -height),
        (width * lean, -height * 0.9),
        (width * 0.5, -height * 0.5),
        (width * 0.84, -height * 0.36),
        (width, 0),
    ]
    light = [
        (-width, 0),
        (-width * 0.8, -height * 0.42),
        (-width * 0.4, -height * 0.56),
        (width * (lean - 0.2), -height),
        (width * (lean - 0.3), -height * 0.5),
        (-width * 0.1, 0),
    ]
    return [
        Piece(poly(outline, 3), mix("steel", "mist", 0.4), 3, 4),
        flat(poly(light, 3), "cream", 0.65),
        line(f"M{num(width * .3)} {num(-height * .5)}L{num(width * .42)} {num(-height * .2)}", edge("steel"), 3, 0.6),
    ]


def frozen_ship(color="red"):
    """Three masts, furled sails, and ice up to the rail."""
    rigging = "M-92 -30L-52 -148L0 -190L52 -150L104 -30M-52 -148L-20 -30M0 -190L-30 -30M0 -190L30 -30M52 -150L30 -30"
    masts = [
        [
            Piece(rect(x - 3, -height, 6, height - 26, 1), "bark", 0, 0),
            Piece(strip((x - span, -height * 0.72), (x + span, -height * 0.72), 11), "cream", 2, 2.5),
            Piece(strip((x - span * 0.7, -height * 0.46), (x + span * 0.7, -height * 0.46), 10), "parch", 2, 2.5),
        ]
        for x, height, span in ((-52, 150, 27), (0, 194, 34), (52, 152, 27))
    ]
    floes = [
        Piece(poly([(x - 34, 16), (x - 18, y), (x + 14, y - 4), (x + 34, 16)], 4), "cream", 3, 3) for x, y in ((-70, -6), (-8, 2), (64, -8))
    ]
    return [
        flat(circle(0, 12, 150, 26), DEEP, 0.8),
        line(rigging, "bark", 2, 0.6),
        masts,
        buildings.pennant(0, -190, color),
        Piece("M-104 -34H-70V-24H64V-44H112C108 -8 86 14 60 16H-62C-84 12 -98 -8 -104 -34Z", "wood", 3, 0),
        line("M-88 -14H98", color, 7),
        flat("".join(rect(x, -8, 9, 9, 1) for x in range(-56, 60, 22)), "gold"),
        floes,
    ]


def crane():
    """Lifts a crate from the quay."""
    return [
        line("M0 0V-120M-22 0L0 -60L22 0", "bark", 8),
        line("M-20 -96L92 -136M0 -120L40 -117", "wood", 8),
        line("M90 -134V-66", "bark", 3),
        Piece(rect(72, -66, 36, 30, 2), "tan", 2.5, 3),
        line("M74 -64L106 -38M106 -64L74 -38", "wood", 3),
        Piece(circle(-20, -96, 13), "rock", 2, 3),
    ]


def warehouse(color="red"):
    return [
        buildings.wall(0, 0, 128, 66, color, 0),
        line("".join(f"M{x} -64V-2" for x in range(-54, 60, 12)), edge(color), 2, 0.5),
        Piece(poly([(-74, -62), (0, -114), (74, -62)], 3), "cream", 3, 4),
        Piece(poly([(-44, -62), (0, -94), (44, -62)], 2), color, 0, 0),
        flat(rect(-20, -42, 40, 42, 2), "bark"),
        line("M0 -42V0M-20 -21H20", "tan", 3),
        flat(circle(0, -74, 7), "gold"),
    ]


def seals():
    return [
        [
            Piece(
                f"M{x - 34 * s} {y}C{x - 30 * s} {y - 18} {x} {y - 20} {x + 14 * s} {y - 34}C{x + 20 * s} {y - 46} {x + 40 * s} {y - 42} {x + 36 * s} {y - 28}C{x + 34 * s} {y - 12} {x + 24 * s} {y} {x + 6 * s} {y}L{x - 46 * s} {y - 10}Z",
                color,
                2,
                3,
            ),
            flat(circle(x + 28 * s, y - 33, 2) + circle(x + 36 * s, y - 28, 2.6), "ink"),
        ]
        for x, y, s, color in ((-34, 0, 1, "rock"), (44, 14, -1, "slate"))
    ]


def penned_boat():
    return [
        flat(circle(0, 10, 74, 12), DEEP, 0.7),
        at(curios.boulder("stone"), -60, 8, 0.4),
        Piece("M-56 -20Q0 -8 56 -20C48 4 36 10 24 10H-24C-36 10 -48 4 -56 -20Z", "gold", 2.5, 0),
        line("M-44 -8H44", "red", 4),
        Piece("M-50 -20Q0 -36 50 -20Q0 -8 -50 -20Z", "cream", 0, 0),
    ]


def bollards():
    rope = line("M-40 -20Q-14 4 10 -20T60 -20", "tan", 5)
    return [
        [Piece(rect(x - 9, -34, 18, 34, 4), "bark", 2, 2), Piece(rect(x - 13, -40, 26, 10, 4), "cream", 2, 2)] for x in (-40, 10, 60)
    ] + [rope]


def gull():
    return [
        Piece("M-6 0L-58 -34Q-34 -36 0 -12Q34 -36 58 -34L8 0Z", "cream", 2, 0),
        flat("M-58 -34Q-46 -35 -36 -32L-42 -25Z", "ink"),
        flat("M58 -34Q46 -35 36 -32L42 -25Z", "ink"),
        Piece("M-30 6Q-4 -14 30 -6Q6 14 -30 6Z", "cream", 2, 0),
        flat("M29 -8L42 -3L28 -2Z", "gold"),
        flat(circle(21, -6, 1.8), "ink"),
    ]


def cracks(index, top):
    """Plates of ice, each with a rim that catches the light."""
    path = ""
    for row in range(5):
        y = top + 40 + row * 64
        for i, x in enumerate(range(-1380, 2460, 190)):
            shift = row % 2 * 95 + (i * 37 + row * 23) % 50
            path += f"M{x + shift} {y + i * 13 % 24}l84 {i * 29 % 34 - 17}l106 {17 - i * 29 % 34}m-106 {i * 29 % 34 - 17}l-18 58"
    return path


def far(land, width, y, sun_x, beyond):
    """Open water behind the ice, and bergs that drift there."""
    bergs = [
        at(iceberg(w, h, lean), x, y - 20, 1, flip)
        for x, w, h, lean, flip in (
            (-1240, 160, 210, 0.1, False),
            (-820, 230, 300, 0.3, False),
            (-330, 150, 170, 0.1, True),
            (110, 120, 230, 0.2, False),
            (width * 0.9, 150, 270, 0.1, True),
            (width + 330, 120, 150, 0.3, False),
            (width + 720, 260, 330, 0.1, True),
            (width + 1180, 170, 190, 0.3, False),
            (-1600, 150, 240, 0.2, True),
            (width + 1560, 190, 260, 0.2, False),
        )
    ]
    sea = sheet(skyline([y - 66] * 7, width, y + 70, beyond), mix("slate", "night", 0.35))
    small = [at(iceberg(46 + i * 7 % 30, 50 + i * 19 % 44), x + i * 43 % 110, y - 4, 1, i % 2) for i, x in along(330, width, beyond)]
    swell = line(
        "".join(f"M{x + i * 37 % 60} {y - 44 + i % 3 * 14}h{50 + i * 17 % 40}" for i, x in along(170, width, beyond)), "cream", 3.5, 0.5
    )
    gulls = line(
        "".join(
            f"M{x - 20} {up - 8}Q{x - 9} {up - 15} {x} {up}Q{x + 9} {up - 15} {x + 20} {up - 8}"
            for x, up in ((230, y - 410), (300, y - 380), (width - 300, y - 430), (-500, y - 400), (-570, y - 430), (width + 420, y - 420))
        ),
        "cream",
        4.5,
    )
    return [
        [
            sky(land.sky, width, y + 80, sun_x - 220, y - 250, 0.75, beyond),
            gulls,
            [
                cloud(x, y - up, size, "mist")
                for x, up, size in ((width * 0.12, 350, 120), (-700, 390, 170), (width + 300, 390, 190), (width + 900, 360, 140))
            ],
        ],
        [bergs, sea, swell],
        [small, sheet(skyline([y + down for down in (-6, 0, 4, -2, 4, 0, -4)], width, y + 260, beyond), land.sheets[2])],
    ]


def printed(land, index, top):
    """Three hills are ice; the last is the snowed-up quay."""
    if index not in land.wet:
        return line(
            "".join(f"M{x} {top + 60 + i * 41 % 300}h{60 + i * 13 % 50}" for i, x in enumerate(range(-1300, 2400, 96))), "steel", 5, 0.7
        )
    leads = [
        flat(poly([(x - 90, y), (x - 40, y - 16), (x + 50, y - 12), (x + 100, y + 4), (x + 30, y + 18), (x - 50, y + 14)], 8), DEEP, 0.8)
        for i, (x, y) in enumerate((-1250 + i * 287 + i * i * 17 % 120, top + 110 + i * 83 % 130) for i in range(13))
    ]
    return [line(cracks(index, top), "cream", 4.5, 0.6), leads]


PLACES = (
    [at(iceberg(70, 100), 0, 0), at(iceberg(40, 50), 90, 10)],
    [at(frozen_ship(), 0, 0, 0.8)],
    [at(frozen_ship("gold"), 0, 0, 0.8)],
    [at(warehouse("slate"), -50, 0), at(warehouse(), 84, 14)],
)
FINDS = (curios.whale(), seals(), [at(curios.igloo(), 0, 0)], [at(crane(), 0, 0, 1.1), at(bollards(), 150, 16, 0.8)])
LANDMARKS = (
    [gate(9), (curios.lighthouse(), 960, 850, 1.1), (penned_boat(), 110, 850, 0.8)],
    [(frozen_ship("gold"), 880, 1090, 1.05), (seals(), 150, 1080, 0.9)],
    [(frozen_ship(), 170, 1400, 1.0), (penned_boat(), 880, 1390, 1.1)],
    [(warehouse(), 160, 1690, 1.5), (bollards(), 870, 1700, 1.2), (crane(), 960, 1690, 1.5)],
)

LAND = Land(
    sky=SKY,
    sheets=("slate", "steel", ICE, ICE, mix(ICE, "mist", 0.4), ICE, mix("mist", "cream", 0.4)),
    plants=(iceberg(34, 60), bollards(), iceberg(40, 44, 0.1)),
    places=PLACES,
    things=placed(
        LANDMARKS,
        apart(
            (PLACES[0], PLACES[1], PLACES[2], PLACES[3]),
            FINDS,
            ([at(frozen_ship("slate"), 0, 0, 0.7)], PLACES[0], PLACES[1], [at(warehouse("gold"), 0, 0), at(warehouse("slate"), 140, 10)]),
        ),
    ),
    life=(("gull", Picture(gull())),),
    road="cream",
    far=far,
    printed=printed,
    wet=(0, 1, 2),
    afloat=(iceberg(36, 44), iceberg(30, 66, 0.1)),
    trees=6,
    relief=((6, 0, 8, 0, 6), (0, 10, 4, 10, 0), (6, 0, 10, 4, 8), (30, 10, 14, 8, 30)),
    field=mix(ICE, "mist", 0.4),
    water=(mix(DEEP, "slate", 0.35), "cream"),
    floor=(0, 1),
    small=(
        [line("M0 0l-14 -6M0 0l12 -8M0 0l3 9M-14 -6l-5 5M12 -8l7 2", "cream", 3)],
        [at(iceberg(34, 44), 0, 0, 0.36)],
        [Piece(puff(0, -5, 18, 7, 7), "cream", 2, 2)],
    ),
)
