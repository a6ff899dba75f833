"""ui/ and hud/: signs on buttons, ribbons, tabs, the guide's pointers, emblems and the theatre's curtains."""

import re

from kit.palette import edge, mix
from kit.paper import Piece, cut, flat, fold, folded, line, mirrored, moved, thread, within
from kit.picture import Picture, boxed, cropped, icon, shrunk, sticker
from kit.shapes import band, circle, hoop, leaf, num, place, polar, poly, rect, scallop, star, strip, turn, twinkle
from pictures import icons


def sign(parts):
    """A cream sign that lies on a coloured button and fills its box of 48."""
    return boxed(parts, 48)


def signs():
    cog = [flat(band(24, 25, 20, 12.5, -30, 270), "cream"), flat(poly([(22, -1), (38, 9), (22, 19)]), "cream")]
    return {
        "cross": line("M6 6L42 42M42 6L6 42", "cream", 12),
        "plus": line("M6 24H42M24 6V42", "cream", 12),
        "minus": line("M6 24H42", "cream", 12),
        "info": [flat(circle(24, 7, 6.5), "cream"), line("M24 23V42", "cream", 11)],
        "question": shrunk(icons.question_mark(), 24, 23, 0.92),
        "back": line("M22 7L6 24L22 41M8 24H43", "cream", 10),
        "spark": flat(twinkle(24, 24, 26), "cream"),
        "pause": flat(rect(7, 4, 13, 40, 4) + rect(28, 4, 13, 40, 4), "cream"),
        "play": flat(poly([(9, 1), (47, 24), (9, 47)], 5), "cream"),
        "fast": flat(poly([(1, 5), (27, 24), (1, 43)], 3) + poly([(24, 5), (50, 24), (24, 43)], 3), "cream"),
        "refresh": moved(cog, turn(20, 24, 25)),
        "auto": [cog, flat(poly([(19, 18), (32, 26), (19, 34)], 1), "cream")],
        "edit": flat(poly([(3, 45), (6, 31), (27, 10), (38, 21), (17, 42)]) + poly([(30, 7), (37, 0), (48, 11), (41, 18)]), "cream"),
        "copy": [line("M16 5H36a6 6 0 0 1 6 6V32", "cream", 6), flat(rect(4, 14, 29, 32, 5), "cream")],
        "trash": flat(rect(4, 7, 40, 7, 3) + rect(17, 1, 14, 8, 3) + poly([(8, 18), (40, 18), (36, 47), (12, 47)], 3), "cream"),
        "filter": flat(poly([(1, 4), (47, 4), (30, 26), (30, 47), (18, 40), (18, 26)], 3), "cream"),
    }


def grades():
    """How rare a hero is, as the letters that stand on the badge's paper."""

    def written(letters, color="cream"):
        room = min(34, 48 / len(letters))
        parts = []
        for place, letter in enumerate(letters):
            left, width = 24 + room * (place - len(letters) / 2) + 3, room - 6
            path = re.sub(r"([\d.]+) ([\d.]+)", lambda at: f"{num(left + float(at[1]) * width)} {num(6 + float(at[2]))}", LETTERS[letter])
            parts.append(line(path, color, 10 - 2 * len(letters)))
        return parts

    return {"C": written("C"), "B": written("B"), "A": written("A"), "S": written("S"), "SS": written("SS"), "SSR": written("SSR", "ink")}


# On a sheet of 1 x 36. Q bends a stroke.
LETTERS = {
    "A": "M0 36L.5 0L1 36M.2 24L.8 24",
    "B": "M.1 0L.1 36M.1 0L.5 0Q.9 0 .9 8.5Q.9 17 .5 17L.1 17M.5 17Q1 17 1 26.5Q1 36 .5 36L.1 36",
    "C": "M.95 7Q.8 0 .5 0Q0 0 0 18Q0 36 .5 36Q.8 36 .95 29",
    "R": "M.1 36L.1 0L.5 0Q1 0 1 9.5Q1 19 .5 19L.1 19M.5 19L1 36",
    "S": "M.95 6Q.8 0 .5 0Q0 0 0 8.5Q0 15 .5 17.5Q1 20 1 27.5Q1 36 .5 36Q.15 36 0 30",
}


