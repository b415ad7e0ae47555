namespace Pawnhollow.Scenes;

/// <summary>A state or the end of a flow: a state machine that leads through a series of screens.</summary>
public abstract class NodeBase(string name)
{
    public string Name => name;

    public override string ToString() => name;
}
