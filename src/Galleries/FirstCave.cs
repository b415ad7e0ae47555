namespace Pawnhollow.Galleries;

/// <summary>A gate on the beach leads into a cave with a second exit. Loaded from a Tiled map, as a designer would draw it.</summary>
public sealed class FirstCave() : BoardScene(BoardMapReader.Read(TiledMap.Parse("first-cave.tmx", Map)))
{
    private const string Map = """
        <map orientation="orthogonal" width="18" height="3" tilewidth="80" tileheight="72">
          <tileset firstgid="1" name="ground"><tile id="0" class="beach/sand"/><tile id="1" class="castle/stone"/></tileset>
          <group name="Beach" class="Board"><properties><property name="rules" value="World"/></properties>
            <layer name="Ground"><data encoding="csv">1,1,1,0,1,1,1,0,0,0,0,0,0,0,0,0,0,0,
        1,1,1,0,1,1,1,0,0,0,0,0,0,0,0,0,0,0,
        1,1,1,0,1,1,1,0,0,0,0,0,0,0,0,0,0,0</data></layer>
            <objectgroup name="Pieces">
              <object id="1" class="Leader" x="0" y="72" width="80" height="72"/>
              <object id="2" class="beach/passage" x="160" y="0" width="80" height="72">
                <properties><property name="to" type="object" value="4"/></properties></object>
              <object id="3" class="beach/passage" x="320" y="0" width="80" height="72">
                <properties><property name="to" type="object" value="5"/></properties></object>
            </objectgroup>
          </group>
          <group name="Cave" class="Board">
            <properties><property name="rules" value="World"/><property name="interior" value="true"/></properties>
            <layer name="Ground"><data encoding="csv">0,0,0,0,0,0,0,0,0,0,0,0,2,2,2,2,2,2,
        0,0,0,0,0,0,0,0,0,0,0,0,2,2,2,2,2,2,
        0,0,0,0,0,0,0,0,0,0,0,0,0,2,2,2,2,0</data></layer>
            <objectgroup name="Pieces">
              <object id="4" class="beach/passage" x="960" y="0" width="80" height="72">
                <properties><property name="to" type="object" value="2"/></properties></object>
              <object id="5" class="beach/passage" x="1360" y="0" width="80" height="72">
                <properties><property name="to" type="object" value="3"/></properties></object>
            </objectgroup>
          </group>
        </map>
        """;
}
