#!/usr/bin/env python3
"""Draws the wall segments of each landscape: sixteen, one for each combination of neighbours.

  walls.py [LANDSCAPE...]     writes src/Content/assets/art/LANDSCAPE/walls.svg

The name is wall-LRAB: each digit is 1 if there is a wall, a door or a jail to the left, to the right, above or below. Corners and ends
are towers. A cell of the sheet is 100 x 130, with the foot point of the wall at 50,112."""
import os
import sys
from dataclasses import dataclass
from typing import Callable

sys.dont_write_bytecode = True
from ground import ART
from shapes import dots, fill, lens, path, sheet, stroke

SIDE = 40.3                     # half a board cell, plus an overlap that hides gaps
ABOVE, BELOW = -62, 10          # upper and lower edge of the board cell
BACK, FRONT = -55, -20          # upper and lower edge of the top of a horizontal wall
WIDE = 25                       # half the width of a vertical wall


@dataclass
class Wall:
    front: tuple                # gradient, from top to bottom
    tower: str                  # SVG, centred on 0,0
    tower_colours: tuple        # from light to dark
    top: str
    floor: str                  # colour of the walkway between the battlements
    crest: tuple                # the layers of a battlement block: outline function (x, y, width, height), colour, opacity
    size: tuple                 # width and height of such a block
    crests: tuple               # x positions of the blocks
    marks: str                  # SVG on the front of a straight wall
    cast: str = '#7a3530'       # colour of the shadow on the ground
    is_full: bool = False       # whether blocks cover the whole top, so that there is no walkway


def piece(kind, w):
    left, right, above, below = (c == '1' for c in kind)
    is_tower = not (left and right or above and below)
    l, r = -SIDE if left else -WIDE, SIDE if right else WIDE
    start, end = ABOVE if above and not is_tower else BACK, BELOW + .3 if below else FRONT
    has_row, has_column = left or right, above or below
    drawn = ''
    if has_column: drawn += fill(path('M', WIDE, start, 'h10V', BELOW if below else end + 4, 'H', WIDE, 'Z'), w.cast, .16)
    if has_row:
        drawn += fill(path('M', l + 4, 4, 'H', r, 'V', 10, 'H', l + 10, 'Z'), w.cast, .16)
        drawn += fill(path('M', l, FRONT, 'H', r, 'V6C', r * .7, 8, l * .7, 8, l, 6, 'Z'), 'url(#walls-front)') + (w.marks if left and right else '')
    drawn += top(w, has_row and (l, r), has_column and (start, end)) + crests(w, sorted(edge(w, left, right, above, below)))
    if not is_tower: return drawn
    # The wall below a tower begins with its own row of blocks.
    return drawn + w.tower + (top(w, None, (1, end)) + crests(w, [(4, x) for x in (-17.5, 0, 17.5)]) if below else '')


def top(w, row, column):
    """Draws the top of a wall with the walkway, which is shaded by the battlements."""
    def area(colour, inset):
        line = ''
        if row: line += path('M', row[0], BACK + inset, 'H', row[1], 'V', FRONT - inset, 'H', row[0], 'Z')
        if column: line += path('M', inset - WIDE, column[0], 'H', WIDE - inset, 'V', column[1], 'H', inset - WIDE, 'Z')
        return fill(line, colour)
    if w.is_full: return area(w.top, 3)
    shade = ''
    if row and not (column and column[0] < BACK): shade += path('M', row[0], BACK + 5, 'H', row[1], 'v6H', row[0], 'Z')
    if column and not (row and row[0] < -WIDE): shade += path('M', 5 - WIDE, column[0], 'h6V', column[1], 'h-6Z')
    return area(w.top, 0) + area(w.floor, 5) + (fill(shade, w.cast, .2) if shade else '')


