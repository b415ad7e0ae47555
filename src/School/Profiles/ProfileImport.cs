using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Sheet in which a teacher imports pupils of the school's classes: all ticked ones together, or one by one, as set by
/// <see cref="SchoolSettings.ImportMode"/>. Reloads the classes when the game resumes, because the teacher may have edited them on the
/// website.
/// </summary>
public sealed class ProfileImport : Sheet, IApplicationResumeHandler
{
    private const string Title = "Pebblecap.Profiles.ImportButton";
    private const string Refused = "Pebblecap.Dialog.Refused.Message";
    private const float RowHeight = 74;
    private const float HeaderHeight = 72;

    private readonly Group content = new("Classes");
    private readonly Button importButton;
    private readonly HashSet<string> ticked = [];
    private readonly Dictionary<string, UserStudentInfo> pupils = [];

    /// <summary>
    /// Rows of pupils that are not on this device: the control that selects the pupil, its name, and the note that the device is full.
    /// </summary>
    private readonly List<(string Id, Control Choice, Label Name, Label Full)> rows = [];

    /// <summary>Check boxes that select whole classes, each with its label and the ids of the pupils that are not on this device.</summary>
    private readonly List<(Toggle Box, Label Label, string[] Missing)> classBoxes = [];

    [Inject] private readonly SchoolSettings settings = null!;
    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly WebPages web = null!;
    [Inject] private readonly IGroupService groups = null!;
    [Inject] private readonly LoginToken login = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly PupilImport import = null!;
    [Inject] private readonly PupilRoster roster = null!;
    [Inject] private readonly ClassCodes codes = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly WaitIndicator indicator = null!;
    [Inject] private readonly IApplicationEventManager events = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    private Routine? loading;

    /// <summary>
    /// After an import, the pupils on this device that are in none of the teacher's classes any more. Empty if the school's list is incomplete:
    /// then they may still be in one.
    /// </summary>
    public IReadOnlyCollection<IProfile> FormerPupils { get; private set; } = [];

    private bool ImportsTogether => settings.ImportMode == ProfileImportMode.Multiple;

    /// <summary>Whether this device has no room for another pupil besides the ticked ones.</summary>
    private bool IsFull => ticked.Count >= roster.FreePlaces;

    /// <summary>The classes as last received from the school.</summary>
    private ReceivedList<GroupInfo> classes = [];

    /// <summary>Id of the class whose tab is open.</summary>
    private string chosen = "";

    public ProfileImport() : base("Bring in")
    {
        importButton = new Button("answer-gold", "class", "", () => _ = Run(() => Import(ticked)), "import") { Locked = true };
        Page.Holding(
            new Label(fontSize: 40).Localized(Title).At(Anchor.TopLeft, 32, 42),
            new Button("answer-word", "link", "", () => _ = Run(OpenClasses),
                "web page")
            { FontSize = 26 }.Localized("Pebblecap.UnconventionalOnboardingMenu.Open")
                .For(one => one.At(Anchor.TopRight, 128, 27), portrait: one => one.At(Anchor.Top, 0, 118)),
            CreateCloseButton().At(Anchor.TopRight, 28, 27),
            content.For(one => one.Fill(28, 118, 28, 28), one => one.Fill(28, 118, 28, 110), one => one.Fill(20, 210, 20, 130)),
            new Group("Beside the list").Sized(346, 78).Holding(
                new CharacterElement("queen", 0.84f).StandAt((-85, 76), (-85, -400), (-85, -400)),
                new CharacterElement("pawn", 0.56f).StandAt((33, 76), (33, -400), (33, -400)),
                new CharacterElement("pawn", 0.56f).StandAt((107, 76), (107, -400), (107, -400)),
                importButton.Fill()).For(one => one.At(Anchor.BottomRight, 68, 96), one => one.At(Anchor.Bottom, 0, 18), one => one.At(Anchor.Bottom, 0, 24)));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        importButton.GameObject.Active = ImportsTogether;
        ShowCount();
        events.Add(this);
    }

