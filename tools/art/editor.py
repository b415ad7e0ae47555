#!/usr/bin/env python3
"""Creates the tile sets for the map editor Tiled: small pictures of all cells and objects of a landscape, with their classes.

  editor.py          run it after changing a drawing, or after adding an object to the lists below

Writes LANDSCAPE-ground, LANDSCAPE-things and LANDSCAPE-scenery (.tsx and .png) beside the maps. Needs rsvg-convert. Add new entries at the
end of a list, because maps refer to them by index."""
import os
import re
import subprocess

ROOT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../..')
ART = os.path.join(ROOT, 'src/Content/assets/art')
BOARDS = os.path.join(ROOT, 'src/Content/assets/boards')
WIDTH, HEIGHT, COLUMNS = 80, 72, 8

PIECES = (('k', 'king'), ('q', 'queen'), ('r', 'rook'), ('b', 'bishop'), ('n', 'knight'), ('p', 'pawn'))

# The name that a map uses, and the drawing; after # one group of it, after @ the colours of the other side. Nobody can stand on a ground with an exclamation mark.
GROUND = [('beach/sand', 'beach/tiles#sand-light-1'), ('beach/stone', 'beach/tiles#stone-light-1'),
          ('beach/shallow', 'beach/tiles#shallow-light-1'), ('beach/track', 'beach/tiles#track'), ('beach/steps', 'beach/tiles#steps')]
THINGS = [('Leader', 'pieces/king'), ('items/coin', 'items/coin'), ('beach/rock-1', 'beach/things/rock-1'),
          ('beach/rock-2', 'beach/things/rock-2'), ('beach/rock-3', 'beach/things/rock-3'), ('beach/octopus', 'beach/octopus'),
          ('beach/shell', 'beach/things/shell'), ('beach/sleeper', 'pieces/pawn@night'), ('beach/crab', 'beach/crab'),
          ('beach/urchin', 'beach/urchin'), ('beach/jellyfish', 'beach/jellyfish'), ('beach/lighthouse', 'beach/lighthouse'),
          ('beach/castle-wall', 'beach/walls#wall-0000'), ('beach/door', 'beach/things/door'), ('beach/price-2', 'beach/things/price-2'),
          ('beach/price-3', 'beach/things/price-3'), ('beach/jail', 'beach/things/jail'), ('beach/bucket', 'beach/things/bucket'),
          ('beach/bottle', 'beach/things/bottle'), ('Calling piece', 'pieces/rook'), ('black k', 'pieces/king'), ('black r', 'pieces/rook'),
          ('white k', 'pieces/king@night'), ('white p', 'pieces/pawn@night'), ('Crown', 'items/crown'), ('Rabbit', 'people/rabbit'),
          ('beach/tall-grass', 'beach/things/tall-grass'), ('beach/gate', 'beach/things/gate'), ('beach/boat', 'beach/things/boat'),
          ('beach/reef', 'beach/things/reef'), ('beach/starfish', 'beach/things/starfish'), ('beach/sea-grass', 'beach/things/sea-grass'),
          ('beach/driftwood', 'beach/things/driftwood'), ('beach/flag-day', 'beach/things/flag-day'),
          ('beach/flag-night', 'beach/things/flag-night'), ('black p', 'pieces/pawn'), ('Promotion', 'markers/promotion'), ('beach/passage', 'beach/things/gate'),
          ('beach/way-on', 'beach/things/gate'), ('beach/sand-heap', 'beach/things/sand-heap')]

SCENERY = ([(f'scenery/{place}/{thing}', f'{place}/things/{thing}') for place, things in (
    ('beach', ('palm-1', 'palm-2', 'sandcastle', 'parasol', 'ball', 'shells', 'sea-grass', 'rock-2')),
    ('meadow', ('tree-1', 'tree-2', 'bush-1', 'bush-2', 'tulips-1', 'tulips-2'))) for thing in things]
    + [('beach/boat', 'beach/things/boat'), ('beach/reef', 'beach/things/reef'), ('beach/buoy', 'beach/things/buoy'), ('beach/fish', 'beach/things/fish')])
SNOW_GROUND = [('snow/snow', 'snow/tiles#snow-light-1'), ('snow/ice-field', 'snow/tiles#ice-field-light-1'),
               ('snow/shallow', 'snow/tiles#shallow-light-1'), ('snow/track', 'snow/tiles#track'),
               ('snow/steps', 'snow/tiles#steps'), ('snow/pond!', 'snow/tiles#shallow-dark-1')]
