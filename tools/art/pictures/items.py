"""item/, tech/ and skill/: families of icons put together from the pieces of the plain ones."""
from dataclasses import replace

from kit.palette import edge
from kit.paper import Piece, at, cut, flatten, fold, folded, line, mirrored, moved, thread, within
from kit.picture import boxed, icon, shrunk, sticker
from kit.shapes import band, leaf, place, poly, rect, star, strip, turn
from pictures import effects, heroes, icons


CHESTS = {
    "wood": ("wood", "bark"),
    "iron": ("rock", "night"),
    "silver": ("slate", "steel"),
    "gold": ("gold", "cream"),
    "royal": ("red", "gold"),
    "plum": ("plum", "gold"),
    "night": ("night", "gold"),
    "moss": ("moss", "bark"),
    "summer": ("gem", "cream"),
    "autumn": ("flame", "plum"),
}
GOODS = {
    "gold": icons.gold,
    "diamond": icons.diamond,
    "food": icons.food,
    "wood": icons.wood,
    "crystal": icons.crystal,
    "exp": icons.hero_exp,
    "energy": icons.energy,
}
# Where the pieces of a handful lie, and how large. Two lightnings side by side would look like the runes of the SS.
TWO = (33, 38, 0.6), (58, 56, 0.72)
THREE = (25, 42, 0.54), (71, 42, 0.54), (48, 54, 0.74)
SPEED_UPS = {"any": None, "build": icons.hammer, "research": icons.book, "heal": icons.heart}
SHARDS = {"green": "moss", "blue": "slate", "purple": "plum", "orange": "flame"}
TICKETS = {
    "recruit": ("slate", icons.helmet),
    "elite": ("gold", icons.crown),
    "arena": ("red", icons.crossed_swords),
    "move": ("teal", icons.city),
}
GRADES = {1: "moss", 2: "slate", 3: "plum"}
SHARD = poly([(30, 8), (66, 12), (86, 38), (78, 58), (82, 74), (52, 88), (36, 78), (16, 76), (8, 42), (20, 30)], 3)


def composed(base, *stickers):
    return boxed([cut(base), stickers], 96)


def repapered(parts, papers):
    """The same pieces cut from other papers."""
    shades = papers | {edge(old): edge(new) for old, new in papers.items()}
    return [replace(part, color=shades.get(part.color, part.color)) if hasattr(part, "color") else part for part in flatten(parts)]


def pack(goods, size, handful):
    """A handful, a sack or a crate."""
    if size == 1:
        return boxed([sticker(goods, *spot) for spot in handful], 96)
    if size == 2:
        sack = [
            folded("M22 44C4 62 8 86 30 86H66C88 86 92 62 74 44Z", "tan", 48, 0.25),
            Piece(rect(16, 40, 64, 13, 6.5), "wood", 3, 3.5),
            thread("M24 75Q48 82 72 75", edge("tan")),
        ]
        return boxed([sticker(goods, 32, 29, 0.5), sticker(goods, 62, 27, 0.54), cut(sack), sticker(goods, 48, 67, 0.34)], 96)
    crate = [
        Piece(rect(8, 48, 80, 38, 4), "red", 3, 0),
        fold(rect(8, 48, 80, 38, 4), 48, 0.14),
        mirrored(Piece(rect(8, 48, 11, 38, 3), "gold", 3, 0), 48),
        Piece(rect(5, 45, 86, 10, 4), "gold", 3, 3),
    ]
    return boxed(
        [
            sticker(goods, 48, 22, 0.54),
            sticker(goods, 23, 34, 0.48),
            sticker(goods, 73, 34, 0.48),
            cut(crate),
            sticker(goods, 48, 70, 0.36),
        ],
        96,
    )


def speed_up(sign, size):
    glass = moved(repapered(icons.hourglass(), {"wood": ("wood", "slate", "red")[size - 1]}), place(-10, 0))
    arrows = [Piece(poly([(x, 58), (x + 17, 72), (x, 86)]), "moss", 2, 2) for x in range(76 - 11 * (size - 1), 77, 11)]
    return composed([glass, arrows], sign and sticker(sign(), 71, 30, 0.5))


def shard(color, inside):
    return icon([Piece(SHARD, color, 4, 0), within(SHARD, inside), line(SHARD, color, 5)])


def ticket(color, sign):
    shape = "M6 22H90V38a9 9 0 0 0 0 18V72H6V56a9 9 0 0 0 0 -18Z"
    return composed(
        moved([Piece(shape, color, 3, 0), line(rect(19, 28, 58, 38, 4), "cream", 2.2, 0.8, "6 6")], turn(-14)),
        sticker(sign(), 48, 46, 0.54),
    )


