"""icon/: currencies, the buttons of the main screen and everyday things. Each function returns the pieces of one icon."""

from kit.palette import INK, edge
from kit.paper import Piece, flat, fold, folded, line, mirrored, moved, within
from kit.picture import icon, shrunk
from kit.shapes import arch, band, circle, gear, hoop, leaf, pair, place, polar, poly, rect, scallop, star, strip, tongue, turn, twinkle


def gold():
    return [
        Piece(circle(60, 56, 24), "gold", 3, 0),
        line(circle(60, 56, 17), edge("gold"), 2.5),
        Piece(circle(39, 42, 28), "gold", 3, 4),
        line(circle(39, 42, 20.5), edge("gold"), 2.5),
        flat(star(39, 42.5, 14, 5, 0.5), edge("gold")),
        flat(star(39, 41, 14, 5, 0.5), "cream"),
    ]


def diamond():
    parts = poly([(26, 18), (70, 18), (86, 40), (48, 82), (10, 40)], 3)
    return [
        Piece(parts, "gem", 3, 0),
        flat("M26 18H70L62 40H34Z", "cream", 0.7),
        flat("M26 18L34 40H10.5Z", "cream", 0.45),
        flat("M34 40H62L48 81Z", "cream", 0.28),
        flat("M62 40H85.5L48 81Z", edge("gem"), 0.5),
        line("M35 25H46", "cream", 4),
    ]


def food():
    tilt = turn(40, 48, 48)
    return [
        Piece(rect(43, 58, 10, 26, 4), "cream", 2, 0, tilt),
        Piece(circle(43, 84, 6.5), "cream", 2, 0, tilt),
        Piece(circle(53, 84, 6.5), "cream", 2, 0, tilt),
        Piece("M48 4C68 4 74 22 70 40C67 54 58 64 48 64C38 64 29 54 26 40C22 22 28 4 48 4Z", "clay", 3, 4, tilt),
        line("M35 36C32 26 35 17 42 13", "#E8A67E", 5, tf=tilt),
        line("M56 50L62 42", edge("clay"), 3, tf=tilt),
        line("M47 54L50 50", edge("clay"), 3, tf=tilt),
    ]


def wood():
    def log(x, y):
        return [
            Piece(rect(x - 17, y - 17, 50, 34, 17), "wood", 3, 4),
            line(f"M{x+20} {y-6}h8M{x+19} {y+5}h6", edge("wood"), 2.8),
            Piece(circle(x, y, 17), "tan", 0, 0),
            line(circle(x, y, 10), edge("tan"), 2.8),
            flat(circle(x, y, 3.6), edge("tan")),
        ]

    return log(23, 66) + log(56, 66) + log(38, 34)


def energy():
    return [
        Piece(poly([(50, 7), (17, 52), (41, 55), (34, 87), (80, 38), (55, 36), (69, 8)], 3), "gold", 3, 0),
        flat("M51 10L21 51L42 53L60 10Z", "cream", 0.45),
    ]


def shield():
    parts = "M48 10C58 17 70 19 82 18C84 48 74 72 48 86C22 72 12 48 14 18C26 19 38 17 48 10Z"
    i = "M48 20C56 25 65 27 73 27C74 49 66 66 48 76C30 66 22 49 23 27C31 27 40 25 48 20Z"
    return [
        Piece(parts, "gold", 3, 0),
        Piece(i, "red", 0, 0, outer=False),
        flat("M48 20C40 25 31 27 23 27C22 49 30 66 48 76Z", "cream"),
        Piece(star(48, 46, 13, 4, 0.42, -90, 1.5), "gold", 2.5, 0, outer=False),
    ]


def helmet():
    return [
        Piece("M46 20C40 6 58 2 72 8C86 14 90 28 88 44C80 34 72 26 56 26Z", "red", 3, 0),
        Piece("M16 52C16 30 30 18 48 18C66 18 80 30 80 52V76C80 82 74 84 68 84H60L56 62H40L36 84H28C22 84 16 82 16 76Z", "stone", 3, 4),
        flat("M16 52C16 30 30 18 48 18V62H40L36 84H28C22 84 16 82 16 76Z", "cream", 0.45),
        flat(poly([(24, 48), (44, 52), (44, 60), (26, 57)], 2), INK),
        flat(poly([(72, 48), (52, 52), (52, 60), (70, 57)], 2), INK),
        Piece(poly([(44, 16), (52, 16), (52, 66), (48, 70), (44, 66)], 2), "gold", 2, 0, outer=False),
    ]


def scroll():
    return [
        Piece(rect(22, 18, 52, 60, 2), "parch", 0, 0),
        line("M32 36H64M32 46H64M32 56H52", edge("parch"), 3.5),
        Piece(rect(13, 10, 70, 15, 7.5), "cream", 3, 3.5),
        flat(circle(20.5, 17.5, 3.5), edge("cream")),
        flat(circle(75.5, 17.5, 3.5), edge("cream")),
        Piece(rect(13, 71, 70, 14, 7), "cream", 2.5, 0),
        flat(circle(20.5, 78, 3.2), edge("cream")),
        flat(circle(75.5, 78, 3.2), edge("cream")),
        Piece(circle(62, 60, 9), "red", 2.5, 2.5, outer=False),
        flat(star(62, 60, 5), "cream", 0.85),
    ]


