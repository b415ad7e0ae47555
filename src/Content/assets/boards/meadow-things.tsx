<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Meadow, things" tilewidth="80" tileheight="72" tilecount="48" columns="8">
 <image source="meadow-things.png" width="640" height="432"/>
 <tile id="0" class="Leader"/>
 <tile id="1" class="items/coin"/>
 <tile id="2" class="items/clover"/>
 <tile id="3" class="items/acorn"/>
 <tile id="4" class="items/feather"/>
 <tile id="5" class="items/card-pawn"/>
 <tile id="6" class="beach/way-on"/>
 <tile id="7" class="meadow/wall"/>
 <tile id="8" class="meadow/clover"/>
 <tile id="9" class="meadow/breakfast"/>
 <tile id="10" class="meadow/lily"/>
 <tile id="11" class="meadow/cold-water"/>
 <tile id="12" class="meadow/mole"/>
 <tile id="13" class="shop"/>
 <tile id="14" class="shop/entry"/>
 <tile id="15" class="meadow/spikes"/>
 <tile id="16" class="meadow/wanderer"/>
 <tile id="17" class="meadow/marching-pawn"/>
 <tile id="18" class="meadow/snail"/>
 <tile id="19" class="meadow/hiding-grass"/>
 <tile id="20" class="meadow/watcher"/>
 <tile id="21" class="meadow/sleeper"/>
 <tile id="22" class="meadow/guard"/>
 <tile id="23" class="meadow/gate"/>
 <tile id="24" class="Calling piece"/>
 <tile id="25" class="Promotion"/>
 <tile id="26" class="Crown"/>
 <tile id="27" class="black k"/>
 <tile id="28" class="black n"/>
 <tile id="29" class="black p"/>
 <tile id="30" class="white k"/>
 <tile id="31" class="white p"/>
 <tile id="32" class="meadow/audience"/>
 <tile id="33" class="meadow/rabbit"/>
 <tile id="34" class="meadow/bee"/>
 <tile id="35" class="meadow/beehive"/>
 <tile id="36" class="meadow/boat"/>
 <tile id="37" class="meadow/flag-day"/>
 <tile id="38" class="meadow/flag-night"/>
 <tile id="39" class="meadow/tulips-1"/>
 <tile id="40" class="meadow/tulips-2"/>
 <tile id="41" class="meadow/tuft"/>
 <tile id="42" class="meadow/log"/>
 <tile id="43" class="meadow/mushroom"/>
 <tile id="44" class="meadow/bush-1"/>
 <tile id="45" class="meadow/bush-2"/>
 <tile id="46" class="meadow/way-on"/>
</tileset>
