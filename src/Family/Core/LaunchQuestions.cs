namespace Pawnhollow.Family;

/// <summary>
/// Shows questions during the launch, and measures how long the family takes to answer. Once the game has begun, no more questions are
/// shown.
/// </summary>
public sealed class LaunchQuestions(Screens screens, Clock clock)
{
    /// <summary>Whether the launch scene is still shown.</summary>
    public bool IsInFront { get; private set; }

    /// <summary>Seconds that the family has spent on questions. They do not count for the time limit of the launch.</summary>
    public double Time { get; private set; }

    /// <summary>Whether a question is open.</summary>
    public bool IsAsking => screens.Open.Count > 0;

    /// <summary>Called when the launch begins.</summary>
    public void Begin() => (IsInFront, Time) = (true, 0);

    /// <summary>Called when the game begins.</summary>
    public void End() => IsInFront = false;

    /// <summary>
    /// Shows a question and returns its answer. Returns null if the game has begun, so that the family can no longer answer.
    /// </summary>
    public async Task<T?> Ask<T>(Sheet<T> question) where T : struct
    {
        if (!IsInFront) return null;
        var start = clock.RealTime;
        try
        {
            return await screens.Ask(question);
        }
        finally
        {
            Time += clock.RealTime - start;
        }
    }
}
