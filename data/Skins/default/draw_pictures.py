#!/usr/bin/env python3
"""Draws the default skin's pictures into this folder. Run it after a change, and check the result."""

import math
import pathlib
import struct
import zlib

FOLDER = pathlib.Path(__file__).parent

# All colours. The texts and curves have theirs in default.xml.
WINDOW, BAR, GRAPH = "15181D", "1C2027", "0E1116"
GRID, GRID_LIGHT, CURSOR = "1A1F27", "232933", "5A6472"
EDGE, EDGE_FOCUS, TEXT, ACCENT = "2B323D", "3A4350", "D5DBE3", "3E9BD6"
CURVES = {"left": ACCENT, "right": "FFB84D", "average": "F2F5F8", "maximum": "D1495B"}
BUTTONS = {"": BAR, "_hover": "262C36", "_focus": BAR, "_pushed": "11151A", "_disabled": BAR}
KNOBS = {  # the cap, the ring that shows the value, and the mark
    "": ("262C36", ACCENT, TEXT),
    "_hover": ("303846", "6DB7E6", TEXT),
    "_focus": ("262C36", ACCENT, TEXT),
    "_pushed": ("384254", "6DB7E6", TEXT),
    "_disabled": ("1F242C", "4A5361", "4A5361"),
}


def color(text):
    return tuple(int(text[i:i + 2], 16) / 255 for i in (0, 2, 4))


class Picture:
    """Pixels of red, green, blue and alpha, from 0 to 1. New shapes are blended over them."""

    def __init__(self, width, height):
        self.width, self.height = width, height
        self.pixels = [(0.0, 0.0, 0.0, 0.0)] * (width * height)

    def blend(self, index, paint, alpha):
        red, green, blue, below = self.pixels[index]
        total = alpha + below * (1 - alpha)
        if total == 0:
            return
        mix = [(p * alpha + b * below * (1 - alpha)) / total
               for p, b in zip(paint, (red, green, blue))]
        self.pixels[index] = (*mix, total)

    def fill(self, x, y, width, height, paint):
        for row in range(y, y + height):
            start = row * self.width + x
            self.pixels[start:start + width] = [(*color(paint), 1.0)] * width

    def draw(self, distance, paint, alpha=1.0, box=None):
        """Fills the area where `distance` is negative. Its edge is smooth over one pixel."""
        left, top, right, bottom = box or (0, 0, self.width, self.height)
        for y in range(top, bottom):
            for x in range(left, right):
                cover = min(1.0, max(0.0, 0.5 - distance(x + 0.5, y + 0.5)))
                if cover:
                    self.blend(y * self.width + x, color(paint), cover * alpha)

    def paste(self, other, x, y):
        for row in range(other.height):
            start = (y + row) * self.width + x
            self.pixels[start:start + other.width] = other.pixels[row * other.width:
                                                                  (row + 1) * other.width]

    def save(self, name):
        rows = bytearray()
        for y in range(self.height):
            rows.append(0)
            for pixel in self.pixels[y * self.width:(y + 1) * self.width]:
                rows += bytes(round(part * 255) for part in pixel)

        def chunk(kind, data):
            return (struct.pack(">I", len(data)) + kind + data +
                    struct.pack(">I", zlib.crc32(kind + data)))

        header = struct.pack(">IIBBBBB", self.width, self.height, 8, 6, 0, 0, 0)
        (FOLDER / f"{name}.png").write_bytes(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header) +
                                             chunk(b"IDAT", zlib.compress(bytes(rows), 9)) +
                                             chunk(b"IEND", b""))


# Each of these functions returns the signed distance function of a shape, which is negative inside.

def box(left, top, right, bottom, radius):
    def distance(x, y):
        dx = max(left + radius - x, x - right + radius)
        dy = max(top + radius - y, y - bottom + radius)
        return math.hypot(max(dx, 0), max(dy, 0)) + min(max(dx, dy), 0) - radius
    return distance


def edge(shape, width=1.0):
    return lambda x, y: abs(shape(x, y) + width / 2) - width / 2


def line(x1, y1, x2, y2, width=1.5):
    dx, dy = x2 - x1, y2 - y1
    length = dx * dx + dy * dy

    def distance(x, y):
        part = min(1, max(0, ((x - x1) * dx + (y - y1) * dy) / length)) if length else 0
        return math.hypot(x - x1 - part * dx, y - y1 - part * dy) - width / 2
    return distance


def arc(cx, cy, radius, start, sweep, width=1.5):
    """Runs clockwise from `start`. Angles are in degrees, and 0 is at the right."""
    ends = [(cx + radius * math.cos(math.radians(a)), cy + radius * math.sin(math.radians(a)))
            for a in (start, start + sweep)]

    def distance(x, y):
        angle = (math.degrees(math.atan2(y - cy, x - cx)) - start) % 360
        if angle <= sweep:
            return abs(math.hypot(x - cx, y - cy) - radius) - width / 2
        return min(math.hypot(x - ex, y - ey) for ex, ey in ends) - width / 2
    return distance


