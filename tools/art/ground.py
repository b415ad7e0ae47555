#!/usr/bin/env python3
"""Draws the ground tiles of each landscape: board cells, shores, cliffs and paths.

  ground.py [LANDSCAPE...]     writes src/Content/assets/art/LANDSCAPE/tiles.svg

All landscapes have the same tiles with the same names. A cell of the sheet is 100 x 92, with the board cell (80 x 72) at 10,10:
  GROUND-light-1..4, GROUND-dark-1..4     board cells, named after their material
  shallow-light-1..2, shallow-dark-1..2   shallow water that pieces can cross
  steps, track                            footprints, drawn on a cell
  path-LRAB                               drawn on a cell: 1 where the path continues to the left, right, above, below
  shore-ABCD, cliff-ABCD                  drawn on the corner between four cells, 40 left and 36 above it. A B are the
                                          upper cells, C D the lower ones, 1 is land. A shore leads down to the beach, a
                                          cliff to lower land
  GROUND-shore-ABCD                       the same for cells of another material than the first of the landscape
  foam-0010, foam-0001                    round corners of cells that are surrounded by water
  shore-GROUND-shore-1100                 border between the first material and another one; GROUND-shore-shore-1100 is its mirror"""
import math
import os
import sys
from dataclasses import dataclass, field, replace
from random import Random
from typing import Callable

sys.dont_write_bytecode = True
from shapes import Knot, along, between, dots, ellipse, fill, fringe, lens, path, pebble, sheet, stroke, tuft

ART = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../src/Content/assets/art')
WIDE, DEEP = 80, 72
MIDDLE = WIDE / 2, DEEP / 2


# ---------------------------------------------------------------- materials and edges

@dataclass
class Material:
    """Colours of the board cells of one material. A detail is a function that draws a small decoration in the colours of marks and dots."""
    light: str
    dark: str
    dark_sheen: str                     # on the upper part of dark cells
    lower_line: str                     # below dark cells
    marks: tuple                        # brush marks on light and on dark cells
    dots: tuple
    details: tuple = (None,) * 4


@dataclass
class Face:
    """The visible front side of the land."""
    height: int
    layers: list                        # (start depth, colour), from top to bottom
    lip: str                            # the lit upper edge
    brim: str = None                    # colour of the grass or snow that hangs over the edge
    brim_bows: tuple = (9, 5)           # width and depth of its arcs
    stones: list = field(default_factory=list)      # (x, depth, width, height, colour), x within a cell
    joints: str = None                  # colour of the joints between bricks


@dataclass
class Edge:
    """The border of the land: its front side, the shadow below it, and the rim of its cells."""
    face: Face
    land: str                           # colour of the rim, and of the ground outside round corners
    kerb: int = 0                       # width of the rim around the cells
    shadow: str = None


@dataclass
class Place:
    materials: dict
    shore: Edge
    cliff: Edge
    shallows: str                       # darker than the sea
    traces: str
    path: Callable
    foam: str = '#fffdf4'               # or the colour of the water, where cells border a pond
    shores: dict = field(default_factory=dict)      # of other materials


# ---------------------------------------------------------------- board cells

HAND_CUT = (
    'M7 1C28 0 54 2 73 1C78 1 79 4 79 8C80 27 78 46 79 64C79 69 77 71 72 71C50 70 30 72 8 71C3 71 1 69 1 64C0 44 2 26 1 8C1 3 3 1 7 1Z',
    'M8 1C30 2 50 0 72 1C77 1 79 3 79 8C78 26 80 46 79 63C79 69 77 71 72 71C52 72 28 70 8 71C3 71 1 69 1 63C2 44 0 26 1 8C1 4 3 1 8 1Z')
UPPER_PART = 'M7 1C28 0 54 2 73 1C78 1 79 4 79 8C60 14 24 10 1 22V8C1 3 3 1 7 1Z'
BLEED = 1                               # overlap of neighbouring cells, which hides gaps between them
WHOLE = path('M', -BLEED, -BLEED, 'H', WIDE + BLEED, 'V', DEEP + BLEED, 'H', -BLEED, 'Z')
MARKS = [[(12, 16, 34), (42, 58, 28)], [(36, 13, 34), (8, 50, 30)], [(14, 60, 34), (20, 24, 20)], [(46, 30, 26)]]
DOTS = [[(60, 20), (22, 44)], [(18, 26), (58, 44), (30, 62)], [(60, 14), (66, 50)], [(16, 18), (30, 54), (58, 60)]]


