using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>A kind of cards, with a colour and a frame of its own.</summary>
public sealed class CardCategory(string name) : ILocalizable
{
    public string Name { get; } = name;

    /// <summary>What it is called, in the language of the child.</summary>
    public string Label { get; set; } = "";

    /// <summary>The picture of the frame, if the cards have not drawn it themselves.</summary>
    public string? Template { get; init; }

    public SKColor Colour { get; init; } = SKColors.White;

    public IEnumerable<LocalizedField> LocalizedFields { get; } = [new(nameof(Label), $"{name}.label")];
}