def peace_shield(size):
    dome = "M8 78V52a40 42 0 0 1 80 0V78Z"
    stars = [Piece(star(48 + (i - (size - 1) / 2) * 19, 79, 10), "cream", 1.5, 0) for i in range(size)]
    return icon(
        [
            folded(dome, ("teal", "gem", "gold")[size - 1], 48, 0.35, 0),
            shrunk(icons.city(), 48, 46, 0.6),
            Piece(rect(5, 69, 86, 19, 7), GRADES[size], 3, 0),
            stars,
        ]
    )


def sheaf():
    ear = [
        Piece(strip((48, 86), (48, 40), 5), "tan", 0, 0),
        [Piece(leaf(48, y, 20, -90 + side, 0.5), "gold", 2, 2) for y, side in ((24, 0), (34, -38), (34, 38), (46, -42), (46, 42))],
    ]
    return [[moved(ear, turn(angle, 48, 68)) for angle in (-30, 30, 0)], Piece(rect(37, 62, 22, 10, 4), "red", 2, 2)]


def technologies():
    return {
        "castle": icons.city(),
        "weapon_drill": icons.crossed_swords(),
        "shield_drill": icons.shield(),
        "health": icons.heart(),
        "march": icons.boots(),
        "harvest": sheaf(),
        "research": icons.book(),
    }


def skills():
    swirl = icons.circling_arrows("gem")
    quake = Piece(star(48, 60, 36, 9, 0.6), "gold", 3, 0)
    chimes = [Piece(band(48, 46, 46, 39, angle - 24, angle + 24), "gem", 2, 0) for angle in (-20, 200)]
    stars = [
        [Piece(strip((x - 16, y - 22), (x, y), 3, 11), "gem", 0, 0), folded(star(x, y, size), "gold", x, 0.35, 2.5)]
        for x, y, size in ((70, 34, 15), (28, 42, 14), (56, 68, 21))
    ]
    return {
        "ferrywoman": [swirl, moved(heroes.ferrywoman().tool, place(42, 54, 0.23, 42))],
        "lamplighter": [Piece(star(48, 50, 42, 12, 0.74), "cream", 2, 0), moved(heroes.lantern(0, 0), place(48, 52, 0.82))],
        "fowler": icons.bow(),
        "quarryman": [quake, shrunk(icons.hammer(), 52, 42, 0.9)],
        "bellfounder": [chimes, shrunk(icons.bell(), 48, 50, 0.88)],
        "saltmaker": [icons.flame(), [Piece(star(x, y, 13, 4, 0.75), "mist", 2, 2) for x, y in ((26, 74), (70, 74), (48, 78))]],
        "drover": icons.horn(),
        "clockmaker": moved(effects.bomb(), place(48, 58, 1.36)),
        "gravedigger": [shrunk(icons.skull(), 42, 44, 0.9), shrunk(icons.heart(), 70, 70, 0.46)],
        "herbwife": [heroes.sprig(44, 92, 82, -90, "moss"), shrunk(icons.heart(), 70, 70, 0.44)],
        "pilot": icons.target(),
        "stargazer": stars,
    }


def pictures():
    for name, papers in CHESTS.items():
        yield f"item/chest_{name}", icon(icons.chest(*papers))
        yield f"item/chest_{name}_open", icon(icons.chest_open(*papers))
    for size in (1, 2, 3):
        for name, goods in GOODS.items():
            yield f"item/{name}_{size}", pack(goods(), size, THREE if name == "energy" else TWO)
        for name, sign in SPEED_UPS.items():
            yield f"item/speed_{name}_{size}", speed_up(sign, size)
        yield f"item/shield_{size}", peace_shield(size)
    for name, color in SHARDS.items():
        yield f"item/shard_{name}", shard(color, [fold(SHARD, 48), shrunk(icons.helmet(), 47, 48, 0.62)])
    for draw in heroes.HEROES:
        yield f"item/shard_{draw.__name__}", shard("gold", at(heroes.head(draw()).parts, 2, 2, 0.72))
    for name, (color, sign) in TICKETS.items():
        yield f"item/ticket_{name}", ticket(color, sign)
    for name, parts in technologies().items():
        yield f"tech/{name}", composed(parts, sticker(icons.up_arrow(), 76, 74, 0.38))
    for name, parts in skills().items():
        yield f"skill/{name}", icon(parts)