    protected override void OnDestroyed() => events.Remove(this);

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (!indicator.View.Visible && IsOpen) Reload();
    }

    /// <summary>The sheet fills the window. A tap beside a row must not close it and lose the ticks.</summary>
    protected override void OnTapOutside()
    {
    }

    protected override async Task AnimateIn()
    {
        foreach (var characterElement in Page.GameObject.AllBelow<CharacterElement>()) characterElement.Appear();
        Reload();
        await base.AnimateIn();
    }

    private void Reload()
    {
        loading?.Stop();
        loading = Run(GetGroups);
    }

    /// <summary>Shows the class code, then reloads the classes: pupils may have joined by it meanwhile.</summary>
    private async Task ShowCode(GroupInfo one)
    {
        await codes.Show([one]);
        Reload();
    }

    /// <summary>Loads the classes. Rebuilds the list only if they have changed, so that no touch gets lost.</summary>
    private async Task GetGroups()
    {
        var isBack = classes.Count > 0;
        if (!isBack)
        {
            content.GameObject.ClearChildren();
            content.Holding(new Image("panel") { Solid = true }.Fill(), new PrimaryButton(ring: 124, name: "wait") { IsWaiting = true }.At(Anchor.Middle));
        }
        try
        {
            var received = await login.Ask(() => groups.GetGroupsInfo());
            if (isBack && received.SequenceEqual(classes)) return;
            Show(received);
            ShowCount();
        }
        catch (ServiceException exception)
        {
            if (isBack) return;
            await screens.Ask(new Question(LoginDialogs.MessageOf(exception)) { Title = Title });
            Close();
        }
    }

    private void Show(ReceivedList<GroupInfo> received)
    {
        classes = received;
        content.GameObject.ClearChildren();
        pupils.Clear();
        rows.Clear();
        classBoxes.Clear();
        foreach (var pupil in classes.SelectMany(one => one.Profiles)) pupils[pupil.Id] = pupil;
        ticked.IntersectWith(pupils.Keys);
        ticked.RemoveWhere(id => children.Get(id) is not null);
        if (classes.Count == 0)
        {
            content.Holding(new Image("panel") { Solid = true }.Fill(),
                new Label(fontSize: 28) { Colour = InterfaceColours.Cream }.Localized("Pebblecap.Profiles.Import.Empty").Wide(600)
                    .For(one => one.At(Anchor.Middle, -200, 0), one => one.At(Anchor.Middle)));
            return;
        }
        var tabView = new TabView();
        foreach (var one in classes)
        {
            // Missing pupils come first, or three new ones would be hidden below twenty that are already here.
            UserStudentInfo[] sorted =
                [.. one.Profiles.OrderBy(pupil => children.Get(pupil.Id) is not null).ThenBy(pupil => pupil.UserName, StringComparer.CurrentCulture)];
            tabView.Add(one.Name, new Group("pupils of " + one.Id)
            {
                MakeHeader(one, sorted),
                sorted.Length > 0
                    ? new VirtualizedList(sorted.Select(MakeRow), RowHeight, 8).Fill(0, HeaderHeight, 0, 0)
                    : new Label(fontSize: 28) { Colour = InterfaceColours.Cream }
                        .Localized(mode.IsTeacherOnly ? "Import.EmptyClass.TeacherOnly" : "Import.EmptyClass").Wide(560).At(Anchor.Middle),
            }.For(list => list.Fill(0, 0, 400, 0), list => list.Fill()));
        }
        if (classes.FirstOrDefault(one => one.Id == chosen) is { } open) tabView.Chosen = classes.IndexOf(open);
        tabView.Changed += number => chosen = classes[number].Id;
        content.Add(tabView);
    }

    /// <summary>Creates the line above the pupils of a class. It selects all of them, and shows the class code.</summary>
    private Group MakeHeader(GroupInfo one, UserStudentInfo[] sorted)
    {
        var header = new Group("header of " + one.Id).High(HeaderHeight - 8).At(Anchor.Top).FillWidth(0, 28).Holding(
            new Button("answer-word", "class", "", () => _ = Run(() => ShowCode(one)), "code of " + one.Id) { FontSize = 24 }
                .Localized("Pebblecap.StatusMenu.ClassCode").High(HeaderHeight - 8).At(Anchor.Right));
        if (!ImportsTogether) return header;
        string[] missing = [.. sorted.Select(pupil => pupil.Id).Where(id => children.Get(id) is null)];
        var box = new Toggle("check-box", isOn: sorted.Length > 0, changed: isOn => TickAll(missing, isOn), name: "all of " + one.Id) { Locked = true };
        var label = new Label(fontSize: 30) { Colour = InterfaceColours.Cream, SmallestSize = 22, Align = TextAlign.Left, Touchable = false }
            .Localized("Import.WholeClass");
        if (missing.Length > 0) classBoxes.Add((box, label, missing));
        var touches = new TouchArea();
        touches.Clicked += _ => box.Activate();
        return header.With(touches).Holding(box.At(Anchor.Left, 22, 0),
            label.For(one => one.Sized(330, 60), portrait: one => one.Sized(180, 60)).At(Anchor.Left, 98, 0));
    }

    /// <summary>Ticks as many pupils as there is room for, or removes their ticks.</summary>
    private void TickAll(IEnumerable<string> ids, bool isOn)
    {
        // The box of a class that does not fit stays empty. Another tap removes the ticks of its pupils all the same.
        isOn &= !IsFull;
        foreach (var id in ids)
        {
            if (!isOn) ticked.Remove(id);
            else if (!IsFull) ticked.Add(id);
        }
        ShowCount();
    }

    private Image MakeRow(UserStudentInfo pupil)
    {
        var isHere = children.Get(pupil.Id) is not null;
        Control choice = ImportsTogether ? MakeBox(pupil, isHere) : MakeButton(pupil, isHere);
        var name = new Label(pupil.UserName, 30) { SmallestSize = 22, UsesEllipsis = true, Align = TextAlign.Left }.Faded(isHere ? 0.5f : 1);
        var note = new Label(fontSize: 22).Faded(0.5f).Localized(isHere ? "Pebblecap.Profiles.Import.AlreadyHere" : "Pebblecap.Profiles.Full");
        if (!isHere) rows.Add((pupil.Id, choice, name, note));
        // The whole row reacts to taps, since a teacher may tick thirty pupils.
        var touches = new TouchArea();
        touches.Clicked += _ => choice.Activate();
        return new Image("paper", "row " + pupil.Id).With(touches).Holding(choice.At(Anchor.Left, 22, 2),
            name.For(one => one.Sized(380, 50), portrait: one => one.Sized(320, 50)).At(Anchor.Left, 98, 2), note.At(Anchor.Right, 26, 2));
    }

    private Button MakeButton(UserStudentInfo pupil, bool isHere) =>
        new Button(icon: "plus", clicked: () => _ = Run(() => Import([pupil.Id])), name: "pupil " + pupil.Id) { Locked = isHere }.Sized(56, 59);

    /// <summary>Creates the check box of a pupil. A pupil in two classes has two.</summary>
    private Toggle MakeBox(UserStudentInfo pupil, bool isHere)
    {
        var box = new Toggle("check-box", isHere, name: "pupil " + pupil.Id) { Locked = isHere };
        box.Changed += isOn =>
        {
            if (isOn) ticked.Add(pupil.Id);
            else ticked.Remove(pupil.Id);
            ShowCount();
        };
        return box;
    }

    /// <summary>
    /// Updates the number of ticked pupils and all check boxes. Locks those of the other pupils when the device has no room for more.
    /// </summary>
    private void ShowCount()
    {
        importButton.Locked = ticked.Count == 0;
        importButton.Localized("Pebblecap.Profiles.Import.Count", ticked.Count);
        foreach (var (id, choice, name, full) in rows)
        {
            (choice as Toggle)?.SetQuietly(ticked.Contains(id));
            choice.Locked = IsFull && !ticked.Contains(id);
            (name.Opacity, full.Opacity) = choice.Locked ? (0.5f, 0.5f) : (1, 0);
        }
        foreach (var (box, label, missing) in classBoxes)
        {
            var count = missing.Count(ticked.Contains);
            box.SetQuietly(count == missing.Length);
            box.Locked = IsFull && count == 0;
            if (IsFull && count > 0 && count < missing.Length) label.Localized("Import.Room", count, missing.Length);
            else label.Localized("Import.WholeClass");
        }
    }

    private async Task OpenClasses()
    {
        if (await screens.Confirm("Pebblecap.StatusMenu.ClassManagementDialogMessage")) await web.Open(web.Classes);
    }

    private async Task Import(IReadOnlyCollection<string> ids)
    {
        // Stop reloading the classes, so that the list is not rebuilt during the import.
        loading?.Stop();
        UserStudentInfo[] wanted = [.. ids.Select(id => pupils[id]).OrderBy(pupil => pupil.UserName, StringComparer.CurrentCulture)];
        IReadOnlyCollection<string> errors = [];
        var isDone = await indicator.Run(async operation => errors = await import.Import(wanted, count =>
        {
            // The pupils are fetched in parallel, so it takes a while until the first one has arrived.
            if (count == 0) indicator.ShowMessage("Pebblecap.Profiles.OnItsWay");
            else indicator.ShowMessage("Pebblecap.Profiles.Import.Arrived", count, wanted.Length);
        }, operation));
        analytics.LogEvent("Import Profile");
        if (!isDone)
        {
            // The teacher has cancelled: show the list again, with the pupils that have arrived until then.
            Show(classes);
            ShowCount();
            return;
        }
        // The school may have refused pupils because they have left the class since the classes were loaded.
        if (errors.Contains(Refused)) await indicator.RunToEnd(GetGroups);
        if (classes.IsComplete && classes.All(one => one.Profiles.IsComplete))
            FormerPupils = [.. children.Where(child => child.IsOnline && !pupils.ContainsKey(child.Id))];
        if (errors.Count > 0) await Explain(errors, [.. wanted.Where(pupil => children.Get(pupil.Id) is null)], wanted.Length);
        Close();
    }

    /// <summary>Shows why pupils are missing and, above that, how many have arrived.</summary>
    private Task Explain(IEnumerable<string> errors, UserStudentInfo[] missing, int wanted)
    {
        var arrived = wanted - missing.Length;
        var haveLeft = string.Join(", ", missing.Where(pupil => !pupils.ContainsKey(pupil.Id)).Select(pupil => pupil.UserName));
        (string Text, string Names)[] reasons =
            [.. errors.Select(error => error == Refused && haveLeft.Length > 0 ? ("Import.HaveLeft", haveLeft) : (error, ""))];
        return screens.Ask(arrived > 0 ? new Question("Pebblecap.Profiles.Import.Arrived", arrived, wanted) { Title = Title, MoreParagraphs = reasons }
            : new Question(reasons[0].Text, reasons[0].Names) { Title = Title, MoreParagraphs = reasons[1..] });
    }
}
