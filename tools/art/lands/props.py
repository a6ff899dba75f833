"""Objects that several lands use. All have their foot at 0 0."""

from kit.landscape import boulder
from kit.palette import edge, mix
from kit.paper import Piece, at, flat, folded, line
from kit.shapes import circle, num, poly, rect, scallop
from pictures import buildings


def tent(color):
    return [
        buildings.pennant(0, -98, "gold"),
        Piece("M-46 -48H46L54 0H-54Z", "parch", 3, 0),
        flat("M0 -48L20 0H-20Z", "bark"),
        folded("M0 -104L60 -48" + scallop(60, -60, 7, 7) + "Z", color, 0, 0.2, 3, 4),
    ]


def fence():
    return [
        [Piece(rect(-56, y, 112, 8, 2), "tan", 2, 2) for y in (-38, -20)],
        [Piece(poly([(x - 6, 0), (x - 6, -46), (x, -55), (x + 6, -46), (x + 6, 0)]), "wood", 0, 2) for x in (-42, 0, 42)],
    ]


def stump():
    return [
        Piece("M-20 -28H20L22 -8L32 0H-32L-22 -8Z", "bark", 0, 3),
        Piece(circle(0, -28, 20, 8), "tan", 0, 0),
        line(circle(0, -28, 10, 3.5), edge("tan"), 2),
    ]


def pond(width, shore, color="slate"):
    ripples = f"M{num(-width*.5)} -6h{num(width*.36)}M{num(width*.1)} 8h{num(width*.42)}M{num(-width*.3)} {num(width*.13)}h{num(width*.3)}"
    water = flat(circle(0, 3, width * 0.93, width * 0.23), color)
    return [Piece(circle(0, 0, width, width * 0.27), shore, 0, 3), water, line(ripples, "cream", 4, 0.7)]


def shore(land_color, road="parch"):
    """The rim of a pond in a land of that colour."""
    return mix(road, land_color, 0.3)


def ruin(color="stone"):
    return [at(Piece(buildings.battlement(60, 56, 4), color, 3, 5), 0, 0), at(boulder(color), -70, 12)]


def gate(road):
    """The stronghold at the end of the road. Each era has its own."""
    return buildings.gate((road - 1) // 4 + 1), 540, 706, 1.15
