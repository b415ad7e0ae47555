using Pawnhollow.Framework;

namespace Pawnhollow.Scenes;

/// <summary>Shows that something takes its time, until the last of those who wait lets go.</summary>
public sealed class SpinnerView : View
{
    private readonly List<object?> sources = [];
    private readonly Dictionary<object, Action> ways = [];

    /// <summary>Those who wait, in the order in which they came.</summary>
    public IReadOnlyList<object?> Sources => sources;

    /// <summary>Whether the user can end any of the waits.</summary>
    public bool CanBeGivenUp => ways.Count > 0;

    /// <summary>Shows the sign for a caller that begins to wait, or lets it go.</summary>
    /// <param name="visible">Whether the caller waits.</param>
    /// <param name="source">The caller.</param>
    /// <param name="giveUp">Ends the wait when the user does not want to wait any longer.</param>
    public void SetVisible(bool visible, object? source, Action? giveUp = null)
    {
        if (!visible) sources.Remove(source);
        else if (!sources.Contains(source)) sources.Add(source);
        if (source is not null && !visible) ways.Remove(source);
        else if (source is not null && giveUp is not null) ways[source] = giveUp;
        if (visible || sources.Count == 0) SetVisible(visible);
    }

    /// <summary>Ends all waits that the user can end.</summary>
    public void GiveUp()
    {
        var all = ways.Values.ToArray();
        ways.Clear();
        foreach (var giveUp in all) giveUp();
    }
}
