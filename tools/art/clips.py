#!/usr/bin/env python3
"""Renders animation clips as contact sheets, and checks them.

  clips.py sheet CLIP PICTURE...    a row of frames for each picture, for example: clips.py sheet open beach/things/door
  clips.py list PICTURE             the clips of a picture
  clips.py check                    finds unordered keys, loops that jump, parts without a pivot, missing sounds

Options: n=12 frames; from=0.2 to=0.6 for a part of the clip; at=0,0.1,0.3 for single frames; zoom=2; night=1 for the opponent's colours;
out=FILE for the output (default: a file in out/clips). Needs rsvg-convert. pieces/clips.json explains the format of a clip."""
import glob
import json
import math
import os
import subprocess
import sys
import xml.etree.ElementTree as ET

ROOT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../..')
ART = os.path.join(ROOT, 'src/Content/assets/art')
SOUNDS = os.path.join(ROOT, 'src/Content/assets/sounds/effects')
MOODS = ['calm', 'happy', 'sad', 'afraid', 'angry', 'check']
REST = dict(x=0, y=0, turn=0, sx=1, sy=1, opacity=1)


def back(x, s=1.70158): return x * x * ((s + 1) * x - s)


EASES = {
    'Linear': lambda x: x,
    'QuadIn': lambda x: x * x, 'QuadOut': lambda x: 1 - (1 - x) ** 2,
    'SineInOut': lambda x: (1 - math.cos(math.pi * x)) / 2,
    'BackOut': lambda x: 1 - back(1 - x),
    'ElasticOut': lambda x: 1 if x == 1 else 2 ** (-10 * x) * math.sin((x - .075) * 2 * math.pi / .3) + 1}


# ---------------------------------------------------------------- clips

def load(folder):
    file = f'{ART}/{folder}/clips.json'
    return json.load(open(file)) if os.path.exists(file) else None


def sources(picture):
    """Returns the clip files of a picture in search order: that of its landscape, then the common one for objects or for characters."""
    place, kind = picture.split('/')[0], picture.split('/')[-1]
    chain = [place, 'things'] if '/things/' in picture or place in ('items', 'battle') else [place, 'pieces']
    return kind, [data for data in (load(folder) for folder in dict.fromkeys(chain)) if data]


def find(picture, name):
    kind, files = sources(picture)
    for data in files:
        clip = data['clips'].get(name)
        if clip and (clip['parts'] or kind in clip): return Clip(data, name, kind)
    raise SystemExit(f'{picture} has no clip "{name}"')


class Clip:
    """A clip of one character. Its own tracks replace the common ones, and its speed and weight change the timing and the heights."""

    def __init__(self, data, name, kind):
        shared, self.kind = data['clips'][name], data['kinds'].get(kind, {})
        own = shared.get(kind, {})
        pace = 1 if shared.get('together') else self.kind.get('pace', 1) * own.get('pace', 1)
        get = lambda word, other=None: own.get(word, shared.get(word, other))
        timed = lambda word: {float(t) * pace: text for t, text in get(word, {}).items()}
        later = lambda keys: [{**key, 't': key['t'] * pace} for key in keys]
        self.name, self.after, self.weight = name, get('after'), get('weight', False)
        self.length, self.loop = get('length') * pace, None if get('loop') is None else get('loop') * pace
        self.repeat = [t * pace for t in get('repeat') or []]
        self.moods, self.sounds, self.moments = timed('moods'), timed('sounds'), timed('moments')
        self.parts = {part: later(keys) for part, keys in {**shared['parts'], **own.get('parts', {})}.items() if keys}

    def time(self, t):
        """Maps a time after the end into the loop, or to the last key if the clip has no loop."""
        if t <= self.length: return t
        return self.length if self.loop is None else self.loop + (t - self.loop) % (self.length - self.loop)

    def mood(self, t):
        now = [mood for at, mood in self.moods.items() if at <= self.time(t) + 1e-9]
        return now[-1] if now else 'calm'

    def pose(self, t):
        t, pose = self.time(t), {}
        for part, keys in self.parts.items():
            value = {word: track(keys, word, t) for word in {w for key in keys for w in key if w not in ('t', 'ease')}}
            if part == 'all' and self.weight: value = self.weighed(value)
            if part.startswith('arm-') and 'turn' in value: value['turn'] *= self.kind.get('reach', 1)
            if part.endswith('-both'):           # the right one is mirrored
                add(pose, part[:-4] + 'left', value)
                add(pose, part[:-4] + 'right', mirrored(value))
            else: add(pose, part, value)
        if self.kind.get('looks') == 'left':     # clips are written for characters that look to the right
            pose = {other_side(part): mirrored(value) for part, value in pose.items()}
        return pose

    def weighed(self, value):
        weight = lambda word, v: v * self.kind.get('height', 1) if word == 'y' else \
            1 + (v - 1) * self.kind.get('squash', 1) if word in ('sx', 'sy') else v
        return {word: weight(word, v) for word, v in value.items()}


