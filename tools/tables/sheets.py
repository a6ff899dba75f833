"""The config tables as files: their declarations, their headers, and rows by column key."""

import json
import re
from dataclasses import dataclass, field
from functools import cache
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
CONFIG = ROOT / "content/Assets/Res/Config"
HEADER_LINES = 9
HEAD = re.compile(r"table (\S+) (\S+)")
COLUMN = re.compile(r" +(\w+) +(\w+) +(\S+)(?: -> (\S+))?(?: +# (.*))?")


@dataclass
class Column:
    key: str
    property: str
    format: str
    target: str
    meaning: str


@dataclass
class Table:
    name: str
    file: str
    summary: str
    columns: list = field(default_factory=list)

    def header(self):
        across = ["\t".join(getattr(column, part) for column in self.columns) for part in ("meaning", "property", "target", "format", "key")]
        return [
            self.name,
            self.summary,
            "The header is written from src/Tables/Declarations; rows begin in line 10. Save as tab-separated UTF-8 without quoting.",
            "Lines 5 to 9 give for each column: meaning, property, what its values name, format, key.",
            *across,
        ]

    def read(self):
        """The rows as {key: cell text}. Uses the file's own header, so columns may have been moved."""
        path = CONFIG / self.file
        if not path.exists():
            return []
        lines = path.read_text(encoding="utf-8-sig").splitlines()
        keys = lines[HEADER_LINES - 1].split("\t")
        return [dict(zip(keys, line.split("\t"))) for line in lines[HEADER_LINES:]]

    def write(self, rows):
        lines = ["\t".join(row.get(column.key, "") for column in self.columns) for row in rows]
        (CONFIG / self.file).write_text("\n".join(self.header() + lines) + "\n", encoding="utf-8")

    def put(self, changes):
        """Sets the given cells of the rows with these ids. Adds missing rows in the order of their ids, and changes nothing else."""
        id_key = self.columns[0].key
        rows = self.read()
        by_id = {row[id_key]: row for row in rows}
        for change in changes:
            cells = {self.key_of(name): cell_text(value) for name, value in change.items()}
            if cells[id_key] not in by_id:
                by_id[cells[id_key]] = {}
                rows.insert(self.place_for(cells[id_key], rows), by_id[cells[id_key]])
            by_id[cells[id_key]].update(cells)
        self.write(rows)

    def place_for(self, new_id, rows):
        place = len(rows)
        while self.columns[0].format == "id" and place > 0 and int(rows[place - 1][self.columns[0].key]) > int(new_id):
            place -= 1
        return place

    def key_of(self, name):
        """Takes a column's key or its property name."""
        for column in self.columns:
            if name in (column.key, column.property):
                return column.key
        raise SystemExit(f"{self.name} has no column {name}. Its columns are: {' '.join(column.key for column in self.columns)}")


def cell_text(value):
    if isinstance(value, (list, tuple, dict)):
        return json.dumps(value, separators=(",", ":"), ensure_ascii=False)
    text = f"{value:.6f}".rstrip("0").rstrip(".") if isinstance(value, float) else str(int(value) if isinstance(value, bool) else value)
    if re.search(r"[\t\r\n]", text):
        raise SystemExit(f"A cell can't contain a tab or a line break: {text!r}")
    return text


@cache
def tables():
    """All declared tables by the name of their row class."""
    found = {}
    for path in sorted((ROOT / "src/Tables/Declarations").glob("*.tables")):
        comment, current = "", None
        for line in path.read_text(encoding="utf-8").splitlines():
            if head := HEAD.match(line):
                current = found[head[1]] = Table(head[1], head[2], comment)
            elif current and (column := COLUMN.fullmatch(line)):
                current.columns.append(Column(*column.groups("")))
            else:
                comment, current = line.lstrip("# "), None
    return found


def table(name):
    if name not in tables():
        raise SystemExit(f"There is no table {name}.")
    return tables()[name]


def put(name, rows):
    table(name).put(rows)
