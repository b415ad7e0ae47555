using System.Numerics;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>
/// Overview of the islands of all games, with the profiles to choose from. A tap on an avatar starts the camera flight to the island of
/// this game. With fewer than two profiles there is only the primary button.
/// </summary>
public sealed class IslandsView : Group
{
    private const double FlightTime = 0.9;
    private const double Timeout = 10;

    /// <summary>Factor by which the other islands have moved apart at the end of the flight.</summary>
    private const float Wider = 3.6f;

    /// <summary>Number of profiles from which on the avatars are small.</summary>
    private const int Many = 5;

    /// <summary>Width of a large avatar.</summary>
    private const float Large = 124;

    /// <summary>Gap between two large avatars.</summary>
    private const float LargeGap = 52;

    /// <summary>Width of a small avatar.</summary>
    private const float Small = 104;

    /// <summary>Gap between two small avatars.</summary>
    private const float SmallGap = 64;

    /// <summary>Share of a tall window's spare height that stays above the content.</summary>
    private const float ShareAbove = 0.45f;

    /// <summary>
    /// Island positions in a wide window: this game, then clockwise, so that its neighbours are on the same sides as on the launchpad. X is a
    /// share of the width, Y the distance from the top, Z the scale.
    /// </summary>
    private static readonly SKPoint3[] Wide = [new(0.5f, 384, 0.74f), new(0.697f, 194, 0.34f), new(0.853f, 340, 0.5f), new(0.148f, 340, 0.5f),
        new(0.306f, 196, 0.34f)];

    /// <summary>Like <see cref="Wide"/>, for a window that is about as wide as high.</summary>
    private static readonly SKPoint3[] Square = [new(0.5f, 388, 0.68f), new(0.708f, 188, 0.32f), new(0.86f, 340, 0.42f), new(0.146f, 340, 0.42f),
        new(0.302f, 190, 0.32f)];

    /// <summary>Like <see cref="Wide"/>, for a portrait window.</summary>
    private static readonly SKPoint3[] Upright = [new(0.5f, 800, 0.88f), new(0.75f, 322, 0.4f), new(0.786f, 540, 0.5f), new(0.228f, 530, 0.5f),
        new(0.264f, 330, 0.4f)];

    private readonly Seascape sea = new();
    private readonly Group islands = new("Islands");
    private readonly Group clouds = new("Clouds");
    private readonly Group controls = new("Controls");
    private readonly Group players = new("Players");
    private readonly FixedSizeImage boat = new("beach/things/boat");
    private readonly List<Island> shown = [];
    private IReadOnlyList<ProfileListItem> listed = [];
    private IDisposable? subscription;

    /// <summary>Island positions for this window shape.</summary>
    private SKPoint3[] places = Wide;

    /// <summary>Position of this game's island at the end of the flight.</summary>
    private SKPoint3 end = new(0.5f, 322, 0.9f);

    [Inject] private readonly NavigationLock navigationLock = null!;
    [Inject] private readonly FamilyNavigator navigator = null!;
    [Inject] private readonly ParentsNavigator parents = null!;
    [Inject] private readonly AppSwitch appSwitch = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly Players choices = null!;
    [Inject] private readonly LaunchpadLook look = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;
    [Inject] private readonly Texts texts = null!;

    public IslandsView() : base("Islands from above")
    {
        GameObject.IgnoresPause = true;
        boat.GameObject.Scale = new Vector2(0.62f);
        controls.Holding(players, new Button(icon: "settings", clicked: () => _ = parents.GoToSettings()).At(Anchor.TopRight, 28, 27));
        this.Holding(sea, islands, clouds, controls);
        this.For(_ => Arrange(Wide), _ => Arrange(Square), _ => Arrange(Upright));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (layer.ParentMessage is { } message)
            controls.Add(new Tag(texts.Get(message), name: "message") { Touchable = false }.At(Anchor.TopRight, 124, 50));
        shown.AddRange(LaunchpadView.Order(Game.Content.All<LaunchpadAppItem>(), appSwitch).Take(Wide.Length).Select(app => new Island(app, 1)));
        // The island of this game is the nearest: add it last, so that it covers the others.
        islands.Holding(shown.Skip(1).Append(shown[0])).Holding(boat.With(new Rocking(4)));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Follow changes, because the theme of the season can arrive while this view is open.
        look.Changed += ApplySeason;
        ApplySeason();
    }

    protected override void OnDisabled()
    {
        look.Changed -= ApplySeason;
        base.OnDisabled();
    }

    protected override void OnStarted()
    {
        subscription = children.Subscribe(_ => RefreshProfiles());
        if (navigator.OffersIslands) return;
        controls.Touchable = false;
        _ = Run(async () =>
        {
            await Until(() => !navigationLock.IsNavigating);
            await Fly(navigator.GoToGame);
        });
    }

    protected override void OnDestroyed()
    {
        subscription?.Dispose();
        base.OnDestroyed();
    }

    private void ApplySeason() => sea.ApplySeason(look);

