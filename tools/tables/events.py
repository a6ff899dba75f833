"""The events: their schedule, tasks and rewards. `tools/table balance` writes them into the tables.

An event is a line in EVENTS. All events of a kind share the content below. The server only defines the kinds of events."""

from . import sheets

VM, ITEM = "vm", "item"

# A "choice" offers an hour of gold or experience, or half an hour of waiting time. That is the limit for all tasks of a day, so it is too
# much for one.
GOODS = {
    "diamonds": (VM, 11151002), "minutes": (VM, 11151005),
    "gold_hour": (ITEM, 1041), "experience_hour": (ITEM, 1051), "speed_2": (ITEM, 1031), "speed_5": (ITEM, 1032), "speed_15": (ITEM, 1033),
    "choice": (ITEM, 1061), "food": (ITEM, 1101), "wood": (ITEM, 1111), "ticket": (ITEM, 3000009), "rare_ticket": (ITEM, 3000010), "seal": (ITEM, 20010002),
    "shield": (ITEM, 21113004), "token": (ITEM, 5000002), "hero": ("hero_reward", 1005011),
    "bait": (ITEM, 5000003), "lantern": (ITEM, 5000011), "clockwork": (ITEM, 5000012), "toadstool": (ITEM, 5000013),
}
KIND = {VM: 1, ITEM: 3}
ROAD_POINT, TOKEN, BAIT = 5000001, 5000002, 5000003
BOAR, LOAN_DAYS = 13330012, 3
LOANS = {"lantern": 1014, "clockwork": 1015, "toadstool": 1016}

# The actions that tasks count (the server's Deed), the ends of their text keys, and the client's number for the king's road if it differs.
STAGES, LEVELS, HERO_DRAWS, DRAGON, RESEARCH, SPEED_UPS = 101, 201, 205, 301, 304, 305
DRAWS, MERGES, MONSTERS, MARCHES, GATHERING, TRAINING, IDLE, POWER = 401, 402, 501, 503, 504, 602, 2001, 2006
RALLIES, HELPS, DONATIONS, GIFTS, ASKING, DEPOTS = 703, 707, 715, 718, 719, 2010
TEXTS = {
    STAGES: "stages", LEVELS: "levels", RESEARCH: "research", SPEED_UPS: "speed_ups", DRAWS: "draws", MERGES: "merges", MONSTERS: "monsters",
    MARCHES: "marches", GATHERING: "gathering", IDLE: "idle", POWER: "power", HERO_DRAWS: "hero_draws", DRAGON: "dragon", TRAINING: "training",
}
ROAD_CLASSES = {MARCHES: 504}
OFFER = 0

# An event starts on the day on which the player has won a stage, or on a day of the server's cycle. In the cycle, one large event follows
# another without a gap: a new one begins where the last ends, and extends the cycle by its length.
OWN_ROAD, CYCLE = 1, 2
CYCLE_DAYS = 24

