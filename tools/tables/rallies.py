"""Enemies that alliances fight together: rally monsters, guards of nests and summoned monsters, with their rewards."""

from . import sheets
from .world import text

RALLY_MONSTER, FIRST_GUARD, FIRST_SUMMONED = 13330005, 13330006, 13330010
ELITE, GUARD, SUMMONED = 2, 4, 6
GUARDS = {"ember_guard": 1005005, "gale_guard": 1005002, "tide_guard": 1005001, "thorn_guard": 1005003}
SUMMONS = {"antler_giant": 1005003, "lantern_witch": 1005001, "iron_boar": 1005005}

# Leaders, in the order of the troops. On the map, they use the pictures of the same name.
FACES = ["golem", "wisp", "wolf", "crab", "imp", "bramble", "raven", "boar"]
MONSTER_RADIUS = 3000
FIRST_PORTRAIT = 15113320

# Three times a player's best line-up at stages 22, 28, 34, 42 and 52.
POWER = [72_000, 180_000, 600_000, 1_800_000, 9_000_000]
SUMMONED_SHARE, GUARD_SHARE = 0.8, 0.75  # It takes about five line-ups, one after another, to defeat a guard.

# Wooden and golden ones for each participant, by level.
CHESTS = [(2, 1), (2, 1), (2, 2), (2, 2), (3, 3)]
WOODEN_CHEST, SILVER_CHEST, TREASURE, GOLDEN_CHEST = 21113101, 21113102, 21113103, 21113104
GOLD, HERO_EXPERIENCE, SPEED_UP, FOOD, WOOD, CRYSTAL = 11151001, 11151004, 11151005, 11151006, 11151007, 11151008
HORN = 11171006

# Most of it is in the golden chests, which are awarded for the first five rallies of a day.
CHEST_ITEMS = {
    WOODEN_CHEST: ("rally_wooden_chest", "chest_wood", 1, 5, {FOOD: 50}),
    SILVER_CHEST: ("rally_silver_chest", "chest_silver", 2, 20, {WOOD: 100, CRYSTAL: 100}),
    TREASURE: ("guard_treasure", "chest_plum", 3, 40, {WOOD: 300, CRYSTAL: 350}),
    GOLDEN_CHEST: ("rally_golden_chest", "chest_gold", 4, 100, {FOOD: 500, WOOD: 500, CRYSTAL: 500}),
}

KILL_REWARD = 760000
BANDS = [(1, 1), (2, 2), (3, 3), (4, 10), (11, 50)]
SEARCH = 9


def bands():
    rows = [(RALLY_MONSTER, ELITE, "golem", 1005003)]
    rows += [(FIRST_GUARD + place, GUARD, name, hero) for place, (name, hero) in enumerate(GUARDS.items())]
    rows += [(FIRST_SUMMONED + place, SUMMONED, name, hero) for place, (name, hero) in enumerate(SUMMONS.items())]
    for place, (row, kind, name, hero) in enumerate(rows):
        yield {
            "id": row, "class": kind, "leader_composition": [{"typ": "hero", "lv": 1, "id": hero}], "exclusion_radius": MONSTER_RADIUS, "lifetime_switch": 1,
            "lc_name": text(f"Monster_{name}_name"), "lc_desc": text(f"Monster_{name}_desc"), "display_key": FIRST_PORTRAIT + place, "NPCRank": 4,
            "NPCType": place % 4 + 1,
        }


def powers(pay):
    for band in bands():
        share = {ELITE: 1, GUARD: GUARD_SHARE, SUMMONED: SUMMONED_SHARE}[band["class"]]
        for level, power in enumerate(POWER, 1):
            yield {
                "id": band["id"] * 100 + level, "type": band["id"], "level": level, "begin_num": round(share * power),
                "drop_display": [{"typ": typ, "num": count, "id": thing} for typ, thing, count in drops(pay, level)],
            }


def drops(pay, level):
    """The first is awarded for every victory, the others for the first ones of a day."""
    (wooden, golden), (gold, experience) = CHESTS[level - 1], pay.rally(level)
    return [
        ("item", WOODEN_CHEST, wooden), ("item", GOLDEN_CHEST, golden), ("vm", GOLD, gold), ("vm", HERO_EXPERIENCE, experience), ("vm", SPEED_UP, level),
    ]


