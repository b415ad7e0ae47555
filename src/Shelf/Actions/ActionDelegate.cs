namespace Pawnhollow.Shelf;

/// <summary>Does what its handlers say, frame by frame, for as long as they want.</summary>
public sealed class ActionDelegate : ActionBase
{
    private bool isDoing;

    /// <summary>Hears of the beginning.</summary>
    public event Action? Started;

    /// <summary>Is asked in each frame whether to go on. Of several the last one counts, and without any it is over.</summary>
    public event Func<bool>? Doing;

    /// <summary>Hears of each frame before that.</summary>
    public event Action? Updated;

    public event Action? Ended;

    public static ActionDelegate Create(Action? started, Func<bool>? doing = null, Action? ended = null) =>
        new() { Started = started, Doing = doing, Ended = ended };

    /// <summary>Calls each handler that still had to be called, so that nothing is left out, and forgets them all.</summary>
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
