/*
 * Puts the list of children and, if the parent service is configured, the account page into tabs.
 * From the list, a tap or a newly added child leads to ShowChild, which builds a
 * ProfileSettingsPage and hands it the callbacks for all further navigation. Pages are built anew
 * rather than updated, so each visit reads the current values.
 */
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>Settings for parents, shown after the adult gate: the profiles on this device, and the parent's email address.</summary>
public sealed class ParentSettingsSheet : SettingsSheet
{
    [Inject] private readonly LocalProfileEditor editor = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly ParentsService service = null!;

    /// <summary>
    /// Added first so that it gets index 0, on which ShowChildren relies. MakeChildren is passed as
    /// a method, so the constructor itself reads no injected field.
    /// </summary>
    public ParentSettingsSheet() : base("Parents") => AddTab("friend", "my-kids", MakeChildren);

    protected override void OnCreated()
    {
        base.OnCreated();
        // Without the service, don't ask for an address.
        if (service.IsConfigured) AddTab("profile", "account", () => new AccountPage());
        ShowChildren();
    }

    private void ShowChildren() => OpenTab(0);

    private ProfileList MakeChildren()
    {
        // Three children still get 164, the fourth brings it down to 132. The id must still belong
        // to a child when it is tapped, as Get's result is used without a null check.
        var list = new ProfileList(children.Count > 3 ? 132 : 164, id => ShowChild(children.Get(id)!), () => _ = Run(AddChild));
        list.Show([.. children.Select(child => new ProfileListItem(child.Id, editor.GetAvatar(child), child.Nickname))], current.Profile.Id, editor.IsFull);
        return list;
    }

    /// <summary>
    /// Calls itself through the callbacks: a refresh opens a new page for the same child, and going
    /// back from a nested page does so too. Going back from the child's page leads to the list.
    /// </summary>
    private void ShowChild(IProfile child) => Open(
        NameValidator.Shorten(child.Nickname) is { Length: > 0 } name ? new Label(name) : new Label().Localized("my-kids"),
        new ProfileSettingsPage(child, () => ShowChild(child), ShowChildren, (title, page) => Open(title, page, () => ShowChild(child))),
        ShowChildren);

    private async Task AddChild()
    {
        // Without a name nobody is added, and the list stays. Otherwise the new child's page opens
        // at once.
        if (await screens.Ask(new NameQuestion("", editor.GetOtherNames(null))) is { } name) ShowChild(editor.Add(name));
    }
}
