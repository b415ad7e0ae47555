/*
 * Compares pairs of commits and checks the metadata that describes one. A result of -1 means that
 * the commit on which CompareTo is called wins, 1 that the other does, and 0 that neither is
 * ahead. Most cases differ in a single number, which Make sets by its JSON name.
 */
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Which of two copies of a child's progress wins.</summary>
public sealed class ProgressionCommitTests
{
    /// <summary>
    /// More of a number wins, but a play time that differs by only 0.00001 counts as equal.
    /// </summary>
    [Theory]
    [InlineData("version", 3, 2, -1)]
    [InlineData("crowns", 5, 4, -1)]
    [InlineData("coins", 10, 12, 1)]
    [InlineData("playTime", 100, 100.00001, 0)]
    [InlineData("playTime", 100, 101, 1)]
    public void ProgressionCommit_compares_first_differing_value(string number, double here, double there, int order) =>
        Assert.Equal(order, Make(number, here).CompareTo(Make(number, there)));

    /// <summary>The other device did not know of the reset.</summary>
    [Theory]
    [InlineData(0, 0, -1)]
    [InlineData(0, 1, 1)]
    [InlineData(2, 3, -1)]
    public void ProgressionCommit_of_reset_profile_wins_unless_only_other_has_crowns(int anew, int before, int order)
    {
        // The version marks the reset. It outweighs 9 cards and even 3 crowns against 2, but not a
        // single crown against none. Comparing both ways ensures that two devices choose the same
        // winner.
        var one = new ProgressionCommit([], new ProfileProgression { Version = 1, Crowns = anew }, "");
        var other = new ProgressionCommit([], new ProfileProgression { Crowns = before, Cards = 9 }, "");
        Assert.Equal((order, -order), (one.CompareTo(other), other.CompareTo(one)));
    }

    [Fact]
    public void ProgressionCommit_wins_over_save_without_metadata() =>
        Assert.Equal(-1, new ProgressionCommit([], new ProfileProgression(), "").CompareTo(new Commit(new Dictionary<string, string>())));

    /// <summary>Other devices read this metadata, so its keys must not change.</summary>
    [Fact]
    public void ProgressionCommit_metadata_describes_progress()
    {
        var progression = new ProfileProgression
        {
            Crowns = 1,
            Cards = 2,
            Outfits = 3,
            ChessPieces = 4,
            Collectables = 5,
            Coins = 6,
            PlayTime = 7.5f,
            Version = 8,
            GameId = "ab",
        };
        // The order of the entries is checked too. The version appears twice, as data_generation
        // and inside the progression.
        var notes = new ProgressionCommit([], progression, "0.1.0").Metadata;
        Assert.Equal(["app_version=0.1.0", "data_generation=8", "data_format_int=1",
            """progression={"crowns":1,"cards":2,"outfits":3,"chessPieces":4,"collectables":5,"coins":6,"playTime":7.5,"version":8,"gameId":"ab"}"""],
            notes.Select(note => $"{note.Key}={note.Value}"));
    }

    private static ProgressionCommit Make(string number, double value)
    {
        // A decimal comma from the system's culture would break the JSON below. The equal
        // collectables on both sides leave the named number as the only difference.
        var text = value.ToString(System.Globalization.CultureInfo.InvariantCulture);
        var progression = Core.FieldJsonSerializer.Untyped.Deserialize<ProfileProgression>($$"""{"collectables":2,"{{number}}":{{text}}}""")!;
        return new ProgressionCommit([], progression, "0.1.0");
    }
}
