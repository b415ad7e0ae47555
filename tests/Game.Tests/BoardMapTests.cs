namespace Pawnhollow.Tests;

public sealed class BoardMapTests
{
    private const string Map = """
        <map orientation="orthogonal" width="4" height="2" tilewidth="80" tileheight="72">
          <tileset firstgid="1" name="beach"><tile id="1" class="Sea"><properties><property name="walkable" value="false"/></properties></tile></tileset>
          <group name="Chapter">
            <group name="Beach" class="Board"><properties><property name="rules" value="leader"/></properties>
              <layer name="Ground"><data encoding="csv">1,1,2,0,
        1,2,1,0</data></layer>
              <objectgroup name="Pieces">
                <object id="7" class="Crab" x="0" y="0" width="80" height="72">
                  <properties><property name="path" type="object" value="8"/><property name="senses" type="object" value="9"/><property name="cave" value="Cave"/></properties></object>
                <object id="8" x="40" y="36"><polyline points="0,0 80,0 0,72 0,0"/></object>
                <object id="9" x="0" y="72" width="160" height="72"/>
              </objectgroup>
              <group name="Cave" class="Board"><properties><property name="navigable" value="false"/><property name="interior" value="true"/></properties>
                <layer name="Ground"><data encoding="csv">0,0,0,1,0,0,0,1</data></layer>
                <layer name="Navigation" visible="0"><data encoding="csv">0,0,0,0,0,0,0,1</data></layer>
              </group>
            </group>
          </group>
        </map>
        """;

    [Fact]
    public void BoardMapReader_reads_boards_cells_and_objects()
    {
        var beach = Assert.Single(BoardMapReader.Read(TiledMap.Parse("one.tmx", Map)));
        Assert.Equal(("Beach", "leader"), (beach.Name, beach.Rules));
        Assert.Equal("0,1 1,1 0,0 2,0", string.Join(' ', beach.Navigation));
        var crab = Assert.Single(beach.Objects);
        Assert.Equal(("Crab", "0,1", "1,1 0,0 0,1", "0,0 1,0"),
            (crab.Template, crab.Cell.ToString(), string.Join(' ', crab.Waypoints), string.Join(' ', crab.SensorCells)));
        var cave = Assert.Single(beach.SubBoards);
        Assert.True(cave is { Interior: true, Navigable: false, Layers.Count: 1 });
        Assert.Equal(new Cell(3, 0), Assert.Single(cave.Navigation));
    }

    [Fact]
    public void Map_object_can_link_to_board_but_not_to_rectangle()
    {
        using var game = new TestGame();
        var found = new List<string>();
        game.Game.Content.Add<ObjectTemplate>("Crab", placementContext =>
        {
            placementContext.LinkBoard("cave", board => found.Add(board.GameObject.Name));
            placementContext.Link("senses", gameObject => found.Add(gameObject.Name));
            found.Add(placementContext.StoredName);
            return new GameObject("Crab");
        });
        game.Game.Content.Add<RulesTemplate>("leader", _ => new GameObject("Rules"));
        game.Game.Content.Add("Sea", new BoardTile("Sea"));
        var beach = Build(game, Map);
        Assert.Equal(["one/7", "Cave"], found);
        // Object 9 is a rectangle, which does not become a game object.
        Assert.Contains("\"senses\" points to object 9", Assert.Single(game.Failures));
        Assert.Null(beach.Descendant("Crab"));
    }

    [Theory]
    [InlineData("\"Crab\"", "\"Crap\"", "one.tmx, layer Chapter/Beach/Pieces, object 7, Crap", "There is no ObjectTemplate \"Crap\"")]
    [InlineData("type=\"object\" value=\"8\"", "type=\"object\" value=\"80\"", "object 7, Crab", "\"path\" points to object 80")]
    [InlineData("value=\"8\"", "value=\"the line\"", "object 7, Crab", "\"path\" is \"the line\"")]
    [InlineData("value=\"Cave\"", "value=\"Kave\"", "object 7, Crab", "\"cave\" names the board Kave")]
    [InlineData("value=\"Cave\"", "value=\"Beach\"", "object 7, Crab", "Beach is no cave")]
    [InlineData("value=\"leader\"", "value=\"laeder\"", "one, layer Beach: the rules", "There is no RulesTemplate \"laeder\"")]
    [InlineData("name=\"navigable\" value=\"false\"", "name=\"edge\" value=\"cliffs\"", "one, layer Cave", "it can be shore, cliff, front")]
    [InlineData("<object id=\"9\"", "<object id=\"7\" class=\"Crab\"/><object id=\"9\"", "object 7, Crab", "Another object has the number 7")]
    [InlineData("class=\"Sea\"", "class=\"See\"", "one, layer Beach/Ground: the ground See, first at 2,1", "There is no BoardTile \"See\"")]
    public void Invalid_map_entry_is_logged_and_shown_as_missing(string from, string to, string place, string why)
    {
        using var game = new TestGame();
        game.Game.Content.Add("Sea", new BoardTile("Sea"));
        game.Game.Content.Add<RulesTemplate>("leader", _ => new GameObject("Rules"));
        game.Game.Content.Add<ObjectTemplate>("Crab", placementContext =>
        {
            placementContext.LinkBoard("cave", board =>
            {
                if (!board.Interior) throw new ArgumentException($"{board.GameObject.Name} is no cave.");
            });
            return new GameObject("Crab", new BoardPiece());
        });
        Assert.Single(Build(game, Map).Get<Board>().Pieces);
        Assert.Empty(game.Failures);
        var beach = Build(game, Map.Replace(from, to));
        var failure = Assert.Single(game.Failures);
        Assert.Contains(place, failure);
        Assert.Contains(why, failure);
        Assert.NotNull(beach.Descendant("Missing"));
        // Everything else was built.
        var isCrabThere = !place.Contains("object 7") || why.StartsWith("Another");
        Assert.Equal(isCrabThere ? 1 : 0, beach.Get<Board>().Pieces.Count);
        Assert.Equal("Cave", Assert.Single(beach.Get<Board>().SubBoards).GameObject.Name);
    }

    private static GameObject Build(TestGame game, string map) =>
        game.Add(BoardBuilder.Build(game.Game.Content, BoardMapReader.Read(TiledMap.Parse("one.tmx", map))).Single());
}
