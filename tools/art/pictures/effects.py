"""fx/, bullet/ and board/: what flies, bursts and marks. All have their middle at 0 0; bullets point to the right."""

from kit.palette import edge
from kit.paper import Piece, cut, flat, folded, line, mirrored, moved, reach_of, thread
from kit.picture import Picture, shrunk
from kit.shapes import circle, gear, hoop, leaf, pair, place, polar, poly, puff, rect, scallop, star, tongue, twinkle
from pictures import icons


def centred(parts, size=None):
    """A picture that can be turned round its middle."""
    size = size or max(abs(value) for point in reach_of(parts) for value in point)
    half = int(size) + 1
    return Picture(parts, view=(-half, -half, 2 * half, 2 * half))


def burst(radius, rays, color="gold", inner=0.62):
    return [Piece(star(0, 0, radius, rays, inner), color, 3, 5), flat(star(0, 0, radius * 0.7, rays, inner + 0.04), "cream")]


def fire(height):
    return [
        Piece(tongue(0, height / 2, height), "red", height / 30, 0),
        flat(tongue(0, height * 0.48, height * 0.7), "flame"),
        flat(tongue(0, height * 0.46, height * 0.42), "gold"),
    ]


def plus(x, y, size, color):
    return Piece(
        rect(x - size, y - size / 2.8, 2 * size, size / 1.4, size / 6) + rect(x - size / 2.8, y - size, size / 1.4, 2 * size, size / 6),
        color,
        size / 10,
        0,
    )


def rays(first, count):
    return [
        flat(f"M0 0L{pair(polar(0,0,250,angle-7))}L{pair(polar(0,0,250,angle+7))}Z", color, 0.55)
        for angle, color in zip(range(first, first + 30 * count, 30), ["gold", "cream"] * 6)
    ]


def effects():
    ghost = [
        Piece("M-26 26V-8a26 26 0 0 1 52 0V26" + scallop(26, -26, 4, 8) + "Z", "cream", 3, 4),
        mirrored(line("M6 -12l9 9m0 -9l-9 9", width=3)),
        flat(circle(0, 8, 4, 5), "ink"),
        line(circle(0, -44, 17, 5), "gold", 4),
    ]
    return {
        "star": folded(twinkle(0, 0, 30), "gold", 0, 0.35, 2.5),
        "spark": flat(twinkle(0, 0, 24), "cream"),
        "dot": flat(circle(0, 0, 16), "cream"),
        "chip": folded(poly([(-14, -9), (11, -14), (15, 8), (-9, 14)]), "red", 0, 0.25, 2),
        "ring": burst(76, 14, inner=0.78),
        "hit": burst(44, 9),
        "slash": [Piece("M-34 -50C36 -50 62 6 26 54C32 6 14 -30 -34 -50Z", "cream", 3, 4), line("M-2 -40C32 -24 42 4 34 30", "gold", 3)],
        "heal": cut([plus(-6, 4, 24, "moss"), plus(26, -24, 11, "sage")], 3, 3),
        "burn": fire(76),
        "smoke": [
            Piece(puff(0, 0, 30, 26, 7), "cream", 4, 5, shade=0.12),
            line("M-14 4a9 9 0 0 0 16 5M6 -12a8 8 0 0 1 12 8", edge("cream"), 3),
        ],
        "death": ghost,
        "merge": [
            Piece(hoop(0, 0, 62, 50), "gold", 3, 0),
            thread(circle(0, 0, 56), "cream", 2.5),
            [Piece(twinkle(*polar(0, 0, 80, 45 * i), 11 if i % 2 else 18), "cream" if i % 2 else "gold", 2, 0) for i in range(8)],
        ],
        "sparkle": [
            Piece(twinkle(-8, 4, 30), "gold", 2.5, 0),
            flat(twinkle(-8, 4, 14), "cream"),
            Piece(twinkle(24, -22, 14), "cream", 2, 0),
            Piece(twinkle(26, 26, 9), "cream", 1.5, 0),
        ],
        "rays": rays(0, 12),
        # White, so that a window can give it any colour.
        "halo": [flat(star(0, 0, radius, 16, 0.62, angle), "#FFFFFF", 0.42) for radius, angle in ((250, -90), (205, -78.75), (160, -90))],
        "shock": [line(circle(0, 0, 90), "cream", 9), line(circle(0, 0, 72), "cream", 4, 0.7, "16 16.3")],
        "leaf": [Piece(leaf(-18, 14, 46, -38, 0.5), "moss", 2, 0), line("M-20 16L8 -6", edge("moss"))],
        "coin": [Piece(circle(0, 0, 22), "gold", 3, 0), line(circle(0, 0, 16), edge("gold")), flat(star(0, 0, 11), "cream")],
    }