# Tabs are sorted by "order", highest first; the client's own calendar has 999999.
# id: name, kind, stage that must have been won, begins (way, day), comes again after, days, days for the last claim, order, colour, rewards
# The sign-in event waits for players who are away for up to a month, since the second gift, a hero, is the best reason to continue.
EVENTS = {
    1000002: ("sign_in", 2, 16, (OWN_ROAD, 0), 0, 42, 0, 1000900, 1, "hero 1"),
    1000001: ("stage_ranking", 1, 24, (CYCLE, 0), CYCLE_DAYS, 7, 0, 1000850, 2, "ticket 8, diamonds 40"),
    2300101: ("wheel", 12, 24, (CYCLE, 7), CYCLE_DAYS, 3, 0, 1000850, 1, "diamonds 200, rare_ticket 1"),
    1000004: ("commander", 3, 24, (CYCLE, 10), CYCLE_DAYS, 6, 0, 1000850, 5, "ticket 8, diamonds 40"),
    1000007: ("exchange", 8, 24, (CYCLE, 16), CYCLE_DAYS, 3, 0, 1000850, 4, "rare_ticket 1, diamonds 10, seal 125"),
    1000008: ("recharge", 5, 24, (CYCLE, 19), CYCLE_DAYS, 2, 0, 1000850, 3, "rare_ticket 1, seal 125, speed_15 4"),
    22000001: ("summon", 11, 24, (CYCLE, 21), CYCLE_DAYS, 3, 0, 1000850, 4, "speed_2 1, food 1"),
    1000005: ("battle_pass", 6, 26, (OWN_ROAD, 0), 28, 28, 0, 1000800, 5, "diamonds 30, ticket 2, seal 125"),
    1000009: ("kings_road", 4, 29, (OWN_ROAD, 0), 7, 5, 2, 1000750, 4, "rare_ticket 1, diamonds 10"),
    1000006: ("daily_tasks", 9, 18, (OWN_ROAD, 0), 28, 28, 0, 1000700, 2, "diamonds 4, speed_2 4"),
    1100001: ("throne_war", 10, 16, (CYCLE, 0), 2, 2, 0, 1000680, 3, "diamonds 40, rare_ticket 1, speed_15 4"),
}

# Some also require a level of the castle.
CASTLES = {"throne_war": 11}
PICTURES = ["sign_in", "battle_pass", "wheel", "kings_road", "daily_tasks", "commander", "exchange", "recharge", "stage_ranking", "calendar", "summon", "throne_war"]
FIRST_ICON, FIRST_BANNER = 230001, 250011

SIGN_IN = ["ticket 2", "hero 1", "speed_5 3", "clockwork 1, gold_hour 1", "choice 3", "experience_hour 1", "rare_ticket 1, diamonds 30, seal 125, speed_15 2"]

PASS_PRICE, PASS_BY_DIAMONDS = 500, 1
PASS_STAGES = [5, 10, 15, 18, 20, 22, 24, 26, 28, 30, 32, 34, 36, 38, 40, 42, 44, 46, 48, 50, 52, 55, 58, 60]
PASS_FREE = ["diamonds 3", "speed_5 1", "ticket 1", "choice 1"]
PASS_PAID = ["diamonds 30, speed_5 2", "ticket 2, choice 1", "diamonds 30, seal 125", "ticket 1, speed_15 2"]

# Tasks by list. Each action may only be in one of these lists, or it would be rewarded twice: the army and the city belong to the tasks of
# the day, the land to the good deeds, heroes, dragon and research to the king's road, and what members do for each other to the alliance.
# Races may count everything, since they have no rewards for single actions.

# The daily tasks, five of which are drawn. id: action, count, stage that must have been won, text
DAY_POINTS, DAY_PRIZE = 25, "diamonds 2"
DAY_TASKS = {
    1: (STAGES, 3, 7, "Alliance_Task_stages"), 2: (STAGES, 1, 25, "Day_task_stage"),
    3: (DRAWS, 20, 7, "Alliance_Task_draw"), 4: (DRAWS, 40, 20, "Alliance_Task_draw"),
    5: (MERGES, 10, 7, "Alliance_Task_merge"), 6: (MERGES, 30, 20, "Alliance_Task_merge"),
    7: (SPEED_UPS, 1, 7, "Day_task_speedup"), 8: (SPEED_UPS, 3, 20, "Alliance_Task_speed"),
    12: (IDLE, 1, 7, "Day_task_supplies"), 13: (IDLE, 2, 20, "Era_task_idle"),
    14: (DEPOTS, 1, 9, "Day_task_depot"), 20: (TRAINING, 1, 14, "Day_task_train"),
}

# The tasks of alliance members. Until rallies are unlocked, they include heroes, which no other list uses before the king's road.
# id: action, count, points, position, stage that must have been won, text
ALLIANCE_TASKS = {
    1: (DONATIONS, 5, 30, 99, 0, "Alliance_Task_donate"), 2: (HELPS, 5, 30, 98, 0, "Alliance_Task_help"),
    3: (GIFTS, 3, 20, 97, 0, "Alliance_Task_gifts"), 7: (ASKING, 2, 25, 93, 0, "Alliance_Task_ask"),
    8: (LEVELS, 3, 20, 96, 0, "Alliance_Task_heroes"), 11: (RALLIES, 2, 20, 96, 22, "Alliance_Task_rallies"),
}

