#!/usr/bin/env python3
"""Draws the distant islands of the opening cutscene.

  lands.py     writes src/Content/assets/art/films/lands.svg

Each island looks like a thick slice of paper and is higher than the previous one: beach, meadow, snow, castle, and the rock of the fortress.
The cutscene places board cells and objects of the game on them."""
import math
import os
import sys
from dataclasses import dataclass
from random import Random

sys.dont_write_bytecode = True
from ground import ART
from shapes import Knot, along, between, fill, fringe, lens, path, pebble, scallops, steps, stroke

WIDTH, HEIGHT = 1280, 720
KNOTS = 28


@dataclass
class Land:
    middle: tuple
    half: tuple                         # half of its width and depth
    high: int                           # height above the water
    top: tuple                          # gradient of the ground, from the lit edge
    side: tuple                         # gradient of the front side, from top to bottom
    brim: str                           # colour of the plants or snow that hang over the edge
    marks: str                          # colour of the brush marks on the ground
    stones: str                         # colour of the stones in the front side
    layer: str                          # colour of the lower layers there


LANDS = {
    'fortress': Land((1118, 264), (136, 50), 196, ('#dcd7ec', '#b3abd2'), ('#aaa0cb', '#7d72a6'), '#cfc9e6', '#f3f0fa', '#c9c2e2', '#5c5288'),
    'castle': Land((930, 372), (192, 74), 140, ('#d8e09c', '#aac470'), ('#c9b6aa', '#9c8488'), '#bdd284', '#eaf0b8', '#e6d8cc', '#8d7480'),
    'snow': Land((680, 452), (188, 74), 92, ('#fdfcf7', '#d6e3ec'), ('#b7cedd', '#8fabc4'), '#fdfcf7', '#ffffff', '#e3eef4', '#6f8fb0'),
    'meadow': Land((436, 532), (192, 74), 50, ('#d9e695', '#a5c46a'), ('#b98456', '#a06c4c'), '#b6d077', '#eaf2ba', '#dcb088', '#8f5a45'),
    'beach': Land((206, 610), (192, 72), 14, ('#fdebc2', '#efcb93'), ('#dcae78', '#c08c5c'), '#f6d9a4', '#fff6dc', '#f0cf9c', '#b9784f'),
}


def outline(land, random):
    """Returns the outline of an island, from its left end along the far edge."""
    (x, y), (wide, deep) = land.middle, land.half
    phase = random.uniform(0, math.tau)
    knots = []
    for i in range(KNOTS):
        turn = math.pi + math.tau * i / KNOTS
        c, s = math.cos(turn), math.sin(turn)
        wave = 1 + .035 * math.sin(3 * turn + phase) + .02 * math.sin(5 * turn + 2 * phase)
        # Between an ellipse and a rectangle, so that a board fits.
        nx, ny = abs(c) ** .82 * math.copysign(1, c) * wide * wave, abs(s) ** .82 * math.copysign(1, s) * deep * wave
        a, b = nx / wide ** 2, ny / deep ** 2
        knots.append(Knot(x + nx, y + ny, a / math.hypot(a, b), b / math.hypot(a, b)))
    return knots


def closed(knots):
    return along([*knots, knots[0]]) + 'Z'


def foot(knots, land):
    """Returns the line where the front side meets the water."""
    return [knot.moved(y=land.high) for knot in knots]


def shores(edges):
    """Draws the shallow water around all islands, with a wave line and foam."""
    def ring(out, drawn):
        return ''.join(drawn([knot.moved(out=out) for knot in foot([*edges[name], edges[name][0]], land)]) for name, land in LANDS.items())
    return (fill(ring(28, closed), '#9ad9cf') + stroke(ring(19, closed), '#e0f5ec', 2.6) + fill(ring(17, closed), '#a8e1d5')
            + fill(ring(7, lambda base: scallops(base, 17, 4) + 'Z'), '#fffdf4'))


