using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>All children on this device: who is safe in the cloud, and what a teacher does for them.</summary>
public sealed class ProfileManagement : Sheet
{
    private const float RowHigh = 80;

    private readonly Group list = new("List");
    private readonly Button create;
    private readonly Button import;
    private IDisposable? subscription;
    private bool isStale;

    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly BackupStatus status = null!;
    [Inject] private readonly PupilEditor editor = null!;
    [Inject] private readonly SyncRetrier retrier = null!;
    [Inject] private readonly PupilImport pupils = null!;
    [Inject] private readonly LocalPupilFactory locals = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    public ProfileManagement() : base("Children")
    {
        create = new Button("answer-word", "plus", "", () => _ = Run(Create), "new child").Localized("Pebblecap.Profiles.New");
        import = new Button("answer-gold", "class", "", () => _ = Run(Import), "bring in").Localized("Pebblecap.Profiles.ImportButton");
        Page.Holding(
            new Button(icon: "home", clicked: RequestClose, name: "back").At(Anchor.TopLeft, 28, 27),
            new Label(fontSize: 40).Localized("Pebblecap.MainMenu.Children").For(one => one.At(Anchor.TopLeft, 126, 42)),
            create.For(one => one.Sized(300, 78).At(Anchor.TopRight, IsAlone ? 28 : 366, 27), one => one.Sized(284, 78).At(Anchor.TopRight, IsAlone ? 28 : 340, 27),
                one => one.Sized(IsAlone ? 648 : 310, 78).At(Anchor.TopLeft, 36, 130)),
            import.For(one => one.Sized(318, 78).At(Anchor.TopRight, 28, 27), one => one.Sized(300, 78).At(Anchor.TopRight, 28, 27),
                one => one.Sized(IsAlone ? 648 : 330, 78).At(Anchor.TopRight, 36, 130)),
            new Image("panel") { Solid = true }.For(one => one.Fill(28, 126, 28, 68), portrait: one => one.Fill(20, 226, 20, 96))
                .Holding(list.Fill(30, 28, 30, 32)),
            new OfflineSign().At(Anchor.Bottom, 0, 12));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        import.GameObject.Active = !mode.IsOffline;
        // Without services there is no other way to a child. But where they should be and can't be found, nobody would ever meet it elsewhere.
        create.GameObject.Active = (mode.IsOffline || addresses.School.LocalProfilesEnabled) && addresses.Fault is null;
        subscription = children.Subscribe(_ => ExpectNews());
        pupils.Changed += ExpectNews;
        Refresh();
        retrier.TryAll();
    }

    protected override void OnDestroyed()
    {
        subscription?.Dispose();
        pupils.Changed -= ExpectNews;
    }

    /// <summary>Whoever is signed in with open tools has come through no gate, and hears the news here.</summary>
    protected override async Task AnimateIn()
    {
        await base.AnimateIn();
        await screens.News.Tell(screens);
    }

    /// <summary>It fills the window: there is nothing beside it.</summary>
    protected override void TouchBeside()
    {
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        // Thirty may come while it is out of sight.
        if (isStale && Page.Opacity > 0) Refresh();
    }

    /// <summary>Whether there is only one way to more children.</summary>
    private bool IsAlone => !(create.GameObject.Active && import.GameObject.Active);

    /// <summary>By class and then by name.</summary>
    private IEnumerable<IProfile> Ordered => children
        .OrderBy(child => child.Groups.Select(group => group.Name).Order(StringComparer.CurrentCulture).FirstOrDefault(""), StringComparer.CurrentCulture)
        .ThenBy(child => child.Nickname, StringComparer.CurrentCulture);

    private void ExpectNews() => isStale = true;

    private void Refresh()
    {
        isStale = false;
        create.Locked = import.Locked = children.Count >= children.Capacity;
        var offset = list.GameObject.AllBelow<LongList>().FirstOrDefault()?.Offset ?? 0;
        list.GameObject.ClearChildren();
        var coming = pupils.Pending;
        if (children.Count + coming.Count == 0)
        {
            if (create.GameObject.Active || import.GameObject.Active) list.Add(Drawn.Invitation(() => _ = Run(mode.IsOffline ? Create : Import)));
            return;
        }
        list.Add(new LongList([.. coming.Select(MakeRow), .. Ordered.Select(MakeRow)], RowHigh, 10) { Offset = offset });
    }

    private Image MakeRow(IProfile child)
    {
        var hasCloud = child.IsOnline && !mode.IsOffline;
        var more = hasCloud ? 0 : 100;
        var tags = ClassTags.Make(child, most: 3, wide: 350 + more, square: 280 + more, upright: 190 + more);
        var row = new Image("paper", "row " + child.Id).Holding(
            new AvatarButton(child.Avatar, width: 62, name: "face " + child.Id) { Touchable = false }.At(Anchor.Left, 20, 2),
            new Label(child.Nickname, 30) { SmallestSize = 22, EndsInDots = true, Align = TextAlign.Left }.For(
                one => one.Sized(240, 56).At(Anchor.Left, 98, 2), one => one.Sized(272, 40).At(Anchor.Left, 98, 18),
                one => one.Sized(184, 42).At(Anchor.Left, 98, 18)),
            tags.For(one => one.At(Anchor.Left, 350, 2), one => one.At(Anchor.Left, 98, -18)),
            new Button(icon: "edit", clicked: () => _ = Run(() => Edit(child)), name: "edit " + child.Id).Sized(60, 63).At(Anchor.Right, 126, 0),
            new Button(icon: "trash", clicked: () => _ = Run(() => Delete(child)), name: "delete " + child.Id).Sized(60, 63).At(Anchor.Right, 36, 0));
        if (!hasCloud) return row;
        return row.Holding(new CloudStateView(() => status.Of(child), () => editor.Send(child, isChanged: false), "synchronize " + child.Id)
            .At(Anchor.Right, 214, 0));
    }

