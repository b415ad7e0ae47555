namespace Pawnhollow;

/// <summary>Base class for tutorials in which the hand shows an action repeatedly until the player has done it.</summary>
public abstract class PointingTutorial : TutorialBase
{
    /// <summary>Delay before the hand appears for the first time, in seconds.</summary>
    public double TimeToWait { get; init; }

    /// <summary>Pause between two repetitions, in seconds.</summary>
    public double WaitForClickDuration { get; init; } = 5;

    /// <summary>True until the player has done the action.</summary>
    protected abstract bool CanContinue { get; }

    public override async Task UpdateTuto()
    {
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
            await Until(() => !CanContinue, Token);
        }
        finally
        {
            pointing.Stop();
            ReleaseHand();
        }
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
