namespace Pawnhollow.Engine;

/// <summary>A layer of things that were placed, not painted square by square.</summary>
public sealed record MapObjectLayer(string Name, string Class, bool Visible, MapProperties Properties, IReadOnlyList<MapObject> Objects)
    : MapLayer(Name, Class, Visible, Properties);
