"""Functions that create SVG paths and elements for the other scripts in this folder."""
import math


# ---------------------------------------------------------------- writing SVG

def number(value):
    text = f'{value:.1f}'.rstrip('0').rstrip('.')
    return '0' if text in ('-0', '') else text


def path(*parts):
    """Returns SVG path data. The arguments are commands, numbers and points."""
    text = ''
    for part in parts:
        if isinstance(part, str): text += part
        else: text += ('' if text[-1:].isalpha() else ' ') + ' '.join(number(v) for v in (part if isinstance(part, tuple) else (part,)))
    return text


def fill(outline, colour, opacity=None, moved=None):
    place = f' transform="translate({moved[0]} {moved[1]})"' if moved else ''
    return f'<path{place} d="{outline}" fill="{colour}"{faint(opacity)}/>'


def stroke(line, colour, width, opacity=None, round_ends=True):
    ends = ' stroke-linecap="round" stroke-linejoin="round"' if round_ends else ''
    return f'<path d="{line}" fill="none" stroke="{colour}" stroke-width="{width:g}"{ends}{faint(opacity)}/>'


def dots(places, colour, width, opacity=None):
    return stroke(''.join(path('M', place, 'h.1') for place in places), colour, width, opacity)


def ellipse(x, y, rx, ry, colour, opacity=None):
    return f'<ellipse cx="{number(x)}" cy="{number(y)}" rx="{number(rx)}" ry="{number(ry)}" fill="{colour}"{faint(opacity)}/>'


def faint(opacity):
    return f' opacity="{opacity:g}"' if opacity else ''


def sheet(width, height, cell, origin, pictures, gradients=''):
    """Returns an SVG sheet with named groups in rows of eight cells. `origin` is the origin of each group in its cell."""
    groups = ''.join(
        f'<g transform="translate({i % 8 * cell[0] + origin[0]} {i // 8 * cell[1] + origin[1]})"><g id="{name}">{drawn}</g></g>\n'
        for i, (name, drawn) in enumerate(pictures))
    return (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}" width="{width}" height="{height}">\n'
            f'<defs>\n{gradients}</defs>\n{groups}</svg>\n')


# ---------------------------------------------------------------- small marks

def lens(x, y, width, height=3.2):
    """Returns a brush mark that is pointed at both ends and thicker above its axis."""
    a, b = x + width * .3, x + width * .7
    return path('M', x, y, 'C', a, y - height, b, y - height, x + width, y, 'C', b, y + height * .7, a, y + height * .7, x, y, 'Z')


def pebble(x, y, width, height):
    left, right, above, below = x - width / 2, x + width / 2, y - height * .7, y + height * .6
    return path('M', left, y, 'C', left, above, right, above, right, y, 'C', right, below, left, below, left, y, 'Z')


def tuft(x, y):
    """Returns three blades of grass with a common root."""
    return ''.join(
        path('M', x + root - w, y, 'Q', x + root + lean * .3 - w, y - high * .6, x + lean, y - high,
             'Q', x + root + lean * .4 + w, y - high * .45, x + root + w, y, 'Z')
        for lean, high, root, w in ((-9, 8, -2, 1.6), (.5, 13, 0, 2), (9, 8, 2, 1.6)))


# ---------------------------------------------------------------- edges

class Knot:
    """A point of an outline with its outward normal."""
    def __init__(self, x, y, nx, ny):
        self.x, self.y, self.nx, self.ny = x, y, nx, ny

    @property
    def place(self):
        return self.x, self.y

    def moved(self, x=0, y=0, out=0):
        return Knot(self.x + x + self.nx * out, self.y + y + self.ny * out, self.nx, self.ny)


def along(knots, start='M'):
    """Returns a smooth curve through the knots, perpendicular to the normal of each."""
    line = path(start, knots[0].place)
    for a, b in zip(knots, knots[1:]):
        dx, dy = b.x - a.x, b.y - a.y
        chord, same = math.hypot(dx, dy), a.nx * b.nx + a.ny * b.ny
        if chord < .05: continue
        if same > .9999:
            line += path('L', b.place)
            continue
        reach = chord / (3 * math.cos(math.acos(max(-1, same)) / 4) ** 2)
        s, t = (reach if dx * knot.ny > dy * knot.nx else -reach for knot in (a, b))
        line += path('C', a.x + a.ny * s, a.y - a.nx * s, b.x - b.ny * t, b.y + b.nx * t, b.place)
    return line


def between(knots, others):
    """Returns the closed strip between two curves."""
    return along(knots) + along(others[::-1], 'L') + 'Z'


def steps(knots, size):
    """Resamples the line through the knots at even distances of about `size`. Keeps the first and the last knot."""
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


def scallops(knots, size, depth):
    """Returns a line of arcs along the knots that bulge outwards by `depth`."""
    places = steps(knots, size)
    line = path('M', places[0].place)
    for a, b in zip(places, places[1:]):
        nx, ny = a.nx + b.nx, a.ny + b.ny
        one = math.hypot(nx, ny) or 1
        line += path('Q', (a.x + b.x) / 2 + nx / one * depth * 2, (a.y + b.y) / 2 + ny / one * depth * 2, b.place)
    return line


def fringe(knots, size, depth, back):
    """Returns the closed strip between such a line of arcs and another curve."""
    return scallops(knots, size, depth) + along(back[::-1], 'L') + 'Z'
