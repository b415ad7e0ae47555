/*
 * Shows the profiles of the profile manager as faces and passes what is chosen on to ChildCare.
 * The current profile is kept apart from the others, and both go through Describe, so they get
 * their faces the same way.
 */
namespace Pawnhollow;

/// <summary>The children of the game alone. Its gear leads to what grown-ups can change here.</summary>
public sealed class ChildrenDrawer : FacesDrawer
{
    [Inject] private readonly ChildCare care = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly IProfileManager children = null!;

    protected override ListedChild Own => Describe(current.Profile);

    protected override IReadOnlyList<ListedChild> Others => [.. children.Where(child => !child.Equals(current.Profile)).Select(Describe)];

    protected override void ChangeTo(string id)
    {
        // An id without a profile changes nothing and leaves the page touchable.
        if (children.Get(id) is not { } child) return;
        // One choice is enough.
        Page.Touchable = false;
        _ = care.ChangeTo(child);
    }

    protected override void GiveFace(string face) => care.GiveFace(current.Profile, face);

    protected override async Task LetGrownUpsIn()
    {
        // The board opens only after the gate has been answered with true.
        if (await Screens.Ask(new NumberWordsGate())) await Screens.Show(new ParentsBoard());
    }

    private ListedChild Describe(IProfile child) => new(child.Id, care.FaceOf(child), child.Nickname);
}
