namespace Pawnhollow.Framework;

/// <summary>The avatars of several profiles, as many side by side as fit, to choose one. The list scrolls if there are too many.</summary>
/// <example><code>
/// var list = new ProfileList(144, Play);
/// list.Show([new("7", "robot", "Oskar"), new("8", "moose", "Liv")]);
/// </code></example>
/// <param name="ring">Width of the ring around an avatar.</param>
/// <param name="touched">Called with the id of the clicked profile.</param>
/// <param name="added">Called on a click on the empty ring that adds a profile. Without it, there is no such ring.</param>
public sealed class ProfileList(float ring, Action<string> touched, Action? added = null) : Group("Children")
{
    private (ProfileListItem[] Children, string? Chosen, bool IsFull)? shown;

    /// <summary>How far the list can be scrolled back, in canvas units.</summary>
    public float HiddenAbove => GameObject.FindBelow<ScrollArea>()?.Offset ?? 0;

    /// <summary>How far the list can be scrolled on, in canvas units.</summary>
    public float HiddenBelow => GameObject.FindBelow<ScrollArea>() is { } area ? area.Range - area.Offset : 0;

    /// <summary>Replaces the profiles in the list.</summary>
    /// <param name="children">The profiles, from left to right.</param>
    /// <param name="chosen">Id of the profile with the golden ring.</param>
    /// <param name="isFull">Whether no profile can be added, so that there is no empty ring.</param>
    public void Show(IReadOnlyCollection<ProfileListItem> children, string? chosen = null, bool isFull = false)
    {
        // Nothing has changed: keep the buttons, since the player may be pressing one of them.
        if (shown is var (before, previous, full) && before.SequenceEqual(children) && previous == chosen && full == isFull) return;
        shown = ([.. children], chosen, isFull);
        GameObject.ClearChildren();
        // Leave room for the names, which hang below the rings.
        var gap = ring * 0.3f;
        var grid = new Grid(gap: gap) { LineGap = ring * 0.42f, CentresRest = true }.Padded(14, ring * 0.2f);
        foreach (var (id, face, name) in children)
        {
            var button = new AvatarButton(face, width: ring, name: $"child {id}")
            {
                Caption = name,
                Spacing = ring + gap,
                IsChosen = id == chosen,
            };
            button.Clicked += () =>
            {
                // The clicked avatar laughs until the list changes.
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