def monsters():
    """Their names in battle reports."""
    for band in bands():
        for level in range(1, len(POWER) + 1):
            yield {"id": band["id"] * 100 + level, "class_id": band["id"], "lc_name": band["lc_name"], "lvl": level}


def bundle(row, things):
    kinds = {"vm": 1, "item": 3}
    return {
        "id": row, "content": [f"{kinds[typ]}-{thing}-{count}" for typ, thing, count in things],
        "view": [{"typ": typ, "id": thing, "val": count} for typ, thing, count in things],
    }


def rewards():
    """One for each attack on a guard, one for each place in a guard's ranking, and one an era for each summoned monster."""
    yield bundle(KILL_REWARD, [("item", WOODEN_CHEST, 3), ("vm", SPEED_UP, 1)])
    for level in range(1, len(POWER) + 1):
        for band in range(len(BANDS)):
            yield bundle(KILL_REWARD + 10 * level + band, [("item", TREASURE, len(BANDS) - band + level // 2), ("vm", SPEED_UP, 2 * (len(BANDS) - band))])
    for place in range(len(SUMMONS)):
        for era in range(4):
            yield bundle(KILL_REWARD + 100 + 10 * place + era, [("item", GOLDEN_CHEST, 2 + 2 * era), ("item", WOODEN_CHEST, 2 + era), ("vm", SPEED_UP, 3)])


def guard_places():
    for level in range(1, len(POWER) + 1):
        for band, (first, last) in enumerate(BANDS):
            yield {
                "id": 10 * level + band, "reward_grade": "Guard_places_4" if first == 4 else "Guard_places_11" if first == 11 else "Guard_places_1",
                "rank": [first, last], "reward": KILL_REWARD + 10 * level + band, "level": level,
            }


def special_drops():
    for place in range(len(SUMMONS)):
        yield {"id": FIRST_SUMMONED + place, "drop": [KILL_REWARD + 100 + 10 * place + era for era in range(4)]}


def chests():
    for order, (item, (name, picture, quality, price, content)) in enumerate(CHEST_ITEMS.items()):
        yield {
            "id": item, "class": "item_nestguard_treasure" if item == TREASURE else "item_map", "className": f"Item_{name}_name", "quality": quality, "value": price, "label": 2, "bag_show": 1, "use": 1,
            "category_param": {"effect": [{"typ": "vm", "id": asset, "val": count} for asset, count in content.items()]},
            "show_name": f"Item_{name}_name", "show_desc": f"Item_{name}_desc", "lc_name": text(f"Item_{name}_name"), "lc_desc": text(f"Item_{name}_desc"),
            "order": 970 - order, "display_order": 970 - order, "max_own": 99999, "max_get": 999, "max_use": 999,
            "standard_icon": f"item/{picture}", "standard_back": 0, "icon": item, "display_key": item,
        }


def write(pay):
    sheets.put("CR8NpcTroopClass", bands())
    sheets.put("CNpcTroopPower", powers(pay))
    sheets.put("CNpcTroop", monsters())
    sheets.put("CReward", rewards())
    sheets.put("CNestGuardRewardGrad", guard_places())
    sheets.put("CNpcSpecialDrop", special_drops())
    sheets.put("CItem", chests())
    sheets.put("CDisplayKey", ({"id": item, "icon": f"item/{picture}"} for item, (_, picture, *_) in CHEST_ITEMS.items()))
    sheets.put("CDisplayKey", ({"id": row["display_key"], "icon": f"head/{face}"} for row, face in zip(bands(), FACES)))
    sheets.put("CDisplayKey", [{"id": HORN, "icon": "item/rally_horn"}])
    sheets.put("CRecover", [{
        "id": HORN, "display_key": HORN, "lc_name": text("Recover_horn_name"), "display_order": 5, "max_own": 100, "restore_time": 1800, "max_natural_recover": 10,
    }])
    sheets.put("CR8Search", [{
        "id": SEARCH, "type": 3, "search_id": RALLY_MONSTER, "lc_name": text("Monster_golem_name"), "lc_desc": text("Monster_golem_desc"),
        "lc_not_found": text("Search_found_nothing"), "display_order": SEARCH, "reset_time": 60000,
    }])
