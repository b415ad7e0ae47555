using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>All children at a glance: a face, the flower, and that child plays.</summary>
public sealed class MainMenuController : Group
{
    private const float Ring = 60;

    private readonly PrimaryButton primaryButton;
    private readonly MatchButton match;
    private readonly Image name = new("paper", "Name");
    private readonly Label nickname = new(fontSize: 38) { SmallestSize = 22, EndsInDots = true };
    private readonly Group tray = new("Tray");
    private readonly Image board = new("interface/school#board") { Solid = true };
    private readonly FixedSizeImage stalk = TitleScenery.MakeStalk();
    private readonly Group friends = new("Friends") { Touchable = false };
    private readonly Row invitation = Drawn.Paper("Pebblecap.Profiles.Empty", 30).Named("invitation");
    private readonly Image hand = new("markers/hand", "hand") { Touchable = false };
    private readonly Button previous;
    private readonly Button next;

    private IProfile? chosen;

    /// <summary>All that one sees of the children.</summary>
    private string seen = "";

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly IProfileSessionManager sessions = null!;
    [Inject(Optional = true)] private readonly IProfileLauncher? launcher = null;
    [Inject] private readonly NextPlayMode play = null!;
    [Inject] private readonly AdultGate gate = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    public MainMenuController() : base("Main menu")
    {
        primaryButton = new PrimaryButton(() => Launch(), 174, name: "launch") { HasBadge = true };
        match = new MatchButton(() => Launch(isMatch: true));
        previous = new Button(icon: "left", clicked: () => Turn(-1));
        next = new Button(icon: "right", clicked: () => Turn(1));
        var menu = new Button(icon: "menu", clicked: OpenMenu);
        var (behind, before) = TitleScenery.MakeFriends();
        var touches = new TouchArea();
        touches.Clicked += touch => _ = Run(OpenChildren);
        this.Holding(
            friends.Fill().Holding(MakeSide(1, [behind[0], .. before[..2]]), MakeSide(-1, [behind[1], .. before[2..]])),
            invitation.With(touches).For(one => one.On(640, 306), one => one.AtMost(900).On(640, 318), one => one.AtMost(664).AboveLawn(0, 640)),
            stalk.For(one => one.At(Anchor.Bottom, 0, 64), portrait: one => one.At(Anchor.Bottom, 0, 307)),
            match.For(one => one.At(Anchor.TopRight, 30, 136), portrait: one => one.At(Anchor.TopRight, 12, 140)),
            Drawn.MakeName().For(one => one.Faded(1).Hang(382, 0, -13), one => one.Faded(TitleScenery.HangsLow(one) ? 1 : 0).Hang(460, 0, 150),
                one => one.Faded(1).Hang(460, 0, 150)),
            Drawn.WithLabel(new Button(icon: "class", clicked: () => _ = Run(OpenChildren), name: "children"), "Pebblecap.MainMenu.Children").At(Anchor.TopLeft, 28, 27),
            new UpdateSign().Sized(140, 120).At(Anchor.TopLeft, 170, 27),
            new SignedInUserView(OpenMenu).For(
                one => one.Sized(296, 78).At(Anchor.TopRight, 128, 27), portrait: one => one.Sized(270, 78).At(Anchor.TopRight, 128, 27)),
            menu.At(Anchor.TopRight, 28, 27),
            primaryButton.For(one => one.On(640, 258 + Lower), portrait: one => Put(one, 0, 525, 350)),
            name.Holding(nickname.Fill(12, 3, 12, 7)).For(
                one => one.Sized(NameWidth, 66).On(640, 412 + Lower), portrait: one => Put(one.Sized(NameWidth, 66), 0, 425, 580)),
            previous.For(one => one.On(468, 411 + Lower), portrait: one => Put(one, -180, 420, 576)),
            next.For(one => one.On(812, 411 + Lower), portrait: one => Put(one, 180, 420, 576)),
            board.For(one => Fit(one, 9, 126, 1184, 2), one => Fit(one, 7, 122, 904, 2), one => Fit(one, 5, 123, 664, 5))
                .Holding(tray.Fill(24, 20, 24, 28)),
            hand.For(one => one.Sized(130, 214).At(Anchor.TopLeft, 62, 166),
                one => one.Sized(78, 128).At(Anchor.TopLeft, 70, 156), one => one.Sized(78, 128).At(Anchor.TopLeft, 46, 156)));
        GameObject.Add(new KeyHandler(Key.Escape, () => _ = Run(AskToQuit)));
    }

    /// <summary>Where few children leave the lawn free, the flower stands on it.</summary>
    private float Lower => children.Count > 0 && children.Count <= Few ? 72 : 0;

    /// <summary>A long name takes all the room between the arrows.</summary>
    private float NameWidth => nickname.Text.Length > 12 ? 250 : 180;

    private int Few => Canvas?.Shape switch { ScreenShape.Wide => 9, ScreenShape.Standard => 7, _ => 15 };

    /// <summary>By name, whatever their classes are.</summary>
    private IReadOnlyList<IProfile> All => [.. children.OrderBy(child => child.Nickname, StringComparer.CurrentCulture)];

    protected override void OnCreated()
    {
        base.OnCreated();
        analytics.TellClicks(GameObject);
        children.Added += Refresh;
        children.Removed += Refresh;
        children.Updated += Refresh;
        // Where nobody has been chosen yet it is the first.
        if (children.Current is null && All is [var first, ..]) children.Current = first;
        Show(children.Current);
        _ = Run(async () =>
        {
            while (true)
            {
                if (hand.IsActive) await hand.Hop(16, 0.5).Completed();
                await RealSeconds(1);
            }
        });
    }

