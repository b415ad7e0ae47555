namespace Pawnhollow;

/// <summary>Runs one tutorial at a time and lends it the hand. Requests during a tutorial are ignored.</summary>
public sealed class TutorialManager(TutoHand handTuto) : Component
{
    private TutorialBase? last;
    private Routine? routine;

    /// <summary>The running tutorial, or null.</summary>
    public TutorialBase? CurrentTuto => routine is { IsRunning: true } ? last : null;

    /// <summary>Whether a tutorial is explaining something. A complete one may still be running, to keep others from starting.</summary>
    public bool IsExplaining => CurrentTuto is { IsComplete: false };

    public void LaunchTuto(TutorialBase tuto)
    {
        if (CurrentTuto is not null) return;
        handTuto.Hide();
        (last, routine) = (tuto, tuto.Run(() => tuto.Play(handTuto)));
    }

    /// <summary>Stops the tutorial if it is running.</summary>
    public void AbortTuto(TutorialBase tuto)
    {
        if (CurrentTuto == tuto) routine!.Stop();
    }
}
