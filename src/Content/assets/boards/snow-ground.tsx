<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Snow, ground" tilewidth="80" tileheight="72" tilecount="8" columns="8">
 <image source="snow-ground.png" width="640" height="72"/>
 <tile id="0" class="snow/snow"/>
 <tile id="1" class="snow/ice-field"/>
 <tile id="2" class="snow/shallow"/>
 <tile id="3" class="snow/track"/>
 <tile id="4" class="snow/steps"/>
 <tile id="5" class="snow/pond"><properties><property name="walkable" type="bool" value="false"/></properties></tile>
</tileset>
