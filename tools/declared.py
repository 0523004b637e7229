"""What a text in C++ declares where other files could meet it: outside of functions and classes."""
import re

noise = re.compile(r'//[^\n]*|/\*.*?\*/|R"(\w*)\(.*?\)\1"|"(?:\\.|[^"\\\n])*"|\'(?:\\.|[^\'\\\n])\'|^\s*#(?:[^\n]*\\\n)*[^\n]*', re.S | re.M)
parts = re.compile(r"[{};]|[^{};]+")
space = re.compile(r"\bnamespace\s*([\w:]*)\s*$")


def declarations(text):
    """For each: the namespaces around it ("" is one without a name), its head, and how its body begins (None: it has none)."""
    around, head = [], ""  # None is a function or a class
    found = parts.findall(noise.sub(" ", text)) + [""]
    for part, following in zip(found, found[1:]):
        opened = space.search(head) if part == "{" else None
        if part in "{;" and not opened and None not in around: yield around, head, following if part == "{" else None
        if part == "{": around.append(opened[1] if opened else None)
        elif part == "}" and around: around.pop()
        head = part