def squares(name, m):
    marks = lambda i: ''.join(lens(*mark) for mark in MARKS[i % 4])
    detail = lambda i, shade: m.details[i % 4](m.marks[shade], m.dots[shade]) if m.details[i % 4] else ''
    for i in range(4):
        yield f'{name}-light-{i + 1}', (
            fill(WHOLE, m.light) + fill(marks(i), m.marks[0], .8) + dots(DOTS[i], m.dots[0], 2.4, .8) + detail(i, 0))
    for i in range(4):
        cut = HAND_CUT[i % 2]
        yield f'{name}-dark-{i + 1}', (
            fill(WHOLE, m.light) + fill(cut, m.lower_line, moved=(0, 1.5)) + fill(cut, m.dark) + fill(UPPER_PART, m.dark_sheen, .7)
            + fill(marks(i + 1), m.marks[1], .6) + dots(DOTS[(i + 2) % 4], m.dots[1], 2.4, .9) + detail(i + 2, 1))


def shallows(colour):
    """Draws cells below shallow water, slightly darker than the sea."""
    for i in (0, 1):
        yield f'shallow-light-{i + 1}', fill(HAND_CUT[i], colour, .14)
        yield f'shallow-dark-{i + 1}', fill(HAND_CUT[i], colour, .32)


def traces(colour):
    """Draws the footprints of the king and of an animal."""
    yield 'steps', fill(''.join(pebble(x, y, 10, 5.6) for x, y in ((10, 40), (25, 47), (40, 38), (55, 46), (70, 37))), colour, .42)
    yield 'track', stroke('M16 24l3 4M23 20l3 4M40 50l3 4M47 46l3 4M58 22l3 4M65 18l3 4', colour, 2.8, .5)


# ---------------------------------------------------------------- edges

def arc(x, y, radius, start, end, out):
    """Returns the knots of a quarter circle. `out` is 1 if the land is inside the circle, -1 if it is outside."""
    turns = [math.radians(start + (end - start) * i / 4) for i in range(5)]
    return [Knot(x + radius * math.cos(t), y + radius * math.sin(t), out * math.cos(t), out * math.sin(t)) for t in turns]


def coast(kind, e):
    """Returns the outlines of the land around the corner between four cells, each as a list of knots."""
    (x, y), k = MIDDLE, e.kerb or BLEED
    r = 16 if e.kerb else 7 if kind in ('0010', '0001') else 12     # radius of convex corners
    i = DEEP / 2 - e.face.height - k if e.kerb else 1               # radius of concave corners: the front side just fits in
    west, east, north, south = x - k, x + k, y - k, y + k           # outlines of land on the opposite side
    left, right = (lambda ny, at=at: Knot(at, south if ny > 0 else north, 0, ny) for at in (0, WIDE))
    above, below = (lambda nx, at=at: Knot(east if nx > 0 else west, at, nx, 0) for at in (0, DEEP))
    runs = {
        '1100': [left(1), right(1)],
        '0011': [right(-1), left(-1)],
        '1010': [below(1), above(1)],
        '0101': [above(-1), below(-1)],
        '1000': [left(1), *arc(east - r, south - r, r, 90, 0, 1), above(1)],
        '0100': [above(-1), *arc(west + r, south - r, r, 180, 90, 1), right(1)],
        '0010': [below(1), *arc(east - r, north + r, r, 0, -90, 1), left(-1)],
        '0001': [right(-1), *arc(west + r, north + r, r, -90, -180, 1), below(-1)],
        '1110': [below(1), *arc(east + i, south + i, i, 180, 270, -1), right(1)],
        '1101': [left(1), *arc(west - i, south + i, i, -90, 0, -1), below(-1)],
        '1011': [right(-1), *arc(east + r, north - r, r, 90, 180, -1), above(1)],
        '0111': [above(-1), *arc(west - r, north - r, r, 0, 90, -1), left(-1)]}
    if kind == '1001': return [runs['1011'], runs['1101']]          # cells that touch at a corner are always connected
    if kind == '0110': return [runs['1110'], runs['0111']]
    return [runs[kind]]


def facing_child(run):
    """Returns the part of an outline below which the front side of the land is visible."""
    south = [knot.ny > .01 for knot in run] + [False]
    return [knot for i, knot in enumerate(run) if south[i] or south[i - 1] or south[i + 1]]


