<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Beach, things" tilewidth="80" tileheight="72" tilecount="40" columns="8">
 <image source="beach-things.png" width="640" height="360"/>
 <tile id="0" class="Leader"/>
 <tile id="1" class="items/coin"/>
 <tile id="2" class="beach/rock-1"/>
 <tile id="3" class="beach/rock-2"/>
 <tile id="4" class="beach/rock-3"/>
 <tile id="5" class="beach/octopus"/>
 <tile id="6" class="beach/shell"/>
 <tile id="7" class="beach/sleeper"/>
 <tile id="8" class="beach/crab"/>
 <tile id="9" class="beach/urchin"/>
 <tile id="10" class="beach/jellyfish"/>
 <tile id="11" class="beach/lighthouse"/>
 <tile id="12" class="beach/castle-wall"/>
 <tile id="13" class="beach/door"/>
 <tile id="14" class="beach/price-2"/>
 <tile id="15" class="beach/price-3"/>
 <tile id="16" class="beach/jail"/>
 <tile id="17" class="beach/bucket"/>
 <tile id="18" class="beach/bottle"/>
 <tile id="19" class="Calling piece"/>
 <tile id="20" class="black k"/>
 <tile id="21" class="black r"/>
 <tile id="22" class="white k"/>
 <tile id="23" class="white p"/>
 <tile id="24" class="Crown"/>
 <tile id="25" class="Rabbit"/>
 <tile id="26" class="beach/tall-grass"/>
 <tile id="27" class="beach/gate"/>
 <tile id="28" class="beach/boat"/>
 <tile id="29" class="beach/reef"/>
 <tile id="30" class="beach/starfish"/>
 <tile id="31" class="beach/sea-grass"/>
 <tile id="32" class="beach/driftwood"/>
 <tile id="33" class="beach/flag-day"/>
 <tile id="34" class="beach/flag-night"/>
 <tile id="35" class="black p"/>
 <tile id="36" class="Promotion"/>
 <tile id="37" class="beach/passage"/>
 <tile id="38" class="beach/way-on"/>
 <tile id="39" class="beach/sand-heap"/>
</tileset>
