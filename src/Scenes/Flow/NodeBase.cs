namespace Pawnhollow.Scenes;

/// <summary>Base class for the nodes of a flow.</summary>
public abstract class NodeBase(string name)
{
    public string Name => name;

    public override string ToString() => name;
}
