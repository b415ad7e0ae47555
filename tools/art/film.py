#!/usr/bin/env python3
"""Draws the places in which the film for parents plays.

  film.py     writes src/Content/assets/art/films/parents.svg

PLACE        1280 x 720, with the sun and a board of 8 x 4 squares of 108 x 97, from 208,236 on
meadow-low   the same land with a board of 8 x 3 squares of 96 x 86, from 256,350 on
glade        the same with the horizon lower, for those who stand on no board
PLACE-far    sky, hills and land alone, to be repeated at both sides
dot          of the way that somebody takes, round 0,0"""
import os
import sys
from dataclasses import dataclass
from random import Random

sys.dont_write_bytecode = True
from ground import ART, DEEP, WIDE
from shapes import dots, fill, lens, path, stroke

WIDTH, HEIGHT = 1280, 720
HORIZON = 186


@dataclass
class Place:
    sky: tuple                  # from above to below
    hills: str
    land: tuple                 # from the horizon to the front
    light: str                  # squares
    dark: str
    side: str                   # of the board
    grain: str                  # stones in its side
    rim: str                    # brush marks


PLACES = {
    'meadow': Place(('#a9dcd6', '#e9f0c8'), '#a4cba2', ('#c4d986', '#a5c46a'), '#dbe69c', '#a5c46a', '#a87250', '#dcb088', '#e7f0b4'),
    'beach': Place(('#a9dcd6', '#f7ecc9'), '#7cc4b8', ('#fbe3b0', '#f0c98e'), '#fdeac0', '#eac083', '#b9784f', '#e9b585', '#fff6dc'),
    'castle': Place(('#b9d3e0', '#f3dcc8'), '#b9b0c0', ('#d9c9bc', '#c2b0a6'), '#efe4d8', '#c9b8ad', '#9a8078', '#d3c0b4', '#fbf3ea'),
}


def box(x, y, width, height, corner):
    a, b, c = corner, width - 2 * corner, height - 2 * corner
    return path('M', x + a, y, 'h', b, 'a', a, a, 0, 0, 1, a, a, 'v', c, 'a', a, a, 0, 0, 1, -a, a, 'h', -b, 'a', a, a, 0, 0, 1, -a, -a, 'v', -c,
                'a', a, a, 0, 0, 1, a, -a, 'Z')


def far(name, place, horizon=HORIZON):
    h, random = horizon, Random(name)
    hills = path('M', 0, h - 26, 'C', 110, h - 62, 300, h - 66, 450, h - 24, 'C', 620, h - 78, 820, h - 70, 960, h - 24,
                 'C', 1060, h - 52, 1190, h - 52, WIDTH, h - 26, 'V', h + 40, 'H', 0, 'Z')
    drawn = fill(path('M', 0, 0, 'H', WIDTH, 'V', h + 2, 'H', 0, 'Z'), f'url(#parents-{name}-sky)') + fill(hills, place.hills)
    drawn += fill(path('M', 0, h, 'H', WIDTH, 'V', HEIGHT, 'H', 0, 'Z'), f'url(#parents-{name}-land)')
    if name == 'beach': drawn += sea(h)
    marks = (lens(random.uniform(20, 1120), random.uniform(h + 90, HEIGHT - 20), random.uniform(50, 130), 4) for _ in range(14))
    return drawn + fill(''.join(marks), place.rim, .5)


def sea(h):
    shore = path(WIDTH, h + 56, 'C', 1130, h + 36, 930, h + 76, 700, h + 58, 'C', 480, h + 40, 200, h + 78, 0, h + 56)
    return (fill(path('M', 0, h, 'H', WIDTH, 'L') + shore + 'Z', '#6cc1bb') + stroke('M' + shore, '#fffdf4', 10, round_ends=False)
            + stroke(path('M', 40, h + 18, 'C', 200, h + 12, 300, h + 24, 500, h + 18, 'M', 640, h + 30, 'C', 800, h + 22, 1000, h + 26, 1200, h + 20),
                     '#f2fbf2', 2.4, .7))


def board(name, place, x, y, rows, size):
    wide, deep, random = WIDE * size, DEEP * size, Random(name)
    width, height = 8 * wide, rows * deep
    squares = [(x + column * wide, y + row * deep) for row in range(rows) for column in range(8) if (row + column) % 2]
    drawn = fill(box(x + 8, y + 14, width, height + 28, 14), '#7a3530', .22) + fill(box(x, y + 20, width, height + 10, 12), place.side)
    drawn += dots([(random.uniform(x + 30, x + width - 30), y + height + random.uniform(9, 20)) for _ in range(22)], place.grain, 8)
    drawn += fill(box(x, y, width, height, 12), place.light)
    drawn += fill(''.join(box(a + 1.5, b + 1.5, wide - 3, deep - 3, 11) for a, b in squares), place.dark)
    drawn += stroke(''.join(path('M', a + 14, b + deep - 4, 'H', a + wide - 14) for a, b in squares), place.rim, 2.4, .6)
    marks = (lens(random.uniform(x + 6, x + width - 70), random.uniform(y + 8, y + height - 8), random.uniform(24, 60), 3) for _ in range(24))
    return drawn + fill(''.join(marks), place.rim, .6)


def gradient(name, colours):
    return (f'<linearGradient id="parents-{name}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="{colours[0]}"/>'
            f'<stop offset="1" stop-color="{colours[1]}"/></linearGradient>\n')


def main():
    gradients, groups = '', []
    for name, place in PLACES.items():
        gradients += gradient(f'{name}-sky', place.sky) + gradient(f'{name}-land', place.land)
        groups += [(f'{name}-far', far(name, place)), (name, use(f'{name}-far') + sun(1010, 90) + board(name, place, 208, 236, 4, 1.35))]
    meadow = PLACES['meadow']
    groups += [('meadow-low', use('meadow-far') + sun(1010, 90) + board('meadow', meadow, 256, 350, 3, 1.2)),
               ('glade-far', far('meadow', meadow, 390)), ('glade', use('glade-far') + sun(640, 210)), ('dot', '<circle r="7" fill="#fffdf4"/>')]
    gradients += ('<radialGradient id="parents-sunlight"><stop offset="0" stop-color="#fffbe8"/><stop offset=".35" stop-color="#fff3c8" stop-opacity=".9"/>'
                  '<stop offset="1" stop-color="#ffe9b0" stop-opacity="0"/></radialGradient>\n')
    with open(os.path.join(ART, 'films/parents.svg'), 'w') as file:
        file.write(f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 {WIDTH} {HEIGHT}" width="{WIDTH}" height="{HEIGHT}">\n'
                   '<!-- The places of the film for parents, drawn by tools/art/film.py, which explains the names. 0 0 is the upper left corner -->\n'
                   f'<defs>\n{gradients}</defs>\n' + ''.join(f'<g id="parents-{name}">{drawn}</g>\n' for name, drawn in groups) + '</svg>\n')


def use(name):
    return f'<use xlink:href="#parents-{name}"/>'


def sun(x, y):
    return f'<circle cx="{x}" cy="{y}" r="250" fill="url(#parents-sunlight)"/>'


main()
