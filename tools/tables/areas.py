"""The areas that alliances fight for, their buildings and guards, and the altars on the land between them."""

from . import sheets
from .rallies import bundle
from .world import text

GOLD, DIAMONDS, SPEED_UP, SILVER_CHEST = 11151001, 11151002, 11151005, 21113102
HOUR = 3_600_000

# The areas on the map's grid, one line per row from south to north, and the level of each. The throne is in the middle.
CELL, FIRST_CELL = 480, 5
NAMES = """
    badger_hollow owl_rock salt_steps heron_fen wolf_barrow
    fern_hollow raven_crag moss_gate otter_weir amber_pit
    hare_field bell_rock throne stag_hall quill_ridge
    crab_shallows thorn_keep lark_tower boar_den cloud_ledge
    mole_works tin_hill swan_reach fox_earth storm_point
""".split()
LEVELS = "11211 13431 24.42 13431 11211".replace(" ", "")

# If there is water in the middle of a cell, the building is next to it.
MOVED = {"salt_steps": (3568, 2635), "swan_reach": (3573, 4570)}

# By level: guards, the alliance's gathering bonus, room for line-ups, castle level.
GUARDS = [6_000, 30_000, 130_000, 600_000]
FASTER = [.02, .03, .04, .06]
ROOM = [10, 10, 15, 15]
CASTLE = [3, 5, 8, 11]
HOLD_HOURS = [1, 1, 2, 2]
CARD_MINUTES = [30, 25, 20, 15]
MODELS = [15110331, 15110332, 15110333, 15110333]
GUARD = 13330013
PORTRAIT = 15113330
FIRST_BUILDING, FIRST_PICTURE, GATHER_PICTURE = 100, 15113341, 15113351
AREA_GATHERING, MARCHING, GATHERING, HEALTH = 30026, 30001, 30002, 61023

# The altars, in the order of their windows: a bonus for the whole alliance, or an hourly income.
ALTARS = [
    ("march", MARCHING, .03, None, "tech/march"), ("health", HEALTH, .01, None, "tech/health"), ("gather", GATHERING, .03, None, "tech/harvest"),
    ("gold", 0, 0, ("vm", GOLD, 20), "icon/gold"), ("chest", 0, 0, ("item", SILVER_CHEST, .25), "icon/gift"),
]
ALTAR_PLACES = [(4593, 3782), (4293, 4320), (3734, 4601), (3129, 4482), (2700, 4037), (2615, 3424), (2906, 2879), (3462, 2609), (4070, 2717), (4499, 3162)]
FIRST_ALTAR, ALTAR_MODEL, ALTAR_PICTURE = 2001, 15110352, 15113361

# Rewards for everyone who has fought the guards, by the guards' level, and for the ranks by damage.
SPOILS, PLACES = 770000, 770010
PRIZES = [(50, 8, 40), (40, 6, 30), (30, 5, 25), (20, 4, 20), (20, 3, 15), (10, 2, 10), (10, 2, 10), (10, 1, 10), (10, 1, 5), (10, 1, 5)]


