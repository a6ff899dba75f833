#!/usr/bin/env python3
"""Writes the game's pictures to content/Art. With arguments, only those whose path starts with one of them."""

import importlib
import pkgutil
import sys
from pathlib import Path

sys.dont_write_bytecode = True

HERE = Path(__file__).resolve().parent
ART = HERE.parents[1] / "content" / "Art"


def all_pictures():
    """Path and picture of everything drawn by the modules in pictures/."""
    found = {}
    for module in pkgutil.iter_modules([str(HERE / "pictures")]):
        for path, picture in importlib.import_module(f"pictures.{module.name}").pictures():
            if path in found:
                raise ValueError(f"{path} is drawn twice, the second time by pictures/{module.name}.py")
            found[path] = picture
    return found


def write(path, picture):
    """Writes a picture unless its file is up to date. Returns whether it did."""
    file = ART / f"{path}.svg"
    content = picture.svg().encode()
    if file.exists() and file.read_bytes() == content:
        return False
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_bytes(content)
    return True


def main(prefixes):
    chosen = {path: picture for path, picture in all_pictures().items() if not prefixes or path.startswith(prefixes)}
    if not chosen:
        sys.exit(f"No picture starts with {' or '.join(prefixes)}.")
    written = sum(write(path, picture) for path, picture in chosen.items())
    importlib.import_module("review").write(ART.parent)
    print(f"{len(chosen)} pictures, {written} written")


if __name__ == "__main__":
    main(tuple(sys.argv[1:]))
