"""Writes the review sheet: a template that shows every colour and style of the theme and most pictures on one page."""

import re
from xml.etree import ElementTree

NOTICE = "<!-- Written by tools/art/make.py. -->"
PICTURES_IN_A_ROW = 21
REPEATS = re.compile(r"^(tavern|dragon)/.*_[2-9]$|_(up|down)_\d$|^scene/.*_\d$|^city/|^land/.*/(ground_|near|plain)")
SLICED = ("ui/ribbon", "ui/tab-")


def shown_pictures(art):
    """Leaves out similar pictures, such as the sheets of a scene, and all frames of a unit but the first."""
    paths = sorted(file.relative_to(art).with_suffix("").as_posix() for file in art.rglob("*.svg"))
    return [path for path in paths if not REPEATS.search(path) or path.endswith("_stand_up_1")]


def indented(lines):
    return [f"  {line}" for line in lines]


def arranged(layout, gap, cells, more=""):
    return [f'<node layout="{layout}" gap="{gap}"{more}>', *indented(cells), "</node>"]


def write(content):
    theme = ElementTree.parse(content / "theme.xml").getroot()
    labels = {}

    def label(kind, name, style="small", more=""):
        labels[f"{kind}-{name}"] = name
        return f'<text name="{kind}-{name}" style="{style}"{more}/>'

    def styles(tag):
        return [style.get("style") for style in theme.find("styles").iter(tag) if style.get("style")]

    colors = [
        f'<image style="label" color="{name}" size="86 34" pad="4 0">{label("color", name)}</image>' for name in theme.find("colors").attrib
    ]
    papers = [f'<image style="{name}" size="112 64" pad="8 0">{label("paper", name)}</image>' for name in styles("image")]
    texts = [label("text", name, name, ' size="fit"') for name in styles("text")]
    paths = shown_pictures(content / "Art")
    sliced = [f'<image sprite="{path}"/>' for path in paths if path.startswith(SLICED)]
    pictures = [f'<image sprite="{path}" size="47"/>' for path in paths if not path.startswith(SLICED)]
    page = [
        *arranged("grid 11", 9, colors),
        *arranged("grid 8", 20, papers),
        *arranged("columns", 9, texts),
        '<node size="* 70">',
        *indented(arranged("columns", 110, sliced, ' at="center" scale=".6"')),
        "</node>",
        '<image style="tray" size="* fit" pad="6" layout="rows">',
        *indented(arranged(f"grid {PICTURES_IN_A_ROW}", 2, pictures)),
        "</image>",
    ]
    template = [
        NOTICE,
        "<window>",
        '  <image style="card" color="parch" layout="rows" gap="18" pad="16">',
        *indented(indented(page)),
        "  </image>",
        "</window>",
    ]
    sample = [NOTICE, "<sample>", *(f'  <set node="{node}" text="{text}"/>' for node, text in labels.items()), "</sample>"]

    (content / "Review").mkdir(exist_ok=True)
    for name, lines in (("Look.xml", template), ("Look.sample.xml", sample)):
        (content / "Review" / name).write_text("\n".join(lines) + "\n", encoding="utf-8", newline="\n")
