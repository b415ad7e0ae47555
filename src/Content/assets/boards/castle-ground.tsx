<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Castle, ground" tilewidth="80" tileheight="72" tilecount="8" columns="8">
 <image source="castle-ground.png" width="640" height="72"/>
 <tile id="0" class="castle/stone"/>
 <tile id="1" class="castle/pond"><properties><property name="walkable" type="bool" value="false"/></properties></tile>
 <tile id="2" class="castle/path"/>
 <tile id="3" class="castle/steps"/>
</tileset>