    protected override void OnDestroyed()
    {
        children.Added -= Refresh;
        children.Removed -= Refresh;
        children.Updated -= Refresh;
    }

    private void Refresh(IProfile child) => Show(chosen is not null && children.Contains(chosen) ? chosen : All.FirstOrDefault());

    /// <summary>Shows the chosen child. A teacher who looks through the list is not brought back by news that are not seen.</summary>
    private void Show(IProfile? child)
    {
        var now = string.Join('\n', All.Select(one => (one.Id, one.Nickname, one.Avatar)));
        if (child is not null && child.Equals(chosen) && now == seen) return;
        (chosen, seen) = (child, now);
        primaryButton.GameObject.Active = name.GameObject.Active = child is not null;
        match.Locked = child is null;
        // Without children there is one thing to do.
        hand.GameObject.Active = child is null;
        previous.GameObject.Active = next.GameObject.Active = children.Count > 1;
        nickname.Text = child?.Nickname ?? "";
        primaryButton.Portrait = Avatars.PictureOf(child?.Avatar);
        var offset = tray.GameObject.AllBelow<LongList>().FirstOrDefault()?.Offset ?? 0;
        tray.GameObject.ClearChildren();
        invitation.GameObject.Active = child is null;
        stalk.GameObject.Active = child is not null;
        // One child needs no choice.
        board.GameObject.Active = children.Count > 1;
        friends.GameObject.Active = children.Count < 2;
        foreach (var one in (Element[])[primaryButton, name, previous, next, .. friends.Elements]) one.Rearrange();
        if (friends.GameObject.Active) foreach (var one in friends.GameObject.AllBelow<CharacterElement>()) one.BeHere();
        if (child is null || children.Count < 2) return;
        board.Rearrange();
        var cells = All.Select(one => Cell(one, one.Equals(child))).ToArray();
        var grid = new Grid(gap: 0) { LineGap = 4 }.For(one => Across(one, 9, 126), one => Across(one, 7, 122), one => Across(one, 5, 123));
        var list = new LongList(cells, grid) { Offset = offset };
        tray.Add(list);
        // The chosen child is seen, however many there are.
        _ = list.Run(async () =>
        {
            await EndOfFrame();
            if (cells.FirstOrDefault(one => one.GameObject.Name == child.Id + " cell") is { } chosen) list.Show(chosen);
        });
    }

    /// <summary>Those of the friends who stand at one side of the flower. Where none grows yet, they come nearer.</summary>
    /// <param name="inwards">1 for those on the left, -1 for those on the right.</param>
    private Group MakeSide(int inwards, IEnumerable<CharacterElement> who)
    {
        return new Group("Side").Holding(who).For(one => Come(one, 90), standard: one => Come(one, 50), portrait: one => Come(one, 0));

        Group Come(Group side, float nearer)
        {
            var by = children.Count == 0 ? inwards * nearer : 0;
            return side.Fill(by, 0, -by, 0);
        }
    }

    /// <summary>In a high window, over the lawn or over a board that covers it.</summary>
    private Element Put(Element one, float x, float overLawn, float belowTop) =>
        Lower > 0 ? one.At(Anchor.Bottom, x, overLawn) : one.At(Anchor.Top, x, belowTop);

    /// <summary>As large as those on it need.</summary>
    private Image Fit(Image board, int columns, float wide, float widest, int most)
    {
        var rows = Math.Clamp((children.Count - 1) / columns + 1, 1, most);
        return board.Sized(children.Count < columns ? children.Count * wide + 48 : widest, 147 + (rows - 1) * 100).At(Anchor.Bottom, 0, 22);
    }

    private static Grid Across(Grid grid, int columns, float wide)
    {
        (grid.Columns, grid.CellSize) = (columns, new System.Numerics.Vector2(wide, 96));
        return grid;
    }

    private Group Cell(IProfile child, bool isChosen) => new Group(child.Id + " cell").Holding(
        new AvatarButton(child.Avatar, () => Choose(child), Ring, "child " + child.Id) { IsChosen = isChosen }.At(Anchor.Top, 0, 4),
        new Label(child.Nickname, 22)
        {
            Colour = isChosen ? new SkiaSharp.SKColor(0xff, 0xf4, 0xcc) : InterfaceColours.Cream,
            SmallestSize = 22,
            EndsInDots = true,
            Touchable = false,
        }.High(28).At(Anchor.Bottom).FillWidth(2, 2));

    private void Turn(int by)
    {
        var all = All;
        var place = all.ToList().FindIndex(child => child.Equals(chosen));
        Choose(all[(place + by + all.Count) % all.Count]);
    }

    /// <summary>It is still chosen the next time.</summary>
    private void Choose(IProfile child)
    {
        children.Current = child;
        Show(child);
    }

    private void Launch(bool isMatch = false)
    {
        if (chosen is not { } child || Locked) return;
        play.IsMatch = isMatch;
        _ = Run(() => Play(child));
    }

    /// <summary>Only one can be brought at a time. If that fails, the teacher can try again.</summary>
    private async Task Play(IProfile child)
    {
        Locked = true;
        try
        {
            await (launcher?.LaunchProfile(child) ?? sessions.Start(child));
        }
        finally
        {
            if (IsAlive) Locked = false;
        }
    }

    private void OpenMenu() => _ = screens.Show(new StatusMenu(chosen));

    private async Task OpenChildren()
    {
        if (!await gate.Pass()) return;
        // The list needs all the room.
        _ = this.FadeTo(0);
        await screens.Show(new ProfileManagement());
        _ = this.FadeTo(1);
    }

    private async Task AskToQuit()
    {
        if (await screens.Confirm(StatusMenu.QuitDialogMessage)) Game.Quit();
    }
}
