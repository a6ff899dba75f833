"""What alliances build on the world map: fortresses, flags and dragons' nests, and their signs from afar.

They stand on 0 0. Near things are drawn with 50 pixels for a unit of the world, signs as large as they are on the screen.
"""

from kit.palette import edge
from kit.paper import Piece, cut, flat, folded, line, mirrored, moved
from kit.picture import Picture
from kit.shapes import arch, circle, place, puff, rect, twinkle
from pictures import buildings
from pictures.backdrops import tent
from pictures.buildings import battlement, tower, wall, window
from pictures.map_towns import plate, rampart

# The cloth takes the colour of the alliance's land: the player's own, then those of all others.
OTHERS = ["#CB3A2D", "#3B8488", "#835A78", "#E5823A", "#2D4756", "#F0B73E", "#9C6742", "#D3E0D6", "#211719", "#70665A"]
LANDS = {"mine": "#52773F"} | dict(enumerate(OTHERS))


def banner_mast(height):
    """The mast of an alliance with its star."""
    return [
        Piece(rect(-4, -height, 8, height, 3), "wood", 0, 0),
        folded(f"M-44 {30-height}H44V{124-height}L0 {104-height}L-44 {124-height}Z", "cloth", 0, 0.16, 3, 4),
        line(f"M-36 {38-height}H36", "cream", 2.2, 0.8, "7 7"),
        Piece(rect(-52, 22 - height, 104, 9, 4.5), "wood", 2, 2),
        Piece(circle(0, -height, 8), "gold", 2, 0),
        Piece(twinkle(0, 72 - height, 24), "cream", 0, 2, outer=False),
    ]


def fort():
    """An alliance's fortress: bastions round its banner."""
    front = [(-160, 6), (-118, 52), (-62, 78), (-26, 86)]
    gate = [Piece(battlement(34, 62, 4), "stone", 2.5, 3), flat(arch(0, 0, 42, 50), "bark"), flat(arch(0, 0, 32, 44), "ink")]
    bars = line("M-8 -40V-12M8 -40V-12M-15 -28H15", "wood", 3)
    return cut(
        [
            plate(196),
            mirrored(tower(-122, -52, 34, 54, "stone", "cloth")),
            moved(banner_mast(250), place(0, -6)),
            wall(0, 14, 96, 66, "parch"),
            Piece(battlement(54, 78, 5), "parch", 2.5, 3, place(0, 14)),
            mirrored(window(27, -14, 12, 22)),
            mirrored(moved(tent("cloth"), place(-84, 34, 0.56))),
            mirrored(
                [
                    Piece(rampart(front, 32, 11), "stone", 2.5, 4),
                    tower(-162, 10, 36, 58, "stone", "cloth"),
                    tower(-86, 76, 36, 56, "stone", "cloth"),
                ]
            ),
            moved([gate, bars], place(0, 96)),
        ],
        3.4,
        9,
    )


def flag_place():
    """The mast that marks an alliance's land."""
    heap = [Piece(circle(x, y, 20, 14), "stone", 3, 3) for x, y in ((-26, 4), (24, 6), (-2, 12))]
    return cut(
        [Piece(circle(0, 4, 78, 48), "cloth", 6, 0), line(circle(0, 4, 68, 40), "cream", 2.4, 0.8, "10 8"), banner_mast(230), heap], 3.4, 8
    )


def nest(level):
    """A dragon's nest, the middle of a region."""
    ground = [Piece(puff(0, 6, 196, 96, 15), "clay", 7, 0), flat(puff(0, 8, 166, 74, 15), edge("clay"), 0.3)]
    return cut([ground, moved(buildings.lair(level), place(0, 46, 1.5))], 3.4, 9)


def fort_sign():
    return cut(
        [
            Piece(circle(0, 14, 72, 40), "cloth", 6, 0),
            line(circle(0, 14, 62, 33), "cream", 2.5, 0.8, "9 7"),
            Piece(rect(-4, -150, 8, 90, 3), "wood", 0, 0),
            folded("M4 -146H62L50 -124L62 -102H4Z", "cloth", 4, 0, 3, 3),
            Piece(twinkle(28, -124, 14), "cream", 0, 2, outer=False),
            [Piece(battlement(19, 56, 3), "stone", 2.5, 3, place(x, 16)) for x in (-44, 44)],
            Piece(battlement(34, 62, 4), "parch", 2.5, 3, place(0, 24)),
            flat(arch(0, 24, 30, 38), "bark"),
            flat(arch(0, 24, 21, 32), "ink"),
        ],
        4,
        6,
    )


def flag_sign():
    return cut(
        [
            Piece(circle(0, 2, 24, 13), "stone", 4, 0),
            Piece(rect(-3.5, -92, 7, 94, 3), "wood", 0, 0),
            folded("M3 -90H50L40 -71L50 -52H3Z", "cloth", 3, 0, 3, 3),
            Piece(twinkle(21, -71, 12), "cream", 0, 2, outer=False),
        ],
        4,
        5,
    )


def nest_sign(level):
    return cut([Piece(circle(0, 4, 92, 40), "clay", 6, 0), moved(buildings.lair(level), place(0, 16, 0.72))], 4, 6)


def pictures():
    for name, draw in {"fort": fort, "flag": flag_place, "sign_fort": fort_sign, "sign_flag": flag_sign}.items():
        for land, dye in LANDS.items():
            yield f"map/{name}_{land}", Picture(draw(), dye=dye)

    for level in (1, 2, 3):
        yield f"map/nest_{level}", Picture(nest(level))
        yield f"map/sign_nest_{level}", Picture(nest_sign(level))