def screen():
    """The stage on a display that stands on a desk."""
    return [
        Piece(rect(38, 64, 20, 16, 2), "rock", 3, 2),
        Piece(rect(26, 75, 44, 9, 4), "stone", 3, 2),
        Piece(rect(10, 14, 76, 54, 7), "night", 3, 3.5),
        Piece(rect(18, 22, 60, 38, 3), "mist", 0, 0, outer=False),
        flat(poly([(18, 60), (18, 50), (40, 43, 6), (60, 50, 6), (78, 45), (78, 60)], 0), "sage"),
        flat(poly([(18, 22), (32, 22), (28, 40, 4), (18, 48)], 0), "red"),
        flat(poly([(78, 22), (64, 22), (68, 40, 4), (78, 48)], 0), "red"),
    ]


def picture():
    """A photo with a white rim."""
    return [
        Piece(rect(12, 16, 72, 62, 6), "cream", 3, 3.5),
        Piece(rect(20, 24, 56, 46, 2), "mist", 0, 0, outer=False),
        flat(circle(62, 36, 6.5), "gold"),
        flat(poly([(20, 70), (20, 58), (36, 42, 3), (52, 58), (60, 52, 3), (76, 64), (76, 70)], 0), "pine"),
        flat(poly([(20, 70), (20, 64), (40, 60, 4), (76, 68), (76, 70)], 0), "sage"),
    ]


def hourglass():
    g = "M26 16H70C70 34 62 40 54 48C62 56 70 62 70 80H26C26 62 34 56 42 48C34 40 26 34 26 16Z"
    return [
        Piece(g, "mist", 0, 0),
        flat("M32 28H64C61 35 55 40 48 46C41 40 35 35 32 28Z", "gold"),
        flat("M31 80C32 70 40 66 48 62C56 66 64 70 65 80Z", "gold"),
        line("M48 46V62", "gold", 3),
        line("M33 22C33 30 37 35 41 39", "cream", 3.5),
        Piece(rect(18, 8, 60, 12, 5), "wood", 3, 3.5),
        Piece(rect(18, 74, 60, 12, 5), "wood", 3, 0),
    ]


def book():
    return [
        Piece(rect(16, 12, 64, 72, 7), "red", 3, 0),
        Piece(rect(24, 68, 56, 11, 3), "cream", 0, 0, outer=False),
        line("M28 73.5H78", edge("cream"), 2),
        Piece(rect(16, 10, 64, 60, 7), "red", 0, 0),
        flat("M16 17a7 7 0 0 1 7 -7H28V70H16Z", edge("red")),
        Piece(star(54, 39, 17, 4, 0.45, -90, 1.5), "gold", 2.5, 0, outer=False),
        flat(poly([(70, 10), (80, 10, 6), (80, 20)], 1), "gold"),
        flat(poly([(80, 60), (80, 70, 6), (70, 70)], 1), "gold"),
    ]


def hammer():
    tilt = turn(-40)
    return [
        Piece(rect(43, 30, 11, 60, 5), "wood", 0, 0, tilt),
        line("M45 76H52M45 69H52", edge("wood"), 2.5, tf=tilt),
        Piece(poly([(20, 12), (66, 12), (82, 22), (82, 32), (66, 38), (20, 38)], 4), "rock", 3, 4, tilt),
        flat(rect(20, 12, 12, 26, 4), "stone", tf=tilt),
        flat(rect(40, 12, 17, 26), "gold", tf=tilt),
    ]


def horn():
    return [
        Piece("M9 26C10 62 30 84 54 82C76 80 88 58 87 30C80 30 78 32 78 34C76 50 68 57 58 56C46 54 42 40 41 20Z", "tan", 3, 0),
        flat("M9 26C10 62 30 84 54 82C40 74 28 58 27 23Z", "cream", 0.5),
        flat("M45.5 48C48 53 52 55.5 57 56L52 82.2C42 82 34 78 28 72.5Z", "gold"),
        flat("M75.5 45L87 45.5C86 54 84 60 81 65.5L72 51.5C74 49.5 75 47.5 75.5 45Z", "gold"),
        Piece(circle(25, 22, 18, 8.5), "gold", 3, 3, "rotate(-8 25 22)"),
        flat(circle(25, 22, 12, 4.8), "bark", tf="rotate(-8 25 22)"),
        Piece(rect(75, 18, 15, 17, 5), "gold", 2.5, 2.5),
    ]


def flag(cloth="red"):
    return [
        Piece(rect(17, 10, 8, 76, 3), "wood", 0, 0),
        Piece(poly([(25, 15), (84, 15), (70, 35), (84, 55), (25, 55)], 2), cloth, 3, 3.5),
        flat("M25 15H40V55H25Z", edge(cloth), 0.35),
        Piece(circle(48, 35, 10.5), "gold", 2.5, 0, outer=False),
        flat(circle(48, 35, 4.5), "cream"),
        Piece(circle(21, 11, 6.5), "gold", 2, 0),
    ]


