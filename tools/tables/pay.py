"""The rewards of the map, rallies and the arena, as fractions of the reward for a won stage."""

from . import sheets
from .curves import between

# In gold and hero experience. Chests, stones and minutes of waiting come on top, about half as much.
MONSTER, RALLY = 0.1, 0.08

# Per ten minutes, and in gold per hour for a line-up in an area; the first ones there are up to twice as fast.
GATHERING, GOLD_GATHERING, AREA = 0.12, 0.1, 0.12

# An attack on a neighbour yields as much as this many minutes of gathering. After several a day, neighbours hide most of their goods.
RAID_MINUTES, RAIDS_A_DAY = 10, 10

# In a chest of the arena, in addition to its random contents. About every second fight opens one.
ARENA = 0.2

# The amount of each resource that is worth a diamond in the shop.
FOR_A_DIAMOND = {"gold": 50, "farm": 100, "wood": 100, "crystal": 50}

# The stages at which players typically fight monsters of some levels, use points and rallies of each level, and have an alliance that
# holds such areas: `dotnet run -c Release --project tests/Benchmarks -- evening`.
MONSTER_STAGES = {1: 8, 8: 11, 13: 15, 16: 20, 21: 25, 25: 31, 28: 35, 31: 40, 34: 45, 37: 50, 41: 55, 45: 60}
POINT_STAGES = [15, 25, 35, 45, 55]
RALLY_STAGES = [25, 31, 38, 47, 56]
AREA_STAGES = [17, 25, 33, 43]


class Pay:
    """The rewards of the stages, by number."""

    def __init__(self, gold, experience):
        self.gold, self.experience = gold, experience

    def monster(self, level):
        return self.both(MONSTER, between(MONSTER_STAGES, level))

    def rally(self, level):
        return self.both(RALLY, RALLY_STAGES[level - 1])

    def gathered(self, kind, level, minutes):
        share = GOLD_GATHERING if kind == "gold" else GATHERING
        return neat(share * minutes / 10 * self.worth(POINT_STAGES[level - 1]) * FOR_A_DIAMOND[kind])

    def area(self, level):
        return neat(AREA * self.worth(AREA_STAGES[level - 1]) * FOR_A_DIAMOND["gold"])

    def both(self, share, stage):
        """Gold and experience."""
        return [neat(share * between(each, stage)) for each in (self.gold, self.experience)]

    def worth(self, stage):
        """In diamonds."""
        return (self.gold[stage] + self.experience[stage]) / FOR_A_DIAMOND["gold"]


def settings():
    yield {"id": 1201, "comment": "An attack on a neighbour brings what so many minutes of gathering do", "val": RAID_MINUTES}
    yield {"id": 1202, "comment": "Attacks of a day after which neighbours hide most of their stores", "val": RAIDS_A_DAY}
    yield {"id": 1203, "comment": "Share of a won stage in a chest of the arena", "val": ARENA}


def write():
    sheets.put("CR8Config", settings())


def neat(value):
    """Rounds to two digits, which are enough for players to compare."""
    return int(float(f"{value:.2g}"))
