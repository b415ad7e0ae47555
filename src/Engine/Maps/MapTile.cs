namespace Pawnhollow.Engine;

/// <summary>A tile as the designer picked it: its class names what it is.</summary>
public sealed record MapTile(string Set, int Id, string Class, MapProperties Properties, bool Mirrored);
