namespace Pawnhollow.School;

/// <summary>The teacher's slate on its legs. It is placed by its foot point.</summary>
internal static class Slate
{
    /// <param name="icon">Name of the icon to draw on the slate. Null leaves it empty for other content.</param>
    public static Group Make(string? icon = null)
    {
        var slate = new Group("Slate").Sized(1, 1).Holding(
            new FixedSizeImage("interface/school#slate-legs").At(Anchor.Middle), new Image("panel").Sized(200, 146).At(Anchor.Middle, 0, 127));
        if (icon is not null) slate.Add(new Image("interface/icons#" + icon).Sized(92, 92).Faded(0.85f).At(Anchor.Middle, 0, 128));
        return slate;
    }
}
