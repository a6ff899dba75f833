"""The twelve heroes: whole figure, bust, head and frames.

Heads are drawn round 0 0 with radius 47, things round the hand that holds them.
"""
from dataclasses import dataclass
from functools import partial

from kit.palette import edge, lighter
from kit.paper import Piece, at, cut, flat, fold, folded, line, mirrored, moved, thread
from kit.picture import boxed, shrunk
from kit.puppet import Limb, Pose, Puppet, SKILL, frames, medallion, portrait, still
from kit.shapes import arch, band, circle, gear, hoop, leaf, place, polar, poly, puff, rect, scallop, star, strip, tongue, twinkle
from pictures import effects, icons


BOARD_SCALE = 0.33
HEAD_ON_STAGE, HEAD_ON_BOARD = 1.2, 1.55


# The left eye with its brow's outline.
EYES = {
    "round": ([flat(circle(-17, 5, 5.6, 7.6), "ink"), flat(circle(-16, 2, 2), "cream")], "M-26 -9Q-18 -14.5 -10 -10.5"),
    "wide": ([flat(circle(-18, 5, 7.4, 9.4), "ink"), flat(circle(-17, 1, 3), "cream")], "M-26 -11Q-18 -18 -10 -13"),
    "lashes": (
        [flat(circle(-17, 5, 5.8, 7.4), "ink"), flat(circle(-16, 2.5, 2), "cream"), line("M-11 0Q-18 -5 -24 1L-29 -3", width=3)],
        "M-28 -10Q-20 -16 -10 -12",
    ),
    "keen": ([flat("M-27 0L-9 4C-10 14 -25 14 -27 0Z", "ink"), flat(circle(-16, 6, 1.8), "cream")], "M-29 -12L-8 -6"),
    "weary": ([flat("M-24 4H-10a7 7.5 0 0 1 -14 0Z", "ink"), line("M-27 4L-9 2", width=3.4)], "M-28 -6L-10 -12"),
    "kind": (line("M-24 7q7 -9 14 0", width=4), "M-27 -7Q-19 -14 -10 -12"),
}
MOUTHS = {
    "smile": line("M-8 25Q0 31.5 8 25", width=3.6),
    "smirk": line("M-8 28Q4 31 12 22", width=3.6),
    "grim": line("M-9 31Q0 27 9 31", width=3.6),
    "grin": [flat("M-13 23H13a13 13 0 0 1 -26 0Z", edge("red")), flat(rect(-9, 23, 18, 5, 2), "cream")],
    "lips": flat("M-10 26Q-4 21 0 24Q4 21 10 26Q0 37 -10 26Z", edge("red")),
}


@dataclass(frozen=True)
class Face:
    """A face at rest. size: half the width and half the height of the head."""

    eyes: str = "round"
    mouth: str = "smile"
    size: tuple = (47, 47)


@dataclass(frozen=True)
class Hero:
    """What tells one hero from the others. build: half the width of the shoulders, and their height. hem: where the coat ends."""

    skin: str
    brows: str
    coat: str
    trim: str
    hat: object
    tool: object
    burden: object
    attack: str
    backdrop: str
    build: tuple = (46, 270)
    hem: int = 82
    cloak: str = ""
    apron: str = ""
    sleeves: str = ""
    hair: object = None
    beard: object = None
    marks: object = None
    mount: object = None
    face: Face = Face()


def features(hero, pose):
    open_eye, calm_brow = EYES[hero.face.eyes]
    eyes = {
        "out": line("M-24 -2l14 14m0 -14l-14 14", width=4.5),
        "glad": line("M-25 8q8 -13 16 0", width=4.5),
        "asleep": line("M-26 5q8 10 16 0", width=4.5),
    }
    mouths = {
        "calm": MOUTHS[hero.face.mouth],
        "fierce": line("M-8 28Q0 24 8 28", width=3.6),
        "glad": flat("M-11 23H11a11 12 0 0 1 -22 0Z", edge("red")),
        "out": flat(circle(0, 29, 6), "ink"),
        "asleep": MOUTHS["smile"],
    }
    brow = "M-27 -13L-9 -6" if pose.mood == "fierce" else calm_brow
    half = [flat(circle(-27, 20, 9), "cheek", 0.4), eyes.get(pose.mood, open_eye), line(brow, hero.brows, 4.5)]
    parts = [mirrored(half), hero.beard, line("M-4 14Q0 18 4 14", edge(hero.skin), 3.4), mouths[pose.mood], hero.marks]
    return moved(parts, place(pose.look[0] * 1.3, pose.look[1]))


