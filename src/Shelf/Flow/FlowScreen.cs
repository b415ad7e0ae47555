namespace Pawnhollow.Shelf;

/// <summary>Holds the screen object of a flow state, which is inactive until the flow reaches it.</summary>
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
    /// Runs the screen's <see cref="IRunnable"/>, or waits for a trigger if it has none. An exception is logged, and no trigger is
    /// requested then.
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
            gameObject!.Game.Log.Error(exception, $"The flow screen {gameObject.Path} failed, so it requests no trigger");
            handler.TriggerRequested = "";
        }
    }
}
