namespace Pawnhollow.Family;

/// <summary>
/// Lets the family go one way at a time, however often a button is touched. A way belongs to no screen, since the screen goes with it. One that
/// fails is logged, and the family can try again from where it is.
/// </summary>
public sealed class NavigationLock(Game game, RoutineScope routineScope)
{
    /// <summary>Whether a way has begun and not ended. Another one has to wait.</summary>
    public bool IsOnTheWay { get; private set; }

    /// <summary>Goes a way to its end. While another one is gone nothing happens.</summary>
    public async Task Go(Func<Task> way)
    {
        if (IsOnTheWay) return;
        IsOnTheWay = true;
        try
        {
            await routineScope.Run(way);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            game.Log.Error(exception, $"The way from {game.Scenes.Active}");
        }
        finally
        {
            IsOnTheWay = false;
        }
    }
}
