"""The game's progression. `tools/table balance` writes it into the tables, and leaves all other cells alone."""

import json
import math
from collections import Counter
from itertools import product
from pathlib import Path

from . import areas, events, field, heroes, lands, pay, rallies, sheets, throne, traits, world
from .curves import amount, between, grown, share
from .heroes import DEFENCE_CONSTANT, HERO_EXPERIENCE, HEROES

# Soldiers. Each kind is defined by its row for merge level 1 in ArmyCfg.tsv, from which the other levels are generated.
KINDS = {101: "shield", 102: "archer", 107: "rider", 111: "surgeon", 105: "fire", 106: "catapult"}
MERGE_LEVELS = 15
MERGE_GROWTH = 2.25  # Of health and attack. At a factor of two, two soldiers would beat the one merged from them ("merges" measures this).
LEVELS_PER_LOOK = 5
RECYCLE_GOLD = [4, 8, 18, 29, 43, 59, 78, 99, 122, 183, 274, 412, 618, 926, 1390]
CARD_POWER = 100
EVOLUTION_STEP_POINTS = 5  # Cost of the next level for a kind of soldier on the map, in points: about an hour of supplies.

# Draws
FIRST_DRAW_PRICE = 20
DRAW_PRICE_STEP = 0.5
PRICED_DRAWS = 2000
STAGES_PER_DRAW_LEVEL = 7
BEST_POOL = 4  # The star mark of pools whose lowest card is one level higher.
# Star mark, price in ordinary draws, and the odds of the lowest level, one more, two more. A level is worth two cards of the one below,
# so every pool gives the same strength per coin. The second is a gamble, the third gives matching cards to merge, the last the best cards.
DRAW_POOLS = [(1, 1, [7000, 2500, 500]), (2, 2, [4000, 0, 6000]), (BEST_POOL, 3, [0, 9500, 500]), (BEST_POOL, 4, [1000, 4500, 4500])]

# Heroes join at a level that makes them useful at once, even late in the game.
JOIN_LEVEL_PER_STAGE = 0.9

# Research. A row contains the requirements for the next level. The castle costs no gold, so that players without gold are never stuck.
# Research in the first era takes as long as a fight or two, so that nobody has to wait on the first evening.
CASTLE_GROWTH = 1.08
CASTLE_STAGES = [2, 4, 7, 10, 12, 15, 18, 21, 26, 31, 36, 41, 46, 51, 56]
CASTLE_SECONDS = [5, 5, 5, 6, 12, 18, 24, 45, 330, 360, 390, 420, 450, 480, 510]
CASTLE_LEVELS = len(CASTLE_STAGES) + 1
TRAINED_AT_ONCE, BATCH_A_LEVEL = 51038, 40  # Soldiers trained at once: this many for each level of the castle, but at least FIRST_BATCH.
FIRST_BATCH = 80  # The number without the bonus, MetaConfig.Reserve_Num_Base.
SOLDIER_POWER = 51020
# By castle level: the power of a soldier on the map, in addition to the initial 1.
SOLDIER_POWERS = [0, 0, 0, 0, 1, 2, 3, 6, 10, 22, 52, 120, 260, 580, 1250, 3400]
CASTLE_HEAD_START = 3  # The castle level required by a stage can be researched this many stages earlier.
DRILLS = {2: ("weapon_drill", 51040), 3: ("shield_drill", 51041)}
# Without the upward arrow, since a tile has an arrow when its research can continue.
RESEARCH_ICONS = {"castle": "icon/e_city", "weapon_drill": "icon/e_battle", "shield_drill": "icon/shield"}
FIRST_CASTLE = 1001  # All players have it. As a condition of the drills, it only connects them to the castle in the tree.
DRILL_STEP = 300  # In ten-thousandths.
DRILL_GOLD = [330, 720, 1270, 1990, 2950, 4140, 5630, 7440, 9540, 12000]
DRILL_STAGES = [8, *range(8, 49, 5)]  # The first two are available together, so that players with gold for one have a choice.
DRILL_SECONDS = [30, 40, 50, 60, *range(600, 1201, 120)]
RESEARCH_TIME_FACTOR = 1

