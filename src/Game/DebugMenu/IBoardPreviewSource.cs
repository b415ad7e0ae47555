using SkiaSharp;

namespace Pawnhollow;

/// <summary>A scene that tells of its boards before it is loaded.</summary>
public interface IBoardPreviewSource
{
    /// <summary>The colours of their squares on small pictures.</summary>
    (SKColor Light, SKColor Dark) Squares { get; }

    IReadOnlyList<BoardDefinition> ReadPlans(string assetsFolder);
}
