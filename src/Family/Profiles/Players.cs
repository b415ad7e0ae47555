namespace Pawnhollow.Family;

/// <summary>The profiles from which children choose, and the one that plays.</summary>
public sealed class Players(IProfileManager children, ProfileArchive archive, ProfileCreator creator, FamilyLoginAccessController login,
    UnnamedProfiles unnamed, ProfileFiles files)
{
    /// <summary>A profile that was selected by itself, though it may be that of a sibling.</summary>
    private IProfile? guess;

    /// <summary>
    /// All of them. If several families use this computer, leaves out profiles that nobody has named or played: a child who begins with one may
    /// belong to another family than the account. For a new child, an adult is asked.
    /// </summary>
    public IReadOnlyList<IProfile> All
    {
        get
        {
            var known = children.Where(child => !IsOfUnknownFamily(child) || !unnamed.HasDefaultName(child) || HasSave(child)).ToArray();
            return known.Length > 0 ? known : [.. children];
        }
    }

    /// <summary>
    /// The profile that plays or played last, else the first one, else null. The first one is also selected, unless the previous one is only
    /// archived and may return at any moment.
    /// </summary>
    public IProfile? Current
    {
        get
        {
            var all = All;
            if (children.Current is { } last && all.Contains(last)) return last;
            if (all.Count == 0) return null;
            // Select it, so that the child whose face is shown is the one who plays next, whichever button starts the game.
            if (archive.Find(children.CurrentId) is null) children.Current = all[0];
            guess = children.Count > 1 || HasSave(all[0]) ? all[0] : null;
            return all[0];
        }
    }

    /// <summary>
    /// Whether the family has to choose before the game starts, because <see cref="Current"/> was selected by itself: after a login, or if the
    /// profile that has played before is gone.
    /// </summary>
    public bool MustChoose => Current is { } child && child.Equals(guess) && !child.Equals(creator.Chosen);

    /// <summary>Returns whether a child has played with the profile on this computer, or its progress has arrived from the cloud.</summary>
    public bool HasSave(IProfile child) => files.Use(child, file => file.Progress.Status.Save is not null);

    /// <summary>Returns whether a new child who begins with the profile may belong to another family than its account.</summary>
    private bool IsOfUnknownFamily(IProfile child) => login.MayBeVisitor || child.Account.Length > 0 && child.Account != login.CurrentUserId;
}
