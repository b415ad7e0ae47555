#!/usr/bin/env python3
"""Draws the counting blocks that cover a scene transition: src/Content/assets/art/interface/blocks.svg.

Block N has its own colour and the height of N squares of 72 units. Two blocks whose numbers add up to ten fill the height of the screen.
The plant on a block extends beyond its box."""
import os
import sys

sys.dont_write_bytecode = True
from ground import ART
from shapes import dots, ellipse, fill, lens, path, stroke

UNIT = 72
GROWTH = 24                     # height of the plant on a block
COLOURS = (                     # light, middle, dark, edge
    ('#fffaee', '#fdeacd', '#f2cba2', '#d9a07c'),
    ('#f89a78', '#e96e55', '#cc5049', '#9c3a48'),
    ('#c3dc8f', '#a3c873', '#86b05a', '#5f8a45'),
    ('#cfcaf4', '#aca6e0', '#827cc4', '#5f589f'),
    ('#fdeac0', '#f3d6a0', '#eac083', '#c08a5c'),
    ('#7fbba6', '#589a86', '#3f8173', '#2c5f58'),
    ('#f8c0ae', '#ea9c8f', '#cf7a78', '#9f5560'),
    ('#93b4de', '#7094c8', '#5f82b4', '#3f5c96'),
    ('#a5e0d2', '#6cc1bb', '#3f98a3', '#2f7684'),
)
INK = '#4a2a48'


def box(left, top, right, bottom, corner):
    """Returns a rectangle with round corners that look cut by hand."""
    c = corner * .45
    return path('M', left, top + corner, 'C', left, top + c, left + c, top, left + corner, top, 'H', right - corner,
                'C', right - c, top, right, top + c, right, top + corner, 'V', bottom - corner,
                'C', right, bottom - c, right - c, bottom, right - corner, bottom, 'H', left + corner,
                'C', left + c, bottom, left, bottom - c, left, bottom - corner, 'Z')


def face(n, x, y):
    """Draws a face: asleep, laughing or awake, by the number of the block. So neighbours in the wall differ."""
    cheeks = ellipse(x - 18, y + 8, 5, 3.4, '#f0806a', .5) + ellipse(x + 18, y + 8, 5, 3.4, '#f0806a', .5)
    if n % 3 == 0:
        eyes = stroke(path('M', x - 16, y, 'q', 5, 5, 10, 0, 'M', x + 6, y, 'q', 5, 5, 10, 0), INK, 3)
        return cheeks + eyes + stroke(path('M', x - 3, y + 11, 'q', 3, 2, 6, 0), INK, 2.6)
    if n % 3 == 1:
        eyes = stroke(path('M', x - 16, y + 2, 'q', 5, -7, 10, 0, 'M', x + 6, y + 2, 'q', 5, -7, 10, 0), INK, 3)
        mouth = path('M', x - 6, y + 8, 'H', x + 6, 'C', x + 6, y + 17, x - 6, y + 17, x - 6, y + 8, 'Z')
        return cheeks + eyes + fill(mouth, INK) + ellipse(x, y + 13.4, 3.2, 2, '#f0806a')
    eyes = ''.join(ellipse(x + side, y, 4.2, 5.6, INK) + ellipse(x + side - 1.3, y - 2, 1.4, 1.7, '#fffdf4') for side in (-11, 11))
    return cheeks + eyes + stroke(path('M', x - 5, y + 9, 'q', 5, 5, 10, 0), INK, 2.8)


