using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Which of two copies of a child's progress wins.</summary>
public sealed class ProgressionCommitTests
{
    [Theory]
    [InlineData("version", 3, 2, -1)]
    [InlineData("crowns", 5, 4, -1)]
    [InlineData("coins", 10, 12, 1)]
    [InlineData("playTime", 100, 100.00001, 0)]
    [InlineData("playTime", 100, 101, 1)]
    public void ProgressionCommit_compares_first_differing_value(string number, double here, double there, int order) =>
        Assert.Equal(order, Make(number, here).CompareTo(Make(number, there)));

    [Fact]
    public void ProgressionCommit_of_reset_profile_wins_over_crowns()
    {
        var anew = new ProgressionCommit([], new ProfileProgression { Version = 1 }, "");
        var crowned = new ProgressionCommit([], new ProfileProgression { Crowns = 9, Cards = 9 }, "");
        Assert.Equal((-1, 1), (anew.CompareTo(crowned), crowned.CompareTo(anew)));
        Assert.Equal(-1, new ProgressionCommit([], new ProfileProgression(), "").CompareTo(new Commit(new Dictionary<string, string>())));
    }

    /// <summary>A reset on day 5 has deleted 50 crowns, and 3 were found since. The other save is from a device that did not know of the reset.</summary>
    [Theory]
    [InlineData(54, 1, 6, 1)]
    [InlineData(54, 1, 5, -1)]
    [InlineData(51, 1, 6, -1)]
    [InlineData(50, 1, 900, -1)]
    [InlineData(50, 6, 7, 1)]
    public void ProgressionCommit_outlives_reset_if_more_was_found_since(int crowns, int begunOn, int changedOn, int order)
    {
        var anew = new ProgressionCommit([], new ProfileProgression { Version = 1, Crowns = 3, BegunOn = 5, ChangedOn = 9, DeletedCrowns = 50 }, "");
        var before = new ProgressionCommit([], new ProfileProgression { Crowns = crowns, BegunOn = begunOn, ChangedOn = changedOn }, "");
        Assert.Equal((order, -order), (anew.CompareTo(before), before.CompareTo(anew)));
    }

    /// <summary>A reset on day 5 has deleted 5 crowns, and one was found since. The other device had only some of the five at that time.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(-1, 1, 1, 1, 1, 5)]
    [InlineData(-1, 1, 1, 6)]
    [InlineData(1, 1, 1, 6, 7)]
    [InlineData(-1, 0, 0, 0, 0, 0)]
    public void ProgressionCommit_counts_crowns_since_reset(int order, params int[] days)
    {
        var anew = new ProgressionCommit([], new ProfileProgression { Version = 1, Crowns = 1, BegunOn = 5, ChangedOn = 9, DeletedCrowns = 5 }, "");
        var before = new ProgressionCommit([], new ProfileProgression { Crowns = days.Length > 0 ? days.Length : 7, CrownDays = [.. days], ChangedOn = 9 }, "");
        Assert.Equal(order, anew.CompareTo(before));
    }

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
            ChangedOn = 9,
            BegunOn = 10,
            GameId = "ab",
            Player = 13,
            DeletedCrowns = 11,
            CrownDays = [12],
        };
        var notes = new ProgressionCommit([], progression, "0.1.0").Metadata;
        Assert.Equal(["app_version=0.1.0", "data_generation=8", "data_format_int=1",
            """progression={"crowns":1,"cards":2,"outfits":3,"chessPieces":4,"collectables":5,"coins":6,"playTime":7.5,"version":8,"changedOn":9,"begunOn":10,"gameId":"ab","player":13,"deletedCrowns":11,"crownDays":[12]}"""],
            notes.Select(note => $"{note.Key}={note.Value}"));
    }

    private static ProgressionCommit Make(string number, double value)
    {
        var text = value.ToString(System.Globalization.CultureInfo.InvariantCulture);
        var progression = Core.FieldJsonSerializer.Untyped.Deserialize<ProfileProgression>($$"""{"collectables":2,"{{number}}":{{text}}}""")!;
        return new ProgressionCommit([], progression, "0.1.0");
    }
}
