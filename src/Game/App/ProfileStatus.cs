namespace Pawnhollow;

/// <summary>The record of a child's progress, as it lies in its file. <see cref="ProfileStatusManager.Change"/> hands it out.</summary>
[Stored("ProfileStatus")]
public sealed class ProfileStatus : IReadOnlyProfileStatus
{
    [Stored("generation")] public int Generation { get; set; }

    /// <summary>A child starts with the crown that its king wears.</summary>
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
}