def sprout(n, x):
    """Draws two leaves and, on two of three blocks, a bud."""
    lean = (-4, 3, 0)[n % 3]
    top = x + lean
    leaves = (fill(path('M', x, 2, 'C', x - 4, -10, x - 14, -15, x - 25, -13, 'C', x - 21, -3, x - 11, 2, x, 2, 'Z'), '#86b05a')
              + fill(path('M', x, 2, 'C', x + 4, -12, x + 13, -18, x + 24, -17, 'C', x + 21, -6, x + 11, 1, x, 2, 'Z'), '#6d9a4c')
              + fill(path('M', x, 2, 'C', x - 6, -6, x - 14, -11, x - 25, -13, 'C', x - 14, -14, x - 5, -10, x, 2, 'Z'), '#a3c873'))
    if n % 3 == 0: return leaves
    bud = path('M', top, -8, 'C', top - 8, -11, top - 7, -18, top, -GROWTH + 1, 'C', top + 7, -18, top + 8, -11, top, -8, 'Z')
    half = path('M', top, -8, 'C', top + 8, -11, top + 7, -18, top, -GROWTH + 1, 'C', top + 3, -18, top + 3, -12, top, -8, 'Z')
    return stroke(path('M', x, 2, 'Q', x, -5, top, -9), '#6d9a4c', 3) + leaves + fill(bud, '#f27a62') + fill(half, '#cc5049', .6)


def block(n):
    light, middle, dark, edge = COLOURS[n - 1]
    high = n * UNIT
    drawn = fill(box(0, 0, UNIT, high, 16), edge)
    drawn += fill(box(1, .5, UNIT - 2, high - 5, 15), f'url(#block-{n}-front)')
    # The crescent of shade lies on the right and lower edge and thins out at both ends.
    drawn += fill(path('M', UNIT - 17, 1.2, 'C', UNIT - 6, 2, UNIT - 2, 7, UNIT - 2, 16, 'V', high - 20, 'C', UNIT - 2, high - 8, UNIT - 8, high - 5,
                       UNIT - 17, high - 5, 'H', 16, 'C', 34, high - 8, UNIT - 9, high - 8, UNIT - 8, high - 24,
                       'V', 24, 'C', UNIT - 8, 12, UNIT - 11, 5, UNIT - 17, 1.2, 'Z'), dark, .55)
    for y in range(UNIT, high, UNIT):
        drawn += stroke(path('M', 5, y - 1, 'h13M', UNIT - 24, y - 1, 'h13'), edge, 3, .55)
        drawn += stroke(path('M', 5, y + 2, 'h12M', UNIT - 24, y + 2, 'h12'), light, 2, .7)
    drawn += fill(lens(10, 11, 25, 4), light, .95)
    for i in range(1, n):
        y = i * UNIT
        drawn += fill(lens(12 + i * 17 % 19, y + 21 + i * 11 % 13, 19, 3), light, .6)
        drawn += dots([(25 + i * 23 % 24, y + 46 + i * 7 % 9), (19 + i * 13 % 17, y + 55)], dark, 3.4, .5)
    return sprout(n, UNIT / 2 - 1) + drawn + face(n, UNIT / 2 - 1, 35)


def main():
    gradients = ''.join(
        f'<linearGradient id="block-{n}-front" x1="0" y1="0" x2=".35" y2="1"><stop offset="0" stop-color="{light}"/>'
        f'<stop offset="{.5 / n:.2f}" stop-color="{middle}"/><stop offset="1" stop-color="{middle}"/></linearGradient>\n'
        for n, (light, middle, _, _) in enumerate(COLOURS, 1))
    groups = ''.join(
        f'<g transform="translate({20 + (n - 1) * 92} 20)"><g id="block-{n}" data-canvas="{UNIT} {n * UNIT + GROWTH}" '
        f'data-box="0 {GROWTH} {UNIT} {n * UNIT}"><g transform="translate(0 {GROWTH})">{block(n)}</g></g></g>\n' for n in range(1, 10))
    width, height = 20 + 9 * 92, 40 + GROWTH + 9 * UNIT
    with open(os.path.join(ART, 'interface', 'blocks.svg'), 'w') as file:
        file.write(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}" width="{width}" height="{height}">\n'
                   f'<defs>\n{gradients}</defs>\n{groups}</svg>\n')


if __name__ == '__main__': main()
