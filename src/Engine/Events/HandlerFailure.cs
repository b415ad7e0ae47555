namespace Pawnhollow.Engine;

internal static class HandlerFailure
{
    /// <summary>To the log of the game in whose thread it happened; without a game the failure is lost.</summary>
    public static void Log(Exception exception, Delegate handler)
    {
        if (GameContext.Now is not { } context)
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(exception);
        else context.Routine.Waits.Log.Fail(exception, $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}");
    }
}
