#!/usr/bin/env python3
"""Writes manual.pdf beside this file. Needs python3-cairo and fonts-inter, and a picture of the editor:

    ./run music.wav --picture editor.png
    data/draw_manual.py editor.png
"""

import pathlib
import sys

import cairo

WIDTH, HEIGHT, MARGIN = 595, 842, 56
TEXT, QUIET, ACCENT = "1C2027", "5B6673", "1F78B0"

PAGES = [
    [
        ("title", "Spectrel 2"),
        ("text", "Spectrel shows which frequencies are in a sound while it plays. It does not change the "
                 "sound. Put it into a track of your host as an audio effect and open its window."),
        ("picture",),
        ("heading", "The spectrum"),
        ("text", "Frequencies run from left to right, from 10 Hz to 22 kHz; the louder one is, the higher "
                 "its curve. Each curve has a switch above the graph:"),
        ("row", "Left, Right", "what each channel plays now"),
        ("row", "Average", "the middle between both levels"),
        ("row", "Maximum", "the highest level of either channel so far"),
        ("text", "Move the mouse over the graph to read a frequency, and the level that the average has "
                 "there, at its upper right corner."),
    ],
    [
        ("heading", "The knobs"),
        ("row", "Precision", "Tells near frequencies apart when it is high, and follows fast changes "
                             "when it is low."),
        ("row", "Speed", "How often the spectrum is measured."),
        ("row", "Attack, Release", "How long a curve takes to rise and to fall. Long times give a calm "
                                   "picture."),
        ("row", "Peak Reset", "How fast the maximum falls. At 0 it stays until Precision changes."),
        ("row", "Abs Threshold", "Hides what is below this level."),
        ("row", "Rel Threshold", "Hides what is below this share of the loudest frequency's power. 1 % "
                                 "shows the upper 20 dB."),
        ("text", "Drag a knob up or down, or turn the mouse wheel over it. A right click brings its "
                 "default back; a double click lets you type a value. Your host can record and play "
                 "every move."),
        ("heading", "Presets"),
        ("text", "The arrows at the top go through the presets; the name between them opens a menu with "
                 "all of them, where you also load and save your own. A dot beside the name says that "
                 "something was changed since. \u201cSave As Default\u201d keeps the settings with which every new "
                 "instance begins."),
        ("heading", "The buttons at the right"),
        ("row", "Arrows", "undo and redo"),
        ("row", "Power", "bypass: the curves rest"),
        ("row", "?", "version and copyright"),
        ("row", "Menu", "presets, skins, settings, this manual and the licences"),
        ("heading", "MIDI and skins"),
        ("text", "\u201cPreset Settings...\u201d in the menu gives each knob a MIDI controller: press \u201cLearn\u201d in "
                 "its row and move the controller. \u201cGlobal Settings...\u201d holds what new presets begin "
                 "with, and the skin that all instances show. \u201cSet Preset Skin...\u201d gives one preset a "
                 "skin of its own."),
    ],
]


class Writer:
    def __init__(self, context, picture):
        self.context, self.picture, self.y = context, picture, MARGIN

    def write(self, text, x, size, color, face="Inter"):
        """Breaks the text into lines and returns where the next one begins."""
        self.context.select_font_face(face)
        self.context.set_font_size(size)
        self.context.set_source_rgb(*(int(color[i:i + 2], 16) / 255 for i in (0, 2, 4)))
        y, line = self.y, ""
        for word in text.split(" ") + [None]:
            longer = f"{line} {word}".strip()
            if word is None or self.context.text_extents(longer).x_advance > WIDTH - MARGIN - x:
                y += size * 1.5
                self.context.move_to(x, y)
                self.context.show_text(line)
                longer = word
            line = longer
        return y

    def title(self, text):
        self.y = self.write(text, MARGIN, 28, TEXT, "Inter SemiBold") + 6

    def heading(self, text):
        self.y += 14
        self.y = self.write(text, MARGIN, 14, ACCENT, "Inter SemiBold") + 2

    def text(self, text):
        self.y += 4
        self.y = self.write(text, MARGIN, 10.5, TEXT) + 4

    def row(self, name, text):
        self.write(name, MARGIN, 10.5, TEXT, "Inter Medium")
        self.y = self.write(text, MARGIN + 110, 10.5, QUIET) + 3

    def draw_picture(self):
        scale = (WIDTH - 2 * MARGIN) / self.picture.get_width()
        self.context.save()
        self.context.translate(MARGIN, self.y + 12)
        self.context.scale(scale, scale)
        self.context.set_source_surface(self.picture)
        self.context.paint()
        self.context.restore()
        self.y += self.picture.get_height() * scale + 18


def main():
    picture = cairo.ImageSurface.create_from_png(sys.argv[1])
    surface = cairo.PDFSurface(str(pathlib.Path(__file__).with_name("manual.pdf")), WIDTH, HEIGHT)
    surface.set_metadata(cairo.PDF_METADATA_TITLE, "Spectrel 2")
    for page in PAGES:
        writer = Writer(cairo.Context(surface), picture)
        for kind, *texts in page:
            getattr(writer, "draw_picture" if kind == "picture" else kind)(*texts)
        surface.show_page()
    surface.finish()


main()
