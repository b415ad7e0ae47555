<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Snow, scenery" tilewidth="80" tileheight="72" tilecount="8" columns="8">
 <image source="snow-scenery.png" width="640" height="72"/>
 <tile id="0" class="scenery/snow/fir-1"/>
 <tile id="1" class="scenery/snow/fir-2"/>
</tileset>