def edge(w, left, right, above, below):
    """Yields the positions of the battlement blocks as (y, x)."""
    if w.is_full:
        for x in w.crests:
            row, column = left if x < -WIDE else right if x > WIDE else left or right, abs(x) < WIDE
            for y, aside in ((-50, -2), (-32, 2), (-14, -1), (4, 1)):
                if (row and y < 0) or (column and below and (above or y > BACK)): yield y, x + aside
        return
    for x in w.crests:
        if not (left if x < -WIDE else right if x > WIDE else left and right): continue
        if not (above and abs(x) < WIDE): yield BACK + 4, x
        if not (below and abs(x) < WIDE): yield FRONT + 4, x
    for y in (-46, -22, 2):
        for x, taken in ((3 - WIDE, left), (WIDE - 3, right)):
            if below and (above or y > FRONT) and not (taken and y < FRONT): yield y, x


def crests(w, places):
    """Draws the battlement blocks from back to front."""
    rows = {}
    for y, x in places: rows.setdefault(y, []).append(x)
    return ''.join(fill(''.join(outline(x, y, *w.size) for x in xs), colour, opacity)
                   for y, xs in rows.items() for outline, colour, opacity in w.crest)


def gradient(name, colours, lean):
    stops = ''.join(f'<stop offset="{i / (len(colours) - 1):g}" stop-color="{colour}"/>' for i, colour in enumerate(colours))
    return f'<linearGradient id="walls-{name}" x1="0" y1="0" x2="{lean}" y2="1">{stops}</linearGradient>\n'


# ---------------------------------------------------------------- upper edges

def merlon(body, light, shade):
    """Returns the layers of a stone block with a lit upper side."""
    def block(l, r, top, low):
        return path('M', l, low, 'V', top + 4, 'C', l, top + 1, l + 1, top, l + 4, top,
                    'H', r - 4, 'C', r - 1, top, r, top + 1, r, top + 4, 'V', low, 'Z')

    return ((lambda x, y, w, h: block(x - w / 2, x + w / 2, y - h, y), body, None),
            (lambda x, y, w, h: block(x - w / 2 + 1, x + w / 2 - 1, y - h, y - h + 4), light, None),
            (lambda x, y, w, h: path('M', x + w / 2 - 4.5, y - h + 4.5, 'h4.5V', y, 'h-4.5Z'), shade, .45))


def cushion(body, light, shade):
    """Returns the layers of a rounded block of clipped hedge or snow."""
    def bow(x, y, w, h): return path('M', x - w * .62, y, 'C', x - w * .62, y - h * 1.2, x + w * .62, y - h * 1.2, x + w * .62, y, 'Z')

    def dark(x, y, w, h):
        return path('M', x + w * .1, y - h * .9, 'C', x + w * .62, y - h * .9, x + w * .62, y - h * .3, x + w * .62, y, 'H', x + w * .3,
                    'C', x + w * .5, y - h * .4, x + w * .4, y - h * .7, x + w * .1, y - h * .9, 'Z')

    return ((bow, body, None), (dark, shade, .5), (lambda x, y, w, h: lens(x - w * .42, y - h * .5, w * .45, 2) if round(x) % 3 else '', light, .9))


def leaves(places, colour, opacity=None):
    return fill(''.join(path('M', x, y, 'C', x + 2, y - 6, x + 8, y - 9, x + 14, y - 9, 'C', x + 12, y - 3, x + 6, y, x, y, 'Z')
                        for x, y in places), colour, opacity)


# ---------------------------------------------------------------- towers

