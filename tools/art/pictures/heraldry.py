"""flag/: the cloths and signs that an alliance's flag is put together from. frame/: the frames round a player's portrait."""

from kit.palette import edge
from kit.paper import Piece, cut, folded, line
from kit.picture import boxed, icon, shrunk
from kit.shapes import circle, hoop, leaf, polar, poly, rect, scallop, star, twinkle
from pictures import controls, icons


# Colour, and the hem from the lower right corner to the lower left one.
CLOTHS = (
    ("red", "V88L48 72L17 88"),
    ("slate", "V70L48 90L17 70"),
    ("plum", "V78" + scallop(79, 17, 4, 9)),
    (edge("gold"), "V88L48 72L17 88"),
    ("pine", "V62C79 98 17 98 17 62"),
    ("night", "V88L64 76L48 88L32 76L17 88"),
    ("clay", "V76H66V88H30V76H17"),
    ("bark", "V70L48 90L17 70"),
)


def cloth_pieces(color, hem):
    return [
        folded(f"M17 10H79{hem}V10Z", color, 48, 0.12),
        Piece(rect(10, 5, 76, 8, 4), "wood", 2, 3),
        line("M24 19H72", "cream", 2, 0.7, "6 6"),
    ]


def signs():
    tower = "M34 64L36 38H32V26H39V31H44.5V26H51.5V31H57V26H64V38H60L62 64H53V54a5 5 0 0 0 -10 0V64Z"
    fir = poly([(48, 23), (61, 42), (55, 42), (67, 58), (52, 58), (52, 66), (44, 66), (44, 58), (29, 58), (41, 42), (35, 42)], 1)
    # No sun: a white one with many points on blue is the sign of a Chinese party.
    bell = "M43 29A5 5 0 1 1 53 29C61 32 63 39 63 46C63 54 66 56 69 60H27C30 56 33 54 33 46C33 39 35 32 43 29Z"
    bell += "M41 63H55A7 6 0 0 1 41 63Z"
    return (
        star(48, 46, 21),
        twinkle(48, 45, 22),
        "M54 26A19 19 0 1 0 66 53A16 16 0 0 1 54 26Z",
        tower,
        controls.heater(48, 44, 19),
        fir,
        poly([(32, 60), (28, 32), (40, 42), (48, 26), (56, 42), (68, 32), (64, 60)], 1),
        bell,
    )


def frame(color, behind=None, before=None):
    return boxed(
        cut([behind, Piece(hoop(80, 80, 72, 61), color, 2.5, 0), line(circle(80, 80, 66.5), "cream", 2, 0.7, "8 7.5"), before], 3, 4), 160
    )


def pictures():
    for number, ((color, hem), shape) in enumerate(zip(CLOTHS, signs()), 1):
        yield f"flag/cloth{number}", icon(cloth_pieces(color, hem))
        yield f"flag/sign{number}", boxed(Piece(shape, "cream", 0, 2.5), 96)
    yield "frame/plain", frame("wood")
    yield "frame/laurel", frame("pine", before=controls.laurel(80, 80, 66, "moss", 98, 193))
    yield "frame/silver", frame("steel", before=[Piece(twinkle(*polar(80, 80, 67, angle), 14), "gem", 2, 2) for angle in range(0, 360, 90)])
    yield "frame/gold", frame(
        "gold",
        [Piece(leaf(*polar(80, 80, 63, angle), 22, angle, 0.6), "flame", 2, 0) for angle in range(0, 360, 20)],
        Piece(star(80, 147, 18), "red", 2.5, 3),
    )
    yield "frame/royal", frame("plum", before=[controls.laurel(80, 80, 66, "gold", 98, 174), shrunk(icons.crown(), 80, 8, 0.6)])
