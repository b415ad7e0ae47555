namespace Pawnhollow.Engine;

internal static class EventHandlerErrors
{
    /// <summary>
    /// Writes to the log of the game that runs on this thread. Without a game there is no log, so the exception is rethrown.
    /// </summary>
    public static void Log(Exception exception, Delegate handler)
    {
        if (GameSynchronizationContext.Now is not { } context)
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(exception);
        else context.Routine.WaitScheduler.Log.Error(exception, $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}");
    }
}
