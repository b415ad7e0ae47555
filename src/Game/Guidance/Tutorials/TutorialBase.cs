namespace Pawnhollow;

/// <summary>
/// Base class for tutorials on boards: the hand shows an action repeatedly until the player has done it. A complete tutorial is never shown
/// again.
/// </summary>
public abstract class TutorialBase : Component
{
    [Stored("isComplete")] public bool IsComplete { get; protected set; }

    /// <summary>Delay before the hand appears for the first time, in seconds.</summary>
    public double TimeToWait { get; init; }

    /// <summary>Pause between two repetitions, in seconds.</summary>
    public double WaitForClickDuration { get; init; } = 5;

    /// <summary>Whether an <see cref="InteractorTutorial"/> may start the tutorial now. Tutorials that start by themselves leave this false.</summary>
    public virtual bool ConditionsAreInPlace => false;

    /// <summary>Whether the tutorial goes on, because the player has not done the action yet.</summary>
    protected abstract bool CanContinue { get; }

    protected TutoHand HandTuto { get; private set; } = null!;

    /// <summary>Runs until the player has done what the tutorial explains. If it is stopped earlier, it can be shown again.</summary>
    public virtual async Task Play(TutoHand hand)
    {
        HandTuto = hand;
        var pointing = Run(async () =>
        {
            await Seconds(TimeToWait);
            while (true)
            {
                await Point();
                await Seconds(WaitForClickDuration);
            }
        });
        try
        {
            await Until(() => !CanContinue);
        }
        finally
        {
            pointing.Stop();
            ReleaseHand();
        }
        IsComplete = true;
    }

    /// <summary>Shows the action once, from fading in the hand to fading it out.</summary>
    protected abstract Task Point();

    protected async Task Tap(int times, double pause)
    {
        for (var i = 0; i < times; i++)
        {
            await HandTuto.Click();
            await Seconds(pause);
        }
    }

    /// <summary>Hides and resets the hand, so that others can use it.</summary>
    private void ReleaseHand()
    {
        if (!HandTuto.IsAlive) return;
        HandTuto.Hide();
        HandTuto.Reset();
    }
}
