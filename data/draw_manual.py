#!/usr/bin/env python3
"""Writes manual.pdf into this folder, with the pictures in pictures/ and the skins in
Skins/examples/. Needs python3-cairo, fonts-inter and fonts-dejavu-core.

This command takes the picture of the editor, and with --skin that of an example:

    ./run music.wav --picture data/pictures/editor.png

Take the picture of past.xml on a desktop, with at least five seconds of sound: it shows the last
five seconds.
"""

import pathlib
import re

import cairo

FOLDER = pathlib.Path(__file__).parent
WIDTH, HEIGHT, MARGIN = 595, 842, 56
TEXT, QUIET, ACCENT = "1C2027", "5B6673", "1F78B0"
CODE = "DejaVu Sans Mono"

# Text in `backticks` is set in the font for code.
PAGES = [
    [
        ("title", "Spectrel 2"),
        ("text",
         "Spectrel shows which frequencies a sound contains while it plays. It does not change the "
         "sound. Add it to a track in your host as an audio effect, and open its window. Without a "
         "host, `./run song.wav` in the project's folder opens the same window."),
        ("picture", "editor"),
        ("heading", "The spectrum"),
        ("text",
         "The graph shows the frequencies from left to right, from 10 Hz to 22 kHz. The louder a "
         "frequency is, the higher its curve. Each curve has a switch above the graph:"),
        ("row", "Left, Right",
         "the current level of each channel; where curves are equal, their colours mix"),
        ("row", "Average", "halfway between these two; drops out if one channel is silent"),
        ("row", "Maximum", "the highest level of either channel so far"),
        ("text",
         "Move the mouse over the graph to read a frequency and its level in the louder channel. "
         "Both appear above the right end of the graph. Levels read about 6 dB low: a sine wave at "
         "full scale shows as -6 to -7.5 dB."),
        ("heading", "The knobs"),
        ("row", "Precision",
         "High values separate close frequencies; low values follow fast changes."),
        ("row", "Speed",
         "How often the spectrum updates. At 44.1 kHz, it has no effect up to Precision 8. At 9, "
         "it matters above about 130 %, at 10 above 60 %."),
        ("row", "Attack, Release",
         "How long a curve takes to rise and to fall. Long times give a calm picture."),
        ("row", "Peak Reset",
         "How fast the maximum falls. At 0 it stays: to clear it, change the Precision and change "
         "it back."),
        ("row", "Abs Threshold", "Hides everything below this level."),
        ("row", "Rel Threshold",
         "Hides everything far below the loudest frequency. At 90 % about the upper 20 dB remain; "
         "below 50 % nothing changes. Both thresholds only affect new sound: the maximum keeps "
         "what it already shows."),
        ("text",
         "Drag a knob up or down, or turn the mouse wheel over it; with Shift, both are finer. A "
         "right click resets it; a double click lets you type a value. Your host can record and "
         "play back every movement."),
    ],
    [
        ("heading", "Presets"),
        ("text",
         "The arrows at the top select the previous and the next preset. The name between them "
         "opens a menu with all presets, where you can also load and save your own. A dot before "
         "the name means that you have changed something in it."),
        ("text",
         "“Default Settings”, in the menu under “Factory Presets”, brings back the settings that "
         "Spectrel came with. “Save As Default” saves the current settings for all new instances, and "
         "“Reset Default” undoes that."),
        ("heading", "The buttons on the right"),
        ("row", "Arrows", "undo and redo"),
        ("row", "Power",
         "is lit while the plug-in is on; a click switches it off, and the curves fall"),
        ("row", "?", "version and copyright"),
        ("row", "Menu", "presets, skins, settings, this manual and the licences"),
        ("heading", "MIDI"),
        ("text",
         "To turn a knob with a MIDI controller, click the name under the knob, choose “MIDI "
         "Learn” and move the controller. Any other controller you move replaces it until you "
         "choose “MIDI Learn” again (for any knob), undo, or load or save a preset. “MIDI Unlearn” "
         "removes the controller."),
        ("text",
         "“Preset Settings...” in the menu shows the controllers of all knobs, on the page "
         "“Control Input”. To change one there, untick “Use global setting”, tick “Enable MIDI” in "
         "the row of the knob, press “Learn” and move the controller. “Global Settings...” has the "
         "defaults for new presets."),
        ("heading", "Make your own skin"),
        ("text",
         "A text file, the skin, describes what the editor looks like. This is a complete one. You "
         "can find it in the folder `Skins/examples` beside this manual, with the other examples of "
         "this chapter."),
        ("skin", "first"),
        ("text",
         "`dsp.output_curve6` is the level of the louder channel; “Names” lists the others. Save "
         "the skin as `mine.xml` in `Documents/Marvane Audio/Marvane's Spectrel 2/Stereo/Skins`. "
         "The plug-in has already created this folder. Put pictures and fonts into a folder `mine` "
         "beside the file, and give their paths relative to the skin's folder: "
         "`image=\"mine/knob.png\"`."),
        ("text",
         "To see your skin, choose “Set Preset Skin...” in the menu, press “Documents” and "
         "go from there to the file. After a change, open the dialog again and press Return: the "
         "file is still selected. This skin is for the current preset only; “Global Settings...” "
         "sets the one for all other presets. A right click on an empty area opens the menu, so "
         "leave one free."),
        ("text",
         "If something is wrong, a message says what, and the editor asks for another skin. Three "
         "mistakes are not reported: a misspelt attribute, a misspelt element, and a picture that "
         "is missing or neither PNG nor BMP. `show_info=\"true\"` in `SKIN` reports the last two. "
         "If a graph stays black, it usually has no `width` and `height`."),
    ],
    [
        ("heading", "A small analyser without picture files"),
        ("picture", "analyser"),
        ("skin", "analyser"),
        ("row", "Layout",
         "`SKIN` and `COLUMN` place their elements below each other, `ROW` side by side, and "
         "`LAYER_STACK` in the same place, the last one in front. Columns and rows centre their elements: `h_align` "
         "moves an element in a column to the `left` or `right`, `v_align` one in a row to the "
         "`top` or `bottom`. `h_position` and `v_position` fix its place."),
        ("row", "Sizes",
         "`width` and `height` are in pixels, or relative to the surrounding element: `\"100%\"`. "
         "`flex=\"1\"` takes the remaining space. A `SKIN` without a `width` changes its width "
         "with its texts."),
        ("row", "Values",
         "`PARAM` is a value of your own. `persistent=\"true\"` saves it with the project. "
         "`PARAM_LINK` copies one value to another, or the result of its `formula`, such as "
         "`x/1000`. It can also use the properties of an element "
         "with an `id`: `.visible`, `.opacity`, `.width`, `.display`, `.mouse_over`, `.value`."),
        ("row", "Without a window",
         "To let values, links and formulas work while no editor is open, create the file "
         "`Model/model.model` beside this manual, and put them into a `MODEL` element there. Skins "
         "can use the values that have `exposed=\"true\"`. All instances in a process share "
         "`Model/shared.model`."),
    ],
    [
        ("row", "Numbers",
         "`content` is the text to show. It can contain `{value}`, `{unit}`, `{name}`, `{min}`, "
         "`{max}`, `{default}` and `{text_value}`, the value in words. `value_format=\".1\"` sets "
         "the number of decimals, and only works together with `content`."),
        ("row", "Axes",
         "The frequency axis ends at 22,000 Hz, so its steps are not round numbers. The example "
         "has an axis of four decades instead, and a zoom of 1.1967 to show the same range: its "
         "steps are 10, 100, 1k and 10k. A `PARAM` for an axis needs a `default` within its range."),
        ("row", "Curves",
         "`sample_rate=\"64\"` reads 64 values for each pixel, so that narrow peaks keep their "
         "height. To thicken a line, repeat its graph with `v_offset=\"1\"`. Colours need the `#`."),
        ("heading", "Curves of your own, and their past"),
        ("skin", "past"),
        ("picture", "past"),
        ("text",
         "Drag to turn the view, use the mouse wheel to zoom, and right-click to reset it. A "
         "right click beside the view opens the menu. Formulas can use "
         "`+ - * / ^`, comparisons, `and`, `or`, `not`, `min`, `max`, `abs`, `sqrt`, `exp`, "
         "`log` (the natural logarithm), `sin`, `cos`, `tan`, `sinh`, `cosh`, `tanh`, `floor`, "
         "`ceil`, `round`, and the names of all values and curves. In a curve, `x` is the "
         "frequency. The formula of a `PARAM_LINK` only knows `x`, the value of `from`; other "
         "links have no formula."),
        ("heading", "Change the default skin"),
        ("text",
         "Copy `default.xml` and the folder `default` into your own skins folder, and change the "
         "copies. `draw_pictures.py` in the folder `default` draws all pictures: change the colours "
         "at its top, and run it. While the default skin is shown, “Set Preset Skin...” starts in the folder "
         "that contains them."),
        ("row", "Pictures",
         "Use PNG or BMP files. They react to the mouse only where they are opaque: give an icon a "
         "background, or only its lines can be clicked."),
        ("row", "States",
         "With `knob.png`, the plug-in also loads `knob_hover.png`, `knob_pushed.png`, "
         "`knob_focus.png` (for the control that the mouse was over last) and `knob_disabled.png`, "
         "if they exist."),
        ("row", "Frames",
         "The picture of an `IMAGE_PARAM_KNOB`, `IMAGE_PARAM_METER` or `IMAGE_PARAM_BUTTON` "
         "contains one frame for each position, from top to bottom. `images_count` is their "
         "number, by default 2. A button with a single frame never changes its value."),
    ],
    [
        ("row", "Boxes",
         "`IMAGE_GROUP_BOX` with `image=\"box.png\"` uses `box_top_left.png`, `box_top.png`, "
         "`box_top_right.png`, `box_left.png`, `box_center.png` and so on."),
        ("row", "Sizes",
         "Pictures keep their own size. `stretch=\"true\"` fits an `IMAGE`, or the background of "
         "`SKIN`, to `width` and `height`. Larger knobs and buttons need larger pictures for every "
         "state, such as `_hover`. The lines behind the graph are part of `ground.png`. For a "
         "graph of another size, start with `examples/analyser.xml`, which draws them."),
        ("row", "Graphs",
         "`x_zoom=\"2\"` shows half of the axis: the left half with `x_offset=\"0\"`, the right half "
         "with `1`. Give `XY_PARAM_PAD` the same `x_zoom` and `x_offset`, "
         "or it reads the wrong frequency. `y_zoom` and `y_offset` do the same for levels. The "
         "default skin's numbers and lines do not adapt. `graph_style=\"bargraph\"` fills the area "
         "below a curve."),
        ("row", "Controls",
         "`pixel_range=\"250\"` makes drags finer, and `scale=\"log\"` suits frequencies. "
         "Sliders and linear meters are vertical unless you set `orientation=\"horizontal\"`. With "
         "`bar.png` as their `image`, `bar_selected.png` fills them up to the value."),
        ("row", "Texts",
         "`font_face` is the name that other programs show for a font, not its file name. If a "
         "font may not be installed, load its file with `<LOAD_FONT file=\"mine/font.otf\"/>`: "
         "otherwise another font appears. "
         "`font_weight=\"bold\"` and `font_style=\"italic\"` change the style; "
         "`multiline=\"true\"` and `word_break=\"true\"` together wrap a long text. Write `&amp;` "
         "for &, and save the file as UTF-8."),
        ("row", "Values",
         "`<FORMULA_PARAM id=\"khz\" formula=\"frequency/1000\"/>` is the frequency under the "
         "mouse in kHz: use `khz` as a `param_id`. A new `default` of a `persistent` value only "
         "affects new instances. `PARAM_CONNECTION` keeps two values equal. When the editor opens, "
         "both get the value of `id1`, so name the plug-in's value there, not in `id2`."),
        ("row", "Templates",
         "Put `DEFINE` and `TEMPLATE` above the elements that use them. A `TEMPLATE` accepts only "
         "the attributes whose names it contains between `$` signs."),
        ("row", "Repetition",
         "`REPEAT` repeats its content `count` times, and replaces `$index$` with 0, 1 and so on. "
         "Inside another `REPEAT`, add `index_name=\"row\"`, and use `$row$`. A `COLLECTION` with "
         "`id=\"a\"` also repeats its content, but a control or link can change `a.count`. It "
         "replaces `$item_id$` instead, with `a[0]`, `a[1]`...; formulas cannot use these names."),
        ("row", "Messages",
         "“Unknown identifier” names something missing: if you remove an element, remove the links "
         "to its `id`, too. If the message shows an element and its line instead, that element "
         "lacks an attribute, such as a `param_id`. A missing quote is reported where the next one "
         "is, often some lines further down."),
        ("heading", "Names"),
        ("names", "`dsp.input0` to `dsp.input7`",
         "Bypass; Precision 1 to 10; Speed 0 to 200 %; Attack and Release 0 to 5000 ms; Peak "
         "Reset 0 to 60 dB/s; Abs Threshold -120 to 0 dB; Rel Threshold 0 to 100 %"),
        ("names", "`dsp.output_curve0`, `2`, `4`, `6`",
         "the levels: left, right, average of both, the louder of both"),
        ("names", "`dsp.output_curve1`, `3`, `5`, `7`", "the same for the highest levels so far"),
        ("names", "a curve's name and `.paused`", "1 stops its updates"),
        ("names", "a value and `.info`; a curve and `.x_info`, `.y_info`",
         "its range, for `RULER`, `GRID` and `COLOR_SCALE`"),
        ("names", "`current_preset.name`", "the name of the preset: a text, for `string_id`"),
        ("names", "`current_preset.modified`", "1 if the preset has been changed"),
        ("names", "`system::` and the name of a cursor",
         "`normal`, `hand`, `open_hand`, `cross`, `Ibeam`, `up`, `size`, `size_h`, `size_v`, "
         "`size_up_left`, `size_up_right`, `wait`, `working`, `no`"),
        ("names", "actions",
         "`OpenMenu`, `OpenPresetsMenu`, `NextPreset`, `PreviousPreset`, `LoadPreset`, "
         "`SavePreset`, `SaveAsDefaultPreset`, `Undo`, `Redo`, `DisplayAbout`, `OpenManual`, and "
         "`Show_dsp.input1_ControlSetup` for the MIDI menu of a value"),
    ],
    [
        ("heading", "Elements"),
        ("names", "`COLUMN`, `ROW`, `LAYER_STACK`, `CELL`, `TABLE` with `TABLE_ROW`",
         "layout. An empty `CELL` with `flex=\"1\"` pushes its neighbours apart. To hide "
         "these elements, use `display`, since `visible` and `opacity` only work for elements that "
         "draw something"),
        ("names", "`TEXT`, `IMAGE`, `IMAGE_GROUP_BOX`",
         "a fixed text (`value`) or one that changes (`string_id`); a picture; a frame of nine "
         "pictures around its content, with a `margin` as wide as the frame. Texts, pictures and "
         "meters need `mouse_sensitive=\"true\"` for `.mouse_over` and `cursor`"),
        ("names",
         "`PARAM_TEXT`, `PARAM_TEXT_CONTROL`, `PARAM_TEXT_EDIT_BOX`; `TEXT_FIELD`, `TEXT_EDIT_BOX`",
         "a value to read, to drag, to type; a `STRING` to edit. Edit boxes are white without a "
         "`background_color`, have a frame without `show_edges=\"false\"`, and cover all other "
         "elements"),
        ("names", "`TOOLTIP`, `PARAM_TOOLTIP`",
         "a tip (`text`) for the text, picture or control that contains it; in a `ROW` or "
         "`COLUMN`, it belongs to the element around that row or column"),
        ("names", "`IMAGE_PARAM_KNOB`, `IMAGE_PARAM_SLIDER`",
         "a knob; a slider, with a `thumb_image` that moves on its `image`"),
        ("names", "`IMAGE_PARAM_METER`, `IMAGE_PARAM_LINEAR_METER`", "the same, but display only"),
        ("names",
         "`IMAGE_PARAM_BUTTON`, `IMAGE_PARAM_TOGGLE_SWITCH`, `IMAGE_PARAM_MENU_BUTTON`, "
         "`IMAGE_ACTION_BUTTON`",
         "in this order: selects the next value, or switches on and off; is on while it is held; "
         "opens a menu of values; runs an action. With `INVISIBLE_` instead of `IMAGE_`, they need "
         "no picture"),
        ("names", "`XY_PARAM_PAD`",
         "sets `x_param_id` and `y_param_id` to the position of the mouse, without a click"),
        ("names", "`XYZ_PARAM_SCRATCH_PAD`, `XYZ_IMAGE_PARAM_JOYSTICK`",
         "set two or three values by dragging; the joystick has a `thumb_image`, and needs an "
         "`h_margin` and `v_margin` of half its size, or it is cut off at the edges. All pads need "
         "`width` and `height`"),
        ("names", "`XY_ZOOM_SELECT_PAD`",
         "drag a frame to zoom in, right-click to zoom out. It sets `x_zoom_param_id` (a `PARAM` "
         "with `min=\"1\"`) and `x_offset_param_id`: link them to `.x_zoom` and `.x_offset` of both "
         "the graph and the pad. Use it instead of an `XY_PARAM_PAD`, which it would cover, "
         "and give it the attributes of that pad, too"),
        ("names", "`CURVE_GRAPH`, `XY_CURVES_GRAPH`, `SURFACE_COLORMAP_2DPLOT`",
         "a curve; one curve plotted against another; a surface as colours"),
        ("names", "`GRID`, `RULER`, `COLOR_SCALE`; `CURVE_GRID`, `CURVE_XSCALE`, `CURVE_YSCALE`",
         "axes for the range of a value; for a curve. `RULER` needs `positions_count`; `GRID` and "
         "those for curves need `width`, `height`, `x_positions_count` and `y_positions_count`. "
         "`text_h_align=\"center\"` puts the numbers of a ruler on their lines, and `h_margin` "
         "leaves room for the first and last; in a vertical ruler, use `text_v_align` and "
         "`v_margin`"),
        ("names", "`VIEW_3D` with `COLOR_SURFACE_3D`, `XY_CURVES_3D`, `GRID_3D`",
         "three dimensions. `GRID_3D` needs an `x_param_info_id`, `y_param_info_id` and "
         "`z_param_info_id`"),
        ("names",
         "`PARAM`, `STRING`, `CURVE`; `FORMULA_PARAM`, `FORMULA_CURVE`, `FORMULA_SURFACE`; "
         "`CURVE_VALUE_PARAM`, `SURFACE_VALUE_PARAM`",
         "values of your own (`PARAM` needs a `max`; `default` is the initial value); computed "
         "ones; the height of a curve (`curve_id`) or surface at one point (`x_param_id`). For a "
         "meter, give computed values a range: `min` and `max`, or `y_min` and `y_max` in a curve"),
        ("names",
         "`PARAM_LINK`, `PARAM_MULTI_LINK`, `PARAM_CONNECTION`, `PARAM_ANIMATED_LINK`, "
         "`CURVE_LINK`, `STRING_LINK`, `PARAM_TO_STRING_LINK`",
         "links between values: to one, to several, in both directions, gliding for `duration_ms` "
         "(without a `formula`); between two curves, between two texts, and from a value to a "
         "text. They also write when the editor opens and at undo. "
         "`trigger_condition=\"modify\"` prevents that, except in a `PARAM_CONNECTION`"),
        ("names", "`CURVE_FROM_PARAM_OVER_TIME`, `SURFACE_FROM_CURVE_OVER_TIME`",
         "the history of a value that is defined above; the history of a curve"),
        ("names",
         "`VARIABLE`, `DEFINE`, `TEMPLATE`, `REPEAT`, `COLLECTION`, `INCLUDE`, `LOAD_FONT`",
         "shortcuts. `default.xml` shows `DEFINE`, `TEMPLATE` and `LOAD_FONT`. `$a$` is the "
         "`value` of the `VARIABLE` with the `id` a. `INCLUDE` inserts the element in a `file`, "
         "such as a `COLUMN`"),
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
        """Wraps the text between `left` and `right`, and returns the baseline of its last line."""
        x, y = left, self.y + size * 1.5
        for index, part in enumerate(text.split("`")):
            if index % 2:
                self.set_font(CODE, size * 0.85, color)
            else:
                self.set_font(face, size, color)
            for word in re.findall(r"\S+|\s", part):
                width = self.context.text_extents(word).x_advance
                follows_code = index % 2 == 0 and word[0] in ",.;:)"
                if x + width > right and not word.isspace() and not follows_code:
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
        self.row(name, text, 215, 8.5)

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
        scale = min(WIDTH - 2 * MARGIN, picture.get_width() * 0.36) / picture.get_width()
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
    surface.set_metadata(cairo.PDF_METADATA_CREATE_DATE, "")  # so that equal content gives an equal file
    for page in PAGES:
        writer = Writer(cairo.Context(surface))
        for kind, *texts in page:
            getattr(writer, kind)(*texts)
        surface.show_page()
    surface.finish()


main()
