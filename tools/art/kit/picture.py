"""A drawing with a frame, and the SVG file generated from it."""
import math
from dataclasses import dataclass
from itertools import groupby

from kit.measure import corners, matrix, outline
from kit.palette import PAPERS, dyed
from kit.paper import at, cut, flatten, moved, reach_of
from kit.shapes import num, pair, place, rect


# Extra width of a full-screen scene on both sides, for the widest screen.
BEYOND = 1340


class SvgFile:
    """The text of a file while it is written. Shapes that are drawn repeatedly are defined once."""

    def __init__(self, dye):
        self.greys = {grey: dyed(grey, dye) for grey in PAPERS["cloth"] + PAPERS["lining"]} if dye else {}
        self.names = {}

    def color(self, color):
        return self.greys.get(color, color)

    def keep(self, tag, attributes, content=""):
        """Defines an element unless an identical one exists, and returns its id."""
        return self.names.setdefault((tag, attributes, content), f"p{len(self.names)}")

    def define(self, path, tf):
        return self.keep("path", f'd="{path}"{self.transform(tf)}')

    def draw(self, path, tf, style):
        """Draws a path, using its definition if there is one."""
        attributes = f'd="{path}"{self.transform(tf)}'
        name = self.names.get(("path", attributes, ""))
        return self.use(name, 0, style) if name else f"<path {attributes} {style}/>"

    def drawing(self, parts):
        return "".join(part.svg(self) for part in flatten(parts))

    def definitions(self):
        elements = []
        for (tag, attributes, content), name in self.names.items():
            start = f'<{tag} id="{name}" {attributes}'.rstrip()
            elements.append(f"{start}>{content}</{tag}>" if content else f"{start}/>")
        return f'<defs>{"".join(elements)}</defs>\n' if elements else ""

    @staticmethod
    def use(name, down=0, style=""):
        shift = f' y="{num(down)}"' if down else ""
        return f'<use href="#{name}"{shift} {style}'.rstrip() + "/>"

    @staticmethod
    def beside(share):
        return f' data-beside="{num(share)}"' if share else ""

    @staticmethod
    def transform(tf):
        *linear, x, y = matrix(tf)
        scaling, shift = " ".join(num(value, 3) for value in linear), pair((x, y))
        if scaling != "1 0 0 1":
            return f' transform="matrix({scaling} {shift})"'
        return f' transform="translate({shift})"' if shift != "0 0" else ""


@dataclass(frozen=True)
class Picture:
    """One file. Rectangles are x, y, width, height.

    view: the visible part; by default the whole drawing. box: the rectangle for layout, without margin and shadow.
    slices: the borders that keep their shape when the picture is stretched. dye: a colour for cloth that no material tints.
    """

    parts: object
    view: tuple | None = None
    box: tuple | None = None
    slices: str = ""
    dye: str = ""

    def bounds(self):
        points = reach_of(self.parts) + (outline(rect(*self.box)) if self.box else [])
        (left, top), _, (right, bottom), _ = corners(points, 0.5)
        left, top = math.floor(left), math.floor(top)
        return left, top, math.ceil(right) - left, math.ceil(bottom) - top

    def svg(self):
        file = SvgFile(self.dye)
        layers = [(share, file.drawing(list(parts))) for share, parts in groupby(flatten(self.parts), lambda part: getattr(part, "share", 0))]
        view = self.view or self.bounds()
        head = f'<svg xmlns="http://www.w3.org/2000/svg" width="{view[2]}" height="{view[3]}" viewBox="{" ".join(map(num, view))}"'
        head += f' data-box="{" ".join(map(num, self.box))}"' if self.box else ""
        head += f' data-slice="{self.slices}"' if self.slices else ""
        body = "".join(
            f'<g stroke-linecap="round" stroke-linejoin="round"{file.beside(share)}>{layer}</g>\n' for share, layer in layers
        )
        return f"{head}>\n{file.definitions()}{body}</svg>\n"


def boxed(parts, width, height=None):
    """A picture that counts as width x height from 0 0 in layout; margins and shadows may extend beyond that."""
    return Picture(parts, box=(0, 0, width, height or width))


def cropped(parts, width, height, dye=""):
    """A picture that ends at width x height."""
    return Picture(parts, view=(0, 0, width, height), dye=dye)


def icon(parts):
    """An icon: drawn inside 10 to 86 of a box of 96, and cut out."""
    return boxed(cut(parts), 96)


def shrunk(parts, x, y, scale, angle=0):
    """The pieces of an icon, scaled down and centred at x, y, as part of another icon."""
    return moved(parts, f"{place(x, y, scale, angle)} translate(-48 -48)")


def sticker(parts, x, y, scale):
    """An icon with its own margin, centred at x, y."""
    return at(cut(parts, 2.6 / scale, 3 / scale), x - 48 * scale, y - 48 * scale, scale)


def screen_sheet(parts, dye="", beyond=0):
    """
    One sheet of a full-screen scene. It counts as a 9:16 screen in layout, but only the rows that it covers are drawn, and on
    both sides as much as a wider screen shows.
    """
    _, top, _, height = Picture(parts).bounds()
    first, last = max(0, top), min(1920, top + height)
    return Picture(parts, view=(-beyond, first, 1080 + 2 * beyond, last - first), box=(0, 0, 1080, 1920), dye=dye)
