using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Entry in the list of all games: install state or age range, and a button that opens the game or its store page.</summary>
public sealed class GameItem : Element, ILocaleHandler
{
    private const float IconSize = 92;
    private const float Drawn = 256;
    private const float Ring = 216;

    private static readonly SKColor Green = new(0x43, 0x79, 0x3d);
    private static readonly SKColor Brown = new(0x8f, 0x5a, 0x45);

    private readonly LaunchpadAppItem app;
    private readonly Image icon = new(name: "icon");
    private readonly Label title = new(fontSize: 30) { Align = TextAlign.Left, SmallestSize = 24 };

    [Inject] private readonly TivoroAppsIconsHolder icons = null!;
    [Inject] private readonly AppSwitch appSwitch = null!;
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly Texts texts = null!;

    public GameItem(LaunchpadAppItem app) : base($"game {app.Id}")
    {
        this.app = app;
        const float Size = IconSize * Drawn / Ring;
        this.Holding(
            new Image("apps/paper#entry").Fill(),
            // Centre the icon's ring, not the picture: the character's head sticks out of the ring.
            icon.Sized(Size, Size).At(Anchor.TopLeft, 60 - Size / 2, 53 - Size * 142 / Drawn),
            title.Fill(114, 18, 96, 47));
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI) => title.Text = app.GetDisplayName(texts);

    protected override void OnCreated()
    {
        base.OnCreated();
        icon.Picture = icons[app.AppType];
        var isDownloaded = appSwitch.IsInstalled(app);
        var line = new Label(fontSize: 24)
        {
            Align = TextAlign.Left,
            SmallestSize = 22,
            UsesTextFont = true,
            Colour = isDownloaded ? Green : Brown,
        };
        Add((isDownloaded ? line.Localized("purchase_menu_view_included_apps_downloaded") : line.Localized("launchpad_menu_age", app.AgeSpan))
            .Fill(114, 56, 96, 14));
        if (appSwitch.CanOpen(app))
            Add(new Button(isDownloaded ? "round-button" : "gold-button", isDownloaded ? "play" : "download", clicked: Open).At(Anchor.Right, 12, 0));
    }

    protected override void OnEnabled() => locales.RegisterLocaleHandler(this);

    protected override void OnDisabled() => locales.UnregisterLocaleHandler(this);

    /// <summary>Opens the game or its store page. The running game is open already, so its icon only hops.</summary>
    private void Open() => _ = appSwitch.OpenApp(app, () => _ = icon.Hop());
}