def clothes(hero):
    half, top = hero.build
    waist, flare = round(top * 0.68), half + (top - hero.hem) // 6
    coat = f"M{-half} {-top}H{half}C{half+6} {-waist} {flare-8} {-hero.hem-50} {flare} {-hero.hem}"
    coat += f"{scallop(flare,-flare,6,11)}C{8-flare} {-hero.hem-50} {-half-6} {-waist} {-half} {-top}Z"
    bib = poly(
        [(-half * 0.5, 22 - top), (half * 0.5, 22 - top), (flare * 0.66, -hero.hem - 14, 12), (-flare * 0.66, -hero.hem - 14, 12)], 5
    )
    front = (
        [Piece(bib, hero.apron, 3, 4), thread(rect(-22, 28 - waist, 44, 34, 8), edge(hero.apron))]
        if hero.apron
        else [flat(circle(0, y, 5.5), hero.trim) for y in (44 - top, 64 - top, 30 - waist, 54 - waist)]
    )
    belt = [
        Piece(rect(-half - 6, -waist - 9, 2 * half + 12, 19, 7), "bark", 2.5, 3),
        Piece(rect(-13, -waist - 13, 26, 26, 7), "gold", 3, 2),
        flat(rect(-5, -waist - 5, 10, 10, 2), "bark"),
    ]
    collar = Piece(
        f"M{-half-6} {4-top}C{-half} {-top-20} {half} {-top-20} {half+6} {4-top}V{14-top}{scallop(half+6,-half-6,5,11)}Z", hero.trim, 3, 4
    )
    return [
        Piece(coat, hero.coat, 3, 5),
        fold(coat, 0, 0.1),
        line(f"M{flare-7} {-hero.hem-9}{scallop(flare-7,7-flare,6,10)}", hero.trim, 4),
        front,
        belt,
        collar,
    ]


def cloak(hero):
    half, top = hero.build
    wide = half + 78
    outside = f"M{-half} {-top-4}C{-wide+26} {40-top} {10-wide} -120 {-wide} -36{scallop(-wide,wide,8,15)}"
    outside += f"C{wide-10} -120 {wide-26} {40-top} {half} {-top-4}Z"
    return [
        Piece(outside, hero.cloak, 4, 0),
        flat(outside, edge(hero.cloak), tf="scale(.76 1)"),
        mirrored(thread(f"M{wide-16} -60C{wide-22} -120 {wide-34} {90-top} {half+20} {44-top}", opacity=0.85)),
    ]


def legs(hero):
    if hero.mount:
        return tuple(Limb(Piece(rect(x - 11, -70, 22, 70, 7), "ink", 0, 0), (x, -70)) for x in (-84, -46, 46, 84))
    leg = [
        Piece(rect(-17, -150, 34, 120, 6), edge("night"), 0, 0),
        Piece("M-16 -46H16V-24C30 -22 36 -10 34 0H-16Z", "wood", 3.5, 0),
        flat("M-16 -7H34.5L34 0H-16Z", "bark"),
        Piece(rect(-20, -56, 40, 15, 7), "tan", 2.5, 3),
    ]
    apart = hero.build[0] * 0.3 + 12
    return tuple(Limb(moved(leg, place(x, 0, flip=x < 0)), (x, -90)) for x in (-apart, apart))


def holding(hero, side, thing):
    half, top = hero.build
    shoulder, hand = (side * (half - 2), 24 - top), (side * (half + 72), 84 - top)
    wrist = (side * (half + 52), 68 - top)
    sleeve = [
        Piece(strip(shoulder, wrist, 38, 31), hero.sleeves or hero.coat, 2.5, 4),
        Piece(strip(wrist, (wrist[0] + side * 4, wrist[1] + 4), 33), hero.trim, 2.5, 3),
    ]
    return Limb([sleeve, moved(thing, place(*hand, 1, 5 * max(side, 0))), Piece(circle(*hand, 16), hero.skin, 3, 3.5)], shoulder)


