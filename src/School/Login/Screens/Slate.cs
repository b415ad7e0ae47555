namespace Pawnhollow.School;

/// <summary>The teacher's slate on its legs, with its foot point where it is placed.</summary>
internal static class Slate
{
    /// <param name="sign">What is drawn on it.</param>
    public static Group Make(string? sign = null)
    {
        var slate = new Group("Slate").Sized(1, 1).Holding(
            new FixedSizeImage("interface/school#slate-legs").At(Anchor.Middle), new Image("panel").Sized(200, 146).At(Anchor.Middle, 0, 127));
        if (sign is not null) slate.Add(new Image("interface/icons#" + sign).Sized(92, 92).Faded(0.85f).At(Anchor.Middle, 0, 128));
        return slate;
    }
}