def foot(run, height):
    """Returns the lower edge of the land: the outline, moved down by `height` where the front side is visible."""
    side, line = facing_child(run), []
    for i, knot in enumerate(run):
        low = knot.moved(y=height)
        if knot not in side: line.append(knot)
        elif knot.ny > .01 or low.y >= DEEP: line.append(low)
        else: line += [low, knot] if i and run[i - 1] in side else [knot, low]
    return line


def edge(kind, e):
    """Draws front side, shadow and rim of the land around the corner between four cells."""
    ground = sides = rims = ''
    for run in coast(kind, e):
        base, side = foot(run, e.face.height), facing_child(run)
        if e.shadow:
            lee = [knot for knot in base if knot.nx * 8 + knot.ny * 6 > 0]
            if len(lee) > 1: ground += fill(between(lee, [knot.moved(8, 6) for knot in lee]), e.shadow, .2)

        if len(side) > 1: sides = face(side, e.face) + sides

        if e.kerb:
            first, last = run[0].moved(out=-e.kerb), run[-1].moved(out=-e.kerb)
            rims = fill(along(run) + path('L', last.place, 'L', MIDDLE, 'L', first.place, 'Z'), e.land) + rims
        elif kind in ('0010', '0001'):
            rims += beyond(run[1:-1], e.land)
        lit = [knot.moved(out=-1.2) for knot in run if knot.ny > .55]
        if len(lit) > 1: rims += stroke(along(lit), e.face.lip, 2.4)
    return ground + sides + rims


def joint(left, right):
    """Draws front side and rim of the land where two materials meet."""
    drawn = ''
    for e, (a, b) in ((left, (0, WIDE / 2)), (right, (WIDE / 2, WIDE))):
        run = [Knot(x, MIDDLE[1] + BLEED, 0, 1) for x in (a, b)]
        drawn += face(run, e.face) + stroke(along([knot.moved(out=-1.2) for knot in run]), e.face.lip, 2.4, round_ends=False)
    return drawn


def beyond(bend, land):
    """Draws the ground outside a round corner, which covers the corner of the cell below."""
    first, last = bend[0].moved(out=.5), bend[-1].moved(out=.5)
    corner = (first.x, last.y) if abs(first.nx) > .5 else (last.x, first.y)
    return fill(along(bend) + path('L', last.place, 'L', corner, 'L', first.place, 'Z'), land)


def face(top, f):
    """Draws the front side of the land below an outline, layer by layer."""
    at = lambda depth: [knot.moved(y=depth) for knot in top]
    drawn = ''.join(fill(between(at(depth), at(f.height)), colour) for depth, colour in f.layers)
    flat = sorted(knot.place for knot in top if knot.ny > .99)
    if len(flat) > 1:
        (left, y), (right, _) = flat[0], flat[-1]
        drawn += ''.join(fill(pebble(x, y + depth, w, h), colour) for x, depth, w, h, colour in f.stones
                         if left <= x - w / 2 and x + w / 2 <= right)
        if f.joints: drawn += stroke(courses(left, right, y, f.height), f.joints, 1.8, .7)
    if f.brim: drawn += fill(fringe([Knot(*knot.place, 0, 1) for knot in top], *f.brim_bows, top), f.brim)
    return drawn


def courses(left, right, y, height):
    """Returns the joints between two or three rows of bricks."""
    rows, lines = max(2, round(height / 9)), ''
    for row in range(rows):
        top, low = y + height * row / rows, y + height * (row + 1) / rows
        lines += ''.join(path('M', x, top + 2, 'V', low - 2) for x in ((13, 40, 67) if row % 2 else (0, 27, 53)) if left <= x < right)
        if row < rows - 1: lines += path('M', left, low, 'H', right)
    return lines


# ---------------------------------------------------------------- paths

def ends(kind):
    """Returns the points at which a path leaves its cell."""
    return [end for end, goes_on in zip(((0, 36), (80, 36), (40, 0), (40, 72)), kind) if goes_on == '1']


def towards(end, share):
    return 40 + (end[0] - 40) * share, 36 + (end[1] - 36) * share