def face_middle(hero, head_scale):
    """Where the middle of the face is."""
    return 0, -hero.build[1] - 42 * head_scale


def puppet(hero, head_scale, pose):
    on_neck = place(*face_middle(hero, head_scale), head_scale)
    head = [
        mirrored(Piece(circle(hero.face.size[0] - 1, 8, 9), hero.skin, 2, 0)),
        Piece(circle(0, 2, *hero.face.size), hero.skin, 3, 5),
        features(hero, pose),
        hero.hat,
    ]
    back = [hero.cloak and cloak(hero), moved(hero.hair, on_neck)]
    return Puppet(
        clothes(hero),
        Limb(moved(head, on_neck), (0, -hero.build[1])),
        holding(hero, 1, hero.tool),
        holding(hero, -1, hero.burden),
        legs(hero),
        back,
        hero.mount,
        3,
    )


def pole(top, bottom=170, color="wood", width=13):
    return Piece(rect(-width / 2, top, width, bottom - top, 5), color, 0, 0)


def fringe(color):
    return Piece(
        "M-50 16C-60 -14 -54 -58 4 -58C58 -58 60 -14 50 16C50 0 48 -12 40 -20"
        "C30 -24 20 -30 12 -36C-2 -26 -22 -19 -40 -17C-48 -8 -50 4 -50 16Z",
        color,
        2.5,
        4,
    )


def long_hair(color):
    return Piece(
        "M-54 -6C-58 -50 -32 -64 0 -64C32 -64 58 -50 54 -6C54 20 64 46 74 68" + scallop(74, -74, 6, 10) + "C-64 46 -54 20 -54 -6Z",
        color,
        3,
        0,
    )


def braid(x, y, color):
    return [
        [Piece(circle(x + 2 * i, y + 13 * i, 11 - i, 9.5), color, 2.5, 2.5) for i in range(4)],
        Piece(leaf(x + 7, y + 46, 24, 84, 0.6), color, 2, 2),
        Piece(rect(x - 1, y + 45, 15, 8, 4), "red", 2, 2),
    ]


def full_beard(color, length, skin):
    shape = f"M-47 6C-54 44 -26 {length-6} 0 {length}C26 {length-6} 54 44 47 6C40 26 22 22 0 17C-22 22 -40 26 -47 6Z"
    return [Piece(shape, color, 3, 4), flat(circle(0, 28, 13, 8), skin)]


def moustache(color):
    return mirrored(Piece("M0 18C12 12 22 24 36 14C34 30 12 32 0 23Z", color, 1.5, 0, outer=False))


def wrinkles(skin):
    return mirrored(line("M28 3l7 -3M28 8l7 2M12 17q6 5 6 12", edge(skin), 2.6))


def freckles():
    return mirrored(flat(circle(22, 18, 1.8) + circle(29, 16, 1.8) + circle(28, 23, 1.8), edge("clay")))


def lantern(x, y):
    return moved(
        [
            Piece(hoop(0, -44, 10, 5), "bark", 0, 0),
            Piece(poly([(-27, -20), (27, -20), (21, 36), (-21, 36)], 4), "gold", 3, 4),
            flat(tongue(0, 27, 40), "cream"),
            Piece(poly([(-35, -17), (0, -43), (35, -17)], 3), "night", 3, 3),
            Piece(rect(-25, 33, 50, 10, 4), "night", 3, 0),
        ],
        place(x, y),
    )


def sprig(x, y, length, angle, color):
    return [
        Piece(leaf(*polar(x, y, length * share, angle), length * 0.42, angle + side, 0.45), color, 2, 2)
        for share, side in ((0.6, 0), (0.45, -44), (0.45, 44), (0.2, -52), (0.2, 52))
    ]


