namespace Pawnhollow.Engine;

internal static class EventHandlerErrors
{
    /// <summary>
    /// Writes to the log of the game that runs on this thread. Without a game there is no log, so the exception is rethrown.
    /// </summary>
    public static void Log(Exception exception, Delegate handler)
    {
        if (GameSynchronizationContext.Now is not { } context)
        {
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(exception);
            return;
        }
        var type = handler.Method.DeclaringType;
        // The compiler puts a lambda into a nested class.
        if (type?.Name.StartsWith('<') == true) type = type.DeclaringType;
        context.Routine.WaitScheduler.Log.Error(exception, $"{type?.Name}.{handler.MethodName()} failed");
    }
}
