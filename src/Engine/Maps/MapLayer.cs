namespace Pawnhollow.Engine;

/// <summary>Base of all layer types of a map.</summary>
public abstract record MapLayer(string Name, string Class, bool Visible, MapProperties Properties);
