namespace Pawnhollow.Engine;

/// <summary>
/// Identifies the routine that runs on the main thread of a game. Code after an <c>await</c> resumes there, even if the awaited task ended
/// on another thread.
/// </summary>
internal sealed class GameSynchronizationContext(Routine routine) : SynchronizationContext
{
    public Routine Routine => routine;

    public static GameSynchronizationContext? Now => Current as GameSynchronizationContext;

    public override void Post(SendOrPostCallback callback, object? state) => routine.WaitScheduler.Post(routine, callback, state);

    public override void Send(SendOrPostCallback callback, object? state)
    {
        if (!routine.WaitScheduler.IsMainThread)
            throw new InvalidOperationException("Send can only be called on the main thread of the game. Use Post.");
        callback(state);
    }

    public override SynchronizationContext CreateCopy() => this;
}
