"""Drawings as pictures. What was drawn once is kept outside the worktrees, so that none draws it again."""
import hashlib, os, shutil, subprocess
from pathlib import Path

KEPT = Path.home() / ".cache/ivralan/drawn"


def draw(svg, target):
    kept = KEPT / f"{hashlib.sha1(svg.encode()).hexdigest()}.png"
    fresh = Path(target).with_suffix(f".{os.getpid()}.png")
    if kept.exists():
        shutil.copyfile(kept, fresh)
    else:
        subprocess.run(["rsvg-convert", "--unlimited", "-o", fresh], input=svg.encode(), check=True)
        KEPT.mkdir(parents=True, exist_ok=True)
        whole = kept.with_suffix(f".{os.getpid()}.{hash(str(target))}")
        shutil.copyfile(fresh, whole)
        whole.replace(kept)
    fresh.replace(target)