def track(keys, word, t):
    own = [key for key in keys if word in key]
    if own[0]['t'] > 0: own = [{'t': 0, word: REST[word]}] + own     # a track starts in the rest pose
    a = [key for key in own if key['t'] <= t + 1e-9][-1]
    b = next((key for key in own if key['t'] > t + 1e-9), None)
    return a[word] if b is None else a[word] + (b[word] - a[word]) * EASES[b['ease']]((t - a['t']) / (b['t'] - a['t']))


def other_side(part):
    return part[:-4] + 'right' if part.endswith('left') else part[:-5] + 'left' if part.endswith('right') else part


def mirrored(value): return {word: -v if word in ('x', 'turn') else v for word, v in value.items()}


def add(pose, part, value):
    """Adds the values of a part to a pose: positions and angles are summed, scales multiplied."""
    old = pose.setdefault(part, {})
    for word, v in value.items():
        if word in ('sx', 'sy'): old[word] = old.get(word, 1) * v
        elif word == 'opacity': old[word] = v
        else: old[word] = old.get(word, 0) + v


# ---------------------------------------------------------------- pictures

class Puppet:
    def __init__(self, picture, night=False, copy=''):
        self.kind = picture.split('/')[-1]
        text = open(f'{ART}/{picture}.svg').read().replace(' xmlns="http://www.w3.org/2000/svg"', '')
        if night:
            for line in open(f'{ART}/palettes/night.txt'): text = text.replace(*line.split())
        text = text.replace(f'"{self.kind}-', f'"{self.kind}{copy}-').replace(f'#{self.kind}-', f'#{self.kind}{copy}-')
        self.kind += copy
        self.root = ET.fromstring(text)
        self.box = [float(v) for v in self.root.get('viewBox').split()]
        self.defs = ''.join(ET.tostring(e, 'unicode') for e in self.root.find('defs') or [])

    def parts(self):
        return {g.get('id')[len(self.kind) + 1:]: g for g in self.root.iter('g') if g.get('id')}

    def draw(self, pose=None, mood='calm'):
        return ''.join(self.part(g, pose or {}, mood) for g in self.root if g.tag == 'g')

    def part(self, node, pose, mood):
        name = (node.get('id') or '')[len(self.kind) + 1:]
        if not name: return ET.tostring(node, 'unicode')
        if name in MOODS and name != mood: return ''
        p = {**REST, 'opacity': 0 if node.get('display') == 'none' and name not in MOODS else 1, **pose.get(name, {})}
        if name.startswith(mood + '-'): p.update(pose.get(name[len(mood) + 1:], {}))
        if p['opacity'] <= 0: return ''
        x, y = map(float, (node.get('data-pivot') or '0 0').split())
        move = (f'translate({x + p["x"]:.2f} {y + p["y"]:.2f}) rotate({p["turn"]:.2f}) '
                f'scale({p["sx"]:.4f} {p["sy"]:.4f}) translate({-x} {-y})')
        return f'<g transform="{move}" opacity="{p["opacity"]:.3f}">' + ''.join(self.part(c, pose, mood) for c in node) + '</g>'


def moments(clip, o):
    """Returns the times of the frames, closer together where there is more movement."""
    if 'at' in o: return [float(t) for t in o['at'].split(',')]
    a, b, n = float(o.get('from', 0)), float(o.get('to', clip.length)), int(o.get('n', 12))
    fine, gone = [a + (b - a) * i / 300 for i in range(301)], [0]
    flat = lambda t: {(p, w): v * (60 if w in ('sx', 'sy', 'opacity') else 1) for p, vs in clip.pose(t).items() for w, v in vs.items()}
    poses = [flat(t) for t in fine]
    for one, two in zip(poses, poses[1:]): gone.append(gone[-1] + math.sqrt(sum((two[k] - one[k]) ** 2 for k in one)))
    share = [i / 600 + (g / gone[-1] / 2 if gone[-1] else i / 600) for i, g in enumerate(gone)]
    return [next(t for t, s in zip(fine, share) if s >= i / (n - 1) - 1e-6) for i in range(n)]


