"""Dusk over the badlands: tents, bones and red leaves."""

from kit.landscape import EVENING, boulder, dead_tree, fir, tree
from kit.paper import at, flat
from kit.shapes import circle
from lands.land import Land, apart, placed
from lands.props import gate, ruin, stump, tent
from pictures import curios

PLACES = (
    [at(tent("bark"), -40, 0), at(tent("red"), 60, 24)],
    [at(stump(), -50, 0), at(boulder("stone"), 40, 14)],
    ruin(),
    [at(tent("slate"), 0, 0), at(stump(), 110, 16)],
)
FINDS = (curios.bones(), curios.stones(), curios.wagon(), curios.campfire())
LANDMARKS = (
    [gate(5)],
    [(tent("red"), 720, 1080, 1), (tent("bark"), 800, 1124, 1.1)],
    [(ruin(), 270, 1440, 1.2)],
    [(stump(), 760, 1790, 1.6), (tent("slate"), 240, 1780, 1.6)],
)

LAND = Land(
    sky=EVENING,
    sheets=("#C79A7C", "#A97765", "#8E6A55", "#C9A171", "tan", "#C9A171", "wood"),
    woods=(fir("clay"), fir("bark"), fir("wood")),
    plants=(tree("clay"), dead_tree(), tree("gold"), boulder()),
    places=PLACES,
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    snow=False,
    balloon=curios.balloon(1720, 320, ("gold", "red"), 0.9),
    small=(
        None,
        [
            flat("".join(circle(x, y, 5, 3) for x, y in spots), color)
            for color, spots in (("clay", ((-14, -2), (6, -6), (16, 3))), ("gold", ((-4, 2), (-20, 4))), ("flame", ((2, 6), (-9, -8))))
        ],
        None,
    ),
)
