"""The six kinds of soldiers in three tiers: their frames, portraits, and the stands that count the merge level."""
from functools import partial

from kit.palette import edge, lighter
from kit.paper import Piece, cut, flat, folded, line, moved
from kit.picture import Picture, shrunk
from kit.puppet import Limb, Puppet, arm, frames, medallion, portrait, small_face, still, two_legs
from kit.shapes import circle, leaf, num, place, poly, puff, rect, scallop, star, strip, turn, twinkle
from pictures import controls, effects, icons


# Steel would do, but where it meets cream it turns pure grey and would be tinted like cloth.
SILVER = lighter("teal", 0.36)

# By tier: what helmets and rims are made of, and the trim of the clothes.
METAL = {1: "rock", 2: SILVER, 3: "gold"}
RIM = {1: "wood", 2: SILVER, 3: "gold"}
TRIM = {1: "bark", 2: "cream", 3: "gold"}
SIZE = {1: 0.98, 2: 1, 3: 1.02}

# Paper and marks for each of a tier's five levels: at a glance two levels differ by colour, and the marks count.
STANDS = (("tan", "bark"), ("sage", "night"), ("slate", "cream"), ("plum", "cream"), ("gold", edge("red")))

# The same hues for the later tiers, deep enough for the golden marks that count there.
DEEP_STANDS = ("bark", "pine", "night", edge("plum"), edge("flame"))

# Maximum height of a figure. A taller one would reach into the marks of the one in the row behind.
TALLEST = 109
NECK = (0, -52)

# The colour of the player's side, for pictures that no material tints.
OWN_DYE = "#5C9DC4"


def mark(tier, x, y, color):
    """What counts a tier's levels, here as on the cards: stars, then suns, then crowns."""
    if tier == 1:
        return flat(star(x, y, 7.4), color)
    if tier == 2:
        return [flat(star(x, y, 7.6, 9, 0.7, corner=0.4), color), flat(circle(x, y, 3.6), "cream")]
    return flat(poly([(x + dx, y + dy) for dx, dy in ((-5, 5), (-6.4, -3), (-2.7, 0.5), (0, -6), (2.7, 0.5), (6.4, -3), (5, 5))], 0.5), color)


def base(level):
    """
    The stand tells the level by its paper and marks, and the side by its margin, which the material tints. Later tiers stand on two steps
    of their metal, lest the strongest soldiers look like beginners.
    """
    tier, index = (level - 1) // 5 + 1, (level - 1) % 5
    paper, ink = STANDS[index]
    places = [(i - index / 2) * 14.5 for i in range(index + 1)]
    if tier == 1:
        stand = [Piece(rect(-42, -7, 84, 26, 12), paper, 4, 0), [mark(tier, x, 11, ink) for x in places]]
    else:
        stand = [
            Piece(rect(-45, 8, 90, 15, 8), METAL[tier], 4, 0),
            Piece(rect(-42, -8, 84, 29, 12), METAL[tier], 2, 0),
            flat(rect(-37, -3, 74, 21, 8), DEEP_STANDS[index]),
            [mark(tier, x, 9.5, lighter("gold", 0.4)) for x in places],
        ]
    return cut(stand, 5, 4, "cloth")


def hero_base():
    """Round and golden, so that a glance finds the heroes in a crowd of soldiers."""
    return cut([Piece(circle(0, 2, 44, 15), "gold", 4, 0), line(circle(0, 2, 36, 10.5), lighter("gold", 0.4), 2.5)], 5, 4, "cloth")


def cape(tier):
    return tier == 3 and Piece("M-14 -56C-34 -42 -40 -26 -42 -12" + scallop(-42, 38, 6, 5) + "C36 -28 30 -44 14 -56Z", "lining", 2, 0)


def plume(tier, x, y):
    return [Piece(leaf(x, y, 32, angle, 0.42), "cloth", 2, 0) for angle in {1: (), 2: (-156,), 3: (-190, -156)}[tier]]


def tunic(tier):
    return [
        Piece("M-14 -56C-19 -44 -23 -26 -25 -13" + scallop(-25, 25, 5, 4) + "C23 -26 19 -44 14 -56Z", "cloth", 2, 2.5),
        flat("M-22 -29Q0 -24 22 -29L23 -23Q0 -18 -23 -23Z", TRIM[tier]),
    ]


