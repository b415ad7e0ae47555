<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Castle, things" tilewidth="80" tileheight="72" tilecount="48" columns="8">
 <image source="castle-things.png" width="640" height="432"/>
 <tile id="0" class="Leader"/>
 <tile id="1" class="items/coin"/>
 <tile id="2" class="castle/wall"/>
 <tile id="3" class="castle/bell"/>
 <tile id="4" class="castle/drawbridge"/>
 <tile id="5" class="castle/contrary-spikes"/>
 <tile id="6" class="castle/spikes"/>
 <tile id="7" class="castle/guard"/>
 <tile id="8" class="castle/sleepwalker"/>
 <tile id="9" class="castle/mouse"/>
 <tile id="10" class="castle/bystander"/>
 <tile id="11" class="castle/barrel"/>
 <tile id="12" class="castle/jail"/>
 <tile id="13" class="castle/price-key"/>
 <tile id="14" class="castle/night-queen"/>
 <tile id="15" class="items/card-queen"/>
 <tile id="16" class="items/outfit-ghost"/>
 <tile id="17" class="Calling piece"/>
 <tile id="18" class="Crown"/>
 <tile id="19" class="Promotion"/>
 <tile id="20" class="Battle entry"/>
 <tile id="21" class="black k"/>
 <tile id="22" class="black q"/>
 <tile id="23" class="black r"/>
 <tile id="24" class="black b"/>
 <tile id="25" class="black n"/>
 <tile id="26" class="black p"/>
 <tile id="27" class="white k"/>
 <tile id="28" class="white q"/>
 <tile id="29" class="white r"/>
 <tile id="30" class="white b"/>
 <tile id="31" class="white n"/>
 <tile id="32" class="white p"/>
 <tile id="33" class="shop"/>
 <tile id="34" class="shop/entry"/>
 <tile id="35" class="castle/way-on"/>
 <tile id="36" class="castle/villain"/>
 <tile id="37" class="castle/floating-villain"/>
 <tile id="38" class="castle/friend"/>
 <tile id="39" class="castle/flag-day"/>
 <tile id="40" class="castle/flag-night"/>
 <tile id="41" class="castle/swan"/>
 <tile id="42" class="castle/star"/>
 <tile id="43" class="castle/garden-gate"/>
</tileset>
