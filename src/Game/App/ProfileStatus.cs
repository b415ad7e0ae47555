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

    /// <summary>Date of the last change, as a number of days since the year 1. 0 in data of older versions.</summary>
    [Stored("changedOn")] public int ChangedOn { get; set; }

    /// <summary>Date on which this game was begun, for the first time or after a reset, in the same form.</summary>
    [Stored("begunOn")] public int BegunOn { get; set; }

    /// <summary>
    /// Random id of the game, which all later saves keep on all devices. Empty in games that an older version has begun. The first crown replaces it, and the
    /// first crown after a reset appends another one, so that the games of two siblings have different ids.
    /// </summary>
    [Stored("gameId")] public string GameId { get; set; } = "";

    /// <summary>
    /// The <see cref="PlayerCode"/> of the name that the profile had at the last crown, or when a parent has reset the game; 0 before that. A new name alone
    /// does not change it: it may be for a sibling.
    /// </summary>
    [Stored("player")] public int Player { get; set; }

    /// <summary>The most crowns that a reset has deleted.</summary>
    [Stored("deletedCrowns")] public int DeletedCrowns { get; set; }

    /// <summary>For each crown the date on which it was found, in the same form as <see cref="ChangedOn"/>; 0 if that is unknown.</summary>
    [Stored("crownDays")] public List<int> CrownDays { get; set; } = [];
}
