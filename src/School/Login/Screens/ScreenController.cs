using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>A screen of the login flow that returns an answer of the user.</summary>
/// <param name="name">Name of the screen in analytics events. Never change it.</param>
public abstract class ScreenController<T>(string name) : Group(name)
{
    [Inject] private readonly IAnalytics analytics = null!;

    private T answer = default!;

    /// <summary>Seconds until the screen appears.</summary>
    public double Delay { get; init; }

    /// <summary>Whether the user has answered.</summary>
    protected bool IsComplete { get; private set; }

    /// <summary>Waits for the answer. The screen stays visible until its owner removes it.</summary>
    public virtual async Task<T> Play()
    {
        analytics.LogEvent("Display LoginAccess Screen", new Dictionary<string, object> { ["screen_name"] = GameObject.Name });
        IsComplete = false;
        await Until(() => IsComplete);
        return answer;
    }

    /// <summary>Adds the screen to an element, waits for the answer, and removes the screen.</summary>
    public async Task<T> PlayIn(Element parent)
    {
        parent.Add(this);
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
        _ = Run(Appear);
    }

    private async Task Appear()
    {
        if (Delay > 0) await RealSeconds(Delay);
        _ = this.FadeTo(1, 0.25);
        foreach (var characterElement in GameObject.AllBelow<CharacterElement>()) characterElement.Appear();
    }
}
