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
    [Inject] private readonly ExpectedChildren expected = null!;
    [Inject] private readonly ProfileCare care = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    protected override void Created()
    {
        base.Created();
        var (usual, high) = below ?? (90, 130);
        // In a high window the lawn can be pushed up under the sign, so that no face is cut off in the open sky.
        list = new GameProfileListView(Choose, added) { RoomAbove = 170, RoomBelow = high };
        this.Holding(
            list.For(one => one.Fill(0, 116, 0, usual), upright: one => one.Fill()),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, -96, -12),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, 96, -12),
            new Image("tray", "Sign").Sized(400, 78).At(Anchor.Top, 0, 34).Holding(
                new Label(fontSize: 38) { Colour = InterfaceColours.Cream, SmallestSize = 16 }.Says("who-plays").Sized(340, 56).At(Anchor.Middle, 0, 2)),
            new Button(icon: "back", clicked: back).At(Anchor.TopLeft, 28, 27));
        subscription = children.Subscribe(_ => Show());
        expected.Changed += Show;
        _ = Run(expected.Pursue);
        care.LookForNews();
    }

    protected override void Destroyed()
    {
        subscription?.Dispose();
        expected.Changed -= Show;
        base.Destroyed();
    }

    private void Show() => list!.Show(expected.Listed, care.Current?.Id, expected.IsFull);

    private void Choose(string id)
    {
        analytics.LogEvent("Choose Profile");
        chosen(id);
    }
}
