namespace Pawnhollow.Shelf;

/// <summary>
/// A flow of screens and nested machines, starting with the first state. Its own links apply in all its states; those of a nested machine
/// lead out of it.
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

    /// <summary>The triggers of the machine's own links, then those of all its states.</summary>
    public override IEnumerable<string> Triggers => base.Triggers.Concat(states.SelectMany(state => state.Triggers));

    /// <summary>All screens, including those of nested machines.</summary>
    public IEnumerable<FlowState> Screens => states.SelectMany(state => state is StateMachine inner ? inner.Screens : [(FlowState)state]);
}
