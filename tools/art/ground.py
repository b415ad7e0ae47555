#!/usr/bin/env python3
"""Draws the ground of each place: squares, shores, cliffs, paths and front edges.

  ground.py [PLACE...]     writes src/Content/assets/art/PLACE/tiles.svg

All places hold the same pictures under the same names, in cells of 100 x 92 with the square (80 x 72) at 10,10:
  GROUND-light-1..4, GROUND-dark-1..4   the squares, named after what they are made of
  shallow-light-1..2, shallow-dark-1..2   water that can be crossed
  steps, track                          lie on a square
  path-LRAB                             lies on a square: 1 where the path goes on to the left, right, above, below
  shore-ABCD, cliff-ABCD                lie on the corner between four squares, 40 left and 36 above it: A B are the upper
                                        squares, C D the lower ones, 1 is land; down to the water, or down to lower land
  front-left, -middle, -right           hang under the lowest squares of a board that lies on land"""
import math
import os
import sys
from dataclasses import dataclass, field

sys.dont_write_bytecode = True
from shapes import Knot, along, between, dots, ellipse, fill, lens, number, point, scallops, stroke, tuft

ART = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../src/Content/assets/art')
WIDE, DEEP, ROUND = 80, 72, 22


# ---------------------------------------------------------------- what a place is made of

@dataclass
class Material:
    """The colours of light and dark squares, and small things that lie on them."""
    light: str
    dark: str
    dark_top: str
    rim: str
    mark_light: str
    mark_dark: str
    dot_light: str
    dot_dark: str
    details: list = field(default_factory=list)     # for each of the four variants: a function of the two colours of its marks


@dataclass
class Face:
    """The side of the land that the child sees."""
    height: float
    layers: list                                    # (from which depth, colour), from above to below
    brim: str = None                                # hangs over the upper edge
    brim_size: tuple = (9, 5)                       # width and depth of its bows
    stones: list = field(default_factory=list)      # (x, depth, width, height, colour) on 80 of length
    joints: str = None                              # the colour of the lines between hewn stones
    lip: str = '#fff6da'


@dataclass
class Edge:
    """How the land ends: its side, what lies at its foot, and the rim of the squares."""
    face: Face
    land: str                                       # fills round corners and the kerb
    rim: str = None                                 # a band along the back and the sides of the squares
    kerb: float = 0                                 # how far the land reaches beyond its squares
    water: list = field(default_factory=list)       # (how far out, colour), from far to near
    foam: str = None
    foam_size: tuple = (13, 3.6)
    ripple: str = None
    shadow: str = None


@dataclass
class Place:
    grounds: dict
    shore: Edge
    cliff: Edge
    shallow: tuple                                  # light, dark, waves on light, waves on dark
    steps: str
    track: str
    path: callable


# ---------------------------------------------------------------- squares

HAND_CUT = ['M7 1C28 0 54 2 73 1C78 1 79 4 79 8C80 27 78 46 79 64C79 69 77 71 72 71C50 70 30 72 8 71C3 71 1 69 1 64C0 44 2 26 1 8C1 3 3 1 7 1Z',
            'M8 1.5C30 2 50 0 72 1C77 1 79 3 79 8C78 26 80 46 79 63C79 69 77 71 72 71C52 72 28 70 8 71C3 71 1 69 1 63C2 44 0 26 1 8C1 4 3 1.5 8 1.5Z']
UPPER_PART = 'M7 1C28 0 54 2 73 1C78 1 79 4 79 8C60 14 24 10 1 22V8C1 3 3 1 7 1Z'
WHOLE = 'M-.5 -.5H80.5V72.5H-.5Z'
STROKES = [[(12, 16, 34), (42, 58, 28)], [(36, 13, 34), (8, 50, 30)], [(14, 60, 34), (20, 24, 20)], [(46, 30, 26)]]
GRAINS = [[(60, 20), (22, 44)], [(18, 26), (58, 44), (30, 62)], [(60, 14), (66, 50)], [(16, 18), (30, 54), (58, 60)]]


