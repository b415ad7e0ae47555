/*
 * Paints a tile and some neighbours on a board, lets the game choose the pictures, and compares
 * picture, rotation and mirroring with the expected ones. Most tests go through Paint, which
 * builds a one-layer board around the default cell and returns its tile map; Check adds the usual
 * comparison. Pictures makes numbered names, so a picture has the same name in a short list as in
 * a long one, and an index is enough to identify it. The test of light and dark cells reads a
 * whole map instead, because it needs nested boards.
 */
namespace Pawnhollow.Tests;

/// <summary>Tiles choose their pictures by their neighbours.</summary>
public sealed class TileTests
{
    /// <summary>Each case: the neighbours that have the same tile, the expected picture, and its rotation in degrees.</summary>
    [Theory]
    [InlineData("", 0, 0)]
    [InlineData("up-right down-left", 0, 0)]
    [InlineData("up up-right right", 3, 0)]
    [InlineData("right down-right down", 3, -90)]
    [InlineData("left", 1, -270)]
    [InlineData("up right down left up-right down-left", 12, 0)]
    [InlineData("up right down left up-left down-right", 12, -90)]
    [InlineData("up up-right right down-right down down-left left up-left", 14, 0)]
    public void BoardTerrainTile_picture_matches_its_neighbours(string neighbours, int picture, int turn) =>
        Check(new BoardTerrainTile("Terrain", Pictures(15)), neighbours, picture, turn);

    /// <summary>
    /// Only the four sides matter here, so "up up-right" gives the same straight picture as a pipe
    /// that goes up and down. Negative turns are clockwise: picture 3 connects left, up and right,
    /// and at -90 it connects up, right and down.
    /// </summary>
    [Theory]
    [InlineData("left right", 2, -90)]
    [InlineData("up right down", 3, -90)]
    [InlineData("down left", 1, 0)]
    [InlineData("up up-right", 2, 0)]
    public void BoardPipelineTile_picture_connects_adjacent_sides(string neighbours, int picture, int turn) =>
        Check(new BoardPipelineTile("Pipe", Pictures(5)), neighbours, picture, turn);

    /// <summary>
    /// A pattern lists the upper row, then the left and right cells, then the lower row. "+" needs
    /// the same tile, "-" needs a cell without it, and "." accepts both. For "right", the first
    /// rule matches after a clockwise quarter turn. For "up down" it fails in every rotation,
    /// because the opposite side is filled, so the second rule applies. With four neighbours
    /// neither matches, and the default picture 2 remains.
    /// </summary>
    [Theory]
    [InlineData("up", 0, 0)]
    [InlineData("right", 0, -90)]
    [InlineData("up down", 1, 0)]
    [InlineData("left right up down", 2, 0)]
    public void BoardRuleTile_uses_first_matching_rule_even_if_rotated(string neighbours, int picture, int turn) => Check(new BoardRuleTile("Rules",
        new TilingRule(".+. -- .-.", Pictures(1)) { Transform = TilingRule.TransformMode.Rotated },
        new TilingRule(".+. -- .+.", Pictures(2)[1]))
    { DefaultPicture = Pictures(3)[2] }, neighbours, picture, turn);

    /// <summary>
    /// The rule wants a tile on the left and none on the right. A tile only on the right matches
    /// its mirror image, so picture 0 is shown mirrored. Tiles on both sides match neither form and
    /// give the default picture, which is not mirrored.
    /// </summary>
    [Theory]
    [InlineData("left", 0, false)]
    [InlineData("right", 0, true)]
    [InlineData("left right", 2, false)]
    public void TilingRule_can_match_mirrored_neighbours(string neighbours, int picture, bool mirrored)
    {
        using var game = new TestGame();
        var rule = new TilingRule("... +- ...", Pictures(1)) { Transform = TilingRule.TransformMode.MirrorX };
        var tile = new BoardRuleTile("Rules", rule) { DefaultPicture = Pictures(3)[2] };
        var seen = Paint(game, tile, neighbours)[default]!;
        Assert.Equal((Pictures(15)[picture], mirrored, 0f), (seen.Picture.Name, seen.MirroredX, seen.Turn));
    }

    /// <summary>An animated picture takes precedence over the still one of the first matching rule.</summary>
    [Fact]
    public void BoardRuleTile_prefers_animation_to_still_picture()
    {
        using var game = new TestGame();
        // Both rules match any neighbours, so only the precedence of the animation decides. The
        // still picture is number 0 and the animation has numbers 1 to 3, so the still one would
        // be noticed in any frame.
        var map = Paint(game, new BoardRuleTile("Rules", new TilingRule("... .. ...", Pictures(1)),
            new TilingRule("... .. ...", Pictures(4)[1..]) { Output = TilingRule.PictureSelection.Animation, AnimationSpeed = 4 }), "");
        var seen = new List<string>();
        for (var frame = 0; frame < 50; frame++)
        {
            var name = map[default]!.Picture.Name;
            // Only changes are recorded. The expected list is 1, 2, 3 and 1 again, so the 50
            // frames must cover three changes but not a fourth.
            if (seen.Count == 0 || seen[^1] != name) seen.Add(name);
            game.Step();
        }
        Assert.Equal([.. Pictures(4)[1..], Pictures(4)[1]], seen);
    }