def arrow(shaft="wood", feather="red", width=4):
    return [
        Piece(rect(-30, -width / 2, 58, width, 1.5), shaft, 0, 0),
        Piece(poly([(42, 0), (26, -width * 2), (26, width * 2)], 1), "steel", 1.5, 0),
        Piece(poly([(-16, 0), (-24, -9), (-39, -9), (-32, 0), (-39, 9), (-24, 9)], 1), feather, 0, 0),
    ]


def bomb():
    return [
        Piece(rect(-3, -30, 6, 14), "gold", 0, 0),
        mirrored(Piece(hoop(8, -32, 8, 3), "gold", 1.5, 0)),
        folded(circle(0, 0, 20), "night", 0, 0.2, 2),
        flat(gear(0, 0, 12), "gold"),
        flat(circle(0, 0, 4), "night"),
    ]


def bullets():
    return {
        "arrow": arrow(),
        "bolt": arrow("bark", "gold", 7),
        "stone": folded(poly([(-20, -8), (-6, -21), (15, -16), (22, 4), (8, 20), (-14, 17)], 5), "rock", 0, 0.25),
        "fire": moved(fire(58), place(-8, 0, 1, -90)),
        "flask": shrunk(icons.remedy(), 0, 0, 0.46, 50),
        "bomb": bomb(),
        "salt": [
            Piece(star(x, y, size, 4, 0.75), color, 2, 0)
            for x, y, size, color in ((-22, -8, 8, "flame"), (-16, 12, 9, "gold"), (6, 0, 18, "mist"))
        ],
        "spark": [Piece(poly([(-44, 0), (0, -10), (0, 10)]), "gem", 0, 0), folded(star(6, 0, 21), "gold", 6, 0.35, 2)],
    }


def tile(color, *marks):
    card = [Piece(rect(-67, -58, 134, 109, 12), color, 7, 0), line("M-55 -55H55", "cream", 3, 0.45)]
    return Picture([card, marks], view=(-67, -58, 134, 116))


def tiles():
    seam = rect(-56, -47, 112, 88, 7)
    return {
        "tile": tile("#BFCDA0"),
        "tile_dark": tile("sage"),
        "tile_foe": tile("tan"),
        "tile_chosen": tile("cream", thread(seam, edge("gold"))),
        "tile_merge": tile("gold", thread(seam, "cream"), flat(twinkle(0, -3, 34), "cream")),
    }


def pictures():
    for name, parts in effects().items():
        yield f"fx/{name}", centred(parts)
    # Six of them, turned round their left side, reach as far as the widest screen and take less memory than one large picture.
    yield "fx/rays_sixth", Picture(rays(-15, 2), view=(0, -96, 248, 192))
    for number, (width, height, bumps) in enumerate(((330, 130, 11), (270, 150, 9), (380, 120, 13)), 1):
        yield f"fx/cloud{number}", Picture(
            [
                Piece(puff(0, 0, width, height, bumps), "cream", 10, 22, shade=0.14),
                thread(puff(0, 0, width * 0.84, height * 0.72, bumps), edge("cream"), 4),
            ]
        )
        # Over the world map: thin enough to see the land through them, and their shadows on it.
        yield f"fx/drift{number}", centred([flat(puff(0, 0, width, height, bumps), "cream", 0.42)])
        yield f"fx/drift_shadow{number}", centred([flat(puff(0, 0, width, height, bumps), "ink", 0.1)])
    for name, parts in bullets().items():
        yield f"bullet/{name}", centred(cut(parts, 2.4, 3))
    for name, picture in tiles().items():
        yield f"board/{name}", picture
