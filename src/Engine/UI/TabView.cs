using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A panel with several pages and a tab for each. One page is visible at a time. Tabs that don't fit side by side can be scrolled.
/// </summary>
/// <example><code>new TabView { { "Pieces", pieces }, { "Items", items } }.Fill(28, 28, 28, 28)</code></example>
public sealed class TabView : Element
{
    private const float TabsHigh = 106;
    private const float Overlap = 19;
    private const float FirstTab = 48;
    private const float Between = 4;

    /// <summary>Corner radius of the visible part of the tabs.</summary>
    private const float Corner = 40;

    /// <summary>Space between the outer tabs and the edges at which scrolled tabs are cut.</summary>
    private const float Beside = 14;

    /// <summary>A tab is faded if less than this width of it is visible.</summary>
    private const float MinVisible = 60;

    /// <summary>Maximum width of a tab. A longer title ends in dots.</summary>
    private const float MaxTabWidth = 360;

    private readonly List<(Toggle Tab, Group Page)> pages = [];
    private readonly ToggleGroup group = new();
    private readonly Image panel = new Image("panel") { Solid = true }.Fill(0, TabsHigh - Overlap, 0, 0);
    private readonly Row row = new Row(Between, "Tabs") { Padding = new SKRect(Beside, 0, Beside, 0) }.Aligned(Anchor.TopLeft);
    private readonly ScrollArea strip;

    /// <summary>Hides the tabs that are scrolled away. Its round corners give a cut tab the shape of a whole one.</summary>
    private readonly Group window = new("Visible tabs");

    /// <summary>The tab that was last scrolled into view, and the width of the view at that time.</summary>
    private (Toggle? Tab, float Width) scrolledTo;

    public TabView()
    {
        this.Fill();
        strip = new ScrollArea(row, sideways: true) { Clips = false }.Fill(0, 0, 0, Corner);
        this.Holding(panel, window.High(TabsHigh + Corner).At(Anchor.Top).FillWidth(FirstTab - Beside, FirstTab - Beside).Holding(strip));
    }

    /// <summary>Raised when another page is shown, with its index.</summary>
    public event Action<int>? Changed;

    /// <summary>Space between neighbouring tabs. If it is negative, they overlap.</summary>
    public float TabSpacing { get => row.Gap; init => row.Gap = value; }

    public IReadOnlyList<Toggle> Tabs => [.. pages.Select(page => page.Tab)];

    /// <summary>Index of the visible page.</summary>
    public int Chosen
    {
        get => pages.FindIndex(page => page.Tab.Value);
        set => pages[value].Tab.Value = true;
    }

    public void Add(string title, Element content) => Add(new Toggle(text: title) { MaxWidth = MaxTabWidth }, content);

    /// <summary>Adds a page whose tab has an icon.</summary>
    public void Add(string title, string icon, Element content) => Add(new Toggle("tab", icon: icon, name: title), content);

    protected override void LateUpdate()
    {
        base.LateUpdate();
        strip.CanMove = strip.Range > 0;
        window.Rounding = strip.CanMove ? Corner : 0;
        foreach (var cell in row.Elements)
        {
            var left = cell.OffsetMin.X - strip.Offset;
            cell.Opacity = !strip.CanMove ? 1 : Math.Clamp((Math.Min(left + cell.Width, strip.Width) - Math.Max(left, 0)) / MinVisible, 0, 1);
        }
        var now = (pages.Find(page => page.Tab.Value).Tab, strip.Width);
        if (now == scrolledTo || now.Tab is null || now.Width <= 0) return;
        scrolledTo = now;
        strip.Show(now.Tab);
    }

    private void Add(Toggle tab, Element content)
    {
        var page = new Group(tab.GameObject.Name + " page") { content }.Fill(28, 30, 28, 34);
        page.GameObject.Active = false;
        tab.Group = group;
        tab.Changed += isOn => Show(tab, page, isOn);
        pages.Add((tab, page));
        row.Add(new TabCell(tab));
        panel.Add(page);
        if (pages.Count == 1) tab.Value = true;
    }

    private void Show(Toggle tab, Group page, bool isOn)
    {
        page.GameObject.Active = isOn;
        if (isOn) Changed.Raise(pages.FindIndex(one => one.Tab == tab));
    }

    /// <summary>Place of a tab above the panel. Only the selected tab extends over the panel's edge; the others end there.</summary>
    private sealed class TabCell : Element
    {
        /// <summary>Space around a tab for its badge and its shadow, which are not cut.</summary>
        private const float Margin = 20;

        private readonly Toggle tab;
        private readonly Group window = new("Above the panel");

        public TabCell(Toggle tab) : base("Place of " + tab.GameObject.Name)
        {
            this.tab = tab;
            window.Clips = !tab.Value;
            tab.Changed += isOn => window.Clips = !isOn;
            Add(window.Fill(-Margin, -Margin, -Margin, 0).Holding(tab.At(Anchor.TopLeft, Margin, Margin)));
        }

        protected override Vector2 Measure(float? width) => tab.PreferredSize(null) with { Y = TabsHigh - Overlap };
    }
}
