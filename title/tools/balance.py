"""Rules that the rows of the databases keep, so that the game plays as planned.

A row that breaks a rule stops the build. The rules hold for every variant of the content.
"""

import re
from collections import Counter
from fractions import Fraction

from rule import TITLE

SUBSTITUTE = 2808  # fights in place of a creature that does not exist
SKELETON = 2864  # is drawn by a skeleton, which has no strike
TRIP_SECONDS = Fraction("8.5")  # one creature's way to the rock, four steps of digging, and back
INSTALMENTS = 20  # in which an unlock price is paid
BOUGHT_IN_A_SHAFT = 2
SHAFTS_FOR_A_BREEDING = 2  # every second shaft breeds, once
JIGSAWS = 13  # each gives a creature, even when no shaft has room for it
TIERS, CLASSES = range(6), range(1, 6)
SECOND_TIER_CAPACITY = 25  # the game takes this value for tier 1, whatever that tier's row says
TASKS_A_DAY = 3
VIDEO_TASK = 1
DAYS_WITHOUT_VIDEOS = 2
RESOURCES = {-1, 1, 2, 3, 4}
FIGHTER = r"\d+,[1-9]\d{0,8}"  # creature and level
TEAM = f"{FIGHTER}(;{FIGHTER}){{0,5}}"
BATTLES_ON_MAP = 20
MAP_HEIGHT, MAP_WIDTH = 1136, 640  # of one picture, on which ten battles lie
BATTLEFIELDS = {1: "Replace/Fight/Stage/TagAB", 2: "Replace/Fight/FightDerudi3/Stage"}


def check_save(tables) -> None:
    if [row["resid"] for row in tables["resources"]] != [1, 2, 3, 4]:
        raise tables["resources"][-1].error("the wallet has exactly the resources 1 to 4")
    for row in tables["product_joint"]:
        parts = row["parts"].split(" part ")
        sequences = row["animations"].split(" seq ")
        for number, sequence in enumerate(sequences):
            tracks = sequence.split(" part ")
            if len(tracks) != len(parts):
                raise row.error(f"sequence {number} moves {len(tracks)} of {len(parts)} parts")
            for part, track in enumerate(tracks, 1):
                if track.split(" ")[0] != "1":
                    raise row.error(f"part {part} has no keyframe at frame 1 of sequence {number}")
        for column in ("frames", "distance"):
            if len(row[column].split(",")) != len(sequences):
                raise row.error(f"{column} has not one entry for each of the {len(sequences)} sequences")


def check_content(tables) -> None:
    check_references(tables)
    check_resource_lists(tables)
    check_mine(tables)
    check_creatures(tables)
    check_campaigns(tables)
    check_days(tables)
    check_goals(tables)


def whole(text) -> list[int]:
    """The one id that a column holds."""
    return [int(text)]


def listed(text: str) -> list[int]:
    """Ids joined by commas."""
    return [int(part) for part in text.split(",")]


def paired(text: str) -> list[int]:
    """The ids of "id,level" entries, in one list or in waves; "0" is none."""
    return [int(entry.split(",")[0]) for entry in re.split("[;_]", text) if entry != "0"]


REFERENCES = (
    ("idle_item", "idle_game_id", whole, "idle_game_info"),
    ("idle_item_level_up", "idle_item_id", whole, "idle_item"),
    ("fighter_info", "productid", whole, "product_info"),
    ("product_info", "productid", whole, "fighter_info"),
    ("fighter_info", "skills", listed, "skills"),
    ("battle_info", "map_id", whole, "map_info"),
    ("battle_info", "enemies", paired, "product_info"),
    ("battle_info", "waves", paired, "product_info"),
    ("daily_task_info", "day_id", whole, "daily_info"),
)


def keys(rows) -> list[int]:
    return [row.key() for row in rows]


def check_references(tables) -> None:
    for table, column, ids, target in REFERENCES:
        known = set(keys(tables[target]))
        for row in tables[table]:
            try:
                missing = [number for number in ids(row[column]) if number not in known]
            except ValueError:
                raise row.error(f'{column} "{row[column]}" can\'t be read') from None
            if missing:
                raise row.error(f"{column} names {missing[0]}, which {target} does not have")


RESOURCE_LISTS = (
    ("product_info", "price"),
    ("fighter_evolve", "price"),
    ("battle_info", "battle_reward"),
    ("daily_info", "day_reward"),
    ("daily_task_info", "task_reward"),
    ("goal_info", "goal_reward"),
)


def check_resource_lists(tables) -> None:
    for table, column in RESOURCE_LISTS:
        for row in tables[table]:
            for entry in row[column].split(";"):
                match = re.fullmatch(r"(-?\d+),(\d+)", entry)
                if not match or int(match[1]) not in RESOURCES:
                    raise row.error(f'{column}: "{entry}" is no resource and amount')
                if 2 * int(match[2]) >= 2**31:
                    raise row.error(f"{column}: twice {match[2]} leaves 32 bits, and rewards are doubled")


