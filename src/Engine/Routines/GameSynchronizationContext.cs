namespace Pawnhollow.Engine;

/// <summary>
/// Tells, in the main thread of a game, whose work is running. What comes back from elsewhere is handed to the game and
/// goes on there.
/// </summary>
internal sealed class GameSynchronizationContext(Routine routine) : SynchronizationContext
{
    public Routine Routine => routine;

    public static GameSynchronizationContext? Now => Current as GameSynchronizationContext;

    public override void Post(SendOrPostCallback callback, object? state) => routine.WaitScheduler.Post(routine, callback, state);

    public override void Send(SendOrPostCallback callback, object? state)
    {
        if (!routine.WaitScheduler.IsMainThread)
            throw new InvalidOperationException("Only the main thread of the game can call into it and wait; use Post.");
        callback(state);
    }

    public override SynchronizationContext CreateCopy() => this;
}
