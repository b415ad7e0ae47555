namespace Pawnhollow.Shelf;

/// <summary>A node of a flow: one of its states, or its end. A flow is a state machine that leads through a series of screens.</summary>
public abstract class NodeBase(string name)
{
    public string Name => name;

    public override string ToString() => name;
}
