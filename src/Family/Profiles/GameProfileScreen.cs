using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Screen that asks which child plays. Updates itself when the list of profiles changes.</summary>
/// <param name="back">Called by the back arrow.</param>
/// <param name="chosen">Called with the id of the selected profile.</param>
/// <param name="added">Adds a profile; null on screens for children, which can't do that.</param>
/// <param name="below">
/// Height below the flowers for other elements: in most windows, and in a portrait window, where they are stacked.
/// </param>
public sealed class GameProfileScreen(Action back, Action<string> chosen, Action? added = null, (float Usual, float High)? below = null) : Group("Who plays")
{
    private GameProfileListView? list;
    private IDisposable? subscription;

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly AccountOverview overview = null!;
    [Inject] private readonly Players players = null!;
    [Inject] private readonly AccountProfiles profiles = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    private bool IsSynchronizing => synchronizers.Synchronizers.Any(one => one.IsSynchronizing);

    protected override void OnCreated()
    {
        base.OnCreated();
        var (usual, high) = below ?? (90, 130);
        list = new GameProfileListView(Choose, added) { RoomBelow = high };
        this.Holding(
            list.For(one => one.Fill(0, 116, 0, usual), portrait: one => one.Fill()),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, -96, -12),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, 96, -12),
            new Image("tray", "Sign").Sized(400, 78).At(Anchor.Top, 0, 34).Holding(
                new Label(fontSize: 38) { Colour = InterfaceColours.Cream, SmallestSize = 16 }.Localized("ProfileSelection.Title").Sized(340, 56)
                    .At(Anchor.Middle, 0, 2)),
            new Button(icon: "back", clicked: back).At(Anchor.TopLeft, 28, 27));
        subscription = children.Subscribe(_ => Show());
        profiles.RefreshInBackground();
    }

    /// <summary>Shows crowns that arrive from another computer. They change no profile, so the list does not report them.</summary>
    protected override void OnStarted() => _ = Run(async () =>
    {
        while (true)
        {
            await Until(() => !IsSynchronizing);
            Show();
            await Until(() => IsSynchronizing);
        }
    });

    protected override void OnDestroyed()
    {
        subscription?.Dispose();
        base.OnDestroyed();
    }

    private void Show() => list!.Show([.. children.Select(players.Describe)], players.Current?.Id, overview.IsFull);

    private void Choose(string id)
    {
        analytics.LogEvent("Choose Profile");
        chosen(id);
    }
}
