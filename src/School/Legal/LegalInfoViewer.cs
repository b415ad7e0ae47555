using System.Text.RegularExpressions;
using Pawnhollow.Localisation;
using Group = Pawnhollow.Engine.Group;

namespace Pawnhollow.School;

/// <summary>A long text in pages, with a count of them.</summary>
public sealed partial class LegalInfoViewer : Sheet
{
    private const string Header = "Pebblecap.Legal.Header";

    private readonly Group place = new("Text");
    private readonly Label count = new(fontSize: 30);
    private readonly Row turner;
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
        turner = new Row(36, "Pages") { previous.Sized(64, 67), count.Sized(130, 44), next.Sized(64, 67) };
        Page.Holding(new Group("Board").Holding(
            new Image("frame-message") { Solid = true }.Fill(),
            place.Fill(56, 48, 44, 118),
            turner.At(Anchor.Bottom, 0, 36),
            CreateCloseButton().At(Anchor.TopRight, -28, -22)).For(
                board => board.Sized(980, 632).At(Anchor.Middle), board => board.Sized(900, 632).At(Anchor.Middle),
                board => board.Sized(650, 1100).At(Anchor.Middle)));
    }

    /// <summary>So many letters a page has.</summary>
    public int MaxCharacterPage { get; init; } = 1500;

    protected override void OnCreated()
    {
        base.OnCreated();
        pages = [.. information.GetLegalInfoContent(texts.Get(Header)).Chunk(MaxCharacterPage).Select(page => new string(page))];
        turner.GameObject.Active = pages.Length > 1;
        SetPage(0);
    }

    /// <summary>Below each line stands the name of a work.</summary>
    [GeneratedRegex("(?<=-{25})\\n(.+)\\n")]
    private static partial Regex Name();

    /// <summary>Each page begins at its top.</summary>
    private void SetPage(int page)
    {
        current = page;
        (previous.Locked, next.Locked) = (page == 0, page == pages.Length - 1);
        count.Text = $"{page + 1} / {pages.Length}";
        place.GameObject.ClearChildren();
        var words = new Column(8, "Words").Aligned(Anchor.TopLeft);
        var parts = Name().Split(pages[page]);
        if (page == 0 && parts[0].Split('\n', 2) is [var title, var rest])
        {
            words.Add(Part(title, 36, isHeading: true));
            parts[0] = rest;
        }
        for (var i = 0; i < parts.Length; i++) words.Add(Part(parts[i], 24, isHeading: i % 2 == 1));
        place.Add(new ScrollArea(words.FillWidth()) { IsOnPaper = true });
    }

    private static Label Part(string text, float fontSize, bool isHeading) =>
        new Label(text, fontSize) { FontName = isHeading ? "HollowRound-Bold" : "HollowRound-Medium", Align = TextAlign.Left }.FillWidth(0, 40);
}
