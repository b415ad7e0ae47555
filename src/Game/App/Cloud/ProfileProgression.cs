namespace Pawnhollow;

/// <summary>How far a child has come, in the few numbers by which two copies of its progress are compared.</summary>
public sealed class ProfileProgression : IComparable<ProfileProgression>
{
    /// <summary>Two times of play that differ by less than this share are the same.</summary>
    private const float Likeness = 1e-6f;

    [Stored("crowns")] public int Crowns { get; set; }

    [Stored("cards")] public int Cards { get; set; }

    [Stored("outfits")] public int Outfits { get; set; }

    [Stored("chessPieces")] public int ChessPieces { get; set; }

    [Stored("collectables")] public int Collectables { get; set; }

    [Stored("coins")] public int Coins { get; set; }

    /// <summary>In seconds.</summary>
    [Stored("playTime")] public float PlayTime { get; set; }

    [Stored("version")] public int Version { get; set; }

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
    };

    /// <summary>Positive when this child has come further. The first number that differs decides.</summary>
    public int CompareTo(ProfileProgression? other)
    {
        if (other is null) return 1;
        foreach (var (mine, others) in Numbers().Zip(other.Numbers()))
        {
            if (mine != others) return mine.CompareTo(others);
        }
        var least = Math.Max(Likeness * Math.Max(Math.Abs(PlayTime), Math.Abs(other.PlayTime)), float.Epsilon * 8);
        return Math.Abs(PlayTime - other.PlayTime) < least ? 0 : PlayTime.CompareTo(other.PlayTime);
    }

    private int[] Numbers() => [Version, Crowns, Cards, Outfits, ChessPieces, Collectables, Coins];
}
