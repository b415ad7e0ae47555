namespace Pawnhollow.Engine;

/// <summary>A layer of a map, with what all kinds of layers have.</summary>
public abstract record MapLayer(string Name, string Class, bool Visible, MapProperties Properties);