# Stages
CASTLE_GATES_STAGES = True  # From the second era on, stages require the castle level that CASTLE_STAGES gives for them.
ENEMY_FACTOR = 1.25  # From FIRST_HARD_STAGE on. The simulated player loses a quarter of those fights; another 1 % adds about 1.5 points.
FIRST_HARD_STAGE, LAST_STAGE = 10, 60
# By stage: the value of typical heroes with their stars, awakenings and equipment for a player's army.
GROWTH_FACTOR = {1: 1, 3: 1, 5: 1.1, 9: 1.1, 10: 0.97, 20: 1.01, 30: 1.06, 40: 1.17, 50: 1.28, 60: 1.29}
LOOT_FACTOR = 1
LEADER_STRENGTH = 0.5
# They have the armour of a player's heroes, but only last as long as a unit with the armour of soldiers.
LEADER_HEALTH = (1 + heroes.DEFENCE / DEFENCE_CONSTANT) / (1 + heroes.DEFENCE / heroes.HERO_DEFENCE_CONSTANT)
LEADER_LOOT = 3
# By stage: the share of its loot that is in the next chest instead of on enemies. Only winners open chests, so losing doesn't pay off.
CHEST_SHARE = {1: 0, 10: 0, 17: 0.3}
IDLE_SHARE_PER_MINUTE = 0.002  # Of what a win pays.
STAGES_PER_ERA = 20
STAGES_PER_ROAD = 5  # Each road leads through a land of its own.
ADVICE = 17200  # The tutorial's row for stage 0, if it existed.
MERGE_LIMIT_BY_ERA = [10, 12, 15]

GOLD = 11151001
CARD_LETTERS = {"S": 101, "B": 102, "R": 107, "H": 111, "F": 105, "C": 106}
SHOWS_SOLDIER, SHOWS_CHEST, SHOWS_HERO, SHOWS_BOSS = 1, 4, 5, 6
CHESTS = SHOWS_CHEST, SHOWS_HERO, SHOWS_BOSS
GRID, CELL = 7, 3


def era_of(stage):
    return max(stage - 1, 0) // STAGES_PER_ERA


def castle_factor(level):
    return CASTLE_GROWTH ** (min(level, CASTLE_LEVELS) - 1)


def draw_level(stage):
    return 1 + max(stage - 1, 0) // STAGES_PER_DRAW_LEVEL


def first_cards():
    return {int(row["army_type"]): row for row in sheets.table("CArmy").read() if int(row["army_type"]) in KINDS and row["quality"] == "1"}


def soldiers():
    for (kind, first), level in product(first_cards().items(), range(1, MERGE_LEVELS + 1)):
        look = f"{KINDS[kind]}{(level - 1) // LEVELS_PER_LOOK + 1}"
        yield first | {
            "id": kind * 1000 + level,
            "quality": level,
            "level_up_id": kind * 1000 + level + 1 if level < MERGE_LEVELS else 0,
            "max_hp": grown(int(first["max_hp"]), MERGE_GROWTH, level),
            "atk": grown(int(first["atk"]), MERGE_GROWTH, level),
            "recycle_money": RECYCLE_GOLD[level - 1],
            **dict.fromkeys(["icon", "picture", "lottery_head_portraits", "up_star_show"], f"card/{look}"),
            "image": f"head/{look}",
            **dict.fromkeys(["self_template", "other_player_template", "enemy_template"], f"Models/{look}.template"),
        }


def soldier_factors():
    for kind, level in product(KINDS, range(1, CASTLE_LEVELS + 1)):
        factor = share(castle_factor(level))
        yield {
            "id": kind * 1000 + level, "soldier_id": kind, "city_level": level,
            "attack": factor, "hp": factor, "def": 10000, "attribute_show": factor - 10000,
            "soldier_star": draw_level(([1] + CASTLE_STAGES)[level - 1]),
        }


def soldier_power():
    """Soldiers look up three times their castle level here, heroes their own level, so no id may be missing."""
    for step in range(1, heroes.LEVELS + 1):
        first = CARD_POWER * castle_factor(math.ceil(step / 3))
        power = [grown(first, MERGE_GROWTH, level) for level in range(1, MERGE_LEVELS + 1)]
        yield {"id": step, "def_c": DEFENCE_CONSTANT, "combat_points": power}


