using System.Numerics;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Information about a game for parents, on a drawer that slides up while the islands behind it rise.</summary>
public sealed class LaunchpadLearnMore : Sheet
{
    private const double DrawerTime = 0.3;

    /// <summary>Pulling the drawer down farther than this closes it, in canvas units.</summary>
    private const float FarEnough = 90;

    /// <summary>How far the drawer extends below the window, in canvas units.</summary>
    private const float Below = 80;

    /// <summary>How much less the islands rise in a tall window, as a share of its spare height: the drawer is lower there.</summary>
    private const float ShareNotRisen = 0.3f;

    /// <summary>Maximum width of the drawer: its three pictures fill it.</summary>
    private const float MaxWidth = 1148;

    private const float IconSize = 172;

    /// <summary>Width of the white frame around a picture, with its shadow.</summary>
    private const float Frame = 12;

    private readonly LaunchpadAppItem app;
    private readonly bool installed;
    private readonly LaunchpadView view;
    private readonly Action? opened;
    private readonly Group drawer = new("Drawer") { Solid = true };
    private readonly TouchArea touches = new();
    private Row screenshots = null!;
    private ScreenShape? shape;
    private float pictureHeight;
    private float height;
    private float open;
    private float pulled;

    [Inject] private readonly TivoroAppsIconsHolder icons = null!;
    [Inject] private readonly BackendSettings backend = null!;
    [Inject] private readonly Texts texts = null!;
    [Inject] private readonly Screens screens = null!;

    /// <param name="app">The game to describe.</param>
    /// <param name="installed">Whether the game is installed.</param>
    /// <param name="view">The view behind the drawer, which rises with it.</param>
    /// <param name="opened">Opens the game or its store page. Null if neither is available.</param>
    internal LaunchpadLearnMore(LaunchpadAppItem app, bool installed, LaunchpadView view, Action? opened) : base("Learn more")
    {
        (this.app, this.installed, this.view, this.opened) = (app, installed, view, opened);
        DimLayer.Colour = SKColors.Transparent;
        touches.Dragged += Pull;
        touches.DragEnded += _ => ReleaseImages();
    }

    private bool CanLoad => !backend.IsOffline && backend.Addresses.Files.Length > 0;

    protected override void OnCreated()
    {
        base.OnCreated();
        Page.Add(drawer.With(touches));
        Page.SizeChanged += () =>
        {
            FitDrawer();
            Show(open, pulled);
        };
        Build();
    }