def rook(shade, light, window, more):
    """Draws a round tower with battlements and a small window."""
    return (
        fill('M-38 3C-35 -22 -34 -46 -33 -70C-33 -74 -31 -76 -28 -76L-21 -75C-18 -75 -17 -73 -17 -71'
             'V-65L-8 -64V-71C-8 -74 -7 -75 -4 -75H4C7 -75 8 -74 8 -71V-64L17 -65V-71C17 -73 18 -75 21 -75L28 -76'
             'C31 -76 33 -74 33 -70C34 -46 35 -22 38 3C24 11 -24 11 -38 3Z',
             'url(#walls-tower)')
        + fill('M24 -75.4L28 -76C31 -76 33 -74 33 -70C34 -46 35 -22 38 3C28 9 4 10 -14 8C12 8 27 2 26 -12'
               'C26 -34 26 -54 24 -75.4Z', shade, .5)
        + fill('M-17 -71V-65L-23 -64.5C-21 -68 -21 -72 -22 -75L-21 -75C-18 -75 -17 -73 -17 -71ZM8 -71V-64L2 -64C4 -68 4 -72 3 -75H4'
               'C7 -75 8 -74 8 -71Z', shade, .5)
        + fill('M-29 -70C-30 -52 -31 -36 -33 -20C-35 -38 -33 -56 -29 -70Z', light, .9)
        + fill('M-5 -24V-34C-5 -41 6 -41 6 -34V-24C3 -23 -2 -23 -5 -24Z', window) + more)


IVY = (
    fill('M20 -60C26 -64 32 -62 33 -56C28 -54 22 -55 20 -60ZM24 -48C30 -52 36 -49 35 -43C30 -42 25 -43 24 -48Z'
         'M18 -38C24 -41 30 -38 29 -32C24 -31 19 -33 18 -38Z', '#86b05a')
    + fill('M27 -66C32 -72 38 -70 38 -64C34 -61 29 -62 27 -66ZM28 -32C33 -36 39 -33 38 -27C33 -26 29 -28 28 -32Z'
           'M14 -50C18 -54 24 -52 24 -47C20 -45 15 -46 14 -50Z', '#6d9a4c'))

TOPIARY = (
    fill('M-33 4C-36 -10 -35 -26 -30 -34C-16 -40 16 -40 30 -34C35 -26 36 -10 33 4C20 10 -20 10 -33 4Z', 'url(#walls-front)')
    + fill('M-31 -35C-31 -62 -18 -80 0 -80C18 -80 31 -62 31 -35C24 -24 -24 -24 -31 -35Z', 'url(#walls-tower)')
    + fill('M13 -76C25 -69 31 -54 31 -35C24 -24 -14 -24 -27 -31C4 -27 22 -34 23 -48C23 -60 20 -69 13 -76Z'
           'M24 -26C30 -18 35 -8 33 4C22 9 4 9 -10 8C14 6 24 -8 24 -26Z', '#2f6b4e', .4)
    + leaves([(-20, -48), (-10, -62), (0, -46), (-24, -34), (6, -64)], '#cfe39a', .8)
    + leaves([(-22, -8), (-4, -2), (8, -14)], '#9cc86a', .6)
    + dots([(12, -44), (-6, -36), (18, -56), (-14, -14), (14, -4)], '#e96e55', 5))

IGLOO = (
    fill('M-37 4C-38 -30 -28 -70 0 -70C28 -70 38 -30 37 4C24 11 -24 11 -37 4Z', 'url(#walls-tower)')
    + fill('M15 -65C32 -54 38 -26 37 4C28 9 4 10 -14 8C12 7 28 -2 28 -20C28 -38 24 -54 15 -65Z', '#6f8fb8', .42)
    + stroke('M-35 -18C-20 -12 20 -12 35 -18M-30 -40C-16 -34 16 -34 30 -40M-20 -58C-10 -54 10 -54 20 -58M-14 -14V4M16 -14V4'
             'M-24 -34L-26 -17M0 -35V-13M23 -35L25 -17M-12 -55L-14 -37M11 -55L13 -37', '#a3bfd6', 2.2, .8)
    + fill('M-27 -22C-26 -38 -21 -52 -12 -60C-16 -50 -22 -36 -27 -22Z', '#ffffff', .8)
    + fill('M-17 -62C-12 -68 -6 -71 0 -71C8 -71 16 -66 20 -60C15 -56 12 -61 8 -58C4 -54 0 -60 -4 -57C-8 -55 -12 -62 -17 -62Z', '#fbfbf6')
    + fill('M-3 -72C-8 -78 -8 -84 -4 -88C2 -85 3 -78 0 -72Z', '#86b05a') + fill('M0 -72C2 -80 8 -84 14 -83C13 -77 7 -72 0 -71Z', '#6d9a4c'))