def stepping_stones(light, shade):
    """Returns a function that draws a path of flat stones: one in the middle, and one towards each side where the path continues."""
    aside = {(0, 36): (0, 3), (80, 36): (0, -2), (40, 0): (3, 0), (40, 72): (-3, 0)}

    def draw(kind):
        stones = [(40, 36, 10.5)]
        for end in ends(kind):
            (x, y), (dx, dy) = towards(end, .667), aside[end]
            stones.append((x + dx, y + dy, 8.5))
        return ''.join(
            ellipse(x, y + 2.4, r, r * .62, shade, .8) + ellipse(x, y, r, r * .62, light)
            + fill(lens(x - r * .6, y - r * .22, r, 1.8), '#fffaee', .5)
            for x, y, r in sorted(stones, key=lambda stone: stone[1]))
    return draw


def banks(kind, half, reach):
    """Returns the outline of a path of width 2 * `half`. Inner corners are round, and straight sides are slightly uneven."""
    sides = [(0, -1), (1, 0), (0, 1), (-1, 0)]                      # clockwise: above, right, below, left
    opened = [i for i, goes_on in enumerate((kind[2], kind[1], kind[3], kind[0])) if goes_on == '1']

    def at(u, along, across):
        """Returns the point at distance `along` from the middle towards side `u`, and `across` to the right of that direction."""
        return 40 + u[0] * along - u[1] * across, 36 + u[1] * along + u[0] * across

    def bend(u, turn, size):
        """Returns a quarter of the round end of a path."""
        v = sides[(sides.index(u) + turn) % 4]
        return path('C', at(v, -size * .55, size), at(v, -size, size * .55), at(v, -size, 0))

    if not opened: return path('M', at(sides[0], 0, half)) + ''.join(bend(sides[0], turn, half) for turn in range(4)) + 'Z'
    line = ''
    for i, following in zip(opened, opened[1:] + opened[:1]):
        u, v, far = sides[i], sides[following], (36 if i % 2 == 0 else 40) + reach
        turn = (following - i - 1) % 4                              # number of closed sides between the two
        line += path('L' if line else 'M', at(u, far, half))
        if turn == 0:
            line += path('L', at(u, half + 10, half), 'Q', at(u, half, half), at(u, half, half + 10))
        elif turn == 1:
            aside = half + (-1.8, 1.6, -1.2, 2)[i]
            line += path('C', at(u, far * .5, half), at(u, far * .4, aside), at(u, 0, aside),
                         'C', at(u, -far * .4, aside), at(u, -far * .5, half), at(u, -far, half))
        else:
            line += path('L', at(u, 0, half)) + ''.join(bend(u, quarter, half) for quarter in range(turn - 1))
        line += path('L', at(v, (36 if following % 2 == 0 else 40) + reach, -half))
    return line + 'Z'


def trodden(colour, shade, marks):
    """Returns a function that draws a worn path, slightly lower than the ground."""
    return lambda kind: (fill(banks(kind, 15, 0), shade) + fill(banks(kind, 14, 4), colour, moved=(1.4, 2))      # beyond the edge, to hide gaps
                         + ''.join(marks(kind)))


def grit(light, shade):
    """Returns a function that draws a few stones at random positions, the same for each kind of path."""
    def draw(kind):
        places = Random(kind)
        for place in [(40, 36)] + ends(kind)[::2]:
            x, y = towards(place, places.uniform(.45, .75))
            x, y, size = x + places.uniform(-7, 7), y + places.uniform(-6, 7), places.uniform(.8, 1.3)
            yield ellipse(x, y, 3.2 * size, 2 * size, shade) + dots([(x + places.uniform(6, 9), y - places.uniform(2, 5))], light, 2.6)
    return draw


def inlay(colour, middle):
    """Returns a function that draws a diamond-shaped stone with a smaller one inside."""
    stone = lambda a, b: path('M', 41, 37 - b, 'L', 41 + a, 37, 'L', 41, 37 + b, 'L', 41 - a, 37, 'Z')
    return lambda kind: [fill(stone(9, 8), colour) + fill(stone(4, 3.6), middle)]


def footprints(colour):
    """Returns a function that draws footprints along a path."""
    def draw(kind):
        for x, y in [(40, 36)] + [towards(end, .7) for end in ends(kind)[::2]]:
            yield ellipse(x - 5, y - 3, 3.4, 2.1, colour, .8) + ellipse(x + 5, y + 5, 3.4, 2.1, colour, .8)
    return draw


# ---------------------------------------------------------------- decorations on cells

def shell(marks, dots_):
    fan = 'M22 56.5C17 54 16.5 49 20 47C22 45 26 45 28 47C31.5 49 31 54 26 56.5Z'
    return fill(fan, marks) + stroke('M24 55.5V48M23 55.5L20.5 49.5M25 55.5L27.5 49.5', dots_, 1)


