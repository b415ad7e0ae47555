using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Sheet with all profiles on this device and their backup state. Teachers create, import, edit and delete profiles here.
/// </summary>
public sealed class ProfileManagement : Sheet
{
    private const float RowHeight = 80;

    private readonly Group list = new("List");
    private readonly Button create;
    private readonly Button import;
    private IDisposable? subscription;
    private bool isStale;
    private bool hasAskedAboutFormerPupils;

    /// <summary>The displayed data of all profiles, to detect whether an update changes anything visible. Null before the first one.</summary>
    private string? displayed;

    /// <summary>A new or renamed profile to which the list has not scrolled yet.</summary>
    private IProfile? moved;

    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly BackupStatus status = null!;
    [Inject] private readonly PupilEditor editor = null!;
    [Inject] private readonly SyncRetrier retrier = null!;
    [Inject] private readonly PupilRoster roster = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly WaitIndicator indicator = null!;

    public ProfileManagement() : base("Children")
    {
        create = new Button("answer-word", "plus", "", () => _ = Run(Create), "new child").Localized("Pebblecap.Profiles.New");
        import = new Button("answer-gold", "class", "", () => _ = Run(Import), "bring in").Localized("Pebblecap.Profiles.ImportButton");
        Page.Holding(
            new Button(icon: "home", clicked: RequestClose, name: "back").At(Anchor.TopLeft, 28, 27),
            new Label(fontSize: 40).Localized("Pebblecap.MainMenu.Children").For(one => one.At(Anchor.TopLeft, 126, 42)),
            create.For(one => one.Sized(300, 78).At(Anchor.TopRight, HasSingleButton ? 28 : 366, 27),
                one => one.Sized(284, 78).At(Anchor.TopRight, HasSingleButton ? 28 : 340, 27),
                one => one.Sized(HasSingleButton ? 648 : 310, 78).At(Anchor.TopLeft, 36, 130)),
            import.For(one => one.Sized(318, 78).At(Anchor.TopRight, 28, 27), one => one.Sized(300, 78).At(Anchor.TopRight, 28, 27),
                one => one.Sized(HasSingleButton ? 648 : 330, 78).At(Anchor.TopRight, 36, 130)),
            new Image("panel") { Solid = true }.For(one => one.Fill(28, 126, 28, 68), portrait: one => one.Fill(20, 226, 20, 96))
                .Holding(list.Fill(30, 28, 30, 32)),
            new OfflineNotice().At(Anchor.Bottom, 0, 12));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        import.GameObject.Active = !mode.IsOffline;
        // Offline, profiles can only be created here. If services are configured but can't be used, don't offer it: the school would never
        // know such a profile.
        create.GameObject.Active = (mode.IsOffline || addresses.School.LocalProfilesEnabled) && addresses.Fault is null;
        // A locked button only shakes, so tell why.
        foreach (var button in new[] { create, import }) button.TouchArea.Clicked += _ => ExplainLock();
        subscription = children.Subscribe(_ => isStale = true);
        Refresh();
        retrier.TryAll();
    }

    protected override void OnDestroyed() => subscription?.Dispose();

    /// <summary>
    /// Shows pending notices. Elsewhere they appear after an <see cref="AdultGate"/>, but unlocked teacher tools skip that.
    /// </summary>
    protected override async Task AnimateIn()
    {
        await base.AnimateIn();
        await screens.Notices.ShowAll(screens);
    }

    /// <summary>The sheet fills the window, so a tap beside its controls must not close it.</summary>
    protected override void OnTapOutside()
    {
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        // Rebuild the list only once, when the sheet is visible again: an import may add thirty profiles.
        if (isStale && Page.Opacity > 0) Refresh();
    }

    /// <summary>Whether only one of the buttons <see cref="create"/> and <see cref="import"/> is shown.</summary>
    private bool HasSingleButton => !(create.GameObject.Active && import.GameObject.Active);

    /// <summary>All profiles, sorted by class, then by name.</summary>
    private IEnumerable<IProfile> Ordered => children
        .OrderBy(child => child.Groups.Select(group => group.Name).Order(StringComparer.CurrentCulture).FirstOrDefault(""), StringComparer.CurrentCulture)
        .ThenBy(child => child.Nickname, StringComparer.CurrentCulture);