def draw(name, land, knots):
    random = Random(name)
    near = [*knots[KNOTS // 2:], knots[0]]          # the front edge, from right to left
    below = foot(near, land)
    drawn = fill(between(near, below), f'url(#lands-{name}-side)')
    if land.high > 30:
        for depth in (.42, .74):
            layer = [knot.moved(y=land.high * depth + random.uniform(-3, 3)) for knot in near]
            drawn += fill(between(layer, below), land.layer, .3)
        stones = []
        for row in range(max(1, land.high // 46)):
            for at in steps(near, 58)[1:-1]:
                y = at.y + 22 + 44 * row + random.uniform(-8, 8)
                if y < at.y + land.high - 10 and abs(at.x - land.middle[0]) < land.half[0] * .84: stones.append(pebble(at.x + random.uniform(-20, 20), y, random.uniform(9, 21), random.uniform(6, 10)))
        drawn += fill(''.join(stones), land.stones, .7)
        # The sun stands on the left.
        last, end = below[0], below[KNOTS // 6]
        drawn += fill(path('M', near[0].place) + along(below[:KNOTS // 6 + 1], 'L') + path('Q', last.x - 12, end.y - land.high * .2, near[0].place, 'Z'), '#5a3046', .2)
    for moved, colour, opacity in ((4, '#5a3046', .22), (0, land.brim, None)):
        drawn += fill(fringe([knot.moved(y=2 + moved) for knot in near], 15, 4, near), colour, opacity)
    drawn += fill(closed(knots), f'url(#lands-{name}-top)')
    (x, y), (wide, deep) = land.middle, land.half
    marks = []
    for i in range(14):
        turn, far = math.tau * (i + random.uniform(.1, .9)) / 14, random.uniform(.62, .84)
        marks.append(lens(x + wide * far * math.cos(turn) - 16, y + deep * far * math.sin(turn), random.uniform(20, 40), 2.4))
    return drawn + fill(''.join(marks), land.marks, .8)


def tower(x, foot, wide, high, teeth):
    """Draws a tower of the fortress. `foot` is the y of its foot, `teeth` the number of merlons."""
    left, top, merlon = x - wide / 2, foot - high, wide / (2 * teeth - 1)
    crown = path('M', left - 5, top + 22, 'V', top + 2, 'Q', left - 5, top, left - 3, top)
    for i in range(teeth):
        at = left - 5 + (wide + 10) * (2 * i + 1) / (2 * teeth - 1)
        crown += path('L', at - 2, top, 'Q', at, top, at, top + 2, 'V', top + 9)
        if i < teeth - 1: crown += path('H', at + (wide + 10) / (2 * teeth - 1), 'V', top + 2, 'q', 0, -2, 2, -2)
    crown += path('V', top + 22, 'Q', x, top + 27, left - 5, top + 22, 'Z')
    right = left + wide
    body = path('M', left, top + 16, 'H', right, 'L', right + 3, foot - 3, 'Q', x, foot + 7, left - 3, foot - 3, 'Z')
    shade = path('M', right, top + 16, 'L', right + 3, foot - 3, 'Q', right - wide * .2, foot + 2, right - wide * .36, foot + 2, 'Q', right - 4, foot - high * .4, right - 3, top + 16, 'Z')
    light = path('M', left + 5, top + 34, 'Q', left + 9, foot - high * .4, left + 5, foot - 16, 'Q', left + 2, foot - high * .4, left + 5, top + 34, 'Z')
    return (fill(body, 'url(#lands-tower)') + fill(shade, '#4a428c', .42) + fill(light, '#e6e2fa', .8) + fill(crown, '#4a428c', .3, moved=(1, 4))
            + fill(crown, 'url(#lands-crown)'))


def window(x, y, wide, high):
    return path('M', x - wide / 2, y, 'v', -high, 'q', 0, -wide / 2, wide / 2, -wide / 2, 'q', wide / 2, 0, wide / 2, wide / 2, 'v', high, 'Z')


def keep(x, y):
    """Draws the villain's fortress, with the middle of its gate at x, y."""
    bricks = ''.join(path('M', x + a, y + b, 'h', c) for a, b, c in
                     ((-66, -34, 9), (-52, -20, 10), (44, -32, 10), (56, -19, 8), (-20, -104, 8), (10, -79, 9), (-90, -30, 8), (80, -28, 9), (-82, -16, 8), (76, -12, 9)))
    leaf = lambda a, b, turn: f'<path transform="translate({x + a} {y + b}) rotate({turn})" d="M0 0C3 -6 10 -7 14 -3C11 3 5 4 0 0Z"/>'
    ivy = ''.join(leaf(*one) for one in ((-100, -2, -100), (-98, -12, -20), (-101, -18, -150), (-97, -28, -40), (-100, -36, -130), (28, -108, 20), (31, -98, 150), (27, -90, 10), (30, -80, 160)))
    return (f'<ellipse cx="{x + 8}" cy="{y + 3}" rx="112" ry="13" fill="#5a3046" opacity=".26"/>'
            + tower(x, y - 14, 58, 128, 4) + tower(x - 48, y - 4, 66, 62, 4) + tower(x + 48, y - 4, 66, 62, 4)
            + tower(x - 84, y + 2, 36, 92, 3) + tower(x + 84, y + 2, 36, 92, 3) + tower(x, y, 46, 70, 3)
            + fill(window(x, y + 2, 28, 28), '#4a3a6c') + fill(window(x - 84, y - 44, 10, 11) + window(x + 84, y - 44, 10, 11) + window(x, y - 92, 12, 13), '#4a3a6c')
            + stroke(bricks, '#6f66a8', 3, .55) + f'<g fill="#86b05a">{ivy}</g>')


def gradient(name, colours, across=False):
    end = 'x1="0.1" y1="0" x2="0.8" y2="1"' if across else 'x1="0" y1="0" x2="0" y2="1"'
    return (f'<linearGradient id="lands-{name}" {end}><stop offset="0" stop-color="{colours[0]}"/>'
            f'<stop offset="1" stop-color="{colours[1]}"/></linearGradient>\n')


def main():
    gradients = ''.join(gradient(f'{name}-top', land.top, True) + gradient(f'{name}-side', land.side) for name, land in LANDS.items())
    gradients += gradient('tower', ('#bdb7ea', '#8f88cc')) + gradient('crown', ('#d2cdf5', '#a8a1de'))
    edges = {name: outline(land, Random(name)) for name, land in LANDS.items()}
    groups = [('sea', shores(edges)), *((name, draw(name, land, edges[name])) for name, land in LANDS.items()), ('keep', keep(1118, 270))]
    with open(os.path.join(ART, 'films/lands.svg'), 'w') as file:
        file.write(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {WIDTH} {HEIGHT}" width="{WIDTH}" height="{HEIGHT}">\n'
                   '<!-- The lands of the opening film, from far away, drawn by tools/art/lands.py. 0 0 is the upper left corner -->\n'
                   f'<defs>\n{gradients}</defs>\n' + ''.join(f'<g id="lands-{name}">{drawn}</g>\n' for name, drawn in groups) + '</svg>\n')


main()
