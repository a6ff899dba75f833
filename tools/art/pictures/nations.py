"""nation/: the flags that a player can show, in the papers of the theatre.

Add none of a country whose existence is disputed, and none that bears holy words.
"""

from kit.palette import lighter, mix
from kit.paper import Piece, at, cut, flat, line, mirrored, moved, within
from kit.picture import boxed
from kit.shapes import circle, leaf, pair, polar, rect, star, strip, turn, twinkle

LEFT, TOP, WIDTH, HEIGHT = 6, 5, 116, 80
CLOTH = rect(LEFT, TOP, WIDTH, HEIGHT, 7)


def bands(*colors):
    height = HEIGHT / len(colors)
    return [flat(rect(LEFT, TOP + place * height, WIDTH, HEIGHT), color) for place, color in enumerate(colors)]


def pales(*colors):
    width = WIDTH / len(colors)
    return [flat(rect(LEFT + place * width, TOP, WIDTH, HEIGHT), color) for place, color in enumerate(colors)]


def crosses():
    saltire, cross = "M6 5L122 85M122 5L6 85", "M64 5V85M6 45H122"
    return [bands("night"), line(saltire, "cream", 15), line(saltire, "red", 5), line(cross, "cream", 25), line(cross, "red", 14)]


def five_pointed(x, y, radius, angle=-90, corner=0):
    return star(x, y, radius, inner=0.42, angle=angle, corner=corner)


def five_stars():
    small = [flat(five_pointed(x, y, 5, corner=0.3), "gold") for x, y in [(47, 14), (55, 23), (55, 35), (47, 44)]]
    return [bands("red"), flat(five_pointed(27, 28, 14, corner=0.5), "gold"), small]


def crescent():
    moon = [flat(circle(48, 45, 21), "cream"), flat(circle(54, 45, 17), "red")]
    return [bands("red"), moon, flat(five_pointed(76, 45, 11, 180, 0.5), "cream")]


def in_middle(drawing, scale):
    """A sign drawn round 0 0."""
    return at(drawing, 64, 45, scale)


def two_forces():
    """Two forces in a circle, between heaven, earth, water and fire."""
    bars = "M-6 -26H6M-6 -22H6M-6 -18H6M-6 18H6M-6 22H6M-6 26H6"
    circle_of_two = [flat(circle(0, 0, 12), "red"), flat("M0 -12A12 12 0 0 0 0 12A6 6 0 0 0 0 0A6 6 0 0 1 0 -12Z", "night")]
    heaven_and_earth = [line(bars, width=2), line("M0 16V28", "cream", 1.3), circle_of_two]
    fire_and_water = [line(bars, width=2), line("M0 -23.4V-20.6M0 16V20.4M0 23.6V28", "cream", 1.3)]
    return [bands("cream"), in_middle([moved(fire_and_water, turn(-123.7, 0, 0)), moved(heaven_and_earth, turn(-56.3, 0, 0))], 1.6)]


def wheel():
    spokes = "".join(f"M64 45L{pair(polar(64, 45, 9.5, angle))}" for angle in range(0, 360, 15))
    return [bands(mix("gold", "red", 0.35), "cream", "moss"), line(circle(64, 45, 10), "night", 2), line(spokes, "night", 0.8)]


def gold_eagle():
    wing = "M6 -26C22 -40 40 -34 42 -20L38 34L31 22L27 36L21 22L17 30L10 12Z"
    eagle = [
        mirrored(flat(wing, "gold")),
        flat("M-8 -34C-8 -50 10 -52 12 -38L12 -24H-10Z", "gold"),
        flat("M-7 -42L-18 -37L-7 -34Z", "gold"),
        flat("M-14 -26H14L16 6Q12 26 0 32Q-12 26 -16 6Z", "gold"),
        flat("M-9 -16H9V4Q8 14 0 18Q-8 14 -9 4Z", "cream"),
        flat("M-9 -16H-3V16Q-9 12 -9 4Z", "red"),
        flat("M9 -16H3V16Q9 12 9 4Z", "ink"),
        flat("M-20 36H20L16 44H-16Z", "gold"),
    ]
    return [bands("red", "cream", "ink"), in_middle(eagle, 0.26)]


