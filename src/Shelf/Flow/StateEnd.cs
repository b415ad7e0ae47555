namespace Pawnhollow.Shelf;

/// <summary>Where a flow, or a part of it, is over.</summary>
public sealed class StateEnd() : NodeBase("End");
