namespace Pawnhollow;

/// <summary>
/// The button on the title screen that opens the chess matches. Hangs on vines and swings when the screen opens. Less prominent than the
/// primary button.
/// </summary>
public sealed class MatchButton : Group
{
    private const float Diameter = 128;
    private const float SwingAngle = 2;
    private const double SwingTime = 3;

    private readonly Group hanging = new("Hanging");

    /// <param name="clicked">Called when the button is clicked.</param>
    public MatchButton(Action clicked) : base("Way to matches")
    {
        hanging.Holding(
            new Image("interface/match#vines", "Vines").Sized(128, 162).At(Anchor.Bottom, 6, 108),
            MakeButton("interface/match#way", clicked));
        hanging.Pivot = Anchor.Top;
        this.Sized(Diameter, 132).Holding(hanging);
    }

    /// <summary>Creates the round button with two kings on the background picture <paramref name="look"/>.</summary>
    public static Button MakeButton(string look, Action clicked)
    {
        var kings = new Group("Kings").Sized(108, 108).Rounded(54).At(Anchor.Middle, 0, 3);
        kings.Holding(
            new Image("pieces/king", "Day") { KeepsShape = true }.Sized(60, 66).At(Anchor.Middle, -21, 7),
            new Image("pieces/king@night", "Night") { KeepsShape = true }.Sized(60, 66).At(Anchor.Middle, 21, 7));
        return new Button(look, name: "match", clicked: clicked).Holding(kings).Sized(Diameter, 132).At(Anchor.Middle);
    }

    protected override void OnStarted() => _ = Run(async () => await RealTween(SwingTime, Ease.Linear,
        t => hanging.GameObject.Rotation = SwingAngle * (1 - t) * MathF.Sin(t * MathF.Tau * 2)));
}
