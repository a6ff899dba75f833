"""Six monsters, two bosses and the dragon: frames, head and a large picture of each."""

from functools import partial

from kit.palette import edge, lighter
from kit.paper import Piece, at, cut, flat, folded, line, mirrored, moved, within
from kit.picture import Picture, boxed, shrunk
from kit.puppet import Limb, Pose, Puppet, SKILL, arm, frames, medallion, still, two_legs
from kit.shapes import circle, leaf, place, poly, puff, rect, scallop, smooth, star, tongue, turn, twinkle
from pictures import effects, icons


def eyes(pose, y, apart=9, color="gold", size=1):
    """Slanted paper eyes."""
    eye = (
        line(f"M{apart-4} -4l8 8m0 -8l-8 8", color, 2.8)
        if pose.mood == "out"
        else flat(poly([(apart + 7, -5), (apart - 7, 1), (apart - 5, 5), (apart + 6, 3)], 1.5), color)
    )
    return moved(mirrored(eye), place(pose.look[0] / 2, y + pose.look[1] / 2, size))


def imp(pose):
    club = [
        Piece(poly([(36, -92), (52, -86), (40, -34), (33, -34)], 4), "wood", 2, 0),
        flat(circle(44, -80, 3) + circle(40, -64, 2.5), "bark"),
        Piece(circle(37, -40, 7), "pine", 2, 2),
    ]
    body = [
        Piece(leaf(0, -76, 28, -56, 0.55), "moss", 1.5, 2),
        Piece(star(0, -44, 39, 13, 0.78, -90, 1.5), "pine", 2.5, 3),
        flat(circle(0, -44, 27), "forest"),
    ]
    mask = [
        Piece(smooth([(0, -64), (20, -58), (22, -42), (10, -30), (0, -26), (-10, -30), (-22, -42), (-20, -58)]), "tan", 2, 3),
        eyes(pose, -47, color="ink"),
        line("M-7 -35l4 -3l3 3l3 -3l4 3", width=2.4),
    ]
    return Puppet(body, Limb(mask, (0, -44)), Limb(club, (24, -40)), legs=two_legs("ink", 11, 11))


def wolf(pose):
    axe = [
        Piece(rect(36, -104, 6, 88, 3), "wood", 0, 0),
        Piece("M40 -106C56 -112 64 -100 64 -88C64 -76 56 -64 40 -70C46 -82 46 -94 40 -106Z", "steel", 2.5, 2),
        arm((14, -54), (38, -46), "clay", "rock", 13),
    ]
    body = [
        Piece(poly([(-14, -66), (-31, -14), (-22, -9), (-12, -15), (0, -9), (12, -15), (22, -9), (31, -14), (14, -66)], 1), "clay", 2, 3),
        flat("M-25 -32Q0 -26 25 -32L27 -25Q0 -19 -27 -25Z", "bark"),
    ]
    head = [
        Piece(
            poly(
                [
                    (-30, -124, 2),
                    (-12, -108),
                    (12, -108),
                    (30, -124, 2),
                    (32, -88, 10),
                    (16, -64, 10),
                    (0, -54, 8),
                    (-16, -64, 10),
                    (-32, -88, 10),
                ],
                5,
            ),
            "rock",
            2.5,
            3.5,
        ),
        mirrored(flat(poly([(26, -116), (16, -106), (26, -98)], 1), "ink")),
        Piece(poly([(-11, -84, 4), (11, -84, 4), (15, -68, 8), (0, -54, 6), (-15, -68, 8)], 4), "cream", 2, 2.5),
        flat(poly([(-6, -74), (6, -74), (0, -67)]), "ink"),
        line("M0 -67V-62", width=2),
        eyes(pose, -90, 14),
    ]
    return Puppet(
        body, Limb(head, (0, -60)), Limb(axe, (14, -54)), legs=two_legs(apart=11), back=Piece(leaf(-20, -22, 42, -140, 0.45), "rock", 2, 0)
    )