def squares(name, m):
    for i in range(4):
        detail = m.details[i] if m.details else None
        yield f'{name}-light-{i + 1}', (
            fill(WHOLE, m.light) + fill(''.join(lens(x, y, w) for x, y, w in STROKES[i]), m.mark_light, .8)
            + dots(GRAINS[i], m.dot_light, 2.4, .8) + (detail(m.light, m.mark_light, m.dot_light) if detail else ''))
    for i in range(4):
        detail = m.details[(i + 2) % 4] if m.details else None
        cut = HAND_CUT[i % 2]
        yield f'{name}-dark-{i + 1}', (
            fill(WHOLE, m.light) + fill(cut, m.rim).replace('<path', '<path transform="translate(0 1.5)"') + fill(cut, m.dark)
            + fill(UPPER_PART, m.dark_top, .7) + fill(''.join(lens(x, y, w) for x, y, w in STROKES[(i + 1) % 4]), m.mark_dark, .6)
            + dots(GRAINS[(i + 2) % 4], m.dot_dark, 2.4, .9) + (detail(m.dark, m.mark_dark, m.dot_dark) if detail else ''))


def shallows(light, dark, waves_light, waves_dark):
    pools = ['M20 2C34 0 48 3 61 2C73 2 78 8 78 19C79 30 77 42 78 53C78 65 72 70 60 70C47 71 33 69 20 70C7 70 2 65 2 53C1 41 3 30 2 19C2 7 8 2 20 2Z',
             'M19 2C33 3 47 1 60 2C72 2 78 7 78 19C77 31 79 42 78 53C78 65 73 70 61 70C46 69 33 71 19 70C7 70 2 65 2 54C3 41 1 31 2 19C2 7 7 2 19 2Z']
    waves = ['M14 22C24 17 32 25 42 20C50 16 58 23 66 19M20 50C30 45 38 53 48 48C54 45 60 49 64 47',
             'M12 40C22 35 30 43 40 38C48 34 58 41 68 36M30 17C38 13 44 19 52 15M24 58C32 54 40 60 48 56']
    for i in (0, 1):
        yield f'shallow-light-{i + 1}', fill(pools[i], light) + stroke(waves[i], waves_light, 2.4, .8)
        yield f'shallow-dark-{i + 1}', fill(pools[i], dark) + stroke(waves[i], waves_dark, 2.4, .8)


def traces(steps, track):
    feet = ((10, 40), (25, 47), (40, 38), (55, 46), (70, 37))
    yield 'steps', ''.join(f'<ellipse cx="{x}" cy="{y}" rx="5" ry="3" transform="rotate(-12 {x} {y})" fill="{steps}" opacity=".42"/>' for x, y in feet)
    yield 'track', stroke('M16 24l3 4M23 20l3 4M40 50l3 4M47 46l3 4M58 22l3 4M65 18l3 4', track, 2.8, .5)


# ---------------------------------------------------------------- edges

def arc(x, y, radius, start, end, out):
    """A quarter of a round corner; the land ends outwards (1) or towards its middle (-1)."""
    turns = [math.radians(start + (end - start) * i / 4) for i in range(5)]
    return [Knot(x + radius * math.cos(t), y + radius * math.sin(t), out * math.cos(t), out * math.sin(t)) for t in turns]


def coast(kind, e):
    """The lines along which the land ends around a corner of four squares, as runs of knots."""
    r, i, k = (16, DEEP / 2 - e.face.height - e.kerb, e.kerb) if e.kerb else (ROUND, DEEP / 2 - e.face.height, 0)
    west, east, north, south = WIDE / 2 - k, WIDE / 2 + k, DEEP / 2 - k, DEEP / 2 + k     # where the land to the east, west... ends
    left, right = lambda ny: Knot(0, south if ny > 0 else north, 0, ny), lambda ny: Knot(WIDE, south if ny > 0 else north, 0, ny)
    above, below = lambda nx: Knot(east if nx > 0 else west, 0, nx, 0), lambda nx: Knot(east if nx > 0 else west, DEEP, nx, 0)
    runs = {
        '1100': [left(1), right(1)], '0011': [right(-1), left(-1)], '1010': [below(1), above(1)], '0101': [above(-1), below(-1)],
        '1000': [left(1), *arc(east - r, south - r, r, 90, 0, 1), above(1)],
        '0100': [above(-1), *arc(west + r, south - r, r, 180, 90, 1), right(1)],
        '0010': [below(1), *arc(east - r, north + r, r, 0, -90, 1), left(-1)],
        '0001': [right(-1), *arc(west + r, north + r, r, -90, -180, 1), below(-1)],
        '1110': [below(1), *arc(east + i, south + i, i, 180, 270, -1), right(1)],
        '1101': [left(1), *arc(west - i, south + i, i, -90, 0, -1), below(-1)],
        '1011': [right(-1), *arc(east + r, north - r, r, 90, 180, -1), above(1)],
        '0111': [above(-1), *arc(west - r, north - r, r, 0, 90, -1), left(-1)]}
    if kind == '1001': return [runs['1011'], runs['1101']]
    if kind == '0110': return [runs['1110'], runs['0111']]
    return [runs[kind]]


