"""What there is to discover at the sides of a wide screen. All stand with their foot on 0 0, but for the balloon, which hangs."""

from kit.landscape import boulder
from kit.palette import edge
from kit.paper import Piece, at, flat, folded, line
from kit.shapes import circle, num, poly, puff, rect, scallop, smooth, star, strip, tongue
from pictures import buildings


def balloon(x, y, colors, scale):
    """Hangs on two threads from the top of the picture, as the clouds do."""
    half = [(0, -150), (46, -138), (72, -104), (70, -66), (46, -30), (16, 0)]
    shape = smooth(half + [(-x, y) for x, y in half[::-1][:-1]])
    middle = smooth([(0, -150), (24, -104), (23, -66), (7, 0), (-7, 0), (-23, -66), (-24, -104)])
    parts = [
        line("M-14 0L-12 28M14 0L12 28M0 0V28", "bark", 2.4),
        Piece(shape, colors[0], 3.5, 8),
        flat(middle, colors[1]),
        flat(smooth([(0, -150), (-46, -138), (-72, -104), (-70, -66), (-46, -30), (-16, 0)]), "cream", 0.16),
        Piece(rect(-17, 26, 34, 24, 5), "wood", 2.5, 3),
        line("M-15 38H15", "bark", 2.4, 0.7, "5 5"),
    ]
    threads = f"M{num(x-20*scale)} {num(y-130*scale)}V0M{num(x+20*scale)} {num(y-130*scale)}V0"
    return [line(threads, "cream", 2, 0.8), at(parts, x, y, scale)]


def maypole():
    """The dancers hold their ribbons with a hand. Ending at the heads, those looked like ropes."""
    ribbons = [
        line(f"M0 -148Q{num(x*.35)} -90 {x} -40", color, 4)
        for x, color in ((-64, "red"), (-32, "gold"), (-14, "cream"), (14, "slate"), (32, "red"), (64, "gold"))
    ]
    dancers = [
        [
            Piece(f"M{x-10} 8L{x} -26L{x+10} 8Z", color, 1.8, 2.5),
            Piece(strip((x, -18), (hand, -38), 5), color, 0, 0),
            flat(circle(hand, -40, 3.2), "#F5D0AA"),
            Piece(circle(x, -32, 7.5), "#F5D0AA", 1.5, 0),
        ]
        for x, hand, color in ((-80, -64, "slate"), (-48, -32, "red"), (48, 32, "plum"), (80, 64, "clay"))
    ]
    wreath = [Piece(circle(0, -140, 24, 8), "moss", 2, 3), flat("".join(circle(x, -138, 3.5) for x in (-16, -4, 8, 18)), "red")]
    return [Piece(rect(-4, -166, 8, 170, 2), "tan", 0, 3), ribbons, wreath, buildings.pennant(0, -166, "gold"), dancers]


def scarecrow():
    return [
        Piece(rect(-4, -70, 8, 72, 2), "wood", 0, 2),
        Piece(rect(-42, -66, 84, 7, 2), "wood", 2, 2),
        Piece("M-38 -70H38L34 -50L18 -54L22 -18" + scallop(22, -22, 4, 5) + "L-18 -54L-34 -50Z", "clay", 2.5, 3.5),
        Piece(circle(0, -84, 15), "tan", 2, 2),
        flat(circle(-5, -86, 2) + circle(5, -86, 2), "ink"),
        line("M-5 -78Q0 -74 5 -78", "ink", 2),
        Piece("M-26 -94Q0 -88 26 -94L14 -98L4 -120L-12 -99Z", "gold", 2, 3),
        Piece("M30 -72q-4 -14 8 -15l8 4l-5 3q1 9 -5 11Z", "ink", 0, 0),
    ]


def well():
    return [
        [Piece(rect(x, -74, 6, 52, 1), "wood", 0, 2) for x in (-28, 22)],
        line("M0 -66V-36", "bark", 2.4),
        Piece(rect(-7, -42, 14, 12, 2), "tan", 2, 2),
        Piece("M-32 -26H32L28 4H-28Z", "stone", 3, 4),
        line("M-26 -12H26M-10 -24V-13M12 -24V-13M0 -11V0", edge("stone"), 2.4, 0.8),
        folded("M0 -100L44 -70" + scallop(44, -44, 6, 5) + "Z", "clay", 0, 0.2, 2.5, 3.5),
    ]


def campfire():
    return [
        [Piece(strip(start, end, 8, 6), "bark", 2, 2) for start, end in (((-34, 4), (26, -8)), ((34, 4), (-26, -8)))],
        Piece(tongue(0, -4, 46), "red", 2, 0),
        flat(tongue(0, -4, 30), "gold"),
        line("M-44 6L-6 -88M44 6L6 -88M0 -86V-60", "tan", 5),
        Piece("M-22 -62H22C24 -38 12 -32 0 -32S-24 -38 -22 -62Z", "night", 2.5, 3),
        flat(circle(-8, -76, 6) + circle(6, -88, 8) + circle(-2, -106, 10), "cream", 0.55),
    ]


def bones():
    """What is left of a giant beast."""
    ribs = [
        line(f"M{x} 4C{x-30} {num(-h*.7)} {x-8} {-h} {x+26} {num(-h*1.02)}", "cream", 9)
        for x, h in ((-96, 56), (-60, 84), (-22, 98), (18, 92), (56, 70))
    ]
    skull = [
        Piece("M92 2C84 -22 96 -46 124 -46C150 -46 168 -26 172 -4L150 -2L144 6L136 0L126 6L118 0Z", "cream", 3.5, 5),
        flat(circle(122, -24, 8, 9), "bark"),
        flat(circle(150, -18, 3.5), "bark"),
        Piece("M102 -38C92 -58 98 -72 112 -80C108 -66 112 -56 120 -46Z", "parch", 2, 2),
    ]
    return [line("M-104 -50Q-20 -112 92 -52", edge("parch"), 8, 0.9), ribs, skull]