def raven(pose):
    staff = [
        Piece(rect(36, -108, 5, 100, 2.5), "bark", 0, 0),
        Piece(circle(38, -110, 11), "red", 2.5, 2),
        flat(circle(35, -113, 3.5), "cream", 0.8),
        Piece(circle(37, -56, 7), "stone", 2, 2),
    ]
    feathers = [
        line(f"M{-half} {y}" + scallop(-half, half, count, 7), lighter("ink", 0.25), 2.6) for y, half, count in ((-30, 30, 4), (-50, 24, 3))
    ]
    body = [Piece("M0 -96C-26 -76 -36 -38 -38 -14" + scallop(-38, 38, 5, 7) + "C36 -38 26 -76 0 -96Z", "ink", 2.5, 3), feathers]
    head = [
        Piece(leaf(-2, -118, 26, -60, 0.5), "ink", 0, 0),
        Piece(circle(0, -99, 25, 23), "ink", 2.5, 3),
        flat(circle(0, -98, 17), "stone"),
        eyes(pose, -102, 8, "ink"),
        folded(poly([(-8, -96, 3), (8, -96, 3), (2, -66), (-2, -66)]), "gold", 0, 0.4, 2.5, 3),
    ]
    return Puppet(body, Limb(head, (0, -78)), Limb(staff, (20, -58)), legs=two_legs("gold", 10, 6))


def toadstool(pose):
    cap = "M-48 -66C-48 -118 48 -118 48 -66" + scallop(48, -48, 7, 5) + "Z"
    spots = flat(circle(-24, -82, 8, 6) + circle(2, -93, 9, 6) + circle(27, -79, 7, 6) + circle(0, -73, 5, 4), "cream")
    stem = [
        Piece("M-18 -70H18C20 -50 30 -30 25 -12" + scallop(25, -25, 4, 4) + "C-30 -30 -20 -50 -18 -70Z", "parch", 2, 2.5),
        eyes(pose, -48, color="ink"),
        line("M-7 -32Q0 -39 7 -32", width=2.4),
    ]
    spore = [pose.loaded and Piece(puff(41, -50, 9, 9, 6), "plum", 2, 2), arm((18, -38), (38, -38), "parch", "tan", 10)]
    return Puppet(
        stem,
        Limb([folded(cap, "red", 0, 0.16, 3, 4), spots], (0, -62)),
        Limb(spore, (18, -38)),
        Limb(arm((-18, -38), (-33, -26), "parch", "tan", 10), (-18, -38)),
        two_legs("tan", 11),
    )


def boar(pose):
    legs = tuple(
        Limb([Piece(rect(x - 6, -26, 12, 26, 3), "bark", 0, 0), flat(rect(x - 6, -6, 12, 6, 2), "ink")], (x, -26))
        for x in (-34, -20, 10, 24)
    )
    bristles = Piece(
        poly([(-44, -52), (-42, -72), (-30, -66), (-24, -84), (-12, -74), (-2, -92), (8, -78), (22, -88), (24, -56)], 1), "ink", 0, 0
    )
    body = [
        Piece(leaf(-46, -46, 20, -140), "ink", 0, 0),
        bristles,
        Piece(circle(-8, -44, 42, 29), "bark", 2.5, 3),
        line("M-34 -48l6 10M-22 -56l6 12M-10 -58l5 12", "wood", 3),
    ]
    head = [
        mirrored(Piece(leaf(38, -62, 26, -52, 0.5), "wood", 2, 0), 25),
        Piece(circle(25, -44, 27, 25), "wood", 2.5, 3.5),
        moved(eyes(pose, -53, 11, "ink"), place(25, 0)),
        mirrored(Piece("M38 -26C54 -26 58 -42 54 -54C50 -42 46 -37 38 -36Z", "cream", 1.5, 2), 27),
        Piece(circle(27, -33, 14, 10), "cheek", 0, 2.5),
        flat(circle(22, -33, 2.6, 3.6) + circle(32, -33, 2.6, 3.6), "ink"),
    ]
    return Puppet(body, Limb(head, (14, -44)), legs=legs)


def wisp(pose):
    body = [
        Piece(tongue(2, -14, 100), "gem", 3, 0),
        flat(tongue(2, -18, 68), "mist"),
        eyes(pose, -46, 10, "night"),
        flat(circle(0, -31, 4, 5), "night"),
        Piece(circle(-8, -4, 5), "gem", 2, 0),
    ]
    return Puppet(
        body, main=Limb(Piece(tongue(48, -36, 28), "gem", 2, 2), (14, -46)), off=Limb(Piece(tongue(-48, -30, 22), "gem", 2, 2), (-14, -46))
    )


