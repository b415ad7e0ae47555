namespace Pawnhollow;

/// <summary>How far a child has come: the save of its world, and in a few numbers what that holds.</summary>
[Stored("ProfileStatus")]
public sealed class ProfileStatus
{
    /// <summary>How often it has begun anew.</summary>
    [Stored("generation")] public int Generation { get; set; }

    /// <summary>A child starts with the crown that its king wears.</summary>
    [Stored("crowns")] public int Crowns { get; set; } = 1;

    [Stored("cards")] public int Cards { get; set; }

    [Stored("outfits")] public int Outfits { get; set; }

    [Stored("chessPieces")] public int ChessPieces { get; set; }

    [Stored("coins")] public int Coins { get; set; }

    [Stored("collectables")] public int Collectables { get; set; }

    /// <summary>Whether the story has yet to begin.</summary>
    [Stored("isFirstLaunch")] public bool IsFirstLaunch { get; set; } = true;

    /// <summary>None before the first world was saved.</summary>
    [Stored("save")] public Save? Save { get; set; }

    /// <summary>The name of what the king wears; empty for his own clothes.</summary>
    [Stored("currentOutfit")] public string? CurrentOutfit { get; set; }

    [Stored("assistMode")] public bool AssistMode { get; set; }

    /// <summary>In seconds.</summary>
    [Stored("playTime")] public float PlayTime { get; set; }

    /// <summary>Of two copies on two devices the one with the larger number counts.</summary>
    [Stored("version")] public int Version { get; set; }
}
