"""Measures paths, so that a picture is exactly as large as its drawing."""
import math
import re
from functools import cache


NUMBER = r"-?(?:\d+\.?\d*|\.\d+)"
ARGUMENTS = {"m": 2, "l": 2, "h": 1, "v": 1, "c": 6, "s": 4, "q": 4, "t": 2, "a": 7}
SAMPLES = [step / 8 for step in range(1, 9)]
IDENTITY = (1, 0, 0, 1, 0, 0)


def multiply(outer, inner):
    """The matrix that applies first inner, then outer."""
    a, b, c, d, e, f = outer
    g, h, i, j, k, m = inner
    return a * g + c * h, b * g + d * h, a * i + c * j, b * i + d * j, a * k + c * m + e, b * k + d * m + f


@cache
def matrix(transform):
    """The six numbers of a list of translate, scale and rotate."""
    result = IDENTITY
    for name, arguments in re.findall(r"(\w+)\(([^)]*)\)", transform):
        values = [float(value) for value in arguments.split()]
        if name == "translate":
            step = (1, 0, 0, 1, *values)
        elif name == "scale":
            step = (values[0], 0, 0, values[-1], 0, 0)
        elif name == "rotate":
            cos, sin = math.cos(math.radians(values[0])), math.sin(math.radians(values[0]))
            x, y = values[1:] or (0, 0)
            step = (cos, sin, -sin, cos, x - cos * x + sin * y, y - sin * x - cos * y)
        else:
            raise ValueError(f'unknown transform "{name}"')
        result = multiply(result, step)
    return result


def transformed(points, transform):
    """Points after a transform."""
    a, b, c, d, e, f = matrix(transform)
    return [(a * x + c * y + e, b * x + d * y + f) for x, y in points]


def corners(points, grow=0):
    """The corners of the points' bounding box, clockwise from the upper left."""
    xs, ys = zip(*points)
    left, top, right, bottom = min(xs) - grow, min(ys) - grow, max(xs) + grow, max(ys) + grow
    return [(left, top), (right, top), (right, bottom), (left, bottom)]


def curve_point(controls, share):
    """A point of a Bezier curve."""
    while len(controls) > 1:
        controls = [a + (b - a) * share for a, b in zip(controls, controls[1:])]
    return controls[0]


def arc_points(start, end, width, height, large, clockwise):
    """Points along an upright elliptic arc. Points are complex numbers here."""
    half = complex((end - start).real / width, (end - start).imag / height) / 2
    radius = max(1, abs(half))
    centre = half + half / abs(half) * 1j * math.sqrt(radius**2 - abs(half) ** 2) * (1 if large != clockwise else -1)
    first, last = (math.atan2(point.imag, point.real) for point in (-centre, 2 * half - centre))
    sweep = (last - first) % math.tau if clockwise else -((first - last) % math.tau)
    units = [centre + radius * complex(math.cos(first + sweep * share), math.sin(first + sweep * share)) for share in SAMPLES]
    return [start + complex(unit.real * width, unit.imag * height) for unit in units]


@cache
def outline(path):
    """Points along a path, close enough together to measure it."""
    points = []
    here = start = 0j
    for command, arguments in re.findall(r"([A-Za-z])([^A-Za-z]*)", path):
        kind = command.lower()
        if kind == "z":
            here = start
            continue
        numbers = [float(number) for number in re.findall(NUMBER, arguments)]
        for index in range(0, len(numbers), ARGUMENTS[kind]):
            values = numbers[index : index + ARGUMENTS[kind]]
            origin = here if command.islower() else 0j
            if kind == "h":
                points.append(complex(origin.real + values[0], here.imag))
            elif kind == "v":
                points.append(complex(here.real, origin.imag + values[0]))
            elif kind == "a":
                points += arc_points(here, origin + complex(*values[5:]), *values[:2], *values[3:5])
            else:
                controls = [origin + complex(x, y) for x, y in zip(values[::2], values[1::2])]
                if kind == "t":
                    controls.insert(0, 2 * here - bend)
                bend = controls[0]
                points += controls if kind in "ml" else [curve_point([here, *controls], share) for share in SAMPLES]
            here = points[-1]
            if kind == "m":
                start = here
    return [(point.real, point.imag) for point in points]
