"""The throne: its building, the positions at the king's court, the king's gifts, and the war's rewards by rank."""

from . import sheets
from .events import cells

THRONE, MODEL = 1, 15110351
MIDDLE = 3600
CASTLE = 11
MOST_TROOPS = 20
SECONDS_TO_OWN = 600

# Around the throne, between the roads that lead there: distances to the east and to the north.
TOWER = 15110357
TOWERS = [(-14, 15), (14, 15), (-14, -17), (14, -17)]

# Bonuses of a position: the property, and its name in the texts. Values are in hundredths of a percent.
DAMAGE, LESS_DAMAGE, MARCHES, IDLE, GATHERING, TRAINING = 51040, 51041, 51015, 51004, 21028, 51013
TEXTS = {DAMAGE: "damage", LESS_DAMAGE: "less_damage", MARCHES: "marches", IDLE: "idle", GATHERING: "gathering", TRAINING: "training"}

# More damage on the board is the most valuable bonus, so no position gives more than 2 %.
FIRST_POST = 100
POSTS = {
    "king": {DAMAGE: 200, LESS_DAMAGE: 200, MARCHES: 500, IDLE: 500},
    "marshal": {DAMAGE: 200, MARCHES: 500},
    "treasurer": {IDLE: 1000, GATHERING: 500},
    "builder": {TRAINING: 1000},
    "herald": {MARCHES: 1000},
    "physician": {LESS_DAMAGE: 200},
    "scout": {GATHERING: 1000, MARCHES: 300},
}

# The king's gifts: picture, number, and contents.
FIRST_GIFT_REWARD, FIRST_GIFT_PICTURE = 780001, 16000071
GIFTS = {
    "victor": ("item/chest_royal", 3, "diamonds 20, ticket 1, speed_15 2"),
    "helper": ("item/chest_gold", 10, "speed_5 3, food 3"),
    "farewell": ("item/chest_silver", 20, "speed_2 3, food 1"),
}
PAPER = 16000070

# Rewards by rank in the war.
RANKING = 110
PLACES = [
    ((1, 1), "diamonds 40, rare_ticket 1, speed_15 4"), ((2, 2), "diamonds 30, rare_ticket 1, speed_15 2"), ((3, 3), "diamonds 20, ticket 3, speed_15 2"),
    ((4, 10), "diamonds 10, ticket 2, speed_5 3"), ((11, 50), "ticket 1, speed_5 2, food 2"), ((51, 300), "speed_5 1, food 1"),
]

FIRST_LETTER = 17111671
LETTERS = ["throne_won", "throne_place", "throne_gift", "throne_post", "throne_king"]


def building():
    return {
        "id": THRONE, "name": "KingWar_Activity_Building_Name", "desc": "KingWar_Building_text", "model": MODEL, "icon": MODEL, "display_key": MODEL,
        "occupy_time": SECONDS_TO_OWN, "radius_occupy": 6000, "number_limit": MOST_TROOPS, "level_request": CASTLE, "power_request": 0,
        "coord_x": MIDDLE, "coord_y": MIDDLE,
    }


def towers():
    for number, (east, north) in enumerate(TOWERS, THRONE + 1):
        yield {
            "id": number, "name": "KingWar_Tower_name", "desc": "KingWar_Tower_text", "model": TOWER, "icon": TOWER, "radius_occupy": 7000,
            "coord_x": MIDDLE + east, "coord_y": MIDDLE + north,
        }


def posts():
    for place, (name, bonuses) in enumerate(POSTS.items()):
        row = {"id": FIRST_POST + place, "name": f"KingWar_Post_{name}", "icon": f"throne/{name}"}
        for slot in range(1, 5):
            prop, value = list(bonuses.items())[slot - 1] if slot <= len(bonuses) else (0, 0)
            row |= {f"buff_i_d{slot}": prop or "", f"tips{slot}": f"KingWar_Bonus_{TEXTS[prop]}" if prop else "", f"buff_value{slot}": value or ""}
        yield row


def gifts():
    for place, (name, (_, count, _)) in enumerate(GIFTS.items()):
        yield {
            "id": place + 1, "name": f"KingWar_Gift_{name}", "icon": FIRST_GIFT_PICTURE + place, "back_img": PAPER,
            "reward_i_d": FIRST_GIFT_REWARD + place, "reward_num": count,
        }


def rewards():
    kinds = {"vm": 1, "item": 3}
    for place, (_, _, words) in enumerate(GIFTS.values()):
        view = cells(words)
        yield {"id": FIRST_GIFT_REWARD + place, "content": [f"{kinds[cell['typ']]}-{cell['id']}-{cell['val']}" for cell in view], "view": view}


def letters():
    for place, name in enumerate(LETTERS):
        yield {
            "id": FIRST_LETTER + place, "category": 17151001, "lifetime": 30, "delete": 1,
            **{column: {"typ": "lc", "txt": f"Letter_{name}{ending}"} for column, ending in [("lc_name", ""), ("lc_content", "_text")]},
        }


def write():
    sheets.put("CDisplayKey", [
        {"id": MODEL, "icon": "map/throne"}, {"id": PAPER, "icon": "ui/white"},
        *({"id": FIRST_GIFT_PICTURE + place, "icon": picture} for place, (picture, _, _) in enumerate(GIFTS.values())),
    ])
    sheets.put("CBuffProperty", [{
        "id": TRAINING, "constant": "training_speed", "name": "Property_training_speed_value", "Desc": "Property_training_speed", "valueType": 1,
        "comment": "training_speed",
    }])
    sheets.put("CKingWarBuilding", [building(), *towers()])
    sheets.put("CKingWarPosition", posts())
    sheets.put("CKingWarRreward", gifts())
    sheets.put("CReward", rewards())
    sheets.put("CMail", letters())
    sheets.put("CActvRankSection", (
        {"id": 100 * RANKING + step, "content_id": RANKING, "rank": list(places), "display_reward": cells(words)}
        for step, (places, words) in enumerate(PLACES, 1)))
