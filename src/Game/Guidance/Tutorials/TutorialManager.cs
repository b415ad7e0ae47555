namespace Pawnhollow;

/// <summary>Gives one lesson at a time, and lends it the hand. Who asks for another one meanwhile gets none.</summary>
public sealed class TutorialManager(TutoHand handTuto) : Component
{
    /// <summary>The lesson that is given now.</summary>
    public TutorialBase? CurrentTuto { get; private set; }

    public void LaunchTuto(TutorialBase tuto)
    {
        if (CurrentTuto is not null) return;
        CurrentTuto = tuto;
        handTuto.Hide();
        _ = Run(() => Give(tuto));
    }

    /// <summary>Ends a lesson at once, if it is given now.</summary>
    public void AbortTuto(TutorialBase tuto)
    {
        if (CurrentTuto != tuto) return;
        tuto.Cancel();
        CurrentTuto = null;
    }

    private async Task Give(TutorialBase tuto)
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
            if (!tuto.IsCancelled) Game.Log.Error(exception, tuto.ToString());
        }
        finally
        {
            if (CurrentTuto == tuto) CurrentTuto = null;
        }
    }
}
