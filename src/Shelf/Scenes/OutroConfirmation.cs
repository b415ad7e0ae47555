namespace Pawnhollow.Shelf;

/// <summary>Lies beside a transition screen and tells when the child lets it go.</summary>
public sealed class OutroConfirmation : Component
{
    [Self] private readonly TransitionScreen screen = null!;

    public event Action? Confirmed;

    protected override void OnStarted() => _ = Run(async () =>
    {
        await Until(() => screen.OutroUserConfirmed);
        Confirmed.Raise();
    });
}
