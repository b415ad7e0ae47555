<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Beach, ground" tilewidth="80" tileheight="72" tilecount="8" columns="8">
 <image source="beach-ground.png" width="640" height="72"/>
 <tile id="0" class="beach/sand"/>
 <tile id="1" class="beach/stone"/>
 <tile id="2" class="beach/shallow"/>
 <tile id="3" class="beach/track"/>
 <tile id="4" class="beach/steps"/>
</tileset>