def bramble(pose):
    antler = [
        (22, -206),
        (50, -216),
        (66, -246),
        (70, -284),
        (78, -286),
        (78, -256),
        (92, -266),
        (108, -290),
        (114, -286),
        (102, -256),
        (84, -236),
        (104, -236),
        (122, -246),
        (126, -240),
        (108, -222),
        (78, -214),
        (56, -196),
        (24, -190),
    ]
    mask = poly([(-46, -226, 16), (0, -242, 20), (46, -226, 16), (44, -176, 16), (22, -140, 12), (-22, -140, 12), (-44, -176, 16)])
    head = [
        mirrored(Piece(smooth(antler, True, 0.12), "tan", 3, 0)),
        folded(mask, "wood", 0, 0.16, 3.5, 5),
        line("M-16 -228L-12 -214M14 -230L12 -216M0 -234V-222", edge("wood"), 3.5),
        eyes(pose, -196, 10, "ink", 2.1),
        pose.mood != "out" and mirrored(flat(circle(21, -193, 4.5), "gold")),
        flat(poly([(-22, -166), (22, -166), (16, -152), (-16, -152)], 4), "ink"),
        mirrored(Piece(poly([(20, -150), (11, -150), (15, -176)], 1.5), "cream", 1.5, 0)),
    ]
    rows = [line(f"M-80 {y}" + scallop(-80, 80, 6, 12), edge("pine"), 4) for y in (-64, -94)]
    body = [
        Piece("M-56 -176C-96 -150 -100 -80 -84 -38" + scallop(-84, 84, 6, 14) + "C100 -80 96 -150 56 -176Z", "pine", 4, 6),
        rows,
        Piece("M-62 -166C-30 -186 30 -186 62 -166V-150" + scallop(62, -62, 5, 16) + "Z", "red", 3, 5),
    ]
    thorns = [Piece(leaf(x, y, 24, angle), "steel", 2, 0) for x, y, angle in ((124, -196, 180), (146, -180, 0), (122, -160, 180))]
    club = [
        thorns,
        Piece(poly([(118, -232, 14), (156, -222, 14), (140, -86, 8), (118, -88, 8)]), "wood", 3.5, 0),
        line("M134 -206L130 -160M142 -196L138 -170", edge("wood"), 3.5),
        arm((72, -140), (128, -106), "pine", "bark", 38),
    ]
    return Puppet(
        body,
        Limb(head, (0, -150)),
        Limb(club, (72, -140)),
        Limb(arm((-72, -140), (-100, -70), "pine", "bark", 38), (-72, -140)),
        two_legs("bark", 38, 46, 56),
        unit=2.2,
    )


def golem(pose):
    def stone(x, y, width, height, color="rock"):
        shape = poly(
            [
                (x - width * 0.8, y - height),
                (x + width * 0.6, y - height * 1.05),
                (x + width, y - height * 0.3),
                (x + width * 0.85, y + height),
                (x - width * 0.7, y + height * 0.95),
                (x - width, y + height * 0.1),
            ],
            10,
        )
        return folded(shape, color, x, 0.2, 4, 6)

    limb = [
        stone(102, -128, 26, 36, edge("rock")),
        stone(90, -178, 38, 32),
        Piece(puff(90, -204, 28, 8, 7), "moss", 2, 3),
        stone(116, -76, 38, 36),
        line("M100 -62v16M116 -60v16M132 -62v14", edge("rock"), 4),
    ]
    spikes = [shrunk(icons.crystal(), x, -222, 0.9, x / 3) for x in (-52, 52)]
    body = [
        stone(0, -70, 50, 26, edge("rock")),
        stone(0, -142, 76, 62),
        Piece(twinkle(0, -128, 32), "gem", 3, 0),
        flat(twinkle(0, -128, 15), "cream"),
        line("M-56 -130l16 10l-4 18M44 -112l14 -10", edge("rock"), 4),
    ]
    head = [
        stone(0, -208, 38, 32, "stone"),
        flat(rect(-30, -220, 60, 22, 7), "ink"),
        eyes(pose, -209, 10, "gem", 1.5),
        line("M-14 -186H14", edge("rock"), 4),
        Piece(puff(-6, -240, 24, 7, 7), "moss", 2, 3),
    ]
    return Puppet(
        body,
        Limb(head, (0, -180)),
        Limb(moved(limb, turn(-16, 88, -176)), (88, -176)),
        Limb(moved(limb, place(0, 0, flip=True)), (-88, -176)),
        two_legs("rock", 36, 46, 60),
        spikes,
        unit=2.2,
    )


