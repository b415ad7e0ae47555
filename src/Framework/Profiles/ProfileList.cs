namespace Pawnhollow.Framework;

/// <summary>The faces of children, as many side by side as fit, to touch one of them. Where there are too many, they are scrolled.</summary>
/// <example><code>
/// var list = new ProfileList(144, Play);
/// list.Show([new("7", "robot", "Oskar"), new("8", "moose", "Liv")]);
/// </code></example>
/// <param name="ring">The width of a ring.</param>
/// <param name="touched">Gets the id of the child that was touched.</param>
/// <param name="added">What a touch on the empty ring does; without it, there is none.</param>
public sealed class ProfileList(float ring, Action<string> touched, Action? added = null) : Group("Children")
{
    private (ProfileListItem[] Children, string? Chosen, bool IsFull)? shown;

    /// <summary>How much of them one has to scroll back to.</summary>
    public float Above => GameObject.FindBelow<ScrollArea>()?.Offset ?? 0;

    /// <summary>How much of them one has to scroll on to.</summary>
    public float Below => GameObject.FindBelow<ScrollArea>() is { } area ? area.Range - area.Offset : 0;

    /// <summary>Shows these in place of those that are there.</summary>
    /// <param name="children">From left to right.</param>
    /// <param name="chosen">The id of the one who wears gold.</param>
    /// <param name="isFull">Whether there is no room for anybody else.</param>
    public void Show(IReadOnlyCollection<ProfileListItem> children, string? chosen = null, bool isFull = false)
    {
        // A finger may lie on one of them just now.
        if (shown is var (before, one, full) && before.SequenceEqual(children) && one == chosen && full == isFull) return;
        shown = ([.. children], chosen, isFull);
        GameObject.ClearChildren();
        // The name hangs below the ring.
        var grid = new Grid(gap: ring * 0.3f) { LineGap = ring * 0.42f, CentresRest = true }.Padded(14, ring * 0.2f);
        foreach (var item in children)
        {
            var (id, face, name) = item;
            var button = new AvatarButton(face, width: ring, name: $"child {id}") { Caption = name, IsChosen = id == chosen, IsPale = item.IsExpected };
            button.Clicked += () =>
            {
                // The chosen child laughs until something else comes.
                button.IsHappy = true;
                _ = button.Hop();
                touched(id);
            };
            grid.Add(button);
        }
        if (added is not null && !isFull)
            grid.Add(new Button("interface/children#new-child", clicked: added, name: "new child").Sized(ring * 0.78f, ring * 0.81f));
        Add(new ScrollArea(grid, bar: false));
    }
}