def stones():
    """A ring of standing stones with the four-pointed star."""
    blocks = [
        Piece(poly([(x - w, 2), (x - w + 5, -h), (x + w - 7, -h - 8), (x + w, 2)], 5), "stone", 3, 4.5)
        for x, w, h in ((-66, 16, 72), (66, 16, 64), (-24, 17, 92), (26, 17, 88))
    ]
    lintel = Piece(poly([(-50, -92), (-46, -112), (50, -114), (54, -94)], 4), "stone", 3, 4.5)
    return [blocks, lintel, flat(star(0, -103, 8, 4, 0.4), "gold"), at(boulder("stone"), -108, 10, 0.6)]


def wagon():
    """A travelling player's wagon."""
    wheels = [
        [Piece(circle(x, -12, 16), "bark", 2, 3), flat(circle(x, -12, 10), "tan"), line(f"M{x-10} -12h20M{x} -22v20", "bark", 2.6)]
        for x in (-34, 36)
    ]
    return [
        Piece("M-62 -70H62L56 -20H-56Z", "red", 3, 5),
        line("M-50 -30H50", "gold", 3, 0.9, "9 7"),
        Piece(rect(-36, -60, 26, 24, 3), "gold", 0, 0),
        line("M-23 -60V-36M-36 -48H-10", "bark", 2.2),
        Piece(rect(14, -62, 24, 40, 3), "bark", 0, 0),
        Piece("M-70 -68C-60 -104 60 -104 70 -68" + scallop(70, -70, 8, 6) + "Z", "slate", 3, 4),
        wheels,
        line("M56 -26L96 -10", "wood", 5),
    ]


def snowman():
    return [
        Piece(circle(0, -20, 28, 24), "cream", 3, 4),
        Piece(circle(0, -56, 20), "cream", 2.5, 3),
        Piece(circle(0, -84, 14), "cream", 2, 2.5),
        line("M-18 -60L-42 -78M-36 -74L-46 -70M18 -60L42 -76M36 -72L40 -84", "bark", 3.4),
        flat(circle(-5, -87, 2) + circle(5, -87, 2) + circle(0, -62, 2.4) + circle(0, -52, 2.4), "ink"),
        Piece("M0 -84L16 -80L0 -79Z", "clay", 0, 0),
        Piece("M-15 -74Q0 -66 15 -74V-68L10 -66L14 -48L6 -50L4 -65Q-8 -64 -15 -68Z", "red", 1.6, 2),
        Piece(rect(-12, -112, 24, 18, 2), "night", 0, 2),
        Piece(rect(-19, -97, 38, 5, 2), "night", 2, 2),
    ]


def igloo():
    return [
        Piece("M-62 4C-62 -66 62 -66 62 4Z", "cream", 3.5, 5),
        line("M-56 -16H24M-44 -34H34M-20 -48H20M-30 -16V4M-12 -34V-16M6 -48V-34M-34 -34V-16", edge("mist"), 2.6, 0.8),
        Piece("M22 4V-16C22 -42 74 -42 74 -16V4Z", "mist", 3, 4),
        flat("M34 4V-12C34 -30 62 -30 62 -12V4Z", "night"),
        flat(circle(48, -2, 7, 5), "gold", 0.9),
    ]


def lighthouse():
    bands = [flat(f"M{-26+i*3} {-i*24}L{-23+i*3} {-i*24-22}H{23-i*3}L{26-i*3} {-i*24}Z", "red") for i in (1, 3)]
    return [
        at(boulder("stone"), -26, 8),
        at(boulder("stone"), 30, 10, 0.8),
        Piece("M-28 0L-14 -112H14L28 0Z", "cream", 3, 5),
        bands,
        Piece(rect(-20, -118, 40, 8, 2), "slate", 2, 2),
        Piece(rect(-11, -138, 22, 20, 2), "gold", 0, 0),
        Piece("M-17 -136Q0 -162 17 -136Z", "slate", 2, 3),
        flat("M16 -134L92 -152V-108L16 -122Z", "gold", 0.35),
    ]


def whale():
    spout = [line(f"M-20 -56C-20 -84 {x} -92 {x*1.6:.0f} -74", "cream", 4.5, 0.9) for x in (-30, -10)]
    return [
        spout,
        Piece("M-84 4C-84 -44 -46 -56 -10 -50C34 -42 50 -16 74 -14C66 -34 74 -46 90 -50C94 -40 98 -38 110 -42C110 -20 98 4 70 4Z", "night", 3, 0),
        flat("M-82 4C-80 -10 -50 -14 -20 4Z", "mist", 0.8),
        flat(circle(-52, -18, 3.5), "cream"),
        line("M-100 8" + scallop(-100, 120, 9, 6), "cream", 3.5, 0.7),
    ]


def herd(*spots):
    """Deer in the snow or the leaves."""
    deer = [
        line("M-14 0V-20M-7 0V-20M11 0V-20M17 0V-18", "bark", 3.4),
        Piece(puff(2, -27, 21, 10, 7), "wood", 2, 2.5),
        Piece("M16 -30L24 -50L36 -46L34 -41L27 -40L24 -24Z", "wood", 1.8, 2),
        line("M24 -50L18 -66M21 -58L12 -62M27 -49L32 -65M29 -57L38 -62", "bark", 2.6),
        flat(circle(28, -45, 1.5), "ink"),
    ]
    return [at(deer, x, y, 1.15, flip) for x, y, flip in spots]


def pictures():
    """They are only drawn as parts of other pictures."""
    return []
