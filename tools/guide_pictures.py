#!/usr/bin/env python3
"""Makes the README's pictures, docs/*.png, from those that the tests keep.

It needs rsvg-convert and ImageMagick: apt-get install librsvg2-bin imagemagick. Run it when a kept picture has changed.
"""

import base64
import os
import subprocess
from html import escape

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
INK, PAPER, LINE = '#3B2F4A', '#FFF6E6', '#E8452C'
SCALE = 0.75  # of a labelled screen


def screen(name, x, y, width, height, part=(0, 1)):
    """A kept picture with round corners; or one part of so many in a row."""
    with open(f'{ROOT}/tests/pictures/{name}.png', 'rb') as file:
        data = base64.b64encode(file.read()).decode()
    index, count = part
    return (f'<svg x="{x}" y="{y}" width="{width}" height="{height}"><clipPath id="c{x}">'
            f'<rect width="{width}" height="{height}" rx="16"/></clipPath><g clip-path="url(#c{x})">'
            f'<image x="{-index * width}" width="{width * count}" height="{height}" '
            f'href="data:image/png;base64,{data}"/></g></svg>')


def text(x, y, words, anchor='start', size=22, colour=INK):
    return f'<text x="{x}" y="{y}" text-anchor="{anchor}" font-size="{size}" fill="{colour}">{escape(words)}</text>'


def pointer(points):
    """A line from a label to its place, which gets a dot."""
    path = ' '.join(f'{x},{y}' for x, y in points)
    x, y = points[-1]
    return (f'<polyline points="{path}" fill="none" stroke="{PAPER}" stroke-width="7"/>'
            f'<circle cx="{x}" cy="{y}" r="9" fill="{PAPER}"/>'
            f'<polyline points="{path}" fill="none" stroke="{LINE}" stroke-width="3"/>'
            f'<circle cx="{x}" cy="{y}" r="6" fill="{LINE}"/>')


def save(name, width, height, parts, paper=True):
    back = f'<rect width="{width}" height="{height}" rx="20" fill="{PAPER}"/>' if paper else ''
    svg = f"""<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" font-weight="700"
      font-family="'M PLUS 1',sans-serif">{back}{''.join(parts)}</svg>"""
    drawn = subprocess.run(['rsvg-convert', '--unlimited'], input=svg.encode(), stdout=subprocess.PIPE, check=True)
    subprocess.run(['convert', 'png:-', '-strip', '-dither', 'None', '-colors', '255', f'PNG8:{ROOT}/docs/{name}.png'],
                   input=drawn.stdout, check=True)


def labelled(name, picture, left, right, above=(), below=()):
    """A screen with its labels. Places are those of the screen, 640 × 1136; a third number is the line's height there."""
    x0, y0, width, height = 330, 56, 640 * SCALE, 1136 * SCALE
    parts = [screen(picture, x0, y0, width, height)]
    for labels, end, anchor in ((left, x0 - 16, 'end'), (right, x0 + width + 16, 'start')):
        for words, x, y, *way in labels:
            at = (x0 + x * SCALE, y0 + y * SCALE)
            turn = [(at[0], y0 + way[0] * SCALE)] if way else []
            level = turn[0][1] if turn else at[1]
            parts += [pointer([(end, level), *turn, at]), text(end + (8 if anchor == 'start' else -8), level + 8, words, anchor)]
    for words, x, y in above:
        at = x0 + x * SCALE
        parts += [pointer([(at, y0 - 12), (at, y0 + y * SCALE)]), text(at, y0 - 20, words, 'middle')]
    for words, x in below:
        at = x0 + x * SCALE
        parts += [pointer([(at, y0 + height + 22), (at, y0 + height + 4)]), text(at, y0 + height + 46, words, 'middle')]
    save(name, 2 * x0 + width, y0 + height + (64 if below else 24), parts)


def main():
    shown = ['launch/title', 'battle/field/fever', 'round/four_events', 'gacha/cards', 'story/three']
    save('game', 5 * 304 - 16, 511, [screen(name, i * 304, 0, 288, 511) for i, name in enumerate(shown)], paper=False)

    steps = [('1', 'Pull back to aim', 0), ('2', 'Let go', 1), ('3', 'Your team attacks', 4)]
    parts = []
    for i, (number, words, part) in enumerate(steps):
        x = 24 + i * 344
        parts += [f'<circle cx="{x + 20}" cy="38" r="20" fill="{LINE}"/>', text(x + 20, 47, number, 'middle', 26, PAPER),
                  text(x + 50, 46, words), screen('battle/hud/attack', x, 72, 320, 568, (part, 6))]
    save('shooting', 1056, 664, parts)

    labelled('battle', 'battle/hud/display',
             left=[('turns that are left', 14, 50), ('who moves next', 14, 330), ('fever: tap it when it is full', 10, 705),
                   ('your team', 14, 930), ('turns until its skill', 50, 1090)],
             right=[("the enemy's HP", 522, 47), ('a heart heals', 314, 578), ('time to aim', 620, 741),
                    ("its catcher's level", 345, 756, 812),
                    ('a skill is ready: tap it', 434, 1090)])

    labelled('world', 'road/world-1',
             left=[('items for raising', 22, 165), ('the story: tap the island', 150, 360), ('daily quests', 22, 755),
                   ('raise a hero', 243, 850, 813), ('map: events, dungeons', 30, 900)],
             right=[('presents, news, menu', 634, 40), ('missions', 622, 165), ('the next world', 606, 427),
                    ("characters' stories", 618, 755), ('teams of teachers', 397, 850, 813), ('guild and chat', 612, 900)],
             above=[('stamina, coins, diamonds', 380, 0)],
             below=[('Home', 64), ('World', 192), ('Team', 320), ('Draw', 448), ('Shop', 576)])


main()
