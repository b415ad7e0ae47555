using SkiaSharp;

namespace Pawnhollow;

/// <summary>A scene whose boards can be previewed before it is loaded.</summary>
public interface IBoardPreviewSource
{
    /// <summary>Colours of the cells in the previews.</summary>
    (SKColor Light, SKColor Dark) Squares { get; }

    IReadOnlyList<BoardDefinition> ReadPlans(string assetsFolder);
}
