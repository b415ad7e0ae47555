namespace Pawnhollow.Shelf;

/// <summary>Runs its event handlers frame by frame until they report that they are finished.</summary>
public sealed class ActionDelegate : ActionBase
{
    private bool isDoing;

    /// <summary>Raised at the start.</summary>
    public event Action? Started;

    /// <summary>
    /// Called each frame; returns whether to continue. The last of several handlers decides; without a handler, the action ends.
    /// </summary>
    public event Func<bool>? Doing;

    /// <summary>Raised each frame before <see cref="Doing"/>.</summary>
    public event Action? Updated;

    public event Action? Ended;

    public static ActionDelegate Create(Action? started, Func<bool>? doing = null, Action? ended = null) =>
        new() { Started = started, Doing = doing, Ended = ended };

    /// <summary>Calls each handler that is still due, so that none is skipped, then removes them all.</summary>
    public override void Abort()
    {
        var started = HasBegun ? null : Started;
        var doing = isDoing || !HasBegun ? Doing : null;
        (Started, Doing, Updated) = (null, null, null);
        started?.Invoke();
        doing?.Invoke();
        base.Abort();
        Ended = null;
    }

    protected override void Begin()
    {
        Started?.Invoke();
        isDoing = true;
    }

    protected override bool Step()
    {
        if (!isDoing) return false;
        Updated?.Invoke();
        isDoing = Doing?.Invoke() ?? false;
        return true;
    }

    protected override void Finish()
    {
        isDoing = false;
        Ended?.Invoke();
    }
}
