namespace Pawnhollow;

/// <summary>Runs one tutorial at a time and lends it the hand. Requests during a tutorial are ignored.</summary>
public sealed class TutorialManager(TutoHand handTuto) : Component
{
    /// <summary>The running tutorial, or null.</summary>
    public TutorialBase? CurrentTuto { get; private set; }

    public void LaunchTuto(TutorialBase tuto)
    {
        if (CurrentTuto is not null) return;
        CurrentTuto = tuto;
        handTuto.Hide();
        _ = Run(() => RunTutorial(tuto));
    }

    /// <summary>Cancels the tutorial if it is running.</summary>
    public void AbortTuto(TutorialBase tuto)
    {
        if (CurrentTuto != tuto) return;
        tuto.Cancel();
        CurrentTuto = null;
    }

    private async Task RunTutorial(TutorialBase tuto)
    {
        var cancellation = new CancellationTokenSource();
        try
        {
            await tuto.SetupTuto(handTuto, cancellation);
            await tuto.StartTuto();
            await tuto.UpdateTuto();
            await tuto.EndTuto();
        }
        catch (Exception exception) when (tuto.IsCancelled || exception is not OperationCanceledException)
        {
            if (!tuto.IsCancelled) Game.Log.Error(exception, $"The tutorial {tuto} failed and was stopped");
        }
        finally
        {
            if (CurrentTuto == tuto) CurrentTuto = null;
        }
    }
}
