namespace Pawnhollow;

/// <summary>How far a child has come: the save of its world, and in a few numbers what that holds.</summary>
public interface IReadOnlyProfileStatus
{
    /// <summary>How often it has begun anew.</summary>
    int Generation { get; }

    int Crowns { get; }

    int Cards { get; }

    int Outfits { get; }

    int ChessPieces { get; }

    int Coins { get; }

    int Collectables { get; }

    /// <summary>Whether the story has yet to begin.</summary>
    bool IsFirstLaunch { get; }

    /// <summary>None before the first world was saved.</summary>
    Save? Save { get; }

    /// <summary>The name of what the king wears; empty for his own clothes.</summary>
    string? CurrentOutfit { get; }

    bool AssistMode { get; }

    /// <summary>In seconds.</summary>
    float PlayTime { get; }

    /// <summary>Of two copies on two devices the one with the larger number counts.</summary>
    int Version { get; }
}
