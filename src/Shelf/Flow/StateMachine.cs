namespace Pawnhollow.Shelf;

/// <summary>
/// Screens that lead to each other, and machines in machines. It begins with the first. Its own links hold wherever in it the flow
/// is; those of an inner machine lead out of it.
/// </summary>
/// <example><code>
/// var (mail, profile) = (new FlowState("Mail", MailScreen), new FlowState("Profile", ProfileScreen) { IsParentalGateNeeded = true });
/// mail.On("next", profile);
/// profile.On("back", mail).On("done", new StateEnd());
/// var flow = new StateMachine("Welcome", mail, profile);
/// </code></example>
public sealed class StateMachine(string name, params IReadOnlyList<StateBase> states) : StateBase(name)
{
    public IReadOnlyList<StateBase> States => states;

    /// <summary>Its own, then those of all states in it.</summary>
    public override IEnumerable<string> Triggers => base.Triggers.Concat(states.SelectMany(state => state.Triggers));

    /// <summary>All screens in it and in its inner machines.</summary>
    public IEnumerable<FlowState> Screens => states.SelectMany(state => state is StateMachine inner ? inner.Screens : [(FlowState)state]);
}
