using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>
/// Asks a player who has not begun the story whether to play a whole match, or first the story (the primary button). No reading is needed:
/// the picture shows many rivals and one startled king.
/// </summary>
internal sealed class FirstMatchQuestion : Sheet<FirstMatchAnswer>
{
    private const string FirstRow = "rnbqkbnr";

    private readonly Element paper;
    private readonly Button matchButton;
    private readonly Group flower;
    private readonly IReadOnlyList<Element> replaced;

    /// <summary>How far the primary button has moved aside, from 0 to 1.</summary>
    private float shareAside;

    /// <param name="replaced">The elements of the title that this sheet replaces by its own. They are hidden meanwhile.</param>
    public FirstMatchQuestion(IReadOnlyList<Element> replaced) : base("First match", FirstMatchAnswer.Neither)
    {
        this.replaced = replaced;
        matchButton = MatchButton.MakeButton("interface/match#way-open", RequestClose);
        flower = new Group("Flower").Holding(
            Title.MakeStalk(), Title.MakePrimaryButton(() => CloseWith(FirstMatchAnswer.Story)));
        paper = new Image("frame-message", "Paper") { Solid = true }.Sized(426, 488).Holding(
            new Label(fontSize: 34) { SmallestSize = 24 }.Localized("BattleArena.First.Title").Sized(340, 48).At(Anchor.Top, 0, 64),
            MakeCrowd().At(Anchor.Top, 0, 108),
            new Label(fontSize: 24) { UsesTextFont = true, SmallestSize = 18 }.Localized("BattleArena.First.Message")
                .Sized(316, 64).At(Anchor.Bottom, 0, 148),
            new Button("answer-gold", text: "", name: "play a match", clicked: () => CloseWith(FirstMatchAnswer.Match))
                .Localized("BattleArena.First.Play").Sized(302, 78).At(Anchor.Bottom, 0, 60));
        Page.Holding(flower,
            paper.For(one => one.At(Anchor.Right, 28, -88), portrait: one => one.At(Anchor.Top, 0, 165)),
            matchButton.For(one => one.At(Anchor.TopRight, 30, 136), portrait: one => one.At(Anchor.Top, 180, 90)));
    }

    protected override async Task AnimateIn()
    {
        foreach (var element in replaced) element.Opacity = 0;
        _ = paper.GrowFrom(matchButton);
        await Tween(0.3, Ease.QuadInOut, t => shareAside = t);
    }

    protected override async Task AnimateOut()
    {
        _ = paper.ShrinkInto(matchButton);
        var start = shareAside;
        try
        {
            await Tween(0.2, Ease.QuadInOut, t => shareAside = start * (1 - t));
        }
        finally
        {
            foreach (var element in replaced) element.Opacity = 1;
        }
    }

    /// <summary>Moves the primary button aside where there is no room beside the paper, also when the window changes meanwhile.</summary>
    protected override void LateUpdate()
    {
        var window = Page.Canvas!;
        var (right, down) = window.Shape switch
        {
            ScreenShape.Wide => (Math.Min(0, window.Width / 2 - 594), 0),
            ScreenShape.Standard => (-218, 0),
            _ => (0f, Math.Max(245, 783 - window.Height / 2)),
        };
        (right, down) = (right * shareAside, down * shareAside);
        flower.Fill(right, down, -right, -down);
    }

    /// <summary>Creates the picture of a whole enemy army in front of one small king.</summary>
    private static Group MakeCrowd()
    {
        var crowd = new Group("Crowd").Sized(300, 168).Holding(new Image("interface/match#crowded-board", "Board").At(Anchor.Bottom));
        for (var i = 0; i < FirstRow.Length; i++) crowd.Holding(Small(ChessPieces.Kinds[FirstRow[i].ToString()], -105 + 30 * i, 104));
        for (var i = 0; i < FirstRow.Length; i++) crowd.Holding(Small("pawn", -112 + 32 * i, 78));
        var king = new Group("King").Sized(0, 0).At(Anchor.Bottom, 0, 26);
        king.Add(new GameObject("Body", new Puppet("pieces/king") { Mood = "check" }, new Animator(), new Blinking())
        {
            Scale = Puppet.ScaleOnScreen(0.3f),
        });
        return crowd.Holding(king);

        static Element Small(string kind, float x, float y) =>
            new Image($"pieces/{kind}@night", kind) { KeepsShape = true }.Sized(44, 57).At(Anchor.Bottom, x, y - 8);
    }
}
