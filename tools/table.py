"""The tables of content/ for the scripts that build on them; tools/archive.cpp tells their format."""
import pathlib


def read(path):
    """The rows of a table as dictionaries."""
    names, common, rows = [], {}, []
    for line in pathlib.Path("content", path).read_text().split("\n"):
        cells = [c.strip() for c in line.lstrip("|:").split("  ") if c.strip()]
        if not cells or line[0] == "#": continue
        if line[0] == "|": names, common = cells, {}
        elif line[0] == ":": common.update(c.split("=", 1) for c in cells)
        else: rows.append({**common, **dict(zip(names, cells))})
    return rows
