#!/usr/bin/env python3
"""Creates the map of a new chapter, to be edited with Tiled.

  chapter.py pond meadow SnowChapter     writes src/Content/assets/boards/pond.tmx with the tiles and objects of the meadow

The map has one board of 8 x 3 cells: at the left end the gate back to the chapter before it, with the king beside it, and at the right end the gate to the next
chapter."""
import os
import re
import sys

BOARDS = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../src/Content/assets/boards')
WIDTH, HEIGHT = 24, 12
LEFT, RIGHT, ROW = 8, 15, 6
FIRST = {'ground': 1, 'things': 101, 'scenery': 201}


def tile(kind, sheet, name):
    """Returns the global tile id (gid) of a class on this map."""
    found = re.search(rf'<tile id="(\d+)" class="{name}"', open(f'{BOARDS}/{sheet}-{kind}.tsx').read())
    return FIRST[kind] + int(found[1]) if found else sys.exit(f'{sheet}-{kind}.tsx has no "{name}". Add it to the lists of editor.py.')


def thing(number, name, column, settings=''):
    return f'<object id="{number}" gid="{tile("things", landscape, name)}" x="{column * 80}" y="{(ROW + 1) * 72}" width="80" height="72">{settings}</object>'


if len(sys.argv) != 4: sys.exit(__doc__)
chapter, landscape, before = sys.argv[1:]
path = f'{BOARDS}/{chapter}.tmx'
if os.path.exists(path): sys.exit(f'{os.path.normpath(path)} already exists.')
if not os.path.exists(f'{BOARDS}/{landscape}-ground.tsx'): sys.exit(f'There is no landscape "{landscape}": {landscape}-ground.tsx is missing.')
rows = ',\n'.join(','.join('1' if LEFT <= x <= RIGHT and abs(y - ROW) < 2 else '0' for x in range(WIDTH)) for y in range(HEIGHT))
tilesets = '\n'.join(f'<tileset firstgid="{first}" source="{landscape}-{kind}.tsx"/>' for kind, first in FIRST.items())
with open(path, 'w') as file:
    file.write(f'''<?xml version="1.0" encoding="UTF-8"?>
<map version="1.10" tiledversion="1.10.2" orientation="orthogonal" renderorder="right-down" width="{WIDTH}" height="{HEIGHT}" tilewidth="80" tileheight="72" infinite="0" nextlayerid="6" nextobjectid="4">
{tilesets}
<group id="1" name="{chapter.capitalize()}" class="Board"><properties><property name="rules" value="World"/></properties>
<group id="2" name="First board" class="Board"><properties><property name="composite" type="bool" value="true"/></properties>
<layer id="3" name="Ground" width="{WIDTH}" height="{HEIGHT}">
<data encoding="csv">
{rows}
</data>
</layer>
<objectgroup id="4" name="Pieces">
{thing(1, 'Leader', LEFT + 1)}
{thing(2, f'{landscape}/way-on', RIGHT)}
{thing(3, f'{landscape}/way-on', LEFT, f'<properties><property name="back" value="{before}"/></properties>')}
</objectgroup>
<objectgroup id="5" name="Around"/>
</group>
</group>
</map>
''')
