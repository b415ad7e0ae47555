namespace Pawnhollow.School;

internal static class LoginFlowExtensions
{
    /// <summary>Repeats a step until it succeeds. Failures are logged.</summary>
    public static async Task RepeatUntilDone(this Element flow, Func<Task> step)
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
                flow.Game.Log.Error(exception, "A step of the login flow failed and is repeated");
                // Wait for a frame: a step that fails at once must not block the game.
                await Frame();
            }
        }
    }
}