def mail():
    return [
        Piece(rect(10, 20, 76, 56, 6), "parch", 3, 0),
        line("M14 72L38 48M82 72L58 48", edge("parch"), 3),
        Piece(poly([(11, 21, 5), (85, 21, 5), (48, 57, 6)], 4), "cream", 2.5, 3.5),
        Piece(circle(48, 51, 11), "red", 2.5, 3),
        flat(star(48, 51, 6), "cream", 0.85),
    ]


def chat():
    return [
        Piece("M44 36H78a9 9 0 0 1 9 9V64a9 9 0 0 1 -9 9V85L64 73H44a9 9 0 0 1 -9 -9V45a9 9 0 0 1 9 -9Z", "slate", 3, 0),
        Piece("M20 12H62a10 10 0 0 1 10 10V44a10 10 0 0 1 -10 10H36L22 67V54H20a10 10 0 0 1 -10 -10V22a10 10 0 0 1 10 -10Z", "parch", 3, 4),
        flat(circle(26, 33, 4.6), INK),
        flat(circle(41, 33, 4.6), INK),
        flat(circle(56, 33, 4.6), INK),
    ]


def bag():
    return [
        Piece("M34 30C14 42 8 62 14 76C18 85 30 86 48 86C66 86 78 85 82 76C88 62 82 42 62 30Z", "wood", 3, 0),
        flat("M34 30C14 42 8 62 14 76C17 83 24 85 34 86C22 70 26 46 40 30Z", "cream", 0.25),
        Piece("M30 10C38 16 42 8 48 12C54 8 58 16 66 10L61 30H35Z", "tan", 3, 3),
        Piece(rect(31, 26, 34, 9, 4.5), "red", 2.5, 2.5),
        Piece(circle(50, 60, 12), "gold", 2.5, 0, outer=False),
        flat(star(50, 60, 7), "cream"),
    ]


def trophy():
    return [
        Piece(circle(23, 29, 14), "gold", 2.5, 0),
        Piece(circle(73, 29, 14), "gold", 2.5, 0),
        flat(circle(23, 29, 7), edge("gold")),
        flat(circle(73, 29, 7), edge("gold")),
        Piece(rect(43, 50, 10, 22), "gold", 0, 0),
        Piece(rect(28, 70, 40, 14, 4), "bark", 3, 0),
        Piece("M24 10H72V28C72 46 62 57 48 57C34 57 24 46 24 28Z", "gold", 3, 4),
        flat("M30 14H39V49C33 44 30 36 30 28Z", "cream", 0.55),
        Piece(star(52, 31, 10), "red", 0, 0, outer=False),
    ]


def armour():
    return [
        Piece(
            "M20 14C28 22 36 24 48 24C60 24 68 22 76 14L90 26L82 46L76 44C78 60 76 74 70 84H26C20 74 18 60 20 44L14 46L6 26Z", "stone", 3, 0
        ),
        flat("M20 14C28 22 36 24 48 24V84H26C20 74 18 60 20 44L14 46L6 26Z", "cream", 0.45),
        line("M24 48Q48 62 72 48", edge("stone"), 3),
        Piece(rect(23, 66, 50, 11, 4), "bark", 2.5, 0, outer=False),
        Piece(circle(48, 71, 8), "gold", 2, 2, outer=False),
    ]


def chain():
    """Two links, each through the other."""

    def link(x, color, shadow=2):
        rim = f"M{x + 20} 27h8a20 20 0 0 1 0 40h-8a20 20 0 0 1 0 -40z"
        return Piece(f"{rim}M{x + 20} 36a11 11 0 0 0 0 22h8a11 11 0 0 0 0 -22z", color, 3, shadow)

    return [link(10, "steel"), link(38, "gold"), within(rect(38, 22, 22, 25), link(10, "steel", 0))]


def lock():
    return [
        Piece("M28 48V32a20 20 0 0 1 40 0V48H56V33a8 8 0 0 0 -16 0V48Z", "stone", 2.5, 0),
        Piece(rect(18, 42, 60, 42, 8), "gold", 3.5, 3.5),
        flat(circle(48, 59, 6.5), INK),
        flat(rect(45, 60, 6, 14, 3), INK),
    ]


def sun():
    return [
        Piece(star(48, 47, 40, 12, 0.68, -90, 2), "gold", 3, 0),
        Piece(circle(48, 47, 21), "cream", 2.5, 2.5, outer=False),
        flat(star(48, 47, 13, 4, 0.42), "red"),
    ]


def bell_jar():
    """The energy of a city's shield, kept under a small dome like the one that it pays for."""
    dome = "M15 76V48a33 37 0 0 1 66 0V76Z"
    return [
        folded(dome, "gem", 48, 0.35, 0),
        Piece(star(48, 48, 23, 4, 0.42), "gold", 2, 0),
        Piece(circle(48, 10, 5), "gold", 2, 0),
        Piece(rect(8, 72, 80, 14, 6), "wood", 3, 0),
    ]


