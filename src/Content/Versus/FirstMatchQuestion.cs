using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>
/// Asks a child that has not begun the story whether it wants to play a whole match. The child need not read: there are many rivals, one
/// startled king, and two things that can be touched. The flower stays in bloom: it means "first the story".
/// </summary>
internal sealed class FirstMatchQuestion : Sheet<FirstMatchAnswer>
{
    private const string FirstRow = "rnbqkbnr";

    private readonly Element paper;
    private readonly Button way;
    private readonly Group plant;
    private readonly IReadOnlyList<Element> replaced;

    /// <summary>How much of its way the flower has gone, from 0 to 1.</summary>
    private float shareAside;

    /// <param name="replaced">What the title has of all this, in whose place it stands meanwhile.</param>
    public FirstMatchQuestion(IReadOnlyList<Element> replaced) : base("First match", FirstMatchAnswer.Neither)
    {
        this.replaced = replaced;
        way = MatchButton.MakeButton("interface/match#way-open", "match", RequestClose);
        plant = new Group("Flower").Holding(
            Title.MakeStalk(), Title.MakeFlower(() => CloseWith(FirstMatchAnswer.Story)));
        paper = new Image("frame-message", "Paper") { Solid = true }.Sized(426, 488).Holding(
            new Label(fontSize: 34) { SmallestSize = 24 }.Localized("BattleArena.First.Title").Sized(340, 48).At(Anchor.Top, 0, 64),
            MakeCrowd().At(Anchor.Top, 0, 108),
            new Label(fontSize: 24) { FontName = "HollowRound-Medium", SmallestSize = 18 }.Localized("BattleArena.First.Message")
                .Sized(316, 64).At(Anchor.Bottom, 0, 148),
            new Button("answer-gold", text: "", name: "play a match", clicked: () => CloseWith(FirstMatchAnswer.Match))
                .Localized("BattleArena.First.Play").Sized(302, 78).At(Anchor.Bottom, 0, 60));
        Page.Holding(plant,
            paper.For(one => one.At(Anchor.Right, 28, -88), portrait: one => one.At(Anchor.Top, 0, 165)),
            way.For(one => one.At(Anchor.TopRight, 30, 136), portrait: one => one.At(Anchor.Top, 180, 90)));
    }

    protected override async Task AnimateIn()
    {
        foreach (var element in replaced) element.Opacity = 0;
        _ = paper.GrowFrom(way);
        await Tween(0.3, Ease.QuadInOut, t => shareAside = t);
    }

    protected override async Task AnimateOut()
    {
        _ = paper.ShrinkInto(way);
        var before = shareAside;
        try
        {
            await Tween(0.2, Ease.QuadInOut, t => shareAside = before * (1 - t));
        }
        finally
        {
            foreach (var element in replaced) element.Opacity = 1;
        }
    }

    /// <summary>Where there is no room beside the paper, the flower goes out of its way, also when the window changes meanwhile.</summary>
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
        plant.Fill(right, down, -right, -down);
    }

    /// <summary>A whole side of the night before one small king.</summary>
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