# The good deeds.
DAILY = {(MONSTERS, 2): "diamonds 4", (MARCHES, 3): "speed_2 4", (GATHERING, 60): "food 2"}

# The king's road: each group has its tasks, whose targets rise every day.
ROAD_DAYS, ROAD_NEEDS = 5, 10
ROAD = [
    [(LEVELS, 2, "speed_2 4"), (HERO_DRAWS, 1, "food 2")],
    [(DRAGON, 1, "wood 2"), (RESEARCH, 1, "speed_5 2")],
    [(OFFER, 0, "diamonds 2, speed_2 1"), (OFFER, 60, "ticket 2, speed_5 2")],
]
OFFER_ELSEWHERE = 100  # what the goods of the offer cost in the item store
ROAD_CHEST = "rare_ticket 1, diamonds 10"

# The commander's days: how to get points, as (action, count, points). The client leads to the same place for all tasks of a day:
# monsters, gathering, the city, heroes, nowhere, the map.
RACES = {
    "monsters": [(MONSTERS, 1, 200), (MARCHES, 1, 20)],
    "gathering": [(GATHERING, 1, 8), (MARCHES, 1, 20)],
    "city": [(RESEARCH, 1, 800), (DRAGON, 1, 300), (TRAINING, 1, 100), (SPEED_UPS, 1, 50)],
    "heroes": [(LEVELS, 1, 100), (HERO_DRAWS, 1, 80)],
    "merges": [(MERGES, 1, 25), (DRAWS, 1, 10)],
    "power": [(POWER, 1, 200), (MONSTERS, 1, 100)],
}
RACE_NEEDS = [200, 600, 1200, 2000, 3000, 5000]
RACE_PRIZES = ["speed_2 2", "food 2", "diamonds 4", "speed_5 2", "diamonds 10", "ticket 1, seal 125"]

OFFERS = [
    ("token 3", "speed_2 2", 20), ("token 5", "food 1", 10), ("token 8", "diamonds 5", 5), ("token 12", "ticket 1", 4),
    ("token 12", "gold_hour 1", 1), ("token 12", "experience_hour 1", 1), ("token 20", "seal 125", 2), ("token 45", "rare_ticket 1", 1),
    ("token 10", "bait 1", 3), ("token 15", "toadstool 1", 1),
]

BOUGHT = [
    (20, "speed_5 1"), (40, "choice 1"), (60, "ticket 1"), (100, "speed_15 1, choice 1"),
    (150, "ticket 2"), (200, "seal 125, speed_15 1"), (300, "rare_ticket 1"), (400, "rare_ticket 1, seal 125, speed_15 2"),
]

# The wheel's fields: rewards (several to choose from), chance in hundredths of a percent, maximum hits. At the item store's prices,
# the average reward is worth the price of a spin.
WHEEL = [
    ("diamonds 500", 200, 1), ("speed_5 12", 1200, 3), ("choice 5", 1200, 3), ("rare_ticket 2, seal 400, ticket 10", 500, 1),
    ("diamonds 125", 900, 2), ("speed_2 25", 1300, 3), ("ticket 8", 800, 2), ("choice 8", 1000, 3),
    ("speed_15 10", 900, 2), ("gold_hour 8, experience_hour 8, speed_15 13", 600, 1), ("diamonds 250", 400, 2), ("shield 2", 1000, 2),
]
WHEEL_STAGES = [(3, "choice 2"), (10, "ticket 2, lantern 1"), (20, "seal 125"), (30, "rare_ticket 1")]

