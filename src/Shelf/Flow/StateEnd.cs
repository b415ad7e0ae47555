namespace Pawnhollow.Shelf;

/// <summary>End of a flow or of a nested machine.</summary>
public sealed class StateEnd() : NodeBase("End");