def paper_sun():
    """The play credit: the sun of a paper stage, as its sign in the texts has it, with a face."""
    return [
        [Piece(poly([(42, 25), (54, 25), (48, 8)], 2.5), "flame", 2.5, 0, turn(angle)) for angle in range(0, 360, 45)],
        Piece(circle(48, 48, 23), "gold", 3, 0),
        flat(circle(40, 44, 3) + circle(56, 44, 3), "ink"),
        line("M39 53A10.5 10.5 0 0 0 57 53", "ink", 3),
        flat(circle(34.5, 51, 3.2) + circle(61.5, 51, 3.2), "flame", 0.7),
    ]


def heart():
    return [
        Piece(
            "M48 84C22 66 10 50 10 34C10 20 20 12 30 12C39 12 45 17 48 24C51 17 57 12 66 12C76 12 86 20 86 34C86 50 74 66 48 84Z",
            "red",
            3.5,
            0,
        ),
        flat("M48 84C22 66 10 50 10 34C10 20 20 12 30 12C39 12 45 17 48 24Z", "cream", 0.2),
    ]


def wing():
    return [
        Piece(
            "M14 66C10 36 34 12 84 12C82 22 78 28 72 32C76 32 80 32 82 34C78 42 72 46 65 48"
            "C69 49 72 50 74 52C66 64 48 72 34 70C28 78 20 84 12 84C14 78 14 72 14 66Z",
            "teal",
            3,
            0,
        ),
        line("M28 58C36 44 50 36 66 32M34 64C44 56 54 51 62 49", edge("teal"), 3.5),
        flat("M14 66C10 36 34 12 84 12C50 22 28 36 24 70C20 78 16 82 12 84C14 78 14 72 14 66Z", "cream", 0.55),
    ]


def crystal():
    def prism(left, right, top, bottom, tilt=""):
        middle = (left + right) / 2
        shape = poly([(middle, top), (right, top + 14), (right, bottom - 6), (middle, bottom), (left, bottom - 6), (left, top + 14)], 1.5)
        return moved(
            [folded(shape, "plum", middle, 0.35, 3, 3.5), flat(f"M{middle} {top+2}L{left+1} {top+14}L{middle} {top+22}Z", "cream", 0.55)],
            tilt,
        )

    return [prism(14, 34, 30, 82, turn(-16, 24, 82)), prism(60, 80, 34, 82, turn(17, 70, 82)), prism(34, 62, 8, 84)]


def chest_trunk(top, body, trim):
    return [
        Piece(rect(12, top, 72, 36, 5), body, 3, 0),
        line(f"M30 {top+12}H66M30 {top+23}H66", edge(body), 2.5),
        mirrored(Piece(rect(18, top, 11, 36, 1), trim, 0, 0), 48),
    ]


def chest(body="wood", trim="gold"):
    return [
        chest_trunk(44, body, trim),
        Piece("M12 45V34C12 20 24 14 34 14H62C72 14 84 20 84 34V45Z", body, 4, 4),
        line("M34 26H62M34 35H62", edge(body), 2.5),
        mirrored(flat("M18 45V33C18 24 23 18 29 15V45Z", trim), 48),
        Piece(rect(38, 38, 20, 22, 5), trim, 3, 3.5),
        flat(circle(48, 46, 3.6) + rect(46.2, 46, 3.6, 8, 1.5), "ink"),
    ]


def chest_open(body="wood", trim="gold"):
    return [
        Piece("M14 42L18 18C19 12 24 9 30 9H66C72 9 77 12 78 18L82 42Z", body, 0, 0),
        flat("M21 42L25 21C25 17 28 16 31 16H65C68 16 71 17 71 21L75 42Z", "ink", 0.7),
        [
            Piece(circle(x, y, radius), "gold", 2.5, 2)
            for x, y, radius in ((31, 43, 10), (65, 43, 10), (48, 36, 12), (40, 47, 9), (57, 48, 9))
        ],
        flat(star(48, 33, 6.5), "cream"),
        chest_trunk(50, body, trim),
        Piece(rect(39, 48, 18, 17, 5), trim, 3, 3.5),
        flat(circle(48, 56, 3.4), "ink"),
    ]


def upright_sword(blade="steel", trim="gold", grip="red"):
    return [
        Piece(poly([(48, -8), (57, 4), (56, 60), (40, 60), (39, 4)], 1.5), blade, 0, 0),
        flat("M48 -7L39.5 4L40.5 60H48Z", "cream", 0.6),
        Piece(rect(43, 62, 10, 20, 3), grip, 0, 0),
        line("M44.5 69H51.5M44.5 75H51.5", edge(grip), 2.2),
        Piece(rect(27, 56, 42, 10, 5), trim, 2.5, 3),
        Piece(circle(48, 87, 7.5), trim, 2.5, 0),
    ]


def sword(*papers):
    return moved(upright_sword(*papers), place(50, 47, 1.04, 45) + " translate(-48 -42)")


def crossed_swords():
    return mirrored(sword(), 48)