# The background, with a grid for 10 Hz to 22 kHz and 0 to -100 dB.

def draw_ground():
    ground = Picture(940, 520)
    ground.fill(0, 0, 940, 520, WINDOW)
    ground.fill(0, 0, 940, 48, BAR)
    ground.fill(0, 48, 940, 1, GRAPH)
    ground.fill(0, 418, 940, 1, GRAPH)
    ground.fill(0, 419, 940, 101, BAR)
    ground.fill(56, 90, 864, 300, GRAPH)

    def place(frequency):
        return 56 + round(863 * math.log(frequency / 10) / math.log(2200))

    lines = [digit * 10 ** power for power in (1, 2, 3, 4) for digit in range(1, 10)]
    for frequency in lines:
        if frequency <= 22000:
            ground.fill(place(frequency), 90, 1, 300, GRID)
    for level in range(0, 101, 20):
        ground.fill(56, 90 + round(level * 2.99), 864, 1, GRID_LIGHT)
    for frequency in (10, 100, 1000, 10000):
        ground.fill(place(frequency), 90, 1, 300, GRID_LIGHT)
    ground.save("ground")


# The buttons, with one picture for each state.

def draw_button(name, width, height, *lines, frames=((1.0, TEXT),)):
    """Draws one frame for each strength and colour of the icon, which consists of `lines`."""
    def icon(x, y):  # all lines as one shape: drawn one by one, they are brighter where they cross
        return min((shape(x, y) for shape in lines), default=math.inf)

    for state, ground in BUTTONS.items():
        strip = Picture(width, height * len(frames))
        for index, (strength, paint) in enumerate(frames):
            frame = Picture(width, height)
            outline = box(0, 0, width, height, 5)
            alpha = 0.4 if state == "_disabled" else 1.0
            frame.draw(outline, ground)
            frame.draw(edge(outline), EDGE_FOCUS if state == "_focus" else EDGE)
            frame.draw(icon, paint, strength * alpha)
            strip.paste(frame, 0, index * height)
        strip.save(name + state)


def draw_buttons():
    draw_button("previous", 28, 28, line(16, 8.5, 11, 14), line(11, 14, 16, 19.5))
    draw_button("next", 28, 28, line(12, 8.5, 17, 14), line(17, 14, 12, 19.5))
    draw_button("preset", 236, 28, line(215, 12, 219.5, 16.5), line(219.5, 16.5, 224, 12))
    undo = [line(11.5, 7.5, 8, 11), line(8, 11, 11.5, 14.5), line(8, 11, 16, 11),
            arc(16, 15, 4, 270, 180), line(16, 19, 11, 19)]
    draw_button("undo", 28, 28, *undo)
    draw_button("redo", 28, 28, *[lambda x, y, shape=shape: shape(28 - x, y) for shape in undo])
    power = [arc(14, 14.5, 5.5, 305, 290), line(14, 7.5, 14, 13)]
    draw_button("power", 28, 28, *power, frames=((1.0, ACCENT), (0.45, TEXT)))
    draw_button("about", 28, 28, arc(14, 11.5, 3, 170, 235), line(14, 15.3, 14, 16.3),
                line(14, 19.3, 14, 19.4, 2))
    draw_button("menu", 28, 28, *[line(8, y, 20, y) for y in (9.5, 14.5, 19.5)])
    draw_button("close", 72, 26)
    for (name, paint), width in zip(CURVES.items(), (61, 68, 86, 94)):
        draw_button(name, width, 22, line(9, 11, 18, 11, 3), frames=((0.45, paint), (1.0, paint)))


# The knob: a ring that shows the value, and a cap with a mark.

def draw_knob(frames=101, size=44):
    middle, start, sweep = size / 2, 135, 270
    for state, (cap, ring, mark) in KNOBS.items():
        strip = Picture(size, size * frames)
        ground = Picture(size, size)
        ground.draw(arc(middle, middle, 18.5, start, sweep, 3), EDGE)
        ground.draw(lambda x, y: math.hypot(x - middle, y - middle) - 14, cap)
        for index in range(frames):
            frame = Picture(size, size)
            frame.pixels = list(ground.pixels)
            part = sweep * index / (frames - 1)
            if index:
                frame.draw(arc(middle, middle, 18.5, start, part, 3), ring)
            angle = math.radians(start + part)
            frame.draw(line(middle + 5 * math.cos(angle), middle + 5 * math.sin(angle),
                            middle + 10.5 * math.cos(angle), middle + 10.5 * math.sin(angle), 2),
                       mark, box=(10, 10, 34, 34))
            strip.paste(frame, 0, index * size)
        strip.save("knob" + state)


def draw_marks():
    dot = Picture(6, 6)
    dot.draw(lambda x, y: math.hypot(x - 3, y - 3) - 2.5, CURVES["right"])
    dot.save("modified")
    cursor = Picture(1, 300)
    cursor.fill(0, 0, 1, 300, CURSOR)
    cursor.save("cursor")


draw_ground()
draw_buttons()
draw_knob()
draw_marks()