def tufts(*places):
    return lambda marks, dots_: fill(''.join(tuft(x, y) for x, y in places), dots_, .7)


def cracks(lines):
    return lambda marks, dots_: stroke(lines, dots_, 1.8, .7)


# ---------------------------------------------------------------- landscapes

SAND = Material('#fdeac0', '#eac083', '#f0cb92', '#fff8e2', ('#f6d9a4', '#dba968'), ('#e8bd7e', '#fbe3b4'), (None, None, None, shell))
GRASS = Material('#d6e294', '#a8c76d', '#b3cf79', '#e7f0b6', ('#c3d582', '#93b65c'), ('#b7cb72', '#c6dc8f'),
                 (tufts((26, 28)), tufts((56, 58)), tufts((22, 54), (62, 24)), tufts((58, 30))))
EARTH = Material('#f0dcae', '#d9bd88', '#e0c793', '#f9ecc9', ('#e6cd9b', '#c9a873'), ('#dcbf8a', '#eed9ac'),
                 (tufts((26, 28)), None, tufts((62, 24)), None))
STONE = Material('#ece1d6', '#c9b8af', '#d3c4bb', '#f6eee6', ('#dccec2', '#b5a29b'), ('#cbbab0', '#ddd0c6'),
                 (cracks('M66 8C64 14 67 20 65 26'), None, cracks('M14 44C16 50 13 56 15 62M58 66C62 64 66 65 70 63'),
                  cracks('M20 8C19 14 22 18 20 24')))
SHELL_STONE = replace(STONE, light='#eee1d3', dark='#c8b2a7', dark_sheen='#d3c0b5', lower_line='#faf0e4',
                      marks=('#dfccbd', '#b39a8f'), dots=('#cfb8a9', '#dccbbf'))
# Thin ice over a pond, used for a battle board.
ICE = Material('#e6e6f6', '#bdc3e6', '#cbd0ee', '#f6f5fb', ('#d3d5ee', '#a8afdb'), ('#c3c7e6', '#dfe1f5'),
               (cracks('M60 10C56 18 60 26 54 34'), None, cracks('M18 50C24 54 22 62 28 66'), None))
SNOW = Material('#f2f3f2', '#cfdde8', '#dae6ee', '#fbfaf4', ('#dfe8ee', '#b9cede'), ('#cddbe6', '#eaf1f4'))