def shop():
    stripes = [flat(f"M{18+12*i} 10h12L{24+16*i} 38a8 9 0 0 1 -16 0Z", "red") for i in (0, 2, 4)]
    return [
        Piece(rect(17, 40, 62, 44, 3), "tan", 3, 0),
        flat(rect(25, 50, 24, 22, 2) + rect(55, 50, 17, 34, 2), "bark"),
        Piece(rect(21, 68, 32, 7, 2), "wood", 2, 0),
        Piece("M18 10H78L88 38" + scallop(88, 8, 5, 9) + "Z", "cream", 3, 4),
        stripes,
    ]


def settings():
    return [
        Piece(gear(48, 47, 39), "stone", 3, 0),
        line(circle(48, 47, 23), edge("stone"), 2.5),
        flat(circle(48, 45.5, 12.5), edge("rock")),
        flat(circle(48, 48, 12), "ink"),
    ]


def pin(x, y):
    return moved(
        [
            Piece("M0 -13C9 -13 14 -7 14 0C14 9 5 15 0 24C-5 15 -14 9 -14 0C-14 -7 -9 -13 0 -13Z", "red", 2.5, 3),
            flat(circle(0, 0, 5), "cream"),
        ],
        place(x, y),
    )


def folded_map():
    return [
        Piece(poly([(10, 20), (36, 12), (36, 74), (10, 84)]), "parch", 3, 0),
        Piece(poly([(36, 12), (61, 20), (61, 84), (36, 74)]), "tan", 3, 0),
        Piece(poly([(61, 20), (86, 12), (86, 74), (61, 84)]), "parch", 3, 0),
        flat("M10 62C20 54 26 60 36 56V74L10 84Z", "sage"),
        flat("M36 56C46 52 52 62 61 60V84L36 74Z", "moss"),
        line("M19 44C28 30 38 50 48 42S58 44 62 50", edge("red"), 3.5, dash="1 7"),
        pin(71, 35),
    ]


def boots(leather="wood", cuff="tan"):
    boot = [
        Piece("M2 16H32L30 48C44 52 56 58 56 74H0C-2 58 6 46 2 16Z", leather, 3, 3.5),
        Piece(rect(-2, 70, 60, 8, 3), "bark", 2, 0),
        Piece("M-3 8H37V21" + scallop(37, -3, 4, 4) + "Z", cuff, 2.5, 2.5),
        line("M21 38h9M22 47h8M33 57l4 -5", "cream", 3),
    ]
    return [moved([boot, flat(boot[0].path, "ink", 0.18)], place(40, 4, 0.86)), moved(boot, place(12, 9))]


def city():
    tower = [Piece(rect(12, 46, 20, 40, 1), "stone", 2.5, 0), Piece(poly([(7, 48), (22, 20), (37, 48)]), "slate", 2.5, 0)]
    return [
        mirrored(tower, 48),
        Piece(rect(30, 42, 36, 44, 1), "parch", 2.5, 0),
        folded(poly([(23, 44), (48, 8), (73, 44)]), "red", 48, 0.22, 3, 3.5),
        flat(arch(48, 87, 18, 28), "bark"),
        flat(circle(48, 34, 5), "gold"),
    ]


def alliance():
    def banner(color):
        return moved(
            [Piece(rect(45.5, 6, 5, 82, 2), "wood", 0, 0), Piece(poly([(48, 10), (72, 12), (66, 26), (72, 40), (48, 42)]), color, 3, 2)],
            turn(15, 48, 90),
        )

    return [
        moved(banner("slate"), place(96, 0, flip=True)),
        banner("red"),
        Piece(circle(48, 64, 19), "gold", 3, 3.5),
        flat(star(48, 64, 13), "cream"),
    ]


def globe():
    return [
        Piece(circle(48, 47, 37), "slate", 3.5, 0),
        flat("M20 30C30 18 42 14 52 18C58 24 48 30 50 38C44 46 36 40 34 50C28 52 22 46 15 42C14 38 17 33 20 30Z", "moss"),
        flat("M58 44C68 38 78 42 82 50C78 66 68 74 60 76C54 70 60 62 54 56C52 50 54 46 58 44Z", "moss"),
        flat("M28 60C36 58 42 64 40 74C34 74 26 68 23 62Z", "sage"),
        fold(circle(48, 47, 37), 48, 0.16),
    ]


def world():
    return [globe(), pin(67, 21)]


def flask(liquid, sign=None):
    return [
        Piece(rect(40, 8, 16, 14, 3), "wood", 2, 0),
        Piece("M38 20H58V32A28 28 0 1 1 38 32Z", "mist", 3, 0),
        flat("M26 50Q37 44 48 50Q59 56 70 50A23.5 23.5 0 1 1 26 50Z", liquid),
        Piece(rect(34, 18, 28, 8, 4), "cream", 2, 2.5),
        flat(sign or twinkle(48, 65, 13), "cream"),
        line("M29 44Q32 39 37 37", "cream", 3.5),
    ]


def hero_exp():
    return flask("moss", star(48, 66, 12))


def player_exp():
    return [
        folded(poly([polar(48, 47, 41, -90 + 60 * i) for i in range(6)], 5), "slate", 48),
        Piece(star(48, 48, 26, corner=3), "gold", 3, 3.5),
    ]


