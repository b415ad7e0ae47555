namespace Pawnhollow.Shelf;

/// <summary>A screen of a flow. It sleeps until the flow gets there.</summary>
internal sealed class FlowScreen(Func<Thing> template)
{
    private Thing? thing;

    public void Make(Thing container)
    {
        thing = template();
        thing.Active = false;
        container.Add(thing);
    }

    public void Show(bool visible) => thing!.Active = visible;

    /// <summary>
    /// Runs what the screen does. One that does nothing by itself waits until a trigger is named, and one that fails has named
    /// none.
    /// </summary>
    public async Task Run(ITriggerHandler handler)
    {
        handler.TriggerRequested = "";
        try
        {
            if (thing!.Find<IRunnable>() is { } runnable) await runnable.Run(handler);
            else await Until(() => handler.TriggerRequested.Length > 0);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            thing!.Game.Log.Error(exception, thing.Path);
            handler.TriggerRequested = "";
        }
    }
}
