using Pawnhollow.Framework;

namespace Pawnhollow.Scenes;

/// <summary>Shows that something takes its time, until the last of those who wait lets go.</summary>
public sealed class SpinnerView : View
{
    private readonly List<object?> sources = [];

    /// <summary>Those who wait, in the order in which they came.</summary>
    public IReadOnlyList<object?> Sources => sources;

    /// <summary>Shows the sign for a caller that begins to wait, or lets it go.</summary>
    public void SetVisible(bool visible, object? source)
    {
        if (!visible) sources.Remove(source);
        else if (!sources.Contains(source)) sources.Add(source);
        if (visible || sources.Count == 0) SetVisible(visible);
    }
}