def chevrons(x, y, size, color):
    arrow = [(0, -size), (size * 1.25, 0), (0, size)]
    return [Piece(poly([(left + dx, y + dy) for dx, dy in arrow], 3), color, 2.5, 3) for left in (x - size * 1.05, x)]


def speedup():
    return [moved(hourglass(), place(-8, 0)), chevrons(71, 62, 16, "moss")]


def medal(ribbon="red", metal="gold"):
    return [
        Piece(poly([(78, 8), (56, 8), (38, 42), (58, 46)]), "slate", 2, 0),
        Piece(poly([(18, 8), (40, 8), (58, 42), (38, 46)]), ribbon, 2, 3),
        Piece(star(48, 60, 30, 12, 0.85), metal, 3, 3.5),
        flat(circle(48, 60, 20), edge(metal)),
    ]


def arena_medal():
    return [medal(), mirrored(line("M38 70L58 50M37 63L45 71", "cream", 4), 48)]


def alliance_coin():
    return [
        Piece(circle(48, 47, 37), "steel", 4, 0),
        flat(circle(48, 46, 29), edge("slate")),
        flat(circle(48, 48, 28), "slate"),
        line("M37 30V67", "cream", 4.5),
        Piece(poly([(39, 30), (68, 30), (60, 41), (68, 52), (39, 52)], 1.5), "gold", 2.5, 0),
    ]


def crown():
    shape = poly([(18, 76), (10, 28), (32, 46), (48, 18), (64, 46), (86, 28), (78, 76)], 3)
    return [
        folded(shape, "gold", 48, 0.3),
        Piece(rect(16, 68, 64, 13, 4), "gold", 3, 0),
        line("M20 68H76", edge("gold")),
        [Piece(circle(x, y, 6.5), "red", 2, 0) for x, y in ((11, 27), (48, 16), (85, 27))],
        flat(twinkle(48, 53, 11), "red"),
    ]


def vip():
    return [folded("M14 14H82V58L48 88L14 58Z", "plum", 48), shrunk(crown(), 48, 42, 0.62)]


def gift():
    return [
        mirrored([Piece("M48 30C30 2 12 18 24 28C30 33 40 32 48 30Z", "gold", 2.5, 0), flat(leaf(44, 28, 18, 215), edge("gold"))], 48),
        Piece(rect(17, 42, 62, 42, 4), "red", 3, 0),
        Piece(rect(11, 30, 74, 17, 4), "red", 3, 4),
        fold(rect(11, 30, 74, 17, 4), 48),
        Piece(rect(41, 29, 14, 55, 1), "gold", 3, 0),
    ]


def tasks():
    rows = [
        [
            line(f"M28 {y}l4 5l8 -10", "pine", 4) if y < 60 else line(circle(33, y, 4.5), edge("parch"), 3),
            line(f"M47 {y}H67", edge("parch"), 4),
        ]
        for y in (36, 51, 66)
    ]
    return [
        Piece(rect(15, 13, 66, 72, 7), "wood", 3, 0),
        Piece(rect(22, 21, 52, 57, 3), "cream", 2, 2.5),
        rows,
        Piece(rect(34, 7, 28, 16, 5), "red", 2.5, 3),
        flat(circle(48, 14, 3), "cream"),
    ]


def events():
    days = [flat(rect(x, y, 9, 9, 2), edge("cream")) for x in (21, 35) for y in (46, 62)]
    return [
        Piece(rect(12, 17, 72, 66, 8), "cream", 3, 0),
        Piece("M12 34V25a8 8 0 0 1 8 -8H76a8 8 0 0 1 8 8V34" + scallop(84, 12, 6, 5) + "Z", "red", 2, 3),
        mirrored(Piece(rect(26, 8, 9, 19, 4.5), "gold", 2, 2), 48),
        days,
        Piece(star(63, 59, 17), "gold", 2.5, 3),
    ]


def search():
    return [
        Piece(strip((56, 56), (78, 78), 13, 16), "wood", 3, 0),
        Piece(circle(39, 39, 29), "gold", 3, 3.5),
        flat(circle(39, 38, 21), edge("teal")),
        flat(circle(39, 40, 20), "mist"),
        line("M27 38Q28 28 38 26", "cream", 4.5),
    ]


def person(color="slate"):
    return [
        folded("M14 84C14 60 28 52 48 52C68 52 82 60 82 84Z", color, 48),
        Piece(circle(48, 33, 22), "fair", 2.5, 3.5),
        Piece("M25 34C22 2 74 2 71 34C62 30 56 26 52 21C44 28 34 32 25 34Z", "bark", 2, 2),
        mirrored(flat(circle(40, 38, 2.4, 3.2), "ink"), 48),
        line("M44 46Q48 49 52 46", width=2.2),
    ]


def lineup():
    tiles = [flat(rect(16 + 22 * column, 22 + 20 * row, 20, 18, 3), "sage") for column in range(3) for row in range(3)]
    pawn = [Piece("M-5 -14H5L11 6H-11Z", "red", 2, 3), Piece(circle(0, -19, 8), "red", 2, 2)]
    return [
        Piece(rect(10, 16, 76, 69, 8), "bark", 3, 0),
        tiles,
        moved(pawn, place(48, 32)),
        [moved([Piece(part.path, "night", 2, 2) for part in pawn], place(x, 68)) for x in (26, 70)],
    ]


