namespace Pawnhollow.Family;

/// <summary>
/// Allows only one navigation at a time, however often a button is tapped. It runs in a scope of its own, because the screen that has
/// started it is destroyed on the way. An error is logged, and the family can try again.
/// </summary>
public sealed class NavigationLock(Game game, RoutineScope routineScope)
{
    /// <summary>Whether a navigation is running.</summary>
    public bool IsNavigating { get; private set; }

    /// <summary>Runs a navigation to its end. Does nothing while another one is running.</summary>
    public async Task Go(Func<Task> navigate)
    {
        if (IsNavigating) return;
        IsNavigating = true;
        try
        {
            await routineScope.Run(navigate);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            game.Log.Error(exception, $"The navigation from {game.Scenes.Active} failed");
        }
        finally
        {
            IsNavigating = false;
        }
    }
}