def facing_child(run):
    """The part of a coast below which the side of the land can be seen."""
    south = [k.ny > .01 for k in run] + [False]
    return [k for i, k in enumerate(run) if south[i] or south[i - 1] or south[i + 1]]


def foot(run, height):
    """Where the side of the land stands: below the coast by its height wherever that faces the child."""
    side, line = facing_child(run), []
    for i, k in enumerate(run):
        low = k.moved(y=height)
        if k not in side: line.append(k)
        elif k.ny > .01 or k.y + height >= DEEP: line.append(low)
        else: line += [low, k] if i and run[i - 1] in side else [k, low]
    return line


def edge(kind, e):
    """Water, foam, side and rim of the land around one corner."""
    ground, sides, rims = '', '', ''
    hollow = kind.count('1') == 3 or kind in ('1001', '0110')
    for run in coast(kind, e):
        base = foot(run, e.face.height)
        side = facing_child(run)
        for reach, colour in e.water:
            outer = [k.moved(out=reach) for k in base]
            ground += fill((along(outer) if hollow else scallops(outer, reach * 1.4, 1.2)) + along(base[::-1], 'L') + 'Z', colour)
        if e.ripple: ground += stroke(along([k.moved(out=14) for k in base]), e.ripple, 1.8, cap=None)
        if e.shadow:
            lee = [k for k in base if k.nx * 8 + k.ny * 6 > 0]
            if len(lee) > 1: ground += fill(between(lee, [k.moved(8, 6) for k in lee]), e.shadow, .2)
        if e.foam: sides += fill(scallops([k.moved(out=3) for k in base], *e.foam_size) + along(base[::-1], 'L') + 'Z', e.foam)
        if len(side) > 1: sides = face(side, e.face) + sides
        if e.kerb or hollow:
            first, last = run[0].moved(out=-e.kerb), run[-1].moved(out=-e.kerb)
            rims = fill(along(run) + f'L{point((last.x, last.y))}L{WIDE // 2} {DEEP // 2}L{point((first.x, first.y))}Z', e.land) + rims
        back = [k for k in run if k.ny < .6]
        if e.rim and len(back) > 1:
            rims += fill(between(back, [k.moved(out=-6 * (1 - max(0, k.ny) / .6)) for k in back]), e.rim, .5)
        lit = [k.moved(out=-1.2) for k in run if k.ny > .55]
        if len(lit) > 1: rims += stroke(along(lit), e.face.lip, 2.4)
    return ground + sides + rims


def face(top, f):
    """The side of the land under a line that faces the child, layer by layer."""
    drawn = ''.join(fill(between([k.moved(y=depth) for k in top], [k.moved(y=f.height) for k in top]), colour) for depth, colour in f.layers)
    flat = sorted((k.x, k.y) for k in top if k.ny > .99)
    if len(flat) > 1:
        (left, y), (right, _) = flat[0], flat[-1]
        drawn += ''.join(pebble(x, y + depth, w, h, colour) for x, depth, w, h, colour in f.stones if left <= x - w / 2 and x + w / 2 <= right)
        if f.joints: drawn += stroke(courses(left, right, y, f.height), f.joints, 1.8, .7)
    if f.brim:
        hanging = [Knot(k.x, k.y, 0, 1) for k in top]
        drawn += fill(scallops(hanging, *f.brim_size) + along(top[::-1], 'L') + 'Z', f.brim)
    return drawn


def courses(left, right, y, height):
    """The lines between two or three rows of hewn stones."""
    rows = max(2, round(height / 9))
    lines = ''
    for row in range(rows):
        top, low = y + height * row / rows, y + height * (row + 1) / rows
        lines += ''.join(f'M{x} {number(top + 2)}V{number(low - 2)}' for x in ((13, 40, 67) if row % 2 else (0, 27, 53, 80)) if left < x < right)
        if row < rows - 1: lines += f'M{number(left)} {number(low)}H{number(right)}'
    return lines


