namespace Pawnhollow.Engine;

/// <summary>Things that were placed, not painted.</summary>
public sealed record MapObjects(string Name, string Class, bool Visible, MapProperties Properties, IReadOnlyList<MapObject> Objects)
    : MapLayer(Name, Class, Visible, Properties);
