using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Main view of the launchpad: the islands of all games on the sea, and the buttons for the one in the middle.</summary>
public sealed class LaunchpadView : Group
{
    /// <summary>The buttons have faded out at this value of <see cref="Rise"/>.</summary>
    private const float Fading = 0.3f;

    /// <summary>Share of a tall window's spare height that stays above the content.</summary>
    private const float ShareAbove = 0.45f;

    private const double TurnTime = 0.4;

    /// <summary>Fade-in time of the winter decoration, in seconds.</summary>
    private const double SeasonTime = 1.2;

    /// <summary>
    /// Duration of the entry animation, in seconds: clouds and corner buttons move into the window, as a sequel to the flight in the overview.
    /// </summary>
    private const double ArrivalTime = 0.5;

    /// <summary>Distance of the corner buttons above their places when the entry animation starts.</summary>
    private const float AboveWindow = 140;

    /// <summary>Size of the download button relative to the play button.</summary>
    private const float GoldSize = 148 / 124f;

    private readonly Seascape sea = new();
    private readonly Group sky = new("Sky");
    private readonly Group islands = new("World");
    private readonly WinterFront winter = new();
    private readonly Group home = new("Home");
    private readonly Group corners = new("Corners");
    private readonly Group bottom = new("Play or get");
    private readonly LaunchpadAppReel reel = new();
    private readonly PrimaryButton playButton;
    private readonly Button downloadButton;
    private LaunchpadAppItem? shown;
    private float rise;
    private float lower;
    private bool isTurning;

    [Inject] private readonly FamilyNavigator navigator = null!;
    [Inject] private readonly ParentsNavigator parents = null!;
    [Inject] private readonly AppSwitch appSwitch = null!;
    [Inject] private readonly LaunchpadLook look = null!;
    [Inject] private readonly Screens screens = null!;

    public LaunchpadView() : base("Launchpad")
    {
        GameObject.IgnoresPause = true;
        // Both fade in after the flight, which ends without them.
        (winter.GameObject.Active, bottom.Opacity) = (false, 0);
        playButton = new PrimaryButton(Open, 124);
        downloadButton = new Button("gold-button", "download", clicked: Open);
        this.Holding(
            sea,
            sky.Holding(
                FloatingCloud.Make(0.18f, 92, 0.62f, 9),
                FloatingCloud.Make(0.37f, 186, 0.34f, 5, 0.9f),
                FloatingCloud.Make(0.88f, 178, 0.44f, 6, 0.95f)),
            new SeasonLayer(),
            islands.Holding(reel, winter),
            home.Holding(
                bottom.Holding(playButton.At(Anchor.Middle), downloadButton.At(Anchor.Middle, 0, 4)),
                corners.Holding(
                    LaunchpadProfileButton.Make(96).At(Anchor.TopLeft, 28, 28),
                    new Button(icon: "settings", clicked: () => _ = parents.GoToSettings()).At(Anchor.TopRight, 28, 27))));
        // The moon stays below the garland that hangs along the upper edge in winter.
        this.For(_ => Arrange(262, (0.75f, 130), (0.9f, 322, 124), 124, 602),
            _ => Arrange(262, (0.74f, 130), (0.9f, 322, 124), 124, 602),
            _ => Arrange(500, (0.74f, 230), (1.02f, 560, 150), 176, 930));
    }

    /// <summary>How far the islands rise when a parent opens the information about a game, in canvas units.</summary>
    public float RiseHeight { get; set; } = 200;

    /// <summary>Progress of that rise, 0 to 1. The buttons fade out and are locked meanwhile.</summary>
    public float Rise
    {
        get => rise;
        set
        {
            rise = value;
            Lift();
            home.Opacity = reel.BookAlpha = 1 - Math.Clamp(value / Fading, 0, 1);
            home.Locked = value > 0;
        }
    }