    /// <summary>Rebuilds the layout when the window shape changes.</summary>
    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (shape == Game.Display.Shape) return;
        Build();
        Show(open, pulled);
        if (open == 1) LoadPictures();
    }

    protected override async Task AnimateIn()
    {
        await Move(1);
        LoadPictures();
    }

    protected override Task AnimateOut() => Move(0);

    private void LoadPictures()
    {
        if (!CanLoad) return;
        foreach (var id in app.ScreenshotIds)
        {
            var picture = new LaunchpadScreenshot(pictureHeight);
            screenshots.Add(picture);
            _ = picture.Run(() => picture.LoadImageFromWeb(id));
        }
    }

    private void Build()
    {
        shape = Game.Display.Shape;
        drawer.GameObject.ClearChildren();
        drawer.Add(new Image("apps/paper#drawer").Fill());
        FillDrawer(shape.Value);
        drawer.Add(CreateCloseButton().At(Anchor.TopRight, -20, -26));
    }

    private void FillDrawer(ScreenShape shape)
    {
        var isUpright = shape == ScreenShape.Portrait;
        var isWide = shape == ScreenShape.Wide;
        // Without any pictures, the drawer is lower.
        var hasPictures = app.Film is not null || CanLoad;
        view.RiseHeight = hasPictures ? 200 - ShareNotRisen * Page.Canvas!.SpareHeight : isUpright ? 170 : 120;
        height = hasPictures ? isUpright ? 1130 : 624 : isUpright ? 680 : 340;
        FitDrawer();
        // Without a quote, the other elements use its space.
        var quote = LaunchpadQuote.HasAuthor(app, texts) ? new LaunchpadQuote(app) : null;
        var air = quote is null ? 30 : 0;
        var title = new Label(fontSize: 46) { Align = TextAlign.Left, SmallestSize = 24 }.Localized(app.TextKey("name"));
        var age = new Row(0, "Age") { new Image("apps/paper#tag") { Tint = app.LearnMoreButtonColor, IsFree = true }.Fill() }
            .Holding(new Label(fontSize: 24) { Colour = InterfaceColours.Cream }.Localized("launchpad_menu_age", app.AgeSpan)).Padded(16, 6);
        Layout head = isWide ? new Row(22, "Head") { title, age } : new Column(8, "Head") { title, age }.Aligned(Anchor.Left);
        var text = new Label(fontSize: 28) { Align = TextAlign.Left, SmallestSize = 18, UsesTextFont = true }.Localized(app.TextKey("description"));
        drawer.Holding(MakeIcon(isUpright ? new Vector2(132, 140) : new Vector2(124, 156 + air / 2)), head, text);
        if (isUpright)
        {
            head.At(Anchor.TopLeft, 248, 78);
            Across(text, 50, 262, 50, 100);
            if (quote is not null) drawer.Add(Across(quote, 46, 382, 46, 96));
            drawer.Add(Centred(MakeButton(), Anchor.Top, 0, 596 - 2 * air));
            ShowPictures(732 - 2 * air, 290);
            return;
        }
        var right = isWide ? 294 : 250;
        head.At(Anchor.TopLeft, 240, (isWide ? 60 : 36) + air);
        Across(text, 240, (isWide ? 122 : 150) + air, right, isWide ? 92 + air : 78 + air);
        if (quote is not null) drawer.Add(Across(quote, 230, 230, isWide ? right : 60, 88));
        drawer.Add(Centred(MakeButton(), Anchor.TopRight, isWide ? 142 : 130, 172));
        ShowPictures(360 - air / 2, 191);
    }

    private void FitDrawer()
    {
        var window = Game.Display.CanvasSize;
        var side = Math.Max(shape == ScreenShape.Portrait ? 28 : 66, (window.X - MaxWidth) / 2);
        drawer.Fill(side, window.Y - height, side, -Below);
    }

    /// <summary>Creates the row of pictures, which scrolls when it is too wide.</summary>
    private void ShowPictures(float top, float height)
    {
        pictureHeight = height;
        screenshots = new Row(22, "Pictures").Padded(20, Frame).Aligned(Anchor.Left);
        if (app.Film is not null) screenshots.Add(MakeFilm(app.Film));
        drawer.Add(Across(new ScrollArea(screenshots, sideways: true, name: "Pictures"), 22, top - Frame, 22, height + 2 * Frame));
    }

    /// <summary>Creates the first picture, with a button that plays the film.</summary>
    private LaunchpadScreenshot MakeFilm(string picture)
    {
        var film = new LaunchpadScreenshot(pictureHeight);
        film.Show(Game.Content.Get<Picture>(picture));
        film.Add(new Button(icon: "play", clicked: () => _ = screens.Show(new VideoScreen()), name: "film").Sized(84, 88).At(Anchor.Middle));
        return film;
    }

    private static T Across<T>(T element, float left, float top, float right, float height) where T : Element =>
        element.High(height).At(Anchor.Top, 0, top).FillWidth(left, right);

    /// <summary>Centres the icon's ring on a point. The picture is larger than the ring, because the character's head sticks out.</summary>
    private Element MakeIcon(Vector2 ring)
    {
        const float Drawn = 256;
        var size = IconSize * Drawn / 216;
        return new Image(icons[app.AppType], "icon").Sized(size, size)
            .At(Anchor.TopLeft, ring.X - size / 2, ring.Y - size * 142 / Drawn);
    }

    /// <summary>Creates the play or download button, or an empty group if there is nothing to open.</summary>
    private Element MakeButton() => opened is null ? new Group("Nothing to open")
        : installed ? new PrimaryButton(opened, 124) : new Button("gold-button", "download", clicked: opened).Sized(148, 156);

    /// <summary>Positions the centre of an element relative to an upper corner or the middle of the upper edge.</summary>
    private static Element Centred(Element element, Vector2 anchor, float x, float y) =>
        element.At(anchor, anchor == Anchor.Top ? x : x - element.Width / 2, y - element.Height / 2);

    /// <summary>Opens (1) or closes (0) the drawer from its current position.</summary>
    private async Task Move(float end)
    {
        var (start, from) = (open, pulled);
        await Tween(DrawerTime, Ease.QuadInOut, t => Show(start + (end - start) * t, from * (1 - t)));
    }

    private void Show(float share, float down)
    {
        (open, pulled) = (share, down);
        view.Rise = share;
        Page.Shift = new Vector2(0, -drawer.Height * (1 - share) - down);
    }

    private void Pull(Touch touch)
    {
        if (open < 1) return;
        var way = (touch.Position.Y - touch.Start.Y) / Canvas!.PixelsPerUnit;
        Show(open, Math.Max(0, way));
    }

    private void ReleaseImages()
    {
        if (pulled > FarEnough) RequestClose();
        else if (pulled > 0) _ = Run(() => Move(1));
    }
}