def oar():
    return [
        pole(-130, 180),
        folded(poly([(-8, -104), (-26, -140), (-26, -250, 22), (26, -250, 22), (26, -140), (8, -104)], 6), "wood", 0),
        flat(rect(-26, -196, 52, 14) + rect(-26, -174, 52, 7), "cream"),
    ]


def straw_hat():
    return [
        folded("M0 -96L92 -28Q0 -44 -92 -28Z", "tan", 0, 0.3, 4, 5),
        line("M0 -92L-44 -38M0 -92L44 -38", edge("tan"), 3),
        Piece("M-30 -73Q0 -80 30 -73L42 -64Q0 -72 -42 -64Z", "red", 2, 0),
    ]


def ferrywoman():
    hat = [fringe("ink"), braid(-48, 26, "ink"), straw_hat()]
    buoy = [
        Piece(hoop(-4, 38, 50, 25), "cream", 4, 5),
        [flat(band(-4, 38, 50, 25, angle, angle + 42), "red") for angle in range(24, 360, 90)],
    ]
    return Hero("tawny", "ink", "slate", "cream", hat, oar(), buoy, "strike", "teal", (50, 262), cloak="pine", face=Face("lashes", "smirk"))


def lamplighter():
    hat = [
        fringe("gold"),
        folded(poly([(-38, -40), (-45, -120), (45, -120), (38, -40)], 6), "night", 0, 0.14),
        flat(poly([(-39, -48), (-41, -66), (41, -66), (39, -48)], 0), "red"),
        Piece(rect(-66, -48, 132, 15, 7), "night", 3, 5),
    ]
    staff = [pole(-200, 176, "bark", 11), Piece(rect(-6, -206, 54, 11, 5), "bark", 2, 0), lantern(38, -146)]
    ladder = moved(
        [[Piece(rect(-22, y, 44, 9), "tan", 2, 2) for y in range(-62, 110, 36)], mirrored(Piece(rect(18, -84, 11, 210, 4), "wood", 0, 0))],
        place(-12, 0, 1, -8),
    )
    return Hero(
        "fair",
        edge("gold"),
        "night",
        "red",
        hat,
        staff,
        ladder,
        "throw",
        "slate",
        (38, 258),
        120,
        marks=freckles(),
        face=Face("wide", "grin", (46, 45)),
    )


def fowler():
    hat = [
        fringe("bark"),
        Piece(leaf(-14, -58, 92, -128, 0.3), "red", 3, 0),
        line("M-16 -60L-60 -116", "cream", 2.5),
        folded("M-58 -24C-44 -66 -12 -86 10 -84C34 -76 50 -50 78 -26Q10 -44 -58 -24Z", "pine", 6, 0.16, 3, 5),
        Piece("M-62 -18L-54 -52Q0 -34 80 -26Q0 -24 -62 -18Z", "moss", 3, 3),
    ]
    bow = [
        line("M-34 -170V160", "cream", 4),
        Piece("M-40 -182C28 -110 28 100 -40 172L-36 150C4 84 4 -94 -36 -160Z", "wood", 3, 3),
        Piece(rect(-4, -28, 19, 52, 7), "red", 2, 0),
    ]
    hawk = [
        Piece(leaf(-16, -26, 58, 118, 0.3), "bark", 2, 0),
        Piece(circle(-6, -46, 23, 34), "cream", 3, 4),
        Piece(leaf(-6, -72, 70, 112, 0.4), "clay", 3, 3),
        Piece(poly([(14, -94), (34, -82), (14, -76)], 3), "gold", 2, 0),
        Piece(circle(0, -86, 19), "clay", 2, 3),
        flat(circle(6, -88, 5.5), "cream"),
        flat(circle(7, -88, 3.4), "ink"),
    ]
    return Hero(
        "fair",
        "bark",
        "moss",
        "tan",
        hat,
        bow,
        hawk,
        "shoot",
        "sage",
        (42, 276),
        130,
        cloak="forest",
        marks=moustache("bark"),
        face=Face("keen", "smile", (43, 49)),
    )


