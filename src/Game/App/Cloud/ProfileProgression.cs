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

    /// <inheritdoc cref="ProfileStatus.GameId"/>
    [Stored("gameId")] public string GameId { get; set; } = "";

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
        GameId = status.GameId,
    };

    /// <summary>
    /// Positive if this one is ahead. The first number that differs decides: resets, then crowns, and play time last. A save without a crown is always behind
    /// one with crowns, so that a reset does not delete what was found elsewhere meanwhile.
    /// </summary>
    public int CompareTo(ProfileProgression? other)
    {
        if (other is null) return 1;
        foreach (var (mine, others) in Numbers().Zip(other.Numbers()))
        {
            if (mine != others) return mine.CompareTo(others);
        }
        var least = Math.Max(PlayTimeTolerance * Math.Max(Math.Abs(PlayTime), Math.Abs(other.PlayTime)), float.Epsilon * 8);
        return Math.Abs(PlayTime - other.PlayTime) < least ? 0 : PlayTime.CompareTo(other.PlayTime);
    }

    /// <summary>Whether more was found in this save of the same game, or anything since a reset. Play time does not count.</summary>
    public bool HasFoundMoreThan(ProfileProgression other) => Version > other.Version ? Crowns + Collectables + Coins > 0 :
        Numbers().Zip(other.Numbers()).FirstOrDefault(pair => pair.First != pair.Second) is var (mine, others) && mine > others;

    /// <summary>Whether the two saves are different games, and crowns were found in both.</summary>
    public bool IsOtherGameThan(ProfileProgression other) => GameId != other.GameId && Crowns > 0 && other.Crowns > 0;

    private int[] Numbers() => [Math.Min(Crowns, 1), Version, Crowns, Cards, Outfits, ChessPieces, Collectables, Coins];
}
