namespace Pawnhollow.Shelf;

/// <summary>A node of a flow with outgoing links.</summary>
public abstract class StateBase(string name) : NodeBase(name)
{
    private readonly List<Link> links = [];

    /// <summary>If two links have the same trigger, the first one is used.</summary>
    public IReadOnlyList<Link> Links => links;

    /// <summary>The triggers that its screen can request, in the order of the links.</summary>
    public virtual IEnumerable<string> Triggers => links.Select(link => link.Trigger);

    public NodeBase this[string trigger] => links.Find(link => link.Trigger == trigger)?.Target
        ?? throw new FlowException($"Trigger \"{trigger}\" does not existe in the current state \"{Name}\".");

    public bool HasLinkTriggeredBy(string trigger) => links.Exists(link => link.Trigger == trigger);

    /// <summary>Adds a link. Returns this state, so that calls can be chained.</summary>
    public StateBase On(string trigger, NodeBase target)
    {
        links.Add(new Link(trigger, target));
        return this;
    }
}