def pebble(x, y, w, h, colour):
    l, r, up, down = number(x - w / 2), number(x + w / 2), number(y - h * .7), number(y + h * .6)
    return fill(f'M{l} {number(y)}C{l} {up} {r} {up} {r} {number(y)}C{r} {down} {l} {down} {l} {number(y)}Z', colour)


def fronts(f):
    """The same side under a board that lies on land."""
    for name, left, right in (('left', 12, 0), ('middle', 0, 0), ('right', 0, 12)):
        a, b, h = 0 if left else -.5, WIDE if right else WIDE + .5, 20
        shape = f'M{a} 0H{b}V{h - right}C{b} {h - right * .4:g} {b - right * .6:g} {h} {b - right} {h}H{left + a}C{a + left * .4:g} {h} {a} {h - left * .4:g} {a} {h - left}Z'
        top = [Knot(a, 0, 0, 1), Knot(b, 0, 0, 1)]
        lower = f.layers[-1][1]
        yield f'front-{name}', (
            fill(shape, '#7a3530', .3).replace('<path', '<path transform="translate(4 6)"') + fill(shape, lower)
            + ''.join(fill(f'M{a} 0H{b}V{f.layers[i + 1][0]}H{a}Z', colour) for i, (_, colour) in reversed(list(enumerate(f.layers[:-1]))))
            + ''.join(pebble(x, depth, w, s, colour) for x, depth, w, s, colour in f.stones if depth < 15)
            + (stroke(courses(a, b, 0, h), f.joints, 1.8, .7) if f.joints else '')
            + (fill(scallops(top, *f.brim_size) + f'L{b} 0H{a}Z', f.brim) if f.brim else '') + stroke(f'M{left or a} 1H{b - right}', f.lip, 2.4))


# ---------------------------------------------------------------- paths

def branches(kind):
    """Where a path leaves its square: left, right, above, below."""
    return [end for end, open_ in zip(((0, 36), (80, 36), (40, 0), (40, 72)), kind) if open_ == '1']


def stepping_stones(light, shade):
    """Flat stones, one in the middle and one towards each side where the path goes on."""
    def draw(kind):
        aside = {(0, 36): (0, 3), (80, 36): (0, -2), (40, 0): (3, 0), (40, 72): (-3, 0)}
        places = [(40, 36, 10.5)] + [(40 + (x - 40) * .667 + aside[x, y][0], 36 + (y - 36) * .667 + aside[x, y][1], 8.5) for x, y in branches(kind)]
        places.sort(key=lambda p: p[1])
        return ''.join(ellipse(x, y + 2.4, r, r * .62, shade, .8) + ellipse(x, y, r, r * .62, light) + fill(lens(x - r * .6, y - r * .22, r, 1.8), '#fffaee', .5)
                       for x, y, r in places)
    return draw


def trodden(colour, shade, marks):
    """A worn way, a little lower than the ground; the marks lie in its middle, and again towards each side where it goes on."""
    def draw(kind):
        ends = branches(kind)
        low = ''.join(f'M40 36L{x} {y}' for x, y in ends)
        way = ''.join(f'M41.4 38L{point((x + (x - 40) * .1 + 1.4, y + (y - 36) * .1 + 2))}' for x, y in ends)    # a little over the edge: no gap
        return (stroke(low, shade, 30, cap=None) + ellipse(40, 36, 15, 15, shade) + stroke(way, colour, 28, cap=None) + ellipse(41.4, 38, 14, 14, colour)
                + marks([(40, 36)] + [(40 + (x - 40) * .64, 36 + (y - 36) * .64) for x, y in ends]))
    return draw


def grit(colour, shade):
    """Pebbles on a way."""
    return lambda places: ''.join(ellipse(x - 5, y + 4, 3, 1.9, shade) + ellipse(x + 6, y - 3, 2.2, 1.4, colour) + dots([(x + 2, y + 7)], colour, 2) for x, y in places)


def inlay(colour, middle):
    """Four-cornered stones set into a way."""
    stone = lambda x, y, a, b: f'M{point((x, y - b))}L{point((x + a, y))}L{point((x, y + b))}L{point((x - a, y))}Z'
    return lambda places: fill(''.join(stone(x + 1, y + 1, 8, 7) for x, y in places), colour) + fill(''.join(stone(x + 1, y + 1, 3.4, 3) for x, y in places), middle)