def sheet(name, pictures, o):
    body, defs, top, width = [], [], 0, 0
    for i, picture in enumerate(pictures):
        puppet, clip = Puppet(picture, o.get('night'), f'copy{i}'), find(picture, name)
        x, y, w, h = puppet.box
        defs.append(puppet.defs)
        poses = [(t, clip.pose(t)) for t in moments(clip, o)]
        rise = max(0, *(-pose.get('all', {}).get('y', 0) for _, pose in poses))
        for k, (t, pose) in enumerate(poses):
            body.append(f'<g transform="translate({k * (w + 8) - x + 6} {top - y + 6 + rise})">{puppet.draw(pose, clip.mood(t))}</g>'
                        f'<text x="{k * (w + 8) + w / 2 + 6}" y="{top + h + rise + 14}" font-size="9" text-anchor="middle" fill="#5a3046"'
                        f' font-family="DejaVu Sans">{t:.2f}</text>')
        top, width = top + h + rise + 22, max(width, len(poses) * (w + 8) + 4)
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {top}" width="{width}" height="{top}">'
           f'<defs>{"".join(defs)}</defs><rect width="{width}" height="{top}" fill="#f9dfae"/>{"".join(body)}</svg>')
    out = o.get('out', f'{ROOT}/out/clips/{name}-{pictures[0].replace("/", "-")}.png')
    os.makedirs(os.path.dirname(out) or '.', exist_ok=True)
    subprocess.run(['rsvg-convert', '--unlimited', '-z', str(o.get('zoom', 1.5)), '-o', out], input=svg.encode(), check=True)
    print(os.path.normpath(out))


# ---------------------------------------------------------------- checks

def check():
    heard = {os.path.basename(file)[:-4] for file in glob.glob(f'{SOUNDS}/*.ogg')}
    wrong, played = [], 0
    for file in sorted(glob.glob(f'{ART}/**/*.svg', recursive=True)):
        picture = os.path.relpath(file, ART)[:-4]
        kind, files = sources(picture)
        everybody = picture.split('/')[0] in ('pieces', 'people')
        names = [name for data in files for name, clip in data['clips'].items() if kind in clip or everybody and clip['parts']]
        if not names: continue
        parts = Puppet(picture).parts()
        for name in dict.fromkeys(names):
            played += 1
            wrong += [f'{picture}, {name}: {fault}' for fault in faults(find(picture, name), parts, heard)]
    print('\n'.join(wrong) or f'{played} clips checked: no faults')
    return len(wrong)


def faults(clip, parts, heard):
    for part, keys in clip.parts.items():
        times = [key['t'] for key in keys]
        if times != sorted(times) or times[-1] > clip.length + 1e-9: yield f'keys of {part} are out of order or after the end'
        yield from (f'unknown ease {key["ease"]}' for key in keys if key['ease'] not in EASES)
        if part in parts and not parts[part].get('data-pivot'): yield f'{part} has no data-pivot'
    if not any(part in parts or part.endswith('-both') for part in clip.parts): yield 'animates no part of the picture'
    for t in [*clip.sounds, *clip.moments]:
        if t > clip.length + 1e-9: yield f'a sound or a call at {t:g} s is after the end'
    for sound in (text.split()[0] for text in clip.sounds.values()):
        if not {sound, f'{sound}-1'} & heard and sound != 'step': yield f'there is no sound {sound}'
    if clip.loop is None: return
    first, last = clip.pose(clip.loop + 1e-6), clip.pose(clip.length)
    for part, value in last.items():
        for word, v in value.items():
            if abs(v - first[part][word]) > (.02 if word in ('sx', 'sy', 'opacity') else 1): yield f'{part} jumps when the clip loops'


if __name__ == '__main__':
    words = [word for word in sys.argv[1:] if '=' not in word]
    options = dict(word.split('=', 1) for word in sys.argv[1:] if '=' in word)
    if words[:1] == ['sheet'] and len(words) > 2: sheet(words[1], words[2:], options)
    elif words[:1] == ['list'] and len(words) == 2:
        kind, files = sources(words[1])
        print(*dict.fromkeys(name for data in files for name, clip in data['clips'].items() if clip['parts'] or kind in clip))
    elif words == ['check']: sys.exit(min(1, check()))
    else: print(__doc__)