def question_mark(color="cream"):
    return [line("M36 37C36 21 61 21 61 37C61 46 48 45 48 55", color, 9), flat(circle(48, 69, 5.5), color)]


def help_sign():
    return [folded(circle(48, 47, 38), "slate", 48, 0.14), question_mark()]


def unlock():
    return [Piece("M44 48V27a20 20 0 0 1 40 0V36H72V28a8 8 0 0 0 -16 0V48Z", "stone", 2.5, 0), moved(lock()[1:], place(-8, 0))]


def power():
    return [folded(tongue(50, 86, 80), "red", 48), shrunk(upright_sword(), 48, 56, 0.6)]


def clock():
    ticks = "".join(f"M{pair(polar(48,47,21,angle))}L{pair(polar(48,47,24,angle))}" for angle in range(0, 360, 90))
    return [
        Piece(circle(48, 47, 38), "gold", 3, 0),
        flat(circle(48, 46, 30), edge("gold")),
        flat(circle(48, 48, 29), "cream"),
        line(ticks, edge("tan"), 3),
        line("M48 30V48L60 55", width=5),
        flat(circle(48, 48, 4.5), "red"),
    ]


def dice():
    pips = [flat(circle(x, y, 6), "red" if x == 48 else "ink") for x, y in ((32, 31), (64, 31), (48, 47), (32, 63), (64, 63))]
    return moved([Piece(rect(16, 15, 64, 64, 12), "parch", 5, 0), pips], turn(12))


def circling_arrows(color):
    arrow = [Piece(band(48, 47, 35, 21, 195, 318), color, 2.5, 0), Piece(poly([(54, 38), (82, 14), (84, 44)], 2), color, 2.5, 0)]
    return [arrow, moved(arrow, turn(180, 48, 47))]


def recycle():
    return [circling_arrows("moss"), Piece(circle(48, 47, 15), "gold", 2.5, 2), flat(star(48, 47, 9), "cream")]


def up_arrow(color="moss"):
    return folded(poly([(48, 8), (84, 48), (63, 48), (63, 84), (33, 84), (33, 48), (12, 48)], 4), color, 48)


def merge():
    return [
        mirrored([Piece(strip((24, 70), (48, 46), 13), "moss", 2.5, 0)], 48),
        shrunk(up_arrow(), 48, 32, 0.66),
        mirrored([Piece(circle(23, 70, 15), "gold", 3, 3), flat(star(23, 70, 9), "cream")], 48),
    ]


def camp(cloth="red"):
    return [
        Piece(rect(46, 6, 4, 20), "bark", 0, 0),
        Piece(poly([(50, 6), (70, 12), (50, 18)], 1), "gold", 2, 0),
        Piece("M17 52H79L85 84H11Z", "parch", 3, 0),
        flat("M48 52L62 84H34Z", "bark"),
        folded("M48 20L88 52" + scallop(88, 8, 6, 7) + "Z", cloth, 48, 0.2, 3, 4),
    ]


def skull():
    return [
        Piece("M48 10C92 10 90 58 70 66V78Q70 84 64 84H32Q26 84 26 78V66C6 58 4 10 48 10Z", "stone", 3, 0),
        mirrored(flat(circle(33, 47, 9.5, 10.5), "ink"), 48),
        flat(poly([(48, 56), (54, 67), (42, 67)]), "ink"),
        line("M38 75V83M48 75V83M58 75V83", edge("rock"), 3),
    ]


def egg():
    return [
        folded("M48 8C68 8 80 40 80 58C80 76 66 86 48 86C30 86 16 76 16 58C16 40 28 8 48 8Z", "gem", 48, 0.3),
        [
            line(f"M{48-width} {y}" + scallop(48 - width, 48 + width, count, 7), edge("gem"), 3)
            for y, width, count in ((34, 16, 2), (50, 24, 3), (66, 24, 3))
        ],
    ]


def key():
    return moved(
        [
            Piece("M43 36H53V60H68V68H53V74H68V84H53V92H43Z", "gold", 3, 0),
            Piece(hoop(48, 22, 21, 9), "gold", 3, 2),
            Piece(rect(38, 42, 20, 7, 3), "red", 2, 2),
        ],
        turn(-40),
    )


def target():
    return [
        Piece(circle(45, 51, 35), "red", 3, 0),
        flat(circle(45, 51, 26), "cream"),
        flat(circle(45, 51, 17), "red"),
        flat(circle(45, 51, 8), "gold"),
        Piece(strip((46, 50), (80, 16), 5), "bark", 0, 3),
        Piece(poly([(68, 28), (68, 15), (77, 6), (79, 17), (90, 19), (81, 28)], 1), "slate", 2, 2),
    ]


def bell():
    return [
        Piece(hoop(48, 15, 9, 3.5), "wood", 2, 0),
        Piece(circle(48, 78, 9), "bark", 2, 0),
        folded("M48 18C74 18 68 52 80 66V72H16V66C28 52 22 18 48 18Z", "gold", 48, 0.3),
        Piece(rect(12, 65, 72, 10, 5), "gold", 3, 3),
        flat(twinkle(48, 44, 11), edge("gold")),
    ]