    /// <summary>
    /// Shows the profiles. Updates without a visible change are ignored: after a pause each pupil is synced, and rebuilt buttons would lose their touches.
    /// </summary>
    private void Refresh()
    {
        isStale = false;
        create.Locked = import.Locked = roster.FreePlaces <= 0;
        var now = string.Join('\n', Ordered.Select(child =>
            (child.Id, child.Nickname, child.Avatar, child.IsOnline, string.Join('\t', child.Groups.Select(group => group.Name)))));
        if (now == displayed) return;
        displayed = now;
        var offset = list.GameObject.AllBelow<VirtualizedList>().FirstOrDefault()?.Offset ?? 0;
        list.GameObject.ClearChildren();
        if (children.Count == 0)
        {
            list.Add(MakeHint());
            return;
        }
        var all = Ordered.ToList();
        var rows = all.Select(MakeRow).ToArray();
        var scrolling = new VirtualizedList(rows, RowHeight, 10) { Offset = offset };
        list.Add(scrolling);
        if (moved is null) return;
        // Scroll to the profile after the layout. Outside the visible rows, it would look lost.
        _ = scrolling.Run(async () =>
        {
            await EndOfFrame();
            if (all.IndexOf(moved) is >= 0 and var index) scrolling.Show(rows[index]);
            moved = null;
        });
    }

    /// <summary>Creates the text in place of an empty list. It asks for profiles, which a tap adds, or tells why there can't be any.</summary>
    private Element MakeHint()
    {
        var text = new Label(fontSize: 30) { Colour = InterfaceColours.Cream, Touchable = false }.At(Anchor.Middle).FillWidth(12, 12);
        if (addresses.Fault is not null) return text.Localized(ServicesFileCheck.MessageOf(addresses), ServiceAddresses.FileName);
        var touches = new TouchArea();
        touches.Clicked += touch => _ = Run(mode.IsOffline ? Create : Import);
        return new Group("invitation").With(touches).Fill().Holding(text.Localized("Pebblecap.Profiles.Empty"));
    }

    private Image MakeRow(IProfile child)
    {
        var hasCloud = child.IsOnline && !mode.IsOffline;
        var more = hasCloud ? 0 : 100;
        var tags = ClassTags.Make(child, most: 3, wide: 320 + more, square: 256 + more, upright: 190 + more);
        var row = new Image("paper", "row " + child.Id).Holding(
            new AvatarButton(child.Avatar, width: 62, name: "face " + child.Id) { Touchable = false }.At(Anchor.Left, 20, 2),
            new Label(child.Nickname, 30) { SmallestSize = 22, UsesEllipsis = true, Align = TextAlign.Left }.For(
                one => one.Sized(240, 56).At(Anchor.Left, 98, 2), one => one.Sized(256, 40).At(Anchor.Left, 98, 18),
                one => one.Sized(184, 42).At(Anchor.Left, 98, 18)),
            tags.For(one => one.At(Anchor.Left, 350, 2), one => one.At(Anchor.Left, 98, -18)),
            new Button(icon: "edit", clicked: () => _ = Run(() => Edit(child)), name: "edit " + child.Id).Sized(60, 63).At(Anchor.Right, 126, 0),
            new Button(icon: "trash", clicked: () => _ = Run(() => Delete(child)), name: "delete " + child.Id).Sized(60, 63).At(Anchor.Right, 36, 0));
        if (!hasCloud) return row;
        return row.Holding(new CloudStateView(() => status.Of(child), () => editor.Send(child, isChanged: false), "synchronize " + child.Id)
            .At(Anchor.Right, 214, 0));
    }

    private void ExplainLock()
    {
        if (roster.FreePlaces <= 0) _ = Run(() => screens.Ask(new Question("Children.Full")));
    }

    private async Task Create()
    {
        var avatar = PupilExtensions.ChooseAvatar(Game.Random, children);
        if (await screens.Ask(new ProfileEditorView("", avatar)) is { } edit) moved = editor.AddLocal(edit.Name, edit.Avatar);
    }

    private async Task Import()
    {
        _ = Page.FadeTo(0);
        var page = new ProfileImport();
        await screens.Show(page);
        _ = Page.FadeTo(1);
        if (page.FormerPupils.Count > 0 && !hasAskedAboutFormerPupils) await OfferRemoval(page.FormerPupils);
    }

    /// <summary>
    /// Offers to remove the pupils that are in none of the teacher's classes any more: in a new school year, they stand between the new ones.
    /// </summary>
    private async Task OfferRemoval(IReadOnlyCollection<IProfile> former)
    {
        hasAskedAboutFormerPupils = true;
        var names = string.Join(", ", former.Select(child => child.Nickname).Order(StringComparer.CurrentCulture));
        if (!await screens.Ask(new Question("Children.LeftClasses", names) { Yes = "Pebblecap.Yes", No = "Pebblecap.No" })) return;
        hasAskedAboutFormerPupils = await Remove(former, token => editor.Remove(former, token),
            new Question("Children.LeftClasses.Unsent") { Yes = "Pebblecap.Yes", No = "Pebblecap.No" });
    }

