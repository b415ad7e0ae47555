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

    /// <inheritdoc cref="ProfileStatus.BegunOn"/>
    [Stored("begunOn")] public int BegunOn { get; set; }

    /// <inheritdoc cref="ProfileStatus.GameId"/>
    [Stored("gameId")] public string GameId { get; set; } = "";

    /// <inheritdoc cref="ProfileStatus.Player"/>
    [Stored("player")] public int Player { get; set; }

    /// <summary>
    /// Whether <see cref="Player"/> tells which child plays: a crown was found, or a parent has reset the game. Before that, any sibling may have
    /// tried it.
    /// </summary>
    public bool HasKnownPlayer => Crowns > 0 || Version > 0;

    /// <inheritdoc cref="ProfileStatus.DeletedCrowns"/>
    [Stored("deletedCrowns")] public int DeletedCrowns { get; set; }

    /// <inheritdoc cref="ProfileStatus.CrownDays"/>
    [Stored("crownDays")] public List<int> CrownDays { get; set; } = [];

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
        BegunOn = status.BegunOn,
        GameId = status.GameId,
        Player = status.Player,
        DeletedCrowns = status.DeletedCrowns,
        CrownDays = status.CrownDays,
    };

    /// <summary>
    /// Returns whether this save wins although the other one was reset: since then, more crowns were found in this one. A single crown on a
    /// device that did not know of the reset is not enough, because it would bring back all that was deleted.
    /// </summary>
    public bool HasOutlivedResetOf(ProfileProgression other)
    {
        if (Version >= other.Version || other.BegunOn == 0 || ChangedOn <= other.BegunOn) return false;
        if (CrownDays.Count > 0) return CrownDays.Count(day => day > other.BegunOn) > other.Crowns;
        // An older version has written this save. If it was begun after the reset, on a new device, all its crowns are new.
        var deleted = BegunOn > other.BegunOn ? 0 : other.DeletedCrowns;
        return Crowns - deleted > other.Crowns;
    }

    /// <summary>Returns whether a crown was found in this save on a later day than the reset of the other one.</summary>
    public bool HasCrownSinceResetOf(ProfileProgression other) =>
        Version < other.Version && other.BegunOn > 0 && CrownDays.Exists(day => day > other.BegunOn);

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

    /// <summary>Whether more was found in this save of the same game, or anything since a reset. Play time does not count.</summary>
    public bool HasFoundMoreThan(ProfileProgression other) => Version > other.Version ? Crowns + Collectables + Coins > 0 :
        Numbers().Zip(other.Numbers()).FirstOrDefault(pair => pair.First != pair.Second) is var (mine, others) && mine > others;

    /// <summary>Whether the two saves have begun separately. A reset only extends the id.</summary>
    public bool HasBegunSeparately(ProfileProgression other) =>
        !GameId.StartsWith(other.GameId, StringComparison.Ordinal) && !other.GameId.StartsWith(GameId, StringComparison.Ordinal);

    private int[] Numbers() => [Crowns, Cards, Outfits, ChessPieces, Collectables, Coins];
}
