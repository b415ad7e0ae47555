namespace Pawnhollow.Engine;

/// <summary>A group of layers, such as those of one board.</summary>
public sealed record MapLayerGroup(string Name, string Class, bool Visible, MapProperties Properties, IReadOnlyList<MapLayer> Layers)
    : MapLayer(Name, Class, Visible, Properties);
