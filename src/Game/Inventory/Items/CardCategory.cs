using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>A category of cards with its own colour and frame.</summary>
public sealed class CardCategory(string name) : ILocalizable
{
    /// <summary>Localised name.</summary>
    public string Label { get; set; } = "";

    /// <summary>Name of the frame that large cards show around their picture. Null if the pictures include it.</summary>
    public string? Template { get; init; }

    public SKColor Colour { get; init; } = SKColors.White;

    public IEnumerable<LocalizedField> LocalizedFields { get; } = [new(nameof(Label), $"{name}.label")];
}
