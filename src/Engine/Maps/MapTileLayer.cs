namespace Pawnhollow.Engine;

/// <summary>A layer of tiles, by their cell in the grid that all layers share.</summary>
public sealed record MapTileLayer(string Name, string Class, bool Visible, MapProperties Properties, IReadOnlyDictionary<Cell, MapTile> Cells)
    : MapLayer(Name, Class, Visible, Properties);
