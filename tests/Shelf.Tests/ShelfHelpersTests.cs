/*
 * Checks small helpers that have little to do with each other: tables, dates, steps, input,
 * collections, serializers, file storage and reflection. Each test stands alone; the nested types
 * at the end serve the reflection test.
 */
namespace Pawnhollow.Tests;

public sealed class ShelfHelpersTests
{
    [Fact]
    public void CsvTable_distinguishes_empty_from_missing_cells()
    {
        var table = new CsvTable("a;b;c\r\n\r\n1;;3\n1;2", "t.csv");
        Assert.Equal((3, 3, "", null), (table.Lines, table.Columns, table[1, 1], table[2, 2]));
        Assert.True(table.CheckEmptyCellInLine(1, 0, 1));
        Assert.False(table.CheckEmptyCellInLine(0, 0, 1, 2));
        // A missing cell is an error here, whereas an empty one gives true.
        Assert.Contains("ParsingException: t.csv (Check invisible", ErrorOf(() => table.CheckEmptyCellInLine(2, 2)));
        Assert.EndsWith("Line 5 does not exist in CSVReader created from \"t.csv\"", ErrorOf(() => table.CheckEmptyCellInLine(5, 0)));
        // A line may have fewer cells than the first one, but not more.
        Assert.Equal("Can not parse this! ZUVO ParsingException in 't.csv' with: a;b\n1;2;3", ErrorOf(() => new CsvTable("a;b\n1;2;3", "t.csv")));
        Assert.Equal((0, 0), (new CsvTable("\n", "empty").Lines, new CsvTable("", "empty").Columns));
    }

    [Fact]
    public void DateRange_includes_whole_days()
    {
        var feast = new DateRange(new DateTime(2026, 12, 24, 18, 0, 0), TimeSpan.FromDays(1));
        // The range starts on the 24th at 18:00, yet 3:00 on that day counts, since only the dates
        // are compared.
        Assert.Equal([false, true, true, false], Enumerable.Range(23, 4).Select(day => feast.IsDateInRange(new DateTime(2026, 12, day, 3, 0, 0))));
        // Steps of eight hours give 18, 2 and 10; the next would be the end itself, which is left
        // out.
        Assert.Equal([18, 2, 10], feast.GetIterator(TimeSpan.FromHours(8)).Select(moment => moment.Hour));
    }

    /// <summary>
    /// The call returns the number of whole steps of 2 and leaves the rest in the variable: 7.5
    /// gives 3 and 1.5. A negative value takes no step and stays as it is.
    /// </summary>
    [Theory]
    [InlineData(7.5f, 3, 1.5f)]
    [InlineData(1.9f, 0, 1.9f)]
    [InlineData(-3, 0, -3)]
    public void TakeSteps_leaves_rest(float value, int expected, float rest) => Assert.Equal((expected, rest), (value.TakeSteps(2), value));

    [Fact]
    public void Shortcut_needs_control_key()
    {
        using var game = new TestGame();
        game.Game.Input.KeyDown(Key.D);
        game.Step();
        Assert.False(game.Game.Input.WasPressedWithControl(Key.D));
        game.Game.Input.KeyDown(Key.RightControl);
        game.Game.Input.KeyDown(Key.S);
        game.Step();
        // D is still held but was pressed a step earlier, before the control key, so it does not
        // count.
        Assert.Equal([false, true], new[] { Key.D, Key.S }.Select(game.Game.Input.WasPressedWithControl));
    }

    [Fact]
    public void AssetCollection_rejects_duplicates()
    {
        var hats = new AssetCollection<string>("hats") { "crown" };
        Assert.Equal("Item crown is already contained by asset collection hats",
            Assert.Throws<ArgumentException>(() => hats.Add("crown")).Message);
        Assert.True(hats.Remove("crown"));
        Assert.Empty(hats);
    }

    [Fact]
    public void BsonTextSerializer_restores_serialized_data()
    {
        var bson = new BsonTextSerializer();
        var bytes = bson.Serialize(new Dictionary<string, int> { ["crowns"] = 7 });
        Assert.Equal(7, bson.Deserialize<Dictionary<string, int>>(bytes)!["crowns"]);
        // Truncated data must surface as the project's own exception.
        Assert.Throws<UnreadableDataException>(() => bson.Deserialize<Dictionary<string, int>>(bytes[..5]));
    }

    [Fact]
    public void StreamingFileStorer_restores_object_from_backup()
    {
        using var game = new TestGame();
        var storer = new StreamingFileStorer(new JsonTextSerializer(new StoredTypes(), game.Game.Log), game.Game.Data, "hats.json", game.Game.Log);
        Assert.Throws<FileNotFoundException>(storer.LoadObject<Dictionary<string, int>>);
        storer.SaveObject(new Dictionary<string, int> { ["crowns"] = 7 });
        // The data must be on disk before the file is overwritten with broken JSON, or there would
        // be no backup to read.
        Assert.True(game.Game.Data.Flush());
        File.WriteAllText(game.Game.Data.PathOf("hats.json"), "{\"crowns\":");
        Assert.Equal(7, storer.LoadObject<Dictionary<string, int>>()["crowns"]);
    }

    [Fact]
    public void ReflectionUtils_finds_types_by_interface_or_base_class()
    {
        var here = typeof(ShelfHelpersTests).Assembly;
        // The open generic type matches through Base<int>, and also indirectly and for abstract
        // classes; Base itself is not listed.
        Assert.Equal([typeof(Middle), typeof(Deep)], ReflectionUtils.GetAllTypesExtendingGeneric([here], typeof(Base<>)));
        // The whole test assembly is searched, so another class there that implements ICloneable
        // would break this line.
        Assert.Equal([typeof(Deep)], ReflectionUtils.GetAllTypesImplementing([here], typeof(ICloneable)));
        Assert.Throws<ArgumentException>("requiredInterface", () => ReflectionUtils.GetAllTypesImplementing([], typeof(Deep)));
    }

    private static string ErrorOf(Func<object?> reading) => Assert.Throws<ParsingException>(reading).Message;

    private class Base<T>;

    private abstract class Middle : Base<int>;

    private sealed class Deep : Middle, ICloneable
    {
        public object Clone() => this;
    }
}
