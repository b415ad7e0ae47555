namespace Pawnhollow;

/// <summary>An outfit for all pieces of a side.</summary>
public sealed class Outfit(string name, ItemType itemType) : Item(name, itemType)
{
    /// <summary>Name of the puppet outfit for the player's pieces. Null for the default look.</summary>
    public string? Skin { get; init; }

    /// <summary>Name of the puppet outfit for the opponent's pieces.</summary>
    public string? EnemySkin { get; init; }

    /// <summary>Replaces <see cref="Skin"/> for pawns that move up the board. Null if they look like the others.</summary>
    public string? PawnUpSkin { get; init; }

    /// <summary>Replaces <see cref="EnemySkin"/> for pawns that move up the board. Null if they look like the others.</summary>
    public string? EnemyPawnUpSkin { get; init; }
}
