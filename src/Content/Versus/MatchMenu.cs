namespace Pawnhollow.Content;

/// <summary>The menu of a match. A choice that would cancel a running match needs two taps.</summary>
internal sealed class MatchMenu : Sheet<MatchMenuChoice>
{
    private readonly Button button;
    private readonly Group board;

    /// <param name="playStyle">Where two players sit. Null against a rival.</param>
    public MatchMenu(MultiplayerController controller, HumanVsHumanPlayStyle? playStyle) : base("Match menu", MatchMenuChoice.Resume)
    {
        var again = new Button(icon: "retry").RequireSecondTap(() => CloseWith(MatchMenuChoice.Again), () => controller.IsPlaying).Sized(84, 88);
        board = new Group("Board").Sized(540, 526).At(Anchor.Middle, 0, 43).Holding(
            new Image("panel", "Ground") { Solid = true }.Sized(540, 424).At(Anchor.Bottom).Holding(
                new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
                new Image("sprig").Sized(76, 40).At(Anchor.TopRight, -22, -15),
                new PrimaryButton(RequestClose, 168, name: "go on").At(Anchor.Top, 0, 54),
                new Button(icon: "home").RequireSecondTap(() => CloseWith(MatchMenuChoice.Home), () => controller.IsPlaying)
                    .Sized(84, 88).At(Anchor.BottomLeft, 42, 41),
                new Button(icon: "match", name: "choose").RequireSecondTap(() => CloseWith(MatchMenuChoice.Choose), () => controller.IsPlaying)
                    .Sized(84, 88).At(Anchor.BottomLeft, 150, 41),
                again.At(Anchor.BottomRight, playStyle is null ? 42 : 150, 41)),
            PaperLabel.Make("Battle.MatchTitle").At(Anchor.Top));
        if (playStyle is not null) board.Elements.First().Add(MakeSeatToggle(playStyle).Sized(84, 88).At(Anchor.BottomRight, 42, 41));
        button = MakeButton(RequestClose);
        button.KeepPressed = true;
        Page.Holding(board, button);
    }

    /// <summary>Creates the button that opens the menu. The open menu shows the same button in the same place.</summary>
    public static Button MakeButton(Action clicked) => new Button(icon: "menu", clicked: clicked).For(
        one => one.At(Anchor.TopRight, 28, 27), portrait: one => one.At(Anchor.TopLeft, 28, 27));

    protected override async Task AnimateIn() => await board.GrowFrom(button);

    protected override async Task AnimateOut()
    {
        button.KeepPressed = false;
        await board.ShrinkInto(button);
    }

    private static Toggle MakeSeatToggle(HumanVsHumanPlayStyle playStyle) => new(icon: "side-by-side", offIcon: "opposite", name: "seats",
        isOn: playStyle.IsPlayersOnSameSide, changed: isOn => playStyle.IsPlayersOnSameSide = isOn);
}