def eagle_on_cactus():
    """It looks to the left, with its wings up and a snake in its beak."""
    feathers = [
        leaf(6, 0, length, angle, 0.3) for length, angle in ((44, -12), (50, -30), (54, -48), (54, -66), (48, -84), (42, -122), (42, -142))
    ]
    eagle = [
        line("M-40 10A41 41 0 0 0 40 10", "moss", 8),
        flat(circle(-13, 36, 9, 8) + circle(13, 36, 9, 8) + rect(-7, 28, 14, 22, 4), "pine"),
        [flat(feather, "wood") for feather in feathers],
        flat(leaf(6, 10, 34, 40, 0.4), "wood"),
        flat(circle(2, 6, 13, 20) + circle(-11, -18, 10) + strip((-10, -16), (2, 0), 15), "bark"),
        line("M-24 -16C-36 -8 -20 0 -28 8C-32 14 -24 20 -18 14", "pine", 4.5),
        flat("M-18 -25L-32 -17L-19 -12Z", "gold"),
        line("M-4 24V30M8 24V30", "gold", 4),
    ]
    return [pales("pine", "cream", "red"), in_middle(eagle, 0.38)]


def stars_and_stripes():
    height, width = HEIGHT * 7 / 13, WIDTH * 0.4
    places = [(column, row) for row in range(1, 10) for column in range(1, 12) if (column + row) % 2 == 0]
    stars = "".join(five_pointed(LEFT + width * column / 12, TOP + height * row / 10, 2.5) for column, row in places)
    return [bands(*["red", "cream"] * 6, "red"), flat(rect(LEFT, TOP, width, height), "night"), flat(stars, "cream")]


def maple_leaf():
    half = "M-1 -98L0 -100L19 -65L37 -75L30 -17L54 -42L61 -28L89 -34L81 -3L92 3L45 43L50 60L4 54L5 100H-1Z"
    return [pales("red", "cream", "cream", "red"), in_middle(mirrored(flat(half, "red")), 0.27)]


def nordic(cloth, cross):
    return [bands(cloth), line("M43 5V85M6 45H122", cross, 16)]


def sun_and_three_stars():
    stars = "".join(five_pointed(x, y, 4, angle) for x, y, angle in ((13, 17, -60), (13, 73, 60), (62, 45, 0)))
    return [bands("night", "red"), flat("M6 5L75 45L6 85Z", "cream"), flat(star(31, 45, 14, rays=8, corner=0) + stars, "gold")]


def two_roads_that_meet():
    road = "M0 -3L62 45L0 93M62 45H130"
    return [
        bands("red", "night"),
        line(road, "cream", 27),
        line(road, "pine", 16),
        flat("M6 17L42 45L6 73Z", "gold"),
        flat("M6 25L32 45L6 65Z", "ink"),
    ]


def sun_of_may():
    sky = lighter("gem", 0.25)
    return [
        bands(sky, "cream", sky),
        flat(star(64, 45, 12, rays=16, inner=0.55, corner=0), "gold"),
        flat(circle(64, 45, 5), mix("gold", "clay", 0.4)),
    ]


FLAGS = {
    "realm": [bands("slate"), flat(twinkle(64, 45, 28), "gold")],
    "gb": crosses(),
    "cn": five_stars(),
    "de": bands("ink", "red", "gold"),
    "fr": pales("night", "cream", "red"),
    "jp": [bands("cream"), flat(circle(64, 45, 23), "red")],
    "br": [bands("pine"), flat("M64 14L112 45L64 76L16 45Z", "gold"), flat(circle(64, 45, 18), "night")],
    "es": bands("red", "gold", "gold", "red"),
    "th": bands("red", "cream", "night", "night", "cream", "red"),
    "tr": crescent(),
    "id": bands("red", "cream"),
    "pl": bands("cream", "red"),
    "kr": two_forces(),
    "in": wheel(),
    "ng": pales("pine", "cream", "pine"),
    "eg": gold_eagle(),
    "mx": eagle_on_cactus(),
    "us": stars_and_stripes(),
    "ca": maple_leaf(),
    "it": pales("pine", "cream", "red"),
    "nl": bands("red", "cream", "night"),
    "se": nordic("slate", "gold"),
    "vn": [bands("red"), flat(five_pointed(64, 47, 25), "gold")],
    "ph": sun_and_three_stars(),
    "bd": [bands("pine"), flat(circle(59, 45, 25), "red")],
    "za": two_roads_that_meet(),
    "ar": sun_of_may(),
    "co": bands("gold", "gold", "night", "red"),
}


def pictures():
    for name, design in FLAGS.items():
        yield f"nation/{name}", boxed(cut([Piece(CLOTH, "stone", 3, 0), within(CLOTH, design)]), 128, 96)