SHELL = (
    fill('M11.3 3.8C7.1 1.7 6.7 -2.5 9.6 -4.2C11.3 -5.9 14.7 -5.9 16.4 -4.2C19.3 -2.5 18.9 1.7 14.7 3.8Z', '#f9b9a0')
    + stroke('M13 2.9V-3.4M12.2 2.9L10.1 -2.1M13.8 2.9L15.9 -2.1', '#d97a66', .8))


WALLS = {
    'beach': Wall(
        front=('#dca96c', '#bd8550'), top='#f0cd94', floor='#c99a62',
        tower=rook(
            '#b97f4d', '#fff6da', '#8f5a45',
            dots([(-22, -8), (-16, -52), (16, -46), (18, -12), (-26, -30), (10, -56)], '#b97f4d', 3, .5)),
        tower_colours=('#fbe3b4', '#eec78a', '#d9a263'), crest=merlon('#f0cc92', '#fff0cc', '#b97f4d'), size=(15, 13), crests=(-33.4, -6.7, 20),
        marks=SHELL + stroke('M-28 1h7M-8 3h.1M30 0h.1', '#c98f55', 2.6, .7)),
    'meadow': Wall(
        front=('#7fb25c', '#5d9a55', '#3f7a55'), top='#84b862', floor='#84b862', is_full=True,
        tower=TOPIARY, tower_colours=('#bcd983', '#86b86a', '#5d9a55'),
        crest=cushion('#9cc870', '#d3e7a2', '#5d9a55'), size=(21, 19), crests=(-30, -10, 10, 30),
        marks=leaves([(-34, 0), (-12, -2), (12, 3)], '#9cc86a', .6) + dots([(-20, 1), (4, -4), (28, 2)], '#e96e55', 4.6)),
    'castle': Wall(
        front=('#d8c8bd', '#b7a4a0', '#97828a'), top='#d3c3ba', floor='#b3a09f',
        tower=rook('#7a6478', '#fbf5ec', '#5f4a62', stroke('M-24 -10H-15M10 -50H18M-20 -48H-13M8 -10H17', '#a08c90', 3.4, .6) + IVY),
        tower_colours=('#f1e6db', '#d3c2b8', '#a9969a'), crest=merlon('#d9c9bf', '#f6ede3', '#7a6478'), size=(15, 13), crests=(-33.4, -6.7, 20),
        marks=stroke('M-40 -1H40M-26 -9V-3M0 -9V-3M26 -9V-3M-13 1V5M13 1V5', '#8d7480', 1.8, .55)),
    'snow': Wall(
        front=('#e4edf2', '#c3d7e6', '#9dbad4'), top='#e6eff4', floor='#b9d0e3',
        tower=IGLOO, tower_colours=('#fbfbf7', '#e3edf2', '#b4cde0'),
        crest=cushion('#f8f8f4', '#ffffff', '#a9c4da'), size=(17, 13), crests=(-30, -10, 10, 30),
        marks=stroke('M-40 0H40M-26 -8V-2M0 -8V-2M26 -8V-2M-13 2V6M13 2V6', '#94b3cf', 2, .6), cast='#4a4a7c')}


if __name__ == '__main__':
    for name in sys.argv[1:] or WALLS:
        wall = WALLS[name]
        pieces = [(f'wall-{i:04b}', piece(f'{i:04b}', wall)) for i in range(16)]
        gradients = gradient('front', wall.front, 0) + gradient('tower', wall.tower_colours, .9)
        with open(os.path.join(ART, name, 'walls.svg'), 'w') as file: file.write(sheet(800, 260, (100, 130), (50, 112), pieces, gradients))