    /// <summary>One who is not here yet has nothing that could be changed, but need not come.</summary>
    private Image MakeRow(PendingPupil pupil) => new Image("paper", "row " + pupil.Id).Holding(
        new Image("interface/children#face-ring-rest") { Touchable = false }.Sized(62, 64).Faded(0.5f).At(Anchor.Left, 20, 2),
        new Label(pupil.Name, 30) { SmallestSize = 22, EndsInDots = true, Align = TextAlign.Left }.Faded(0.5f).For(
            one => one.Sized(400, 56), portrait: one => one.Sized(184, 56)).At(Anchor.Left, 98, 2),
        new CloudStateView(() => pupils.IsBringing ? BackupState.OnItsWay : BackupState.NotYet, pupils.Retry, "fetch " + pupil.Id).At(Anchor.Right, 214, 0),
        new Button(icon: "trash", clicked: () => pupils.Forget(pupil.Id), name: "forget " + pupil.Id).Sized(60, 63).At(Anchor.Right, 36, 0));

    private async Task Create()
    {
        if (await screens.Ask(new ProfileEditorView("", PupilExtensions.AnyAvatar(Game.Random))) is { } edit) locals.Add(edit.Name, edit.Avatar);
    }

    private async Task Import()
    {
        _ = Page.FadeTo(0);
        await screens.Show(new ProfileImport());
        _ = Page.FadeTo(1);
    }

    /// <summary>What a teacher has written is there again when it could not be sent.</summary>
    private async Task Edit(IProfile child)
    {
        ProfileEdit? written = null;
        do
        {
            var seen = new ProfileEdit(child.Nickname, child.Avatar);
            written = await screens.Ask(new ProfileEditorView(seen.Name, seen.Avatar) { Written = written });
            if (written is null || await Change(child, seen, written)) return;
        }
        while (children.Contains(child));
    }

    /// <summary>
    /// A change that does not arrive, or is given up, is taken back, so that everybody calls the child the same. When the game ends before
    /// that is known, it is sent the next time. False when it did not arrive.
    /// </summary>
    private async Task<bool> Change(IProfile child, ProfileEdit seen, ProfileEdit edit)
    {
        var before = new ProfileEdit(child.Nickname, child.Avatar);
        // Another teacher may have changed the rest meanwhile.
        if (edit.Name != seen.Name) child.Nickname = edit.Name;
        if (edit.Avatar != seen.Avatar) child.Avatar = edit.Avatar;
        SynchronizationException? failure = null;
        try
        {
            if (await indicator.Run(token => editor.Update(child, token))) return true;
        }
        catch (SynchronizationException exception)
        {
            failure = exception;
        }
        (child.Nickname, child.Avatar) = (before.Name, before.Avatar);
        // A part of it may have arrived.
        editor.Send(child);
        if (failure is null) return true;
        var hasLeft = ServiceFaults.Of(failure) == ServiceFault.Refused && child.Groups.Count == 0;
        await screens.Ask(new Question(hasLeft ? "Pebblecap.Profiles.HasLeft" : LoginDialogs.MessageOf(failure), child.Nickname) { Title = "Pebblecap.Profiles.Edit.Title" });
        return false;
    }

    private async Task Delete(IProfile child)
    {
        const string Title = "Pebblecap.Profiles.Delete.Warn.Title";
        if (!await screens.Ask(new Question(child.IsOnline ? "Pebblecap.Profiles.Delete.Warn.Message" : "are-you-sure-you-want-to-delete-this-user-profile", child.Nickname)
        {
            Title = Title,
            Yes = "Pebblecap.Yes",
            No = "Pebblecap.No",
            IsDestructive = true,
            Face = child.Avatar,
            FaceName = child.Nickname,
        })) return;
        try
        {
            if (!await indicator.Run(token => editor.Remove(child, token))) return;
        }
        catch (SynchronizationException)
        {
            // What the cloud has is not lost here, whether anybody answers now or not.
            if (status.Of(child) != BackupState.Safe && !await screens.Ask(new Question("Pebblecap.Profiles.Delete.Warn.DeleteNonSync", child.Nickname)
            {
                Title = Title,
                Yes = "Pebblecap.Profiles.Delete.Warn.DeleteAnyways",
                No = "Pebblecap.No",
                IsDestructive = true,
                Face = child.Avatar,
                FaceName = child.Nickname,
            })) return;
            editor.Delete(child);
        }
        pupils.Forget(child.Id);
        Game.Sounds.Play("effects/close");
        Game.Log.Info($"===> deleted profile {child.Id} from menu");
    }
}
