using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>A category of cards with its own colour.</summary>
public sealed class CardCategory(string name) : ILocalizable
{
    /// <summary>Localised name.</summary>
    public string Label { get; set; } = "";

    public SKColor Colour { get; init; } = SKColors.White;

    public IEnumerable<LocalizedField> LocalizedFields { get; } = [new(nameof(Label), $"{name}.label")];
}
