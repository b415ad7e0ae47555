<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Meadow, ground" tilewidth="80" tileheight="72" tilecount="8" columns="8">
 <image source="meadow-ground.png" width="640" height="72"/>
 <tile id="0" class="meadow/grass"/>
 <tile id="1" class="meadow/pond"/>
 <tile id="2" class="meadow/pond"><properties><property name="walkable" type="bool" value="false"/></properties></tile>
 <tile id="3" class="meadow/path"/>
 <tile id="4" class="meadow/earth"/>
</tileset>