def bare_head(pose, skin):
    return [Piece(circle(0, -69, 21), skin, 2, 2.5), small_face(pose, 0, -68)]


def helmet(tier):
    dome = "M-24 -71C-24 -90 -13 -98 0 -98C13 -98 24 -90 24 -71Q0 -81 -24 -71Z"
    return [plume(tier, -11, -90), folded(dome, METAL[tier], 0, 0.4, 2, 2.5)]


def shieldbearer(tier, pose):
    sword = shrunk(icons.upright_sword("gold" if tier == 3 else SILVER, RIM[tier]), 37, -51, 0.5 + 0.04 * tier, 10)
    size = 21 + 2 * tier
    shield = [
        Piece(controls.heater(-15, -30, size), RIM[tier], 2.5, 3),
        flat(controls.heater(-15, -30, size - 4.5), "cloth"),
        Piece(twinkle(-15, -30, 12), "gold" if tier > 1 else "cream", 1.5, 0, outer=False),
    ]
    head = [bare_head(pose, "fair"), helmet(tier), Piece(rect(pose.look[0] - 3, -84, 6, 18, 3), METAL[tier], 1.5, 0)]
    return Puppet(
        tunic(tier),
        Limb(head, NECK),
        Limb([sword, arm((14, -48), (35, -37), "cloth", "fair")], (14, -48)),
        Limb(shield, (-6, -46)),
        two_legs(),
        cape(tier),
    )


def bowman(tier, pose):
    nock = 26 - 20 * pose.drawn
    bow = [
        line(f"M27 -76L{num(nock)} -42L27 -8", "cream", 1.8),
        Piece("M24 -81C56 -66 56 -18 24 -3L25 -10C45 -22 45 -62 25 -74Z", "gold" if tier == 3 else "wood", 2, 2),
    ]
    arrow = pose.loaded and pose.drawn and moved(effects.arrow(width=5), place(nock + 25, -42, 0.7))
    quiver = moved(
        [
            [Piece(leaf(x, -62, 20, -90, 0.4), color, 1.5, 0) for x, color in ((-26, "cream"), (-18, "cloth"))],
            Piece(rect(-29, -66, 14, 38, 4), "wood", 2, 0),
        ],
        turn(-26, -22, -46),
    )
    hood = Piece(
        "M25 -62C28 -86 16 -96 0 -99C-12 -102 -26 -104 -36 -94C-26 -92 -25 -86 -25 -78C-27 -70 -27 -64 -23 -56Q0 -40 23 -56Z",
        "cloth",
        2,
        2.5,
    )
    brim = tier > 1 and line("M-17 -75C-12 -93 17 -93 20 -75", TRIM[tier], 4)
    head = [
        hood,
        plume(tier, -10, -89),
        flat(circle(1.5, -69, 18), "tawny"),
        small_face(pose, 1, -68, 0.86),
        flat("M-16 -72C-14 -92 18 -92 19 -72Q4 -85 -16 -72Z", "bark"),
        brim,
    ]
    return Puppet(
        tunic(tier),
        Limb(head, NECK),
        Limb([bow, arrow, arm((14, -46), (43, -42), "cloth", "tawny")], (12, -46)),
        Limb(arm((-14, -46), (-24 + 32 * pose.drawn, -30 - 10 * pose.drawn), "lining", "tawny"), (-14, -46)),
        two_legs(),
        [cape(tier), quiver],
    )