def footprints(colour):
    return lambda places: ''.join(ellipse(x - 5, y - 3, 3.4, 2.1, colour, .8) + ellipse(x + 5, y + 4, 3.4, 2.1, colour, .8) for x, y in places)


# ---------------------------------------------------------------- the places

def shell(place, size=.5):
    def draw(base, mark, dot):
        x, y = place
        fan = [(-4, 9), (-14, 4, -15, -6, -8, -10), (-4, -14, 4, -14, 8, -10), (15, -6, 14, 4, 4, 9)]
        path = f'M{point((x + fan[0][0] * size, y + fan[0][1] * size))}' + ''.join(
            'C' + ' '.join(point((x + p[i] * size, y + p[i + 1] * size)) for i in (0, 2, 4)) for p in fan[1:]) + 'Z'
        ribs = ''.join(f'M{point((x + a * size, y + 7 * size))}L{point((x + b * size, y + c * size))}' for a, b, c in ((0, 0, -8), (-2, -7, -5), (2, 7, -5)))
        return fill(path, mark) + stroke(ribs, dot, 1)
    return draw


def tufts(*places):
    return lambda base, mark, dot: fill(''.join(tuft(x, y) for x, y in places), dot, .7)


def cracks(*lines):
    return lambda base, mark, dot: stroke(''.join(lines), dot, 1.8, .7)


SAND = Material('#fdeac0', '#eac083', '#f0cb92', '#fff8e2', '#f6d9a4', '#dba968', '#e8bd7e', '#fbe3b4', [None, None, None, shell((24, 52))])
GRASS = Material('#d6e294', '#a8c76d', '#b3cf79', '#e7f0b6', '#c3d582', '#93b65c', '#b7cb72', '#c6dc8f',
                 [tufts((26, 28)), tufts((56, 58)), tufts((22, 54), (62, 24)), tufts((58, 30))])
STONE = Material('#ece1d6', '#c9b8af', '#d3c4bb', '#f6eee6', '#dccec2', '#b5a29b', '#cbbab0', '#ddd0c6',
                 [cracks('M66 8C64 14 67 20 65 26'), None, cracks('M14 44C16 50 13 56 15 62M58 66C62 64 66 65 70 63'), cracks('M20 8C19 14 22 18 20 24')])
SNOW = Material('#f2f3f2', '#cfdde8', '#dae6ee', '#fbfaf4', '#dfe8ee', '#b9cede', '#cddbe6', '#eaf1f4', None)

PEBBLES = [(17, 10, 6, 3, '#f0cf9a'), (52, 6, 4, 2.6, '#f0cf9a'), (66, 11, 3, 2.4, '#f0cf9a'), (34, 12, 3, 2.4, '#f0cf9a')]
ROCKS = [(14, 9, 11, 5, '#c4aca2'), (30, 18, 8, 4, '#a58d8c'), (50, 8, 8, 4, '#c4aca2'), (66, 17, 12, 5, '#a58d8c')]

SOIL = [(12, 11, 7, 3.6, '#e8c79a'), (38, 9, 4, 2.6, '#d9ab7c'), (56, 12, 6, 3, '#e8c79a'), (72, 9, 3, 2.4, '#d9ab7c')]
BANK = [(14, 13, 9, 4.4, '#e0b98c'), (32, 23, 7, 3.6, '#b5825e'), (50, 14, 5, 3, '#d9ab7c'), (67, 20, 10, 4.6, '#c99668')]
FROST = [(16, 18, 10, 4, '#d3dfe9'), (34, 23, 6, 3, '#a9bad0'), (52, 15, 7, 3.4, '#d3dfe9'), (68, 22, 9, 3.8, '#a9bad0')]

