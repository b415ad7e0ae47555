using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>Shows the code of a class so large that it can be read from the last row.</summary>
public sealed class ClassCodeDialog : Sheet
{
    /// <summary>How much larger the letters can be than where a child types them.</summary>
    private const float Largest = 206f / 134;

    /// <summary>Around the letters, and outside the board.</summary>
    private const float Air = 46;
    private const float Margin = 28;

    /// <summary>So far the slip of paper lies on the board.</summary>
    private const float Overlap = 22;

    private readonly CodePlaces places;
    private readonly Row slip;

    public ClassCodeDialog(GroupInfo group) : base("Class code")
    {
        var code = string.IsNullOrWhiteSpace(group.Code) ? "NULL" : group.Code;
        places = new CodePlaces(code.Length, 14) { Text = code };
        slip = Drawn.Paper("Pebblecap.StatusMenu.ClassCodeDisplayMessage", 34, group.Name).At(Anchor.Bottom);
        slip.AnchorMin = slip.AnchorMax = Anchor.Top;
        slip.AnchoredPosition = new(0, -Overlap);
        Page.Add(new Group("Board").Holding(new Image("panel") { Solid = true }.Fill(), places.At(Anchor.Middle, 0, 4), slip, CreateCloseButton().At(Anchor.TopRight, -20, -30))
            .For(board => Fit(board, 1280), board => Fit(board, 960), board => Fit(board, 720)).At(Anchor.Middle));
    }

    /// <summary>The letters take all the room that a window has. Words and cross stay as large as they are everywhere.</summary>
    private Group Fit(Group board, float window)
    {
        var size = places.Size;
        var growth = Math.Min(Largest, (window - 2 * (Margin + Air)) / size.X);
        places.Scaled(growth);
        board.Sized(size.X * growth + 2 * Air, size.Y * growth + 2 * Air + 30);
        var words = slip.GameObject.AllBelow<Label>().Single();
        words.Wide(Math.Min(words.PreferredWidth, board.Width - 160));
        return board;
    }
}
