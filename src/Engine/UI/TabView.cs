using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A panel with several pages and a tab for each. One page is visible at a time.</summary>
/// <example><code>new TabView { { "Pieces", pieces }, { "Items", items } }.Fill(28, 28, 28, 28)</code></example>
public sealed class TabView : Element
{
    private const float TabsHigh = 106;
    private const float Overlap = 19;
    private const float FirstTab = 48;
    private const float Between = 4;

    private readonly List<(Toggle Tab, Group Page)> pages = [];
    private readonly ToggleGroup group = new();
    private readonly Image panel = new Image("panel") { Solid = true }.Fill(0, TabsHigh - Overlap, 0, 0);

    public TabView(string? name = null) : base(name)
    {
        this.Fill();
        Add(panel);
    }

    /// <summary>Raised when another page is shown, with its index.</summary>
    public event Action<int>? Changed;

    public IReadOnlyList<Toggle> Tabs => [.. pages.Select(page => page.Tab)];

    /// <summary>Index of the visible page.</summary>
    public int Chosen
    {
        get => pages.FindIndex(page => page.Tab.Value);
        set => pages[value].Tab.Value = true;
    }

    public void Add(string title, Element content) => Add(new Toggle(text: title), content);

    /// <summary>Adds a page whose tab has an icon.</summary>
    public void Add(string title, string icon, Element content) => Add(new Toggle("tab", icon: icon, name: title), content);

    protected override void Place()
    {
        var x = FirstTab;
        foreach (var (tab, _) in pages)
        {
            var wanted = tab.PreferredSize(null);
            tab.Arrange(SKRect.Create(x, 0, wanted.X, wanted.Y));
            x += wanted.X + Between;
        }
    }

    private void Add(Toggle tab, Element content)
    {
        var page = new Group(tab.GameObject.Name + " page") { content }.Fill(28, 30, 28, 34);
        page.GameObject.Active = false;
        tab.Group = group;
        tab.Changed += isOn => Show(tab, page, isOn);
        pages.Add((tab, page));
        Add(tab);
        panel.Add(page);
        if (pages.Count == 1) tab.Value = true;
        else tab.GameObject.SiblingIndex = 0;
    }

    /// <summary>Shows or hides a page. The selected tab is drawn in front of the panel, the others behind it.</summary>
    private void Show(Toggle tab, Group page, bool isOn)
    {
        page.GameObject.Active = isOn;
        if (isOn) tab.GameObject.SiblingIndex = GameObject.Children.Count;
        else tab.GameObject.SiblingIndex = 0;
        if (isOn) Changed.Raise(pages.FindIndex(one => one.Tab == tab));
    }
}