def evolution_prices():
    """The next level of a kind costs as much as some of its previous points, in the same resources."""
    for row in sheets.table("CR8Evolution").read():
        point = json.loads(row["each_upgrade_cost"] or "[]")
        yield {"id": row["id"], "upgrade_cost": [part | {"val": EVOLUTION_STEP_POINTS * part["val"]} for part in point]}


def draw_prices():
    return ({"id": made + 1, "cost": int(FIRST_DRAW_PRICE + DRAW_PRICE_STEP * made)} for made in range(PRICED_DRAWS))


def draw_kinds(last_stage):
    joins = {kind: int(first["rnd_stage"]) for kind, first in first_cards().items()}
    for number, stage in enumerate(sorted({*joins.values(), *range(1, last_stage + 1, STAGES_PER_DRAW_LEVEL)}), 1):
        cards = [kind * 1000 + draw_level(stage) for kind in joins if joins[kind] <= stage]
        yield {"id": number, "stage": stage, "card1": cards, "weight1": [1] * len(cards)}


def draw_modes():
    for number, (star, price, odds) in enumerate(DRAW_POOLS, 1):
        yield {"id": number, "star": star, "cost": price, "luck": price, "pro_preview": odds}


def research_step(kind, level, name, stage, gold, seconds):
    return {
        "id": kind * 1000 + level, "type": kind, "level": level, "tab": 1, "icon": RESEARCH_ICONS[name],
        "name": f"Tech_{name}_name", "des": f"Tech_{name}_desc", "add_module_desc": ["empty"],
        "limit": stage, "upgrade_cost": [amount("vm", GOLD, gold)], "time_cost": round(seconds * RESEARCH_TIME_FACTOR),
    }


def castle_begins(stage):
    return stage - CASTLE_HEAD_START if CASTLE_GATES_STAGES and era_of(stage) > 0 else stage


def training_at(stage):
    """The level of soldiers trained by a castle of the level that the stage requires. The first era requires none."""
    asked = CASTLE_STAGES if era_of(stage) > 0 else []
    return draw_level(max([1] + [reached for reached in asked if reached <= stage]))


def technologies():
    steps = zip([1] + CASTLE_STAGES, CASTLE_STAGES + [0], CASTLE_SECONDS + [0])
    for level, (reached_at, stage, seconds) in enumerate(steps, 1):
        # The soldiers' power has no line until it starts to grow.
        bonuses = {TRAINED_AT_ONCE: max(0, BATCH_A_LEVEL * level - FIRST_BATCH)}
        if SOLDIER_POWERS[level - 1] > 0:
            bonuses[SOLDIER_POWER] = SOLDIER_POWERS[level - 1]
        yield research_step(1, level, "castle", castle_begins(stage), 0, seconds) | {
            "max_lv": CASTLE_LEVELS, "position": [0, 0], "power_up": 100 * level,
            "train_lv": draw_level(reached_at), "merge_lv": MERGE_LIMIT_BY_ERA[era_of(reached_at)],
            "add_buff_property": list(bonuses), "add_buff_property_value": list(bonuses.values()), "unit": ["Tech_bonus_value"] * len(bonuses),
        }

    for place, (kind, (name, bonus)) in enumerate(DRILLS.items(), 1):
        for level, (stage, gold, seconds) in enumerate(zip([*DRILL_STAGES, 0], DRILL_GOLD + [0], DRILL_SECONDS + [0]), 1):
            yield research_step(kind, level, name, stage, gold, seconds) | {
                "max_lv": len(DRILL_GOLD) + 1, "position": [0, place - 1], "power_up": 50 * level,
                "chapter_id": era_of(stage or DRILL_STAGES[-1]), "tech_condition": [FIRST_CASTLE] if level == 1 else [],
                "add_buff_property": [bonus], "add_buff_property_value": [DRILL_STEP * (level - 1)], "unit": ["Tech_bonus_value"],
            }


