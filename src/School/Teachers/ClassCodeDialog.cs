using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>Shows a class code in letters that can be read from the last row of the classroom.</summary>
public sealed class ClassCodeDialog : Sheet
{
    /// <summary>Maximum scale of the letters, compared with those of <see cref="CodeInputView"/>.</summary>
    private const float MaxScale = 206f / 134;

    /// <summary>Space around the letters on the board.</summary>
    private const float Padding = 46;

    /// <summary>Minimum space between the board and the sides of the window.</summary>
    private const float Margin = 28;

    /// <summary>How far the paper label overlaps the board.</summary>
    private const float Overlap = 22;

    private readonly CodeTiles tiles;
    private readonly Row label;

    public ClassCodeDialog(GroupInfo group) : base("Class code")
    {
        var code = string.IsNullOrWhiteSpace(group.Code) ? "NULL" : group.Code;
        tiles = new CodeTiles(code.Length) { Text = code };
        label = Drawn.Paper("Pebblecap.StatusMenu.ClassCodeDisplayMessage", 34, group.Name).At(Anchor.Bottom);
        label.AnchorMin = label.AnchorMax = Anchor.Top;
        label.AnchoredPosition = new(0, -Overlap);
        Page.Add(new Group("Board").Holding(new Image("panel") { Solid = true }.Fill(), tiles.At(Anchor.Middle, 0, 4), label,
            CreateCloseButton().At(Anchor.TopRight, -20, -30))
            .For(board => Fit(board, 1280), board => Fit(board, 960), board => Fit(board, 720)).At(Anchor.Middle));
    }

    /// <summary>Scales the letters to the width of the window. Text and close button keep their size.</summary>
    private Group Fit(Group board, float window)
    {
        var size = tiles.Size;
        var scale = Math.Min(MaxScale, (window - 2 * (Margin + Padding)) / size.X);
        tiles.Scaled(scale);
        board.Sized(size.X * scale + 2 * Padding, size.Y * scale + 2 * Padding + 30);
        var words = label.GameObject.AllBelow<Label>().Single();
        words.Wide(Math.Min(words.PreferredWidth, board.Width - 160));
        return board;
    }
}