def music():
    return [
        Piece("M33 20L82 9V64H73V28L42 35V73H33Z", "plum", 3, 0),
        Piece(circle(27, 73, 15, 12), "plum", 3, 0),
        Piece(circle(67, 64, 15, 12), "plum", 3, 0),
        flat("M33 20L82 9V15L33 26Z", "cream", 0.25),
    ]


def speaker():
    return [
        Piece(poly([(10, 34), (26, 34), (50, 13), (50, 81), (26, 60), (10, 60)], 4), "slate", 3, 0),
        flat(rect(10, 34, 16, 26, 4), "cream", 0.25),
    ]


def silence():
    """The loudspeaker while it is off."""
    bar = rect(56, 43, 32, 8, 4)
    return [speaker(), *[moved(Piece(bar, "red", 2.5, 0), turn(angle, 72, 47)) for angle in (-45, 45)]]


def sound():
    return [
        speaker(),
        Piece(band(46, 47, 24, 15, -45, 45), "gold", 2.5, 0),
        Piece(band(46, 47, 41, 32, -45, 45), "gold", 2.5, 0),
    ]


def bow():
    return moved(
        [
            line("M36 8V88", "bark", 2.5),
            Piece("M32 4C78 20 78 76 32 92L35 83C64 68 64 28 35 13Z", "wood", 3, 0),
            Piece(rect(12, 45, 68, 6, 2), "tan", 2, 2),
            Piece(poly([(96, 48), (77, 38), (77, 58)]), "steel", 2, 0),
            Piece(poly([(4, 37), (18, 37), (28, 48), (18, 59), (4, 59), (11, 48)], 1), "red", 2, 0),
        ],
        "translate(-2 2) " + turn(-45),
    )


def horse_head():
    return [
        Piece("M44 10C18 12 8 48 12 80H30Z", "bark", 3, 0),
        folded("M22 84C20 56 26 30 42 20L48 6L57 20C68 26 78 42 86 54C88 64 78 70 70 65L56 56C54 66 62 74 66 84Z", "wood", 44, 0.2, 3, 3),
        flat(circle(58, 35, 3.6) + circle(79, 57, 2.2), "ink"),
        line("M74 42L65 61M66 58L32 62", "red", 4.5),
    ]


def remedy():
    return flask("gem", rect(43, 54, 10, 24, 2) + rect(36, 61, 24, 10, 2))


def flame():
    return [Piece(tongue(50, 86, 80), "red", 3, 0), Piece(tongue(50, 84, 56), "flame", 0, 0), Piece(tongue(50, 83, 34), "gold", 0, 0)]


def catapult():
    return [
        Piece(strip((62, 64), (24, 28), 8), "wood", 2, 0),
        Piece(circle(23, 19, 12), "rock", 2.5, 0),
        Piece("M8 24H38A15 13 0 0 1 8 24Z", "bark", 2, 2),
        Piece(poly([(40, 68), (62, 30), (70, 30), (80, 68), (70, 68), (64, 46), (52, 68)]), "tan", 2.5, 2),
        Piece(rect(10, 62, 78, 11, 4), "wood", 3, 3),
        [[Piece(circle(x, 74, 12), "bark", 2, 2), flat(circle(x, 74, 5), "gold")] for x in (27, 71)],
    ]


ICONS = {
    "gold": gold,
    "diamond": diamond,
    "hero_exp": hero_exp,
    "food": food,
    "wood": wood,
    "crystal": crystal,
    "speedup": speedup,
    "energy": energy,
    "arena_medal": arena_medal,
    "alliance_coin": alliance_coin,
    "player_exp": player_exp,
    "vip": vip,
    "e_city": city,
    "e_hero": helmet,
    "e_battle": crossed_swords,
    "e_alliance": alliance,
    "e_world": world,
    "ranking": trophy,
    "map": folded_map,
    "help": help_sign,
    "kind_shield": shield,
    "kind_archer": bow,
    "kind_rider": horse_head,
    "kind_surgeon": remedy,
    "kind_fire": flame,
    "kind_catapult": catapult,
    # In the colour of the player's soldiers.
    "own_flag": lambda: flag("#5C9DC4"),
}

# These are known by the name of their function.
THINGS = (
    mail,
    chat,
    shop,
    bag,
    gift,
    tasks,
    settings,
    events,
    search,
    lineup,
    shield,
    chest,
    chest_open,
    sword,
    helmet,
    armour,
    boots,
    chain,
    scroll,
    screen,
    picture,
    hourglass,
    book,
    hammer,
    horn,
    flag,
    trophy,
    lock,
    unlock,
    sun,
    paper_sun,
    bell_jar,
    heart,
    wing,
    power,
    clock,
    dice,
    recycle,
    merge,
    camp,
    crown,
    skull,
    egg,
    key,
    target,
    bell,
    globe,
    music,
    sound,
    silence,
    person,
)


def pictures():
    for name, draw in (ICONS | {thing.__name__: thing for thing in THINGS}).items():
        yield f"icon/{name}", icon(draw())
