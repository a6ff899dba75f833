"""nation/: the flags that a player can show, in the papers of the theatre."""

from kit.paper import Piece, cut, flat, line, within
from kit.picture import boxed
from kit.shapes import circle, rect, star, twinkle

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


def five_stars():
    small = [flat(star(x, y, 5, inner=0.42, corner=0.3), "gold") for x, y in [(47, 14), (55, 23), (55, 35), (47, 44)]]
    return [bands("red"), flat(star(27, 28, 14, inner=0.42, corner=0.5), "gold"), small]


def crescent():
    moon = [flat(circle(48, 45, 21), "cream"), flat(circle(54, 45, 17), "red")]
    return [bands("red"), moon, flat(star(76, 45, 11, inner=0.42, angle=180, corner=0.5), "cream")]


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
}


def pictures():
    for name, design in FLAGS.items():
        yield f"nation/{name}", boxed(cut([Piece(CLOTH, "stone", 3, 0), within(CLOTH, design)]), 128, 96)