def at_level(base: int, rate: int, level: int) -> int:
    """A value of the mine at a level, as the game works it out: rounded down once, at the end."""
    return base * rate ** (level - 1) // 100 ** (level - 1)


def check_mine(tables) -> None:
    items, steps = tables["idle_item"], tables["idle_item_level_up"]
    shafts = [row for row in items if row["item_type"] == 103]
    if [row["item_type"] for row in items] != [101, 102, *[103] * len(shafts), 105, 106]:
        raise items[-1].error("the order is warehouse, storage, shafts, builder, elevator creature")
    for number, row in enumerate(shafts, 1):
        if (row["idle_item_id"], row["mine_number"]) != (3000 + number, number):
            raise row.error(f"shaft {number} has the id {3000 + number} and the number {number}")
        price = row.number("unlock_price")
        if price == 0 or price % INSTALMENTS:
            raise row.error(f"the unlock price is paid in {INSTALMENTS} equal instalments")
    # The market sells only kinds that the player lacks, and must still have one for the last free place.
    kinds = BOUGHT_IN_A_SHAFT * len(shafts) + len(shafts) // SHAFTS_FOR_A_BREEDING + JIGSAWS
    if len(tables["product_info"]) < kinds:
        raise shafts[-1].error(f"{len(shafts)} shafts need {kinds} kinds of creatures, or the market runs out")
    if [row["idle_item_id"] for row in steps] != keys(items):
        raise steps[-1].error("each item has exactly one row, in the order of the items")

    kinds = dict(zip(keys(items), (row["item_type"] for row in items)))
    for row in steps:
        kind = kinds[row["idle_item_id"]]
        price, speed, capacity, extraction = map(row.number, ("price", "speed", "capacity", "extraction"))
        if row["level"] != 1 or price < 10:
            raise row.error("values count from level 1, and a price below 10 would look alike at the first levels")
        if kind == 103:
            income = round(10 * capacity / TRIP_SECONDS)
            if speed < 40 or extraction != income:
                raise row.error(f"extraction is ten seconds of what one creature brings, {income}")
            for level in range(1, 251):
                if -(-at_level(capacity, 110, level) // at_level(speed, 110, level)) != 4:
                    raise row.error(f"a load takes four steps of digging, but not at level {level}")
        if kind == 102:
            for level in range(1, 351):
                if at_level(capacity, 133, level) % at_level(speed, 133, level) == 0:
                    raise row.error(f"capacity is a whole multiple of speed at level {level}; its goal would not count")


def check_creatures(tables) -> None:
    creatures = tables["product_info"]
    if SUBSTITUTE not in keys(creatures):
        raise creatures[0].error(f"creature {SUBSTITUTE} is missing; it stands in for unknown opponents")
    for row in creatures:
        if row["categoryid"] != 2 or row["element"] not in range(1, 6) or row["rarity"] not in CLASSES:
            raise row.error("a creature has category 2, an element and a class from 1 to 5")
        if not row["price"].startswith("3,"):
            raise row.error("creatures cost gems; coin prices are rewritten when they are read")
    stars = Counter(row["star"] for row in creatures)
    if sorted(stars) != [1, 2, 3, 4, 5] or min(stars.values()) < 2:
        raise creatures[-1].error("each number of stars from 1 to 5 has two creatures or more")
    for row in tables["fighter_info"]:
        if len(row["skills"].split(",")) != 3:
            raise row.error("a fighter has exactly three skills, or its levels are lost at each start")

    for table in ("fighter_update", "fighter_evolve"):
        rows = tables[table]
        if sorted((row["tier"], row["rarity"]) for row in rows) != [(t, c) for t in TIERS for c in CLASSES]:
            raise rows[-1].error("each of the 6 tiers has one row for each of the 5 classes")
    for row in tables["fighter_evolve"]:
        side = (row["level_capacity"] > SECOND_TIER_CAPACITY) - (row["level_capacity"] < SECOND_TIER_CAPACITY)
        if side != (row["tier"] > 1) - (row["tier"] < 1):
            raise row.error(f"tier 1 ends at {SECOND_TIER_CAPACITY} levels, tier 0 before, the others behind")
    for row in tables["element_factor"]:
        if row["factor"] == 1:
            raise row.error("only pairs that differ from 1 have a row")


def check_campaigns(tables) -> None:
    for row in tables["map_info"]:
        if row["campaign"] not in BATTLEFIELDS:
            raise row.error("campaign is 1 or 2")
    campaigns = {row["map_id"]: row["campaign"] for row in tables["map_info"]}
    battles = tables["battle_info"]
    first = [row for row in battles if campaigns[row["map_id"]] == 1]
    for number, row in enumerate(first, 1):
        if row["battle_id"] != number:
            raise row.error("the first campaign counts its battles from 1 without a gap: they are the player's levels")
    if keys(tables["levels"]) != list(range(1, len(first) + 2)):
        raise tables["levels"][-1].error("there is one level more than the first campaign has battles")
    before, on_map = {}, Counter()
    for row in battles:
        campaign, place = campaigns[row["map_id"]], (row["map_id"], row["battle_id"])
        if place < before.get(campaign, place):
            raise row.error("map_id and battle_id rise from row to row, as the battles are played")
        before[campaign] = place
        on_map[row["map_id"]] += 1
        if on_map[row["map_id"]] > BATTLES_ON_MAP:
            raise row.error(f"map_id: map {row['map_id']} has room for {BATTLES_ON_MAP} battles")
        check_battle(row, campaign)


def check_battle(row, campaign: int) -> None:
    up, _, right = row["map_position"].partition(",")
    if not (up.isdecimal() and right.isdecimal() and 0 < int(up) < MAP_HEIGHT and 0 < int(right) < MAP_WIDTH):
        raise row.error(f'map_position "{row["map_position"]}" is no "UP,RIGHT" below "{MAP_HEIGHT},{MAP_WIDTH}"')
    battlefield = f"svg/{BATTLEFIELDS[campaign]}/fight-stage-background-{row['background']}.jpg.svg"
    if not (TITLE / battlefield).is_file():
        raise row.error(f'background "{row["background"]}" has no drawing {battlefield}')
    if not re.fullmatch(TEAM, row["enemies"]):
        raise row.error(f'enemies "{row["enemies"]}" is no team: one to six of "CREATURE,LEVEL" with ";" between them')
    if campaign == 2 and not re.fullmatch(f"{TEAM}_{TEAM}_{TEAM}", row["waves"]):
        raise row.error(f'waves "{row["waves"]}" is not three teams, written as enemies are, with "_" between them')
    if SKELETON in paired(row["enemies"]) + paired(row["waves"]):
        raise row.error(f"{SKELETON} can't be an opponent: its skeleton has no strike")


def gems(reward: str) -> int:
    """The gems of a resource list that begins with them."""
    return int(re.split("[,;]", reward)[1])


def check_days(tables) -> None:
    days = tables["daily_info"]
    if keys(days) != list(range(1, 8)):
        raise days[-1].error("the event has the days 1 to 7")
    for row in days:
        if row["day_number"] != row["day_id"] or row["day_duration"] != 86400 or not row["day_reward"].startswith("3,"):
            raise row.error("a day has its id as number, lasts 86400 seconds and rewards gems first")
    day_gems = {row.key(): gems(row["day_reward"]) for row in days}
    tasks = Counter()
    for row in tables["daily_task_info"]:
        tasks[row["day_id"]] += 1
        if tasks[row["day_id"]] > TASKS_A_DAY:
            raise row.error(f"a day has room for {TASKS_A_DAY} tasks; nothing scrolls")
        if row["task_type"] not in (1, 2, 3, 4, 6) or row["task_target"] < 1:
            raise row.error("a task has a type that the game reports, and a target")
        if row["task_type"] == VIDEO_TASK and row["day_id"] <= DAYS_WITHOUT_VIDEOS:
            raise row.error(f"the first {DAYS_WITHOUT_VIDEOS} days can be done without a video")
        if not row["task_reward"].startswith("3,"):
            raise row.error("a task rewards gems first; a fixed amount of cash would soon be nothing")
        if 2 * gems(row["task_reward"]) > day_gems[row["day_id"]]:
            raise row.error("a skip costs half of the day's gems, and the task must not pay more")
        if len(row["task_text"].encode()) > 17:
            raise row.error("the notice has room for 17 bytes")


PLAIN_GOALS = (504, 2005, 2006, 2007, 2008)  # their text can't hold "%@" or "%d"


def check_goals(tables) -> None:
    def ids(table: str, column: str, *values: int) -> list[str]:
        return [str(row.key()) for row in tables[table] if row[column] in values]

    battles = ids("battle_info", "map_id", *map(int, ids("map_info", "campaign", 1)))
    towers, shafts = ids("idle_item", "item_type", 101, 102), ids("idle_item", "item_type", 103)
    accepted = {  # the types of `Goal::Type` that the content may use, with their keys
        **dict.fromkeys((504, 511), battles),
        **dict.fromkeys((2001, 2002, 2003, 2006), shafts),  # 2002: the shaft for which a creature is bought
        **dict.fromkeys((2004, 2007), towers),
        **dict.fromkeys((2005, 2009, 2010), ["0"]),
        2008: ["0"],  # never reported or reached: the goal list rewards each video itself
    }
    for row in tables["goal_info"]:
        kind, key = row["goal_type"], row["goal_key"]
        if kind not in accepted:
            raise row.error(f"goal_type {kind} can't be reached: nothing in the game reports it")
        if key not in accepted[kind]:
            raise row.error(f"goal_key {key} can't be reached; for type {kind} it may be {accepted[kind][0]}")
        if kind in PLAIN_GOALS and "%" in row["goal_description"]:
            raise row.error("the text of this type is shown as it stands")
        if row["goal_group"] not in keys(tables["goal_info"]):
            raise row.error("a goal's group is its own id or that of another goal")