    /// <summary>Randomness depends on the cell: it gives the same result every time, and another one elsewhere.</summary>
    [Fact]
    public void Random_tile_picture_depends_only_on_cell()
    {
        // All eight neighbours are painted, so nine cells are compared, including the middle one.
        const string Field = "left right up down up-left up-right down-left down-right";
        BoardTile[] tiles =
        [
            new BoardRandomTile("Random", Pictures(4)),
            new BoardRuleTile("Rules", new TilingRule("... .. ...", Pictures(4))
            {
                Output = TilingRule.PictureSelection.Random, NoiseScale = 0.7f, RandomTransform = TilingRule.TransformMode.Rotated,
            }),
        ];
        foreach (var tile in tiles)
        {
            var (once, again) = (Looks(tile), Looks(tile));
            Assert.Equal(once, again);
            // At least two different looks show that the choice varies between cells, and nine
            // cells cannot have more than nine. The rotation is part of a look, so the rule tile
            // may vary by turn as well as by picture.
            Assert.InRange(once.Distinct().Count(), 2, 9);
        }
        using var game = new TestGame();
        // A random tile without pictures leaves its cell empty instead of failing.
        Assert.Null(Paint(game, new BoardRandomTile("Nothing"), "")[default]);

        static string[] Looks(BoardTile tile)
        {
            using var game = new TestGame();
            // Each call paints the same tile object in a new game, so equal results cannot come
            // from a shared map. The cells are sorted because the two lists are compared by
            // position.
            var map = Paint(game, tile, Field);
            return [.. map.Cells.OrderBy(cell => (cell.X, cell.Y)).Select(cell => $"{map[cell]!.Picture.Name} {map[cell]!.Turn}")];
        }
    }

    /// <summary>Adjacent boards continue the pattern of light and dark cells, unless one of them inverts it.</summary>
    [Theory]
    [InlineData(false, "light dark light dark")]
    [InlineData(true, "light dark dark light")]
    public void BoardCellTile_alternates_light_and_dark_across_boards(bool negative, string expected)
    {
        using var game = new TestGame();
        foreach (var name in (string[])["sand", "hidden"])
            game.Game.Content.Add<BoardTile>(name, new BoardCellTile(name, ["beach/tiles#sand-light-1"], ["beach/tiles#sand-dark-1"]));
        // The outer board has ground in columns 0 and 1, and the nested one in columns 2 and 3.
        // Tile 2 is the "hidden" class, since numbers start at firstgid 1, and 0 leaves a cell
        // empty.
        var map = TiledMap.Parse("one.tmx", $"""
            <map orientation="orthogonal" width="4" height="1" tilewidth="80" tileheight="72">
              <tileset firstgid="1" name="beach"><tile id="0" class="sand"/><tile id="1" class="hidden"/></tileset>
              <group name="Beach" class="Board"><layer name="Ground"><data encoding="csv">1,1,0,0</data></layer>
                <layer name="Secret" visible="0"><data encoding="csv">2,2,0,0</data></layer>
                <group name="Hill" class="Board"><properties><property name="negativeGround" value="{(negative ? "true" : "false")}"/></properties>
                  <layer name="Ground"><data encoding="csv">0,0,1,1</data></layer></group></group>
            </map>
            """);
        game.Add(BoardBuilder.Build(game.Game.Content, BoardMapReader.Read(map)).Single());
        var maps = game.Game.Scenes.PersistentScene.All<BoardLayerRenderer>().Select(layer => layer.Map).Where(tiles => tiles.Count > 0).ToArray();
        // The secret layer covers columns 0 and 1 again. Without the filter on enabled maps, its
        // squares would be added to the four expected ones. It is still built, which is why three
        // maps are counted at the end.
        var seen = maps.Where(tiles => tiles.Enabled)
            .SelectMany(tiles => tiles.Cells.Select(cell => (cell.X, tiles[cell]!.Picture.Name))).Order();
        // The second part of a name such as "sand-light-1" is the shade.
        Assert.Equal(expected, string.Join(' ', seen.Select(square => square.Name.Split('-')[1])));
        Assert.Equal(3, maps.Length);
    }

    private static string[] Pictures(int count) =>
        [.. Enumerable.Range(0, count).Select(number => $"beach/tiles#path-{Convert.ToString(number, 2).PadLeft(4, '0')}")];

    private static void Check(BoardTile tile, string neighbours, int picture, int turn)
    {
        using var game = new TestGame();
        var seen = Paint(game, tile, neighbours)[default]!;
        Assert.Equal((Pictures(15)[picture], turn), (seen.Picture.Name, (int)seen.Turn));
    }

    /// <summary>Paints a cell in the middle, and the given neighbours with the same tile.</summary>
    private static TileMap Paint(TestGame game, BoardTile tile, string neighbours)
    {
        game.Game.Content.Add(tile.Name, tile);
        // "up" is +1 in Y and "left" is -1 in X, so "up-left" becomes (-1, 1). A name without a
        // direction on one axis gets 0 there.
        var cells = neighbours.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => new Cell(
            name.Contains("left") ? -1 : name.Contains("right") ? 1 : 0, name.Contains("up") ? 1 : name.Contains("down") ? -1 : 0));
        var none = new MapProperties("", new Dictionary<string, string>());
        // The default cell (0, 0) is the middle one that the tests look at. Naming a neighbour
        // twice would throw here, because the keys must be unique.
        var painted = cells.Append(default).ToDictionary(cell => cell, _ => new MapTile(tile.Name, none));
        var definition = new BoardDefinition("Board") { Layers = [new MapTileLayer("Ground", "", true, none, painted)], Navigation = painted.Keys };
        game.Add(BoardBuilder.Build(game.Game.Content, definition)[0]);
        game.Step();
        return game.Game.Scenes.PersistentScene.Find<BoardRenderer>()!.GetLayerRenderer("Ground")!.Map;
    }
}