    private Element Arrange(SKPoint3[] spots)
    {
        var isUpright = spots == Upright;
        places = spots;
        // In a tall window, move everything down. Controls move by their layout, because touches ignore a shift.
        sea.Lift = -Canvas!.SpareHeight * ShareAbove;
        islands.Fill(0, -sea.Lift, 0, sea.Lift);
        clouds.Shift = new Vector2(0, sea.Lift);
        end = isUpright ? new SKPoint3(0.5f, 560, 1.02f) : new SKPoint3(0.5f, 322, 0.9f);
        boat.At(Anchor.Top, isUpright ? 60 : spots == Square ? -310 : -232, isUpright ? 1000 : spots == Square ? 500 : 520);
        clouds.GameObject.ClearChildren();
        clouds.Holding(FloatingCloud.Make(0.34f, 60, 0.36f, 6, 0.9f), FloatingCloud.Make(0.676f, 52, 0.3f, 6, 0.9f))
            .Holding(spots == Wide ? [FloatingCloud.Make(0.058f, 168, 0.78f, 8), FloatingCloud.Make(0.948f, 182, 0.7f, 9)] : [])
            .Holding(FloatingCloud.Make(0.02f, isUpright ? 947 : 560, spots == Wide ? 1.35f : 1, 13),
                FloatingCloud.Make(0.985f, isUpright ? 985 : 566, spots == Wide ? 1.3f : 1.05f, 14));
        ShowControls();
        Place(0);
        return this;
    }

    /// <summary>
    /// Updates the avatars, because a slow server may send the profiles late. Does nothing during the flight. Rebuilds the row only if faces move, because
    /// it ignores taps for a moment then.
    /// </summary>
    private void RefreshProfiles()
    {
        if (!controls.Touchable) return;
        if (!listed.Select(one => one.Id).SequenceEqual(children.Select(child => child.Id)))
        {
            ShowControls();
            return;
        }
        listed = [.. children.Select(children.Describe)];
        foreach (var (child, face) in listed.Zip(players.GameObject.AllBelow<AvatarButton>())) (face.Face, face.Caption) = (child.Face, child.Name);
    }

    private void ShowControls()
    {
        var hasMoved = listed.Count > 1;
        var isUpright = places == Upright;
        listed = [.. children.Select(children.Describe)];
        players.GameObject.ClearChildren();
        if (listed.Count < 2)
        {
            var ring = isUpright ? 176 : 124;
            players.Add(new PrimaryButton(() => _ = Run(() => Fly(navigator.GoToLaunchpadAtOnce)), ring)
                .At(Anchor.Top, 0, (isUpright ? 1090 : 602) - ring / 2 - sea.Lift));
        }
        else
        {
            var row = MakeChildren().High(230).At(Anchor.Top, 0, (isUpright ? 1020 : 506) - sea.Lift).FillWidth();
            if (hasMoved) row.With(new TouchDelay());
            players.Add(row);
        }
    }

    /// <summary>Creates the row of avatars, which scrolls when it is too wide.</summary>
    private ScrollArea MakeChildren()
    {
        var (ring, gap) = listed.Count < Many ? (Large, LargeGap) : (Small, SmallGap);
        // Leave room for the names below the avatars.
        var row = new Row(gap, "Children") { Padding = new SKRect(30, 0, 30, 50) };
        foreach (var child in children)
        {
            var button = new AvatarButton(child.Family.EmoteId, width: ring, name: $"child {child.Id}")
            {
                Caption = children.Describe(child).Name,
                Spacing = ring + gap,
            };
            button.Clicked += () => _ = Run(() => Choose(child, button));
            row.Add(button);
        }
        return new ScrollArea(row, sideways: true, name: "Who plays");
    }

    private async Task Choose(IProfile child, AvatarButton button)
    {
        controls.Touchable = false;
        children.Current = child;
        choices.Confirm();
        button.IsHappy = true;
        // Go on even if a new window shape replaces the button meanwhile.
        await button.Hop(26, 0.15).Completed();
        await Fly(navigator.GoToLaunchpadAtOnce);
    }

    /// <summary>Runs the camera flight, then changes the scene. The island of this game ends where the next screen shows it.</summary>
    private async Task Fly(Func<Task> land)
    {
        controls.Touchable = false;
        shown[0].Cheer();
        Game.Sounds.Play("fly", 0.6f);
        await Tween(FlightTime, Ease.QuadInOut, Place);
        await land();
        // Still here after the timeout: the scene change failed. Reset the view, so that the player isn't stuck.
        await RealSeconds(Timeout);
        controls.Touchable = true;
        RefreshProfiles();
        Place(0);
    }

    /// <summary>Positions everything for a progress of the flight, 0 to 1.</summary>
    private void Place(float flight)
    {
        var isUpright = places == Upright;
        var (above, below) = isUpright ? (190, 500) : (112, 262);
        var horizon = above + (below - above) * flight;
        // The lower the camera, the nearer to the horizon is everything on the water.
        var flat = (places[0].Y + (end.Y - places[0].Y) * flight - horizon) / (places[0].Y - above);
        for (var i = 0; i < shown.Count; i++)
        {
            var place = places[i];
            var wider = 1 + (Wider - 1) * flight;
            shown[i].GameObject.Scale = new Vector2(i == 0 ? place.Z + (end.Z - place.Z) * flight : place.Z * (1 + wider) / 2);
            shown[i].AnchorMin = shown[i].AnchorMax = new Vector2(0.5f + (place.X - 0.5f) * wider, 1);
            shown[i].AnchoredPosition = new Vector2(0, -horizon - (place.Y - above) * flat);
        }
        boat.Opacity = controls.Opacity = Math.Max(0, 1 - 3 * flight);
        foreach (var cloud in clouds.GameObject.AllBelow<FloatingCloud>()) cloud.Aside = flight;
        (sea.Horizon, sea.Sun) = (horizon, (0.5f + 0.25f * flight, isUpright ? 84 + 146 * flight : 70 + 60 * flight));
        var width = Canvas?.Width ?? Width;
        sea.Shoals = flight > 0 ? [] : [.. places.Select(place => new SKPoint3(place.X * width, place.Y, place.Z))];
    }
}
