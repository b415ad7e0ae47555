/*
 * Holds the tabs behind the gate for grown-ups and steers the way between the list of children,
 * the page of one child and whatever that page opens. ChildPage knows only callbacks; ShowChild
 * ties them to this sheet, so changes to the navigation belong here. Lists and pages are made
 * afresh each time and keep no values between visits.
 */
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>What grown-ups can change, behind their gate: the children on this device, and their own address.</summary>
public sealed class ParentsBoard : PaperSheet
{
    [Inject] private readonly ChildCare care = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly ParentsService service = null!;

    /// <summary>
    /// This tab has to stay the first one added, because ShowChildren opens it by its index 0.
    /// </summary>
    public ParentsBoard() : base("Parents") => AddTab("my-kids", "friend", MakeChildren);

    protected override void Created()
    {
        base.Created();
        // Nobody is asked for an address that nobody would get.
        if (service.IsThere) AddTab("account", "profile", () => new AccountPage());
        ShowChildren();
    }

    private void ShowChildren() => OpenTab(0);

    private ProfileList MakeChildren()
    {
        // The size depends on the number of children when the list is made: 164 for up to three,
        // 132 from four on.
        var list = new ProfileList(children.Count > 3 ? 132 : 164, id => ShowChild(children.Get(id)!), () => _ = Run(AddChild));
        list.Show([.. children.Select(child => new ListedChild(child.Id, care.FaceOf(child), child.Nickname))], current.Profile.Id, care.IsFull);
        return list;
    }

    /// <summary>
    /// The title falls back to the general heading if the shortened nickname is empty. The last
    /// argument is the way back: to the list from here, but to a new page of this child from
    /// anything opened through the third callback.
    /// </summary>
    private void ShowChild(IProfile child) => Open(
        NameRule.Shorten(child.Nickname) is { Length: > 0 } name ? new Label(name) : new Label().Says("my-kids"),
        new ChildPage(child, () => ShowChild(child), ShowChildren, (title, page) => Open(title, page, () => ShowChild(child))),
        ShowChildren);

    private async Task AddChild()
    {
        // Null stands for a question left without a name, and then nothing is added. Passing null
        // to NamesBeside leaves no child out, as the new one does not exist yet.
        if (await screens.Ask(new NameQuestion("new-child-name", "", care.NamesBeside(null))) is { } name) ShowChild(care.Add(name));
    }
}
