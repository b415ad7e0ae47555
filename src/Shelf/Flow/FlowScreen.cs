namespace Pawnhollow.Shelf;

/// <summary>A screen of a flow. It sleeps until the flow gets there.</summary>
internal sealed class FlowScreen(Func<GameObject> template)
{
    private GameObject? gameObject;

    public void Make(GameObject container)
    {
        gameObject = template();
        gameObject.Active = false;
        container.Add(gameObject);
    }

    public void Show(bool visible) => gameObject!.Active = visible;

    /// <summary>
    /// Runs what the screen does. One that does nothing by itself waits until a trigger is named, and one that fails has named
    /// none.
    /// </summary>
    public async Task Run(ITriggerHandler handler)
    {
        handler.TriggerRequested = "";
        try
        {
            if (gameObject!.Find<IRunnable>() is { } runnable) await runnable.Run(handler);
            else await Until(() => handler.TriggerRequested.Length > 0);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            gameObject!.Game.Log.Error(exception, gameObject.Path);
            handler.TriggerRequested = "";
        }
    }
}
