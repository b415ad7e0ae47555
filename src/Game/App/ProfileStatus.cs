namespace Pawnhollow;

/// <summary>The progress of a profile, as stored in its file. Write it through <see cref="ProfileStatusManager.Change"/>.</summary>
[Stored("ProfileStatus")]
public sealed class ProfileStatus : IReadOnlyProfileStatus
{
    [Stored("generation")] public int Generation { get; set; }

    /// <summary>Starts with the crown that the player's piece wears.</summary>
    [Stored("crowns")] public int Crowns { get; set; } = 1;

    [Stored("cards")] public int Cards { get; set; }

    [Stored("outfits")] public int Outfits { get; set; }

    [Stored("chessPieces")] public int ChessPieces { get; set; }

    [Stored("coins")] public int Coins { get; set; }

    [Stored("collectables")] public int Collectables { get; set; }

    [Stored("isFirstLaunch")] public bool IsFirstLaunch { get; set; } = true;

    [Stored("save")] public Save? Save { get; set; }

    [Stored("currentOutfit")] public string? CurrentOutfit { get; set; }

    [Stored("assistMode")] public bool AssistMode { get; set; }

    [Stored("playTime")] public float PlayTime { get; set; }

    [Stored("version")] public int Version { get; set; }

    /// <summary>
    /// Random id of the game, by which two games in one profile are told apart. A reset begins a new game, and the first crown too: a sibling may have gone on
    /// from the same beginning on another device.
    /// </summary>
    [Stored("gameId")] public string GameId { get; set; } = NewGameId;

    internal static string NewGameId => $"{Guid.NewGuid():N}";
}
