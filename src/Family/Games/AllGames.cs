/*
 * Shows the games of the catalogue in a grid, with an endless strip of character tiles below. The
 * constructor builds nothing: LateUpdate compares the screen shape with the one last built and, if
 * they differ, clears the page and calls Build. Build derives its sizes from the number of games
 * and columns, and gives MakeTile to the strip as its item factory.
 */
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>List of all the publisher's games, for parents, with a strip of their characters.</summary>
public sealed class AllGames : Sheet
{
    private const float EntryHigh = 107;
    private const float LineGap = 11;
    private const float Between = 12;
    private const float StripHigh = 106;
    private const float Tile = 154;

    /// <summary>Margin above the first entry.</summary>
    private const float Head = 106;

    /// <summary>Margin to the left and right of the entries.</summary>
    private const float Side = 46;

    private static readonly string[] Faces = ["apps/fox", "pieces/king", "apps/robot", "apps/acorn", "pieces/queen", "apps/duckling", "pieces/pawn"];

    /// <summary>
    /// Shape for which the page was built. Null at first, so the first LateUpdate builds the page.
    /// </summary>
    private ScreenShape? shape;

    public AllGames() : base("All games")
    {
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (shape == Game.Display.Shape) return;
        shape = Game.Display.Shape;
        Page.GameObject.ClearChildren();
        Build(shape.Value);
    }

    private void Build(ScreenShape shape)
    {
        var columns = shape == ScreenShape.Portrait ? 1 : 2;
        var wide = shape switch { ScreenShape.Wide => 496f, ScreenShape.Standard => 404, _ => 584 };
        LaunchpadAppItem[] apps = [.. Game.Content.All<LaunchpadAppItem>()];
        // Rounds up: five games in two columns give (5 + 1) / 2 = 3 rows.
        var lines = (apps.Length + columns - 1) / columns;
        var games = new Grid(columns, Between, "Games") { LineGap = LineGap }.Aligned(Anchor.TopLeft);
        foreach (var app in apps) games.Add(new GameItem(app).Sized(wide, EntryHigh));
        // The width has no gap after the last column, but the height keeps one after the last row.
        // Three rows in the wide shape give 2 * 508 - 12 = 1004 and 3 * 118 = 354.
        var (inside, high) = (columns * (wide + Between) - Between, lines * (EntryHigh + LineGap));
        var panel = new Image("frame-message", "Panel") { Solid = true }.Sized(inside + 2 * Side, Head + high + StripHigh + 80).At(Anchor.Middle);
        Page.Add(panel.Holding(
            new Label(fontSize: 40) { SmallestSize = 24 }.Localized("Launchpad.Title").Sized(inside - 120, 56).At(Anchor.Top, 0, 42),
            games.Sized(inside, high).At(Anchor.Top, 0, Head),
            new InfiniteScroll(Faces.Length, Tile + 6, MakeTile) { Rounding = 22 }.Sized(inside, StripHigh).At(Anchor.Top, 0, Head + high + 4),
            CreateCloseButton().At(Anchor.TopRight, -16, -18)));
        // Fill the empty cell of the last row with characters.
        if (apps.Length % columns == 0) return;
        (string Who, float X, float Size)[] friends = [("rook", -0.24f, 0.43f), ("knight", 0.02f, 0.46f), ("bishop", 0.28f, 0.43f)];
        // Only two columns can leave a cell empty, and it is the right one, so its middle is about
        // inside / 4 from the centre.
        foreach (var (who, x, size) in friends)
            panel.Add(new CharacterElement(who, size) { IsShown = true, Mood = "happy" }.At(Anchor.Top, inside / 4 + x * wide, Head + high - LineGap - 4));
    }

    /// <summary>
    /// The strip can ask for the same index again to fill its width, so each call must return a new
    /// element. The picture name drops the folder: "apps/fox" gives "tile-fox".
    /// </summary>
    private static Element MakeTile(int index)
    {
        var who = Faces[index];
        return new Group("Tile") { Rounding = 18, Touchable = false }.Sized(Tile, StripHigh).Holding(
            new Image($"apps/paper#tile-{who[(who.IndexOf('/') + 1)..]}").Fill(),
            new CharacterElement(who, 0.62f) { IsShown = true, Mood = "happy" }.At(Anchor.Bottom, 0, -36));
    }
}
