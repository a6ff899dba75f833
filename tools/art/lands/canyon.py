"""The canyon: red walls in layers, so high that little is left of the sky, and a green river far below."""

from kit.landscape import boulder, sheet, sky, skyline
from kit.palette import edge, lighter, mix
from kit.paper import Piece, at, flat, line, within
from kit.shapes import circle, num, place, poly, rect, smooth, strip
from kit.picture import Picture
from lands.land import Land, apart, placed
from lands.props import gate
from pictures import buildings

SKY = (mix("gem", "mist", 0.35), mix("gem", "mist", 0.6), "mist", lighter("mist", 0.4), lighter("mist", 0.75), "cream")
ROCKS = (mix("clay", "cream", 0.34), mix("clay", "flame", 0.3), mix("clay", "red", 0.22))


def layered(path, color, top, bottom, step=46):
    """A wall of rock: bands of darker and lighter stone, and light on its upper rim."""
    bands = [
        flat(rect(-3400, y, 8200, step * (0.3 + i * 7 % 5 * 0.08)), edge(color) if i % 2 else "cream", 0.32 if i % 2 else 0.2)
        for i, y in enumerate(range(round(top), round(bottom), step))
    ]
    return [sheet(path, color), within(path, bands)]


def mesa(x, top, half, foot):
    """The outline of a table mountain with steps at both sides."""
    steps = [(half, 0), (half + 10, 70), (half + 40, 84), (half + 52, 170), (half + 96, 190), (half + 112, foot - top)]
    return poly([(x - out, top + down, 7) for out, down in steps[::-1]] + [(x + out, top + down, 7) for out, down in steps], 6)


def butte(color=ROCKS[1]):
    """A tower of rock, 200 high."""
    path = poly([(-74, 0), (-58, -60), (-44, -70), (-40, -150), (-30, -196), (24, -202), (36, -160), (42, -76), (60, -62), (78, 0)], 6)
    bands = [flat(rect(-90, y, 180, 12), edge(color), 0.36) for y in (-176, -136, -96, -44)] + [
        flat(rect(-90, y, 180, 8), "cream", 0.22) for y in (-156, -70, -22)
    ]
    return [Piece(path, color, 3, 5), within(path, [bands, flat(rect(8, -210, 100, 220), "ink", 0.1)])]


def arch():
    """A natural bridge one can walk under."""
    color = ROCKS[2]
    path = "M-130 0L-116 -96C-110 -150 -60 -168 0 -166C70 -166 118 -150 122 -92L134 0H70C74 -60 60 -104 0 -104C-52 -104 -70 -60 -66 0Z"
    bands = [flat(rect(-140, y, 280, 10), edge(color), 0.36) for y in (-150, -120, -84, -40)] + [
        flat(rect(-140, y, 280, 8), "cream", 0.2) for y in (-134, -62, -18)
    ]
    return [Piece(path, color, 3, 5), within(path, bands)]


def cactus():
    """A saguaro, 100 high."""
    arms = [line("M0 -34H-24V-62M0 -44H22V-78", "pine", 13), line("M0 0V-92", "pine", 18)]
    return [
        line("M0 4V-88M0 -30H-24V-58M0 -40H22V-74", edge("pine"), 17),
        arms,
        line("M-4 -4V-90M-27 -40V-60M19 -50V-76", "sage", 2.6, 0.8),
        flat(circle(0, -101, 5) + circle(22, -86, 4), "red"),
    ]


def agave():
    blades = [strip((0, 0), end, 11, 2) for end in ((-34, -18), (-24, -36), (-8, -46), (10, -46), (26, -34), (36, -16))]
    return [Piece(blade, "moss" if i % 2 else "sage", 2, 2.5) for i, blade in enumerate(blades)]


def rope_bridge(width):
    """Hangs between two towers of rock."""
    rope = f"M{-width} -150Q0 -96 {width} -150"
    posts = "".join(f"M{x} {num(-123 - 27 * (x / width) ** 2 - 22)}v22" for x in range(-width + 24, width, 32))
    return [
        [at(butte(), side * (width + 40), 0, 0.92, side > 0) for side in (-1, 1)],
        line(rope, edge("wood"), 11),
        line(rope, "wood", 8),
        line(rope, "bark", 8, 0.6, "0.1 16"),
        line(posts, "bark", 3),
        line(f"M{-width} -176Q0 -118 {width} -176", "bark", 3),
    ]


def vulture():
    return [
        at(boulder("stone"), 0, 0, 1.1),
        Piece("M-10 -42C-16 -66 -2 -82 12 -78C22 -74 22 -56 16 -42Z", "ink", 2, 2),
        Piece(circle(14, -84, 7), "cheek", 1.5, 0),
        flat("M19 -86L30 -80L20 -79Z", "gold"),
        flat(circle(16, -86, 1.6), "ink"),
        Piece("M0 -72Q8 -66 20 -74L16 -80H2Z", "cream", 1.5, 0),
    ]


def tumbleweed():
    """It rolls round 0 0."""
    rings = "".join(circle(x, y, r, r * 0.8) for x, y, r in ((0, 0, 30), (-6, 4, 22), (8, -6, 20), (2, 8, 16), (-8, -8, 14)))
    return [flat(circle(0, 0, 29), "tan", 0.5), line(rings, "wood", 3), line("M-26 -8L20 20M-10 26L18 -24M-28 10L28 -4", "bark", 2.6)]


