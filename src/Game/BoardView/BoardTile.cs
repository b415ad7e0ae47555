namespace Pawnhollow;

/// <summary>A tile with which boards are painted.</summary>
public record BoardTile(string Name)
{
    /// <summary>The layers on which its object is drawn; the first is the usual one.</summary>
    public IReadOnlyList<BoardLayer> PreferredLayers { get; init; } = [];
}
