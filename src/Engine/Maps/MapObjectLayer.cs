namespace Pawnhollow.Engine;

/// <summary>A layer of freely placed objects, as opposed to tiles.</summary>
public sealed record MapObjectLayer(string Name, string Class, bool Visible, MapProperties Properties, IReadOnlyList<MapObject> Objects)
    : MapLayer(Name, Class, Visible, Properties);
