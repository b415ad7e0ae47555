using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>A card to collect, which shows how a piece moves.</summary>
public sealed class Card(string name, ItemType itemType) : Item(name, itemType)
{
    public override IEnumerable<LocalizedField> LocalizedFields { get; } =
        [new(nameof(Label), $"{name}.label"), new(nameof(Description), $"{name}.description"), new(nameof(Category))];

    /// <summary>Its place among the cards.</summary>
    public int Order { get; init; }

    public string Hint { get; set; } = "";

    public required CardCategory Category { get; init; }

    /// <summary>Shown on the card when it is above 0.</summary>
    public int Power { get; init; }

    /// <inheritdoc cref="Power"/>
    public int PieceCounter { get; init; }

    /// <summary>A picture beside <see cref="PieceCounter"/>, or where that would stand.</summary>
    public string? PieceIcon { get; init; }

    /// <summary>The piece whose ways it shows. It walks about on the large card.</summary>
    public ChessPiece? Piece { get; init; }

    /// <summary>What it sounds like.</summary>
    public AudioEvent? AudioClip { get; init; }
}