    /// <summary>Returns the games in their usual order, but starting with the running one.</summary>
    internal static IReadOnlyList<LaunchpadAppItem> Order(IEnumerable<LaunchpadAppItem> items, AppSwitch appSwitch)
    {
        LaunchpadAppItem[] all = [.. items];
        var first = Math.Max(0, Array.FindIndex(all, appSwitch.IsThisApp));
        return [.. all[first..], .. all[..first]];
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        reel.LearnMore += OnLearnMoreClicked;
        reel.Initialize(Order(Game.Content.All<LaunchpadAppItem>(), appSwitch));
        look.Refresh();
        UpdateButtons();
    }

    protected override void OnStarted() => _ = Run(async () => await Tween(ArrivalTime, Ease.QuadOut, Arrive));

    protected override void OnEnabled()
    {
        base.OnEnabled();
        look.Changed += ApplySeason;
        Arrive(0);
        ApplySeason();
    }

    protected override void OnDisabled()
    {
        look.Changed -= ApplySeason;
        base.OnDisabled();
    }

    protected override void Update()
    {
        bottom.Opacity = reel.Alpha;
        if (!isTurning) UpdateButtons();
    }

    private void Lift()
    {
        (sky.Shift, islands.Shift) = (new Vector2(0, RiseHeight * rise - lower), new Vector2(0, RiseHeight * rise));
        sea.Lift = RiseHeight * rise - lower;
    }

    private Element Arrange(float horizon, (float, float) sun, (float, float, float) measures, float ring, float buttons)
    {
        (sea.Horizon, sea.Sun) = (horizon, sun);
        // In a tall window, move the content down, so that the spare height is not all water.
        lower = Canvas!.SpareHeight * ShareAbove;
        Lift();
        // Move controls by their layout, because touches ignore a shift.
        reel.Measures = measures with { Item2 = measures.Item2 + lower };
        bottom.At(Anchor.Top, 0, buttons + lower);
        playButton.Sized(ring, ring);
        downloadButton.Sized(ring * GoldSize, ring * GoldSize * 80 / 76);
        return this;
    }

    /// <summary>Shows the play or the download button. If the game is installed while it is in view, the button flips over.</summary>
    private void UpdateButtons()
    {
        var app = reel.ClosestApp;
        var isHere = reel.GetAppState(app);
        if (app == shown && isHere != playButton.GameObject.Active) _ = Run(() => TurnOver(isHere));
        else if (app != shown) (shown, playButton.GameObject.Active, downloadButton.GameObject.Active) = (app, isHere, !isHere && appSwitch.CanOpen(app));
    }

    private async Task TurnOver(bool isHere)
    {
        isTurning = true;
        try
        {
            await Tween(TurnTime / 2, Ease.QuadIn, t => bottom.GameObject.Scale = new Vector2(Math.Max(1 - t, 0.01f), 1));
            (playButton.GameObject.Active, downloadButton.GameObject.Active) = (isHere, !isHere && appSwitch.CanOpen(reel.ClosestApp));
            await Tween(TurnTime / 2, Ease.QuadOut, t => bottom.GameObject.Scale = new Vector2(Math.Max(t, 0.01f), 1));
        }
        finally
        {
            (isTurning, bottom.GameObject.Scale) = (false, Vector2.One);
        }
    }

    private void Arrive(float share)
    {
        corners.Shift = new Vector2(0, AboveWindow * (1 - share));
        foreach (var cloud in sky.GameObject.AllBelow<FloatingCloud>()) cloud.Aside = 1 - share;
    }

    private void ApplySeason()
    {
        sea.ApplySeason(look);
        var isWinter = look.Season == WinterFront.Season;
        if (isWinter == winter.GameObject.Active) return;
        winter.GameObject.Active = isWinter;
        if (isWinter) _ = Run(() => Tween(SeasonTime, t => winter.Opacity = t).AsTask());
    }

    private void Open() => Open(reel.ClosestApp);

    private void Open(LaunchpadAppItem app) => _ = appSwitch.OpenApp(app, () => _ = navigator.GoToGame());

    private void OnLearnMoreClicked(LaunchpadAppItem app) =>
        _ = screens.Show(new LaunchpadLearnMore(app, reel.GetAppState(app), this, appSwitch.CanOpen(app) ? () => Open(app) : null));
}