    /// <summary>Edits a profile. If the change could not be sent, opens the editor again with the teacher's input.</summary>
    private async Task Edit(IProfile child)
    {
        // Fetch the language that the pupil may have chosen elsewhere, because a new avatar is sent together with it.
        editor.Send(child, isChanged: false);
        ProfileEdit? input = null;
        do
        {
            var shown = new ProfileEdit(child.Nickname, child.Avatar);
            input = await screens.Ask(new ProfileEditorView(shown.Name, shown.Avatar) { Written = input });
            if (input is null || await Change(child, shown, input)) return;
        }
        while (children.Contains(child));
    }

    /// <summary>
    /// Sends a change. If that fails or is cancelled, restores the old values, so that all devices show the same name. If the game ends
    /// first, the change is sent after the next start. Returns false if sending failed.
    /// </summary>
    private async Task<bool> Change(IProfile child, ProfileEdit shown, ProfileEdit edit)
    {
        var (before, editTime, hasNewAvatar) = (new ProfileEdit(child.Nickname, child.Avatar), child.Find<ProfileEditTime>(), edit.Avatar != shown.Avatar);
        // Apply only what was edited: another teacher may have changed the rest meanwhile.
        if (edit.Name != shown.Name) (child.Nickname, moved) = (edit.Name, child);
        if (hasNewAvatar) child.Avatar = edit.Avatar;
        SynchronizationException? failure = null;
        try
        {
            if (await indicator.Run(token => editor.Update(child, hasNewAvatar, token))) return true;
        }
        catch (SynchronizationException exception)
        {
            failure = exception;
        }
        (child.Nickname, child.Avatar, moved) = (before.Name, before.Avatar, child);
        // Restore the edit time as well. Otherwise the old avatar would replace the one that the pupil may have chosen elsewhere.
        if (hasNewAvatar && editTime is not null) child.Keep(editTime);
        if (children.Contains(child)) children.Update(child);
        // Sync again, because a part of the change may have arrived.
        editor.Send(child, isChanged: false);
        if (failure is null) return true;
        var hasLeftClasses = ServiceFaults.Of(failure) == ServiceFault.Refused && child.Groups.Count == 0;
        await screens.Ask(new Question(hasLeftClasses ? "Pebblecap.Profiles.HasLeft" : LoginDialogs.MessageOf(failure),
            child.Nickname)
        { Title = "Pebblecap.Profiles.Edit.Title" });
        return false;
    }

    private async Task Delete(IProfile child)
    {
        if (!await screens.Ask(Warn(editor.CanComeBack(child) ? "Pebblecap.Profiles.Delete.Warn.Message" : "are-you-sure-you-want-to-delete-this-user-profile",
            "Pebblecap.Yes"))) return;
        var unsent = Warn("Pebblecap.Profiles.Delete.Warn.DeleteNonSync", "Pebblecap.Profiles.Delete.Warn.DeleteAnyways");
        if (!await Remove([child], token => editor.Remove(child, token), unsent)) return;
        Game.Sounds.Play("effects/close");
        Game.Log.Info($"Deleted the profile {child.Id} from the list.");

        Question Warn(string message, string yes) => new(message, child.Nickname)
        {
            Title = "Pebblecap.Profiles.Delete.Warn.Title",
            Yes = yes,
            No = "Pebblecap.No",
            IsDestructive = true,
            Face = child.Avatar,
            FaceName = child.Nickname,
        };
    }

    /// <summary>Removes profiles. If their data can't be sent, asks whether to leave it on this device. Returns whether they were removed.</summary>
    /// <param name="leaving">The profiles.</param>
    /// <param name="remove">Sends their data and removes them; throws if that fails.</param>
    /// <param name="unsent">Asks whether to remove profiles whose data is not all in the cloud.</param>
    private async Task<bool> Remove(IReadOnlyCollection<IProfile> leaving, Func<PendingOperation, Task> remove, Question unsent)
    {
        try
        {
            return await indicator.Run(remove);
        }
        catch (ServiceException exception)
        {
            Game.Log.Info($"The data of removed profiles could not be sent: {exception.GetBaseException().Message}");
            // Ask only if the backup is not known to be complete.
            if (status.Of(leaving) != BackupState.Safe && !await screens.Ask(unsent)) return false;
            editor.Archive(leaving);
            return true;
        }
    }
}
