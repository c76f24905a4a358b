#!/usr/bin/env python3
"""Writes manual.pdf beside this file, with the pictures that lie in pictures/ and the skins in
Skins/examples/. Needs python3-cairo, fonts-inter and fonts-dejavu-core.

    ./run music.wav --picture data/pictures/editor.png

takes the picture of the editor, and with --skin that of an example. The one of past.xml was taken
on a desktop, where it had five seconds to grow.
"""

import pathlib
import re

import cairo

FOLDER = pathlib.Path(__file__).parent
WIDTH, HEIGHT, MARGIN = 595, 842, 56
TEXT, QUIET, ACCENT = "1C2027", "5B6673", "1F78B0"
CODE = "DejaVu Sans Mono"

# Names in `backticks` are set as code.
PAGES = [
    [
        ("title", "Spectrel 2"),
        ("text",
         "Spectrel shows which frequencies are in a sound while it plays. It does not change the "
         "sound. Put it into a track of your host as an audio effect and open its window."),
        ("picture", "editor"),
        ("heading", "The spectrum"),
        ("text",
         "Frequencies run from left to right, from 10 Hz to 22 kHz; the louder one is, the "
         "higher its curve. Each curve has a switch above the graph:"),
        ("row", "Left, Right",
         "what each channel plays now; where both are the same, their colours mix"),
        ("row", "Average", "the middle between both levels"),
        ("row", "Maximum", "the highest level of either channel so far"),
        ("text",
         "Move the mouse over the graph to read a frequency, and the level that the louder "
         "channel has there, at its upper right corner. A sine wave at full scale reads about "
         "-6 dB."),
    ],
    [
        ("heading", "The knobs"),
        ("row", "Precision",
         "Tells near frequencies apart when it is high, and follows fast changes when it is low."),
        ("row", "Speed",
         "How often the spectrum is measured. It counts from Precision 9 on; below, the spectrum "
         "comes more often anyway."),
        ("row", "Attack, Release",
         "How long a curve takes to rise and to fall. Long times give a calm picture."),
        ("row", "Peak Reset", "How fast the maximum falls. At 0 it stays until Precision changes."),
        ("row", "Abs Threshold", "Hides what is below this level."),
        ("row", "Rel Threshold",
         "Hides what is far below the loudest frequency. 90 % leaves about the upper 20 dB; "
         "below 50 % nothing changes. Both thresholds hide what comes from now on; the maximum "
         "keeps what it has."),
        ("text",
         "Drag a knob up or down, or turn the mouse wheel over it. A right click brings its "
         "default back; a double click lets you type a value. Your host can record and play "
         "every move."),
        ("heading", "Presets"),
        ("text",
         "The arrows at the top go through the presets; the name between them opens a menu with "
         "all of them, where you also load and save your own. A dot before the name says that "
         "something was changed since. “Save As Default” keeps the settings with which every new "
         "instance begins."),
        ("heading", "The buttons at the right"),
        ("row", "Arrows", "undo and redo"),
        ("row", "Power", "lit while the plug-in works; a click stops it, and the curves fall"),
        ("row", "?", "version and copyright"),
        ("row", "Menu", "presets, skins, settings, this manual and the licences"),
        ("heading", "MIDI"),
        ("text",
         "Click the name under a knob, choose “MIDI Learn” and move a controller: it turns the "
         "knob. Choose “MIDI Learn” again to keep it; until then, the knob takes each controller "
         "that moves. “MIDI Unlearn” lets go of it."),
        ("text",
         "“Preset Settings...” in the menu shows the controllers of all knobs, on the page "
         "“Control Input”. Untick “Use global setting” there, tick “Enable MIDI” in the row of a "
         "knob, press “Learn” and move the controller. “Global Settings...” holds what new "
         "presets begin with."),
    ],
    [
        ("heading", "Make your own skin"),
        ("text",
         "The editor is drawn from a text file, the skin. This is a whole one. It and the others "
         "of this chapter lie in the folder `examples`, beside `default.xml`."),
        ("skin", "first"),
        ("text",
         "Save it as `mine.xml` in `Documents/Marvane Audio/Marvane's Spectrel 2/Stereo/Skins`, "
         "a folder that the plug-in has made. Pictures and fonts go into a folder beside it, "
         "`mine/`; their names count from the skin's own folder: `image=\"mine/knob.png\"`."),
        ("text",
         "To see it, choose “Set Preset Skin...” in the menu, press “Documents” and go to the "
         "file from there. After a change, choose it again there: the dialog stands on it already, "
         "so Return is enough. It holds for this preset alone; “Global Settings...” sets the skin "
         "of all without one. A right click where nothing else is opens the menu: leave a place "
         "for it."),
        ("text",
         "When something is wrong, a message names it and the editor asks for another skin. "
         "Three mistakes are silent: a misspelt attribute, a misspelt element, and a picture that "
         "is missing or neither PNG nor BMP. `show_info=\"true\"` in `SKIN` lists the last two. "
         "Black where a graph should be mostly means that it has no `width` and `height`."),
        ("heading", "A small analyser without a picture file"),
        ("picture", "analyser"),
        ("row", "Layout",
         "`SKIN` and `COLUMN` put things below each other, `ROW` beside each other, "
         "`LAYER_STACK` on top of each other; `h_position` and `v_position` give a fixed place. "
         "`width` and `height` are pixels or a share of what is around, as `\"100%\"`; "
         "`flex=\"1\"` takes the room that is left. A `SKIN` without a `width` is as wide as its "
         "texts at each moment."),
        ("row", "Values",
         "`PARAM` is a value of your own. `persistent=\"true\"` keeps it with the project. "
         "`PARAM_LINK` hands one on, also from or to what an element with an `id` offers: "
         "`.visible`, `.opacity`, `.width`, `.display`, `.mouse_over`, `.value`."),
        ("row", "Numbers",
         "`content` says what is written, from `{value}`, `{unit}`, `{name}`, `{min}`, `{max}`, "
         "`{default}` and `{text_value}`, the value's own words. `value_format=\".1\"` says how "
         "many decimals `{value}` has, and does nothing without `content`."),
        ("row", "Axes",
         "The frequency axis goes from 10 to 22,000 Hz, so its steps are no round numbers. An "
         "axis of four decades, of which 1/1.1967 is shown, has them at 10, 100, 1k and 10k. A "
         "`PARAM` for an axis needs a `default` inside its range."),
        ("row", "Curves",
         "`sample_rate=\"64\"` reads 64 values for each pixel, so that narrow peaks keep their "
         "height. Colours need the `#`."),
    ],
    [
        ("skin", "analyser"),
        ("heading", "Curves of your own, and their past"),
        ("skin", "past"),
        ("picture", "past"),
        ("text",
         "A drag turns the view, the wheel moves it, a right click brings it back; beside the "
         "view, a right click opens the menu. Formulas know "
         "`+ - * / ^`, comparisons, `and`, `or`, `not`, `min`, `max`, `abs`, `sqrt`, `exp`, "
         "`log`, `sin`, `cos`, `tan`, `sinh`, `cosh`, `tanh`, `floor`, `ceil`, `round`, and every "
         "value and curve by its name."),
    ],
    [
        ("heading", "Change the default skin"),
        ("text",
         "Copy `default.xml` and the folder `default` into your own folder of skins, and change "
         "the copies. “Set Preset Skin...” shows at first where they lie."),
        ("row", "Pictures",
         "They are PNG or BMP files, and feel the mouse only where they are opaque: give an icon a "
         "ground, else only its lines can be clicked."),
        ("row", "Sizes",
         "Pictures keep theirs. `stretch=\"true\"` fits an `IMAGE`, or in `SKIN` the background, "
         "to `width` and `height`; knobs and buttons need other pictures, also for `_hover` and so "
         "on. The lines behind the graph are part of `ground.png`: for a graph of another size, "
         "`examples/analyser.xml` is the better beginning, since it draws them."),
        ("row", "Graphs",
         "`x_zoom=\"2\"` shows half of the frequencies, the lower ones with `x_offset=\"0\"`, the "
         "upper ones with `x_offset=\"1\"`; `y_zoom` and `y_offset` do so with the levels. The "
         "numbers and lines of the default skin do not follow. `graph_style=\"bargraph\"` fills "
         "what is below a curve."),
        ("row", "Sliders", "They stand upright without `orientation=\"horizontal\"`."),
        ("row", "Texts",
         "`font_face` is the name that a font has in other programs, not that of its file. There "
         "are `font_weight=\"bold\"` and `font_style=\"italic\"`; `multiline=\"true\"` and "
         "`word_break=\"true\"` together break a long text into lines. Write `&amp;` for &, and "
         "save the file as UTF-8."),
        ("row", "Values",
         "`<FORMULA_PARAM id=\"khz\" formula=\"frequency/1000\"/>` is the frequency under the "
         "mouse in kHz, for a `param_id`. A new `default` of a `persistent` value counts in new "
         "instances."),
        ("row", "Templates",
         "`DEFINE` and `TEMPLATE` stand above what uses them. A `TEMPLATE` takes only the "
         "attributes that stand in it between `$`."),
        ("row", "Messages",
         "“Unknown identifier” names what is not there: where you take an element away, take the "
         "links to its `id`, too. A forgotten quote is reported where the next one is, often some "
         "lines below."),
        ("heading", "Names"),
        ("names", "`dsp.input0` to `dsp.input7`",
         "Bypass; Precision 1 to 10; Speed 0 to 200 %; Attack and Release 0 to 5000 ms; Peak "
         "Reset 0 to 60 dB/s; Abs Threshold -120 to 0 dB; Rel Threshold 0 to 100 %"),
        ("names", "`dsp.output_curve0`, `2`, `4`, `6`",
         "left, right, average of both, the louder of both"),
        ("names", "`dsp.output_curve1`, `3`, `5`, `7`", "their peaks"),
        ("names", "a name and `.paused`", "1 stops its updates"),
        ("names", "a value and `.info`; a curve and `.x_info`, `.y_info`",
         "its range, for `RULER`, `GRID` and `COLOR_SCALE`"),
        ("names", "`current_preset.name`, `current_preset.modified`", "the preset"),
        ("names", "actions",
         "`OpenMenu`, `OpenPresetsMenu`, `NextPreset`, `PreviousPreset`, `LoadPreset`, "
         "`SavePreset`, `SaveAsDefaultPreset`, `Undo`, `Redo`, `DisplayAbout`, `OpenManual`, and "
         "`Show_dsp.input1_ControlSetup` for a value's MIDI menu"),
    ],
    [
        ("heading", "Elements"),
        ("names", "`COLUMN`, `ROW`, `LAYER_STACK`, `CELL`, `TABLE` with `TABLE_ROW`",
         "layout; an empty `CELL` with `flex=\"1\"` pushes things apart. Only `display` "
         "hides them; `visible` and `opacity` are for what is drawn"),
        ("names", "`TEXT`, `IMAGE`, `IMAGE_GROUP_BOX`",
         "a text (`value`), or one that changes (`string_id`); a picture; a frame of nine pieces "
         "that fits its content, with a `margin` as wide as the frame. Texts, pictures and meters "
         "have `.mouse_over` and a `cursor` only with `mouse_sensitive=\"true\"`"),
        ("names",
         "`PARAM_TEXT`, `PARAM_TEXT_CONTROL`, `PARAM_TEXT_EDIT_BOX`; `TEXT_FIELD`, `TEXT_EDIT_BOX`",
         "a value to read, to drag, to type; a `STRING` to change. Edit boxes are white without a "
         "`background_color`, have a frame without `show_edges=\"false\"`, and lie above all else"),
        ("names", "`TOOLTIP`, `PARAM_TOOLTIP`",
         "a tip (`text`) for the text, picture or control that it stands in; in a `ROW` or "
         "`COLUMN` it is one for all that is around that"),
        ("names", "`IMAGE_PARAM_KNOB`, `IMAGE_PARAM_SLIDER`",
         "turn a value; slide it by a `thumb_image` on an `image`"),
        ("names", "`IMAGE_PARAM_METER`, `IMAGE_PARAM_LINEAR_METER`", "the same, only to look at"),
        ("names",
         "`IMAGE_PARAM_BUTTON`, `IMAGE_PARAM_TOGGLE_SWITCH`, `IMAGE_PARAM_MENU_BUTTON`, "
         "`IMAGE_ACTION_BUTTON`",
         "the next value, or on and off; on while it is held; a menu of values; an action. "
         "`INVISIBLE_` in place of `IMAGE_` makes an area without a picture"),
        ("names",
         "`XY_PARAM_PAD`, `XYZ_PARAM_SCRATCH_PAD`, `XYZ_IMAGE_PARAM_JOYSTICK`, "
         "`XY_ZOOM_SELECT_PAD`",
         "two values that follow the pointer without a click; two or three with one gesture, the "
         "joystick by a `thumb_image`. They take `x_param_id`, `y_param_id`. The last is a frame "
         "to zoom into (a right click zooms back), and takes `x_zoom_param_id` and "
         "`x_offset_param_id`, for links to a graph's `.x_zoom` and `.x_offset`"),
        ("names", "`CURVE_GRAPH`, `XY_CURVES_GRAPH`, `SURFACE_COLORMAP_2DPLOT`",
         "a curve, one curve over another, a surface as colours"),
        ("names", "`GRID`, `RULER`, `COLOR_SCALE`; `CURVE_GRID`, `CURVE_XSCALE`, `CURVE_YSCALE`",
         "axes of a value's range; of a curve. `RULER` needs `positions_count`, `GRID` and those "
         "of curves `width`, `height`, `x_positions_count`, `y_positions_count`"),
        ("names", "`VIEW_3D` with `COLOR_SURFACE_3D`, `XY_CURVES_3D`, `GRID_3D`",
         "three dimensions"),
        ("names",
         "`PARAM`, `STRING`, `CURVE`; `FORMULA_PARAM`, `FORMULA_CURVE`, `FORMULA_SURFACE`; "
         "`CURVE_VALUE_PARAM`, `SURFACE_VALUE_PARAM`",
         "values of your own (`PARAM`, with a `max`, and `STRING` begin at `default`); computed "
         "ones; the height of a curve or surface at a place"),
        ("names",
         "`PARAM_LINK`, `PARAM_MULTI_LINK`, `PARAM_CONNECTION`, `PARAM_ANIMATED_LINK`, "
         "`CURVE_LINK`, `STRING_LINK`, `PARAM_TO_STRING_LINK`",
         "one way, several, both ways, gliding for `duration_ms` (without a `formula`); curves and "
         "texts"),
        ("names", "`CURVE_FROM_PARAM_OVER_TIME`, `SURFACE_FROM_CURVE_OVER_TIME`",
         "the past of a value, of a curve"),
        ("names",
         "`VARIABLE`, `DEFINE`, `TEMPLATE`, `REPEAT`, `COLLECTION`, `INCLUDE`, `LOAD_FONT`",
         "what saves typing. `default.xml` shows `DEFINE`, `TEMPLATE` and `LOAD_FONT`. `$a$` is "
         "the `value` of the `VARIABLE` with the `id` a, `$index$` counts in a `REPEAT` with its "
         "`count`, and `INCLUDE` stands for the element in a `file`, such as a `COLUMN`"),
        ("text",
         "A picture `knob.png` brings `knob_hover.png`, `knob_pushed.png`, `knob_focus.png` (for "
         "the control that had the mouse last) and `knob_disabled.png` along when they exist. In "
         "`IMAGE_PARAM_KNOB`, `IMAGE_PARAM_METER` and `IMAGE_PARAM_BUTTON` it holds "
         "`images_count` frames below each other, by default 2, one for each position: a button "
         "with a single frame never changes its value."),
        ("text",
         "`IMAGE_GROUP_BOX` with `image=\"box.png\"` takes `box_top_left.png`, `box_top.png`, "
         "`box_top_right.png`, `box_left.png`, `box_center.png` and so on."),
    ],
]


