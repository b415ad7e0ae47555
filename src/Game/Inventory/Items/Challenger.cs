namespace Pawnhollow;

/// <summary>A rival who plays matches against the child.</summary>
public sealed class Challenger(string name, ItemType itemType) : Item(name, itemType)
{
    /// <summary>The puppet by which he is shown, such as "pieces/rook".</summary>
    public required string RendererTemplate { get; init; }

    /// <summary>What he wears.</summary>
    public Outfit? Outfit { get; init; }

    /// <summary>Makes the one who plays for him in a match.</summary>
    public required Func<PlayerController> PlayerController { get; init; }

    /// <summary>How strong he is at this and that, from 0 to 1.</summary>
    public IReadOnlyList<float> Stats { get; init; } = [];
}
