"""Building blocks of scenery: skies, hills, trees, roads and clouds. The foot of each object is at 0 0."""

import math

from kit.palette import edge, face, lighter, mix
from kit.paper import Dusk, Piece, at, flat, line, within
from kit.shapes import circle, num, place, poly, puff, rect, ridge, scallop, smooth, star, strip


# The sky and its rings, from the outside in, then the sun.
DAY = ("#A8CBC7", "#B6D3CC", "#C5DCD2", "#D5E4D8", "#E6ECDD", "#F6D98A")
EVENING = ("#E2BE8C", "#E8CB9C", "#EED8AE", "#F4E4C3", "#F8ECD2", "#E79A62")
WINTER = (
    lighter("slate", 0.2),
    lighter("slate", 0.32),
    lighter("slate", 0.44),
    lighter("slate", 0.58),
    lighter("slate", 0.72),
    face("cream"),
)
NIGHT = (edge("night"), face("night"), mix("night", "slate", 0.25), mix("night", "slate", 0.5), mix("night", "slate", 0.8), face("parch"))


def sky(colors, width, height, x, y, size=1, beyond=0):
    """Rings of paper around a sun at x, y."""
    rings = [Piece(circle(x, y, radius * size), color, 0, 7, shade=0.06) for radius, color in zip((560, 440, 325, 220, 118), colors[1:])]
    return [flat(rect(-beyond, 0, width + 2 * beyond, height), colors[0]), rings]


def sheet(path, color, top=0, bottom=0, depth=0.12):
    """One sheet of a landscape: a shadow on the sheet behind, a light lip, and a face that gets darker from top to bottom."""
    shade = [flat(path, "ink", 0.06, place(0, -up)) for up in (11, 7)]
    return [shade, flat(path, lighter(color, 0.45), tf=place(0, -3)), flat(path, color), bottom and Dusk(path, top, bottom, depth)]


def skyline(heights, width, bottom, beyond=0, left=(), right=()):
    """
    The outline of a hill with these heights at even steps; it runs 20 off both sides. Further out it has the heights left and right of it,
    counted outwards, and where those end swells like its own.
    """
    last = len(heights) - 1
    step = (width + 40) / last
    more = math.ceil(beyond / step)

    def height(index):
        out = -index if index < 0 else index - last
        given = left if index < 0 else right
        if out <= 0:
            return heights[index]
        if out <= len(given):
            return given[out - 1]
        swell = heights[abs((index + last) % (2 * last) - last)]
        return swell + (0, 14, -10, 6, -16)[out % 5]

    return ridge([(-20 + step * i, height(i)) for i in range(-more, last + more + 1)], bottom)


def hill(heights, color, width, bottom, beyond=0):
    """A sheet along a skyline."""
    return sheet(skyline(heights, width, bottom, beyond), color, min(heights), min(heights) + 300)


