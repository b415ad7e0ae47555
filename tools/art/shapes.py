"""Outlines for paper shapes, and the few SVG elements that the ground is made of."""
import math


def number(value):
    text = f'{value:.1f}'.rstrip('0').rstrip('.')
    return '0' if text in ('-0', '') else text


def point(p):
    return f'{number(p[0])} {number(p[1])}'


def fill(path, colour, opacity=None):
    return f'<path d="{path}" fill="{colour}"' + (f' opacity="{opacity:g}"' if opacity else '') + '/>'


def stroke(path, colour, width, opacity=None, cap='round'):
    ends = f' stroke-linecap="{cap}" stroke-linejoin="round"' if cap else ''
    return (f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{width:g}"{ends}'
            + (f' opacity="{opacity:g}"' if opacity else '') + '/>')


def dots(places, colour, width, opacity=None):
    return stroke(''.join(f'M{point(p)}h.1' for p in places), colour, width, opacity)


def ellipse(x, y, rx, ry, colour, opacity=None):
    return (f'<ellipse cx="{number(x)}" cy="{number(y)}" rx="{number(rx)}" ry="{number(ry)}" fill="{colour}"'
            + (f' opacity="{opacity:g}"' if opacity else '') + '/>')


def lens(x, y, width, height=3.2):
    """A brush mark: pointed at both ends, fuller above than below."""
    return (f'M{number(x)} {number(y)}C{number(x + width * .3)} {number(y - height)} {number(x + width * .7)} {number(y - height)} '
            f'{number(x + width)} {number(y)}C{number(x + width * .7)} {number(y + height * .7)} {number(x + width * .3)} '
            f'{number(y + height * .7)} {number(x)} {number(y)}Z')


def tuft(x, y, size=1):
    """Three blades of grass that grow from one root."""
    blades = ((-9, -8, -2, 1.6), (.5, -13, 0, 2), (9, -8, 2, 1.6))
    return ''.join(f'M{number(x + (root - w) * size)} {number(y)}Q{number(x + (root + to * .3 - w) * size)} {number(y + up * .6 * size)} '
                   f'{number(x + to * size)} {number(y + up * size)}Q{number(x + (root + to * .4 + w) * size)} {number(y + up * .45 * size)} '
                   f'{number(x + (root + w) * size)} {number(y)}Z' for to, up, root, w in blades)


class Knot:
    """A point of an edge and the direction in which the land ends there."""
    def __init__(self, x, y, nx, ny):
        self.x, self.y, self.nx, self.ny = x, y, nx, ny

    def moved(self, x=0, y=0, out=0):
        return Knot(self.x + x + self.nx * out, self.y + y + self.ny * out, self.nx, self.ny)


def along(knots, start='M'):
    """A soft line through knots, at each of them at a right angle to its direction."""
    path = start + point((knots[0].x, knots[0].y))
    for a, b in zip(knots, knots[1:]):
        dx, dy = b.x - a.x, b.y - a.y
        chord = math.hypot(dx, dy)
        if chord < .05: continue
        same = a.nx * b.nx + a.ny * b.ny
        if same > .9999:
            path += 'L' + point((b.x, b.y))
            continue
        turn = math.acos(max(-1, min(1, same)))
        reach = chord / (3 * math.cos(turn / 4) ** 2)
        side = lambda k: 1 if dx * k.ny - dy * k.nx > 0 else -1
        s, t = side(a), side(b)
        path += (f'C{point((a.x + a.ny * s * reach, a.y - a.nx * s * reach))} '
                 f'{point((b.x - b.ny * t * reach, b.y + b.nx * t * reach))} {point((b.x, b.y))}')
    return path


def between(knots, others):
    """The strip between two lines that run side by side."""
    return along(knots) + along(others[::-1], 'L') + 'Z'


def steps(knots, size):
    """Knots at even distances of about this size on the way through the knots, the first and the last included."""
    lengths = [math.hypot(b.x - a.x, b.y - a.y) for a, b in zip(knots, knots[1:])]
    count = max(1, round(sum(lengths) / size))
    found, before, i = [knots[0]], 0, 0
    for step in range(1, count):
        at = sum(lengths) * step / count
        while before + lengths[i] < at:
            before += lengths[i]
            i += 1
        t, a, b = (at - before) / lengths[i], knots[i], knots[i + 1]
        nx, ny = a.nx + (b.nx - a.nx) * t, a.ny + (b.ny - a.ny) * t
        one = math.hypot(nx, ny) or 1
        found.append(Knot(a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, nx / one, ny / one))
    return found + [knots[-1]]


def scallops(knots, size, depth, start='M'):
    """A row of bows along the knots, each bulging outwards."""
    path, places = '', steps(knots, size)
    for a, b in zip(places, places[1:]):
        nx, ny = a.nx + b.nx, a.ny + b.ny
        one = math.hypot(nx, ny) or 1
        path += f'Q{point(((a.x + b.x) / 2 + nx / one * depth * 2, (a.y + b.y) / 2 + ny / one * depth * 2))} {point((b.x, b.y))}'
    return start + point((places[0].x, places[0].y)) + path
