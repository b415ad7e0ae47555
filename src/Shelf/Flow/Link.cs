namespace Pawnhollow.Shelf;

/// <summary>Connects a state of a flow to the next node: <paramref name="Trigger"/> leads to <paramref name="Target"/>.</summary>
public sealed record Link(string Trigger, NodeBase Target);