def mountains(peaks, color, width, bottom, snow=True, beyond=0):
    """A range through peaks from left to right."""
    if beyond:
        (first_x, first_y), (last_x, last_y) = peaks[0], peaks[-1]
        more = [(212 * i + i * 7 % 5 * 8, (46, -22, 30, -8, 52, 4)[(i - 1) % 6]) for i in range(1, int((beyond + first_x) // 222) + 1)]
        peaks = [(first_x - x, first_y + y) for x, y in more[::-1]] + peaks + [(last_x + x * 0.96, last_y + y) for x, y in more]
    points = [(-20 - beyond, bottom), (-20 - beyond, peaks[0][1] + peaks[0][0] + 20 + beyond)]
    for (x0, y0), (x1, y1) in zip(peaks, peaks[1:]):
        valley = (x0 + x1 + y1 - y0) / 2
        points += [(x0, y0, 8), (valley, y0 + valley - x0)]
    last_x, last_y = peaks[-1]
    end = width + 20 + beyond
    points += [(last_x, last_y, 8), (end, last_y + end - last_x), (end, bottom)]
    caps = [flat("M0 3L48 48L26 42L8 62L-12 42L-30 56L-46 46Z", "cream", 0.9, place(x, y)) for x, y in peaks]
    top = min(y for _, y in peaks)
    return [sheet(poly(points, 6), color, top + 50, top + 340), snow and caps]


def cloud(x, y, width, color="cream"):
    """A cloud hanging from the top of the picture on two threads."""
    scale = width / 150
    shape = "M-70 0a20 20 0 0 1 8 -36a30 30 0 0 1 50 -20a26 26 0 0 1 46 10a23 23 0 0 1 34 46z"
    return [
        line(f"M{num(x-24*scale)} {num(y-40*scale)}V0M{num(x+34*scale)} {num(y-40*scale)}V0", "cream", 2, 0.8),
        Piece(shape, color, 3.5, 8, place(x, y, scale), shade=0.12),
    ]


def bird(x, y, scale=1, color="slate"):
    return line("M-14 -5Q-6 -10 0 0Q6 -10 14 -5", color, 4, tf=place(x, y, scale))


def fir(color="pine", snow=False):
    """A fir, 100 high."""
    parts = [flat(rect(-4, -12, 8, 13, 1), "bark")]
    for hem, tip, half, moons in ((-10, -52, 28, 5), (-34, -78, 22, 4), (-60, -100, 16, 3)):
        parts += [
            Piece(f"M0 {tip}L{half} {hem}{scallop(half,-half,moons,3.5)}Z", color, 2, 3.5),
            flat(f"M0 {tip}V{hem+2}L{-half} {hem}Z", "cream", 0.75 if snow else 0.16),
        ]
    return parts


def tree(color="moss"):
    """A round tree, 100 high."""
    crown = smooth([(0, -100), (25, -88), (35, -62), (22, -37), (0, -31), (-22, -37), (-35, -62), (-25, -88)])
    return [
        flat(rect(-5, -45, 10, 46, 1.5), "bark"),
        Piece(crown, color, 3, 4.5),
        flat("M0 -100C-16 -100 -35 -82 -35 -62C-35 -42 -16 -31 0 -31Z", "cream", 0.16),
        line("M0 -32V-66M0 -46L13 -62M0 -40L-13 -54", edge(color), 2.4),
    ]


def dead_tree():
    return [
        Piece(strip((0, -6), (2, -86), 13, 5), "bark", 0, 2),
        [
            Piece(strip(start, end, 7, 3), "bark", 0, 0)
            for start, end in (((0, -34), (-26, -62)), ((1, -48), (26, -76)), ((-18, -54), (-16, -78)), ((16, -65), (34, -62)))
        ],
    ]


def bush(color="moss"):
    return [Piece(puff(0, -18, 28, 15, 7), color, 3, 4), flat(circle(-12, -22, 3) + circle(6, -27, 3) + circle(14, -14, 3), "red")]


def boulder(color="rock"):
    return [
        Piece(poly([(-36, 0), (-30, -24), (-11, -40), (10, -34), (27, -20), (36, 0)], 5), color, 0, 3),
        flat(poly([(-36, 0), (-30, -24), (-11, -40), (-4, -20), (-14, 0)], 4), "cream", 0.25),
    ]


def grove(*spots):
    """Plants at x, y with a height, drawn from the back to the front."""
    return [at(plant, x, y, height / 100) for plant, x, y, height in sorted(spots, key=lambda spot: spot[2])]


def treeline(plants, y, width, step=62, beyond=0):
    """A row of trees across the picture, of uneven heights."""
    more = math.ceil(beyond / step)
    return grove(
        *(
            (plants[i % len(plants)], i * step + i * 17 % 23 - 10, y + i * 7 % 3 * 6, (96, 124, 84, 112, 100)[i % 5])
            for i in range(-more, width // step + 2 + more)
        )
    )


def rungs(points, far, near):
    """The joints between the planks along a centre line."""
    path, down = "", 0
    for (x0, y0), (x1, y1) in zip(points, points[1:]):
        length = math.dist((x0, y0), (x1, y1))
        across, along = (y1 - y0) / length, (x1 - x0) / length
        while down < length:
            share = down / length
            width = far + (near - far) * (y0 + (y1 - y0) * share - points[0][1]) / (points[-1][1] - points[0][1])
            x, y = x0 + (x1 - x0) * share, y0 + (y1 - y0) * share
            path += f"M{num(x - across * width)} {num(y + along * width * 0.4)}L{num(x + across * width)} {num(y - along * width * 0.4)}"
            down += width / 5
        down -= length
    return path


def lane(points, far, near, color="parch", planks=False):
    """A road along a centre line, growing from one width to another: stitched, or laid with planks."""
    halves = [(far + (near - far) * i / (len(points) - 1)) / 2 for i in range(len(points))]
    left = smooth([(x - half, y) for (x, y), half in zip(points, halves)], False)
    right = smooth([(x + half, y) for (x, y), half in zip(points, halves)][::-1], False)
    outline, middle = f"{left}L{right[1:]}Z", smooth(points, False)
    return [
        line(left + right, edge(color), 7),
        flat(outline, color),
        within(outline, line(rungs(points, far, near), edge(color), 4, 0.8)) if planks else line(middle, edge(color), 4, 0.6, "12 14"),
    ]


def grass(spots, color, flowers=True):
    """Tufts of grass, every other one with a flower next to it."""
    parts = [line("M-7 -8q3 5 5 8m2 -12v12m7 -8q-3 5 -5 8", color, 3, tf=place(x, y)) for x, y in spots]
    for index, (x, y) in enumerate(spots[::2] if flowers else []):
        parts += [
            flat(star(0, 0, 7, 5, 0.62), ("cream", "red", "cream", "gold")[index % 4], tf=place(x + 18, y - 6)),
            flat(circle(x + 18, y - 6, 2), edge("gold")),
        ]
    return parts


def scatter(count, left, top, width, height):
    """Positions that look random but keep their distance. Always returns the same ones."""
    return [(round(left + width * ((0.5 + i * 0.7549) % 1)), round(top + height * ((0.5 + i * 0.5698) % 1))) for i in range(count)]


def waves(y, color, width, bottom, phase=0, beyond=0):
    """A sheet of water whose upper edge is a row of half-moons."""
    moons = (width + 160) // 88
    moon = (width + 160) / moons
    more = math.ceil(beyond / moon)
    start = num(-60 - phase - more * moon)
    return sheet(f"M{start} {y}" + scallop(0, moon * (moons + 2 * more), moons + 2 * more, 12) + f"V{bottom}H{start}Z", color)
