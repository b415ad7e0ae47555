/*
 * Builds the sheet of the debug menu: a row of tabs above a paper that holds one page. Creation, a
 * tap on a tab and a page's own refresh all lead to ShowTabs, which reads the debuggers again,
 * rebuilds the tabs and creates the chosen page anew. The choice is kept as a title in
 * DebugSystem, so it outlives this sheet.
 */
using System.Numerics;

namespace Pawnhollow;

/// <summary>The open debug menu, with a tab for each page. Begins with the page that was open last.</summary>
public sealed class DebugModeMenu : Sheet
{
    private const string Tab = "interface/children#page-tab";
    private const string OpenTab = "interface/children#chosen-page-tab";
    private const float TabHeight = 72;
    private const float MaxTabWidth = 112;
    /// <summary>
    /// Serves both as the gap of the grid and in WidthOf, which subtracts it from each tab's share,
    /// so the two must stay equal for the row to fit.
    /// </summary>
    private const float TabGap = 6;

    private readonly Image paper = new("paper", "Paper");
    private readonly Grid tabs = new(gap: TabGap, name: "Tabs");

    [Inject] private readonly DebugSystem debugSystem = null!;

    public DebugModeMenu() : base("Testers' drawer") => Page.Holding(
        new Image("panel", "Board") { Solid = true }.Fill(16, 16, 16, 16).Holding(
            tabs.Aligned(Anchor.Left).High(TabHeight).At(Anchor.TopLeft, 0, 30).FillWidth(28, 128),
            paper.Fill(26, TabHeight + 42, 26, 34)),
        CreateCloseButton().At(Anchor.TopRight, 30, 26));

    /// <summary>
    /// The tabs are built here and not in the constructor, because they need the injected
    /// debugSystem.
    /// </summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        ShowTabs();
    }

    /// <summary>Slides in from the left edge, where its button is.</summary>
    protected override async Task AnimateIn() => await Tween(0.2, Ease.QuadOut, t => Page.Shift = new Vector2((t - 1) * 400, 0));

    protected override async Task AnimateOut() => await Tween(0.12, Ease.QuadIn, t =>
    {
        Page.Shift = new Vector2(-t * 400, 0);
        Page.Opacity = 1 - t;
    });

    private void ShowTabs()
    {
        // Debuggers filters and sorts anew on each read, so it is read once to keep the tabs,
        // their count and the open page in agreement.
        var pages = debugSystem.Debuggers;
        // If no shown page has the last title, for example because its debugger was disabled, the
        // page with the highest priority opens. Needs at least one page.
        var open = pages.FirstOrDefault(page => page.Title == debugSystem.LastPage) ?? pages[0];
        tabs.GameObject.ClearChildren();
        tabs.Columns = pages.Count;
        foreach (var page in pages) tabs.Add(MakeTab(page, page == open, pages.Count));
        Show(open);
    }

    /// <summary>
    /// With 5 pages and a room of 1090, a share is 218 - 6 = 212, which is cut to 112. With 10
    /// pages it is 109 - 6 = 103.
    /// </summary>
    private Button MakeTab(Debugger page, bool isOpen, int count) =>
        new Button(isOpen ? OpenTab : Tab, clicked: () => OpenPage(page), name: page.Title).Holding(
            new Image($"interface/icons#{page.Icon}{(isOpen ? "-ink" : "")}") { Touchable = false }.Sized(34, 34).At(Anchor.Top, 0, 8),
            new Label(page.Title, 20)
            {
                Touchable = false,
                SmallestSize = 11,
                Colour = isOpen ? InterfaceColours.Ink : InterfaceColours.Cream,
            }.High(24).At(Anchor.Bottom, 0, 5).FillWidth(6, 6))
        .For(one => one.Sized(WidthOf(1090, count), TabHeight), one => one.Sized(WidthOf(770, count), TabHeight),
            one => one.Sized(WidthOf(530, count), TabHeight));

    /// <summary>Width of a tab. Depends on the number of tabs, so that all fit beside each other.</summary>
    private static float WidthOf(float room, int count) => Math.Min(MaxTabWidth, room / count - TabGap);

    private void OpenPage(Debugger page)
    {
        // Must be set before ShowTabs, which finds the page to open by this title.
        debugSystem.LastPage = page.Title;
        ShowTabs();
    }

    private void Show(Debugger page)
    {
        // Cleared before the new page is created, so that a page that fails leaves an empty paper
        // and not the previous page under the wrong tab.
        paper.GameObject.ClearChildren();
        try
        {
            var menu = page.DebugMenuTemplate();
            (menu.Refreshed, menu.Closed) = (ShowTabs, Close);
            paper.Add(menu.Fill(24, 18, 24, 24));
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // Keep the menu open: another page, such as the log, may show the reason.
            Game.Log.Error(exception, $"The page \"{page.Title}\" of the debug menu could not be opened");
        }
    }
}