# Rewards by rank. The first three get two to four times as much as the next. All three hundred neighbours may be ahead of a player.
PLACES = [((1, 1), 8), ((2, 2), 6), ((3, 3), 4), ((4, 10), 2), ((11, 50), 1)]
RANKINGS = {101: "ticket 1, diamonds 5", 102: "speed_5 1", 103: "ticket 1, diamonds 5"}
REST_OF_PLACES, REST_PRIZE = (51, 999), "speed_5 1"

FIRST_REWARD = 80001
rewards = {}


def cells(words):
    """"diamonds 5, ticket 1" as the records of a cell."""
    pairs = (word.rsplit(" ", 1) for word in words.split(", "))
    return [{"typ": GOODS[name][0], "id": GOODS[name][1], "val": int(count)} for name, count in pairs]


def reward(words):
    """The row that holds these goods."""
    return rewards.setdefault(words, FIRST_REWARD + len(rewards))


def times(words, factor):
    return ", ".join(f"{name} {int(count) * factor}" for name, count in (word.rsplit(" ", 1) for word in words.split(", ")))


def task(deed):
    return f"Event_do_{TEXTS[deed]}"


def icon(name):
    return FIRST_ICON + PICTURES.index(name)


def banner(name):
    return FIRST_BANNER + PICTURES.index(name)


def events():
    for row, (name, kind, stage, (way, day), again, days, claim, order, colour, prizes) in EVENTS.items():
        content_id, (content_name, *_) = next(event for event in EVENTS.items() if event[1][1] == kind)
        yield {
            "id": row, "content_id": content_id, "BOL_available": "true", "type": kind, "level_val": stage,
            "trigger_type": way, "trigger_val": day, "trigger_rept": again, "duration": days, "close_after_end": claim,
            "order": order, "calendar_color": colour, "level_showup": CASTLES.get(name, 1),
            "lc_title": f"Event_{name}", "lc_sub_title": f"Event_{name}", "lc_desc": f"Event_{name}_text", "lc_tips": f"Event_{name}_rules",
            "lc_title_icon": icon(name), "lc_sub_title_img": banner(name), "lc_display_reward": cells(prizes),
            "final_Reward": reward(ROAD_CHEST) if content_name == "kings_road" else 0,
            "final_reward_point": ROAD_NEEDS if content_name == "kings_road" else 0,
        }


def content(name):
    return next(row for row, (known, *_) in EVENTS.items() if known == name)


def sign_in():
    for day, prizes in enumerate(SIGN_IN, 1):
        yield {
            "id": day, "content_id": content("sign_in"), "stageID": day, "name": "Event_day", "desc": f"Event_sign_in_day_{day}",
            "lc_actual_reward": cells(prizes), "lc_display_reward": cells(prizes),
        }


def battle_pass():
    for place, stage in enumerate(PASS_STAGES):
        yield {
            "id": place + 1, "content_id": content("battle_pass"), "level": place + 1, "stage": stage,
            "free": reward(PASS_FREE[place % len(PASS_FREE)]), "purchase": reward(PASS_PAID[place % len(PASS_PAID)]),
        }


def day_tasks():
    for row, (deed, count, stage, text) in DAY_TASKS.items():
        yield {
            "id": row, "quest_type": deed, "value": count, "quest_point": DAY_POINTS, "reward_show": cells(DAY_PRIZE), "unlock_level": stage,
            "lc_desc": text,
        }


def alliance_tasks():
    for row, (deed, count, points, place, stage, text) in ALLIANCE_TASKS.items():
        yield {
            "id": row, "quest_type": deed, "sortord": place, "count": count, "quest_point": points, "unlock_level": stage or "", "lc_desc": text,
        }


def daily_tasks():
    for place, ((deed, count), prizes) in enumerate(DAILY.items(), 1):
        yield {"id": place, "content_id": content("daily_tasks"), "quest_type": deed, "count": count, "quest_des": task(deed), "reward": reward(prizes)}


