using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// For grown-ups: a board with a large paper, and a tab for each page at its side. A sign above says where one is, and the arrow leads
/// back. What a page opens takes its place on the paper.
/// </summary>
public abstract class SettingsSheet : Sheet
{
    private const float Aside = 34;
    private const float TabHigh = 76;
    private const float BetweenTabs = 96;

    /// <summary>So many tabs leave room for the friend below them, and for each other above an upright paper.</summary>
    private const int UsualTabs = 3;

    /// <summary>From one look for news to the next, in seconds.</summary>
    private const double BetweenLooks = 1;

    private readonly Image board = new("panel", "Board") { Solid = true };
    private readonly Image paper = new("paper", "Paper");
    private readonly Image sign = new Image("tray", "Sign").Sized(400, 78).At(Anchor.Top, 0, 34);
    private readonly List<(Button Tab, Image Icon, Label Words, string IconName, string Friend, Action Open)> tabs = [];
    private readonly CharacterElement characterElement = new("pawn", 0.82f);
    private readonly Group beside = new("Beside the paper");
    private int chosen;
    private Action? back;

    [Inject] private readonly Screens screens = null!;

    protected SettingsSheet(string name) : base(name)
    {
        // The signs of the title must not be read between those of the board.
        DimLayer.Colour = InterfaceColours.TracingPaper.WithAlpha(225);
        board.Add(beside);
        board.Add(paper.For(
            one => one.Fill(286, 24, 34, 40), one => one.Fill(Aside + TabHigh + 12, 24, 34, 40), one => one.Fill(30, 30 + BetweenTabs, 30, 40)));
        // Small windows have no room for it, and neither have many tabs.
        beside.Add(characterElement.For(one => Shown(one.At(Anchor.Bottom, -442, 46), tabs.Count <= UsualTabs), one => Shown(one, false)));
        Page.Holding(
            board.For(
                one => one.Sized(1192, 562 + SpareHeight).At(Anchor.Top, 0, 134), one => one.Sized(904, 562 + SpareHeight).At(Anchor.Top, 0, 134),
                one => one.Sized(680, 1040 + SpareHeight).At(Anchor.Top, 0, 134)),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, -96, -12),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, 96, -12),
            sign,
            new Button(icon: "back", clicked: GoBack).At(Anchor.TopLeft, 28, 27));
    }

    /// <summary>From one tab to the next where they lie in a row.</summary>
    private float AcrossTabs => 200f * UsualTabs / Math.Max(tabs.Count, UsualTabs);

    /// <summary>How much longer the paper is in a window that is higher than those for which screens are drawn.</summary>
    private float SpareHeight => Page.Canvas?.SpareHeight ?? 0;

    protected override void Escape() => GoBack();

    protected override Task AnimateIn()
    {
        characterElement.Appear();
        _ = Run(TellNews);
        return base.AnimateIn();
    }

    /// <summary>
    /// Whoever has not waited, but is still here, hears at once what has been refused. Else a child would come or go before his eyes without a word.
    /// </summary>
    private async Task TellNews()
    {
        while (true)
        {
            await RealSeconds(BetweenLooks);
            if (screens.Open.LastOrDefault() == this) await screens.News.Tell(screens);
        }
    }

    /// <summary>Adds a page behind a tab. It is made anew each time it is opened.</summary>
    /// <param name="text">The key of its words, which are also its name for tests.</param>
    /// <param name="icon">The sign on it.</param>
    /// <param name="page">What lies on the paper then.</param>
    /// <param name="friend">The piece that stands beside it.</param>
    protected void AddTab(string text, string icon, Func<Element> page, string friend = "pawn")
    {
        var number = tabs.Count;
        var (picture, words) = (new Image { Touchable = false }, new Label(fontSize: 28) { Touchable = false, Align = TextAlign.Left, SmallestSize = 16 });
        var tab = new Button("interface/children#page-tab", clicked: () => OpenTab(number), name: text).Holding(
            picture.Sized(46, 46).For(one => one.At(Anchor.Left, 20, 2), one => one.At(Anchor.Left, 15, 2), one => one.At(Anchor.Top, 0, 13)),
            words.Localized(text).Sized(156, 60).At(Anchor.Left, 76, 2).For(one => one.Faded(1), one => one.Faded(0)));
        beside.Add(tab.For(
            one => WithLook(one, number).Sized(240 + Reach(number), TabHigh).At(Anchor.TopLeft, Aside, 46 + number * BetweenTabs),
            one => WithLook(one, number).Sized(TabHigh + Reach(number), TabHigh).At(Anchor.TopLeft, Aside, 46 + number * BetweenTabs),
            one => WithLook(one, number, "interface/children#chosen-upper-tab")
                .Sized(AcrossTabs - 10, TabHigh + Reach(number)).At(Anchor.TopLeft, Aside + number * AcrossTabs, 30)));
        tabs.Add((tab, picture, words, icon, friend, () => Open(new Label().Localized(text), page())));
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
        if (characterElement.GameObject.Name != tabs[number].Friend)
        {
            characterElement.Become($"pieces/{tabs[number].Friend}", null, null);
            if (characterElement.IsHere) characterElement.Appear();
        }
        tabs[number].Open();
    }

    /// <summary>Puts something on the paper.</summary>
    /// <param name="title">Says where one is.</param>
    /// <param name="content">What is on it.</param>
    /// <param name="before">Where the arrow leads; without it, it closes all.</param>
    protected void Open(Label title, Element content, Action? before = null)
    {
        back = before;
        sign.GameObject.ClearChildren();
        (title.FontSize, title.SmallestSize, title.Colour) = (38, 24, InterfaceColours.Cream);
        sign.Add(title.Sized(350, 62).At(Anchor.Middle, 0, 2));
        paper.GameObject.ClearChildren();
        paper.Add(content);
    }

    private static CharacterElement Shown(CharacterElement one, bool isShown)
    {
        one.Touchable = isShown;
        return one.Faded(isShown ? 1 : 0);
    }

    /// <summary>Gives a tab its picture: the chosen one looks like a part of the paper.</summary>
    private Button WithLook(Button tab, int number, string open = "interface/children#chosen-page-tab")
    {
        tab.Look = number == chosen ? open : "interface/children#page-tab";
        return tab;
    }

    /// <summary>How far a tab reaches under the paper. Only the chosen one does.</summary>
    private float Reach(int tab) => tab == chosen ? 44 : 0;

    private void GoBack()
    {
        if (back is { } before) before();
        else RequestClose();
    }
}
