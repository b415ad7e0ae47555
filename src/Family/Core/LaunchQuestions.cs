namespace Pawnhollow.Family;

/// <summary>
/// Asks a family while it looks at the bud, and knows how long that took. Once the game has begun behind it, no more questions are asked.
/// </summary>
public sealed class LaunchQuestions(Screens screens, Clock clock)
{
    /// <summary>Whether the family still looks at the start.</summary>
    public bool IsInFront { get; private set; }

    /// <summary>So long the family has thought about answers since it looks, in seconds.</summary>
    public double Time { get; private set; }

    /// <summary>Whether a question is open.</summary>
    public bool IsAsking => screens.Open.Count > 0;

    /// <summary>The family looks from now on.</summary>
    public void Begin() => (IsInFront, Time) = (true, 0);

    /// <summary>The game begins.</summary>
    public void End() => IsInFront = false;

    /// <summary>Null when the game has begun, and the family could not answer.</summary>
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
