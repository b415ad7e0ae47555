namespace Pawnhollow.Shelf;

/// <summary>Activates its object only if all conditions are true at the start, or at the last <see cref="Refresh"/>.</summary>
/// <example><code>new Button("log out").With(new ConditionalVisibility(() => login.LoggedIn))</code></example>
public sealed class ConditionalVisibility(params IReadOnlyList<Func<bool>> conditions) : Component
{
    /// <summary>Inverts the result: active unless all conditions are true.</summary>
    public bool InverseCheck { get; init; }

    /// <summary>Checks the conditions again.</summary>
    public void Refresh() => GameObject.Active = conditions.All(isMet => isMet()) != InverseCheck;

    protected override void OnStarted() => Refresh();
}
