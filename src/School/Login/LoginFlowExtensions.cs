namespace Pawnhollow.School;

/// <summary>What all ways from the login to the game have in common.</summary>
internal static class LoginFlowExtensions
{
    /// <summary>Repeats a step until it succeeds. Failures are logged.</summary>
    public static async Task RepeatUntilDone(this Element way, Func<Task> step)
    {
        while (true)
        {
            try
            {
                await step();
                return;
            }
            catch (Exception exception) when (exception is not RoutineStoppedException)
            {
                way.Game.Log.Error(exception, "The way from the login to the game, which begins anew");
                // One that fails at once must not hold up the game.
                await Frame();
            }
        }
    }
}
