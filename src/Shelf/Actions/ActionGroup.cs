using System.Collections;

namespace Pawnhollow.Shelf;

/// <summary>Base class for actions that contain other actions.</summary>
public abstract class ActionGroup : ActionBase, IEnumerable<ActionBase>
{
    public int Count => Members.Count;

    protected List<ActionBase> Members { get; } = [];

    public virtual void Add(ActionBase action) => Members.Add(action);

    public void Add(Action call) => Add(ActionDelegate.Create(call));

    /// <summary>Finds members of exactly this type, including those in nested groups. A group comes before its members.</summary>
    public IEnumerable<ActionBase> GetActionsOfType(Type type) => Search(Members, type);

    public IEnumerator<ActionBase> GetEnumerator() => Members.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    internal static IEnumerable<ActionBase> Search(IEnumerable<ActionBase> actions, Type type) =>
        actions.SelectMany(action => action is ActionGroup group ? group.GetActionsOfType(type).Prepend(action) : [action])
            .Where(action => action.GetType() == type);

    internal override void Renew()
    {
        base.Renew();
        foreach (var member in Members) member.Renew();
    }
}
