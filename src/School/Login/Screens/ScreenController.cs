using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>A screen on the way into the game. It is there until the user has answered, and the way goes on from there.</summary>
/// <param name="name">By which those who look after the game know it. It is sent to them, so it never changes.</param>
public abstract class ScreenController<T>(string name) : Group(name)
{
    [Inject] private readonly IAnalytics analytics = null!;

    private T answer = default!;

    /// <summary>Whether it has an answer.</summary>
    protected bool IsComplete { get; private set; }

    /// <summary>Waits for the answer. The screen stays until its owner takes it away.</summary>
    public virtual async Task<T> Play()
    {
        analytics.LogEvent("Display LoginAccess Screen", new Dictionary<string, object> { ["screen_name"] = GameObject.Name });
        IsComplete = false;
        await Until(() => IsComplete);
        return answer;
    }

    /// <summary>Shows it there until it has an answer.</summary>
    public async Task<T> PlayIn(Element place)
    {
        place.Add(this);
        try
        {
            return await Play();
        }
        finally
        {
            if (IsAlive) GameObject.Destroy();
        }
    }

    protected void Complete(T given)
    {
        Game.Log.Info($"{GameObject.Name} complete");
        (answer, IsComplete) = (given, true);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Opacity = 0;
        _ = this.FadeTo(1, 0.25);
        foreach (var characterElement in GameObject.AllBelow<CharacterElement>()) characterElement.Appear();
    }
}