def rider(tier, pose):
    coat = {1: "wood", 2: "bark", 3: "parch"}[tier]
    legs = tuple(
        Limb([Piece(rect(x - 5, -26, 10, 26, 3), coat, 0, 0), flat(rect(x - 5, -6, 10, 6, 2), "ink")], (x, -26)) for x in (-29, -17, 13, 25)
    )
    neck = Piece(
        "M12 -40C14 -58 20 -70 28 -73L31 -83L37 -73C44 -69 50 -60 55 -52C55 -45 48 -42 44 -45L37 -49C36 -40 35 -32 30 -24Z", coat, 2, 2.5
    )
    horse = [
        Piece(leaf(-34, -42, 34, 118, 0.42), "ink", 0, 0),
        Piece("M30 -76C14 -76 8 -58 7 -44H20Z", "ink", 0, 0),
        Piece(rect(-37, -48, 70, 30, 14), coat, 2, 0),
        neck,
        flat(circle(38, -63, 2.4), "cream" if tier == 2 else "ink"),
        line("M47 -58L42 -47L8 -50", "red", 2.4),
        Piece("M-33 -47H14L17 -21" + scallop(17, -37, 5, 5) + "Z", "cloth", 2, 2.5),
        line("M-33 -26H13", TRIM[tier], 2.5, dash="5 5"),
    ]
    man = [
        Piece("M-20 -68H0L5 -44H-25Z", "lining", 2, 2.5),
        Piece(poly([(-14, -47), (-3, -47), (-3, -34), (3, -32), (3, -26), (-14, -26)], 3), "bark", 0, 2),
    ]
    lance = [
        Piece(rect(12, -90, 5, 56, 2), "wood", 0, 0),
        Piece(poly([(17, -90), (40, -85), (17, -76)], 1), "cloth", 1.5, 0),
        Piece(leaf(14.5, -86, 19, -90, 0.4), "gold" if tier == 3 else SILVER, 1.5, 0),
        arm((-3, -61), (14, -56), "lining", "umber", 9),
    ]
    head = moved([bare_head(pose, "umber"), helmet(tier)], place(-10, -22, 0.8))
    return Puppet([horse, man], Limb(head, (-10, -64)), Limb(lance, (-2, -60)), legs=legs, back=moved(cape(tier), place(-16, -26, 0.76)))


def surgeon(tier, pose):
    """A soldier, with the army's cap and no cross but on the flask: some stages have nobody else to shoot at."""
    apron = [Piece("M-9 -50H9L15 -14Q0 -9 -15 -14Z", "cream", 1.5, 2), flat(rect(-8, -34, 16, 12, 3), "mist")]
    cap = [
        Piece(poly([(-22, -76), (-27, -96, 5), (0, -104, 14), (27, -96, 5), (22, -76), (0, -82, 16)]), "cloth", 2, 2.5),
        tier > 1 and line("M-21 -79Q0 -86 21 -79", METAL[tier], 4.5),
    ]
    head = [plume(tier, -20, -88), Piece(puff(0, -68, 24, 17, 9), "clay", 2, 0), bare_head(pose, "fair"), cap]
    flask = pose.loaded and shrunk(icons.remedy(), 37, -62, 0.36 + 0.04 * tier, 10)
    satchel = [
        arm((-14, -47), (-28, -35), "cloth", "fair"),
        Piece(rect(-43, -32, 27, 21, 5), "gold" if tier == 3 else "wood", 2, 2.5),
        flat(rect(-43, -32, 27, 9, 4), "bark"),
        flat(circle(-29.5, -22, 3), "cream"),
    ]
    return Puppet(
        [tunic(tier), apron],
        Limb(head, NECK),
        Limb([flask, arm((14, -47), (35, -44), "cloth", "fair")], (14, -47)),
        Limb(satchel, (-14, -47)),
        two_legs(),
        cape(tier),
    )


def fire_thrower(tier, pose):
    pot = pose.loaded and [
        moved(effects.fire(26 + 5 * tier), place(39, -76 - 2 * tier)),
        Piece(circle(38, -56, 12, 11), "gold" if tier == 3 else "clay", 2, 2),
        Piece(rect(29, -68, 18, 6, 3), "bark", 1.5, 0),
    ]
    cap = [
        Piece(leaf(-20, -78, 22, 150), "lining", 1.5, 0),
        Piece("M-23 -72C-26 -102 26 -102 23 -72Q0 -82 -23 -72Z", "cloth", 2, 2.5),
        line("M-21 -81Q0 -88 21 -81", "bark", 5),
    ]
    goggles = [
        [Piece(circle(x + pose.look[0] / 2, -86, 8.5), RIM[tier], 1.5, 2), flat(circle(x + pose.look[0] / 2, -86, 5), "flame")]
        for x in (-9, 9)
    ]
    head = [plume(tier, -13, -90), bare_head(pose, "tawny"), cap, goggles]
    keg = [Piece(rect(-42, -62, 27, 40, 9), "wood", 2, 0), line("M-41 -52H-16M-41 -32H-16", METAL[tier], 3.5)]
    body = [tunic(tier), line("M-13 -50L16 -27", "bark", 5), Piece(circle(-2, -40, 5), "flame", 1.5, 0)]
    return Puppet(
        body,
        Limb(head, NECK),
        Limb([pot, arm((14, -47), (37, -43), "cloth", "bark")], (14, -47)),
        Limb(arm((-14, -47), (-26, -30), "cloth", "bark"), (-14, -47)),
        two_legs(),
        [cape(tier), keg],
    )


