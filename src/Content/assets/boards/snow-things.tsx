<?xml version="1.0" encoding="UTF-8"?>
<tileset version="1.10" tiledversion="1.10.2" name="Snow, things" tilewidth="80" tileheight="72" tilecount="32" columns="8">
 <image source="snow-things.png" width="640" height="288"/>
 <tile id="0" class="Leader"/>
 <tile id="1" class="items/coin"/>
 <tile id="2" class="snow/ice"/>
 <tile id="3" class="snow/sledge"/>
 <tile id="4" class="snow/sledge-run"/>
 <tile id="5" class="snow/icicles"/>
 <tile id="6" class="snow/penguin"/>
 <tile id="7" class="items/mitten"/>
 <tile id="8" class="shop"/>
 <tile id="9" class="shop/entry"/>
 <tile id="10" class="snow/jail"/>
 <tile id="11" class="snow/price-mitten"/>
 <tile id="12" class="snow/warm-wish"/>
 <tile id="13" class="snow/seal"/>
 <tile id="14" class="snow/snowman"/>
 <tile id="15" class="snow/igloo"/>
 <tile id="16" class="snow/passage"/>
 <tile id="17" class="snow/way-on"/>
 <tile id="18" class="Calling piece"/>
 <tile id="19" class="items/card-bishop"/>
 <tile id="20" class="snow/night-bishop"/>
 <tile id="21" class="black k"/>
 <tile id="22" class="black b"/>
 <tile id="23" class="white k"/>
 <tile id="24" class="white p"/>
 <tile id="25" class="Crown"/>
 <tile id="26" class="snow/adrift"/>
 <tile id="27" class="snow/lantern"/>
 <tile id="28" class="snow/flag-day"/>
 <tile id="29" class="snow/flag-night"/>
 <tile id="30" class="snow/floe"/>
 <tile id="31" class="snow/last-gate"/>
</tileset>