def ribbon(color):
    """The band is 133 x 100: two borders of 55 and one stitch of 23 that repeats between them."""
    tail = poly([(37, 24), (-46, 24), (-29, 74), (-46, 124), (37, 124)], 3)
    ends = [Piece(tail, color, 4, 9), flat(tail, edge(color), 0.45), flat("M0 99H37V124Z", mix(edge(color), "ink", 0.5))]
    stitches = "".join(f"M{14+23*i} {y}h13" for i in range(5) for y in (10, 90))
    parts = [mirrored(ends, 66.5), Piece(rect(0, 0, 133, 100, 5), color, 5, 10), line(stitches, "cream" if color == "gold" else "gold", 3)]
    return Picture(parts, box=(0, 0, 133, 100), slices="x 55 55 23")


def tab(color, chosen):
    """An index tab of 133 x 96 under a panel. The chosen one reaches up over the panel's stitches and joins it."""
    if chosen:
        stitches = "M16 -14v13M16 9v13M16 32v13M16 55v10M19 74q3 5 9 6M37 80h13"
        parts = [
            within(rect(-2, 0, 137, 110), Piece(rect(0, -30, 133, 126, 20), color, 5, 10)),
            flat(rect(0, -22, 133, 40), color),
            mirrored(line(stitches, edge(color), 3), 66.5),
            line("M60 80h13", edge(color), 3),
        ]
    else:
        parts = within(rect(-2, 7, 137, 100), [Piece(rect(0, -30, 133, 114, 20), color, 5, 10), flat(rect(0, 0, 133, 15), "ink", 0.2)])
    return Picture(parts, box=(0, 0, 133, 96), slices="x 55 55 23")


def rating_star(color, lit):
    shape = star(36, 38, 35, 5, 0.52, -90, 4)
    return boxed([Piece(shape, color, 3.5, 5, shade=0.4), lit and fold(shape, 36, 0.35)], 72)


def finger():
    """A gloved hand whose fingertip is the upper left corner of the box."""
    glove = [
        Piece(strip((0, 12), (0, 80), 25, 29), "parch", 3, 0),
        Piece(strip((-34, 78), (-8, 112), 24, 30), "parch", 3, 0),
        Piece(rect(-16, 62, 84, 68, 26), "parch", 4, 0),
        [Piece(strip((x, y), (x, y + 22), 21), "parch", 0, 0) for x, y in ((22, 56), (41, 61), (58, 69))],
        line("M13 56V80M32 60V82M50 66V85", edge("parch"), 3.5),
        Piece(rect(-12, 120, 74, 26, 8), "red", 4, 4),
        flat(twinkle(25, 133, 9), "gold"),
    ]
    return boxed(cut([moved(glove, place(6, 4, 1, -28))], 5, 9), 128, 140)


def pointer(fingers, thumb, folds=""):
    """The mouse as a hand, for a desktop that shows it a third as large: with a dark rim, since it moves over all papers."""
    outlines = [*(strip(*finger, 13) for finger in fingers), strip(*thumb, 14, 16), rect(24, 46, 50, 36, 17)]
    return boxed(cut([[Piece(outline, "cream", 0, 0) for outline in outlines], bool(folds) and line(folds, "ink", 2.5)], 4, 0, "ink"), 96)


def open_hand():
    return pointer([((31, 54), (26, 24)), ((43, 50), (42, 14)), ((55, 50), (57, 15)), ((67, 54), (71, 26))], ((30, 72), (12, 52)))


def closed_hand():
    fingers = [((31, 54), (31, 42)), ((43, 50), (43, 37)), ((55, 50), (55, 37)), ((67, 54), (67, 43))]
    return pointer(fingers, ((32, 70), (22, 56)), "M37 41V56M49 38V56M61 41V56")


def laurel(x, y, radius, color, first=100, last=215):
    """A wreath, open at the top."""
    leaves = [
        Piece(leaf(*polar(x, y, radius, angle), radius * 0.42, angle + 90 + side), color, radius / 40, radius / 30)
        for angle in range(last, first - 1, -19)
        for side in (-34, 22)
    ]
    return mirrored(leaves, x)