PLACES = {
    'beach': Place(
        materials={'sand': SAND, 'stone': SHELL_STONE},
        shore=Edge(
            Face(15, [(0, '#d39a5f'), (8, '#b97f4d')], lip='#fff6da',
                 stones=[(17, 10, 6, 3, '#f0cf9a'), (34, 12, 3, 2.4, '#f0cf9a'), (52, 6, 4, 2.6, '#f0cf9a'), (66, 11, 3, 2.4, '#f0cf9a')]),
            land='#f5d79d'),
        cliff=Edge(
            Face(28, [(0, '#c9a78f'), (7, '#b39a94'), (20, '#8d7480')], lip='#fff6da', brim='#e9bf80', brim_bows=(13, 2.2),
                 stones=[(14, 9, 11, 5, '#c4aca2'), (30, 18, 8, 4, '#a58d8c'), (50, 8, 8, 4, '#c4aca2'), (66, 17, 12, 5, '#a58d8c')]),
            land='#f6dba5', kerb=5, shadow='#5a3046'),
        shallows='#1f7482', traces='#c98f55',
        path=stepping_stones('#dccbbd', '#a08a86'),
        shores={'stone': Edge(Face(15, [(0, '#b9a29a'), (8, '#9a838a')], lip='#faf0e6', joints='#8d7480'), land='#f5d79d')}),
    'meadow': Place(
        materials={'grass': GRASS, 'earth': EARTH},
        shore=Edge(
            Face(15, [(0, '#bd8557'), (9, '#96624a')], lip='#fff6da', brim='#86b05a', brim_bows=(8, 3.4),
                 stones=[(12, 11, 7, 3.6, '#e8c79a'), (38, 9, 4, 2.6, '#d9ab7c'), (56, 12, 6, 3, '#e8c79a'), (72, 9, 3, 2.4, '#d9ab7c')]),
            land='#c6da85'),
        cliff=Edge(
            Face(28, [(0, '#c58d5d'), (10, '#ad7650'), (20, '#8f5a45')], lip='#eaf3b8', brim='#86b05a', brim_bows=(8, 4.2),
                 stones=[(14, 13, 9, 4.4, '#e0b98c'), (32, 23, 7, 3.6, '#b5825e'), (50, 14, 5, 3, '#d9ab7c'), (67, 20, 10, 4, '#c99668')]),
            land='#bdd67e', kerb=5, shadow='#5a3046'),
        shallows='#2a7a78', traces='#7d9a4a',
        path=trodden('#e8ca97', '#a98f55', grit('#f7e6c4', '#c29a6a')), foam='#7fc9bd',
        shores={'earth': Edge(
            Face(15, [(0, '#bd8557'), (9, '#96624a')], lip='#fff6da', brim='#d0ab73', brim_bows=(8, 3.4),
                 stones=[(12, 11, 7, 3.6, '#e8c79a'), (38, 9, 4, 2.6, '#d9ab7c'), (56, 12, 6, 3, '#e8c79a'), (72, 9, 3, 2.4, '#d9ab7c')]),
            land='#c6da85')}),
    'castle': Place(
        materials={'stone': STONE},
        shore=Edge(
            Face(15, [(0, '#c4b2a9'), (9, '#a08c8c')], lip='#faf3ea', joints='#8d7480'),
            land='#dccfc3'),
        cliff=Edge(
            Face(28, [(0, '#cdbcb2'), (10, '#b7a4a0'), (20, '#97828a')], lip='#faf3ea', joints='#8d7480'),
            land='#e6dad0', kerb=5, shadow='#5a3046'),
        shallows='#33706f', traces='#a58f8a',
        path=trodden('#f4ece2', '#b9a69e', inlay('#c9a9a4', '#e6d3c8')), foam='#78b6b0'),
    'snow': Place(
        materials={'snow': SNOW, 'ice-field': ICE},
        shore=Edge(
            Face(15, [(0, '#dbe7ee'), (6, '#b3cfe2'), (11, '#8fb3cf')], lip='#fdfcf6', brim='#f8f8f4', brim_bows=(16, 3)),
            land='#d9e4ee'),
        cliff=Edge(
            Face(28, [(0, '#bccbdb'), (12, '#9fb0c9'), (21, '#8293b3')], lip='#fdfcf6', brim='#f8f8f4', brim_bows=(16, 6),
                 stones=[(16, 18, 10, 4, '#d3dfe9'), (34, 23, 6, 3, '#a9bad0'), (52, 15, 7, 3.4, '#d3dfe9'), (68, 22, 9, 3.8, '#a9bad0')]),
            land='#dae5ee', kerb=5, shadow='#4a4a7c'),
        shallows='#3f7fa3', traces='#9db6cb',
        path=trodden('#dfe9f0', '#aec5d8', footprints('#b3c8d9')), foam='#fbfbf6',
        shores={'ice-field': Edge(Face(15, [(0, '#b9bfe2'), (8, '#949cc9')], lip='#fbfaff'), land='#d9e4ee')})}


# The corners at which a front side or a round corner is visible. The others need no tile.
SHORES = '0001', '0010', '0100', '0110', '1000', '1001', '1100', '1101', '1110'


def tiles(place):
    found = [square for name, material in place.materials.items() for square in squares(name, material)]
    found += [*shallows(place.shallows), *traces(place.traces)]
    found += [(f'path-{i:04b}', place.path(f'{i:04b}')) for i in range(16)]
    found += [(f'shore-{kind}', edge(kind, place.shore)) for kind in SHORES]
    found += [(f'cliff-{i:04b}', edge(f'{i:04b}', place.cliff)) for i in range(1, 15)]
    found += [(f'foam-{kind}', edge(kind, replace(place.shore, land=place.foam))) for kind in ('0010', '0001')]
    for name, shore in place.shores.items():
        found += [(f'{name}-shore-{kind}', edge(kind, shore)) for kind in SHORES]
        found += [(f'shore-{name}-shore-1100', joint(place.shore, shore)), (f'{name}-shore-shore-1100', joint(shore, place.shore))]
    return found


if __name__ == '__main__':
    for name in sys.argv[1:] or PLACES:
        drawn = tiles(PLACES[name])
        with open(os.path.join(ART, name, 'tiles.svg'), 'w') as file:
            file.write(sheet(800, -(-len(drawn) // 8) * 92, (100, 92), (10, 10), drawn))