SNOW_THINGS = [('Leader', 'pieces/king'), ('items/coin', 'items/coin'), ('snow/ice', 'snow/things/ice'),
               ('snow/sledge', 'snow/things/sled'), ('snow/sledge-run', 'snow/things/sledge-run'),
               ('snow/icicles', 'snow/things/bell'), ('snow/penguin', 'snow/penguin'), ('items/mitten', 'items/mitten'),
               ('shop', 'items/stall'), ('shop/entry', 'markers/selected'), ('snow/jail', 'snow/things/jail'),
               ('snow/price-mitten', 'snow/things/price-mitten'), ('snow/warm-wish', 'items/mitten'),
               ('snow/seal', 'snow/seal'), ('snow/snowman', 'snow/snowman'), ('snow/igloo', 'snow/things/igloo'),
               ('snow/passage', 'snow/things/gate'), ('snow/way-on', 'snow/things/gate'), ('Calling piece', 'pieces/bishop'),
               ('items/card-bishop', 'items/card-bishop'), ('snow/night-bishop', 'pieces/bishop@night'),
               ('black k', 'pieces/king'), ('black b', 'pieces/bishop'), ('white k', 'pieces/king@night'),
               ('white p', 'pieces/pawn@night'), ('Crown', 'items/crown'), ('snow/adrift', 'people/villain'),
               ('snow/lantern', 'snow/things/lantern'), ('snow/flag-day', 'snow/things/flag-day'),
               ('snow/flag-night', 'snow/things/flag-night'), ('snow/floe', 'snow/things/floe'),
               ('snow/last-gate', 'snow/things/gate')]
SNOW_SCENERY = [('scenery/snow/fir-1', 'snow/things/fir-1'), ('scenery/snow/fir-2', 'snow/things/fir-2')]

MEADOW_GROUND = [('meadow/grass', 'meadow/tiles#grass-light-1'), ('meadow/pond', 'meadow/tiles#shallow-light-1'),
                 ('meadow/pond!', 'meadow/tiles#shallow-dark-1'), ('meadow/path', 'meadow/tiles#path-0110'), ('meadow/earth', 'meadow/tiles#earth-light-1')]
MEADOW_THINGS = ([('Leader', 'pieces/king'), ('items/coin', 'items/coin'), ('items/clover', 'items/clover'), ('items/acorn', 'items/acorn'),
                  ('items/feather', 'items/feather'), ('items/card-pawn', 'items/card-pawn'), ('beach/way-on', 'beach/things/gate'),
                  ('meadow/wall', 'meadow/walls#wall-0000'), ('meadow/clover', 'meadow/things/clover'), ('meadow/breakfast', 'pieces/knight'),
                  ('meadow/lily', 'meadow/things/lily'), ('meadow/cold-water', 'effects/drop'), ('meadow/mole', 'meadow/mole'),
                  ('shop', 'items/stall'), ('shop/entry', 'markers/target'), ('meadow/spikes', 'meadow/things/spikes'),
                  ('meadow/wanderer', 'pieces/pawn@night'), ('meadow/marching-pawn', 'pieces/pawn'), ('meadow/snail', 'meadow/snail'),
                  ('meadow/hiding-grass', 'meadow/things/tall-grass'), ('meadow/watcher', 'pieces/rook@night'),
                  ('meadow/sleeper', 'pieces/pawn@night'), ('meadow/guard', 'pieces/knight@night'), ('meadow/gate', 'meadow/things/gate'),
                  ('Calling piece', 'pieces/knight'), ('Promotion', 'markers/promotion'), ('Crown', 'items/crown'), ('black k', 'pieces/king'),
                  ('black n', 'pieces/knight'), ('black p', 'pieces/pawn'), ('white k', 'pieces/king@night'), ('white p', 'pieces/pawn@night'),
                  ('meadow/audience', 'meadow/mole'), ('meadow/rabbit', 'people/rabbit'), ('meadow/bee', 'meadow/bee')]
                 + [(f'meadow/{thing}', f'meadow/things/{thing}') for thing in (
                     'beehive', 'boat', 'flag-day', 'flag-night', 'tulips-1', 'tulips-2', 'tuft', 'log', 'mushroom', 'bush-1', 'bush-2')]
                 + [('meadow/way-on', 'meadow/things/gate')])
MEADOW_SCENERY = ([(f'scenery/meadow/{thing}', f'meadow/things/{thing}') for thing in (
    'tree-1', 'tree-2', 'bush-1', 'bush-2', 'tulips-1', 'tulips-2', 'tuft', 'log', 'mushroom', 'beehive', 'rock-2')]
    + [('scenery/beach/palm-1', 'beach/things/palm-1'), ('meadow/boat', 'meadow/things/boat'), ('scenery/meadow/reeds', 'meadow/things/reeds')])

CASTLE_GROUND = [('castle/stone', 'castle/tiles#stone-light-1'), ('castle/pond!', 'castle/tiles#shallow-light-1'),
                 ('castle/path', 'castle/tiles#path-0000'), ('castle/steps', 'castle/tiles#steps')]