def quarryman():
    headband = [
        Piece(leaf(-44, -26, 40, 150), "red", 2, 0),
        Piece(leaf(-44, -26, 40, 196), "red", 2, 0),
        Piece("M-39 -35Q0 -46 39 -35L46 -19Q0 -31 -46 -19Z", "red", 2.5, 3),
    ]
    sledge = [
        pole(-130, 96, width=17),
        folded(rect(-52, -196, 112, 76, 12), "rock", 0, 0.3, 5, 5),
        flat(rect(-12, -196, 26, 76), "gold"),
        line("M36 -180l8 14l-8 10", edge("rock"), 4),
    ]
    block = [
        folded(poly([(-52, 8), (30, 0), (44, 70), (-44, 80)], 8), "stone", -6, 0.4, 5, 5),
        line("M-30 30l14 10l-4 16M16 44l10 10", edge("stone"), 4),
    ]
    return Hero(
        "umber",
        "ink",
        "clay",
        "tan",
        headband,
        sledge,
        block,
        "strike",
        "tan",
        (70, 282),
        120,
        sleeves="umber",
        beard=full_beard("ink", 66, "umber"),
        face=Face("round", "grin", (50, 47)),
    )


def bellfounder():
    cap = [
        Piece("M-48 -20C-54 -76 54 -76 48 -20Q0 -36 -48 -20Z", "bark", 3, 4),
        Piece(circle(0, -66, 10), "gold", 2, 2),
        line("M-45 -26Q0 -42 45 -26", "gold", 7),
    ]
    whiskers = mirrored(Piece(puff(42, 20, 13, 22, 6), "stone", 2.5, 3))
    nose = [wrinkles("fair"), moustache("stone"), Piece(circle(0, 12, 9, 8), "cheek", 0, 2, outer=False)]
    mallet = [pole(-70, 40, width=12), Piece(rect(-34, -104, 68, 44, 12), "bark", 4, 4), line("M-20 -102V-62M20 -102V-62", "gold", 5)]
    return Hero(
        "fair",
        edge("stone"),
        "plum",
        "gold",
        cap,
        shrunk(icons.bell(), 12, 58, 1.75),
        mallet,
        "throw",
        "teal",
        (66, 232),
        58,
        apron="wood",
        beard=whiskers,
        marks=nose,
        face=Face("kind", "smile", (52, 46)),
    )


def saltmaker():
    turban = [
        Piece(circle(0, -72, 34, 26), "parch", 3, 0),
        Piece("M-54 -12C-76 -70 -10 -88 44 -58Q10 -24 -54 -12Z", "parch", 3, 4),
        Piece("M54 -12C76 -70 10 -84 -36 -56Q-4 -24 54 -12Z", "cream", 3, 4),
        line("M-14 -56Q20 -40 52 -32", edge("cream"), 3),
        Piece(twinkle(0, -42, 17), "gem", 2.5, 3),
    ]
    pan = [
        pole(-110, 170, "bark", 11),
        moved(effects.fire(104), place(0, -186)),
        [Piece(star(x, -146, 17, 4, 0.75), "cream", 2, 2) for x in (-24, 0, 24)],
        folded("M-50 -142H50A50 38 0 0 1 -50 -142Z", "night", 0, 0.16),
    ]
    sack = [
        Piece("M-14 6C-60 40 -56 100 0 100C56 100 60 40 14 6Z", "tan", 4, 5),
        Piece(star(0, 60, 24, 4, 0.75), "cream", 2.5, 0),
        Piece(rect(-20, 14, 40, 10, 5), "red", 2, 2),
    ]
    return Hero(
        "tawny",
        "ink",
        "parch",
        "gem",
        turban,
        pan,
        sack,
        "throw",
        "clay",
        (40, 272),
        34,
        cloak="slate",
        beard=Piece("M-13 36Q0 42 13 36L0 76Z", "ink", 2, 3),
        marks=moustache("ink"),
        face=Face("weary", "smirk", (43, 49)),
    )


