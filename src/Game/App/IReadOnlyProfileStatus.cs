namespace Pawnhollow;

/// <summary>Read access to the progress of a profile: the save of its world, and its key figures.</summary>
public interface IReadOnlyProfileStatus
{
    /// <summary>Number of resets.</summary>
    int Generation { get; }

    int Crowns { get; }

    int Cards { get; }

    int Outfits { get; }

    int ChessPieces { get; }

    int Coins { get; }

    int Collectables { get; }

    /// <summary>True until the profile plays the story for the first time.</summary>
    bool IsFirstLaunch { get; }

    /// <summary>Null before the first save.</summary>
    Save? Save { get; }

    /// <summary>Name of the outfit that the player's piece wears; empty for its default clothes.</summary>
    string? CurrentOutfit { get; }

    bool AssistMode { get; }

    /// <summary>In seconds.</summary>
    float PlayTime { get; }

    /// <summary>Rises with each reset.</summary>
    int Version { get; }

    /// <inheritdoc cref="ProfileStatus.GameId"/>
    string GameId { get; }
}
