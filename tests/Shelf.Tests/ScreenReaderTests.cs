/*
 * Checks the components that make a game usable with a screen reader: joined texts, forwarded
 * clicks and groups that open and close. Open creates a game whose services contain the fake
 * reader and the accessibility installer. Tests build a small canvas, step the game so that the
 * components start, and then look at the events, the texts or the groups that the fake recorded.
 * The fake is a field, and xUnit creates it anew for each test.
 */
namespace Pawnhollow.Tests;

public sealed class ScreenReaderTests
{
    private readonly FakeReader reader = new();

    /// <param name="usesStub">Null if the game has no accessibility service at all.</param>
    /// <param name="isUsed">Whether there is a button for the screen reader, and a group that it can navigate.</param>
    [Theory]
    [InlineData(null, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Screen_reader_components_are_off_without_reader(bool? usesStub, bool isUsed)
    {
        // Three cases: no service at all, a service reduced to a stub, and the fake reader in real
        // use.
        using var game = usesStub is { } stub ? Open(stub) : new TestGame();
        var picture = new TouchArea();
        var button = new Button().With(new ClickForwarder(picture));
        var menu = new Group("Menu") { new Image().With(picture), button }.With(new View(), new ScreenReaderGroup());
        game.Add(new Canvas { menu });
        game.Step();
        // Without a reader the extra button and the open group disappear, but the menu itself must
        // stay active for other players.
        Assert.Equal((isUsed, isUsed, true), (button.IsActive, reader.OpenGroups.Contains(menu.GameObject), menu.IsActive));
        game.ExpectNoFailures();
    }

    [Fact]
    public void SpokenTextJoiner_joins_texts_when_their_number_changes()
    {
        using var game = Open();
        var (bishop, rook) = (Spoken("Bishop"), Spoken("Rook"));
        bishop.GameObject.Active = false;
        // The label Pieces has no SpokenText, so it is left out. The others are joined in the
        // order of the hierarchy, however deep they lie.
        var pieces = new Column { new Label("Pieces"), new Row { Spoken("King"), bishop }, rook };
        var joined = new Label().With(new SpokenTextJoiner(pieces));
        game.Add(new Canvas { joined, pieces });
        game.Step();
        rook.Text = "Tower";
        game.Step();
        // The new text Tower is not picked up yet, because the number of active spoken texts is
        // still two. Activating the bishop makes it three, and all texts are read again.
        Assert.Equal("King Rook", joined.Text);
        bishop.GameObject.Active = true;
        game.Step();
        Assert.Equal("King Bishop Tower", joined.Text);
        game.ExpectNoFailures();

        static Label Spoken(string text) => new Label(text).With(new SpokenText());
    }

    [Theory]
    [InlineData(false, "click")]
    [InlineData(true, "press release")]
    public void ClickForwarder_sends_click_or_press_to_target(bool sendsPress, string expected)
    {
        using var game = Open();
        var (target, events) = (new TouchArea(), new List<string>());
        // Listening to all three events also proves that a press does not bring a click with it,
        // nor a click a press.
        target.Pressed += _ => events.Add("press");
        target.Released += _ => events.Add("release");
        target.Clicked += _ => events.Add("click");
        var button = new Button().With(new ClickForwarder(target) { SendsPress = sendsPress });
        game.Add(new Canvas { new Image().With(target), button });
        game.Step();
        game.RunOnMainThread(button.Activate);
        // An inactive target receives nothing, so the second activation must leave the events as
        // they were.
        target.GameObject.Active = false;
        game.RunOnMainThread(button.Activate);
        Assert.Equal(expected, string.Join(' ', events));
        game.ExpectNoFailures();
    }

    /// <summary>Otherwise, each click would cause the next one.</summary>
    [Fact]
    public void ClickForwarder_rejects_its_own_button_as_target()
    {
        using var game = Open();
        var button = new Button();
        game.Add(new Canvas { button.With(new ClickForwarder(button.TouchArea)) });
        game.Step();
        // The mistake is reported once, at the start. Activating the button afterwards must
        // neither loop nor report anything more.
        Assert.Contains("different object", game.TakeSingleError(), StringComparison.Ordinal);
        game.RunOnMainThread(button.Activate);
        game.ExpectNoFailures();
    }

    [Fact]
    public void ScreenReaderGroup_follows_its_view_until_destroyed()
    {
        using var game = Open();
        var (view, group) = (new View { InvisibleOnStart = true }, new ScreenReaderGroup());
        game.Add(new Canvas { new Group("Menu").With(group, view) });
        game.Step();
        Assert.Empty(reader.OpenGroups);
        game.RunOnMainThread(() => view.SetVisible(true));
        // The group opens at once, without a step of the game. The same holds for an animated
        // change, which is checked before the animation can have run.
        Assert.Equal([view.GameObject], reader.OpenGroups);
        game.RunOnMainThread(() => view.AnimateVisible(false));
        Assert.Empty(reader.OpenGroups);
        game.RunOnMainThread(() => view.AnimateVisible(true));
        Assert.Equal([view.GameObject], reader.OpenGroups);
        // Removing the component closes its group and ends its link to the view, so showing the
        // view again does not reopen it.
        game.RunOnMainThread(group.Remove);
        Assert.Empty(reader.OpenGroups);
        game.RunOnMainThread(() => view.AnimateVisible(true));
        Assert.Empty(reader.OpenGroups);
        game.ExpectNoFailures();
    }

    /// <summary>A game on a device with a screen reader, which the settings can turn off.</summary>
    private TestGame Open(bool usesStub = false) => new(game =>
    {
        // The fake is bound in both cases, so with UseStub it is the installer that keeps it out
        // of use.
        game.Services.Bind<IScreenReader>().From(reader);
        new AccessibilityInstaller(new AccessibilitySettings { UseStub = usesStub }).Install(game.Services);
    });

    private sealed class FakeReader : IScreenReader
    {
        public HashSet<GameObject> OpenGroups { get; } = [];

        public bool IsEnabled { get; set; }

        /// <summary>
        /// The device always claims to have a reader, which leaves the decision to the settings.
        /// </summary>
        public bool IsActive => true;

        public bool IsReaderEnabled { get; set; }

        public int SpeechRate { get; set; }

        public void Start(AccessibilitySettings settings)
        {
        }

        /// <summary>
        /// A set makes repeated calls harmless: opening twice keeps one entry, and closing a group
        /// that is not open changes nothing.
        /// </summary>
        public void SetGroupOpen(GameObject group, bool isOpen)
        {
            if (isOpen) OpenGroups.Add(group);
            else OpenGroups.Remove(group);
        }
    }
}
