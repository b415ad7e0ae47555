namespace Pawnhollow.Content;

/// <summary>
/// Positions of the controls along the edges of the window, for each window shape; the middle stays free for the game. They are in one
/// file, because several projects add controls, and overlaps are easy to see there.
/// </summary>
/// <example><code>new Button(icon: "map").At(CornerLayout.Map)</code></example>
public static class CornerLayout
{
    /// <summary>Title: the avatar of the current profile, 92 wide.</summary>
    public static readonly CornerPosition Avatar = new(Anchor.TopLeft, (32, 28));

    /// <summary>Title: a small button beside the <see cref="Avatar"/>, or below it in a square window.</summary>
    public static readonly CornerPosition BesideAvatar = new(Anchor.TopLeft, (148, 36), square: (40, 141), upright: (148, 36));

    /// <summary>Title: the button for a chess match, 128 wide. In a portrait window it hangs from the name of the game.</summary>
    public static readonly CornerPosition Match = new(Anchor.TopRight, (30, 136), upright: (266, 398)) { UprightAnchor = Anchor.Top };

    public static readonly CornerPosition Sound = new(Anchor.TopRight, (28, 27));

    public static readonly CornerPosition Parents = new(Anchor.BottomLeft, (28, 28));

    public static readonly CornerPosition Version = new(Anchor.BottomRight, (30, 20));

    /// <summary>In play: menu, map and help stand below each other, but in a row in a square window.</summary>
    public static readonly CornerPosition Menu = new(Anchor.TopRight, (28, 27));

    public static readonly CornerPosition Map = new(Anchor.TopRight, (28, 119), square: (120, 27), upright: (28, 119));

    public static readonly CornerPosition Help = new(Anchor.TopRight, (28, 211), square: (212, 27), upright: (28, 211));

    /// <summary>In play, only in schools: the avatar of the current profile, 76 wide.</summary>
    public static readonly CornerPosition Pupil = new(Anchor.TopRight, (132, 28), square: (28, 119), upright: (132, 28));

    public static T At<T>(this T element, CornerPosition cornerPosition) where T : Element =>
        element.For(one => one.At(cornerPosition.Anchor, cornerPosition.Wide.X, cornerPosition.Wide.Y),
            one => one.At(cornerPosition.Anchor, cornerPosition.Square.X, cornerPosition.Square.Y),
            one => one.At(cornerPosition.UprightAnchor, cornerPosition.Upright.X, cornerPosition.Upright.Y));
}