def heater(x, y, size):
    """The outline of a shield round x, y."""
    points = [
        (0, -1, 0.1),
        (0.4, -0.84, 0.5),
        (0.9, -0.82, 0.1),
        (0.86, 0.45, 0.75),
        (0, 1.05, 0.1),
        (-0.86, 0.45, 0.75),
        (-0.9, -0.82, 0.1),
        (-0.4, -0.84, 0.5),
    ]
    return poly([(x + dx * size, y + dy * size, corner * size) for dx, dy, corner in points])


def win():
    banner = moved(
        [
            Piece(rect(-5, -200, 10, 250, 4), "wood", 0, 0),
            Piece(poly([(-5, -192), (-104, -186), (-80, -150), (-104, -114), (-5, -110)], 3), "red", 5, 6),
            Piece(circle(0, -204, 12), "gold", 3, 0),
        ],
        place(236, 262, 1, -30),
    )
    return boxed(
        cut(
            [
                mirrored(banner, 280),
                laurel(280, 228, 136, "moss"),
                Piece(heater(280, 232, 116), "gold", 6, 8),
                folded(heater(280, 232, 94), "red", 280, 0.2, 0),
                thread(heater(280, 232, 80)),
                folded(star(280, 230, 58, corner=4), "gold", 280, 0.35, 5, 7),
                shrunk(icons.crown(), 280, 84, 1.6),
            ],
            6,
            12,
        ),
        560,
        400,
    )


def loss():
    crack = "L292 150L266 196L296 238L270 282L284 320L280 380"
    shield = [
        Piece(heater(280, 232, 116), "rock", 6, 0),
        folded(heater(280, 232, 94), "slate", 280, 0.2, 0),
        thread(heater(280, 232, 80), "stone"),
        Piece(twinkle(280, 230, 58), "stone", 5, 7),
    ]
    halves = [moved(within(f"M280 90{crack}H{x}V90Z", cut(shield, 6, 10)), turn(tilt, 280, 360)) for x, tilt in ((140, -7), (420, 7))]
    torn = [
        Piece(rect(-5, -210, 10, 260, 4), "wood", 0, 0),
        Piece(poly([(5, -200), (104, -190), (76, -168), (96, -148), (60, -140), (72, -112), (5, -120)]), "stone", 5, 6),
    ]
    return boxed(
        [
            cut(moved(torn, place(330, 270, 1, 30)), 6, 10),
            cut(shrunk(icons.upright_sword("steel", "rock", "bark"), 176, 150, 2.3, -32), 2.4, 10),
            halves,
        ],
        560,
        400,
    )


def emblem():
    """The sign of the game: a castle on a little stage."""
    stage = circle(256, 256, 204)
    view = [
        flat(stage, "#A8CBC7"),
        [Piece(circle(256, 250, radius), color, 0, 6, shade=0.07) for radius, color in ((170, "#C5DCD2"), (126, "#F6D98A"))],
        Piece(circle(256, 560, 260, 190), "moss", 0, 0),
        sticker(icons.city(), 256, 272, 2.9),
        mirrored(
            [
                Piece("M40 40H190C180 160 130 250 84 290C110 330 116 380 110 440H40Z", "red", 5, 9),
                line("M150 90C140 170 110 240 76 286M106 110C102 180 90 240 68 284", edge("red"), 5),
                Piece(rect(44, 278, 54, 20, 10), "gold", 4, 5),
            ],
            256,
        ),
        Piece("M46 40H466V92" + scallop(466, 46, 7, 24) + "Z", "night", 5, 9),
        thread("M46 82" + scallop(46, 466, 7, 22), width=4),
    ]
    return boxed(
        [
            cut(Piece(circle(256, 252, 232), "gold", 8, 0), 12, 14),
            moved([within(stage, view), line(stage, edge("gold"), 6)], place(0, -4)),
            cut(folded(twinkle(256, 452, 52), "gold", 256, 0.35, 5), 7, 8),
        ],
        512,
    )