def road_groups():
    for day in range(1, ROAD_DAYS + 1):
        for group in range(1, len(ROAD) + 1):
            key = 100 * day + group
            yield {
                "id": key, "content_id": content("kings_road"), "stageID": day, "stageID2": key, "unlock": day,
                "actv_commander_stage_name1": "Event_day", "actv_commander_stage_name2": f"Event_kings_road_group_{group}",
            }


def road_tasks():
    for day in range(1, ROAD_DAYS + 1):
        for group, tasks in enumerate(ROAD, 1):
            for place, (deed, count, prizes) in enumerate(tasks, 1):
                key = 100 * day + group
                row = {"id": 10 * key + place, "content_id": content("kings_road"), "StageID2": key, "display_i_d": place, "reward_id": reward(prizes)}
                if deed == OFFER:
                    price = {"exchange_reward_id": reward(prizes), "current_price": count, "original_price": OFFER_ELSEWHERE if count > 0 else 0}
                    yield row | price | {"ClassID": OFFER, "count": 1, "params": [], "quest_des": "Event_do_gift" if count == 0 else "Event_do_offer", "point": 1 if count == 0 else 0}
                else:
                    total = count * day if deed != RESEARCH else (day + 1) // 2
                    yield row | {"ClassID": ROAD_CLASSES.get(deed, deed), "count": total, "params": [deed], "quest_des": task(deed), "point": 1}


def races():
    for stage, name in enumerate(RACES, 1):
        yield {
            "id": stage, "content_id": content("commander"), "stageID": stage, "scoreID": [10 * stage + way for way in range(1, len(RACES[name]) + 1)], "duration": 1, "rank_ID": 102,
            "actv_commander_stage_nmae1": f"Event_race_{name}", "actv_commander_stage_nmae2": f"Event_race_{name}",
            "actv_commander_stage_nmae3": f"Event_race_{name}_text",
        }


def race_points():
    for stage, ways in enumerate(RACES.values(), 1):
        for way, (deed, count, points) in enumerate(ways, 1):
            yield {
                "id": 10 * stage + way, "param1": count, "param2": points, "param3": [deed],
                "actv_commander_score_tips": f"Event_points_{TEXTS[deed]}",
            }


def race_prizes():
    for stage in range(1, len(RACES) + 1):
        for place, (need, prizes) in enumerate(zip(RACE_NEEDS, RACE_PRIZES), 1):
            yield {
                "id": 10 * stage + place, "content_id": content("commander"), "stage_i_d": stage, "display_i_d": place, "count": need,
                "reward_id": reward(prizes), "quest_des": "Event_race_points",
            }


def offers():
    for place, (price, goods, limit) in enumerate(OFFERS, 1):
        yield {"id": place, "content_id": content("exchange"), "needitem": cells(price), "changeitem": cells(goods), "limit": limit}


def steps_of_recharge():
    for place, (diamonds, prizes) in enumerate(BOUGHT, 1):
        yield {"i_d": place, "content_i_d": content("recharge"), "gem": diamonds, "reward": reward(prizes)}


def wheel():
    for field, (prizes, chance, most) in enumerate(WHEEL, 1):
        yield {
            "id": field, "act_id": content("wheel"), "content_id": content("wheel"), "rank": 2 if "," in prizes else 1, "reward": cells(prizes),
            "probability": chance, "max_times": most,
        }


def wheel_stages():
    for level, (spins, prizes) in enumerate(WHEEL_STAGES, 1):
        yield {"id": level, "content_id": content("wheel"), "act_id": content("wheel"), "level": level, "reward": reward(prizes), "times": spins}


def places():
    for ranking, prize in RANKINGS.items():
        steps = [(places, times(prize, factor)) for places, factor in PLACES] + [(REST_OF_PLACES, REST_PRIZE)]
        if steps[-2][1] == REST_PRIZE:  # one line for all with the same reward
            steps[-2:] = [((steps[-2][0][0], REST_OF_PLACES[1]), REST_PRIZE)]
        for step, (places, prizes) in enumerate(steps, 1):
            yield {"id": 100 * ranking + step, "content_id": ranking, "rank": list(places), "display_reward": cells(prizes)}