def drover():
    hat = [
        fringe("clay"),
        folded("M-40 -38C-42 -92 -14 -88 0 -78C14 -88 42 -92 40 -38Z", "bark", 0, 0.14),
        flat(rect(-40, -56, 80, 14), "tan"),
        Piece("M-88 -54C-70 -40 70 -40 88 -54C92 -14 40 -28 0 -28C-40 -28 -92 -14 -88 -54Z", "bark", 3, 5),
    ]
    crook = [pole(-170, 60), Piece(band(28, -170, 35, 22, 180, 400), "wood", 0, 0)]
    ram = [
        Piece(puff(0, -90, 112, 48, 13), "cream", 5, 6),
        [line(f"M{x} {y}a11 11 0 0 0 20 4", edge("cream"), 4) for x, y in ((-90, -92), (-62, -68), (36, -70))],
        Piece("M-66 -146H62V-100" + scallop(62, -66, 6, 9) + "Z", "red", 3, 4),
        Piece(strip((-16, -140), (4, -96), 44, 32), "night", 2, 4),
        Piece("M-12 -100H20V-74C34 -72 40 -62 38 -52H-12Z", "wood", 3, 4),
        Piece(strip((108, -122), (140, -92), 62, 40), "ink", 0, 4),
        flat(circle(126, -120, 7), "cream"),
        flat(circle(128, -120, 4), "ink"),
        Piece(band(88, -126, 36, 13, 40, 345), "gold", 3, 4),
    ]
    return Hero(
        "tawny",
        edge("clay"),
        "wood",
        "cream",
        hat,
        crook,
        shrunk(icons.horn(), -8, -12, 0.95),
        "strike",
        "sage",
        (52, 280),
        120,
        beard=flat("M-42 22C-30 58 30 58 42 22C24 30 16 18 0 19C-16 18 -24 30 -42 22Z", "bark", 0.3),
        mount=ram,
        face=Face("keen", "smirk", (47, 50)),
    )


def clockmaker():
    buns = mirrored([Piece(puff(50, -52, 22, 22, 8), "ink", 3, 0), line("M28 -52L48 -30", "gold", 7)])
    glasses = [mirrored(line(circle(19, 5, 15), "gold", 4)), line("M-4 3H4", "gold", 4)]
    key = [
        pole(-110, 60, "gold", 15),
        Piece(rect(0, 24, 30, 13, 3), "gold", 2, 0),
        Piece(gear(0, -146, 56, 10), "gold", 4, 4),
        flat(circle(0, -146, 35), "cream"),
        line("M0 -170V-146L16 -136", width=6),
        flat(circle(0, -146, 6), "red"),
    ]
    return Hero(
        "umber",
        "ink",
        "plum",
        "gold",
        [buns, fringe("ink")],
        key,
        moved(effects.bomb(), place(-8, -44, 2)),
        "throw",
        "tan",
        (38, 236),
        104,
        apron="teal",
        marks=glasses,
        face=Face("wide", "smile", (47, 44)),
    )


def gravedigger():
    hood = Piece("M-62 44C-78 -30 -40 -84 14 -108C20 -84 78 -44 62 44Q0 76 -62 44Z", "ink", 3, 0)
    peak = Piece("M-54 22C-60 -30 -30 -66 0 -66C30 -66 60 -30 54 22C42 -4 24 -24 0 -30C-24 -24 -42 -4 -54 22Z", "ink", 3, 6)
    spade = [
        pole(-130, 170),
        Piece(hoop(0, 176, 19, 9), "wood", 0, 0),
        folded("M-40 -124V-182C-40 -212 -14 -232 0 -240C14 -232 40 -212 40 -182V-124Z", "steel", 0, 0.6, 4, 3),
        Piece(rect(-11, -150, 22, 48, 8), "rock", 2, 2),
    ]
    stone = [
        folded(arch(-6, 156, 104, 160), "rock", -6, 0.3, 5, 6),
        thread(arch(-6, 144, 80, 136), edge("rock")),
        flat(twinkle(-6, 80, 30), edge("rock")),
        sprig(-38, 156, 50, -100, "moss"),
    ]
    return Hero(
        lighter("stone", 0.4),
        "rock",
        "forest",
        "rock",
        peak,
        spade,
        stone,
        "strike",
        "plum",
        (48, 296),
        50,
        cloak="ink",
        hair=hood,
        marks=mirrored(line("M9 16q8 5 17 0M33 22q-5 8 -6 16", edge("stone"), 3)),
        face=Face("weary", "grim", (41, 54)),
    )


