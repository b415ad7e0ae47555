namespace Pawnhollow.Content;

/// <summary>
/// Where the controls along the edges of the title and of a board in play stand, in every shape of window. Several rooms add theirs, and
/// here one sees that none takes the place of another. The middle belongs to the child.
/// </summary>
/// <example><code>new Button(icon: "map").At(Corners.Map)</code></example>
public static class CornerLayout
{
    /// <summary>The title: the face of the child who plays, 92 wide.</summary>
    public static readonly CornerPosition WhoPlays = new(Anchor.TopLeft, (32, 28));

    /// <summary>The title: one small button beside that face, or below it.</summary>
    public static readonly CornerPosition BesideWhoPlays = new(Anchor.TopLeft, (148, 36), square: (40, 141), upright: (148, 36));

    /// <summary>The title: a whole game of chess, 128 wide. In a high window it hangs from the name.</summary>
    public static readonly CornerPosition Match = new(Anchor.TopRight, (30, 136), upright: (266, 398)) { UprightAnchor = Anchor.Top };

    public static readonly CornerPosition Sound = new(Anchor.TopRight, (28, 27));

    public static readonly CornerPosition Parents = new(Anchor.BottomLeft, (28, 28));

    public static readonly CornerPosition Version = new(Anchor.BottomRight, (30, 20));

    /// <summary>The board: menu, map and help stand below each other, in a row where the window is less wide.</summary>
    public static readonly CornerPosition Menu = new(Anchor.TopRight, (28, 27));

    public static readonly CornerPosition Map = new(Anchor.TopRight, (28, 119), square: (120, 27), upright: (28, 119));

    public static readonly CornerPosition Help = new(Anchor.TopRight, (28, 211), square: (212, 27), upright: (28, 211));

    /// <summary>The board in schools: the face of the child who plays, 76 wide.</summary>
    public static readonly CornerPosition Pupil = new(Anchor.TopRight, (132, 28), square: (304, 27), upright: (132, 28));

    public static T At<T>(this T element, CornerPosition cornerPosition) where T : Element =>
        element.For(one => one.At(cornerPosition.Anchor, cornerPosition.Wide.X, cornerPosition.Wide.Y), one => one.At(cornerPosition.Anchor, cornerPosition.Square.X, cornerPosition.Square.Y),
            one => one.At(cornerPosition.UprightAnchor, cornerPosition.Upright.X, cornerPosition.Upright.Y));
}