def dragon(pose, old=False):
    """One who has grown old has wider wings, great horns and a beard."""
    wing = [
        Piece("M20 -130C40 -200 90 -246 164 -240Q136 -208 156 -176Q120 -172 124 -136Q92 -142 80 -106Z", "flame", 3, 0),
        line("M40 -150L152 -178M40 -150L120 -138", edge("flame"), 4),
        line("M24 -132C44 -200 90 -242 160 -239", "red", 11),
    ]
    if old:
        wing = moved(wing, place(-5, 32, 1.25))
    wings = mirrored(moved(wing, turn(pose.lift * 2 - pose.off * 0.6 + pose.step * 8, 20, -130)), -8)
    tail = [
        Piece(leaf(-138, -76, 48, -104, 0.6), "gold", 3, 0),
        Piece("M-30 -20C-110 0 -150 -36 -142 -84C-122 -50 -92 -52 -46 -84Z", "red", 3, 0),
    ]
    belly = "M2 -160C36 -140 48 -60 30 -26Q4 -14 -22 -28C-34 -70 -16 -130 2 -160Z"
    body = [
        Piece("M-24 -190C-30 -140 -72 -100 -62 -44C-56 -6 56 -6 62 -44C68 -100 34 -140 34 -190Z", "red", 4, 5),
        Piece(belly, "parch", 0, 0),
        within(belly, line("".join(f"M-36 {y}q42 14 86 0" for y in range(-130, -30, 22)), edge("parch"), 3.5)),
    ]
    eye = (
        line("M20 -222l14 14m0 -14l-14 14", "cream", 4)
        if pose.mood == "out"
        else [flat(circle(28, -214, 11, 12), "cream"), flat(circle(31, -213, 5, 8), "ink"), line("M14 -230L42 -222", edge("red"), 6)]
    )
    breath = not pose.loaded and moved(effects.fire(96), place(140, -176, 1.3 if old else 1, 100))
    horn = "M0 0C-40 -8 -74 -40 -70 -92C-54 -58 -30 -44 14 -34Z"
    horns = [Piece(leaf(x, -232, 58, angle, 0.3), "gold", 3, 0) for x, angle in ((-4, -136), (16, -108))]
    beard = [
        Piece("M16 -176H84C86 -146 70 -116 42 -88C22 -112 12 -146 16 -176Z", "cream", 3, 4),
        line("M34 -168L40 -118M54 -168L48 -112", edge("cream"), 3.5),
        line("M12 -238Q28 -250 44 -240", "cream", 9),
    ]
    head = [
        breath,
        [moved(Piece(horn, "gold", 3, 0), place(x, y, 1, angle)) for x, y, angle in ((-12, -212, -22), (18, -224, -4))] if old else horns,
        [Piece(leaf(-22, y, 32, angle, 0.5), "flame", 2, 0) for y, angle in ((-212, 190), (-194, 160))],
        Piece(
            "M-30 -204C-30 -252 40 -256 54 -218C70 -222 96 -218 96 -194C96 -168 60 -164 14 -164C-14 -164 -30 -180 -30 -204Z", "red", 4, 6
        ),
        eye,
        flat(circle(82, -204, 4), "ink"),
        line("M36 -186Q62 -178 92 -184", edge("red"), 4),
        beard if old else flat("M52 -182l6 13l6 -12M72 -181l5 12l6 -13", "cream"),
    ]
    return Puppet(
        body,
        Limb(head, (4, -170)),
        Limb(arm((42, -112), (74, -96), "red", "gold", 24), (42, -112)),
        Limb(arm((-40, -110), (-22, -78), edge("red"), "gold", 24), (-40, -110)),
        two_legs(edge("red"), 36, 38, 46),
        [wings, tail],
        unit=2.2,
    )


# How each fights, its scale in the field, and the middle and scale of its small portrait.
MONSTERS = {
    imp: ("strike", 1.1, (0, -50), 1.4),
    wolf: ("strike", 1, (0, -86), 1.4),
    raven: ("throw", 1, (0, -96), 1.5),
    toadstool: ("throw", 1.05, (0, -64), 1.15),
    boar: ("strike", 1.1, (20, -50), 1.4),
    wisp: ("throw", 1.05, (0, -54), 1.2),
    bramble: ("strike", 0.85, (0, -200), 0.68),
    golem: ("strike", 0.85, (0, -198), 0.8),
    dragon: ("throw", 0.85, (28, -210), 0.76),
}


def pictures():
    yield from frames("dragon_old", partial(dragon, old=True), "throw", 0.95)
    for draw, (attack, scale, middle, zoom) in MONSTERS.items():
        name, figure = draw.__name__, still(draw)
        yield from frames(name, draw, attack, scale, {"skill": SKILL} if draw(Pose()).unit > 1 else None)
        yield f"head/{name}", medallion(figure, middle, zoom, "tan")
        left, _, width, height = Picture(figure).bounds()
        large = min(440 / width, 480 / height, 3.4)
        yield f"hero/{name}", boxed(at(cut(figure, 6 / large, 11 / large), 230 - (left + width / 2) * large, 550, large), 460, 560)
