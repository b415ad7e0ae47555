<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Beach, scenery" tilewidth="80" tileheight="72" tilecount="24" columns="8">
 <image source="beach-scenery.png" width="640" height="216"/>
 <tile id="0" class="scenery/beach/palm-1"/>
 <tile id="1" class="scenery/beach/palm-2"/>
 <tile id="2" class="scenery/beach/sandcastle"/>
 <tile id="3" class="scenery/beach/parasol"/>
 <tile id="4" class="scenery/beach/ball"/>
 <tile id="5" class="scenery/beach/shells"/>
 <tile id="6" class="scenery/beach/sea-grass"/>
 <tile id="7" class="scenery/beach/rock-2"/>
 <tile id="8" class="scenery/meadow/tree-1"/>
 <tile id="9" class="scenery/meadow/tree-2"/>
 <tile id="10" class="scenery/meadow/bush-1"/>
 <tile id="11" class="scenery/meadow/bush-2"/>
 <tile id="12" class="scenery/meadow/tulips-1"/>
 <tile id="13" class="scenery/meadow/tulips-2"/>
 <tile id="14" class="beach/boat"/>
 <tile id="15" class="beach/reef"/>
 <tile id="16" class="beach/buoy"/>
 <tile id="17" class="beach/fish"/>
</tileset>
