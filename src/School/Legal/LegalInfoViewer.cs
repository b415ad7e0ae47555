/*
 * Cuts the licence text into pages of limited length and shows one at a time. OnCreated builds the
 * pages once and opens the first. From then on the two buttons call SetPage, which stores the
 * index in current and rebuilds the shown text from pages.
 */
using System.Text.RegularExpressions;
using Pawnhollow.Localisation;
using Group = Pawnhollow.Engine.Group;

namespace Pawnhollow.School;

/// <summary>Sheet that shows the licences in pages.</summary>
public sealed partial class LegalInfoViewer : Sheet
{
    private readonly Group content = new("Text");
    private readonly Label count = new(fontSize: 30);
    private readonly Row pageButtons;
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
        pageButtons = new Row(36, "Pages") { previous.Sized(64, 67), count.Sized(130, 44), next.Sized(64, 67) };
        Page.Holding(new Group("Board").Holding(
            new Image("frame-message") { Solid = true }.Fill(),
            content.Fill(56, 48, 44, 118),
            pageButtons.At(Anchor.Bottom, 0, 36),
            CreateCloseButton().At(Anchor.TopRight, -28, -22)).For(
                board => board.Sized(980, 632).At(Anchor.Middle), board => board.Sized(900, 632).At(Anchor.Middle),
                board => board.Sized(650, 1100).At(Anchor.Middle)));
    }

    /// <summary>Text key of the first line.</summary>
    public string Header { get; init; } = "Pebblecap.Legal.Header";

    /// <summary>Number of characters per page.</summary>
    public int MaxCharacterPage { get; init; } = 1500;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Cuts by character count alone: at 1500, a text of 3200 characters gives pages of 1500,
        // 1500 and 200.
        pages = [.. information.GetLegalInfoContent(texts.Get(Header)).Chunk(MaxCharacterPage).Select(page => new string(page))];
        pageButtons.GameObject.Active = pages.Length > 1;
        SetPage(0);
    }

    /// <summary>Matches the name of a component, which follows a dashed line.</summary>
    [GeneratedRegex("(?<=-{25})\\n(.+)\\n")]
    private static partial Regex Name();

    /// <summary>Shows a page, scrolled to its top.</summary>
    private void SetPage(int page)
    {
        // A zero-based index into pages. The previous button is locked at 0 and the next one at
        // the last index, so that neither leads outside the array.
        current = page;
        (previous.Locked, next.Locked) = (page == 0, page == pages.Length - 1);
        count.Text = $"{page + 1} / {pages.Length}";
        content.GameObject.ClearChildren();
        var column = new Column(8, "Words").Aligned(Anchor.TopLeft);
        // Split also returns the captured names, so text and names alternate: text, name, text
        // gives indexes 0, 1, 2, and the loop below takes odd indexes as headings.
        var parts = Name().Split(pages[page]);
        // Only page 0 starts with the header, whose first line becomes the larger title. Without a
        // line break the pattern does not match and the text stays whole.
        if (page == 0 && parts[0].Split('\n', 2) is [var title, var rest])
        {
            column.Add(Part(title, 36, isHeading: true));
            parts[0] = rest;
        }
        for (var i = 0; i < parts.Length; i++) column.Add(Part(parts[i], 24, isHeading: i % 2 == 1));
        // A new scroll area for each page, so no scroll position carries over.
        content.Add(new ScrollArea(column.FillWidth()) { IsOnPaper = true });
    }

    private static Label Part(string text, float fontSize, bool isHeading) =>
        new Label(text, fontSize) { UsesTextFont = !isHeading, Align = TextAlign.Left }.FillWidth(0, 40);
}
