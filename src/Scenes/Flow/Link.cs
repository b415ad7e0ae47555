namespace Pawnhollow.Scenes;

/// <summary>A transition of a flow: <paramref name="Trigger"/> leads to <paramref name="Target"/>.</summary>
public sealed record Link(string Trigger, NodeBase Target);
