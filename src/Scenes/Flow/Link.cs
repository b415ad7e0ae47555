namespace Pawnhollow.Scenes;

/// <summary>Says where a trigger leads.</summary>
public sealed record Link(string Trigger, NodeBase Target);
