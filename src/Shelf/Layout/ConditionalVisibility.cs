namespace Pawnhollow.Shelf;

/// <summary>Lets its object be there only if all that is asked at its start is true.</summary>
/// <example><code>new Button("log out").With(new ConditionalVisibility(() => login.LoggedIn))</code></example>
public sealed class ConditionalVisibility(params IReadOnlyList<Func<bool>> conditions) : Component
{
    /// <summary>Lets it be there only if something is not.</summary>
    public bool InverseCheck { get; init; }

    protected override void OnStarted() => GameObject.Active = conditions.All(isMet => isMet()) != InverseCheck;
}