def catapult(tier, pose):
    load = pose.loaded and folded(circle(-35, -76, 11 + tier), "flame" if tier == 3 else "rock", -35, 0.25, 2)
    beam = [
        Piece(strip((6, -24), (-32, -62), 8), "wood", 2, 2),
        load,
        Piece("M-52 -72H-18A17 14 0 0 1 -52 -72Z", RIM[tier] if tier > 1 else "bark", 2, 2),
    ]
    frame = [
        Piece(poly([(-14, -22), (2, -60), (12, -60), (28, -22), (18, -22), (7, -48), (-4, -22)]), "gold" if tier == 3 else "tan", 2, 2.5),
        Piece(rect(-46, -30, 92, 11, 4), "wood", 2, 2.5),
        Piece("M-20 -29H20V-13" + scallop(20, -20, 4, 5) + "Z", "cloth", 2, 2.5),
    ]
    wheels = [
        [
            Piece(circle(x, -14, 14), RIM[tier] if tier > 1 else "bark", 2, 2),
            flat(circle(x, -14, 9.5), "wood"),
            line(f"M{x-9} -14h18M{x} -23v18", "bark", 3, tf=turn(30 * pose.step + 15 * pose.lean, x, -14)),
            flat(circle(x, -14, 3.5), "gold"),
        ]
        for x in (-31, 31)
    ]
    banner = [
        Piece(rect(5, -104, 4, 48), "bark", 0, 0),
        Piece(poly([(9, -104), (38, -104), (31, -95), (38, -86), (9, -86)], 1), "cloth", 2, 0),
        plume(tier, 7, -90),
    ]
    crew = moved([Piece("M-18 -56H18L24 -10H-24Z", "cloth", 2, 0), bare_head(pose, "fair"), helmet(tier)[1:]], place(31, -15, 0.64))
    return Puppet([banner, crew], main=Limb(beam, (6, -24)), front=[frame, wheels])


# How each kind is drawn and fights, the backdrop of its portraits, and the middle and scale of its small one.
KINDS = {
    "shield": (shieldbearer, "strike", "teal", (0, -68), 1.5),
    "archer": (bowman, "shoot", "sage", (0, -70), 1.5),
    "rider": (rider, "thrust", "tan", (10, -70), 1.25),
    "surgeon": (surgeon, "throw", "teal", (0, -72), 1.5),
    "fire": (fire_thrower, "throw", "tan", (8, -70), 1.4),
    "catapult": (catapult, "sling", "sage", (0, -52), 1),
}


def pictures():
    for kind, (draw, attack, backdrop, middle, scale) in KINDS.items():
        for tier, size in SIZE.items():
            soldier = partial(draw, tier)
            if Picture(still(soldier)).bounds()[1] * size < -TALLEST:
                raise ValueError(f"{kind}{tier} is so tall that it would cover the marks of the row behind")
            yield from frames(f"{kind}{tier}", soldier, attack, size, margin="cream")
            yield f"card/{kind}{tier}", portrait(still(soldier), 200, 240, (2, -51), 1.8, dye=OWN_DYE)
            yield f"head/{kind}{tier}", medallion(still(soldier), middle, scale, backdrop, OWN_DYE)
    for level in range(1, 16):
        yield f"unit/base_{level}", Picture(base(level))
    yield "unit/base_hero", Picture(hero_base())
    yield "unit/shadow", Picture(flat(circle(0, 0, 38, 11), "ink", 0.22))
