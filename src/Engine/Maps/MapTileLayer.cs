namespace Pawnhollow.Engine;

/// <summary>The tiles that a designer painted, each in its cell of the common grid.</summary>
public sealed record MapTileLayer(string Name, string Class, bool Visible, MapProperties Properties, IReadOnlyDictionary<Cell, MapTile> Cells)
    : MapLayer(Name, Class, Visible, Properties);
