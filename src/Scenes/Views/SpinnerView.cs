using Pawnhollow.Framework;

namespace Pawnhollow.Scenes;

/// <summary>Shows a waiting indicator as long as at least one caller waits.</summary>
public sealed class SpinnerView : View
{
    private readonly List<object?> sources = [];
    private readonly Dictionary<object, Action> cancelActions = [];

    /// <summary>The waiting callers, in the order in which they started.</summary>
    public IReadOnlyList<object?> Sources => sources;

    /// <summary>Whether the user can cancel any of the waits.</summary>
    public bool CanCancel => cancelActions.Count > 0;

    /// <summary>Adds or removes a waiting caller. Shows the indicator with the first one and hides it after the last one.</summary>
    /// <param name="visible">Whether the caller is waiting.</param>
    /// <param name="source">Identifies the caller.</param>
    /// <param name="cancel">Called if the user cancels the wait; null if that is not possible.</param>
    public void SetVisible(bool visible, object? source, Action? cancel = null)
    {
        if (!visible) sources.Remove(source);
        else if (!sources.Contains(source)) sources.Add(source);
        if (source is not null && !visible) cancelActions.Remove(source);
        else if (source is not null && cancel is not null) cancelActions[source] = cancel;
        if (visible || sources.Count == 0) SetVisible(visible);
    }

    /// <summary>Cancels all waits that can be cancelled.</summary>
    public void Cancel()
    {
        var all = cancelActions.Values.ToArray();
        cancelActions.Clear();
        foreach (var cancel in all) cancel();
    }
}
