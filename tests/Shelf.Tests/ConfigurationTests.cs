namespace Pawnhollow.Tests;

public sealed class ConfigurationTests
{
    [Fact]
    public void Configurations_fills_properties_from_table_columns()
    {
        var pieces = Configurations.Read<Piece>("Name,Speed;Side;\nknight,3.5;Night\npawn,,\n");
        Assert.Equal([("knight", 3.5f, Side.Night), ("pawn", 1f, Side.Day)], pieces.Select(piece => (piece.Name, piece.Speed, piece.Side)));
        var nameless = Assert.Single(Configurations.Read<Piece>("Name;;Speed;\n;x;2;"));
        Assert.Equal(("", 2), (nameless.Name, nameless.Speed));
        Assert.Equal(2, Assert.Single(Configurations.Read<Piece>("rook;2;", ["Name", "Speed"])).Speed);
        Assert.Contains("1 values for Name, Speed", Assert.Throws<ParsingException>(() => Configurations.Read<Piece>("rook", ["Name", "Speed"])).Message);
        Assert.Contains("Property Size does not exist", Assert.Throws<FormatException>(() => Configurations.Read<Piece>("Size\n1")).Message);
    }

    [Fact]
    public void Config_properties_are_set_read_and_merged_by_name()
    {
        var knight = new Piece { Name = "knight" }.SetAttributes("Speed", "2.5", 7, "no name", "Side", Side.Night);
        Assert.Equal([2.5f, Side.Night, null], knight.GetAttributes("Speed", "Side", "Size"));
        Assert.Equal((2.5f, 0), (knight.GetAttribute<float>("Speed"), knight.GetAttribute<int>("Speed")));
        Assert.Equal(2.5f, knight.SetAttributes("Speed").Speed);
        Assert.All([("Speed", "fast"), ("Side", "1")], wrong => Assert.Equal(
            $"Property {wrong.Item1} does not accept {wrong.Item2} as a value in config of type Piece",
            Assert.Throws<FormatException>(() => knight.SetAttribute(wrong.Item1, wrong.Item2)).Message));
        var pawn = new Piece { Name = "pawn" }.Merge(knight, "Speed");
        Assert.Equal(("pawn", 2.5f, Side.Day), (pawn.Name, pawn.Speed, pawn.Side));
    }

    private enum Side
    {
        Day,
        Night,
    }

    private sealed class Piece : IConfig
    {
        public string Name { get; set; } = "";

        public float Speed { get; set; } = 1;

        public Side Side { get; set; }
    }
}
