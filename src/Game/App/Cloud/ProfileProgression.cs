namespace Pawnhollow;

/// <summary>The numbers of a save that decide which of two saves is ahead.</summary>
public sealed class ProfileProgression : IComparable<ProfileProgression>
{
    /// <summary>Relative difference below which two play times count as equal.</summary>
    private const float PlayTimeTolerance = 1e-6f;

    [Stored("crowns")] public int Crowns { get; set; }

    [Stored("cards")] public int Cards { get; set; }

    [Stored("outfits")] public int Outfits { get; set; }

    [Stored("chessPieces")] public int ChessPieces { get; set; }

    [Stored("collectables")] public int Collectables { get; set; }

    [Stored("coins")] public int Coins { get; set; }

    /// <summary>In seconds.</summary>
    [Stored("playTime")] public float PlayTime { get; set; }

    [Stored("version")] public int Version { get; set; }

    /// <inheritdoc cref="ProfileStatus.ChangedOn"/>
    [Stored("changedOn")] public int ChangedOn { get; set; }

    /// <inheritdoc cref="ProfileStatus.ResetOn"/>
    [Stored("resetOn")] public int ResetOn { get; set; }

    public static ProfileProgression Of(IReadOnlyProfileStatus status) => new()
    {
        Crowns = status.Crowns,
        Cards = status.Cards,
        Outfits = status.Outfits,
        ChessPieces = status.ChessPieces,
        Collectables = status.Collectables,
        Coins = status.Coins,
        PlayTime = status.PlayTime,
        Version = status.Version,
        ChangedOn = status.ChangedOn,
        ResetOn = status.ResetOn,
    };

    /// <summary>
    /// Returns whether the other one was reset before this one was last played. A reset deletes only what was there on that day: the device of
    /// this one did not know of it.
    /// </summary>
    public bool HasOutlivedResetOf(ProfileProgression other) => Version < other.Version && other.ResetOn > 0 && ChangedOn > other.ResetOn;

    /// <summary>Positive if this one is ahead. The first number that differs decides; play time comes last.</summary>
    public int CompareTo(ProfileProgression? other)
    {
        if (other is null) return 1;
        if (Version != other.Version && !HasOutlivedResetOf(other) && !other.HasOutlivedResetOf(this)) return Version.CompareTo(other.Version);
        foreach (var (mine, others) in Numbers().Zip(other.Numbers()))
        {
            if (mine != others) return mine.CompareTo(others);
        }
        var least = Math.Max(PlayTimeTolerance * Math.Max(Math.Abs(PlayTime), Math.Abs(other.PlayTime)), float.Epsilon * 8);
        return Math.Abs(PlayTime - other.PlayTime) < least ? 0 : PlayTime.CompareTo(other.PlayTime);
    }

    private int[] Numbers() => [Crowns, Cards, Outfits, ChessPieces, Collectables, Coins];
}
