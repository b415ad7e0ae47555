namespace Pawnhollow.Engine;

internal static class EventHandlerErrors
{
    /// <summary>To the log of the game in whose thread it happened; without a game the failure is lost.</summary>
    public static void Log(Exception exception, Delegate handler)
    {
        if (GameSynchronizationContext.Now is not { } context)
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(exception);
        else context.Routine.WaitScheduler.Log.Error(exception, $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}");
    }
}
