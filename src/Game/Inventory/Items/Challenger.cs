namespace Pawnhollow;

/// <summary>A computer opponent for chess matches.</summary>
public sealed class Challenger(string name, ItemType itemType) : Item(name, itemType)
{
    /// <summary>Name of the puppet, such as "pieces/rook".</summary>
    public required string RendererTemplate { get; init; }

    public Outfit? Outfit { get; init; }

    /// <summary>Creates the controller that plays for the opponent.</summary>
    public required Func<PlayerController> PlayerController { get; init; }

    /// <summary>Ratings from 0 to 1, for display.</summary>
    public IReadOnlyList<float> Stats { get; init; } = [];
}
