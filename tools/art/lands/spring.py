"""Spring: meadows in blossom below snowy mountains."""

from kit.landscape import DAY, bush, fir, tree
from kit.palette import lighter
from kit.paper import Piece, at, line
from kit.picture import Picture
from kit.shapes import leaf
from lands.land import Land, apart, placed
from lands.props import fence, gate, pond, shore
from pictures import buildings, city, curios

BLOSSOM = lighter("cheek", 0.48)
# Paler than any meadow: on one of its own colour, half a crown is lost.
YOUNG = lighter("sage", 0.4)
MILL = buildings.windmill(still=False)
POND = shore("sage")
FOLD = [at(fence(), 0, 6), city.sheep(-30, 40), city.sheep(40, 52, True)]
PLACES = (
    [at(buildings.house("slate"), 0, 0), at(buildings.house(), 84, 26, 1.1)],
    FOLD,
    [at(pond(130, POND), 0, 0), at(MILL, 96, -26)],
    [at(buildings.house(), -46, 0), at(buildings.house("slate", "parch"), 60, 20, 1.1)],
)
FINDS = (curios.scarecrow(), curios.well(), curios.maypole(), curios.herd((-54, 0, False), (56, 16, True)))
LANDMARKS = (
    [gate(1)],
    [(MILL, 760, 1100, 1.2)],
    [(buildings.house("slate"), 800, 1330, 1.4), (FOLD, 250, 1400, 1.1)],
    [(buildings.house(), 250, 1770, 1.9)],
)

LAND = Land(
    sky=DAY,
    sheets=("#8FB5B4", "#76A39A", "pine", "moss", "sage", "#9CB47B", "moss"),
    woods=(fir("forest"), fir(), fir()),
    plants=(tree(BLOSSOM), fir(), tree(YOUNG), bush("pine"), tree(BLOSSOM), tree("pine")),
    places=(*PLACES[:2], [at(pond(130, POND), 0, 0), at(buildings.windmill(), 96, -26)], PLACES[3]),
    things=placed(LANDMARKS, apart(PLACES, FINDS)),
    green=True,
    life=(
        ("sails", Picture(buildings.sails(), view=(-72, -72, 144, 144))),
        ("petal", Picture([Piece(leaf(-16, 0, 32, 0, 0.5), BLOSSOM, 1.5, 0), line("M-10 0H8", "cream", 2, 0.7)])),
    ),
    balloon=curios.balloon(-170, 300, ("red", "cream"), 0.8),
)
