namespace Pawnhollow.Shelf;

/// <summary>A point of a flow from which links lead on.</summary>
public abstract class StateBase(string name) : NodeBase(name)
{
    private readonly List<Link> links = [];

    /// <summary>Of two links with the same trigger the first one counts.</summary>
    public IReadOnlyList<Link> Links => links;

    /// <summary>What its screen can ask for, in the order of the links.</summary>
    public virtual IEnumerable<string> Triggers => links.Select(link => link.Trigger);

    public NodeBase this[string trigger] => links.Find(link => link.Trigger == trigger)?.Target
        ?? throw new FlowException($"Trigger \"{trigger}\" does not existe in the current state \"{Name}\".");

    public bool HasLinkTriggeredBy(string trigger) => links.Exists(link => link.Trigger == trigger);

    /// <summary>Leads on from here; several can follow each other in one line.</summary>
    public StateBase On(string trigger, NodeBase target)
    {
        links.Add(new Link(trigger, target));
        return this;
    }
}
