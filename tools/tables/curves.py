"""Functions shared by the scripts."""

import math


def grown(first, growth, level):
    """Rounds to three digits, which are enough for players to compare."""
    value = first * growth ** (level - 1)
    return int(round(value, min(0, 2 - math.floor(math.log10(value)))))


def amount(kind, asset, count):
    return {"typ": kind, "id": asset, "val": count}


def share(part):
    """Converts a fraction to ten-thousandths."""
    return round(10000 * part)


def between(points, level):
    """Interpolates linearly between the known values. After the last one, it stays the same."""
    before = max(known for known in points if known <= level)
    after = min((known for known in points if known > level), default=before)
    share = (level - before) / (after - before) if after > before else 0
    return points[before] + share * (points[after] - points[before])
