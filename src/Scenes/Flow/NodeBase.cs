namespace Pawnhollow.Scenes;

/// <summary>A point to which a flow can lead.</summary>
public abstract class NodeBase(string name)
{
    public string Name => name;

    public override string ToString() => name;
}