def things():
    """Items from events: points of the king's road, which aren't kept, tokens for the exchange, bait for a monster, castles on loan."""
    counted = {"class": "item_stone"}
    yield thing(ROAD_POINT, "road_point", "icon/crown") | counted | {"bag_show": 0}
    yield thing(TOKEN, "event_token", "item/event_token") | counted
    yield thing(BAIT, "acorn_bait", "item/acorn_bait") | used("item_call_monster", "monster", BOAR, 1)
    for name, skin in LOANS.items():
        loan = {"lc_usetip": {"typ": "lc", "txt": "Skin_lent", "args": []}}
        yield thing(GOODS[name][1], f"castle_{name}", f"building/castle_{name}") | used("item_skin", "skin", skin, LOAN_DAYS) | loan


def thing(row, name, picture):
    return {
        "id": row, "className": f"Item_{name}_name", "quality": 3, "value": 1,
        "show_name": f"Item_{name}_name", "show_desc": f"Item_{name}_desc", "comment": name, "label": 2, "bag_show": 1, "order": 990,
        "max_own": 9999, "max_get": 999, "standard_icon": picture, "standard_back": 0,
        "lc_name": {"typ": "lc", "txt": f"Item_{name}_name"}, "lc_desc": {"typ": "lc", "txt": f"Item_{name}_desc"},
        "icon": row, "display_key": row, "display_order": 990,
    }


def used(kind, effect, target, value):
    """One at a time, from the bag."""
    return {"class": kind, "use": 2, "max_use": 1, "category_param": {"effect": [{"typ": effect, "id": target, "val": value}]}}


def pictures():
    yield from ({"id": row["id"], "icon": row["standard_icon"]} for row in things())
    for name in PICTURES:
        yield {"id": icon(name), "icon": f"event/{name}"}
        yield {"id": banner(name), "icon": f"banner/{name}"}


def letters():
    """Letters from events: unclaimed rewards, rewards for a rank, and a monster's gift. "horn" is only for earlier letters."""
    for letter, name in [(17111651, "unclaimed"), (17111652, "place"), (17111653, "horn"), (17111654, "monster")]:
        yield {
            "id": letter, "category": 17151001, "lifetime": 30, "delete": 1,
            **{column: {"typ": "lc", "txt": f"Letter_event_{name}{ending}"} for column, ending in [("lc_name", ""), ("lc_content", "_text")]},
        }


def write():
    rewards.clear()
    sheets.put("CDisplayKey", pictures())
    sheets.put("CItem", things())
    sheets.put("CMail", letters())
    sheets.put("CActvOnline", events())
    sheets.put("CActvLogin", sign_in())
    sheets.put("CActvBattlePass", [{"id": content("battle_pass"), "type": PASS_BY_DIAMONDS, "unlock_gift": PASS_PRICE}])
    sheets.put("CActvBattlePassSection", battle_pass())
    sheets.put("CQuestCommon", day_tasks())
    sheets.put("CNewQuestCommon", alliance_tasks())
    sheets.put("CActvQuest", daily_tasks())
    sheets.put("CActvKingRoadStage", road_groups())
    sheets.put("CActvKingRoadQuest", road_tasks())
    sheets.put("CActvCommanderStage", races())
    sheets.put("CActvCommanderScore", race_points())
    sheets.put("CActvCommanderQuest", race_prizes())
    sheets.put("CActvExchange", offers())
    sheets.put("CActvCumulativeRecharge", steps_of_recharge())
    sheets.put("CActvWheelofFortune", wheel())
    sheets.put("CActvWheelofFortuneStage", wheel_stages())
    sheets.put("CActvRankSection", places())
    sheets.put("CReward", (
        {"id": row, "content": [f"{KIND[cell['typ']]}-{cell['id']}-{cell['val']}" for cell in cells(words)], "view": cells(words)}
        for words, row in rewards.items()))
