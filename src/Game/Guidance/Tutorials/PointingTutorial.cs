namespace Pawnhollow;

/// <summary>The hand shows what to do, again and again, until the child has done it.</summary>
public abstract class PointingTutorial : TutorialBase
{
    /// <summary>Seconds before the hand comes for the first time.</summary>
    public double TimeToWait { get; init; }

    /// <summary>Seconds from one time to the next.</summary>
    public double WaitForClickDuration { get; init; } = 5;

    /// <summary>The child has not done it yet.</summary>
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
            Release();
        }
    }

    /// <summary>Once, from its coming to its going.</summary>
    protected abstract Task Point();

    protected async Task Tap(int times, double pause)
    {
        for (var i = 0; i < times; i++)
        {
            await HandTuto.Click();
            await Seconds(pause);
        }
    }

    /// <summary>The hand has something else to do now.</summary>
    private void Release()
    {
        if (!HandTuto.IsAlive) return;
        HandTuto.Hide();
        HandTuto.Reset();
    }
}
