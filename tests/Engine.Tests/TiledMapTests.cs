using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class TiledMapTests
{
    private const string Map = """
        <map version="1.10" orientation="orthogonal" width="3" height="2" tilewidth="80" tileheight="72" infinite="0">
          <tileset firstgid="1" name="beach"><tile id="1" type="Rock"><properties><property name="hard" type="bool" value="true"/></properties></tile></tileset>
          <group id="1" name="Pool" class="Board">
            <properties><property name="rules" value="leader"/></properties>
            <layer id="2" name="Ground" width="3" height="2"><data encoding="csv">1,0,2147483650,
        0,0,1</data></layer>
            <objectgroup id="3" name="Things">
              <object id="7" name="door" class="Door" x="80" y="72" width="80" height="72"><properties>
                <property name="price" value="3 coins"/><property name="opens" type="object" value="8"/></properties></object>
              <object id="8" x="40" y="36"><polyline points="0,0 80,72"/></object>
            </objectgroup>
          </group>
        </map>
        """;

    [Fact]
    public void TiledMap_reads_layers_in_world_units()
    {
        var pool = Assert.IsType<MapLayerGroup>(Assert.Single(TiledMap.Parse("beach.tmx", Map).Layers));
        Assert.Equal(("Board", "leader"), (pool.Class, pool.Properties.Text("rules")));
        var ground = Assert.IsType<MapTileLayer>(pool.Layers[0]).Cells;
        Assert.Equal([new Cell(0, 1), new Cell(2, 1), new Cell(2, 0)], ground.Keys);
        var rock = ground[new Cell(2, 1)];
        Assert.True(rock is { Class: "Rock" } && rock.Properties.Flag("hard"));
        var things = Assert.IsType<MapObjectLayer>(pool.Layers[1]).Objects;
        Assert.Equal((new Cell(1, 0), 8), (things[0].Cell, things[0].Properties.Object("opens")));
        Assert.Equal([new Cell(1, 0)], things[0].Cells);
        Assert.True(Vector2.Distance(new(0.5f, 1.35f), things[1].Points[0]) < 0.001
            && Vector2.Distance(new(1.5f, 0.45f), things[1].Points[1]) < 0.001);
    }

    [Theory]
    [InlineData("<map", "beach.tmx is not a valid map")]
    [InlineData("<maap/>", "<maap>")]
    [InlineData("infinite=\"0\"|infinite=\"1\"", "infinite")]
    [InlineData("1,0,2147483650|1,x,2", "layer Pool/Ground: tile 1,0 is \"x\"")]
    [InlineData("1,0,2147483650,|1,", "has 4 tiles, but 3 x 2 were expected")]
    [InlineData("0,0 80,72|0,0 80", "Pool/Things, object 8: \"80\" is not a point")]
    public void MapException_names_place_of_error_in_map(string change, string expected)
    {
        var text = change.Split('|') is [var from, var to] ? Map.Replace(from, to) : change;
        Assert.Contains(expected, Assert.Throws<MapException>(() => TiledMap.Parse("maps/beach.tmx", text)).Message);
    }
}