def valance(color="night", more=0):
    """Its moons are as wide as all columns of pages can be divided by, so those of neighbours meet. more: at each side for a wider screen."""
    left, right, moons = -120 * (1 + more), 1080 + 120 * (1 + more), 11 + 2 * more
    shape = f"M{left} -10H{right}V128" + scallop(right, left, moons, 26) + "Z"
    return [
        flat(shape, "ink", 0.1, place(0, 18)),
        Piece(shape, color, 5, 10, shade=0.16),
        line("".join(f"M{120*i+9} 123a51 21 0 0 0 102 0" for i in range(-1 - more, 10 + more)), "gold", 3, 0.9, "10 9"),
    ]


def curtain():
    """One half of the stage curtain, closed."""
    pleats = [flat(rect(90 * i + 56, 0, 34, 1872), edge("red"), 0.4) for i in range(6)]
    return cropped(
        [
            flat(rect(0, 0, 540, 1920), edge("red")),
            Piece("M0 0H540V1872" + scallop(540, 0, 6, 36) + "Z", "red", 0, 8),
            pleats,
            thread("M0 1840" + scallop(0, 540, 6, 36), width=4),
            thread("M524 0V1830", width=4),
        ],
        540,
        1920,
    )


def pictures():
    for name, parts in signs().items():
        yield f"ui/{name}", sign(parts)
    for letters, parts in grades().items():
        yield f"ui/grade_{letters}", sign(parts)
    for name, color in (("ribbon", "red"), ("ribbon-slate", "slate"), ("ribbon-gold", "gold")):
        yield f"ui/{name}", ribbon(color)
    yield "ui/tab-on", tab("parch", True)
    yield "ui/tab-off", tab("tan", False)
    yield "ui/check", boxed(cut(Piece(poly([(3, 26), (11, 18), (19, 27), (38, 5), (46, 12), (19, 43)]), "pine", 2.5, 0), 2.5, 3), 48)
    yield "ui/arrow", boxed(
        cut([Piece(poly([(2, 40), (50, 2), (50, 78)], 6), "gold", 4, 0), flat("M6 40L48 6V40Z", "cream", 0.3)], 4, 6), 56, 80
    )
    yield "ui/up", icon(icons.up_arrow())
    yield "ui/down", icon(moved(icons.up_arrow("red"), "translate(0 94) scale(1 -1)"))
    yield "ui/star", rating_star("gold", True)
    yield "ui/star-off", rating_star("slate", False)
    yield "ui/finger", finger()
    yield "ui/hand-open", open_hand()
    yield "ui/hand-closed", closed_hand()
    yield "ui/guide-arrow", boxed(
        cut(
            [
                folded(poly([(48, 118), (94, 62), (68, 62), (68, 4), (28, 4), (28, 62), (2, 62)], 6), "gold", 48, 0.3, 5),
                thread("M48 18V88", edge("gold")),
            ],
            5,
            9,
        ),
        96,
        120,
    )
    yield "ui/guide-ring", boxed(
        [cut(Piece(hoop(100, 100, 94, 78), "gold", 3, 0), 4, 6), line(circle(100, 100, 86), "cream", 3, dash="13 9.5")], 200
    )
    yield "ui/win", win()
    yield "ui/loss", loss()
    yield "ui/emblem", emblem()
    yield "ui/bubble-tail", boxed(
        [Piece(poly([(0, 0, 0), (40, 0, 0), (20, 24, 4)]), "cream", 3, 5), flat(rect(0, -3, 40, 4), "cream")], 40, 24
    )
    yield "ui/spinner", boxed([flat(twinkle(*polar(48, 48, 34, 45 * i), 6 + 1.2 * i), "gold" if i > 4 else "cream") for i in range(8)], 96)
    yield "ui/white", cropped(flat(rect(0, 0, 8, 8), "#FFFFFF"), 8, 8)
    yield "ui/missing", boxed([flat(rect(0, 0, 96, 96, 12), "plum"), thread(rect(7, 7, 82, 82, 7), "cream"), icons.question_mark()], 96)
    yield "hud/valance", Picture(valance(), view=(0, 0, 1080, 176), box=(0, 0, 1080, 154), slices="x 120 120 120")
    yield "hud/curtain", curtain()
