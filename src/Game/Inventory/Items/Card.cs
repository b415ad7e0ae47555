using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>A collectible card that shows how a piece moves.</summary>
public sealed class Card(string name, ItemType itemType) : Item(name, itemType)
{
    public override IEnumerable<LocalizedField> LocalizedFields { get; } =
        [new(nameof(Label), $"{name}.label"), new(nameof(Description), $"{name}.description"), new(nameof(Category))];

    /// <summary>Text that helps the player to find or use the card. It is not localised, and <see cref="CardView"/> does not show it.</summary>
    public string Hint { get; set; } = "";

    public required CardCategory Category { get; init; }

    /// <summary>Number on the card, hidden if it is 0.</summary>
    public int Power { get; init; }

    /// <summary>Name of the icon beside the number <see cref="Power"/>. Null for none.</summary>
    public string? PowerIcon { get; init; }

    /// <inheritdoc cref="Power"/>
    public int PieceCounter { get; init; }

    /// <summary>Name of the icon beside the number <see cref="PieceCounter"/>. Null for none.</summary>
    public string? PieceIcon { get; init; }

    /// <summary>The piece whose moves the large card shows as an animation.</summary>
    public ChessPiece? Piece { get; init; }

    /// <summary>Played when the large card is shown.</summary>
    public AudioEvent? AudioClip { get; init; }
}