class Stage:
    """One entry of stages.txt."""

    def __init__(self, head, *rows):
        _, number, *settings = head.split()
        self.number = int(number)
        self.settings = dict(setting.split("=") for setting in settings)
        self.leader = self.settings.get("leader")
        self.leader_level = int(self.settings.get("level", self.number))
        self.cards = {
            (int(row.split(":")[0]), column): card_id(word) for row in rows for column, word in enumerate(row.split()[1:]) if word != "."
        }
        awards = self.settings["award"].split(",") if "award" in self.settings else []
        self.heroes_won = [HEROES[word][0] for word in awards if word in HEROES]
        self.cards_won = [card_id(word) for word in awards if word not in HEROES]

    def points(self, first):
        """The grid with a dot for every figure. Each line goes from front to back."""
        points = [[0] * (GRID * CELL) for _ in range(GRID * CELL)]
        for (row, column), card in self.cards.items():
            for across in {"1": [1], "3": [0, 1, 2]}[first[card // 1000]["army_count"]]:
                points[column * CELL + across][row * CELL + 1] = card
        if self.leader:
            points[GRID * CELL // 2][-2] = HEROES[self.leader][0] * 1000 + self.leader_level
        return points

    def shown(self, things_won):
        if self.heroes_won:
            return SHOWS_HERO, self.heroes_won[-1]
        if self.leader:
            return SHOWS_BOSS, 0
        if self.cards_won:
            return SHOWS_SOLDIER, self.cards_won[0] // 1000
        return (SHOWS_CHEST, 0) if things_won else (0, 0)

    def leader_shares(self):
        """The stars with which a leader joins count in the fight, but shouldn't make the stage harder."""
        if not self.leader:
            return {"hero_hp": 1, "hero_atk": 1}
        strength = LEADER_STRENGTH / heroes.star_factor(heroes.first_star(HEROES[self.leader][0]))
        return {"hero_hp": strength * LEADER_HEALTH, "hero_atk": strength}

    def enemy_factor(self):
        return (ENEMY_FACTOR if self.number >= FIRST_HARD_STAGE else 1) * between(GROWTH_FACTOR, self.number)

    def shares(self, points):
        """Of the loot: one for each enemy, more for a leader."""
        return sum(point > 0 for line in points for point in line) + (LEADER_LOOT - 1 if self.leader else 0)

    def gold(self, first):
        return round(int(self.settings["gold"]) * LOOT_FACTOR) * self.shares(self.points(first))

    def experience(self, first):
        return int(self.settings["exp"]) * self.shares(self.points(first))

    def loot(self):
        """For each share."""
        return {GOLD: round(int(self.settings["gold"]) * LOOT_FACTOR), HERO_EXPERIENCE: int(self.settings["exp"])}

    def left_by_fallen(self):
        """The part of each share that isn't kept for a chest. The last stage can be won repeatedly, but has one chest; trials have none."""
        chest_share = between(CHEST_SHARE, self.number) if self.number < LAST_STAGE else 0
        return {asset: round(each * (1 - chest_share)) for asset, each in self.loot().items()}

    def kept_for_chest(self, first):
        shares, left = self.shares(self.points(first)), self.left_by_fallen()
        return Counter({asset: (each - left[asset]) * shares for asset, each in self.loot().items()})

    def row(self, first, chest=()):
        points = self.points(first)
        loot, fallen = self.loot(), self.left_by_fallen()
        shares = self.shares(points)
        idle = {asset: round(each * shares * IDLE_SHARE_PER_MINUTE * 10000 / 60) for asset, each in loot.items()}
        cards = [amount("formasoldier", card, 1) for card in self.cards_won]
        gentle = int(self.settings.get("gentle", 0)) * 100
        gated = CASTLE_GATES_STAGES and era_of(self.number) > 0
        things = heroes.pieces_won(self.number) + heroes.stones_won(self.number) + heroes.tickets_won(self.number)
        show_type, unlocked = self.shown(things)
        return {
            "id": self.number, "formation": [",".join(map(str, line)) for line in points], "map_show": 1 + (self.number - 1) // STAGES_PER_ROAD,
            "difficulty_num": round(float(self.settings["difficulty"]) * self.enemy_factor(), 3),
            "city_level": 1, "main_city_level": 1 + sum(stage <= self.number for stage in CASTLE_STAGES) if gated else 1,
            "att_dmg": -gentle, "att_re_dmg": gentle, **self.leader_shares(),
            "LootArmy": [amount("vm", asset, each) for asset, each in fallen.items()],
            "LootHero": [amount("vm", asset, each * LEADER_LOOT) for asset, each in fallen.items()],
            "Award": [amount("hero_reward", hero, 1) for hero in self.heroes_won] + cards + [*chest] + things + heroes.chests_won(self.number),
            "ShowAward": cards,
            "show_type": show_type, "unlock_mercenary": unlocked, "drop1": idle[GOLD], "drop2": idle[HERO_EXPERIENCE],
        }


def card_id(word):
    return CARD_LETTERS[word[0]] * 1000 + int(word[1:])


def read_stages(word="stage"):
    blocks = Path(__file__).with_name("stages.txt").read_text(encoding="utf-8").split("\n\n")
    return [Stage(*block.splitlines()) for block in blocks if block.startswith(word)]


def levels(stages, first):
    """The next chest contains the loot that enemies haven't dropped since the last one."""
    kept = Counter()
    for stage in stages:
        kept += stage.kept_for_chest(first)
        row = stage.row(first)
        if row["show_type"] in CHESTS:
            row = stage.row(first, [amount("vm", asset, each) for asset, each in kept.items()])
            kept.clear()
        yield row


def join_levels(stages):
    symbionts = [HEROES[name][0] for name in heroes.SYMBIONTS]
    for stage in stages:
        level = int(stage.number * JOIN_LEVEL_PER_STAGE)
        yield from ({"id": hero, "lvl": level} for hero in stage.heroes_won if hero not in symbionts)


def advice(stages):
    """The text above the board after a defeat."""
    for stage in stages:
        if "asks" in stage.settings:
            yield {
                "id": ADVICE + stage.number, "is_open": 1, "trigger_type": 6, "trigger_param": f"lost{stage.number}", "repeat": 1, "action": 1,
                "class_name": "UILevel", "targat": "Root/Battle/Sturdiest", "mask": 0, "dialogue": f"Guide_lost_{stage.settings['asks']}",
                "dialogue_offset": "", "finger": 1, "finger_offest": [0, 0, 0],
            }


def special_levels(first):
    shared = ["id", "formation", "difficulty_num", "LootArmy", "LootHero", "city_level", "hero_hp", "hero_atk", "att_dmg", "att_re_dmg"]
    for trial in read_stages("trial"):
        row, (chapter, level) = trial.row(first), divmod(trial.number, 1000)
        yield {column: row[column] for column in shared} | {"chapter_id": chapter, "level": level}


def write():
    traits.write()
    stages, first = read_stages(), first_cards()
    rows = list(levels(stages, first))
    # The chapter screen also looks at the level before the first.
    sheets.put("CLevel", [rows[0] | {"id": 0}, *rows])
    sheets.put("CLevelSpecialCustom", special_levels(first))
    sheets.put("CR8Guide", advice(stages))
    sheets.put("CArmy", list(soldiers()))
    sheets.put("CArmyLevel", soldier_factors())
    sheets.put("CArmyLvUp", soldier_power())
    sheets.put("CR8Evolution", evolution_prices())
    sheets.put("CArmyDrawCost", draw_prices())
    sheets.put("CArmyDraw", draw_kinds(len(stages)))
    sheets.put("CArmyDrawMode", draw_modes())
    sheets.put("CR8Hero", join_levels(stages))
    heroes.write()
    sheets.put("CR8Tech", technologies())
    pay.write()
    of_stages = pay.Pay(*({stage.number: each(stage, first) for stage in stages} for each in (Stage.gold, Stage.experience)))
    world.write(of_stages)
    rallies.write(of_stages)
    lands.write()
    areas.write(of_stages)
    field.write(lambda stage: stages[min(max(stage, 1), len(stages)) - 1].gold(first), training_at)
    events.write()
    throne.write()