CASTLE_THINGS = [('Leader', 'pieces/king'), ('items/coin', 'items/coin'), ('castle/wall', 'castle/walls#wall-0000'),
                 ('castle/bell', 'castle/things/bell'), ('castle/drawbridge', 'castle/things/bridge-column'),
                 ('castle/contrary-spikes', 'castle/things/spikes'), ('castle/spikes', 'castle/things/spikes'),
                 ('castle/guard', 'castle/guard'), ('castle/sleepwalker', 'castle/ghost'), ('castle/mouse', 'castle/mouse'),
                 ('castle/bystander', 'castle/guard'), ('castle/barrel', 'castle/things/barrel'), ('castle/jail', 'castle/things/jail'),
                 ('castle/price-key', 'castle/things/price-key'), ('castle/night-queen', 'pieces/queen@night'),
                 ('items/card-queen', 'items/card-queen'), ('items/outfit-ghost', 'items/outfit-ghost'), ('Calling piece', 'pieces/rook'),
                 ('Crown', 'items/crown'), ('Promotion', 'markers/promotion'), ('Battle entry', 'markers/target'),
                 *[(f'black {letter}', f'pieces/{piece}') for letter, piece in PIECES],
                 *[(f'white {letter}', f'pieces/{piece}@night') for letter, piece in PIECES],
                 ('shop', 'items/stall'), ('shop/entry', 'markers/target'), ('castle/way-on', 'castle/things/gate'),
                 ('castle/villain', 'people/villain'), ('castle/floating-villain', 'people/villain'), ('castle/friend', 'pieces/rook'),
                 ('castle/flag-day', 'castle/things/flag-day'), ('castle/flag-night', 'castle/things/flag-night'),
                 ('castle/swan', 'castle/things/swan'), ('castle/star', 'castle/things/star'),
                 ('castle/garden-gate', 'castle/things/garden-gate')]
CASTLE_SCENERY = [(f'scenery/{place}/{thing}', f'{place}/things/{thing}') for place, things in (
    ('castle', ('ball-tree', 'lamp', 'fountain', 'barrel', 'rock-1', 'rock-2')), ('snow', ('fir-1', 'fir-2', 'lantern')))
    for thing in things]


def drawing(name, x, y):
    """Returns a drawing, or one group of it, scaled to a cell of the sheet."""
    name, _, colours = name.partition('@')
    name, _, group = name.partition('#')
    text = open(f'{ART}/{name}.svg').read()
    if colours:
        for line in open(f'{ART}/palettes/{colours}.txt'): text = text.replace(*line.split())
    box, inside = re.search(r'viewBox="([^"]*)"', text)[1], re.search(r'<svg[^>]*>(.*)</svg>', text, re.S)[1]
    if group:
        box = f'0 0 {WIDTH} {HEIGHT}' if 'tiles' in name else '-50 -112 100 130'
        inside = ''.join(re.findall(r'<defs>.*?</defs>', text, re.S)) + re.search(rf'<g id="{group}">.*?</g>', text, re.S)[0]
    return f'<svg x="{x}" y="{y}" width="{WIDTH}" height="{HEIGHT}" viewBox="{box}">{inside}</svg>'


def sheet(name, title, pictures):
    rows = -(-len(pictures) // COLUMNS)
    size = f'width="{COLUMNS * WIDTH}" height="{rows * HEIGHT}"'
    inside = ''.join(drawing(picture, i % COLUMNS * WIDTH, i // COLUMNS * HEIGHT) for i, (_, picture) in enumerate(pictures))
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" {size}>{inside}</svg>'
    subprocess.run(['rsvg-convert', '-o', f'{BOARDS}/{name}.png'], input=svg.encode(), check=True)
    with open(f'{BOARDS}/{name}.tsx', 'w') as file:
        file.write(f'''<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="{title}" tilewidth="{WIDTH}" tileheight="{HEIGHT}" tilecount="{rows * COLUMNS}" columns="{COLUMNS}">
 <image source="{name}.png" {size}/>
''')
        for i, (kind, _) in enumerate(pictures):
            inside = '<properties><property name="walkable" type="bool" value="false"/></properties></tile>' if kind.endswith('!') else ''
            file.write(f' <tile id="{i}" class="{kind.rstrip("!")}"{">" + inside if inside else "/>"}\n')
        file.write('</tileset>\n')


sheet('beach-ground', 'Beach, ground', GROUND)
sheet('beach-things', 'Beach, things', THINGS)
sheet('beach-scenery', 'Beach, scenery', SCENERY)
sheet('meadow-ground', 'Meadow, ground', MEADOW_GROUND)
sheet('meadow-things', 'Meadow, things', MEADOW_THINGS)
sheet('meadow-scenery', 'Meadow, scenery', MEADOW_SCENERY)
sheet('castle-ground', 'Castle, ground', CASTLE_GROUND)
sheet('castle-things', 'Castle, things', CASTLE_THINGS)
sheet('castle-scenery', 'Castle, scenery', CASTLE_SCENERY)
sheet('snow-ground', 'Snow, ground', SNOW_GROUND)
sheet('snow-things', 'Snow, things', SNOW_THINGS)
sheet('snow-scenery', 'Snow, scenery', SNOW_SCENERY)