PLACES = {
    'beach': Place(
        {'sand': SAND, 'stone': STONE},
        Edge(Face(15, [(0, '#d39a5f'), (8, '#b97f4d')], stones=PEBBLES), '#f4d59b', '#dba968',
             water=[(19, '#a9e2d4'), (12.5, '#c6eee0')], foam='#fffdf4', ripple='#e9f8ef'),
        Edge(Face(28, [(0, '#c9a78f'), (7, '#b39a94'), (20, '#8d7480')], brim='#e9bf80', brim_size=(13, 2.2), stones=ROCKS), '#f6dba5', kerb=5, shadow='#5a3046'),
        ('#c9efe0', '#9fe0d0', '#fffdf4', '#dff6ec'), '#c98f55', '#c98f55', stepping_stones('#dccbbd', '#a08a86')),
    'meadow': Place(
        {'grass': GRASS},
        Edge(Face(15, [(0, '#bd8557'), (9, '#96624a')], brim='#86b05a', brim_size=(8, 3.4), stones=SOIL), '#c3d886', '#86ab52',
             water=[(19, '#93d3c6'), (12.5, '#b9e6d6')], foam='#fffdf4', foam_size=(15, 2.8), ripple='#def3e8'),
        Edge(Face(28, [(0, '#c58d5d'), (10, '#ad7650'), (20, '#8f5a45')], brim='#86b05a', brim_size=(8, 4.2), stones=BANK, lip='#eaf3b8'), '#bdd67e',
             kerb=5, shadow='#5a3046'),
        ('#b5e3cf', '#8fd0bd', '#f4fbe8', '#cfeedd'), '#7d9a4a', '#7d9a4a', trodden('#e8ca97', '#a98f55', grit('#f7e6c4', '#c29a6a'))),
    'castle': Place(
        {'stone': STONE},
        Edge(Face(15, [(0, '#c4b2a9'), (9, '#a08c8c')], joints='#8d7480', lip='#faf3ea'), '#e2d5ca', '#b5a29b',
             water=[(19, '#86bfb8'), (12.5, '#a9d6cb')], foam='#eef7ec', foam_size=(16, 1.6), ripple='#cbe8dd'),
        Edge(Face(28, [(0, '#cdbcb2'), (10, '#b7a4a0'), (20, '#97828a')], joints='#8d7480', lip='#faf3ea'), '#e6dad0', kerb=5, shadow='#5a3046'),
        ('#b9dfd2', '#93c8bd', '#f2faf0', '#d2ebe0'), '#a58f8a', '#a58f8a', trodden('#f4ece2', '#b9a69e', inlay('#c9a9a4', '#e6d3c8'))),
    'snow': Place(
        {'snow': SNOW},
        Edge(Face(15, [(0, '#dbe7ee'), (6, '#b3cfe2'), (11, '#8fb3cf')], brim='#f8f8f4', brim_size=(16, 3), lip='#fdfcf6'), '#e6edf0', '#b9cede',
             water=[(19, '#9ccbdd'), (12.5, '#c4e2ec')], foam='#fbfbf6', foam_size=(20, 3), ripple='#e2f1f5'),
        Edge(Face(28, [(0, '#bccbdb'), (12, '#9fb0c9'), (21, '#8293b3')], brim='#f8f8f4', brim_size=(16, 6), stones=FROST, lip='#fdfcf6'), '#eaf0f2',
             kerb=5, shadow='#4a4a7c'),
        ('#d3e9f1', '#b4d6e5', '#fbfbf6', '#dceef4'), '#9db6cb', '#9db6cb', trodden('#dfe9f0', '#aec5d8', footprints('#b3c8d9')))}


def sheet(place):
    tiles = [tile for name, material in place.grounds.items() for tile in squares(name, material)]
    tiles += [*shallows(*place.shallow), *traces(place.steps, place.track)]
    tiles += [(f'path-{kind:04b}', place.path(f'{kind:04b}')) for kind in range(16)]
    for name, e in (('shore', place.shore), ('cliff', place.cliff)):
        tiles += [(f'{name}-{kind:04b}', edge(f'{kind:04b}', e)) for kind in range(1, 15)]
    tiles += fronts(place.shore.face)
    rows = -(-len(tiles) // 8)
    body = ''.join(f'<g transform="translate({i % 8 * 100 + 10} {i // 8 * 92 + 10})"><g id="{name}">{drawn}</g></g>\n' for i, (name, drawn) in enumerate(tiles))
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 {rows * 92}" width="800" height="{rows * 92}">\n<defs>\n</defs>\n{body}</svg>\n'


if __name__ == '__main__':
    for name in sys.argv[1:] or PLACES:
        os.makedirs(os.path.join(ART, name), exist_ok=True)
        with open(os.path.join(ART, name, 'tiles.svg'), 'w') as file: print(name, file.write(sheet(PLACES[name])))
