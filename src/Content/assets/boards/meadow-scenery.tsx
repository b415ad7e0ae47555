<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Meadow, scenery" tilewidth="80" tileheight="72" tilecount="16" columns="8">
 <image source="meadow-scenery.png" width="640" height="144"/>
 <tile id="0" class="scenery/meadow/tree-1"/>
 <tile id="1" class="scenery/meadow/tree-2"/>
 <tile id="2" class="scenery/meadow/bush-1"/>
 <tile id="3" class="scenery/meadow/bush-2"/>
 <tile id="4" class="scenery/meadow/tulips-1"/>
 <tile id="5" class="scenery/meadow/tulips-2"/>
 <tile id="6" class="scenery/meadow/tuft"/>
 <tile id="7" class="scenery/meadow/log"/>
 <tile id="8" class="scenery/meadow/mushroom"/>
 <tile id="9" class="scenery/meadow/beehive"/>
 <tile id="10" class="scenery/meadow/rock-2"/>
 <tile id="11" class="scenery/beach/palm-1"/>
 <tile id="12" class="meadow/boat"/>
 <tile id="13" class="scenery/meadow/reeds"/>
</tileset>