def herbwife():
    scarf = "M-54 24C-70 -40 -36 -68 0 -68C36 -68 70 -40 54 24C50 -14 30 -38 0 -40C-30 -38 -50 -14 -54 24Z"
    dots = flat("".join(circle(*polar(0, -6, 50, angle), 4) for angle in range(190, 360, 27)), "cream")
    hat = [
        mirrored(Piece("M0 -44C20 -44 48 -30 48 4C34 -14 12 -20 0 -32Z", "cream", 2, 2)),
        Piece(scarf, "red", 3, 4),
        dots,
        mirrored(Piece(leaf(0, 50, 36, 34, 0.5), "red", 2, 3)),
    ]
    staff = [
        pole(-110, 124, "bark"),
        [sprig(0, -96, 96, angle, color) for angle, color in ((-122, "pine"), (-58, "pine"), (-90, "moss"))],
        [Piece(star(x, y, 15, 5, 0.62), "gold", 2, 2) for x, y in ((-24, -150), (26, -142), (2, -188))],
        Piece(rect(-13, -104, 26, 12, 5), "red", 2, 2),
    ]
    basket = [
        Piece(band(0, 44, 46, 37, 180, 360), "wood", 0, 0),
        [Piece(circle(x, 42, 16), color, 2, 2) for x, color in ((-22, "plum"), (22, "moss"), (0, "red"))],
        Piece("M-50 44H50L38 98H-38Z", "tan", 4, 4),
        line("M-42 62H42M-38 80H38", edge("tan"), 4, dash="12 10"),
    ]
    return Hero(
        "fair",
        edge("stone"),
        "pine",
        "parch",
        hat,
        staff,
        basket,
        "throw",
        "sage",
        (52, 208),
        30,
        apron="cream",
        marks=wrinkles("fair"),
        face=Face("kind", "smile", (48, 44)),
    )


def pilot():
    hat = [
        Piece("M-92 -26C-70 -44 -50 -100 0 -100C50 -100 70 -44 92 -26Q0 -42 -92 -26Z", "night", 4, 5),
        line("M-78 -34C-58 -54 -44 -91 0 -91C44 -91 58 -54 78 -34", "gold", 5),
        Piece(circle(0, -62, 16), "red", 2, 2),
        flat(twinkle(0, -62, 12), "cream"),
    ]
    patch = [line("M-42 -20L46 14", width=4), flat(circle(17, 5, 12, 11), "ink")]
    harpoon = [
        pole(-170, 186, "bark", 11),
        folded(poly([(0, -250), (30, -184), (8, -194), (8, -160), (-8, -160), (-8, -194), (-30, -184)], 3), "gold", 0, 0.4),
        Piece(poly([(6, -156), (62, -138), (6, -116)], 3), "red", 3, 0),
    ]
    wheel = [
        [Piece(strip(polar(-6, 30, 62, angle), polar(-6, 30, -62, angle), 12), "tan", 2, 2) for angle in range(0, 180, 45)],
        Piece(hoop(-6, 30, 49, 34), "wood", 3, 4),
        Piece(circle(-6, 30, 14), "gold", 2, 2),
    ]
    return Hero(
        "fair",
        edge("clay"),
        "slate",
        "gold",
        hat,
        harpoon,
        wheel,
        "thrust",
        "teal",
        (56, 276),
        86,
        cloak="red",
        beard=full_beard("clay", 74, "fair"),
        marks=patch,
        face=Face("keen", "grim"),
    )


