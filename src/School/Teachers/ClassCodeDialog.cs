using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>Shows the code of a class so large that it can be read from the last row.</summary>
public sealed class ClassCodeDialog : Sheet
{
    private const float Growth = 206f / 134;

    public ClassCodeDialog(GroupInfo group) : base("Class code")
    {
        var code = string.IsNullOrWhiteSpace(group.Code) ? "NULL" : group.Code;
        var places = new CodePlaces(code.Length, 14) { Text = code };
        var wide = (code.Length * 128 - 14) * Growth + 120;
        Page.Holding(new Group("Board").Sized(wide, 330).Holding(
            new Image("panel") { Solid = true }.Fill(), places.Scaled(Growth).At(Anchor.Middle, 0, 4),
            Drawn.Paper("Pebblecap.StatusMenu.ClassCodeDisplayMessage", 34, group.Name).For(one => one.AtMost(wide - 120).At(Anchor.Top, 0, -62)),
            MakeCross().At(Anchor.TopRight, -28, -22)).For(
                board => board.Scaled(1), board => board.Scaled(Math.Min(1, 900 / wide)), board => board.Scaled(Math.Min(1, 664 / wide))).At(Anchor.Middle));
    }
}