def cells():
    """Number, name, level and cell of each area, and the position of its building."""
    for place, (name, level) in enumerate(zip(NAMES, LEVELS)):
        if name != "throne":
            column, row = FIRST_CELL + place % 5, FIRST_CELL + place // 5
            yield place + 1, name, int(level), column, row, MOVED.get(name, (column * CELL + CELL // 2, row * CELL + CELL // 2))


def areas():
    for number, _, level, column, row, (x, z) in cells():
        yield {
            "id": number, "level": level, "area_name": f"{'ABCDE'[column - FIRST_CELL]}{row - FIRST_CELL + 1}", "coord_x": column * CELL, "coord_y": row * CELL,
            "building_coord_x": x, "building_coord_y": z, "building_i_d": FIRST_BUILDING + number,
        }


def buildings(pay):
    for number, name, level, *_ in cells():
        step = level - 1
        yield {
            "id": FIRST_BUILDING + number, "type": 1, "level": level, "occupy_time": HOLD_HOURS[step] * HOUR, "radius_block": 9000, "radius_occupy": 9000,
            "property": [level], "yield": [{"typ": "vm", "id": GOLD, "val": pay.area(level) / HOUR}], "name": f"Area_{name}", "desc": "Union_War_Building_Rules",
            "tips": "Area_bonus", "drop": SILVER_CHEST, "drop_times": CARD_MINUTES[step] * 60_000, "max_gather_times": 4 * HOUR, "number_limit": ROOM[step],
            "level_request": CASTLE[step], "peace_time": 20 * HOUR, "initial_peace_time": 0, "model": MODELS[step], "display_key": FIRST_PICTURE + step,
            "property_icon": GATHER_PICTURE, "n_p_c_troop": [GUARD, level], "n_p_c_war_reward": SPOILS + level,
        }
    for place, (name, bonus, _, gain, _) in enumerate(ALTARS):
        yield {
            "id": FIRST_ALTAR + place, "type": 2, "level": 1, "radius_block": 6000, "radius_occupy": 6000, "name": f"Altar_{name}_name", "desc": "Altar_land_desc",
            "property": [FIRST_ALTAR + place] if bonus else [], "tips": f"Altar_{name}_gain",
            "yield": [{"typ": gain[0], "id": gain[1], "val": gain[2] / HOUR}] if gain else [],
            "model": ALTAR_MODEL + place, "display_key": ALTAR_PICTURE + place, "property_icon": ALTAR_PICTURE + 10 + place,
        }


def bonuses():
    for level, share in enumerate(FASTER, 1):
        yield {"id": level, "buff_property_id": AREA_GATHERING, "value": share * 10000, "desc": "Area_bonus"}
    for place, (name, bonus, share, *_) in enumerate(ALTARS):
        if bonus:
            yield {"id": FIRST_ALTAR + place, "buff_property_id": bonus, "value": share * 10000, "desc": f"Altar_{name}_gain"}


def places():
    for number, *_, (x, z) in cells():
        yield {"id": number, "type": 1, "building_id": FIRST_BUILDING + number, "position_tuple": {"x": x * 1000, "z": z * 1000}}
    for place, (x, z) in enumerate(ALTAR_PLACES):
        yield {"id": 101 + place, "type": 2, "building_id": FIRST_ALTAR + place % len(ALTARS), "position_tuple": {"x": x * 1000, "z": z * 1000}}


def write(pay):
    sheets.put("CUnionWarArea", areas())
    sheets.put("CUnionWarBuilding", buildings(pay))
    sheets.put("CUnionWarBuildingProperty", bonuses())
    sheets.put("CRandomMapUnit", places())
    sheets.put("CR8NpcTroopClass", [{
        "id": GUARD, "class": 2, "leader_composition": [{"typ": "hero", "lv": 1, "id": 1005003}], "exclusion_radius": 3000, "lifetime_switch": 1,
        "lc_name": text("Monster_area_guard_name"), "lc_desc": text("Monster_area_guard_desc"), "display_key": PORTRAIT, "NPCRank": 4, "NPCType": 1,
    }])
    sheets.put("CNpcTroopPower", ({"id": GUARD * 100 + level, "type": GUARD, "level": level, "begin_num": power} for level, power in enumerate(GUARDS, 1)))
    sheets.put("CNpcTroop", ({"id": GUARD * 100 + level, "class_id": GUARD, "lc_name": text("Monster_area_guard_name"), "lvl": level} for level in range(1, 5)))
    sheets.put("CReward", (bundle(SPOILS + level, [("vm", SPEED_UP, 3 * level), ("item", SILVER_CHEST, 2 * level)]) for level in range(1, 5)))
    sheets.put("CReward", (
        bundle(PLACES + place, [("vm", DIAMONDS, diamonds), ("item", SILVER_CHEST, chests), ("vm", SPEED_UP, minutes)])
        for place, (diamonds, chests, minutes) in enumerate(PRIZES)
    ))
    sheets.put("CUnionNPCWarReward", ({"id": place + 1, "reward": PLACES + place} for place in range(len(PRIZES))))
    sheets.put("CDisplayKey", [{"id": PORTRAIT, "icon": "head/golem"}, {"id": GATHER_PICTURE, "icon": "tech/harvest"}])
    sheets.put("CDisplayKey", ({"id": FIRST_PICTURE + step, "icon": f"building/lair_{min(3, step + 1)}"} for step in range(4)))
    sheets.put("CDisplayKey", ({"id": ALTAR_PICTURE + place, "icon": f"map/altar_{place + 1}"} for place in range(len(ALTARS))))
    sheets.put("CDisplayKey", ({"id": ALTAR_PICTURE + 10 + place, "icon": icon} for place, (*_, icon) in enumerate(ALTARS)))
