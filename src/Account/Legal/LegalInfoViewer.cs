using Pawnhollow.Localisation;

namespace Pawnhollow.Account;

/// <summary>A long text in pages, with a count of them.</summary>
public sealed class LegalInfoViewer : Sheet
{
    private const int MaxCharacterPage = 1500;
    private const string Header = "Pebblecap.Legal.Header";

    private readonly Group place = new("Text");
    private readonly Label count = new(fontSize: 30);
    private readonly Button previous;
    private readonly Button next;
    private readonly LegalInformation information;
    private string[] pages = [];
    private int current;

    [Inject] private readonly Texts texts = null!;

    public LegalInfoViewer(LegalInformation information) : base("Legal information")
    {
        this.information = information;
        previous = new Button(icon: "left", clicked: () => SetPage(current - 1), name: "previous page");
        next = new Button(icon: "right", clicked: () => SetPage(current + 1), name: "next page");
        Page.Holding(new Group("Board").Holding(
            new Image("frame-message") { Solid = true }.Fill(),
            place.Fill(56, 48, 44, 118),
            new Row(36, "Pages") { previous.Sized(64, 67), count.Sized(130, 44), next.Sized(64, 67) }.At(Anchor.Bottom, 0, 36),
            MakeCross().At(Anchor.TopRight, -28, -22)).For(
                board => board.Sized(980, 632).At(Anchor.Middle), board => board.Sized(900, 632).At(Anchor.Middle),
                board => board.Sized(650, 1100).At(Anchor.Middle)));
    }

    protected override void Created()
    {
        base.Created();
        pages = [.. information.GetLegalInfoContent(texts.Get(Header)).Chunk(MaxCharacterPage).Select(page => new string(page))];
        SetPage(0);
    }

    /// <summary>Each page begins at its top.</summary>
    private void SetPage(int page)
    {
        current = page;
        (previous.Locked, next.Locked) = (page == 0, page == pages.Length - 1);
        count.Text = $"{page + 1} / {pages.Length}";
        place.Thing.ClearChildren();
        var words = new Label(pages[page], 24) { FontName = "HollowRound-Medium", Align = TextAlign.Left };
        place.Add(new ScrollArea(new Column(0, "Words") { words.FillWidth(0, 40) }.Aligned(Anchor.TopLeft).FillWidth()) { IsOnPaper = true });
    }
}
