namespace Pawnhollow;

/// <summary>A layer of a board: what is drawn on it lies above the layers before it.</summary>
public sealed record BoardLayer(string Name);
