"""Writes the links from the folders in which code looks for pictures to the pictures named in the rows."""

import json

from . import sheets

CONTENT = sheets.ROOT / "content"
BEGIN = "# From here to the end mark: written by `tools/table links` from the rows."
END = "# End of the written links."


def asked_folder(name):
    if "/" in name:
        return f"Assets/q5/{name}"
    if name.endswith("Atlas"):
        return f"Assets/q5/Q5Dizi/ResourceRoot/UI/Atlas/{name}"
    return f"Assets/q5/Res/Proxy/Q5_Icon/{name}"


def wanted():
    """Pairs of a requested path and a picture."""
    keys = {row["id"]: row["icon"] for row in sheets.table("CDisplayKey").read()}
    for key, picture in keys.items():
        yield f"Assets/q5/Res/Proxy/Icon/{key}", picture

    for table in sheets.tables().values():
        for column in (column for column in table.columns if column.target.startswith("picture:")):
            cells = [row[column.key] for row in table.read() if row.get(column.key)]
            names = [str(name) for cell in cells for name in json.loads(cell)] if column.format.endswith("[]") else cells
            for folder in column.target.removeprefix("picture:").split("|"):
                yield from ((f"{asked_folder(folder)}/{name}", keys.get(name, name)) for name in names)


def write():
    """A picture that doesn't exist yet gets no link; the content check reports it."""
    path = CONTENT / "links.tsv"
    by_hand, _, rest = (path.read_text(encoding="utf-8") if path.exists() else "").partition(BEGIN + "\n")
    links = sorted({f"{asked}.svg\tArt/{picture}.svg" for asked, picture in wanted() if (CONTENT / f"Art/{picture}.svg").exists()})
    path.write_text(by_hand + "\n".join([BEGIN, *links, END]) + "\n" + rest.rpartition(END + "\n")[2], encoding="utf-8")