def stargazer():
    ring = "M-58 0a58 17 0 1 0 116 0a58 17 0 1 0 -116 0ZM-45 0a45 9 0 1 1 90 0a45 9 0 1 1 -90 0Z"
    hat = [
        fringe("mist"),
        Piece(ring, "gem", 2, 2, place(0, -100, 1, -14)),
        folded("M-34 -100A34 34 0 0 1 34 -100L32 -90A34 34 0 0 1 -32 -90Z", "gold", 0, 0.3),
        line("M-46 -26Q0 -52 46 -26", "gold", 5),
        Piece(twinkle(0, -36, 11), "gem", 2, 2),
    ]
    staff = [
        pole(-150, 186, "night", 11),
        Piece(hoop(0, -186, 48, 39), "gold", 3, 0),
        folded(star(0, -186, 36, corner=3), "gold", 0, 0.4),
        [Piece(circle(*polar(0, -186, 44, angle), 9), color, 2, 2) for angle, color in ((-30, "gem"), (150, "red"))],
    ]
    orb = [folded(circle(-6, -44, 36), "gem", -6, 0.3, 3, 4), flat(twinkle(-12, -50, 17) + twinkle(10, -32, 9), "cream")]
    return Hero(
        "umber",
        "mist",
        "night",
        "gold",
        hat,
        staff,
        orb,
        "throw",
        "night",
        (40, 268),
        24,
        cloak="plum",
        hair=long_hair("mist"),
        face=Face("lashes", "lips", (44, 50)),
    )


def tamsin():
    """The young ruler, whose face a player has at first."""
    crown = [fringe("clay"), shrunk(icons.crown(), 0, -74, 1.1)]
    return Hero(
        "fair",
        edge("clay"),
        "night",
        "cream",
        crown,
        shrunk(icons.upright_sword(), 0, -52, 2),
        shrunk(icons.shield(), -4, 62, 1.5),
        "strike",
        "teal",
        cloak="red",
        hair=long_hair("clay"),
        face=Face("lashes"),
    )


HEROES = (ferrywoman, lamplighter, fowler, quarryman, bellfounder, saltmaker, drover, clockmaker, gravedigger, herbwife, pilot, stargazer)


def figure(hero):
    """The pieces of a hero at rest, 340 to 490 high."""
    return still(partial(puppet, hero, HEAD_ON_STAGE))


def face_point(hero, down):
    """A point that far below the middle of the face."""
    return 0, face_middle(hero, HEAD_ON_STAGE)[1] + down


def head(hero):
    """A round portrait, without the things in the hands."""
    parts = puppet(hero, HEAD_ON_STAGE, Pose())
    return medallion([parts.back, parts.body, parts.head.parts], face_point(hero, -14), 0.64, hero.backdrop)


def asleep():
    """The ferrywoman asleep in her boat, which lies as well beside a road as in the water."""
    hero = ferrywoman()
    head = [Piece(circle(0, 2, *hero.face.size), hero.skin, 0, 0), features(hero, Pose(mood="asleep")), fringe("ink")]
    return [
        moved(oar(), place(44, -66, 0.5, 74)),
        Piece(puff(-92, -62, 46, 34, 9), "mist", 2.5, 3),
        moved(head, place(-64, -80, 0.76, -62)),
        Piece("M-44 -40C-30 -70 -22 -76 -6 -80C40 -92 92 -74 128 -52V-30H-44Z", "red", 3, 4),
        line("M-38 -44C-26 -66 -18 -72 -4 -76", "cream", 9),
        thread("M-14 -54C20 -72 70 -66 112 -46", "gold"),
        moved(straw_hat(), place(60, -54, 0.54, 10)),
        folded("M-152 -58Q0 -26 152 -58C144 -18 122 0 92 0H-92C-122 0 -144 -18 -152 -58Z", "wood", 0, 0.14, 3, 0),
        line("M-128 -22Q0 4 128 -22", edge("wood"), 4),
        line("M-150 -56Q0 -24 150 -56", "tan", 9),
    ]


def pictures():
    yield "hero/ferrywoman_asleep", boxed(at(cut(asleep(), 5, 7), 155, 165), 310, 170)
    for draw in (*HEROES, tamsin):
        hero, name = draw(), draw.__name__
        yield f"hero/{name}", boxed(at(cut(figure(hero), 6, 11), 230, 550, 1.12), 460, 560)
        yield f"bust/{name}", portrait(figure(hero), 300, 340, face_point(hero, -4), 1.04, hero.backdrop)
        yield f"head/{name}", head(hero)
        if draw in HEROES:
            yield from frames(name, partial(puppet, hero, HEAD_ON_BOARD), hero.attack, BOARD_SCALE, {"skill": SKILL})
