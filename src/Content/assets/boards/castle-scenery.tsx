<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Castle, scenery" tilewidth="80" tileheight="72" tilecount="16" columns="8">
 <image source="castle-scenery.png" width="640" height="144"/>
 <tile id="0" class="scenery/castle/ball-tree"/>
 <tile id="1" class="scenery/castle/lamp"/>
 <tile id="2" class="scenery/castle/fountain"/>
 <tile id="3" class="scenery/castle/barrel"/>
 <tile id="4" class="scenery/castle/rock-1"/>
 <tile id="5" class="scenery/castle/rock-2"/>
 <tile id="6" class="scenery/snow/fir-1"/>
 <tile id="7" class="scenery/snow/fir-2"/>
 <tile id="8" class="scenery/snow/lantern"/>
</tileset>
