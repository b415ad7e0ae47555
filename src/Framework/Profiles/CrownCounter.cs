namespace Pawnhollow.Framework;

/// <summary>A label with the number of crowns of a profile, which parents look for first.</summary>
public sealed class CrownCounter : Element
{
    public CrownCounter(int crowns) : base("Crowns")
    {
        Touchable = false;
        this.Sized(104, 42).Holding(new Image("label").Fill(), new Image("place-crown").Sized(44, 31).At(Anchor.Left, 10, 3),
            new Label($"{crowns}", 28).Sized(40, 34).At(Anchor.Right, 9, 2));
    }
}