class Writer:
    def __init__(self, context):
        self.context, self.y = context, MARGIN

    def set_font(self, face, size, color):
        self.context.select_font_face(face)
        self.context.set_font_size(size)
        self.context.set_source_rgb(*(int(color[i:i + 2], 16) / 255 for i in (0, 2, 4)))

    def write(self, text, left, size, color, face="Inter", right=WIDTH - MARGIN):
        """Breaks the text into lines and returns where the next one begins."""
        x, y = left, self.y + size * 1.5
        for index, part in enumerate(text.split("`")):
            if index % 2:
                self.set_font(CODE, size * 0.85, color)
            else:
                self.set_font(face, size, color)
            for word in re.findall(r"\S+|\s", part):
                width = self.context.text_extents(word).x_advance
                if x + width > right and not word.isspace():
                    x, y = left, y + size * 1.5
                self.context.move_to(x, y)
                self.context.show_text(word)
                x += width
        return y

    def title(self, text):
        self.y = self.write(text, MARGIN, 28, TEXT, "Inter SemiBold") + 6

    def heading(self, text):
        self.y += 14
        self.y = self.write(text, MARGIN, 14, ACCENT, "Inter SemiBold") + 2

    def text(self, text):
        self.y += 4
        self.y = self.write(text, MARGIN, 10.5, TEXT) + 4

    def row(self, name, text, column=110, size=9.5):
        middle = MARGIN + column
        end = self.write(name, MARGIN, size, TEXT, "Inter Medium", middle - 10)
        self.y = max(end, self.write(text, middle, size, QUIET)) + 3

    def names(self, name, text):
        self.row(name, text, 240, 8.5)

    def skin(self, name):
        self.y += 8
        self.set_font(CODE, 7.5, TEXT)
        for line in (FOLDER / f"Skins/examples/{name}.xml").read_text().splitlines():
            self.y += 10.5
            self.context.move_to(MARGIN, self.y)
            self.context.show_text(line)
        self.y += 6

    def picture(self, name):
        picture = cairo.ImageSurface.create_from_png(str(FOLDER / f"pictures/{name}.png"))
        scale = min(WIDTH - 2 * MARGIN, picture.get_width() * 0.45) / picture.get_width()
        self.context.save()
        self.context.translate(MARGIN, self.y + 12)
        self.context.scale(scale, scale)
        self.context.set_source_surface(picture)
        self.context.paint()
        self.context.restore()
        self.y += picture.get_height() * scale + 18


def main():
    surface = cairo.PDFSurface(str(FOLDER / "manual.pdf"), WIDTH, HEIGHT)
    surface.set_metadata(cairo.PDF_METADATA_TITLE, "Spectrel 2")
    surface.set_metadata(cairo.PDF_METADATA_CREATE_DATE, "")  # the same file each time
    for page in PAGES:
        writer = Writer(cairo.Context(surface))
        for kind, *texts in page:
            getattr(writer, kind)(*texts)
        surface.show_page()
    surface.finish()


main()
