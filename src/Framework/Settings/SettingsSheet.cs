using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// Settings for adults: a panel with a tab for each page. The title above names the current page, and the arrow goes back. A subpage takes
/// the place of the page that opens it.
/// </summary>
public abstract class SettingsSheet : Sheet
{
    private const float TabMargin = 34;
    private const float TabHeight = 76;
    private const float TabSpacing = 96;

    /// <summary>
    /// With up to this number of tabs, there is room for the character below them, and for tabs of full width above the page in portrait
    /// windows.
    /// </summary>
    private const int MaxWideTabs = 3;

    /// <summary>Seconds between two checks for new failure notices.</summary>
    private const double NoticeInterval = 1;

    private readonly Image board = new("panel", "Board") { Solid = true };
    private readonly Image paper = new("paper", "Paper");
    private readonly Image titlePanel = new Image("tray", "Sign").Sized(400, 78).At(Anchor.Top, 0, 34);
    private readonly List<(Button Tab, Image Icon, Label Words, string IconName, string Character, Action Open)> tabs = [];
    private readonly CharacterElement characterElement = new("pawn", 0.82f);
    private readonly Group beside = new("Beside the paper");
    private int chosen;
    private Action? back;

    [Inject] private readonly Screens screens = null!;

    protected SettingsSheet(string name) : base(name)
    {
        GameObject.Add(new IdleTimeout(() => IsAdultElsewhere));
        // Dim the title screen more than usual, or its icons could be taken for those of the panel.
        DimLayer.Colour = InterfaceColours.TracingPaper.WithAlpha(225);
        board.Add(beside);
        board.Add(paper.For(
            one => one.Fill(286, 24, 34, 40), one => one.Fill(TabMargin + TabHeight + 12, 24, 34, 40), one => one.Fill(30, 30 + TabSpacing, 30, 40)));
        // The character has no room in small windows, nor beside many tabs.
        beside.Add(characterElement.For(one => Shown(one.At(Anchor.Bottom, -442, 46), tabs.Count <= MaxWideTabs), one => Shown(one, false)));
        Page.Holding(
            board.For(
                one => one.Sized(1192, 562 + SpareHeight).At(Anchor.Top, 0, 134), one => one.Sized(904, 562 + SpareHeight).At(Anchor.Top, 0, 134),
                one => one.Sized(680, 1040 + SpareHeight).At(Anchor.Top, 0, 134)),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, -96, -12),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, 96, -12),
            titlePanel,
            new Button(icon: "back", clicked: GoBack).At(Anchor.TopLeft, 28, 27));
    }

    /// <summary>Distance from one tab to the next in portrait windows, where they lie side by side.</summary>
    private float PortraitTabSpacing => 200f * MaxWideTabs / Math.Max(tabs.Count, MaxWideTabs);

    /// <summary>Extra height of the panel in windows that are higher than those for which the screens are designed.</summary>
    private float SpareHeight => Page.Canvas?.SpareHeight ?? 0;

    /// <summary>Whether the adult is busy outside the game, such as on a login page in the browser.</summary>
    protected virtual bool IsAdultElsewhere => false;

    protected override void Escape() => GoBack();

    protected override Task AnimateIn()
    {
        characterElement.Appear();
        _ = Run(ShowFailureNotices);
        return base.AnimateIn();
    }

    /// <summary>
    /// Tells a user who has stopped waiting for an operation, but is still here, at once that it has failed. Otherwise a profile would
    /// appear in or vanish from the list without an explanation.
    /// </summary>
    private async Task ShowFailureNotices()
    {
        while (true)
        {
            await RealSeconds(NoticeInterval);
            if (screens.Open.LastOrDefault() == this) await screens.Notices.ShowAll(screens);
        }
    }

    /// <summary>Adds a page with its tab. The page is created anew each time it is opened.</summary>
    /// <param name="icon">Name of the icon on the tab.</param>
    /// <param name="text">Key of the tab's text; also the object name for tests.</param>
    /// <param name="page">Creates the page.</param>
    /// <param name="character">Name of the character that stands beside the page.</param>
    protected void AddTab(string icon, string text, Func<Element> page, string character = "pawn")
    {
        var number = tabs.Count;
        var (picture, words) = (new Image { Touchable = false }, new Label(fontSize: 28) { Touchable = false, Align = TextAlign.Left, SmallestSize = 16 });
        var tab = new Button("interface/children#page-tab", clicked: () => OpenTab(number), name: text).Holding(
            picture.Sized(46, 46).For(one => one.At(Anchor.Left, 20, 2), one => one.At(Anchor.Left, 15, 2), one => one.At(Anchor.Top, 0, 13)),
            words.Localized(text).Sized(156, 60).At(Anchor.Left, 76, 2).For(one => one.Faded(1), one => one.Faded(0)));
        beside.Add(tab.For(
            one => WithLook(one, number).Sized(240 + Overlap(number), TabHeight).At(Anchor.TopLeft, TabMargin, 46 + number * TabSpacing),
            one => WithLook(one, number).Sized(TabHeight + Overlap(number), TabHeight).At(Anchor.TopLeft, TabMargin, 46 + number * TabSpacing),
            one => WithLook(one, number, "interface/children#chosen-upper-tab")
                .Sized(PortraitTabSpacing - 10, TabHeight + Overlap(number)).At(Anchor.TopLeft, TabMargin + number * PortraitTabSpacing, 30)));
        tabs.Add((tab, picture, words, icon, character, () => Open(new Label().Localized(text), page())));
    }

    protected void OpenTab(int number)
    {
        chosen = number;
        for (var i = 0; i < tabs.Count; i++)
        {
            var (tab, picture, words, icon, _, _) = tabs[i];
            var isOpen = i == number;
            picture.Picture = Game.Content.Get<Picture>($"interface/icons#{icon}{(isOpen ? "-ink" : "")}");
            words.Colour = isOpen ? InterfaceColours.Ink : InterfaceColours.Cream;
            tab.Rearrange();
        }
        if (characterElement.GameObject.Name != tabs[number].Character)
        {
            characterElement.SetAppearance($"pieces/{tabs[number].Character}", null, null);
            if (characterElement.IsShown) characterElement.Appear();
        }
        tabs[number].Open();
    }

    /// <summary>Shows a page in place of the current one.</summary>
    /// <param name="title">Title above the panel.</param>
    /// <param name="content">The page.</param>
    /// <param name="before">Called by the back arrow. Without it, the arrow closes the sheet.</param>
    protected void Open(Label title, Element content, Action? before = null)
    {
        back = before;
        titlePanel.GameObject.ClearChildren();
        (title.FontSize, title.SmallestSize, title.Colour) = (38, 24, InterfaceColours.Cream);
        titlePanel.Add(title.Sized(350, 62).At(Anchor.Middle, 0, 2));
        paper.GameObject.ClearChildren();
        paper.Add(content);
    }

    private static CharacterElement Shown(CharacterElement one, bool isShown)
    {
        one.Touchable = isShown;
        return one.Faded(isShown ? 1 : 0);
    }

    /// <summary>Sets the picture of a tab. The chosen tab looks like a part of the page.</summary>
    private Button WithLook(Button tab, int number, string open = "interface/children#chosen-page-tab")
    {
        tab.Picture = number == chosen ? open : "interface/children#page-tab";
        return tab;
    }

    /// <summary>How far a tab extends under the page. Only the chosen one does.</summary>
    private float Overlap(int tab) => tab == chosen ? 44 : 0;

    private void GoBack()
    {
        if (back is { } before) ReturnTo(before);
        else RequestClose();
    }
}
