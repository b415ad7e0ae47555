using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Asks who plays, and follows the list of children while it is there.</summary>
/// <param name="back">Where the arrow leads.</param>
/// <param name="chosen">Gets the id of the child that was touched.</param>
/// <param name="added">Adds a child, where grown-ups are.</param>
/// <param name="below">So much room is left below the flowers, and so much in a high window, where more lies below each other.</param>
public sealed class GameProfileScreen(Action back, Action<string> chosen, Action? added = null, (float Usual, float High)? below = null) : Group("Who plays")
{
    private GameProfileListView? list;
    private IDisposable? subscription;

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly PendingProfiles profiles = null!;
    [Inject] private readonly FamilyProfileEditor editor = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        var (usual, high) = below ?? (90, 130);
        // In a high window the lawn can be pushed up under the sign, so that no face is cut off in the open sky.
        list = new GameProfileListView(Choose, added) { RoomAbove = 170, RoomBelow = high };
        this.Holding(
            list.For(one => one.Fill(0, 116, 0, usual), portrait: one => one.Fill()),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, -96, -12),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, 96, -12),
            new Image("tray", "Sign").Sized(400, 78).At(Anchor.Top, 0, 34).Holding(
                new Label(fontSize: 38) { Colour = InterfaceColours.Cream, SmallestSize = 16 }.Localized("who-plays").Sized(340, 56).At(Anchor.Middle, 0, 2)),
            new Button(icon: "back", clicked: back).At(Anchor.TopLeft, 28, 27));
        subscription = children.Subscribe(_ => Show());
        profiles.Changed += Show;
        _ = Run(profiles.RetryWhileShown);
        editor.RefreshInBackground();
    }

    protected override void OnDestroyed()
    {
        subscription?.Dispose();
        profiles.Changed -= Show;
        base.OnDestroyed();
    }

    private void Show() => list!.Show(profiles.Listed, editor.Current?.Id, profiles.IsFull);

    private void Choose(string id)
    {
        analytics.LogEvent("Choose Profile");
        chosen(id);
    }
}