def rails():
    """Makes a bridge of the road where it meets the river."""
    return [
        [Piece(rect(x, -52 + y, 9, 40, 2), "wood", 2, 2) for y in (0, 34, 68)] + [Piece(strip((x + 4, -44), (x + 4, 62), 7), "tan", 2, 2)]
        for x in (-84, 74)
    ]


def far(land, width, y, sun_x, beyond):
    """Table mountains, and higher walls at both sides."""
    pale = [
        mesa(x, y - up, half, y + 60)
        for x, up, half in (
            (width * 0.3, 250, 66),
            (width * 0.93, 300, 60),
            (-300, 330, 110),
            (width + 420, 270, 130),
            (-860, 250, 90),
            (width + 900, 340, 100),
            (-1350, 300, 100),
            (width + 1330, 260, 90),
        )
    ]
    walls = [
        mesa(x, y - up, half, y + 70)
        for x, up, half in (
            (-40, 380, 74),
            (-520, 470, 190),
            (-1120, 350, 150),
            (width + 60, 330, 70),
            (width + 610, 480, 210),
            (width + 1190, 380, 160),
            (-1640, 430, 120),
            (width + 1640, 450, 120),
        )
    ]
    birds = line(
        "".join(
            f"M{x - 22} {up - 9}Q{x - 10} {up - 16} {x} {up}Q{x + 10} {up - 16} {x + 22} {up - 9}"
            for x, up in ((250, y - 400), (330, y - 372), (width - 330, y - 420))
        ),
        "ink",
        5,
    )
    return [
        [sky(land.sky, width, y + 80, width / 2, y - 320, 0.85, beyond), birds],
        [[layered(path, ROCKS[0], y - 340, y + 80) for path in pale], [layered(path, ROCKS[1], y - 480, y + 80, 54) for path in walls]],
        [
            layered(
                skyline([y + down for down in (-50, -14, 6, 10, -4, -20, -54)], width, y + 260, beyond), land.sheets[2], y - 50, y + 130, 40
            )
        ],
    ]


def printed(land, index, top):
    """The rim of each terrace shows its layers; a river runs over the third."""
    heights = [top + dip for dip in land.relief[index]]
    rim = skyline(heights, 1080, 0, 1340).split("V")[0]
    color = land.sheets[3 + index]
    ledge = [
        line(rim, paper, thick, 0.5, tf=place(0, down))
        for down, thick, paper in ((13, 13, edge(color)), (30, 9, lighter(color, 0.4)), (48, 16, edge(color)), (70, 6, lighter(color, 0.4)))
    ]
    if index != 2:
        return ledge
    banks = [(x, top + 208 + (i * 31 + 7) % 44) for i, x in enumerate(range(-1400, 2500, 170))]
    water = smooth(banks, False)
    return [
        ledge,
        line(water, edge(color), 98, 0.6),
        line(water, "parch", 88),
        line(water, "gem", 74),
        line(water, "cream", 4, 0.7, "46 70", place(0, -14)),
        line(water, "cream", 4, 0.5, "30 90", place(30, 14)),
    ]


PLACES = (
    [at(butte(), 0, 0), at(cactus(), 92, 10, 0.8)],
    [at(arch(), 0, 0, 0.9)],
    [at(buildings.mine(1), 0, 0, 0.9)],
    [at(butte(ROCKS[2]), -40, 0, 1.1), at(butte(), 70, 12, 0.7)],
)
FINDS = (vulture(), rope_bridge(170), [at(agave(), -50, 0), at(vulture(), 20, 8)], [at(cactus(), -40, 0, 1.2), at(agave(), 30, 10)])
LANDMARKS = (
    [gate(6), (butte(), 960, 870, 0.8), (cactus(), 90, 870, 0.8)],
    [(arch(), 880, 1100, 1.15), (butte(ROCKS[2]), 120, 1090, 0.9)],
    [(rails(), 668, 1352, 1), (cactus(), 880, 1340, 1.3), (agave(), 950, 1350, 1), (cactus(), 120, 1330, 1.2)],
    [(butte(ROCKS[2]), 170, 1690, 1.3), (agave(), 300, 1700, 1.4), (cactus(), 930, 1700, 1.9)],
)

LAND = Land(
    sky=SKY,
    sheets=(
        *ROCKS[:2],
        mix("clay", "tan", 0.3),
        mix("clay", "tan", 0.55),
        mix("tan", "clay", 0.2),
        mix("clay", "tan", 0.4),
        mix("clay", "wood", 0.35),
    ),
    plants=(cactus(), boulder("clay"), agave(), butte(ROCKS[2]), agave()),
    places=PLACES,
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    far=far,
    life=(("weed", Picture(tumbleweed(), view=(-36, -36, 72, 72))),),
    printed=printed,
    trees=8,
    relief=((0, 30, 44, 30, -8), (-20, 30, 10, 40, -30), (10, 40, 20, 40, 0), (-40, 30, 40, 20, -50)),
    floor=(0, 1),
    small=([at(agave(), 0, 0, 0.36)], [at(cactus(), 0, 0, 0.3)], [at(boulder("clay"), -6, 0, 0.36), at(boulder(ROCKS[1]), 11, 3, 0.22)]),
)
